namespace Velmora.Tables;

/// <summary>How the shops sell. The server fills their shelves by it, and pages show them.</summary>
public static class ShopRules
{
    // Their numbers.
    public const int Supplies = 1, Pennants = 2, Loft = 3, BackDoor = 4, Gems = 5, Keepsakes = 6, Charts = 7, Tokens = 8, Honour = 9,
        War = 10, Laurels = 11, ForGlints = 12, ForGulls = 13, Favours = 14;
    /// <summary>In per cent.</summary>
    public const int FullPrice = 100;
    const int usual = 20;

    /// <summary>All that it sells lies there, each as often as its row says. Elsewhere a thing is bought whole, and gone.</summary>
    public static bool SellsAll(int shop) =>
        shop is Supplies or BackDoor or Gems or Charts or Honour or War or ForGlints or ForGulls or Favours;

    /// <summary>How often a day somebody may ask for new goods before their time.</summary>
    public static int Refreshes(int shop, RoleVipLevelTable? patron) => shop switch
    {
        Supplies or Honour or ForGlints or ForGulls or Favours => 0,
        _ when patron is null => usual,
        Pennants => patron.GobalYuanzhengShopCnt,
        Loft => patron.ArenaShopCnt,
        BackDoor => patron.AllianceShopCnt,
        War => patron.AllianceWarShopCnt,
        Keepsakes => patron.HeroShopCnt,
        Charts => patron.AdventureShopCnt,
        Tokens => patron.TreasureShopCnt,
        Laurels => patron.GobalArenaShopCnt,
        _ => usual,
    };

    /// <summary>When new goods come by themselves; never without hours.</summary>
    public static DateTime? NewGoods(IEnumerable<int> hours, DateTime now) =>
        hours.SelectMany(hour => new[] { now.Date.AddHours(hour), now.Date.AddDays(1).AddHours(hour) })
            .Where(time => time > now).Order().Cast<DateTime?>().FirstOrDefault();

    /// <summary>What one purchase takes. Nothing is reduced to nothing.</summary>
    /// <param name="costs">Of a single thing.</param>
    /// <param name="count">How many of them one purchase gives.</param>
    public static ItemData[] Price(IEnumerable<ItemData> costs, int count, int percent) =>
        [.. costs.Select(cost => new ItemData(cost.ID, cost.Type,
            (int)Math.Max((long)cost.Count * count * percent / FullPrice, Math.Sign(cost.Count))))];
}
