namespace Velmora.Tables;

/// <summary>Trade voyages.</summary>
public static class TradeRules
{
    /// <summary>Kinds of goods that the home port can lay out; voyages and robberies of a day.</summary>
    public const int MostKinds = 5, Voyages = 3, Robberies = 3;
    /// <summary>Of a voyage that become gulls at home.</summary>
    public const int MostChits = 10_000;

    /// <summary>What the skills of ships raise, as "ship_skill_levelup" numbers it.</summary>
    public const int Cargo = 1, Strength = 2, Luck = 3, Loot = 4, Loss = 5, Profit = 6;

    /// <summary>The shortest way over the sea, in seconds at a speed of one, with something for the clocks.</summary>
    public const int ToIsland = 8000, Homewards = 16000;
    public static int Seconds(int way, int speed) => way / Math.Max(speed, 1);

    /// <summary>Makers may have taken goods out that somebody still carries.</summary>
    public static bool IsTraded(DataTableMgr tables, int goods) => tables.GetShippingTradeItemsTable(goods) is not null;
    /// <summary>What a port sells. Its row may still name what has been taken out.</summary>
    public static int[] Kinds(DataTableMgr tables, int port) =>
        [.. (tables.GetShippingTradeIslandsTable(port)?.ItemsOn ?? []).Where(goods => IsTraded(tables, goods))];

    /// <summary>What a port lays out of one kind. The factor is its share of the usual price, in 1/10000.</summary>
    public readonly record struct Offer(int Goods, int Count, int Price, int Weight, int Factor, int Quality);
    public const int UsualFactor = 10000;
    const long whole = 10_000;

    /// <summary>Of one piece, in chits.</summary>
    public static int Price(ShippingTradeItemsTable goods, int factor) => (int)((long)goods.SilverCoinPrice * factor / UsualFactor);

    /// <summary>
    /// What is sold below its usual price: the cheapest first, the finer of two, and of each as much as fits and can be paid.
    /// </summary>
    public static List<(int Goods, int Count)> Bargains(IEnumerable<Offer> offers, int room, int coins)
    {
        List<(int, int)> bought = [];
        foreach (var offer in offers.Where(offer => offer.Factor < UsualFactor).OrderBy(offer => offer.Factor)
            .ThenByDescending(offer => offer.Quality))
        {
            var fitting = offer.Weight < 1 ? int.MaxValue : room / offer.Weight;
            var payable = offer.Price < 1 ? int.MaxValue : coins / offer.Price;
            var count = Math.Min(Math.Min(fitting, payable), offer.Count);
            if (count < 1) continue;
            bought.Add((offer.Goods, count));
            coins -= count * offer.Price;
            room -= count * offer.Weight;
        }
        return bought;
    }

    /// <summary>A hold, a strength or a chance with what the skills of all ships add; the share is in 1/10000.</summary>
    public static int Raised(int value, int more, int share) => (int)((value + (long)more) * (whole + share) / whole);

    /// <summary>What another look at the goods of the quay costs after so many: the last price stays.</summary>
    /// <param name="best">Opens all of them at once.</param>
    public static ItemData[] LookPrice(DataTableMgr tables, bool best, int looks) =>
        tables.GetShippingTradeFreshCostTable(best ? 1 : 0)?.data is { Count: > 0 } steps
            ? steps[Math.Min(looks + 1, steps.Count)]?.Cost ?? [] : [];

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
