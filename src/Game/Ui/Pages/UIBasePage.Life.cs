using System.Collections;

namespace Velmora.Game;

partial class UIBasePage
{
    /// <summary>
    /// At each opening, when the fields with <see cref="OpenedAttribute"/> are there. Closing here refuses the opening.
    /// </summary>
    protected virtual void InitOpenParam() => LuaInitParam?.Invoke(LuaPage);
    /// <summary>Once, when the widgets are there: binds buttons, subscribes to events.</summary>
    protected virtual void InitializePage() => LuaInitPage?.Invoke(LuaPage);
    /// <summary>
    /// At each opening, and when the page is seen again. Shows the data, and ends in <see cref="Show"/>, now or when the data has come, or in <see cref="Close"/>.
    /// </summary>
    protected virtual void FillContent() => LuaFillContent?.Invoke(LuaPage);
    /// <summary>
    /// The page is on screen again. What is current for the whole game, such as the stage to be fought, and may have been moved by
    /// pages above it, is that of this page again.
    /// </summary>
    protected virtual void TakePlace() { }
    /// <summary>
    /// What lay over it has closed, and anything may have changed meanwhile: the page is filled again, all of it or what it names
    /// with <see cref="Refills"/>.
    /// </summary>
    protected internal virtual void SeenAgain()
    {
        TakePlace();
        if (refills.Count > 0) foreach (var fill in refills) fill();
        else if (!FillsOnce) FillContent();
    }
    /// <summary>Fills a part of the page at each of these events, and this part alone when the page is seen again.</summary>
    protected internal void Refills(Action fill, params int[] events)
    {
        refills.Add(fill);
        // What happens while it is covered is made up for when it is seen again.
        foreach (var type in events) Listen(this, type, _ => { if (IsShow || !IsOpened) Refill(this, fill); });
    }
    readonly List<Action> refills = [];

    /// <summary>Does this once in so many seconds while the page is seen: for clocks, and for what changes without being told.</summary>
    protected internal void Each(float seconds, Action look)
    {
        Run(Looks());
        IEnumerator Looks()
        {
            for (; ; )
            {
                yield return Wait.Seconds(seconds);
                while (!IsShow) yield return null;
                look();
            }
        }
    }

    protected void EachMinute(Action look) => Each(60, look);

    /// <summary>Nothing lies over the page, or is about to.</summary>
    internal bool IsOnTop => IsTopPage && !Pages.IsOpening && !Pages.IsCovered;
    /// <summary>
    /// Whatever lies over the page has been read. A routine waits for it before it opens something, fights or leaves by itself.
    /// </summary>
    protected IEnumerator OnTop() { while (!IsOnTop) yield return null; }

    /// <summary>The connection has changed.</summary>
    public virtual void ConnectionLost(int type) { }
    /// <summary>For helpers that lead the player's finger.</summary>
    public virtual void DoTouchFunction(object? param, int index) { }

    /// <summary>Opens it. Whatever fails on the way, the page goes and others can open.</summary>
    internal void Begin(JsonValue? parameter) => Try(() => Open(parameter));

    /// <summary>A page that fails goes, and with it whatever it keeps others from.</summary>
    internal void Try(Action step)
    {
        try { step(); }
        catch (Exception problem)
        {
            Journal.Exception(problem, $"{this} failed and is closed");
            GiveUp();
        }
    }

    // What scripts do beside coming and going must not stop it.
    void Call(Action<LuaTable?>? hook)
    {
        try { hook?.Invoke(LuaPage); }
        catch (ScriptException problem) { Journal.Exception(problem, $"{this}"); }
    }

    /// <summary>The page will not come.</summary>
    internal void GiveUp()
    {
        Close();
        Dispose();
    }

    bool counted;
    void Count(bool on)
    {
        if (!IsNotify || counted == on) return;
        counted = on;
        Pages.showNotifyFlag += on ? 1 : -1;
    }

    // What its fields with [Opened] are when nothing is said.
    object?[]? made;

    public virtual int Open(JsonValue? parameter = null)
    {
        Count(true);
        DisableGroupInteraction();
        IsInUse = false;
        OpenPara = parameter;
        Listen(this, EID_LOGOUT_GAME, OnLogoutGame);
        if (Parameters.Take(this, parameter, made ??= Parameters.Made(this))) InitOpenParam(); else Close();
        if (IsDisposed || Opening is null) return 0;
        if (PageBody is null)
        {
            CreatePageBody();
            LoadTemplates();
            return 0;
        }
        ComeForward();
        Enabled = true;
        FillContent();
        return 0;
    }

    /// <summary>The page manager closes resident pages in this way when it cleans up.</summary>
    public virtual int FakeClose(JsonValue? parameter = null) => Close(parameter);

    bool closing, disposeDue;

