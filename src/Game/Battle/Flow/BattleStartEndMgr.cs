namespace Velmora.Game;

/// <summary>
/// Begins and ends battles with the server. How each kind of stage does so stands in the scripts' table of the same name
/// (<c>battle/BattleStartEndMgr.lua</c>); the current stage is the one that is fought.
/// </summary>
[Scripted]
public sealed class BattleStartEndMgr : IDisposable
{
    static SceneData Scenes => GameMgr.Player.SceneMgr;

    public BattleStartEndMgr() => Listen(this, EID_CONNECTION_EVENT, _ => ResetBattleStartState());

    // What the server is asked when a battle begins. It may have been paid, so the wait outlives the page.
    readonly Asking start = new();
    /// <summary>The server has been asked to begin a battle and hasn't answered yet, or the player is just leaving for it.
    /// Until then pages don't choose anything else to fight: the end would be told of that.</summary>
    internal bool IsStarting => start.Waiting || UIManager.Instance is { IsLeaving: true };
    /// <summary>Asks the server to begin; the battle follows when it agrees. Whoever presses again meanwhile would pay twice.</summary>
    public void StartBattle()
    {
        if (!IsStarting) start.Ask(() => Do("StartBattle()"));
    }
    /// <param name="choose">Says what is fought. Another press doesn't change that while the server is asked: it would believe in no end.</param>
    internal void StartBattle(Action choose)
    {
        if (IsStarting) return;
        choose();
        StartBattle();
    }
    /// <summary>A battle that nobody watches is over as soon as it has begun. Until the server knows it, no other begins.</summary>
    internal void EndAtOnce(Action tell) => start.Ask(tell);
    /// <summary>Begins a battle that needs no leave of the server.</summary>
    public void EnterBattle()
    {
        Do("Initialize()");
        Do("EnterBattleField()");
    }
    /// <summary>The next battle is a trial, of which the server is told nothing.</summary>
    public void SetState() => Do("RequestStartArenaTest()");
    /// <summary>A trial against somebody who is known by name; it leads back to this page.</summary>
    public void Practise(string rival, int page)
    {
        SetState();
        (this.rival, GameMgr.Player.EndBattlePopPage) = (rival, page);
        EnterBattle();
    }
    string? rival;
    /// <summary>Who fights the next trial instead of the line-up.</summary>
    internal List<LogicBattleFighterStartInfo>? TrialTeam { get; set; }
    /// <summary>Leads into the trial; its team is forgotten.</summary>
    public void EnterTrial()
    {
        BattleShareData.LoadAndStart(new LogicBattleStartInfo { overrideLeftFighters = TrialTeam, rightPlayerName = rival });
        (TrialTeam, rival) = (null, null);
    }
    /// <summary>A start that is under way is forgotten.</summary>
    public void ResetBattleStartState() => Do("ResetBattleStartState()");

    static void Do(string call)
    {
        if (GameMgr.Instance.IfAlive()?.LuaMgr is not { IsAlive: true } lua) return;
        try { lua.Run("BattleStartEndMgr:" + call, call); }
        catch (ScriptException problem) { Journal.Exception(problem, call); }
    }

    /// <summary>The scripts send the result and show it.</summary>
    public void LeaveBattleField(bool isVictory, int battleStar, int scale)
    {
        if (GameMgr.Instance.LuaMgr is not { IsAlive: true } lua) return;
        try
        {
            using var scripts = lua.Get<LuaTable>("BattleStartEndMgr") ?? throw new ScriptException("The scripts end no battles");
            scripts.Call("LeaveBattleField", isVictory, battleStar, scale);
        }
        catch (ScriptException problem)
        {
            Journal.Exception(problem, "The end of a battle is lost");
            BattleShareData.SimpleQuitBattle();
        }
    }

    /// <summary>The scripts send the result to the server, and show nothing.</summary>
    internal void TellEnd(bool won) => Do(won ? "TellEnd(true)" : "TellEnd(false)");

    // Special scenes, whose enemies are given.
    public void SetCurrentSceneSpecial(int sceneID)
    {
        if (sceneID != SceneData.SCENE_ID_ARENA) Log.E("Scene ID Error!");
        else if (Scenes.GetSceneFromConfig(sceneID) is { Id: not 0 } scene)
        {
            Scenes.CurSceneItem = scene;
            SetCurrentDungeonSpecial(0);
            return;
        }
        Log.E("No Scenes found!");
    }
    public void SetCurrentDungeonSpecial(int dungeonIndex)
    {
        if (Scenes.CurSceneItem is not { } scene) { Log.E("Current Scene not exist!"); return; }
        var stages = scene.DungeonItems;
        if (dungeonIndex >= stages.Length) Log.E("Dungeon Index over array bound!");
        if (stages.Length > 0) scene.CurrentDungeon = stages[Math.Clamp(dungeonIndex, 0, stages.Length - 1)];
    }
    public void SetEnemy(int wave, PlayerActor[] enemyTeam) => Scenes.CurSceneItem?.CurrentDungeon?.SetRightMonsters(wave, enemyTeam);

    public void Dispose() => StopListening(this);
}
