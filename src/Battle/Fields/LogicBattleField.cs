using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

/// <summary>The field of one wave: who stands on it, how far the wave has come and how it ends.</summary>
public sealed class LogicBattleField : LogicField
{
    public enum FightingResult { None, Win, Failed, Timeout }

    public const float default_size_x = 10, default_size_y = 4.5f, default_size_z = 20, max_size_y = 5.5f, default_max_time = 3600;
    public static readonly Vector3 default_size = new(default_size_x, default_size_y, default_size_z);

    readonly StateMachine<LogicBattleFieldState, LogicBattleFieldStateType> states;
    readonly FighterBlockManager blocks;

    /// <summary>A box that is too high is cut from above.</summary>
    public LogicBattleField(LogicBattle battle, BattleInfo? bi, Vector3 pos, Vector3 forward, Vector3 size)
        : base(GetLimitedPostion(pos, size), GetLimitedSize(size), forward)
    {
        Battle = battle;
        states = new(type =>
        {
            CurrentStateFrame = 0;
            return LogicBattleFieldState.Create(this, type);
        }, (old, now) => battle.Listener?.Raise(EID_BATTLE_NEW_FIELD_STATE_CHANGE, new[] { (int)old, (int)now }));
        MaxFightingTime = battle.GameMode switch
        {
            GameMode.GameMode_Escape => Scene.MaxTotalTime - Scene.TotalBattleTimeBefore,
            GameMode.GameMode_Resource => Scene.MaxTotalTime,
            _ => bi is { maxTime: > 0 } ? bi.maxTime : default_max_time,
        };
        blocks = new(this);
        UnlimitFightingTime = battle.IsShowToRenderTexture;
    }
    public LogicBattleField(LogicBattle battle, BattleInfo? bi) : this(battle, bi, Vector3.Zero, Ahead, default_size) { }

    public static Vector3 GetLimitedSize(Vector3 size) => size with { Y = MathF.Min(size.Y, max_size_y) };
    public static Vector3 GetLimitedPostion(Vector3 pos, Vector3 size) => pos - BattleMath.Up * 0.5f * (size.Y - GetLimitedSize(size).Y);

    public LogicBattle Battle { get; }
    public LogicBattleScene Scene => Battle.BattleScene;
    public BattleInfo? BattleInfo => Scene.CurrentBattleInfo;
    public int BattleIdx => Scene.CurrentBattleIdx;
    public List<Fighter> Fighters { get; } = [];

    public FightingResult Result { get; internal set; }
    /// <summary>In seconds.</summary>
    public float FightingTime { get; internal set; }
    public float MaxFightingTime { get; internal set; }
    public bool UnlimitFightingTime { get; internal set; }
    /// <summary>Hits hurt more towards the end of the time.</summary>
    public bool IsBloodMode { get; internal set; }
    /// <summary>After a win nobody is waited for.</summary>
    public bool DisableWaitFighterReadyOnWin { get; set; }
    // Only scripts use these.
    public bool IsFixLeftFighterPosition { get; internal set; }
    public bool IsFixRightFighterPosition { get; internal set; }

    /// <summary>Steps in the present state; 0 while it is entered. Records are stamped with it.</summary>
    public int CurrentStateFrame { get; private set; }
    public LogicBattleFieldStateType CurrentState { get => states.Type; internal set => states.Change(value); }

    public void Start()
    {
        (FightingTime, Result, IsBloodMode) = (0, FightingResult.None, false);
        CurrentState = LogicBattleFieldStateType.Start;
    }

    public void Update(float deltaTime)
    {
        CurrentStateFrame++;
        states.Current?.Update(deltaTime);
        if (Battle.IsDisposed) return;
        if (CurrentState == LogicBattleFieldStateType.Fighting && Battle.FighterMgr.SoloFighter is null) FightingTime += deltaTime;
        UpdateBloodMode();
    }

    /// <summary>It begins when two thirds of the time are over.</summary>
    internal void UpdateBloodMode()
    {
        if (Battle.EnableBloodMode && !IsBloodMode && MaxFightingTime > 0)
            IsBloodMode = (int)(FightingTime * 100) > (int)((MaxFightingTime + MaxFightingTime) * 100 / 3);
    }

    internal void OnTimeout()
    {
        Result = FightingResult.Timeout;
        Battle.Listener?.Raise(EID_BATTLE_NEW_TIMEOUT);
    }

    internal void AddFighter(Fighter fighter)
    {
        if (Fighters.Contains(fighter)) return;
        Fighters.Add(fighter);
        blocks.AddFighterToPositionBlock(fighter);
        fighter.OnEnterField(this);
    }
    internal void RemoveFighter(Fighter fighter)
    {
        if (!Fighters.Remove(fighter)) return;
        blocks.RemoveFighterFromPositionBlock(fighter, true);
        fighter.OnLeaveField(this);
    }
    internal void ClearFighter()
    {
        for (var i = 0; i < Fighters.Count; i++) Fighters[i].OnLeaveField(this);
        Fighters.Clear();
    }
    /// <summary>The dead stay on the field, without a place in the formation.</summary>
    internal void OnFighterDie(Fighter fighter) { if (Fighters.Contains(fighter)) blocks.RemoveFighterFromPositionBlock(fighter, true); }
    internal void OnFighterRelive(Fighter fighter) { if (Fighters.Contains(fighter)) blocks.AddFighterToPositionBlock(fighter); }

    public Vector3 GetFighterPreferPosition(Fighter fighter) => blocks.GetFighterPosition(fighter);
    public Vector3 GetFighterRelativeOffset(Fighter fighter) => blocks.GetFighterRelativeOffset(fighter);

    /// <summary>Compared in hundredths along the axes of the world turned by the field's turn: peers decide so.</summary>
    public bool IsFighterAtPosition(Fighter fighter, Vector3 pos, Vector3 fieldLocalDiff)
    {
        var off = TransformPoint(fighter.Position) - TransformPoint(pos);
        for (var axis = 0; axis < 3; axis++)
            if (BattleMath.CompareUnScrict(MathF.Abs(off[axis]), MathF.Abs(fieldLocalDiff[axis]), 100) > 0) return false;
        return true;
    }

    /// <summary>Whoever is due in this wave or stands: a side without anybody has lost, the left one first.</summary>
    public void CheckFightingResultByUndeadCount()
    {
        if (!SideStands(0)) Result = FightingResult.Failed;
        else if (!SideStands(1)) Result = FightingResult.Win;
    }
    internal bool SideStands(int side)
    {
        foreach (var fighter in Battle.FighterMgr.AllFighters)
            if (fighter.TeamSide == 0 == (side == 0) && fighter.Wave <= Battle.Wave
                && !(fighter.IsSpawned && (fighter.IsDisposed || !fighter.IsRealAlive))) return true;
        return false;
    }
}
