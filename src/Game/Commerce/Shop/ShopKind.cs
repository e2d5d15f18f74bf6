namespace Velmora.Game;

/// <summary>How a shop works.</summary>
/// <param name="Tab">The shop on whose tab it is found; its counters are those with the same tab.</param>
/// <param name="Purse">What the shop takes besides gulls and glints.</param>
sealed record ShopKind(int Type, int Tab, params EItemID[] Purse)
{
    static readonly ShopKind[] all =
    [
        new(ShopData.TypeWholesale, 1, EItemID.ShopRefreshItem),
        new(ShopData.TypeDiamond, 1, EItemID.ShopRefreshItem),
        new(ShopData.TypeGold, 1, EItemID.ShopRefreshItem),
        new(ShopData.TypeExpedition, 2, EItemID.ExpeditionLowCoin, EItemID.ExpeditionHighCoin),
        new(ShopData.TypeArena, 3, EItemID.MEDAL_OF_HONOUR, EItemID.ShopRefreshItem),
        new(ShopData.TypeGuild, 4, EItemID.PRESTIGE, EItemID.ShopRefreshItem),
        new(ShopData.TypeGuildAchievement, 4, EItemID.PRESTIGE),
        new(ShopData.TypeGuildFight, 4, EItemID.GuildFight, EItemID.ShopRefreshItem),
        new(ShopData.TypeBox, 5),
        new(ShopData.TypeFellow, 6, EItemID.HeroCoin, EItemID.ShopRefreshItem),
        new(ShopData.TypeAdventure, 7, EItemID.AdventureMap),
        new(ShopData.TypeTreasure, 8, EItemID.GemLowCoin, EItemID.GemHighCoin),
        new(ShopData.TypeFriend, 14, EItemID.FRIEND_POINT),
        new(ShopData.TypeCrossServiceArena, 11, EItemID.CrossServiceArenaLowCoin, EItemID.CrossServiceArenaHighCoin),
    ];

    /// <summary>All that some shop takes.</summary>
    public static readonly EItemID[] Purses = [.. all.SelectMany(kind => kind.Purse).Distinct()];

    public static ShopKind Of(int type) => Array.Find(all, kind => kind.Type == type) ?? new(type, type);

    /// <summary>The shops that share a tab, in the order of their counters.</summary>
    public int[] Counters => [.. all.Where(kind => kind.Tab == Tab).Select(kind => kind.Type)];
    public bool IsCounter => Type != Tab;
    /// <summary>Each good can be bought several times, in a chosen number.</summary>
    public bool Counted => ShopRules.SellsAll(Type);
    public int MostRefreshes => ShopRules.Refreshes(Type, DataTableMgr.Instance.GetRoleVipLevelTable(GameMgr.Player.VIPLv));
}

/// <summary>A shop that is on the street.</summary>
public readonly record struct ShopInfoStruct(int shopType, int shopGroupID, int shopIndex, int shopOpenFunctionID, string shopName);
