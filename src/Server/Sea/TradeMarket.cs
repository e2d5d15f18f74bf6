using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What goods are worth, where and when. All captains find the same prices on the same day.</summary>
static class TradeMarket
{
    public const int Ports = 3;
    /// <summary>How many of a kind a port has, by its quality.</summary>
    static readonly int[] stocks = [0, 60, 30, 24, 12, 6];

    public static int Stock(DataTableMgr tables, int goods) => stocks[Row(tables, goods).Quality];
    public static ShippingTradeItemsTable Row(DataTableMgr tables, int goods) =>
        tables.GetShippingTradeItemsTable(goods) ?? throw new Refusal(Refusal.NotThere);

    /// <summary>In 1/10000 of the usual price: cheap where a good is made, dear elsewhere.</summary>
    public static int Factor(DataTableMgr tables, int day, int port, int goods)
    {
        const int cheapest = 8000, usual = TradeRules.UsualFactor, dearest = 14000, step = 100;
        var made = TradeRules.Kinds(tables, port).Contains(goods);
        // The same numbers for everybody, without a list that somebody has to keep.
        var chance = new Random(Seed(day, port, goods));
        return made ? chance.Next(cheapest / step, usual / step + 1) * step : chance.Next(usual / step, dearest / step + 1) * step;
    }
    /// <summary>Dice whose seeds stand in a row throw almost the same, and prices would only creep from day to day.</summary>
    static int Seed(int day, int port, int goods)
    {
        var seed = (uint)((day * 31 + port) * 7919 + goods);
        for (var round = 0; round < 3; round++) seed = unchecked((seed ^ seed >> 15) * 0x85EBCA6B);
        return (int)(seed >> 1);
    }

    public static long Price(DataTableMgr tables, int day, int port, int goods) =>
        TradeRules.Price(Row(tables, goods), Factor(tables, day, port, goods));
}