    /// <summary>Closes it. What it is closed with reaches the listeners of the page event.</summary>
    public virtual int Close(JsonValue? parameter = null)
    {
        if (!IsOpened && Opening is null || closing) return 0;
        closing = true;
        try
        {
            var seen = IsOpened;
            IsOpened = false;
            Opening = null;
            Count(false);
            asking.Dispose();
            StopLoading();
            scene?.Dispose();
            scene = null;
            if (UIManager.IsValid) Tell(opened: false, parameter);
            Try(Hide);
            // It is seen for another moment, in which a second press would do everything again.
            DisableGroupInteraction();
            Enabled = false;
            if (!seen) disposeDue = true;
            if (UIManager.IsValid && Pages.PageDepth == 0) EventMgr.Raise(EID_REFRESH_MAINTITLE_REDPOINT, 0);
        }
        finally { closing = false; }
        // One that was covered has nowhere to go to.
        if (disposeDue || !IsPageAnimation && IsAutoDispose && PageType == 0) Dispose();
        return 0;
    }

    /// <summary>Tells the page manager first, then everybody.</summary>
    private protected virtual void Tell(bool opened, JsonValue? data = null)
    {
        if (opened) Pages.ShowPage(this); else Pages.ClosePage(this, data);
        Pages.DispatchCoreEvent(new CorePageEvent(PageID, PageUniqueID, opened, PageType, data));
    }

    /// <summary>It was ready while the player was told about the connection; it is shown afterwards.</summary>
    internal bool IsHeldBack { get; private set; }
    private protected bool HoldBack() =>
        IsHeldBack = Pages.IsNetworkWarningPopup && PageID is not (PAGE_ID_DIALOG_OK or PAGE_ID_DIALOG_OKCANCEL);

    Routine? announcing;

    /// <summary>Brings it on screen. The first time after an opening, everybody hears of it.</summary>
    public virtual void Show()
    {
        if (IsDisposed || !IsOpened && Opening is null) return;
        // One that comes back under a window waits for that to close.
        if (IsTopPage) EnableGroupInteraction();
        if (IsShow)
        {
            // Opened again while it was on screen.
            if (Opening is not null) Pages.ShowPage(this);
            return;
        }
        if (HoldBack()) return;
        var again = IsOpened && Opening is null;
        if (!IsOpened)
        {
            IsOpened = true;
            if (IsResidentPage)
            {
                Pages.Idle(this);
                announcing?.Stop();
                announcing = Later(0.5f, () => { if (IsOpened && IsShow) Tell(opened: true); });
            }
            else Tell(opened: true);
        }
        else if (Opening is not null) Pages.ShowPage(this);
        // A listener may have closed it.
        if (!IsOpened) return;
        if (!Pages.HidePages.Contains(this)) SortingOrder = WantedOrder;
        CanvasEnabled = true;
        IsShow = World.Drawing.IsAwaited = true;
        Count(true);
        Call(LuaOnShow);
        PageAnimationIn(again);
        OrderMenuEffects();
        if (again) SeenAgain();
        CatchUp(this);
        Complete();
    }

    /// <summary>Its next picture waits a moment for what is still missing: after a fight even the pictures of every day.</summary>
    internal void Complete() => World.RushUntil(() => !IsShow || !asking.Waiting && ResMgr.Instance?.IsFilling(Node) != true);

    public virtual void Hide()
    {
        if (!IsShow) return;
        IsShow = false;
        // Nobody waits for what another page covers.
        Count(false);
        FallAsleep();
        Call(LuaOnHide);
        PageAnimationOut();
    }

    /// <summary>Raised once, when the page ends.</summary>
    internal event Action? Ended;

    /// <summary>Ends it and gives back all it took. Overrides call the base last.</summary>
    public virtual void Dispose()
    {
        if (IsDisposed) return;
        // Still open or on its way, it has to leave the page manager first. That ends here again.
        if (closing) { disposeDue = true; return; }
        IsDisposed = true;
        IsOpened = IsShow = IsPageAnimation = false;
        Opening = null;
        Count(false);
        StopLoading();
        asking.Dispose();
        ReturnTopMenu();
        RemoveListeners();
        StopListening(this);
        Load.DropAll(this);
        scene?.Dispose();
        if (UIManager.IsValid) Pages.Idle(this);
        Ended?.Invoke();
        Call(LuaDispose);
        (LuaInitParam, LuaInitPage, LuaFillContent, LuaDispose, LuaOnShow, LuaOnHide, LuaPlayUISound) =
            (null, null, null, null, null, null, null);
        LuaPage?.Dispose();
        LuaPage = null;
        OpenPara = null;
        // Its node stays to the end of the frame, and would be drawn once more.
        CanvasEnabled = false;
        StopRoutines();
        Node.Destroy();
    }

    void OnLogoutGame(CoreEvent e)
    {
        if (PageID == GameMgr.LoginScreenId) return;
        var resident = IsResidentPage;
        Close();
        if (resident) Dispose();
    }
}
