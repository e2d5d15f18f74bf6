using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at everything that appears over pages.</summary>
static class PageStops
{
    const int place = 900;
    static UIManager Pages => UIManager.Instance;

    static IEnumerator Shown(UIBasePage? page)
    {
        while (page is { IsShow: false, IsDisposed: false }) yield return null;
        if (page is not { IsShow: true }) throw new InvalidOperationException("The page did not open");
        yield return Wait.RealSeconds(1);
    }

    [Stop(place, "page")]
    internal static IEnumerator Page()
    {
        while (ResMgr.Instance is null or { IsWithoutMapping: true }) yield return null;
        Pages.CloseAllOpenedPages();
        if (!DataTableMgr.Instance.TableExisted("item")) yield return DataMgr.Instance.LoadLocalConfig();
        var player = GameMgr.Player;
        (player.Gold, player.Credit, player.CurrentStamina, player.MaxStamina) = (1_284_600, 1_520, 96, 120);
        RedPointMgr.Instance.SetResStateRef(EID_TAB_CHAT, 1, 3);
        yield return Shown(Pages.OpenPageWithRet(PAGE_ID_WIDGETS));
    }

    [Stop(place + 1, "stage")]
    internal static IEnumerator Stage()
    {
        var stage = HeroStage.Take(Pages.CurrentPage!);
        var hero = DataTableMgr.Instance.Rows<RoleTable>().First(row => row.Star >= 3).id;
        ShowPanels(false);
        var actor = PlayerActor.CreatePlayerActor(hero);
        actor.Quality = 8;
        stage.Show(actor);
        yield return Wait.RealSeconds(3);
    }

    static void ShowPanels(bool on)
    {
        foreach (var name in (string[])["GrpItems", "GrpPieces"])
            Pages.CurrentPage!.VisibleGO(Pages.CurrentPage.FindElementGo("WidgetsUIPage/" + name), on);
    }

    [Stop(place + 2, "dialog")]
    internal static IEnumerator Dialog()
    {
        HeroStage.Take(Pages.CurrentPage!).Show(null);
        ShowPanels(true);
        return Shown(Pages.MessageDialog("The last barrel is yours for 40 glints. Buy it?", "Buy", "Not now", null, true));
    }

    [Stop(place + 3, "lost-connection")]
    internal static IEnumerator Warning()
    {
        Pages.CloseOpenPage(PAGE_ID_DIALOG_OKCANCEL);
        return Shown(Pages.MessageMostTopDialog(KeywordsMgr.T("MSG_NETWORK_RELOGIN2"), KeywordsMgr.T("BTN_RELOGIN"), null, false));
    }

    [Stop(place + 4, "gains")]
    internal static IEnumerator Gains()
    {
        Pages.CloseOpenPage(PAGE_ID_DIALOG_OK);
        Pages.MessagePopupGet(DataTableMgr.Instance.Rows<ItemTable>().Where(row => row.Quality > 2).Take(10)
            .Select(row => VirtualItem.Creator(row.id, row.ItemType, row.id * 3)));
        yield return null;
        yield return Shown(Pages.CurrentPage);
        yield return Wait.RealSeconds(2);
    }

    [Stop(place + 5, "item")]
    internal static IEnumerator Item()
    {
        Pages.CloseOpenPage(PAGE_ID_POPUPGET);
        yield return Wait.RealSeconds(0.3);
        var item = DataTableMgr.Instance.Rows<ItemTable>().First(row => row is { Quality: > 2, Description.Length: > 0 });
        UIMessage.Instance.ShowDetailInfoByID(item.id, Pages.CurrentPage!.TopMenu?.Find("GrpCurrency/GrpGold"));
        UIMessage.Instance.MessagePopUp(VirtualItem.Creator(item.id, item.ItemType, 3));
        yield return Wait.RealSeconds(0.7);
    }

    [Stop(place + 6, "toasts")]
    internal static IEnumerator Toasts()
    {
        UIMessage.Instance.HideDetailInfo();
        BroadMessageMgr.Instance.StartGMNotice(
            JsonValue.List(JsonValue.List(1, "The harbour closes for repairs at nightfall. Please be ashore by then.", 20)));
        yield return Wait.RealSeconds(14);
        Pages.ShowDailyTaskTip("Fair Wind");
        Pages.MessagePopUp("Your bag is full. Make room, then come back for the rest.");
        yield return Wait.RealSeconds(0.7);
    }

    [Stop(place + 7, "spinner")]
    internal static IEnumerator Waiting()
    {
        Pages.CleanToasts();
        var wait = Pages.PopupAnimLoadingImmediate();
        yield return Wait.RealSeconds(1);
        Pages.CurrentPage?.Later(0.5f, () => Pages.CleanAnimLoading(wait));
    }

    [Stop(place + 8, "city-again")]
    internal static IEnumerator City()
    {
        UIMessage.Instance.HideDetailInfo();
        yield return Wait.RealSeconds(1);
        Pages.CurrentPage!.Close();
        yield return Wait.RealSeconds(1.5);
    }
}
