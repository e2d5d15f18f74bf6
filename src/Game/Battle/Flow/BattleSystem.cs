namespace Velmora.Game;

/// <summary>
/// The older way into battles and out of them. Whatever both hosts can do, <see cref="BattleSystemNew"/> does; this only speaks the older
/// words for those who still use them.
/// </summary>
public sealed partial class BattleSystem
{
    const int common = SceneTypes.SCENE_TYPE_COMMON;

    static readonly BattleSystem only = new();
    static LogicBattleStartInfo? begun;

    static BattleSystemNew? Host => BattleSystemNew.Instance;
    /// <summary>There while a battle runs that was begun here.</summary>
    public static BattleSystem? Instance => begun is not null && Host?.Battle?.StartInfo == begun ? only : null;

    // In
    public static void LoadAndStartDungeon(int sceneid, int dungeonid) => Begin(() => BattleShareData.LoadAndStart(sceneid, dungeonid));
    /// <summary>Without numbers it is the stage at which the player stands, and its result counts.</summary>
    public static void StartBattle(int sceneid, int dungeonid)
    {
        var current = GameMgr.Player.SceneMgr.CurSceneItem;
        if ((sceneid, dungeonid) == (0, 0) || current is not null && (sceneid, dungeonid) == (current.Id, current.CurrentDungeon?.Id ?? 0))
            Begin(BattleShareData.LoadAndStart);
        else LoadAndStartDungeon(sceneid, dungeonid);
    }
    /// <summary>A battle of which the server knows nothing.</summary>
    public static void StartBattle(LogicBattleStartInfo info) => Begin(() => BattleShareData.LoadAndStart(info));
    static void Begin(Action enter)
    {
        restarted = false;
        enter();
        begun = BattleShareData.StartBattleInfo;
    }

    // Out
    public static void QuitToMaincity(int delayOpenPageId, JsonValue? openParam) => Quit(Roads.City, delayOpenPageId, openParam);
    static void Quit(int to, int page, JsonValue? param)
    {
        if (Instance is null) return;
        (GameMgr.Player.EndBattlePopPage, GameMgr.Player.EndBattlePopPageParam) = (page, param);
        BattleShareData.QuitBattle(to);
    }
    public static void ShutdownAndOpenPage(int pageid, JsonValue? openParam) => Host?.ShutdownAndOpenPage(pageid, openParam);
    public void QuitToMainScene() => BattleShareData.QuitBattle(Roads.City);

    // The battle
    public LogicBattle? CurrentBattle => Host?.Battle;
    public LogicBattleField? CurrentField => CurrentBattle?.CurrentBattleField;
    public FighterManager? FighterMgr => CurrentBattle?.FighterMgr;
    public DungeonItem? CurrentDungeon => CurrentBattle?.Dungeon as DungeonItem;
    public int DungeonId => CurrentDungeon?.Id ?? 0;
    public int SceneType => CurrentDungeon?.Type ?? common;
    public bool Paused { get => Host is { IsPausedByPlayer: true }; set => DoBattlePause(value); }
    public void DoBattlePause(bool pause) => Host?.DoPause(pause);
    public void Restart()
    {
        restarted = true;
        CurrentBattle?.Restart(0);
    }
    static bool restarted;
    /// <summary>Everybody goes, and both sides can come anew.</summary>
    public void Reset()
    {
        if (CurrentBattleState is not (BattleState.BattleState_Start or BattleState.BattleState_Win or BattleState.BattleState_Fail))
            return;
        ResetTeamSpawnPoints(SpawnTeam.SpawnTeam_Left);
        ResetTeamSpawnPoints(SpawnTeam.SpawnTeam_Right);
        ClearFighters();
    }

    public void ShowFighters()
    {
        foreach (var fighter in FighterMgr?.AllFighters ?? []) if (fighter is { IsSpawned: true, IsDisposed: false })
            fighter.IsVisible = true;
    }
    public void KillAllRightFighters() => CurrentBattle?.VictoryAtOnce();
    /// <summary>Everybody is taken away and nobody has won; <see cref="Restart"/> brings others.</summary>
    public void ClearFighters() => FighterMgr?.Dispose();
    /// <param name="idx">Which one of those with this number, from 0.</param>
    public Fighter? GetFighterByID(int id, int side, int idx) =>
        (side == 0 ? FighterMgr?.LeftGroup : FighterMgr?.RightGroup)?.Where(fighter => fighter.Id == id).ElementAtOrDefault(idx);

    // Story and time
    public bool IsDoingDialog => UIManager.Instance.IsDoingDialog;
    public void PerformDialog(int dialogId) => Host?.PerformDialog(dialogId);
    public void PerformLuaDialog(int dialogId, LuaTable? table, Action<LuaTable?, int>? cb) =>
        UIManager.Instance.PerformLuaDialog(dialogId, table, cb);
    public void ScaleTime(float scale, float continueTime, float fadeInSpeed, float fadeOutSpeed, bool canInterrupt) =>
        ScaleTimeInfo.Instance.Start(scale, continueTime, fadeInSpeed, fadeOutSpeed, canInterrupt);
    public void StopTimeScale() => ScaleTimeInfo.Instance.Stop();
}
