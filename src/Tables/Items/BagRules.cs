namespace Velmora.Tables;

/// <summary>How much a captain can keep.</summary>
public static class BagRules
{
    /// <summary>Pieces and gems that nobody wears.</summary>
    public const int MostEquipment = 400, MostGems = 300;
    public const int HighestBadge = 10;
    /// <summary>Of a gem, at a time.</summary>
    public const int MostBlessings = 999;
}
