using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Ropes, poles and strings, so thin that triangles would leave dots of them. They are soft lines, and where they are far away
/// they turn pale instead of thinner.
/// </summary>
public sealed class Ropes : Renderer
{
    /// <summary>Widths are in metres.</summary>
    public readonly record struct Line(Vector3 From, Vector3 To, float Width, Vector3 Colour);

    // So much remains of one that is hardly there, and so dark is what is mostly edge.
    const float faintest = 0.25f, dark = 0.55f;
    Bounds around;

    public Line[] Lines
    {
        get;
        set
        {
            field = value;
            around = Bounds.Around([.. value.SelectMany(line => (Point[])[new() { Position = line.From }, new() { Position = line.To }])]);
        }
    } = [];

    public override Bounds Bounds => around.Moved(Node.WorldMatrix);

    internal override void Draw(Quads quads, in Eye eye)
    {
        var (place, size) = (Node.WorldMatrix, Node.Scale.Y);
        var tint = SharedMaterial.Colour("_Color");
        var light = new Vector3(tint.X, tint.Y, tint.Z) * (eye.SunColour + eye.Air.Shade) * dark;
        var whole = Stamps.Place(Stamp.Square);
        var white = new SKRect(whole.MidX, whole.MidY, whole.MidX, whole.MidY);
        foreach (var line in Lines)
        {
            var (from, to) = (Vector3.Transform(line.From, place), Vector3.Transform(line.To, place));
            var middle = (from + to) / 2;
            var across = Vector3.Cross(to - from, middle - eye.From);
            var pixel = quads.Pixel(middle);
            if (pixel <= 0 || across.LengthSquared() < 1e-12f) continue;
            across = Vector3.Normalize(across);
            // Between its edges, each a pixel wide, it is solid.
            var wide = MathF.Abs(line.Width * size) / pixel;
            var (inner, outer) = (across * MathF.Max(wide - 1, 0) / 2 * pixel, across * MathF.Max(wide + 1, 2) / 2 * pixel);
            var colour = Vector3.Lerp(line.Colour * light, eye.Air.FogColour, eye.Fog(middle));
            var solid = Quads.Blend(new(colour, faintest + (1 - faintest) * MathF.Min(wide, 1)), glow: 0);
            quads.Add(from - outer, to - outer, from - inner, to - inner, white, 0, solid);
            if (wide > 1) quads.Add(from - inner, to - inner, from + inner, to + inner, white, solid);
            quads.Add(from + inner, to + inner, from + outer, to + outer, white, solid, 0);
        }
    }
}
