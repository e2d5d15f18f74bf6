using System.Numerics;

namespace Velmora.Game;

// Chance, and the ways in which battles make whole numbers. Each draw takes the same words of the generator everywhere.
partial class LogicBattle
{
    /// <summary>From 0 to 1. Single precision lets it be exactly 1 now and then.</summary>
    public float RandomValue() => (float)random.NextShare();
    public float RandomValue(bool includeOne) => (float)random.NextShare(includeOne);
    public float RandomValue(float min, float max) => (max - min) * RandomValue() + min;
    public float RandomValue(float min, float max, bool includeMax) => (max - min) * RandomValue(includeMax) + min;
    /// <summary>From min to below max; min without a draw when there is no other.</summary>
    public int RandomValue(int min, int max) => RandomValue(min, max, false);
    public int RandomValue(int min, int max, bool includeMax) => min >= max ? min : random.NextInt(min, includeMax ? max : max - 1);
    public Vector3 RandomPosition(Vector3 min, Vector3 max)
    {
        var x = RandomValue(min.X, max.X, true);
        var y = RandomValue(min.Y, max.Y, true);
        return new(x, y, RandomValue(min.Z, max.Z, true));
    }

    public static float AbsCeil(float f) => f >= 0 ? MathF.Ceiling(f) : MathF.Floor(f);
    public static int AbsCeilToInt(float f) => (int)AbsCeil(f);
    public static float AbsFloor(float f) => f >= 0 ? MathF.Floor(f) : MathF.Ceiling(f);
    public static int AbsFloorToInt(float f) => (int)AbsFloor(f);
    // What is a thousandth beyond a whole number is only noise.
    public static float SafeCeil(float f) => MathF.Ceiling(f) is var whole && whole - f < 0.999f ? whole : whole - 1;
    public static float SafeFloor(float f) => MathF.Floor(f) is var whole && f - whole < 0.999f ? whole : whole + 1;
    public static float SafeAbsCeil(float f) => f >= 0 ? SafeCeil(f) : SafeFloor(f);

    /// <summary>Towards zero, unless the next whole number away from it is as near as maxdiff.</summary>
    public static int SafeToInt(float f, float maxdiff)
    {
        var rounded = BattleMath.RoundFloat(f, 1 / maxdiff);
        var whole = (int)rounded;
        return MathF.Abs(rounded - whole) < 1 - maxdiff ? whole : rounded > whole ? whole + 1 : whole - 1;
    }
}
