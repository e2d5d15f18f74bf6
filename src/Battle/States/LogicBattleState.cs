namespace Velmora.Game;

public enum LogicBattleStateType { None, Start, Preloading, Prepare, Battle, DungeonWin, DungeonFailed, End }

/// <summary>One stretch of a battle's course. It moves the battle on by setting <see cref="LogicBattle.CurrentState"/>.</summary>
public abstract class LogicBattleState(LogicBattle battle, LogicBattleStateType type) : LogicState<LogicBattleStateType>(type)
{
    protected LogicBattle Battle => battle;
    protected LogicBattleScene Scene => battle.BattleScene;
    protected IBattleListener? Listener => battle.Listener;
    protected void ChangeState(LogicBattleStateType state) => battle.CurrentState = state;

    public static LogicBattleState? Create(LogicBattle battle, LogicBattleStateType state) => state switch
    {
        LogicBattleStateType.Start => new LogicBattleStateStart(battle),
        LogicBattleStateType.Preloading => new LogicBattleStatePreloading(battle),
        LogicBattleStateType.Prepare => new LogicBattleStatePrepare(battle),
        LogicBattleStateType.Battle => new LogicBattleStateBattle(battle),
        LogicBattleStateType.DungeonWin => new LogicBattleStateDungeonWin(battle),
        LogicBattleStateType.DungeonFailed => new LogicBattleStateDungeonFailed(battle),
        LogicBattleStateType.End => new LogicBattleStateEnd(battle),
        _ => null,
    };
}

/// <summary>Everything that a battle owns is made anew, also when it is fought again.</summary>
sealed class LogicBattleStateStart(LogicBattle battle) : LogicBattleState(battle, LogicBattleStateType.Start)
{
    public override void OnEnter()
    {
        Battle.ComboMgr = new();
        Battle.SkillLockMgr = new();
        Battle.BattleStatistics = new(Battle);
        if (Battle.BattleScene is { } known) known.Reset(); else Battle.BattleScene = new(Battle);
        Battle.FighterMgr?.Dispose();
        Battle.FighterMgr = new(Battle);
        Battle.FighterMgr.InitializeCurrentSceneFighters();
        Battle.InitAutoMode();
        Battle.InitRecorder();
        Battle.InitSpeedUp();
    }
    public override void Update(float deltaTime) =>
        ChangeState(Scene.HasMap ? LogicBattleStateType.Preloading : LogicBattleStateType.DungeonFailed);
}

sealed class LogicBattleStatePreloading(LogicBattle battle) : LogicBattleState(battle, LogicBattleStateType.Preloading)
{
    bool screenOpened;

    public override void OnEnter() => Scene.StartLoad();
    public override void Update(float deltaTime)
    {
        if (!screenOpened)
        {
            if (!Scene.IsLoaded || !Battle.FighterMgr.IsAllFighterLoaded) return;
            screenOpened = true;
            // The new screen ends the loading picture, and the field is to be seen only once somebody stands on it.
            Listener?.BlackScreen();
            Listener?.ShowBattleUI();
            Listener?.PlayBGMusic(Battle.BgMusic);
        }
        else if (Listener is not { IsBattleUIShow: false } || Battle.IsShowToRenderTexture) ChangeState(LogicBattleStateType.Prepare);
        // It may have been refused, say while the player is told about the connection.
        else Listener.ShowBattleUI();
    }
}

sealed class LogicBattleStatePrepare(LogicBattle battle) : LogicBattleState(battle, LogicBattleStateType.Prepare)
{
    public override void OnEnter() => Listener?.BlackScreen();
    public override void Update(float deltaTime) => ChangeState(LogicBattleStateType.Battle);
}

/// <summary>One wave after the other.</summary>
sealed class LogicBattleStateBattle(LogicBattle battle) : LogicBattleState(battle, LogicBattleStateType.Battle)
{
    const int resourceGold = SceneTypes.SCENE_TYPE_RESOURCE_GOLD, resourceExp = SceneTypes.SCENE_TYPE_RESOURCE_EXP,
        magicClash = SceneTypes.SCENE_TYPE_MAGICCLASH, goldClash = SceneTypes.SCENE_TYPE_GOLDCLASH;

