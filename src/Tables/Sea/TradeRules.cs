namespace Velmora.Tables;

/// <summary>Trade voyages.</summary>
public static class TradeRules
{
    /// <summary>Kinds of goods that the home port can lay out, and voyages of a day.</summary>
    public const int MostKinds = 5, Voyages = 3;

    /// <summary>How likely a robbery succeeds: even for equals, and a third more or less power decides it.</summary>
    public static double Odds(double own, double other) => other <= 0 ? 1 : ((own - other) / other) switch
    {
        <= -0.3 => 0,
        < -0.1 and var weaker => 2.5 * weaker + 0.75,
        <= 0.1 => 0.5,
        < 0.3 and var stronger => 2.5 * stronger + 0.25,
        _ => 1,
    };
}
