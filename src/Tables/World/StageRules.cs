namespace Velmora.Tables;

/// <summary>What holds for stages everywhere.</summary>
public static class StageRules
{
    public const int FullStars = 3;
    /// <summary>Sweeps at a time.</summary>
    public const int MostRuns = 10;
    /// <summary>A fight against the clock, in milliseconds.</summary>
    public const int LongestClash = 30_000;

    // Codes of refusals.
    public const int TooFewStars = 124, NothingToSweep = 617;
}
