namespace Velmora.Game;

/// <summary>
/// One battle, decided in logic alone and stepped by hand, 30 times for each second of fight. The same start information and seed always
/// give the same battle, whoever watches.
/// </summary>
public sealed partial class LogicBattle
{
    public const float fixed_delta_time = 0.033333335f;
    public const int battle_score_star_3 = 3, battle_score_star_2 = 2, battle_score_star_1 = 1, battle_score_star_0 = 0;
    /// <summary>The version of the rules; the server repeats a battle by them.</summary>
    public const string battle_version = "1.01";

    /// <summary>Every stage counts as not yet passed, for tools.</summary>
    public static bool global_force_unpassed_dungeon_by_external { get; set; }

    readonly StateMachine<LogicBattleState, LogicBattleStateType> states;
    readonly TimeDelayManager<TriggerEvent> triggerEvents;
    BattleRandom random = new(0);

    /// <param name="listener">Whoever shows it; none for a battle that is only decided.</param>
    public LogicBattle(LogicBattleStartInfo startData, IBattleListener? listener = null)
    {
        (StartInfo, Listener) = (startData, listener);
        states = new(type => LogicBattleState.Create(this, type),
            (old, now) => Listener?.Raise(EID_BATTLE_NEW_BATTLE_STATE_CHANGE, new[] { (int)old, (int)now }));
        triggerEvents = new(ProcessTriggerEvent);
        EnableBloodMode = BattleConfig.Instance.battle_blood_modes.Contains(DungeonType);
    }

    /// <summary>Plays a record again.</summary>
    public LogicBattle(LogicBattleRecorder recorder, IBattleListener? listener = null) : this(recorder.StartInfo, listener) =>
        (IsPlayRecord, Recorder) = (true, recorder);

    public IBattleListener? Listener { get; }
    public bool IsLogicOnly => Listener is null;
    public bool IsPlayRecord { get; private set; }
    /// <summary>The player's side. A record may be shown from the other one.</summary>
    public int OwnSide => IsPlayRecord && Recorder.SwapReplay ? 1 : 0;
    public bool IsPaused { get; set; }
    public bool IsDisposed { get; private set; }
    public bool EnableBloodMode { get; internal set; }
    public bool EnableVerify { get; internal set; }
    public int RandSeed { get; private set; }
    /// <summary>Steps since the start.</summary>
    public int FrameCount { get; private set; }
    /// <summary>The stars of a finished battle; 0 is lost.</summary>
    public int BattleScore { get; internal set; }

    /// <summary>Where the next fields are, for tools.</summary>
    internal Queue<LogicBattleRecorder.RecordParamFieldActive>? GivenFields { get; set; }

    // Made by the first state.
    public FighterManager FighterMgr { get; internal set; } = null!;
    public LogicBattleScene BattleScene { get; internal set; } = null!;
    public ComboManager ComboMgr { get; internal set; } = null!;
    public SkillLockManager SkillLockMgr { get; internal set; } = null!;
    public BattleStatistics? BattleStatistics { get; internal set; }
    public LogicBattleRecorder Recorder { get; private set; } = null!;

    public LogicBattleStartInfo StartInfo { get; }
    public BattleStage? Dungeon => StartInfo.dungeonItem;
    public int DungeonType => StartInfo.DungeonType;
    public int SceneId => StartInfo.SceneId;
    public int DungeonId => StartInfo.DungeonId;
    public string Token => Dungeon?.Token ?? "";
    public int LeftForce => StartInfo.leftForce;
    public int RightForce => StartInfo.rightForce;
    public bool IsOfflineBattle => StartInfo.isOffline;
    public bool HasPassed => StartInfo.IsDungeonPassed && !global_force_unpassed_dungeon_by_external;
    public List<LogicBattleFighterStartInfo> LeftStartFighters => StartInfo.GetLeftStartFighters();
    public List<LogicBattleFighterStartInfo> RightStartFighters => StartInfo.GetRightStartFighters();

