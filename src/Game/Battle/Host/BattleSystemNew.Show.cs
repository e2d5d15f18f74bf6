namespace Velmora.Game;

// What the battle asks of its picture, apart from the fighters themselves.
partial class BattleSystemNew
{
    ShowBattleOption? IBattleListener.PageOption => BattleShareData.ShowBattleOpt;

    // The battle screen and its panel.
    static UIBaseScreen? Screen =>
        UIManager.IsValid && UIManager.Instance.CurrentScreen is { PageID: PAGE_ID_BATTLESCREEN } screen ? screen : null;
    public bool IsBattleUIShow => Screen is { IsShow: true };

    public bool IsShowBossIntro => Screen is UIBattleScreen { IsShowBossIntro: true };

    bool wantsScreen, wantsPanels = true;

    /// <summary>A refused opening is tried again at the next call; who waits for the screen asks in every step.</summary>
    public void ShowBattleUI() => WantScreen(true);
    public void HideBattleUI() => WantScreen(false);
    void WantScreen(bool on)
    {
        if (BattleShareData.ShowBattleOpt is not null) return;
        wantsScreen = on;
        if (on && Screen is null && UIManager.Instance.OpeningScreen is not { PageID: PAGE_ID_BATTLESCREEN })
            UIManager.Instance.OpenScreen(PAGE_ID_BATTLESCREEN, new() { ["NoInitialize"] = hidebattlescreen });
        ShareScreen();
    }

    protected override void Share()
    {
        base.Share();
        ShareScreen();
    }

    /// <summary>The screen is there as far as it is wanted and not lent.</summary>
    void ShareScreen()
    {
        if (Screen is not { } screen) return;
        if ((wantsScreen && !Loans.Has(Borrowed.Screen)) is var shown && shown != screen.IsShow)
        {
            if (shown) screen.Show(); else screen.Hide();
            if (screen.IsShow == shown) EventMgr.Raise(shown ? EID_BATTLE_NEW_SHOW_BATTLE_UI : EID_BATTLE_NEW_HIDE_BATTLE_UI);
        }
        if (screen is not UIBattleScreen panels || (wantsPanels && !Loans.Has(Borrowed.Panels)) is var seen && seen == panels.IsPanelShown)
            return;
        panels.SetBattleScreenVisible(seen);
        EventMgr.Raise(seen ? EID_BATTLE_NEW_SHOW_BATTLE_SCREEN : EID_BATTLE_NEW_HIDE_BATTLE_SCREEN);
    }

    public void ShowStartFighting()
    {
        ShowBattleUI();
        EventMgr.Raise(EID_BATTLE_NEW_START_FIGHTING);
    }
    public void OnAutoModeChange()
    {
        if (Battle is not { CurrentState: not (LogicBattleStateType.Start or LogicBattleStateType.Preloading) }) return;
        ShowBattleUI();
        EventMgr.Raise(EID_BATTLE_NEW_SWITCH_AUTOMODE);
    }
    public void OnFightingStart() => EventMgr.Raise(EID_BATTLE_NEW_FIGHTING_START);
    public void SetSkillPanelsEnable(bool isEnabled) => EventMgr.Raise(EID_BATTLE_NEW_SKILLPANEL_ENABLE, isEnabled);

    const string arenaStart = "PID_ARENA_START_FIGHT_PAGE";
    public void ShowArenaStarting() => UIManager.Instance.OpenLuaPage(arenaStart);
    public void CloseArenaStarting() => UIManager.Instance.CloseOpenPage(UIUtility.LuaPageId(arenaStart));

    bool IBattleListener.IsSpeedUp => IsSpeedUp;
    void IBattleListener.SetSpeedUp(bool on) => SetSpeedUp(on);
    void IBattleListener.PlayBGMusic(string name) => MusicMgr.Instance?.PlayBGMusic(name);

    // Scripts and animations of the map.
    const float longestScript = 300, longestAnimation = 60, longestDialogue = 600;

    bool IBattleListener.IsDoingScript => BattleShareData.IsDoingScript;
    public void DoScript(string scriptName)
    {
        var before = BattleShareData.IsDoingScript;
        if (!Run(scriptName, "DoLevelScript", scriptName)) BattleShareData.NotifyScriptDoing(before);
        // One that holds the battle also leads the camera.
        if (before || !BattleShareData.IsDoingScript) return;
        Loans.Lend("script " + scriptName, Borrowed.Steering, longestScript, () => BattleShareData.IsDoingScript,
            () => BattleShareData.NotifyScriptDoing(false));
    }
    public void DoSyncScript(string scriptName) => Run(scriptName, scriptName + ".Initialize");
    void IBattleListener.SetGuideScript(string? name) => BattleLead.Instance?.GuideScript = name ?? "";

    ScreenLoan? heldByScript;
    /// <summary>A lesson stops the time until it lets go, or until nobody can still be reading.</summary>
    internal void PauseByScript(bool pause)
    {
        heldByScript?.End();
        heldByScript = pause ? Loans.Lend("a lesson", Borrowed.Time, longestScript) : null;
    }

    internal void PreloadAnimation(string name) => Scenery?.LoadAnimation(name);

    static bool Run(string file, string function, params ReadOnlySpan<object?> arguments)
    {
        if (GameMgr.Instance.LuaMgr is not { } lua) return false;
        try
        {
            lua.RunFile("battle/" + file);
            using var called = lua.Get<LuaFunction>(function) ?? throw new ScriptException($"The scripts have no function {function}");
            called.Call(arguments);
            return true;
        }
        catch (ScriptException problem) { Journal.Exception(problem, function); }
        return false;
    }

    ScreenLoan? animation, dialogue;

