using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;
using Vertex = Velmora.Art.ModelMesh.Vertex;

namespace Velmora.Art;

/// <summary>
/// Takes a picture of a mesh without a graphics card, for what is drawn once and shown often: ships and paintings of heroes.
/// The light is that of the game: three soft steps, cool shade, a rim from above, and a dark line around everything.
/// </summary>
public sealed class Photograph
{
    /// <summary>So many rows of the picture are drawn at a time: all at once would take a hundred megabytes.</summary>
    const int Rows = 16;
    static readonly Vector3 sun = Vector3.Normalize(new(-0.45f, 0.8f, 0.75f)), sunlight = new(1.08f, 1.04f, 0.96f),
        shade = new(0.66f, 0.64f, 0.80f), rim = new(0.42f, 0.46f, 0.52f), dark = new(0.26f, 0.20f, 0.28f);

    /// <summary>So many points across make one of the picture.</summary>
    readonly int fine;
    readonly float lineFrom;
    readonly int width, height;
    /// <summary>Nothing is drawn beside it.</summary>
    readonly SKRectI part;
    readonly Matrix4x4 view;
    readonly Vector3 eye;

    /// <param name="degrees">The angle that the picture sees from top to bottom.</param>
    Photograph(int width, int height, SKRectI part, Vector3 eye, Vector3 target, float degrees, int fine, float lineFrom)
    {
        (this.width, this.height, this.eye, this.fine, this.lineFrom) = (width * fine, height * fine, eye, fine, lineFrom);
        this.part = new(part.Left * fine, part.Top * fine, part.Right * fine, part.Bottom * fine);
        view = Matrix4x4.CreateLookAt(eye, target, Vector3.UnitY) * Matrix4x4.CreatePerspectiveFieldOfView(degrees * MathF.PI / 180,
            width / (float)height, 0.1f, 500);
    }

    /// <summary>What is nearest at a point of the picture.</summary>
    /// <param name="Corner">
    /// The place of the triangle's first corner among the indices, counted from 1 and below 0 for the outline; 0 where nothing is.
    /// </param>
    /// <param name="U">How near the first corner is.</param>
    /// <param name="V">How near the second is.</param>
    readonly record struct Point(float Far, int Corner, float U, float V);

    /// <summary>A picture with a clear background, or a part of it.</summary>
    /// <param name="lineFrom">From this distance on the dark lines get thinner.</param>
    public static SKImage Take(ModelMesh mesh, int width, int height, Vector3 eye, Vector3 target, float degrees, SKRectI? part = null,
        int fine = 3, float lineFrom = float.MaxValue)
    {
        var photograph = new Photograph(width, height, part ?? SKRectI.Create(width, height), eye, target, degrees, fine, lineFrom);
        return photograph.Draw(mesh.Ropes.Count > 0 ? mesh.Solid() : mesh);
    }

    SKImage Draw(ModelMesh mesh)
    {
        var (vertices, indices) = (mesh.Vertices.ToArray(), mesh.Indices.ToArray());
        Vector3[] places = [.. vertices.Select(vertex => Project(vertex.Position))];
        // The outline is the same shape a little larger and dark, of which only the far side is drawn.
        var grown = Outline(mesh);
        var pixels = new byte[part.Width / fine * (part.Height / fine) * 4];
        var points = new Point[Rows * fine * part.Width];
        var seen = new List<Seen>();
        for (var i = 0; i < indices.Length; i += 3)
        {
            See(seen, indices, i, places, -1);
            See(seen, indices, i, grown, 1);
        }
        for (var top = part.Top; top < part.Bottom; top += Rows * fine)
        {
            var rows = (From: top, To: Math.Min(top + Rows * fine, part.Bottom));
            Array.Fill(points, new(float.MaxValue, 0, 0, 0));
            foreach (ref readonly var triangle in CollectionsMarshal.AsSpan(seen))
                if (triangle.Top < rows.To && triangle.Bottom >= rows.From) Fill(points, rows, triangle);
            Develop(points, rows, vertices, indices, pixels);
        }
        return SKImage.FromPixelCopy(
            new SKImageInfo(part.Width / fine, part.Height / fine, SKColorType.Rgba8888, SKAlphaType.Premul), pixels);
    }

