namespace Velmora.Game;

/// <summary>After a lost battle: opens what the player has chosen to become stronger.</summary>
public static class UICommonUtils
{
    public static void ShowBattleFailedToOtherPage(float delayTime)
    {
        if (GameMgr.Player.EndBattlePopPage > 0) GameMgr.Instance.Later(delayTime, OpenOtherPage);
    }

    static void OpenOtherPage()
    {
        var (player, pages) = (GameMgr.Player, UIManager.Instance);
        var page = player.EndBattlePopPage;
        if (page is not (PAGE_ID_FELLOW or PID_EQUIP_LIST or PAGE_ID_DUNGEON_SELECT_TEAM or PAGE_ID_DRAW_CARD)) return;
        player.EndBattlePopPage = 0;
        if (page == PAGE_ID_DRAW_CARD) pages.OpenPage(page);
        else if (page is PID_EQUIP_LIST or PAGE_ID_DUNGEON_SELECT_TEAM)
            pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM, new() { ["skipCloseAnimation"] = true });
        else if (player.FellowInventory.GetAllFellow() is [var first, ..])
            pages.OpenPage(page, new() { ["starLevelUp"] = first.ID, ["skipCloseAnimation"] = true });
    }
}
