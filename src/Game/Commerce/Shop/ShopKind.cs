namespace Velmora.Game;

/// <summary>How a shop works.</summary>
/// <param name="Counted">Each good can be bought several times, in a chosen number. Elsewhere it is bought whole, and gone.</param>
/// <param name="Tab">The shop on whose tab it is found; its counters are those with the same tab.</param>
/// <param name="Refreshes">The player may ask for new goods, so often a day.</param>
/// <param name="Purse">What the shop takes besides gulls and glints.</param>
sealed record ShopKind(int Type, bool Counted, int Tab, Func<RoleVipLevelTable, int>? Refreshes, params EItemID[] Purse)
{
    const int usual = 20;

    static readonly ShopKind[] all =
    [
        new(ShopData.TypeWholesale, true, 1, null, EItemID.ShopRefreshItem),
        new(ShopData.TypeDiamond, true, 1, null, EItemID.ShopRefreshItem),
        new(ShopData.TypeGold, true, 1, null, EItemID.ShopRefreshItem),
        new(ShopData.TypeExpedition, false, 2, row => row.GobalYuanzhengShopCnt, EItemID.ExpeditionLowCoin, EItemID.ExpeditionHighCoin),
        new(ShopData.TypeArena, false, 3, row => row.ArenaShopCnt, EItemID.MEDAL_OF_HONOUR, EItemID.ShopRefreshItem),
        new(ShopData.TypeGuild, true, 4, row => row.AllianceShopCnt, EItemID.PRESTIGE, EItemID.ShopRefreshItem),
        new(ShopData.TypeGuildAchievement, true, 4, null, EItemID.PRESTIGE),
        new(ShopData.TypeGuildFight, true, 4, row => row.AllianceWarShopCnt, EItemID.GuildFight, EItemID.ShopRefreshItem),
        new(ShopData.TypeBox, false, 5, _ => usual),
        new(ShopData.TypeFellow, false, 6, row => row.HeroShopCnt, EItemID.HeroCoin, EItemID.ShopRefreshItem),
        new(ShopData.TypeAdventure, true, 7, row => row.AdventureShopCnt, EItemID.AdventureMap),
        new(ShopData.TypeTreasure, false, 8, row => row.TreasureShopCnt, EItemID.GemLowCoin, EItemID.GemHighCoin),
        new(ShopData.TypeCrossServiceArena, false, 11, row => row.GobalArenaShopCnt, EItemID.CrossServiceArenaLowCoin,
            EItemID.CrossServiceArenaHighCoin),
    ];

    /// <summary>All that some shop takes.</summary>
    public static readonly EItemID[] Purses = [.. all.SelectMany(kind => kind.Purse).Distinct()];

    public static ShopKind Of(int type) => Array.Find(all, kind => kind.Type == type) ?? new(type, false, type, _ => usual);

    /// <summary>The shops that share a tab, in the order of their counters.</summary>
    public int[] Counters => [.. all.Where(kind => kind.Tab == Tab).Select(kind => kind.Type)];
    public bool IsCounter => Type != Tab;
    public int MostRefreshes =>
        Refreshes is null ? 0 : DataTableMgr.Instance.GetRoleVipLevelTable(GameMgr.Player.VIPLv) is { } row ? Refreshes(row) : usual;
}

/// <summary>A shop that is on the street.</summary>
public readonly record struct ShopInfoStruct(int shopType, int shopGroupID, int shopIndex, int shopOpenFunctionID, string shopName);