    public GameMode GameMode => BattleScene.GameMode;
    /// <summary>The wave, from 0; -1 before the first.</summary>
    public int BattleIdx => BattleScene.CurrentBattleIdx;
    public int Wave => BattleIdx + 1;
    public int BattleCount => BattleScene.BattleCount;
    public string BgMusic => BattleScene.MapData.bgmusic is { Length: > 0 } music ? music : "Music_fight_2";
    public BattleInfo? CurrentBattleInfo => BattleScene.CurrentBattleInfo;
    public LogicBattleField? CurrentBattleField => BattleScene.CurrentBattleField;
    /// <summary>Shown inside a page.</summary>
    public bool IsShowToRenderTexture => Listener?.PageOption is not null;

    /// <param name="randSeed">Below 1 for a new one.</param>
    public void Start(int randSeed)
    {
        if (IsPlayRecord) RandSeed = Recorder.Seed;
        else
        {
#pragma warning disable RS0030 // The one draw from outside, which the record keeps.
            RandSeed = StartInfo.forceRandomValue > 0 ? StartInfo.forceRandomValue : randSeed > 0 ? randSeed
                : World.Current.Platform.Random.Next(1, int.MaxValue);
#pragma warning restore RS0030
        }
        random = new(RandSeed);
        FrameCount = 0;
        triggerEvents.Clear();
        CurrentState = LogicBattleStateType.Start;
    }

    public void Restart(int randSeed)
    {
        IsPlayRecord = false;
        StartAgain(randSeed);
    }
    internal void ReplayRecords()
    {
        IsPlayRecord = true;
        StartAgain(0);
    }
    void StartAgain(int randSeed)
    {
        Start(randSeed);
        Listener?.Raise(EID_BATTLE_NEW_RESTART);
    }

    /// <summary>One step.</summary>
    public void Update(float deltaTime)
    {
        if (IsDisposed || IsPaused || states.Current is null) return;
        states.Current.Update(deltaTime);
        if (IsDisposed || states.Current is null) return;
        if (FighterMgr.SoloFighter is null) ComboMgr.Update(deltaTime);
        triggerEvents.Update(deltaTime);
        FrameCount++;
    }

    public LogicBattleStateType CurrentState { get => states.Type; internal set => states.Change(value); }

    public void Clear()
    {
        ClearKeepStatistics();
        BattleStatistics?.Dispose();
    }
    internal void ClearKeepStatistics()
    {
        if (IsDisposed) return;
        CurrentState = LogicBattleStateType.None;
        FighterMgr?.Dispose();
        BattleScene?.Dispose();
        triggerEvents.Clear();
        IsDisposed = true;
    }

    internal void InitRecorder()
    {
        if (IsPlayRecord) Recorder.ResetToPlayRecord(this); else Recorder = new(this);
    }

    /// <summary>What a scene trigger does, after its delay.</summary>
    internal void ArrangeTriggerEvent(TriggerEvent what) => triggerEvents.Add(what, what.delayTime);
    internal void ProcessTriggerEvent(TriggerEvent what)
    {
        if (what.type == TriggerEventType.TEventType_LeaveBattle)
            CurrentState = LogicBattleStateType.End;
        else Listener?.ProcessTriggerEvent(what);
    }

    /// <summary>Three stars for a win, one less for each of the player's fighters that fell, but never none.</summary>
    internal void CalculateScore(bool isWin)
    {
        var fallen = FighterMgr.AllFighters.Count(
            fighter => fighter is { TeamSide: 0, IsSpawned: true } && (!fighter.IsAlive || fighter.IsDisposed));
        BattleScore = isWin ? Math.Max(battle_score_star_3 - fallen, battle_score_star_1) : battle_score_star_0;
    }

    public void VictoryAtOnce() => Fell(1);
    void Fell(int side)
    {
        for (var i = 0; i < FighterMgr.AllFighters.Count; i++)
            if (FighterMgr.AllFighters[i] is { IsSpawned: true, IsDisposed: false, IsAlive: true } fighter && fighter.TeamSide == side)
                fighter.ProcessSelfKill();
    }

    /// <summary>Goes to the recorded end, or fells those who would lose if all fought on by themselves.</summary>
    public void Skip()
    {
        if (IsPlayRecord) Recorder.Skip();
        else Fell(LogicBattleSimulator.SimulateBattle(StartInfo, RandSeed).ResultCode > 0 ? 1 : 0);
    }

    public bool IsContainIntroBoss(Fighter fighter) => Dungeon?.ShowEnemyBossIntro.Exists(id => id == fighter.NpcId) ?? false;
}