    public override void OnEnter() => NextBattle();

    void NextBattle()
    {
        Scene.NextBattle();
        Scene.CurrentBattleField?.Start();
        Listener?.Raise(EID_BATTLE_NEW_NEXT_WAVE);
    }

    public override void Update(float deltaTime)
    {
        if (Scene.CurrentBattleField is not { } field) { ChangeState(LogicBattleStateType.DungeonWin); return; }
        Scene.UpdatePaths(deltaTime);
        field.Update(deltaTime);
        if (Battle.CurrentState != State || field.CurrentState != LogicBattleFieldStateType.None) return;

        if (field.Result == LogicBattleField.FightingResult.Win && Scene.HasNextBattle) { NextBattle(); return; }
        // In stages for resources only the time ends a fight.
        var won = field.Result == LogicBattleField.FightingResult.Win
            || field.Result == LogicBattleField.FightingResult.Timeout
                && Battle.DungeonType is resourceGold or resourceExp or magicClash or goldClash;
        ChangeState(won == (Battle.OwnSide == 0) ? LogicBattleStateType.DungeonWin : LogicBattleStateType.DungeonFailed);
    }
}

sealed class LogicBattleStateDungeonWin(LogicBattle battle) : LogicBattleState(battle, LogicBattleStateType.DungeonWin)
{
    float waitTime;

    bool Escapes => Battle.GameMode == GameMode.GameMode_Escape;

    public override void OnEnter()
    {
        Battle.CalculateScore(true);
        if (Scene.MapData.script_win is { Length: > 0 } script) Listener?.DoScript(script);
        if (Listener is not { IsDoingScript: true }) DoVictoryAction();
    }

    void DoVictoryAction()
    {
        var winners = Battle.FighterMgr.Group(Battle.OwnSide);
        for (var i = 0; i < winners.Count; i++)
        {
            if (!Escapes) { winners[i].Victory(); continue; }
            if (Battle.CurrentBattleField is { } field) winners[i].LookForward(field.Forward, default);
            winners[i].RunForward();
        }
        if (Escapes) Listener?.SetFollowCamera(); else Listener?.SetVictoryCamera();
        waitTime = Escapes ? 10 : 1;
    }

    public override void Update(float deltaTime)
    {
        if (Listener is { IsDoingScript: true }) return;
        Battle.FighterMgr.FixedUpdate(deltaTime);
        if (Escapes) Scene.UpdateTriggers();
        if (Battle.CurrentState != State) return;
        waitTime -= deltaTime;
        if (waitTime <= 0) ChangeState(LogicBattleStateType.End);
    }
}

sealed class LogicBattleStateDungeonFailed(LogicBattle battle) : LogicBattleState(battle, LogicBattleStateType.DungeonFailed)
{
    public override void OnEnter()
    {
        Battle.BattleScore = LogicBattle.battle_score_star_0;
        if (Scene.MapData.script_failed is { Length: > 0 } script) Listener?.DoScript(script);
    }
    public override void Update(float deltaTime) { if (Listener is not { IsDoingScript: true }) ChangeState(LogicBattleStateType.End); }
}

/// <summary>Closes the record and hands the result on. A page that shows a battle ends it by itself.</summary>
sealed class LogicBattleStateEnd(LogicBattle battle) : LogicBattleState(battle, LogicBattleStateType.End)
{
    public override void OnEnter()
    {
        if (Battle.IsShowToRenderTexture) return;
        if (Battle.GameMode == GameMode.GameMode_Escape) Listener?.BlackScreen();
        Listener?.HideBattleUI();
        Listener?.SetSpeedUp(false);
        if (Battle.IsPlayRecord) Battle.Recorder.CalculateReplayResult(); else Battle.Recorder.RecordBattleEnd();
        Listener?.OnBattleEnd(Battle);
    }
}
