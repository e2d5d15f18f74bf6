using static Velmora.Game.ShopCostInfo.ShopCost;

namespace Velmora.Game;

/// <summary>The shops as the server last described them: their goods, and how often the player has asked for new ones.</summary>
public sealed partial class ShopData : IDisposable
{
    public const int TypeWholesale = ShopRules.Supplies, TypeExpedition = ShopRules.Pennants, TypeArena = ShopRules.Loft,
        TypeGuild = ShopRules.BackDoor, TypeBox = ShopRules.Gems, TypeFellow = ShopRules.Keepsakes, TypeAdventure = ShopRules.Charts,
        TypeTreasure = ShopRules.Tokens, TypeGuildAchievement = ShopRules.Honour, TypeGuildFight = ShopRules.War,
        TypeCrossServiceArena = ShopRules.Laurels, TypeDiamond = ShopRules.ForGlints, TypeGold = ShopRules.ForGulls,
        TypeFriend = ShopRules.Favours;
    const int anyGroup = 0, firstGroup = 1;
    // No hours, no new goods.
    const long never = 15;

    static readonly FromTables<List<ShopInfoStruct>> street = new(tables =>
        [.. tables.Rows<ShopTable>().Where(row => row.ShopIndex > 0).OrderByDescending(row => row.ShopIndex)
            .Select(row => new ShopInfoStruct(row.id, row.ShowGroupId, row.ShopIndex, row.FunctionId, row.ShopName ?? ""))]);

    readonly Dictionary<int, List<ShopItem>> goods = [];
    readonly HashSet<int> got = [];

    /// <summary>By shop and kind of refresh.</summary>
    public Dictionary<int, Dictionary<int, OfToday<int>>> RefreshCount { get; } = [];
    /// <summary>When new goods come to each shop whose list is known, in seconds of local time.</summary>
    public Dictionary<int, long> NextRefreshTimeDic { get; } = [];
    public TimeSync TimeClock { get; } = new();
    /// <summary>All shops that have a tab of their own, the first one first.</summary>
    public List<ShopInfoStruct> ShopInfoList => street.Value;

    public List<ShopItem>? GetShopItems(int shopType) => goods.GetValueOrDefault(shopType);
    /// <summary>The list is known and nobody has doubted it.</summary>
    public bool GetShopListState(int shopType) => got.Contains(shopType);
    /// <summary>The next request asks the server.</summary>
    public void ResetRequest(int shopType) => got.Remove(shopType);

    int Used(int shopType, int kind) =>
        RefreshCount.TryGetValue(shopType, out var counts) ? counts.GetValueOrDefault(kind).Value ?? 0 : 0;
    public int GetTotalRefreshCount(int shopType) =>
        Used(shopType, REFRESH_TYPE_FREE) + Used(shopType, REFRESH_TYPE_ITME) + Used(shopType, REFRESH_TYPE_DIAMOND);

    public List<int> GetShopTypesByGroupType(int groupID) =>
        [.. ShopInfoList.Where(shop => !ShopKind.Of(shop.shopType).IsCounter && shop.shopGroupID is var group
            && (group == anyGroup || group == Math.Max(groupID, firstGroup)) && IsOpen(shop)).Select(shop => shop.shopType)];
    internal static bool IsOpen(ShopInfoStruct shop) => UIManager.Instance.CheckFunction(shop.shopOpenFunctionID)
        && (shop.shopType != TypeGuild || GameMgr.Player.GuildID != 0);

    public bool CanFreeFresh(int shopType) => DataTableMgr.Instance.GetShopTable(shopType) is { } row
        && row.FreeRefreshNum > Used(shopType, REFRESH_TYPE_FREE);

    /// <summary>
    /// What the next refresh costs: an item while there is enough of it, otherwise money. Null when it cannot be had for anything.
    /// </summary>
    internal (int Kind, ItemData Cost)? RefreshPrice(int shopType, bool items = true)
    {
        if (!RefreshCount.ContainsKey(shopType) || !ShopCostInfo.Shop.TryGetValue(shopType, out var costs)) return null;
        if (items && costs.GetCurrencyCost(REFRESH_TYPE_ITME, Used(shopType, REFRESH_TYPE_ITME)) is { Count: > 0 } item
            && GameMgr.Player.Inventory.GetItemQuantity(item.ID) >= item.Count) return (REFRESH_TYPE_ITME, item);
        return costs.GetCurrencyCost(REFRESH_TYPE_DIAMOND, Used(shopType, REFRESH_TYPE_DIAMOND)) is { } money
            ? (REFRESH_TYPE_DIAMOND, money) : null;
    }
    public bool CanRefresh(int shopType, out int currencyCost, out int currencyCostID, bool checkItemType)
    {
        var price = RefreshPrice(shopType, checkItemType)?.Cost;
        (currencyCost, currencyCostID) = (price?.Count ?? 0, price?.ID ?? 0);
        return price is not null && GameMgr.Player.GetItemCount(currencyCostID) >= currencyCost;
    }

    /// <summary>The next hour of new goods, in seconds of local time since year 1.</summary>
    public long GetNextRefreshTime(int shopType)
    {
        var hours = ShopCostInfo.Shop.GetValueOrDefault(shopType)?.RefreshTime ?? [];
        return ShopRules.NewGoods(hours, TimeSync.LocalDateTime) is { } time ? time.Ticks / TimeSync.TICK_PER_SECOND + 1 : never;
    }

    /// <summary>Seconds until new goods come; null when none do by themselves.</summary>
    internal long? SecondsLeft(int shopType) =>
        NextRefreshTimeDic.TryGetValue(shopType, out var next) && next > never
            ? Math.Max(next - TimeSync.LocalDateTime.Ticks / TimeSync.TICK_PER_SECOND, 0) : null;

    public void Dispose()
    {
        foreach (var list in goods.Values) foreach (var good in list) good.Dispose();
        goods.Clear();
    }
}
