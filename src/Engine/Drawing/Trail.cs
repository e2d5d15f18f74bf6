using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A band that follows its node: the way of a blade or a bullet.</summary>
[Scripted]
public sealed class Trail : Renderer
{
    readonly List<(Vector3 Place, double Time)> points = [];

    /// <summary>How long a piece of it is seen, in seconds.</summary>
    public float Life { get; set; } = 0.3f;
    public float Width { get; set; } = 0.2f;
    public Colour Colour { get; set; } = Colour.White;
    public float Glow { get; set; } = 0.5f;
    public override Bounds Bounds
    {
        get
        {
            if (points.Count == 0) return default;
            var (low, high) = (points[0].Place, points[0].Place);
            foreach (var (place, _) in points) (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
            return new(low - new Vector3(Width), high + new Vector3(Width));
        }
    }

    /// <summary>Forgets its way, for a node that is used again elsewhere.</summary>
    public void Clear() => points.Clear();
    protected override void OnDisabled() { base.OnDisabled(); Clear(); }

    protected override void OnLate()
    {
        var now = Clock.Now;
        points.RemoveAll(point => now - point.Time > Life);
        if (points.Count == 0 || Vector3.DistanceSquared(points[^1].Place, Node.Position) > 1e-8f) points.Add((Node.Position, now));
    }

    internal override void Draw(Quads quads, in Eye eye)
    {
        var whole = Stamps.Place(Stamp.Dot);
        // The soft edge of the dot makes that of the band.
        var from = new SKRect(whole.Left, whole.MidY, whole.Right, whole.MidY);
        var now = World.Current.Clock.Now;
        (Vector3 Left, Vector3 Right, uint Colour)? last = null;
        for (var i = 0; i < points.Count; i++)
        {
            var along = points[Math.Min(i + 1, points.Count - 1)].Place - points[Math.Max(i - 1, 0)].Place;
            var across = Vector3.Cross(along, eye.Forward);
            if (across.LengthSquared() < 1e-12f) continue;
            var left = 1 - (float)(now - points[i].Time) / Life;
            across = Vector3.Normalize(across) * Width / 2 * MathF.Sqrt(MathF.Max(left, 0));
            var shade = Colour.Fade(MathF.Max(left, 0));
            var here = (Left: points[i].Place - across, Right: points[i].Place + across,
                Colour: Quads.Blend(new(shade.R, shade.G, shade.B, shade.A), Glow));
            if (last is { } before) quads.Add(here.Left, here.Right, before.Left, before.Right, from, here.Colour, before.Colour);
            last = here;
        }
    }
}
