using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

/// <summary>A point of a path, and whether the path bends into it and out of it.</summary>
public readonly record struct LinePointInfo(Vector3 point, bool smoothIn, bool smoothOut);

/// <summary>
/// A curve on the map along which fighters run. It moves them with the steps of the battle, so that a battle goes the same way with and
/// without a picture.
/// </summary>
public sealed class MovePath
{
    readonly int slices;
    readonly List<Move> moves = [];

    public int id { get; }
    public LinePointInfo[] points { get; }
    /// <summary>The length of each segment.</summary>
    public float[] approximateLengths { get; private set; } = [];

    public MovePath(int id, int slices, LinePointInfo[] points)
    {
        (this.id, this.slices, this.points) = (id, Math.Clamp(slices, 0, 1000), points);
        UpdateApproximateLengths();
    }
    public MovePath Copy() => new(id, slices, points);

    public bool HasTargetMove => moves.Count > 0;
    public bool IsTargetMove(LogicTransform target) => moves.Exists(move => move.Target == target);
    internal void StopMoveTarget(LogicTransform target) => moves.RemoveAll(move => move.Target == target);

    /// <param name="speed">In metres a second.</param>
    /// <param name="hasStartMove">Walks to the beginning first, instead of appearing there.</param>
    /// <param name="offset">Its x runs beside the path.</param>
    public void StartMoveTarget(LogicTransform target, float speed, bool hasStartMove, bool lookAtForward, Vector3 offset)
    {
        StopMoveTarget(target);
        if (GetOffsetPoints(offset.X) is not { } way) return;
        var walks = hasStartMove && !BattleMath.FEqual(target.Position, way[0].point, 0.01f);
        if (walks) target.LookAt(way[0].point, Vector3.Zero); else target.SetPosition(way[0].point);
        moves.Add(new(target, way, speed, lookAtForward) { Approaching = walks });
    }

    /// <summary>One step of everybody on the path.</summary>
    public void Update(float deltaTime)
    {
        foreach (var move in moves.ToArray())
            if (moves.Contains(move) && Step(move, deltaTime)) moves.Remove(move);
    }

    sealed class Move(LogicTransform target, LinePointInfo[] way, float speed, bool looks)
    {
        public LogicTransform Target => target;
        public LinePointInfo[] Way => way;
        public float Speed => speed;
        public bool Looks => looks;
        public bool Approaching;
        public int Segment;
        public float Distance;
    }

    /// <returns>Whether it has arrived.</returns>
    bool Step(Move move, float deltaTime)
    {
        if (move.Approaching)
        {
            var start = move.Way[0].point;
            var next = MoveTowards(move.Target.Position, start, move.Speed * deltaTime);
            move.Approaching = !BattleMath.FEqual(next, start, 0.01f);
            move.Target.SetPosition(move.Approaching ? next : start);
            return false;
        }

        move.Distance += deltaTime * move.Speed;
        var ends = false;
        // Two points at the same place are one.
        while (!ends && move.Segment < approximateLengths.Length
            && (move.Distance > approximateLengths[move.Segment] || approximateLengths[move.Segment] == 0))
        {
            ends = move.Segment == approximateLengths.Length - 1;
            if (ends) move.Distance = approximateLengths[move.Segment]; else move.Distance -= approximateLengths[move.Segment++];
        }
        if (move.Segment >= approximateLengths.Length || approximateLengths[move.Segment] == 0)
        {
            move.Target.SetPosition(move.Way[^1].point);
            return true;
        }
        var curve = Segment(move.Way, move.Segment);
        var t = move.Distance / approximateLengths[move.Segment];
        move.Target.SetPosition(curve.At(t));
        if (move.Looks && curve.Direction(t) is var ahead) move.Target.LookForward(ahead, Cross(Cross(ahead, Up), ahead));
        return ends;
    }

    /// <summary>The points moved to the side; a single one stays where it is.</summary>
    public LinePointInfo[]? GetOffsetPoints(float offsetValue) => points.Length == 0 ? null
        : points.Length == 1 ? [points[0]] : [.. points.Select((info, i) => info with { point = info.point + Side(i) * offsetValue })];

    public Vector3 GetEndPositionWithOffset(Vector3 offset) => GetOffsetPoints(offset.X) is [.., var end] ? end.point : Vector3.Zero;

    Vector3 Side(int i)
    {
        var along = points[Math.Min(i + 1, points.Length - 1)].point - points[Math.Max(i - 1, 0)].point;
        return Normalised(new(-along.Z, 0, along.X));
    }

    internal void UpdateApproximateLengths()
    {
        if (points.Length < 2) return;
        approximateLengths = new float[points.Length - 1];
        for (var segment = 0; segment < approximateLengths.Length; segment++)
        {
            var curve = Segment(points, segment);
            var last = points[segment].point;
            for (var k = 1; k <= slices + 1; k++)
            {
                var next = curve.At(k / (slices + 1f));
                approximateLengths[segment] += Distance(last, next);
                last = next;
            }
        }
    }

    public Curve Segment(int s) => Segment(points, s);
    /// <summary>A point that isn't smooth repeats itself beyond the segment, which makes a corner.</summary>
    Curve Segment(LinePointInfo[] way, int s) => new(
        way[s > 0 && points[s].smoothOut ? s - 1 : s].point, way[s].point, way[s + 1].point,
        way[s + 2 < way.Length && points[s + 1].smoothIn ? s + 2 : s + 1].point);

    /// <summary>A Catmull-Rom curve from its second point to its third.</summary>
    public readonly record struct Curve(Vector3 P0, Vector3 P1, Vector3 P2, Vector3 P3)
    {
        public Vector3 At(float t)
        {
            float t2 = t * t, t3 = t2 * t;
            return P0 * (-0.5f * t3 + t2 - 0.5f * t) + P1 * (1.5f * t3 - 2.5f * t2 + 1) + P2 * (-1.5f * t3 + 2 * t2 + 0.5f * t)
                + P3 * (0.5f * t3 - 0.5f * t2);
        }
        public Vector3 Direction(float t) => Normalised(
            P0 * -0.5f + P2 * 0.5f + (P0 * 2 - P1 * 5 + P2 * 4 - P3) * t + (P0 * -1.5f + P1 * 4.5f - P2 * 4.5f + P3 * 1.5f) * (t * t));
    }
}
