namespace Velmora.Game;

/// <summary>What is sold for old charts. Some of it waits until somebody on an island has been beaten.</summary>
static class IslandGoods
{
    const int goods = 0, patterns = 1, rarePatterns = 2, rare = 5;

    static TheWorldOfAdventureData Islands => GameMgr.Player.TheWorldOfAdventureData;

    /// <summary>Asks how far the player has come, if that isn't known yet.</summary>
    public static void Learn() { if (!Islands.hasGetSceneList) Islands.RequestSceneList(); }

    public static int TabOf(VirtualItem good) => good.Type != (int)EItemType.EQUIP_CONBINE_SCROLL ? goods
        : good.Quality >= rare ? rarePatterns : patterns;

    /// <summary>Why it cannot be bought yet; null when it can.</summary>
    public static string? Lock(ShopItem good) =>
        DataTableMgr.Instance.GetAdventureShopTable(good.ID) is { SceneID: not 0 } needed
            && !Islands.IsAdventurePassedByDungeonId(needed.DungeonID, needed.SceneID)
            ? KeywordsMgr.T("MSG_UNLOCK_BY_PASS").Fill(DataTableMgr.Instance.GetSceneSettingTable(needed.SceneID)?.Name ?? "") : null;
}
