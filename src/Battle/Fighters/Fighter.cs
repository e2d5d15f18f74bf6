using System.Numerics;

namespace Velmora.Game;

/// <summary>One participant of a battle: a hero or an enemy on a side and in a wave, with all that he carries through the fight.</summary>
public sealed partial class Fighter : LogicTransform
{
    const int seaCrew = SceneTypes.SCENE_TYPE_SEA_BATTLE_COMBAT;

    readonly TimeDelayManager<SkillHitFighterInfo> delayedHits;
    PlayerActorBattleAttr attributes;
    FighterAi? ai;

    Fighter(FighterManager manager, IBattleActor actor, int wave, int side, Fighter? summonOwner)
    {
        (FighterMgr, InstanceId) = (manager, manager.NextInstanceId());
        (Actor, Wave, TeamSide, SummonOwner) = (actor, wave, side, summonOwner);
        attributes = new(actor);
        Skills = actor.Skills ?? [];
        MaxLife = attributes.life;
        PassiveMove = new(this);
        StateData = new(this);
        delayedHits = new(ProcessDelayBeHit);
    }

    public static Fighter CreateFighter(FighterManager manager, LogicBattleFighterStartInfo start, int side) =>
        Show(new(manager, start.actor, start.wave, side, null) { StartInfo = start });
    public static Fighter CreateFighter(FighterManager manager, IBattleActor actor, int wave, int side, Fighter? summonOwner) =>
        Show(new(manager, actor, wave, side, summonOwner));
    static Fighter Show(Fighter fighter)
    {
        fighter.Battle.Listener?.OnCreated(fighter);
        return fighter;
    }

    /// <summary>His number in this battle, from 0.</summary>
    public int InstanceId { get; }
    public FighterManager FighterMgr { get; }
    public LogicBattle Battle => FighterMgr.Battle;
    public IBattleActor Actor { get; }
    /// <summary>None for whoever joined later.</summary>
    public LogicBattleFighterStartInfo? StartInfo { get; private set; }
    /// <summary>0 left, 1 right.</summary>
    public int TeamSide { get; }
    public int Wave { get; }
    public Fighter? SummonOwner { get; }
    public bool IsSummoned => SummonOwner is not null;
    public FighterStateData StateData { get; }
    public FighterBuffManager BuffMgr => StateData.BuffMgr;
    public PassiveMove PassiveMove { get; }
    IBattleListener? Listener => Battle.Listener;
    /// <summary>Kept for whoever shows him.</summary>
    public object? Seen { get; set; }

    // How far he has come
    public bool IsSpawned { get; private set; }
    public bool IsDisposed { get; private set; }
    public bool IsPaused { get; private set; }
    public LogicBattleField? CurrentBattleField { get; private set; }
    /// <summary>Has reached his place in the formation.</summary>
    public bool IsReadyToFight { get; private set; }
    public bool IsFighting { get; private set; }
    /// <summary>His place in the block of his row.</summary>
    public int SlotIndexOfBlock { get; internal set; }
    /// <summary>The life with which he entered.</summary>
    public int StartLife { get; private set; }

    internal void Spawn(Vector3 position, Vector3 forward)
    {
        if (IsSpawned) return;
        InitFighterBattleAttr();
        ForceIdle();
        IsSpawned = true;
        FighterMgr.OnFighterSpawned(this);
        SetPosition(position);
        LookForward(forward, Vector3.Zero);
        Listener?.OnSpawned(this);
        Battle.CurrentBattleField?.AddFighter(this);
        if (!Battle.IsPlayRecord) Battle.Recorder.RecordFighterSpawn(this);
        if (Battle.DungeonType == seaCrew) InitSeaBattleCombatAttribute();
    }

    void InitFighterBattleAttr()
    {
        var captain = StartInfo is { isCaptain: true };
        Life = MaxLife;
        Mana = Actor.StartMana;
        Rage = captain ? Actor.StartRage : 0;
        if (StartInfo is { startLife: > 0 } start) Life = start.startLife;
        StartLife = Life;
        if (captain && StartInfo is { startRage: > 0 and var kept }) Rage = kept;
        if (captain && Battle.DungeonType == seaCrew && Actor.UltraSkill is { IsEnabled: true } ultra) Rage = ultra.RageCost / 2;
        if (Battle.IsShowToRenderTexture) IsUndead = true;
    }