    Vector3[] Outline(ModelMesh mesh)
    {
        // Points at one place share a direction to grow in, or the line would tear at hard edges.
        var sums = new Dictionary<Vector3, Vector3>(mesh.Vertices.Count);
        foreach (var vertex in mesh.Vertices) sums[vertex.Position] = sums.GetValueOrDefault(vertex.Position) + vertex.Normal;
        return [.. mesh.Vertices.Select(vertex => Project(vertex.Position
            + Vector3.Normalize(sums[vertex.Position] + vertex.Normal * 0.001f) * 0.0035f
            * MathF.Min(Vector3.Distance(eye, vertex.Position), lineFrom)))];
    }

    Vector3 Project(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), view);
        return new((seen.X / seen.W * 0.5f + 0.5f) * width, (0.5f - seen.Y / seen.W * 0.5f) * height, seen.Z / seen.W);
    }

    static float Area(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>A triangle in the picture, with the rows that it may touch.</summary>
    /// <param name="Number">Of its first corner, as a <see cref="Point"/> tells it.</param>
    readonly record struct Seen(Vector3 A, Vector3 B, Vector3 C, float Area, int Number, int Top, int Bottom);

    /// <param name="corner">The first of the triangle's three among the indices.</param>
    /// <param name="side">It is drawn when it turns this one to the eye: -1 the front, in the light, or 1 the back, which is dark.</param>
    void See(List<Seen> seen, int[] indices, int corner, Vector3[] places, int side)
    {
        var (a, b, c) = (places[indices[corner]], places[indices[corner + 1]], places[indices[corner + 2]]);
        var area = Area(a, b, c);
        if (!(area * side >= 1e-6f)) return;
        int top = (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y)), bottom = (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) + 1;
        if (top < part.Bottom && bottom >= part.Top) seen.Add(new(a, b, c, area, -side * (corner + 1), top, bottom));
    }

    void Fill(Point[] points, (int From, int To) rows, in Seen triangle)
    {
        var (a, b, c, area, number, top, bottom) = triangle;
        (top, bottom) = (Math.Max(rows.From, top), Math.Min(rows.To - 1, bottom));
        int left = Math.Max(part.Left, (int)MathF.Min(a.X, MathF.Min(b.X, c.X))),
            right = Math.Min(part.Right - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)) + 1);
        // Several points beside each other at once.
        Vector<float> one = Vector<float>.One, whole = new(area), bx = new(b.X), cx = new(c.X);
        Span<float> us = stackalloc float[Vector<float>.Count], vs = stackalloc float[Vector<float>.Count],
            least = stackalloc float[Vector<float>.Count], fars = stackalloc float[Vector<float>.Count];
        for (var y = top; y <= bottom; y++)
        {
            Vector<float> ofU = new((c.X - b.X) * (y + 0.5f - b.Y)), ofV = new((a.X - c.X) * (y + 0.5f - c.Y));
            for (var x = left; x <= right; x += Vector<float>.Count)
            {
                var at = new Vector<float>(x + 0.5f) + beside;
                var (u, v) = ((ofU - (c.Y - b.Y) * (at - bx)) / whole, (ofV - (a.Y - c.Y) * (at - cx)) / whole);
                var w = one - u - v;
                var inside = Vector.Min(u, Vector.Min(v, w));
                if (!Vector.GreaterThanOrEqualAny(inside, Vector<float>.Zero)) continue;
                (a.Z * u + b.Z * v + c.Z * w).CopyTo(fars);
                inside.CopyTo(least);
                u.CopyTo(us);
                v.CopyTo(vs);
                var first = (y - rows.From) * part.Width + x - part.Left;
                for (var i = 0; i < Vector<float>.Count && x + i <= right; i++)
                {
                    if (least[i] < 0) continue;
                    ref var nearest = ref points[first + i];
                    if (fars[i] < nearest.Far) nearest = new(fars[i], number, us[i], vs[i]);
                }
            }
        }
    }
    static readonly Vector<float> beside = Vector<float>.Indices;

    Vector4 Colour(in Point point, Vertex[] vertices, int[] indices)
    {
        if (point.Corner == 0) return Vector4.Zero;
        var corner = Math.Abs(point.Corner) - 1;
        ref readonly var first = ref vertices[indices[corner]];
        if (point.Corner < 0) return new(Vector3.Clamp(first.Paint.Colour * dark, Vector3.Zero, Vector3.One), 1);
        ref readonly var second = ref vertices[indices[corner + 1]];
        ref readonly var third = ref vertices[indices[corner + 2]];
        float u = point.U, v = point.V, w = 1 - u - v;
        var seen = Lit(first.Position * u + second.Position * v + third.Position * w,
            Vector3.Normalize(first.Normal * u + second.Normal * v + third.Normal * w), first.Paint,
            first.Light * u + second.Light * v + third.Light * w);
        return new(Vector3.Clamp(seen, Vector3.Zero, Vector3.One), 1);
    }

    static float Step(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    Vector3 Lit(Vector3 place, Vector3 normal, Paint paint, float open)
    {
        var facing = Vector3.Dot(normal, sun) * 0.5f + 0.5f;
        var light = facing * (0.62f + 0.38f * open);
        var result = paint.Colour * Vector3.Lerp(shade * 0.72f, shade, Step(0.20f, 0.34f, light));
        result = Vector3.Lerp(result, paint.Colour * sunlight, Step(0.47f, 0.56f, light));
        result *= Vector3.Lerp(new(0.70f, 0.62f, 0.70f), Vector3.One, Step(0.05f, 0.62f, open));
        result += paint.Colour * shade * (normal.Y * 0.10f + 0.02f);
        var towards = Vector3.Normalize(eye - place);
        var edge = 1 - MathF.Max(Vector3.Dot(normal, towards), 0);
        result += rim * (Step(0.62f, 0.78f, edge) * Step(-0.3f, 0.6f, normal.Y + facing - 0.5f) * open)
            * (new Vector3(0.35f) + 0.65f * paint.Colour);
        if (paint.Shine > 0)
        {
            var gloss = MathF.Max(Vector3.Dot(normal, Vector3.Normalize(sun + towards)), 0);
            result += sunlight * paint.Shine * (Step(0.90f, 0.95f, gloss) * 0.65f + Step(0.55f, 0.95f, gloss) * 0.18f);
        }
        return Vector3.Lerp(result, paint.Colour * 1.15f, MathF.Max(paint.Glow, 0));
    }

    void Develop(Point[] points, (int From, int To) rows, Vertex[] vertices, int[] indices, byte[] pixels)
    {
        var at = (rows.From - part.Top) / fine * (part.Width / fine) * 4;
        for (var y = 0; y < rows.To - rows.From; y += fine)
            for (var x = 0; x < part.Width; x += fine, at += 4)
            {
                var sum = Mixed(points, y * part.Width + x, vertices, indices) * 255;
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)sum.X, (byte)sum.Y, (byte)sum.Z, (byte)sum.W);
            }
    }

    /// <summary>The colour of a square of points. Within one triangle that of its middle does.</summary>
    Vector4 Mixed(Point[] points, int first, Vertex[] vertices, int[] indices)
    {
        var (sum, u, v, alike) = (Vector4.Zero, 0f, 0f, true);
        for (var y = 0; y < fine && alike; y++)
            for (var x = 0; x < fine; x++)
            {
                ref readonly var point = ref points[first + y * part.Width + x];
                alike &= point.Corner == points[first].Corner;
                (u, v) = (u + point.U, v + point.V);
            }
        var count = fine * fine;
        if (alike) return Colour(points[first] with { U = u / count, V = v / count }, vertices, indices);
        for (var y = 0; y < fine; y++)
            for (var x = 0; x < fine; x++) sum += Colour(points[first + y * part.Width + x], vertices, indices);
        return sum / count;
    }
}
