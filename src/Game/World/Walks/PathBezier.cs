/*
 * Strings knots into a row of cubic curves along which a walker can be placed by the share of the
 * length he has covered. Adding or deleting a knot calls RecalculateStoredValues, which samples a
 * row of two or more knots into a table of running lengths. GetNormalisedT looks a share up in
 * that table, and GetPathPosition turns the result into a place. Places are read from the living
 * nodes, but the table is only as fresh as the last measuring: after moving a knot or changing a
 * handle, call RecalculateStoredValues, or the pace becomes uneven.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>A path through a scene. Its knots are nodes of their own, so that it follows them wherever they are moved.</summary>
public sealed partial class PathBezier : Component
{
    /// <summary>
    /// Shared by the whole path: with three curves, each is measured by 250 chords.
    /// </summary>
    const int steps = 750;

    readonly List<PathBezierControlPoint> knots = [];
    /// <summary>
    /// Entry i is the length from the start to t = i / steps. Entries never fall, which the binary
    /// search in GetNormalisedT needs.
    /// </summary>
    float[] lengths = [];

    public IReadOnlyList<PathBezierControlPoint> controlPoints => knots;
    public int numberOfControlPoints => knots.Count;
    public int numberOfCurves => Math.Max(knots.Count - 1, 0);
    /// <summary>Seconds for the whole way.</summary>
    public float PathTime { get; set; }
    public PathMgr? pathMgr { get; set; }
    public float storedTotalArcLength => lengths.Length > 0 ? lengths[^1] : 0;
    public Vector3 StartPos => knots.Count > 0 ? knots[0].storedPosition : default;
    public Vector3 EndPos => knots.Count > 0 ? knots[^1].storedPosition : default;

    public PathBezierControlPoint? GetPoint(int index) => knots.Count == 0 ? null : knots[Math.Clamp(index, 0, knots.Count - 1)];

    public void AddPoint(PathBezierControlPoint knot)
    {
        knots.Add(knot);
        // Set before measuring, since the knot turns its handle by the rotation of this path.
        knot.bezier = this;
        RecalculateStoredValues();
    }

    public void DeletePoint(PathBezierControlPoint knot, bool destroy)
    {
        if (!knots.Remove(knot)) return;
        // Cleared before the node is destroyed, so that the knot's OnDestroyed finds no path and
        // doesn't come back here.
        knot.bezier = null;
        if (destroy) knot.Node.Destroy();
        RecalculateStoredValues();
    }

    (int Curve, float Along) At(float t)
    {
        var whole = Math.Clamp(t, 0, 1) * numberOfCurves;
        // With three curves, t = 0.5 gives 1.5, so curve 1 at 0.5. At t = 1 the product is 3,
        // which is held at curve 2 and leaves 1 along it: the very end.
        var curve = Math.Clamp((int)whole, 0, Math.Max(numberOfCurves - 1, 0));
        return (curve, whole - curve);
    }

    public Vector3 GetPathPosition(float t)
    {
        var (curve, u) = At(t);
        return GetPoint(curve) is { IsAlive: true } from && GetPoint(curve + 1) is { IsAlive: true } to
            ? CalculateBezierPoint(u, from.Node.Position, from.worldControlPoint, to.reverseWorldControlPoint, to.Node.Position) : default;
    }

    public static Vector3 CalculateBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        var rest = 1 - t;
        return rest * rest * rest * p0 + 3 * rest * rest * t * p1 + 3 * rest * t * t * p2 + t * t * t * p3;
    }

    public void RecalculateStoredValues()
    {
        if (knots.Count < 2) return;
        lengths = new float[steps + 1];
        var last = GetPathPosition(0);
        for (var step = 1; step <= steps; step++)
        {
            var next = GetPathPosition((float)step / steps);
            lengths[step] = lengths[step - 1] + Vector3.Distance(last, next);
            last = next;
        }
    }

    /// <summary>Where a share of the whole length ends, so that somebody walks at the same pace everywhere.</summary>
    public float GetNormalisedT(float share)
    {
        if (lengths.Length == 0 || storedTotalArcLength == 0) return share;
        var wanted = Math.Clamp(share, 0, 1) * storedTotalArcLength;
        // A miss gives the complement of the first larger entry. With lengths 0, 2, 6 and 3
        // wanted, that is entry 2; 3 lies a quarter of the way from 2 to 6, so t is 1.25 / steps.
        // Entry 0 is 0, so a miss never lands before entry 1.
        var after = Array.BinarySearch(lengths, wanted);
        if (after >= 0) return (float)after / steps;
        after = Math.Min(~after, steps);
        var (low, high) = (lengths[after - 1], lengths[after]);
        return (after - 1 + (high > low ? (wanted - low) / (high - low) : 0)) / steps;
    }

    protected override void OnDestroyed() => pathMgr?.DeletePath(this);

    /// <summary>Lays a path over these points, with round corners.</summary>
    public static PathBezier Lay(Node under, float seconds, params ReadOnlySpan<Vector3> points)
    {
        var path = new Node("Path", under).Add(new PathBezier { PathTime = seconds });
        for (var i = 0; i < points.Length; i++)
        {
            var knot = new Node($"Knot{i}", path.Node) { LocalPosition = points[i] }.Add<PathBezierControlPoint>();
            // The first and last points stand in for the neighbour they lack, so their handles aim
            // straight at the only one they have.
            var (before, after) = (points[Math.Max(i - 1, 0)], points[Math.Min(i + 1, points.Length - 1)]);
            // No longer than the nearer neighbour allows, or the path would turn back.
            var nearest = MathF.Min(i > 0 ? Vector3.Distance(points[i], before) : float.MaxValue,
                i < points.Length - 1 ? Vector3.Distance(points[i], after) : float.MaxValue);
            // Equal neighbours give no direction, and normalising zero would give NaN, so the
            // handle stays zero. With points at 0, 3 and 9 on one axis, the middle handle is 3 / 3
            // = 1 long.
            if (before != after) knot.controlPoint = Vector3.Normalize(after - before) * nearest / 3;
            path.AddPoint(knot);
        }
        return path;
    }
}

/// <summary>A knot of a path, with the handle that bends it on both sides.</summary>
public sealed partial class PathBezierControlPoint : Component
{
    /// <summary>Seen from the knot, turned with its path.</summary>
    public Vector3 controlPoint { get; set; }
    public PathBezier? bezier { get; set; }
    /// <summary>Where it was laid.</summary>
    public Vector3 storedPosition { get; private set; }

    Quaternion Turn => bezier is { IsAlive: true } path ? path.Node.Rotation : Quaternion.Identity;
    public Vector3 worldControlPoint
    {
        get => Vector3.Transform(controlPoint, Turn) + Node.Position;
        set => controlPoint = Vector3.Transform(value - Node.Position, Quaternion.Inverse(Turn));
    }
    public Vector3 reverseWorldControlPoint
    {
        get => Vector3.Transform(-controlPoint, Turn) + Node.Position;
        // Both sides share one handle, so setting this one also swings the other to the opposite
        // side.
        set => controlPoint = Vector3.Transform(Node.Position - value, Quaternion.Inverse(Turn));
    }

    protected override void OnCreated() => storedPosition = Node.Position;
    protected override void OnDestroyed() { if (bezier is { IsAlive: true } path) path.DeletePoint(this, destroy: false); }
}
