namespace Velmora.Game;

partial class UIManager
{
    // Many pages close at once: none below is shown, and the main screen is the business of whoever asked.
    bool clearing;

    /// <summary>Closes the uppermost page of an id for good.</summary>
    public void CloseOpenPage(int pageId)
    {
        if (stack.FindLast(page => page.PageID == pageId) is not { } page) return;
        pool.Remove(pageId);
        page.Close();
        page.Dispose();
        // One that was closed before lies there without an event of its own.
        if (stack.RemoveAll(entry => entry == page) > 0) ShowTop();
    }

    /// <summary>A page has closed: it leaves the stack, and the one below is seen again.</summary>
    internal void ClosePage(UIBasePage page, JsonValue? param)
    {
        var former = CurrentPage;
        if (!clearing) scenery.PageClosed(former);
        var place = stack.LastIndexOf(page);
        if (clearing) stack.RemoveAll(entry => entry == page);
        else if (place >= 0) stack.RemoveAt(place);
        Idle(page);
        var skip = Asks(param, "skip");
        // They still count as covered while they are shown, and so keep their order.
        closing = page;
        if (!skip) foreach (var covered in Enumerable.Reverse(page.Covered).ToArray()) if (covered.IsOpened) covered.Try(covered.Show);
        closing = null;
        var told = page.Covered.Count > 0;
        page.Covered.Clear();
        if (stack.Count == 0)
        {
            scenery.MainScreenIsBack();
            EventMgr.Raise(EID_BACKTOSCREEN, 0);
        }
        else if (clearing) { }
        else if (skip) stack.RemoveAt(stack.Count - 1);
        else if (former == page) ShowTop(told);
        Later(0.5f, () => OpeningPage = ExistPage);
    }

    /// <param name="told">It has been shown again already.</param>
    void ShowTop(bool told = false)
    {
        while (CurrentPage is { IsDisposed: true }) stack.RemoveAt(stack.Count - 1);
        // One that is still loading comes by itself.
        if (CurrentPage is not { Opening: null } next) return;
        var visible = next.IsShow;
        next.Try(next.Show);
        // One that was hidden has told itself.
        if (visible && !told && next.IsShow) next.Try(next.SeenAgain);
    }

    /// <summary>Closes every page. Resident ones stay alive.</summary>
    void CleanScreen()
    {
        if (IsNetworkWarningPopup || opening is not null) return;
        var skip = new JsonValue { ["skip"] = true };
        var all = Enumerable.Reverse(stack).Distinct().ToArray();
        clearing = all.Length > 1;
        try
        {
            foreach (var page in all)
                if (page.IsResidentPage) page.FakeClose(skip);
                else
                {
                    page.Close(skip);
                    page.Dispose();
                }
        }
        finally { clearing = false; }
        // What a listener has opened meanwhile stays.
        stack.RemoveAll(all.Contains);
        LeavePreviousScreen();
    }

    /// <summary>The game is closed in the midst of them: what they send when somebody turns away has to go now.</summary>
    internal void HideAllPages() { foreach (var page in stack.ToArray()) page.Try(page.Hide); }

    /// <summary>Closes every page and shows the main screen again.</summary>
    public void CloseAllPage()
    {
        CleanScreen();
        if (opening is null) scenery.ShowMainScreen(true);
        Log.e("close all opened page");
        EventMgr.Raise(EID_CLOSE_PAGE, 0);
    }

    /// <summary>Closes every page; the scripts decide what is shown then.</summary>
    public void CloseAllOpenedPages()
    {
        CleanScreen();
        EventMgr.Raise(EID_CLOSE_PAGE, 0);
    }

    /// <summary>What the back key does: the page on top takes its own way back. False when nothing there has one.</summary>
    public bool GoBack()
    {
        if (UIMessage.Instance.EndTips()) return true;
        if ((CurrentPage ?? (CurrentScreen is { HasWayBack: true } screen ? screen : null)) is not { } top) return false;
        // A finger can't leave either while the sign of waiting covers all.
        if (!IsNetworkWarningPopup && opening is null && !spinner.Shown && !GameMgr.Instance.DoingTutorial) top.Try(top.GoBack);
        return true;
    }

    public void OnBtnBack() => EventMgr.Raise(EID_CLOSE_PAGE, 0);
}
