using System.Numerics;
using SkiaSharp;

namespace Velmora.ContentBuilder;

/// <summary>
/// Pictures of all places: for whoever is on the way there, which the server hands out, and behind what is told about them.
/// </summary>
static class Postcards
{
    const int width = 1280, height = 720;

    [Maker(typeof(Places), typeof(Postcards))]
    public static IEnumerable<Job> Make(Content content)
    {
        var files = content.Files("scenes", "*.txt");
        byte[] Card(string file) => Places.Of(content, file).Postcard;
        return files.Select(file => new Job($"server/loading/{Content.Name(file)}.webp", [file], () => Card(file)))
            .Append(Job.Pack("res/places", files,
                files.Select(file => new Entry(Content.Name(file) + ".webp", () => Card(file)) { Inputs = [file] })));
    }

    public static byte[] Draw(Place place)
    {
        var air = place.Air;
        float Camera(int position, float usual) => air.Number("camera", usual, position);
        // Where battles are seen from, unless the place has a view of its own.
        Vector3 eye = new(Camera(0, -1.3f), Camera(1, 2.9f), Camera(2, 10.3f)), target = new(Camera(3, 0), Camera(4, 2), Camera(5, 0));
        var degrees = Camera(6, 34);

        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var (way, fog) = (Vector3.Normalize(target - eye), air.Colour("air", 0xBFE0EE, 0));
        var horizon = height / 2f * (1 + MathF.Tan(MathF.Asin(way.Y)) / MathF.Tan(degrees / 2 * MathF.PI / 180));
        Fill(surface.Canvas, 0, horizon, air.Colour("sky", 0x4A98D8, 0), air.Colour("sky", 0xD4EEF4, 1));
        Fill(surface.Canvas, horizon, height, air.Has("sea") ? air.Colour("sea", 0x1E6A9A, 0).Mix(fog, 0.3f) : fog,
            air.Has("sea") ? air.Colour("sea", 0x48B4C8, 1) : fog);
        using (var things = Photograph.Take(Seen(place, eye, way, fog, air.Number("air", 0.006f, 1)), width, height, eye, target, degrees,
            fine: 2, lineFrom: 4))
            surface.Canvas.DrawImage(things, 0, 0, SKSamplingOptions.Default);
        using var picture = surface.Snapshot();
        using var packed = picture.Encode(SKEncodedImageFormat.Webp, 86);
        return packed.ToArray();
    }

    static void Fill(SKCanvas canvas, float from, float to, Paint first, Paint last)
    {
        using var paint = new SKPaint
        {
            Shader = SKShader.CreateLinearGradient(new(0, from), new(0, to), [Of(first), Of(last)], SKShaderTileMode.Clamp),
        };
        canvas.DrawRect(0, from, width, to - from + 1, paint);
        static SKColor Of(Paint paint) => new((byte)(paint.Colour.X * 255), (byte)(paint.Colour.Y * 255), (byte)(paint.Colour.Z * 255));
    }

    /// <summary>What lies before the viewer, paler the farther it is.</summary>
    static ModelMesh Seen(Place place, Vector3 eye, Vector3 way, Paint fog, float haze)
    {
        var seen = new ModelMesh();
        var water = place.Air.Has("sea") ? place.Air.Number("sea", -2.5f, 2) : -100;
        foreach (var mesh in new[] { place.Ground, place.Near.Solid(), place.Far })
        {
            var first = seen.Vertices.Count;
            seen.Vertices.AddRange(mesh.Vertices.Select(vertex => vertex with
            {
                Position = vertex.Position with { Y = Math.Max(vertex.Position.Y, water) },
                // The sun would wash a pale ground out.
                Paint = (mesh == place.Ground ? vertex.Paint.Darker(0.24f) : vertex.Paint).Mix(fog,
                    1 - MathF.Exp(-haze * Vector3.Distance(eye, vertex.Position))),
            }));
            for (var i = 0; i < mesh.Indices.Count; i += 3)
                if (mesh.Indices[i..(i + 3)] is var corners
                    && corners.TrueForAll(corner => Vector3.Dot(mesh.Vertices[corner].Position - eye, way) > 0.5f))
                    seen.Indices.AddRange(corners.Select(corner => first + corner));
        }
        return seen;
    }
}
