using System.Collections;

namespace Velmora.Game;

partial class GameMgr
{
    bool bQuitGame, updating;

    /// <summary>The player hasn't turned to another window.</summary>
    public bool HasFocus { get; private set; } = true;

    /// <summary>The window is minimised.</summary>
    bool away;

    /// <summary>
    /// A crew that needs its captain's orders waits for him, also if its fight begins while he is away. One that fights by itself goes on.
    /// </summary>
    void WaitForCaptain()
    {
        if (away && UIManager.Instance is { ExistPage: false } pages && BattleSystemNew.Instance?.Battle is not { IsAutoCastSkill: true })
            pages.GoBack();
    }

    void OnAppChanged(AppEvent what)
    {
        if (what is AppEvent.FocusGained or AppEvent.FocusLost) HasFocus = what == AppEvent.FocusGained;
        away = what == AppEvent.Paused || away && what is not (AppEvent.Resumed or AppEvent.FocusGained);
        switch (what)
        {
            case AppEvent.FocusGained: CheckLostConnected(); break;
            case AppEvent.Resumed: DeviceInfo.ClearNotifications(); break;
            case AppEvent.Paused: Remind(); break;
            case AppEvent.Quitting:
                Log.w("OnApplicationQuit");
                QuitGame();
                break;
        }
    }

    /// <summary>While the game is away, the system reminds of it: at meal times, after three days and after seven.</summary>
    static void Remind()
    {
        foreach (var (id, repeat, schedule, message) in new[]
        {
            (51, 1, "12:00:00,18:00:00", "MSG_NOTIFICATION_TILI"), (52, 0, "03:00:00:00", "MSG_NOTIFICATION_3NOLOGIN"),
            (53, 0, "07:00:00:00", "MSG_NOTIFICATION_7NOLOGIN"),
        })
            DeviceInfo.Notify(new JsonValue
            {
                ["nid"] = id, ["repeat"] = repeat, ["schedule"] = schedule, ["message"] = KeywordsMgr.T(message),
            });
    }

    /// <param name="callback">The channel's account SDK is asked before the game ends.</param>
    public void PopQuitGameDlg(bool callback) => UIManager.Instance.MessageMostTopDialog(KeywordsMgr.T("MSG_CONFIRM_QUIT_GAME"),
        KeywordsMgr.T("CITY_LEAVE_YES"), KeywordsMgr.T("CITY_LEAVE_NO"),
        callback ? OnClickInput : OnDirectExit, false);
    public void OnDirectExit(int btn) { if (btn == 1) Exit(); }
    public void OnClickInput(int btn) { if (btn == 1 && AccountSdk.Active?.Exit() is not true) Exit(); }

    public void Exit()
    {
        Log.w("Exit begins");
        QuitGame();
        SarvelSDKEventHandle.Instance.Release();
        World.Quit();
        Log.w("Exit ends");
    }

    public void QuitGame()
    {
        if (bQuitGame) return;
        bQuitGame = true;
        Log.w("QuitGame");
        // Their page may still be open.
        GameSettings.Instance.Save();
        if (UIManager.IsValid) UIManager.Instance.HideAllPages();
        if (ChannelsConfig.KsSdk) SaveIosThirdPlatform();
        Brighten();
        if (LocalPlayerInfo is not null) updateRoleInfo(updateRoleDataType.ROLE_EXIT, "");
        TearDown();
    }

    /// <summary>Ends everything in its order. Whatever fails there, the rest still ends.</summary>
    void TearDown()
    {
        foreach (var step in (Action[])
        [
            EffectUtility.Dispose,
            // Brings all owned objects with it.
            () => LocalPlayerInfo?.Dispose(),
            UIGameObjectPool.Dispose,
            CacheResPoolMgr.Dispose,
            DataTableMgr.Dispose,
            DataMgr.End,
            () => { rpc?.Close(); rpc?.Dispose(); },
            () => { if (UIManager.IsValid) UIManager.Instance.Dispose(); },
            MusicMgr.Dispose,
            // An update may bring another one.
            () => SecurityLayer.Instance.Key = null,
            () => ResMgr.Instance?.Dispose(),
            // What a page still read while it closed was made anew, and would miss every event of the next game.
            () => Session.End(Ending.Quit),
            () => EventMgr.Instance.Dispose(),
            // While one of them is running, the scripts end when it returns.
            () => LuaMgr?.Dispose(),
            LogUtils.DisableLog,
        ])
            try { step(); }
            catch (Exception problem) { Journal.Exception(problem, "The end of the game"); }
        (LocalPlayerInfo, rpc, update, lateUpdate, fixedUpdate, levelLoaded) = (null!, null, null, null, null, null);
    }

    /// <summary>Starts over from the splash stage, which fetches what has changed.</summary>
    public void ForceDoResUpdate()
    {
        if (updating) return;
        updating = true;
        // Not under the dialog that asked for it, and not as long as the root, which goes meanwhile.
        World.Run(StartOver());
    }

    IEnumerator StartOver()
    {
        yield return null;
        var pages = World.Scenes.FindActive("GameUIRoot");
        // The splash counts scaled time.
        TimeScaleManager.Instance.Reset();
        TearDown();
        ZUVDataMgr.Instance.Reset();
        LuaMgr = null;
        Instance = null!;
        pages?.Destroy();
        Node.Destroy();
        World.Scenes.Load("Splash");
    }
}