    /// <summary>Shows an animation in place of the battle screen, until it has run once.</summary>
    /// <param name="hidesFight">Also when it brings no camera of its own.</param>
    public Node? DoAnimation(string name, bool hidesFight = false, bool stays = false)
    {
        if (Scenery?.Animation(name) is not { } shown) return null;
        animation?.End();
        shown.Active = true;
        DisableAnimationCameraLayers(shown, BattleLayers.Fighters);
        var begun = Clock.Frame;
        // Its movements begin with the next frame.
        animation = Loans.Lend("animation " + name,
            hidesFight || shown.Below<Camera>().Any() ? Borrowed.Screen | Borrowed.Picture : Borrowed.Screen,
            shown.Below<DialogProxy>().Any() ? longestDialogue : longestAnimation,
            () => shown.IsAlive() && (Clock.Frame <= begun + 1 || QivHelper.IsPlayingAnim(shown, ignoreRepeatMotion: true)),
            () => { if (!stays) shown.IfAlive()?.Active = false; });
        return shown;
    }
    static void DisableAnimationCameraLayers(Node animation, params string[] layers)
    {
        foreach (var camera in animation.Below<Camera>(inactive: true)) camera.Mask &= ~Layers.Mask(layers);
    }
    // Afterwards they may cheer, and there is nothing to tell any more; a fight that begins shows the screen itself.
    void IBattleListener.DoAnimation(string name)
    {
        HideBattleUI();
        DoAnimation(name);
    }
    bool IBattleListener.IsPlayingAnimation => animation is { IsOver: false };
    void IBattleListener.EndAnimation(string name)
    {
        animation?.End();
        Scenery?.EndAnimation(name);
    }

    /// <summary>Lets people talk in place of the battle screen. A dialogue that runs already is followed by this one.</summary>
    public void PerformDialog(int id)
    {
        UIManager.Instance.PerformDialog(id);
        if (dialogue is not { IsOver: false })
            dialogue = Loans.Lend("a dialogue", Borrowed.Screen, longestDialogue, () => UIManager.Instance.IsDoingDialog, StopDialog);
    }
    static void StopDialog() { if (UIManager.IsValid && UIManager.Instance.IsDoingDialog) UIManager.Instance.StopCurrentDialog(); }
    bool IBattleListener.IsDoingDialog => dialogue is { IsOver: false };

    /// <summary>What a trigger of the map sets off.</summary>
    public void ProcessTriggerEvent(TriggerEvent ev)
    {
        var (on, first, second) = (!ev.deactive, ev.args.ElementAtOrDefault(0) ?? "", ev.args.ElementAtOrDefault(1) ?? "");
        if (ev.type != TriggerEventType.TEventType_SetCameraFollow && first.Length == 0) return;
        switch (ev.type)
        {
            case TriggerEventType.TEventType_SceneAnim:
                if (World.Scenes.FindActive(first) is not { } moved) break;
                if (on) QivHelper.PlayGoAnim(moved, second); else QivHelper.StopGoAnim(moved);
                break;
            case TriggerEventType.TEventType_SceneObject: Known(first)?.Active = on; break;
            case TriggerEventType.TEventType_Effect:
                if (int.TryParse(first, out var effect) && effect > 0)
                    EffectManager.Instance.PlayUnloadEffect(effect, null, null, null, false, false, 0, true, null);
                break;
            case TriggerEventType.TEventType_Prefab: DoAnimation(first); break;
            case TriggerEventType.TEventType_Lua: DoScript(first); break;
            case TriggerEventType.TEventType_SetCamera or TriggerEventType.TEventType_SetCameraFollow:
                SetCamera(first, ev.type == TriggerEventType.TEventType_SetCameraFollow); break;
        }
    }

    // One that was switched off can no longer be found by its name.
    readonly Dictionary<string, Node> switched = [];
    Node? Known(string name)
    {
        if (switched.GetValueOrDefault(name).IfAlive() is { } known) return known;
        return World.Scenes.FindActive(name) is { } found ? switched[name] = found : null;
    }

    /// <param name="view">{"position" or "offset": ["0", "12.5", "-3"], "angles": the same, "fov": "35"}</param>
    static void SetCamera(string view, bool follow)
    {
        if (BattleCamera.Instance is not { } camera) return;
        camera.SetCameraMode(follow ? CameraMode.Camera_FollowLeftFighters : CameraMode.Camera_None);
        if (!JsonText.TryRead(view, out var json)) return;
        try
        {
            var fov = Number(json["fov"]);
            if (follow) camera.SetCustomFollowCameraArgs(Vector("offset"), fov);
            else camera.TweenToWithAngle(Vector("position"), Vector("angles"), fov, 1, CameraMoveMode.Camera_SyncFocusPosition);
        }
        catch (Exception problem) when (problem is JsonException or FormatException)
        {
            Log.E("A trigger's camera cannot be read: {0}", problem.Message);
        }

        static float Number(JsonValue text) => float.Parse(text.Text(), System.Globalization.CultureInfo.InvariantCulture);
        System.Numerics.Vector3 Vector(string key) => new(Number(json[key][0]), Number(json[key][1]), Number(json[key][2]));
    }

    public delegate void DoSomethingCallback(object? arg);
    /// <summary>Calls something later in scaled time; the end of the battle calls it off.</summary>
    public void DelayDoSomething(DoSomethingCallback cb, float delayTime, object? arg) => Later(delayTime, () => cb(arg));

    // Whoever is on his way out has told his end already.
    void IBattleListener.OnBattleEnd(LogicBattle battle) { if (!IsLeaving) BattleEnding.HandOn(battle); }
}