    /// <summary>A ship's crew goes on with the life that it has left.</summary>
    void InitSeaBattleCombatAttribute()
    {
        // A record knows it already.
        if (StartInfo is not { startLife: > 0 })
        {
            long left = IBattleGame.Instance.LifeAtSea(TeamSide, Id, (int)NpcId);
            Life = (int)Math.Round(left * MaxLife * 0.0001, MidpointRounding.ToEven);
        }
        Mana = 500;
        if (IsCaptain) Rage = (int)MathF.Floor(MaxRage * 0.5f);
    }

    internal void OnEnterField(LogicBattleField field)
    {
        CurrentBattleField = field;
        if (TeamSide == 0 && Battle.BattleScene.CurrentInterludeMovePath is { } path) AddMovePath(path);
    }
    internal void OnLeaveField(LogicBattleField field)
    {
        if (field != CurrentBattleField) return;
        (CurrentBattleField, SlotIndexOfBlock) = (null, 0);
        AIEnable = IsReadyToFight = IsFighting = false;
        if (IsAlive && !IsDisposed) ForceIdle();
    }

    internal void OnFightingStart()
    {
        if (!IsAlive) return;
        if (Actor.ManaRegeneration > 0) Mana += LogicBattle.SafeToInt(Actor.ManaRegeneration, 0.001f);
        if (IsCaptain && Actor.RageRegeneration > 0) Rage += LogicBattle.SafeToInt(Actor.RageRegeneration, 0.001f);
        ForceSetFightPosition();
        ForceIdle();
        SetForwardToFieldForward();
        AIEnable = IsFighting = true;
        if (!Battle.IsPlayRecord) Battle.Recorder.RecordFighterStartFighting(this);
        StateData.OnFightingStart();
    }
    internal void OnFightingEnd()
    {
        if (IsDisposed) return;
        AIEnable = IsFighting = false;
        BuffMgr.OnFightingEnd();
    }

    public void ForceIdle() => StateData.ChangeState(FighterStateType.Idle);
    internal void Victory() => StateData.ChangeState(FighterStateType.Victory);

    public FighterAi? AI => ai;
    public bool AIEnable
    {
        get => ai is { Enabled: true };
        private set
        {
            if (AIEnable == value) return;
            (ai ??= new(this)).Enabled = value;
            ResetArrangedSkill();
        }
    }

    internal void Pause() => SetPaused(true);
    internal void ResumeFromPause() => SetPaused(false);
    void SetPaused(bool paused)
    {
        if (IsPaused == paused) return;
        IsPaused = paused;
        Listener?.OnPaused(this, paused);
    }

    /// <summary>One step. His decisions come after those of everybody.</summary>
    internal void FixedUpdate(float deltaTime)
    {
        if (!IsSpawned || IsDisposed || IsPaused || Actor.IsDisposed) return;
        if (CurrentBattleField != Battle.CurrentBattleField)
        {
            CurrentBattleField?.RemoveFighter(this);
            Battle.CurrentBattleField?.AddFighter(this);
        }
        if (CurrentBattleField is not { } field) return;
        if (!IsReadyToFight) UpdatePrepareBattle();
        else if (!IsFighting && field.CurrentState == LogicBattleFieldStateType.Fighting)
        {
            if (Battle.IsPlayRecord) Battle.Recorder.ProcessFrameRecord(LogicBattleRecorder.RecordType.FighterStartFighting, this);
            else OnFightingStart();
        }
        if (IsFighting) delayedHits.Update(deltaTime);
        StateData.Update(deltaTime);
    }

    public override void SetPosition(Vector3 position)
    {
        base.SetPosition(position);
        StateData.IsGround = PassiveMove.IsGround;
    }

    public void Dispose(bool destroyImmediatly)
    {
        if (IsDisposed) return;
        IsDisposed = true;
        ai = null;
        ClearMovePath();
        delayedHits.Clear();
        StateData.Dispose();
        StartInfo = null;
        CurrentBattleField?.RemoveFighter(this);
        CurrentBattleField = null;
        Listener?.OnDisposed(this, destroyImmediatly);
        FighterMgr.OnFighterDisposed(this);
    }
}
