namespace Velmora.Game;

/// <summary>Records are stamped with these numbers.</summary>
public enum LogicBattleFieldStateType
{
    None, Start, AnimationBeforeInterlude, DialogBeforeInterlude, ScriptBeforeInterlude, Interlude, StartingFight,
    AnimationBeforeFighting, DialogBeforeFighting,
    ScriptBeforeFighting, Fighting, Win, Failed, AnimationPostFighting, DialogPostFighting, ScriptPostFighting, End,
}

/// <summary>One stretch of a wave. Outside of Fighting nobody is hurt.</summary>
public abstract class LogicBattleFieldState(LogicBattleField owner, LogicBattleFieldStateType type)
    : LogicState<LogicBattleFieldStateType>(type)
{
    protected LogicBattleField Field => owner;
    protected LogicBattle Battle => owner.Battle;
    protected LogicBattleScene Scene => owner.Scene;
    protected FighterManager Fighters => owner.Battle.FighterMgr;
    protected IBattleListener? Listener => owner.Battle.Listener;
    protected BattleInfo? Wave => owner.BattleInfo;
    protected void ChangeState(LogicBattleFieldStateType state) => owner.CurrentState = state;
    /// <summary>A trigger or a script may have ended the battle or the wave in the middle of a step.</summary>
    protected bool IsOver => Battle.IsDisposed || Battle.CurrentState != LogicBattleStateType.Battle || owner.CurrentState != State;

    /// <summary>
    /// On to what the wave's record wants shown now, if anybody watches and hasn't seen it before, else to the next stretch.
    /// </summary>
    protected void GoOn(ScriptedMoment moment) =>
        ChangeState(ScriptedState.First(moment, Battle.IsLogicOnly || Battle.HasPassed ? null : Wave));

    public static LogicBattleFieldState? Create(LogicBattleField field, LogicBattleFieldStateType state) => state switch
    {
        LogicBattleFieldStateType.None => null,
        LogicBattleFieldStateType.Start => new LogicBattleFieldStateStart(field),
        LogicBattleFieldStateType.Interlude => new LogicBattleFieldStateInterlude(field),
        LogicBattleFieldStateType.StartingFight => new LogicBattleFieldStateStartingFight(field),
        LogicBattleFieldStateType.Fighting => new LogicBattleFieldStateFighting(field),
        LogicBattleFieldStateType.Win => new LogicBattleFieldStateWin(field),
        LogicBattleFieldStateType.Failed => new LogicBattleFieldStateFailed(field),
        LogicBattleFieldStateType.End => new LogicBattleFieldStateEnd(field),
        _ => ScriptedState.Create(field, state),
    };
}

/// <summary>Waits for the first fighters.</summary>
sealed class LogicBattleFieldStateStart(LogicBattleField field) : LogicBattleFieldState(field, LogicBattleFieldStateType.Start)
{
    public override void OnEnter()
    {
        Listener?.HideBattleUI();
        Listener?.InitFieldCamera();
        if (Field.BattleIdx == 0 || Wave?.interlude is { type: not AutoInterludeType.AutoInterlude_RunToNextField })
            Scene.SetSpawnedFighterPosition();
    }
    public override void Update(float deltaTime)
    {
        if (Fighters.Fighters.Count > 0) { GoOn(ScriptedMoment.BeforeInterlude); return; }
        Scene.UpdateSpawnPoints(deltaTime);
        // Nobody will ever come: the fight decides that at once.
        if (Fighters.Fighters.Count == 0 && !(Field.SideStands(0) && Field.SideStands(1))) ChangeState(LogicBattleFieldStateType.Fighting);
    }
}

/// <summary>Both sides take their places.</summary>
sealed class LogicBattleFieldStateInterlude(LogicBattleField field) : LogicBattleFieldState(field, LogicBattleFieldStateType.Interlude)
{
    public override void OnEnter()
    {
        var runs = Wave?.interlude is { type: AutoInterludeType.AutoInterlude_RunToNextField };
        if (Battle.IsShowToRenderTexture) return;
        if (Field.BattleIdx == 0 || !runs) Listener?.TransitionInCamera();
        if (!runs && Battle.OwnSide == 0) Listener?.PerformStartCamera();
    }

    public override void Update(float deltaTime)
    {
        if (!ready)
        {
            Fighters.FixedUpdate(deltaTime);
            Scene.UpdateSpawnPoints(deltaTime);
            Scene.UpdateTriggers();
            if (IsOver) return;
            ready = Field.Fighters.TrueForAll(fighter => fighter.IsReadyToFight) && HasCome(0) && HasCome(1);
        }
        if (ready && Listener is not ({ IsCameraBusy: true } or { IsShowBossIntro: true }))
            ChangeState(Listener?.PageOption is { mIsMidayEnter: true } ? LogicBattleFieldStateType.Fighting
                : LogicBattleFieldStateType.StartingFight);
    }

    /// <summary>From then on only the picture is waited for. Whoever repeats the fight has none, so nobody's time passes.</summary>
    bool ready;

    /// <summary>Nobody is waited for on a side that has nobody. The fight decides that at once.</summary>
    bool HasCome(int side) => Field.Fighters.Exists(fighter => fighter.TeamSide == side) || !Field.SideStands(side);
}

/// <summary>Shows banners, if there is anybody to see them.</summary>
sealed class LogicBattleFieldStateStartingFight(LogicBattleField field) : LogicBattleFieldState(field,
    LogicBattleFieldStateType.StartingFight)
{
    const float shown = 1.5f;
    const int guild = SceneTypes.SCENE_TYPE_GUILD, arena = SceneTypes.SCENE_TYPE_ARENA;

    enum Banner { None, Boss, Arena, Fight }
    Banner banner;
    float time;

    public override void OnEnter()
    {
        if (Listener is null) return;
        Listener.SetBattleCamera();
        if (Wave?.sync_script is { Length: > 0 } script) Listener.DoSyncScript(script);
        if (!Battle.HasPassed) Listener.SetGuideScript(Wave?.guide_script);
        Listener.Raise(EID_BATTLE_NEW_STARTING_FIGHT);
    }

    public override void Update(float deltaTime)
    {
        if (Listener is null) { GoOn(ScriptedMoment.BeforeFighting); return; }
        if (banner is Banner.None or Banner.Boss)
        {
            if (Listener.IsShowBossIntro) banner = Banner.Boss;
            else if (Battle.DungeonType is arena or guild) Show(Banner.Arena);
            else Show(Banner.Fight);
            return;
        }
        time += deltaTime;
        if (time < shown) return;
        if (banner == Banner.Fight) { GoOn(ScriptedMoment.BeforeFighting); return; }
        Listener.CloseArenaStarting();
        Show(Banner.Fight);
    }

    void Show(Banner next)
    {
        (banner, time) = (next, 0);
        if (next == Banner.Arena) Listener?.ShowArenaStarting(); else Listener?.ShowStartFighting();
    }
}
