namespace Velmora.Game;

// The way back to the login screen, from wherever the player is.
partial class GameMgr
{
    /// <summary>Leaves the game that is being played.</summary>
    public void HandleLogout()
    {
        EventMgr.Raise(EID_MAINCITY_CAMERA_CLEAN, 0);
        DialogManager.Instance.StopDialog();
        BattleShareData.ShutdownBattle();
        ReLogin();
    }

    public void ReLogin()
    {
        // Else the next login would go to the old server, or a late request would bring the old session back.
        online = false;
        rpc?.Leave();
        if (IsRelogining) return;
        ZUVDataMgr.Instance.Reset();
        IsRelogining = true;
        // Whatever follows from answers that never come ends with the session. Later it would lead away from the login screen.
        rpc?.TellDropped();
        TimeScaleManager.Instance.Reset();
        ResetLoginState();
        var pages = UIManager.Instance;
        if (pages.CurrentScreen is { PageID: not LoginScreenId }) pages.CloseCurrentPage();
        pages.IsNetworkWarningPopup = false;
        pages.CleanAllAnimLoading();
        pages.CleanToasts();
        AccountSdk.Active?.ReLogin();
        if (LuaMgr is not { IsAlive: true } lua) { IsRelogining = false; return; }
        try
        {
            lua.Run("LuaOnReLogin()", "relogin");
            lua.Collect();
        }
        catch (ScriptException problem)
        {
            Journal.Exception(problem, "The scripts cannot go back to the login screen");
            IsRelogining = false;
            PopConnectLostDlg(false);
        }
    }

    public void ResetLoginState()
    {
        LoginRefusal = 0;
        InStartDungeon = mbRegistering = bJustRegister = Logined = DoingTutorial = SyncDataFromServer = SyncNecessaryDataFromServer =
            mLostConnected = bPopRelogin = IsDoingStory = false;
        if (rpc is { } client) client.CallReconnect = client.ShutDownServer = client.SendingPing = false;
    }

    /// <summary>The scripts show the login screen again.</summary>
    void OnReloginOk(CoreEvent e)
    {
        EventMgr.Raise(EID_LOGOUT_GAME, 0);
        LocalPlayerInfo.InitDataState();
        IsRelogining = false;
    }
}
