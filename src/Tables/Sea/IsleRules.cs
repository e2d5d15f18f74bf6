namespace Velmora.Tables;

/// <summary>What the Dark Isles bring beside badges.</summary>
public static class IsleRules
{
    /// <summary>From this level of a patron or of the captain on, known caves are passed without a fight.</summary>
    public const int SweepPatron = 5, SweepLevel = 50;

    /// <summary>Found in every cave.</summary>
    public static int Gulls(int captainLevel) => 60 * captainLevel;
}
