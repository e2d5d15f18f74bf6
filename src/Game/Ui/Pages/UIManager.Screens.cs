using System.Collections;

namespace Velmora.Game;

// Below all pages lies one screen, such as the battle or the loading screen. Every change of it closes the pages.
partial class UIManager
{
    const int login = GameMgr.LoginScreenId, battle = 700, battleLoading = 603;

    UIBaseScreen? previous;

    public UIBaseScreen? CurrentScreen { get; private set; }
    /// <summary>The screen that is on its way.</summary>
    public UIBaseScreen? OpeningScreen { get; private set; }
    public int CurrentOpenScreenId => CurrentScreen?.PageID ?? 0;
    public bool ExistScreen => CurrentScreen is not null;
    /// <summary>The player sees the loading screen.</summary>
    internal bool IsOnTheWay => CurrentOpenScreenId is PAGE_ID_LOADINGSCREEN or battleLoading;

    /// <summary>He has been called away, and still sees what he leaves for a moment.</summary>
    internal bool IsLeaving => journeys > 0;
    int journeys;

    /// <summary>Opens a screen in place of the present one; null when it is refused. The present one is opened again.</summary>
    public UIBaseScreen? OpenScreen(int screenid, JsonValue? param = null)
    {
        if (IsNetworkWarningPopup || opening is not null) return null;
        if (!creators.TryGetValue(screenid, out var creator)) { Log.e("OpenScreen: there is no Screen ID: {0} ", screenid); return null; }
        if (CurrentScreen is { IsDisposed: false } same && same.PageID == screenid)
        {
            same.Opening = new();
            same.Begin(param);
            return same.IsDisposed ? null : same;
        }
        if (Create(screenid, creator) is not UIBaseScreen screen) { Log.e("OpenScreen: {0} is the ID of a page", screenid); return null; }
        screen.Opening = new();
        opening = OpeningScreen = screen;
        if (IsOnTheWay || CurrentOpenScreenId == login)
        {
            EventMgr.Raise(EID_SWITCHLOADINGSCREEN, 0);
            Later(0.15f, () => { if (OpeningScreen == screen) screen.Begin(param); });
        }
        else screen.Begin(param);
        return screen.IsDisposed ? null : screen;
    }

    /// <summary>
    /// Leads the player to another scene, as soon as nothing else opens: the loading
    /// screen of the scripts knows the ways by their number in "to".
    /// </summary>
    /// <param name="ended">Told whether the loading screen has come; it has not when the session has ended before.</param>
    internal void Travel(JsonValue way, Action<bool>? ended = null)
    {
        Run(Leave());

        IEnumerator Leave()
        {
            journeys++;
            try { yield return Wait(); }
            finally { journeys--; }
        }
        IEnumerator Wait()
        {
            var session = Session.Number;
            while (true)
            {
                if (session != Session.Number || GameMgr.Instance is { IsRelogining: true }) { ended?.Invoke(false); yield break; }
                var screen = OpenScreen(battleLoading, way);
                while (screen is { IsShow: false, IsDisposed: false }) yield return null;
                if (screen is { IsShow: true }) break;
                yield return null;
            }
            ended?.Invoke(true);
        }
    }

    /// <summary>A screen is seen. The one before goes, and all pages with it.</summary>
    internal void ShowScreen(UIBaseScreen screen)
    {
        screen.Opening = null;
        if (OpeningScreen == screen)
        {
            previous?.Dispose();
            (previous, CurrentScreen, OpeningScreen) = (CurrentScreen, screen, null);
        }
        Idle(screen);
        CleanScreen();
    }

    /// <summary>A screen has closed. It is kept until another takes its place.</summary>
    internal void ScreenGone(UIBaseScreen screen)
    {
        if (OpeningScreen == screen) OpeningScreen = null;
        Idle(screen);
    }

    void LeavePreviousScreen()
    {
        if (previous is null) return;
        if (BattleSystem.Instance is not null && GameMgr.Instance.InStartDungeon) Run(WaitingPrepareBattle());
        else if (coveredUntil != 0) Run(WaitForPage(previous));
        else ClosePreviousScreen();
    }

    int coveredUntil;
    /// <summary>The screen that goes next stays over the pages until this one has come: those below it open first, and would flash up.</summary>
    public void CoverUntil(int pageId) { if (IsOnTheWay) coveredUntil = pageId; }

    /// <summary>It lies there now, and nobody sees what comes below.</summary>
    internal bool IsCovered => previous is { SortingOrder: > 1 };

    IEnumerator WaitForPage(UIBaseScreen cover)
    {
        // The scripts take a second between two pages. When nothing has been on its way for longer, this one was refused or has closed.
        const double patience = 5, pause = 1.5;
        // A story that begins there comes some frames later, and takes the place of the page.
        const int calm = 6;
        var (due, still, page, quiet) = (Clock.Now + patience, Clock.Now + pause, coveredUntil, 0);
        coveredUntil = 0;
        cover.SortingOrder = popupOrder - 1;
        // Another may lie over it by then.
        while (previous == cover && Clock.Now < Math.Min(due, still) && !IsNetworkWarningPopup && quiet < calm)
        {
            // Behind a hero's stage one would also see those below go.
            var there = stack.Exists(one => one.PageID == page && one.IsOpened) && CurrentPage is { IsShow: true }
                && !stack.Exists(one => one.IsPageAnimation);
            // After a fight its pictures have to be fetched again. Until they are there, it would show the examples of its template.
            if (there) quiet += ResMgr.Instance?.IsFilling(CurrentPage!.Node) == true ? 0 : 1;
            // Under a window the page stays in sight.
            else if (quiet > 0 && opening is not { IsShow3DBackground: false }) break;
            if (IsOpening) still = Clock.Now + pause;
            yield return null;
        }
        if (previous == cover) ClosePreviousScreen();
    }

    IEnumerator WaitingPrepareBattle()
    {
        while (GameMgr.Instance is { BattlePrepareOk: false, InStartDungeon: true }) yield return null;
        ClosePreviousScreen();
    }

    public void ClosePreviousScreen() { var screen = previous; previous = null; End(screen); }
    /// <summary>Closes the screen, not a page.</summary>
    public void CloseCurrentPage() => End(CurrentScreen);

    void End(UIBaseScreen? screen)
    {
        if (screen is null) return;
        screen.Close();
        screen.Dispose();
        if (CurrentScreen == screen) CurrentScreen = null;
    }

    /// <summary>The game server is gone. Tells the player if he waits for it, and offers to come back if his session may live.</summary>
    public void ConnectionLost(SocketEvent? evt)
    {
        if (IsNetworkWarningPopup || GameMgr.Instance is not { rpc: { } client } game) return;
        var (screen, fighting) = (CurrentOpenScreenId, BattleSystem.Instance is not null);
        var calm = !game.DoingTutorial && (!fighting || screen is battle or PAGE_ID_BATTLESCREEN)
            || screen is battleLoading or PAGE_ID_LOADINGSCREEN;
        if (calm && !spinner.Busy) return;
        client.CallReconnect = true;
        if (calm && game.LoginServer && !fighting && evt?.Type is SocketEventType.CONNECTFAILED or SocketEventType.TIMEOUT)
            client.MessageDisConnect();
        else client.MessageRelogin(false);
    }

    internal static void OnClickBackToLogin(int btn) { if (btn == UIDialogPage.BUTTON_OK) GameMgr.Instance.ReLogin(); }
}
