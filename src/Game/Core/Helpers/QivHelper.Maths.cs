using System.Numerics;

namespace Velmora.Game;

// What battles need too is worked out by BattleMath.
partial class QivHelper
{
    public static int Round(float value) => BattleMath.Round(value);
    public static float RoundFloat(float f, float precise) => BattleMath.RoundFloat(f, precise);
    public static Vector3 RoundV3(Vector3 v, float precise) => BattleMath.RoundV3(v, precise);
    public static int CompareUnScrict(float f1, float f2, float precise) => BattleMath.CompareUnScrict(f1, f2, precise);
    public static bool FEqual(float f1, float f2, float compareDeviation) => BattleMath.FEqual(f1, f2, compareDeviation);
    public static bool FEqual(Vector3 v1, Vector3 v2, float compareDeviation) => BattleMath.FEqual(v1, v2, compareDeviation);
    public static bool FEqual(Vector3 v1, Vector3 v2, Vector3 compareDeviation) => BattleMath.FEqual(v1, v2, compareDeviation);

    /// <summary>Whether both point the same way, whatever their lengths.</summary>
    public static bool DirEqual(Vector3 v1, Vector3 v2, float compareDeviation)
    {
        var size = Vector3.Abs(v1);
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        if (FEqual(v1[axis], 0, compareDeviation)) return FEqual(v2, Vector3.Zero, compareDeviation);
        return v1[axis] * v2[axis] > 0 && FEqual(v2, v1 * (v2[axis] / v1[axis]), compareDeviation);
    }

    public static bool IsInRange(Vector3 v, Vector3 min, Vector3 max) => BattleMath.IsInRange(v, min, max);
    public static bool IsInRange(Vector3 v, Vector3 min, Vector3 max, float compareDeviation) =>
        BattleMath.IsInRange(v, min, max, compareDeviation);
    public static Vector3 ClampPosition(Vector3 v, Vector3 min, Vector3 max) => BattleMath.ClampPosition(v, min, max);

    /// <summary>
    /// The squared distance of two lines at their closest points, and how far along each of them these lie. Directions have length 1.
    /// </summary>
    public static float MinSqrDistanceOfLine(Vector3 p1, Vector3 d1, Vector3 p2, Vector3 d2, out float resultT1, out float resultT2)
    {
        var across = Vector3.Cross(d1, d2);
        var size = across.LengthSquared();
        (resultT1, resultT2) = size < 0.00001f
            ? (0, Vector3.Dot(p1 - p2, d2))
            : (Vector3.Dot(Vector3.Cross(p2 - p1, d2), across) / size, Vector3.Dot(Vector3.Cross(p2 - p1, d1), across) / size);
        return (p1 + resultT1 * d1 - (p2 + resultT2 * d2)).LengthSquared();
    }

    public static float SqrDistanceToLine(Vector3 p, Vector3 p0, Vector3 d, out float t)
    {
        t = Vector3.Dot(p - p0, d);
        return (p - (p0 + t * d)).LengthSquared();
    }

    /// <summary>Whether a ray passes an upright cylinder within its radius. The place is the middle of its foot.</summary>
    public static bool RayHitCheckCylinder(Ray ray, Vector3 p, float radius, float height)
    {
        var (reach, top) = (radius * radius, p + Vector3.UnitY * height);
        if (MinSqrDistanceOfLine(ray.Origin, ray.Direction, p, Vector3.UnitY, out var along, out var up) >= reach) return false;
        var behind = along < 0;
        // What lies behind the ray counts only if it begins inside.
        if (behind && SqrDistanceToLine(ray.Origin, p, Vector3.UnitY, out up) >= reach) return false;
        return up > 0 && up < height || Math.Min(Distance(p), Distance(top)) < reach;

        float Distance(Vector3 end) =>
            behind ? (end - ray.Origin).LengthSquared() : SqrDistanceToLine(end, ray.Origin, ray.Direction, out _);
    }

    /// <summary>A place from a list of numbers in a table; zero when it is none.</summary>
    public static Vector3 ConvertCfgVector3(JsonValue value) =>
        Numbers(value, 3) ? new(value[0].Float(), value[1].Float(), value[2].Float()) : default;
    public static Vector2 ConvertCfgVector2(JsonValue value) => Numbers(value, 2) ? new(value[0].Float(), value[1].Float()) : default;
    static bool Numbers(JsonValue value, int least) => value is { Kind: JsonKind.List } && value.Count >= least
        && value.Take(least).All(number => number.IsNumber);
}

/// <summary>The smaller or larger value; 0 for nothing.</summary>
public static class QivMath
{
    public static T Min<T>(T v1, T v2) where T : INumber<T> => v1 < v2 ? v1 : v2;
    public static T Max<T>(T v1, T v2) where T : INumber<T> => v1 > v2 ? v1 : v2;
    public static T Min<T>(T[]? vals) where T : INumber<T> =>
        vals is { Length: > 0 } ? vals.Aggregate((least, value) => value < least ? value : least) : T.Zero;
    public static T Max<T>(T[]? vals) where T : INumber<T> =>
        vals is { Length: > 0 } ? vals.Aggregate((most, value) => value > most ? value : most) : T.Zero;
}
