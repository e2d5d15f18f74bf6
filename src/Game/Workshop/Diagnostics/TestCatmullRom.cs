/*
 * Draws a curve through the child nodes with gizmos, anew in each OnLate, so nodes that were moved
 * are followed. DrawCurve takes points one by one from the lazy Points and joins each to the one
 * before. Both work out the number of points from the nodes, slices and loop, and the two sums
 * must agree.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows the curve through the nodes below it. Those of the workshop begin with four.</summary>
[Bench(61, "Curve", "A soft way through the nodes below this one")]
public sealed class TestCatmullRom : Component
{
    const float edge = 0.1f;

    public int slices = 10;
    public bool loop;

    internal readonly Gizmos Gizmos = new();

    protected override void OnEnabled()
    {
        Vector3[] places = [new(-3, 1, 0), new(-1, 3, -2), new(1, 1, 0), new(3, 3, 2)];
        // Only a node without children gets these, so nodes laid by hand stay and enabling again
        // adds no more.
        if (Node.Children.Count == 0) foreach (var place in places) new Node("Point", Node).LocalPosition = place;
    }

    protected override void OnLate()
    {
        DrawCurve();
        Gizmos.Show();
    }

    protected override void OnDisabled() => Gizmos.Hide();

    internal void DrawCurve()
    {
        // Points needs a second place to extend an open curve, and slices of -1 would make it
        // divide by zero.
        if (Node.Children.Count < 2 || slices < 0) return;
        using var points = Points([.. Node.Children.Select(child => child.Position)]).GetEnumerator();
        points.MoveNext();
        var before = points.Current;
        Gizmos.Cube(before, edge, red);
        // Four nodes and 10 slices give 3 * 11 = 33 steps, or 44 in a loop. Each 11th step ends a
        // piece and is red.
        var count = (Node.Children.Count - (loop ? 0 : 1)) * (slices + 1);
        for (var i = 1; i <= count; i++)
        {
            if (!points.MoveNext()) { Log.E("IEnumerator move next error!"); return; }
            Gizmos.Draw(before, points.Current, Colour.White);
            Gizmos.Cube(points.Current, edge, i % (slices + 1) == 0 ? red : grey);
            before = points.Current;
        }
    }
    static readonly Colour red = new(1, 0, 0, 1), grey = new(0.5f, 0.5f, 0.5f, 1);

    /// <summary>Each point, and so many between it and the next. An open curve begins and ends as if it went straight on.</summary>
    IEnumerable<Vector3> Points(Vector3[] places)
    {
        Vector3 At(int i)
        {
            if (loop) return places[(i + places.Length) % places.Length];
            // The place before the first mirrors the second: (-3, 1, 0) * 2 - (-1, 3, -2) = (-5,
            // -1, 2).
            return i < 0 ? places[0] * 2 - places[1] : i < places.Length ? places[i] : places[^1] * 2 - places[^2];
        }
        yield return places[0];
        for (var i = 0; i < places.Length - (loop ? 0 : 1); i++)
        {
            var curve = new MovePath.Curve(At(i - 1), At(i), At(i + 1), At(i + 2));
            for (var step = 1; step <= slices + 1; step++) yield return curve.At(step / (slices + 1f));
        }
    }
}
