namespace Velmora.Game;

/// <summary>Chance outside of battles.</summary>
public static class RandUtils
{
    public static int Rand() => Rand(1, 10000);
    /// <summary>From Min to below Max; Min when there is nothing between them.</summary>
    public static int Rand(int Min, int Max) => Max <= Min ? Min : World.Current.Platform.Random.Next(Min, Max);
}
