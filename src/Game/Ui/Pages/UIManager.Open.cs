namespace Velmora.Game;

partial class UIManager
{
    internal static bool Asks(JsonValue? param, string key) => param?[key] is { Kind: JsonKind.Bool } value && value.Bool();

    public void OpenPage(int pageid, JsonValue? param = null) => OpenPageWithRet(pageid, param);

    /// <summary>Opens a page over the others, which stay visible.</summary>
    public UIBasePage? OpenOverlapPage(int pageId, JsonValue? param = null)
    {
        param ??= new();
        param["overlap"] = true;
        return OpenPageWithRet(pageId, param);
    }

    /// <summary>For what doesn't follow the player: whoever leaves the page no longer waits for it.</summary>
    /// <param name="request">Learns how to tell later whether he is still there.</param>
    internal int AskHere(Func<Func<bool>, int> request)
    {
        var (screen, page) = (CurrentScreen, CurrentPage);
        int Send() => request(() => CurrentScreen == screen && CurrentPage == page);
        return page is not null ? page.Ask(Send) : Asking.Aloud(Send);
    }

    /// <summary>Opens a page by the name that it has in the scripts.</summary>
    public UIBasePage? OpenLuaPage(string luaPageIdName, JsonValue? param = null) =>
        GameMgr.Instance?.LuaMgr is { IsAlive: true } lua && lua.Get<int>("LuaPageIDs." + luaPageIdName) is > 0 and var id
            ? OpenPageWithRet(id, param) : null;

    /// <summary>
    /// Opens a page and gives it, or null when it is refused: another one is on its way, the player is being told about the connection,
    /// or it is on top already. Dialogs that lie above everything always open.
    /// </summary>
    /// <param name="param">
    /// The first of these that is true decides what happens to the pages below: "clean" closes all of
    /// them, "hideAll" hides them until this one closes, "skip" closes the top one, "overlap" leaves
    /// them visible, "hideChatPage" hides the chat only. Else the top one is hidden.
    /// </param>
    public UIBasePage? OpenPageWithRet(int pageid, JsonValue? param = null)
    {
        var urgent = Asks(param, "MostTop");
        if ((opening is not null || IsNetworkWarningPopup) && !urgent) return null;
        if (!creators.TryGetValue(pageid, out var creator))
        {
            Log.e("{0}: OpenPage: there is no page id: {1}", TAG, pageid);
            MessagePopUp(KeywordsMgr.T("CITY_NOBODY_HERE"));
            return null;
        }
        if (CurrentPage?.PageID == pageid && !(urgent && CurrentPage is UIDialogPage { MostTop: false })) return null;

        if ((pool.GetValueOrDefault(pageid) is { IsDisposed: false } kept ? kept : Create(pageid, creator)) is not { } page) return null;
        OpeningPage = true;
        DisableAllPage();
        var plan = new Opening();
        var covered = Arrange(plan, param);
        Evict(page);
        page.Covered.AddRange(covered);
        page.Opening = plan;
        if (!urgent) opening = page;
        stack.Add(page);
        page.Begin(param);
        if (page.IsDisposed) return null;
        if (!page.IsAutoDispose) pool[pageid] = page;
        scenery.PageOpened(page);
        return page;
    }

    UIBasePage? Create(int id, UIBasePage.UIPageCreator creator)
    {
        try
        {
            var page = creator();
            page.PageID = id;
            if (page.IsResidentPage) page.IsAutoDispose = false;
            return new Node(page.GetType().Name, Node).Add(page);
        }
        catch (Exception problem)
        {
            Journal.Exception(problem, $"Page {id} cannot be made");
            return null;
        }
    }

    /// <summary>Decides what happens to the pages below, and gives those that are covered until the new one closes.</summary>
    List<UIBasePage> Arrange(Opening plan, JsonValue? param)
    {
        if (CurrentPage is not { } top) return [];
        if (Asks(param, "clean")) plan.Close.AddRange(Enumerable.Reverse(stack).Distinct());
        else if (Asks(param, "hideAll"))
        {
            List<UIBasePage> seen = [.. Enumerable.Reverse(stack).Where(page => page.IsShow).Distinct()];
            foreach (var page in seen) page.Try(page.Hide);
            return seen;
        }
        else if (Asks(param, "skip")) plan.Close.Add(top);
        else if (Asks(param, "overlap")) { }
        else if (Asks(param, "hideChatPage")) EventMgr.Raise(EID_HIDE_CHAT_PAGE, 0);
        else
        {
            plan.Hide.Add(top);
            // It stays until the new one is there, and then goes at once.
            plan.AtOnce = Asks(param, "skipCloseAnimation");
        }
        return [];
    }

    // The oldest pages make room; nobody will miss them.
    void Evict(UIBasePage coming)
    {
        if (stack.Count < MAX_PAGES
            || stack.Find(page => page != coming && page is { IsResidentPage: false, Opening: null }) is not { } oldest) return;
        pool.Remove(oldest.PageID);
        stack.RemoveAll(page => page == oldest);
        oldest.Dispose();
    }

    /// <summary>Opens a dialog, which answers with the number of the pressed button.</summary>
    public UIBasePage? OpenDialog(int pageid, JsonValue? param, Action<int>? db)
    {
        Refused.Say();
        if (OpenPageWithRet(pageid, param) is not UIDialogPage dialog) return null;
        dialog.ButtonCallback = db;
        return dialog;
    }

    /// <summary>A page is seen for the first time: now the others make way.</summary>
    internal void ShowPage(UIBasePage page)
    {
        if (page.Opening is not { } plan) return;
        page.Opening = null;
        // A window makes way together with what it lies over: not every page has a ground of its own. It may have closed by now.
        if (!page.IsWindow && plan.Hide is [var top] && (top.IsWindow || !top.IsOpened))
            page.Covered.AddRange(stack.TakeWhile(below => below != page)
                .Where(below => below != top && below.IsShow).Distinct().Reverse());
        foreach (var below in (page.IsWindow ? page.Covered : plan.Hide.Concat(page.Covered)).ToArray()) if (below != page)
            below.Try(plan.AtOnce ? below.HideAtOnce : () => below.LeaveUnder(page));
        foreach (var old in plan.Close)
        {
            if (old == page || old.IsDisposed) continue;
            old.LeaveUnder(page, closes: true);
            if (old.IsAutoDispose && !old.IsStanding) old.Dispose();
        }
        stack.RemoveAll(entry => entry.IsDisposed);
        Idle(page);
    }

    /// <summary>A page no longer keeps others from opening.</summary>
    internal void Idle(UIBasePage page) { if (opening == page) opening = null; }

    public void DisableAllPage() { foreach (var page in stack) page.DisableGroupInteraction(); }
}
