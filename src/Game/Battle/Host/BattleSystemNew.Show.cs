namespace Velmora.Game;

// What the battle asks of its picture, apart from the fighters themselves.
partial class BattleSystemNew
{
    ShowBattleOption? IBattleListener.PageOption => BattleShareData.ShowBattleOpt;

    // The battle screen and its panel.
    static UIBaseScreen? Screen => UIManager.IsValid && UIManager.Instance.CurrentScreen is { PageID: PAGE_ID_BATTLESCREEN } screen ? screen : null;
    public bool IsBattleUIShow => Screen is { IsShow: true };

    /// <summary>A refused opening is tried again at the next call; who waits for the screen asks in every step.</summary>
    public void ShowBattleUI()
    {
        if (BattleShareData.ShowBattleOpt is not null || IsBattleUIShow) return;
        if (Screen is not { } screen)
        {
            if (UIManager.Instance.OpeningScreen is not { PageID: PAGE_ID_BATTLESCREEN }) UIManager.Instance.OpenScreen(PAGE_ID_BATTLESCREEN, new() { ["NoInitialize"] = hidebattlescreen });
            return;
        }
        screen.Show();
        EventMgr.Raise(EID_BATTLE_NEW_SHOW_BATTLE_UI);
    }
    public void HideBattleUI()
    {
        if (Screen is not { IsShow: true } screen) return;
        screen.Hide();
        EventMgr.Raise(EID_BATTLE_NEW_HIDE_BATTLE_UI);
    }
    public void ShowBattleScreen() => ShowPanel(true);
    public void HideBattleScreen() => ShowPanel(false);
    static void ShowPanel(bool on)
    {
        if (Screen is not UIBattleScreen screen) return;
        screen.SetBattleScreenVisible(on);
        EventMgr.Raise(on ? EID_BATTLE_NEW_SHOW_BATTLE_SCREEN : EID_BATTLE_NEW_HIDE_BATTLE_SCREEN);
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

    // An ultimate skill has the screen for itself.
    void IBattleListener.OnSoloMode(Fighter? fighter) => ShowPanel(fighter is null);

    // Scripts and animations of the map.
    bool IBattleListener.IsDoingScript => BattleShareData.IsDoingScript;
    public void DoScript(string scriptName)
    {
        var before = BattleShareData.IsDoingScript;
        if (!Run(scriptName, "DoLevelScript", scriptName)) BattleShareData.NotifyScriptDoing(before);
    }
    public void DoSyncScript(string scriptName) => Run(scriptName, scriptName + ".Initialize");

    static bool Run(string file, string function, params ReadOnlySpan<object?> arguments)
    {
        try
        {
            GameMgr.Instance.LuaMgr?.RunFile("battle/" + file);
            GameMgr.Instance.LuaMgr?.Call(function, arguments);
            return true;
        }
        catch (ScriptException problem) { Log.E("{0}, {1}", problem.StackTrace, problem.Message); }
        return false;
    }

    /// <summary>Shows an animation in place of the battle screen.</summary>
    public Node? DoAnimation(string name)
    {
        HideBattleUI();
        var animation = Scenery?.Animation(name);
        animation?.Active = true;
        return animation;
    }
    void IBattleListener.DoAnimation(string name) => DoAnimation(name);
    void IBattleListener.EndAnimation(string name) => Scenery?.EndAnimation(name);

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
                if (int.TryParse(first, out var effect) && effect > 0) EffectManager.Instance.PlayUnloadEffect(effect, null, null, null, false, false, 0, true, null);
                break;
            case TriggerEventType.TEventType_Prefab: DoAnimation(first); break;
            case TriggerEventType.TEventType_Lua: DoScript(first); break;
            case TriggerEventType.TEventType_SetCamera or TriggerEventType.TEventType_SetCameraFollow: SetCamera(first, ev.type == TriggerEventType.TEventType_SetCameraFollow); break;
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
            if (follow) camera.SetCustomFollowCameraArgs(Vector("offset"), fov); else camera.SetCamera(Vector("position"), Vector("angles"), fov);
        }
        catch (Exception problem) when (problem is JsonException or FormatException) { Log.E("A trigger's camera cannot be read: {0}", problem.Message); }

        static float Number(JsonValue text) => float.Parse(text.Text(), System.Globalization.CultureInfo.InvariantCulture);
        System.Numerics.Vector3 Vector(string key) => new(Number(json[key][0]), Number(json[key][1]), Number(json[key][2]));
    }

    public delegate void DoSomethingCallback(object? arg);
    /// <summary>Calls something later in scaled time; the end of the battle calls it off.</summary>
    public void DelayDoSomething(DoSomethingCallback cb, float delayTime, object? arg) => Later(delayTime, () => cb(arg));

    void IBattleListener.OnBattleEnd(LogicBattle battle) => BattleEnding.HandOn(battle);
}
