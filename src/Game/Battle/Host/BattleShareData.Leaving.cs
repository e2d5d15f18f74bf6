namespace Velmora.Game;

// The ways out. The battle stays until the way has opened; a player is never left in an empty scene.
partial class BattleShareData
{
    public static bool IsInBattle => BattleSystemNew.Instance?.Battle is not null;

    /// <param name="toType">One of <see cref="Roads"/>; 0 for where the player came from.</param>
    public static void QuitBattle(int toType)
    {
        if (BattleSystemNew.Instance?.Battle is not { } battle) return;
        if (toType == 0) toType = GameMgr.Instance.IsInMainCity ? Roads.City : Roads.Map;
        Leave(Roads.Back(toType, battle.DungeonType));
    }
    /// <summary>Some kinds of fights lead back to the sea on which they were met.</summary>
    internal static void QuitTo(int usual) => QuitBattle(GameMgr.Player.SceneMgr.CurSceneItem?.Type switch
    {
        SceneTypes.SCENE_TYPE_YUANZHENG => Roads.Expedition,
        SceneTypes.SCENE_TYPE_FREIGHT => Roads.Freight,
        _ => usual,
    });
    public static void SimpleQuitBattle() { if (BattleSystemNew.Instance?.Battle is not null) LeaveToCity(); }
    internal static void LeaveToCity() => Leave(Roads.Back(Roads.City));

    static void Leave(JsonValue way)
    {
        if (BattleSystemNew.Instance is not { IsLeaving: false } host) return;
        host.IsLeaving = true;
        // The loading screen needs time to go on.
        TimeScaleManager.Instance.DoPause(false);
        UIManager.Instance.Travel(way, ended: opened => { host.IsLeaving = false; if (opened) host.IfAlive()?.ShutDownCurrentBattle(); });
    }

    /// <summary>The scripts leave, as the kind of stage wants it, and tell it by event 11038.</summary>
    /// <returns>False when they cannot; then the way leads to the city without them.</returns>
    public static bool QuitBattleByLua() => Do(battle_quit_lua_statement);
    /// <summary>The same for a player who gives up.</summary>
    internal static bool Abort()
    {
        BattleSystemNew.Instance?.Battle?.Recorder.KeepLives();
        return Do("BattleStartEndMgr:AbortBattle()");
    }
    static bool Do(string statement)
    {
        try { GameMgr.Instance.LuaMgr?.Run(statement, "quit"); return true; }
        catch (ScriptException problem) { Journal.Exception(problem, "The scripts cannot leave the battle"); }
        SimpleQuitBattle();
        return false;
    }

    /// <summary>Ends the battle that runs, and leaves the player where he is.</summary>
    public static void ShutdownBattle()
    {
        if (BattleSystemNew.Instance is { } host) host.ShutDownCurrentBattle();
        else if (SeaBattleCtrl.Instance is not null)
        {
            World.Current.Scenes.Load("loading");
            ResMgr.Instance?.Clean();
        }
    }

    /// <summary>Shows a battle inside a page, beside the present scene.</summary>
    public static void ShowBattle(LogicBattleStartInfo startInfo, ShowBattleOption? showOpt)
    {
        (StartBattleInfo, ReplayBattleRecorder, ShowBattleOpt) = (startInfo, null, showOpt);
        World.Current.Scenes.Load(battle_scene_entry, beside: true);
    }
    public static void CloseShowBattle()
    {
        // One that is still coming finds no wish to be shown, and goes again.
        if (ShowBattleOpt is not null && BattleSystemNew.Instance is null) (StartBattleInfo, ReplayBattleRecorder) = (null, null);
        ShowBattleOpt = null;
        if (BattleSystemNew.Instance is null) return;
        ShutdownBattle();
        World.Current.Scenes.Unload(battle_scene_entry);
        ResMgr.Instance?.Clean();
    }
}
