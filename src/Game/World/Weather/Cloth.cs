/*
 * Builds the shapes of a flag and of a line of pennants in code when their components are created.
 * Cloth makes one mesh of its own, while the pennants of Bunting share a static mesh and differ in
 * colour and place.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>A flag that hangs on the left edge of its place. How far each part may swing stands in its colours.</summary>
public sealed class Cloth : Component
{
    const int pieces = 6;

    public Vector2 Size { get; set; } = new(1.4f, 0.7f);

    protected override void OnCreated()
    {
        List<Point> points = [];
        List<int> triangles = [];
        for (var i = 0; i <= pieces; i++)
        {
            // It ends in two tips.
            var (along, notch) = ((float)i / pieces, i == pieces ? 0.3f : 0);
            foreach (var high in (float[])[0, 0.5f, 1])
            {
                var across = Size.X * (along - (high == 0.5f ? notch : 0));
                // The flag narrows to three quarters of its height at the free end, and the sine
                // gives it a standing wave in depth.
                var place = new Vector3(across, -Size.Y * (high - 0.5f) * (1 - along * 0.25f), 0.08f * MathF.Sin(along * 7));
                // The swing grows with the square of the distance: 0 at the left edge, 0.125
                // halfway, 0.5 at the end.
                points.Add(new(place, Vector3.UnitZ, new(0, along * along * 0.5f, along, 1), default));
            }
        }
        // Points lie in columns of three, so i + 3 is the same height one column on. The lowest of
        // each column is skipped, having none below it. Each triangle comes in both windings, to
        // be seen from either side.
        for (var i = 0; i < pieces * 3; i++)
            if (i % 3 < 2) triangles.AddRange([i, i + 1, i + 4, i, i + 4, i + 3, i, i + 4, i + 1, i, i + 3, i + 4]);
        Node.Add(new Prop { SharedMesh = new([.. points], [.. triangles]) });
    }
}

/// <summary>Coloured pennants on a line between two places.</summary>
public sealed class Bunting : Component
{
    const float apart = 0.42f, sag = 0.07f;
    static readonly Vector3[] colours =
        [new(0.93f, 0.36f, 0.30f), new(0.98f, 0.80f, 0.30f), new(0.25f, 0.62f, 0.64f), new(0.97f, 0.95f, 0.88f)];
    static readonly Mesh pennant = new([Corner(-0.13f, 0), Corner(0.13f, 0), Corner(0, -0.34f)], [0, 1, 2, 0, 2, 1]);
    static Point Corner(float x, float y) => new(new(x, y, 0), Vector3.UnitZ, Vector4.One, default);

    /// <summary>
    /// Both ends are relative to the node and have to be set before OnCreated, which reads them
    /// once.
    /// </summary>
    public Vector3 From { get; set; }
    public Vector3 To { get; set; }

    protected override void OnCreated()
    {
        var way = To - From;
        // At least 1, since count divides below. A line of 5 gives 11 gaps and so 12 pennants.
        var count = Math.Max((int)(way.Length() / apart), 1);
        for (var i = 0; i <= count; i++)
        {
            var along = (float)i / count;
            // The curve is 0 at both ends and 1 in the middle, where a line of 5 hangs 0.35 lower.
            var place = From + way * along - new Vector3(0, 4 * along * (1 - along) * sag * way.Length(), 0);
            var flag = new Node("Pennant", Node) { LocalPosition = place }.Add(new Prop { SharedMesh = pennant });
            // Half strength is the colour itself.
            flag.Material.Set("_Color", new Vector4(colours[i % colours.Length] / 2, 1));
        }
    }
}
