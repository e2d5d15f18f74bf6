using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The arithmetic of battles. <see cref="Vector3"/> only carries three numbers here: its own sums may be added in another order
/// or in one step with a product, depending on the machine, and a replay would then end differently.
/// </summary>
public static class BattleMath
{
    public static readonly Vector3 Up = new(0, 1, 0), Ahead = new(0, 0, 1);

    public static float Dot(Vector3 a, Vector3 b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;
    public static Vector3 Cross(Vector3 a, Vector3 b) => new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);
    public static float SqrLength(Vector3 v) => Dot(v, v);
    public static float Length(Vector3 v) => MathF.Sqrt(Dot(v, v));
    public static float Distance(Vector3 a, Vector3 b) => Length(a - b);
    /// <summary>What is hardly longer than nothing has no direction.</summary>
    public static Vector3 Normalised(Vector3 v) =>
        Length(v) is > 0.00001f and var length ? new(v.X / length, v.Y / length, v.Z / length) : Vector3.Zero;
    public static Vector3 Flat(Vector3 v) => v with { Y = 0 };

    /// <summary>From a (0) to b (1), never beyond.</summary>
    public static float Lerp(float a, float b, float share) => a + (b - a) * Clamp01(share);
    public static Vector3 Lerp(Vector3 a, Vector3 b, float share) => a + (b - a) * Clamp01(share);
    public static float Clamp01(float value) => value < 0 ? 0 : value > 1 ? 1 : value;
    /// <summary>Towards a point by at most this distance, which arrives exactly.</summary>
    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float distance)
    {
        var way = to - from;
        var length = Length(way);
        return length <= distance || length == 0 ? to : from + new Vector3(way.X / length, way.Y / length, way.Z / length) * distance;
    }

    // Round and compare
    /// <summary>To the nearest whole number, a half to the even one; what is too large gives the largest.</summary>
    public static int Round(float value) => (int)Math.Round((double)value, MidpointRounding.ToEven);
    public static float RoundFloat(float f, float precise) => Round(f * precise) / precise;
    public static Vector3 RoundV3(Vector3 v, float precise) =>
        new(RoundFloat(v.X, precise), RoundFloat(v.Y, precise), RoundFloat(v.Z, precise));
    /// <summary>0 when both are equal at this precision, otherwise the order by its sign.</summary>
    public static int CompareUnScrict(float f1, float f2, float precise) => Round(f1 * precise) - Round(f2 * precise);

    public static bool FEqual(float f1, float f2, float compareDeviation) => MathF.Abs(f1 - f2) <= compareDeviation;
    public static bool FEqual(Vector3 v1, Vector3 v2, float compareDeviation) => FEqual(v1, v2, new Vector3(compareDeviation));
    public static bool FEqual(Vector3 v1, Vector3 v2, Vector3 compareDeviation) =>
        FEqual(v1.X, v2.X, compareDeviation.X) && FEqual(v1.Y, v2.Y, compareDeviation.Y) && FEqual(v1.Z, v2.Z, compareDeviation.Z);

    public static bool IsInRange(Vector3 v, Vector3 min, Vector3 max) => IsInRange(v, min, max, 0);
    public static bool IsInRange(Vector3 v, Vector3 min, Vector3 max, float compareDeviation)
    {
        for (var axis = 0; axis < 3; axis++)
            if (!(v[axis] >= min[axis] - compareDeviation && v[axis] <= max[axis] + compareDeviation)) return false;
        return true;
    }
    public static Vector3 ClampPosition(Vector3 v, Vector3 min, Vector3 max) => Vector3.Min(Vector3.Max(v, min), max);

    /// <summary>To hundredths. Everything authored enters a battle in this form.</summary>
    public static Vector3 Grid(Vector3 v) => RoundV3(v, 100);
    public static Vector3 GridDirection(Vector3 v) => Normalised(Grid(v));
}

/// <summary>A place with its three axes: turns points and directions of its own space into those of the world.</summary>
public readonly record struct LocalSpace(Vector3 Right, Vector3 Up, Vector3 Forward, Vector3 Origin)
{
    public Vector3 Direction(Vector3 d) => new(
        Right.X * d.X + Up.X * d.Y + Forward.X * d.Z,
        Right.Y * d.X + Up.Y * d.Y + Forward.Y * d.Z,
        Right.Z * d.X + Up.Z * d.Y + Forward.Z * d.Z);
    public Vector3 Point(Vector3 p) => Origin + Direction(p);

    /// <summary>The way back. A frame without extent has none and maps everything to zero.</summary>
    public LocalSpace Inverse()
    {
        Vector3 x = BattleMath.Cross(Up, Forward), y = BattleMath.Cross(Forward, Right), z = BattleMath.Cross(Right, Up);
        var size = BattleMath.Dot(Right, x);
        if (size == 0 || !float.IsFinite(1 / size)) return default;
        (x, y, z) = (x * (1 / size), y * (1 / size), z * (1 / size));
        var back = new LocalSpace(new(x.X, y.X, z.X), new(x.Y, y.Y, z.Y), new(x.Z, y.Z, z.Z), Vector3.Zero);
        return back with { Origin = -back.Direction(Origin) };
    }
}
