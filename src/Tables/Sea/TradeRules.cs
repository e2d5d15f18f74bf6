namespace Velmora.Tables;

/// <summary>Trade voyages.</summary>
public static class TradeRules
{
    /// <summary>Kinds of goods that the home port can lay out, and voyages of a day.</summary>
    public const int MostKinds = 5, Voyages = 3;
}
