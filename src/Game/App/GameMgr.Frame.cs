namespace Velmora.Game;

partial class GameMgr
{
    const float clockInterval = 5, releaseAfter = 10, releaseEvery = 30, releaseAtLast = 120, compactAfter = 2, trimEvery = 10;
    const float dimAfter = 60;
    const int warHour = 21, warMinute = 30;

    float mUpdateInterval;
    double mLastTouchTime;
    DateTime gameDay;
    bool mbServerTimeNotify, mbGuildBattleNotify = true;
    bool bSetBrightness, bSetBrightnessRet;

    protected override void OnFrame()
    {
        // One failure costs the rest of this frame only.
        try
        {
            CheckInput();
            WaitForCaptain();
            update?.Invoke(Clock.Delta, Clock.RealDelta);
            ZUVDataMgr.Instance.Update();
            if (rpc is { RpcListener: not null }) rpc.Update();
            LocalPlayerInfo?.Update();
            CheckTime();
            RedPointMgr.Instance.Look();
            ReleaseAssets();
        }
        catch (Exception problem) { Log.e("Hello : {0}, {1}", problem.StackTrace, problem.Message); }
    }

    protected override void OnLate()
    {
        try { lateUpdate?.Invoke(); }
        catch (Exception problem) { Log.SE("Game:LateUpdte:{0} {1}", problem.StackTrace, problem.Message); }
        TimeScaleManager.Instance.LateUpdate();
    }

    protected override void OnFixedStep() => fixedUpdate?.Invoke(Clock.FixedStep);

    /// <summary>Tells that a new day of the game has begun, and that the guild war is near.</summary>
    internal void CheckTime()
    {
        var now = TimeSync.LocalDateTime;
        // Looked at in every frame, for somebody may log in a moment before the hour. The clock may also have jumped over it: after a long
        // sleep, or because the server's was set. Before the login only the device's is known, and it may be night there.
        if (TimeSync.IsKnown)
        {
            var jumped = (TimeInfo.GameDay - gameDay).TotalDays is > 0 and < 366;
            gameDay = TimeInfo.GameDay;
            mbServerTimeNotify |= jumped || now.Hour < TimeInfo.GAME_RESET_HOUR;
        }
        if ((mUpdateInterval += Clock.Delta) < clockInterval) return;
        mUpdateInterval = 0;
        // A power cut costs no more than a moment.
        World.Platform.Preferences.SaveBeside();
        LocalPlayerInfo?.LookForNewContent();
        LocalPlayerInfo?.RequestUpdateFightPower();
        if (IsInMainCity) UrsinaCard.Instance.Look();
        if (mbServerTimeNotify && now.Hour >= TimeInfo.GAME_RESET_HOUR && now.Second >= TimeInfo.GAME_RESET_SECOND)
        {
            mbServerTimeNotify = false;
            EventMgr.Raise(EID_SERVER_TIME_NOTIFY, TimeInfo.GAME_RESET_HOUR);
        }
        var war = now is { Hour: warHour, Minute: warMinute };
        if (war && mbGuildBattleNotify) EventMgr.Raise(EID_GUILD_BATTLE_TIME_NOTIFY, 0);
        mbGuildBattleNotify = !war;
    }

    // Not while the new scene is still loading. Pages leave their pictures behind, for whoever goes from one to the next, too.
    void ReleaseAssets()
    {
        read |= UIManager.Instance is { ExistPage: true };
        // Nobody misses a frame while he only looks.
        var looking = Clock.Now - Math.Max(released, mLastTouchTime) > compactAfter;
        if (loose && looking && IsStrolling)
        {
            // Only now those pictures are free that nobody has used since.
            World.Drawing.Painter.Forget(programs: leafed);
            MemoryUtil.Compact();
            (loose, leafed) = (false, false);
        }
        // The C library keeps what frames and pictures have freed. It takes some milliseconds beside the game.
        if (looking && Clock.Now - trimmed > trimEvery)
        {
            trimmed = Clock.Now;
            Task.Run(NativeHeap.GiveBack);
        }
        var due = ChangeSceneTime > 0 ? Clock.Now - ChangeSceneTime > releaseAfter
            : read && IsInMainCity && Clock.Now - released > (looking ? releaseEvery : releaseAtLast);
        if (!due || InStartDungeon) return;
        ResMgr.Instance?.UnloadUnusedAssets();
        (ChangeSceneTime, released, loose, leafed, read) = (0, Clock.Now, true, ChangeSceneTime == 0, false);
    }
    double released, trimmed;
    /// <summary>Something has been released since memory was last put in order; and it was pages.</summary>
    bool loose, leafed;
    bool read;
    bool IsStrolling => IsInMainCity && UIManager.Instance is { ExistPage: false };

    public void CheckInput()
    {
        var events = World.Input.Events;
        if (events.Any(what => what is InputEvent.Touch { Kind: TouchKind.Down, Finger: 0 }))
        {
            mLastTouchTime = Clock.Now;
            Brighten();
        }
        else if (!bSetBrightness && Clock.Now - mLastTouchTime >= dimAfter)
            (bSetBrightnessRet, bSetBrightness) = (DeviceInfo.Dimming(), true);

        if (World.Interface.Pointer.HadFocus || !events.Any(what => what is InputEvent.Press { Key: Key.Escape, Down: true })) return;
        if (UIManager.Instance.GoBack()) return;
        if (UIDialogController.Instance is { IsDialogEnd: false } talk) { talk.OnClick(); return; }
        var sdk = AccountSdk.Active;
        if (sdk is { HasExitDialog: true } && sdk.Exit()) return;
        if (Clock.Scale > 0 && (IsShowedLogin || sdk is not null) && !UIManager.Instance.IsNetworkWarningPopup) PopQuitGameDlg(false);
    }

    void Brighten()
    {
        if (!bSetBrightness || !bSetBrightnessRet) return;
        DeviceInfo.RestoreBrightness();
        bSetBrightness = false;
    }
}
