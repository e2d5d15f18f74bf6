namespace Velmora.Tables;

/// <summary>What the Dark Isles bring beside badges.</summary>
public static class IsleRules
{
    /// <summary>Found in every cave.</summary>
    public static int Gulls(int captainLevel) => 60 * captainLevel;
}
