namespace Velmora.Game;

/// <summary>Chance outside of battles.</summary>
public static class RandUtils
{
    public static int Rand() => Rand(1, 10000);
    /// <summary>From Min to below Max.</summary>
    public static int Rand(int Min, int Max) => World.Current.Platform.Random.Next(Min, Max);
}
