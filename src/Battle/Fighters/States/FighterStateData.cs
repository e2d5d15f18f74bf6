namespace Velmora.Game;

public enum FighterStateType { None, Idle, Attack, BeHit, SBeHit, Die, Down, DownIdle, BeHitDown, Resurrection, Vertigo, Stark, Run,
    Jump, Victory, DieFly }

/// <summary>What may bring a fighter into another state. It comes with a number: the skill's slot + 1, or the level of the hit.</summary>
public enum FighterStateTriggerType { Attack, BeHit, Run, Jump, Victory }

/// <summary>Life, mana, rage and the timers of a fighter, and the state that hears of their changes.</summary>
public sealed class FighterStateData
{
    readonly Fighter fighter;
    readonly FighterState?[] states = new FighterState?[(int)FighterStateType.DieFly + 1];
    int life, mana, rage, stateFrame;
    float vertigoTime, stiffTime, starkTime, dyingTime;
    bool alive, undead, ground = true, holdsChanges;

    public FighterStateData(Fighter fighter)
    {
        this.fighter = fighter;
        SkillStateData = new(fighter);
        BuffMgr = new(fighter);
    }

    IBattleListener? Listener => fighter.Battle.Listener;

    public FighterSkillStateData SkillStateData { get; }
    public FighterBuffManager BuffMgr { get; }
    public FighterState? State { get; private set; }
    public FighterStateType StateId => State?.State ?? FighterStateType.None;
    public bool IsDisposed { get; private set; }
    /// <summary>A change waits to be told to the state.</summary>
    public bool IsStateDirty { get; private set; }
    public int ReliveCount { get; private set; }

    // Values. A fixed one keeps what it has.
    public bool IsFixLife { get; set; }
    public bool IsFixMana { get; set; }
    public bool IsFixRage { get; set; }

    public int Life
    {
        get => life;
        set
        {
            value = Math.Max(value, 0);
            if (IsFixLife || value == life) return;
            life = value;
            Listener?.OnLifeChanged(fighter);
            IsAlive = life > 0 || undead;
        }
    }
    public int Mana
    {
        get => mana;
        set
        {
            value = Math.Max(value, 0);
            if (IsFixMana || value == mana) return;
            mana = value;
            Listener?.OnManaChanged(fighter);
        }
    }
    public int Rage
    {
        get => rage;
        set
        {
            value = Math.Max(value, 0);
            if (IsFixRage || value == rage) return;
            var difference = value - rage;
            rage = value;
            Listener?.OnRageChanged(fighter, difference);
        }
    }

    /// <summary>Lives on without life.</summary>
    public bool IsUndead
    {
        get => undead;
        set
        {
            if (undead == value) return;
            undead = value;
            IsAlive = value || life > 0;
        }
    }
    public bool IsAlive
    {
        get => alive;
        private set
        {
            if (alive == value) return;
            alive = value;
            Notify();
            if (!alive) OnDie();
        }
    }
    public bool IsGround
    {
        get => ground;
        set
        {
            if (ground == value) return;
            ground = value;
            Notify();
        }
    }

    // Timers in seconds: something lasts while its timer is above 0.
    public float StiffTime { get => stiffTime; internal set => Set(ref stiffTime, value); }
    public float StarkTime { get => starkTime; internal set => Set(ref starkTime, value); }
    public float VertigoTime { get => vertigoTime; internal set => Set(ref vertigoTime, value); }
    /// <summary>How long he has been dead.</summary>
    public float DyingTime { get => dyingTime; internal set => Set(ref dyingTime, value); }
    public float SilenceTime { get; internal set; }
    public float CharmedTime { get; internal set; }
    public float ConfusedTime { get; internal set; }
    public float UnbeatableTime { get; private set; }

    public bool IsStiff => stiffTime > 0;
    public bool IsStark => starkTime > 0;
    public bool IsVertigo => vertigoTime > 0;
    public bool IsSilence => SilenceTime > 0;
    public bool IsCharmed => CharmedTime > 0;
    public bool IsConfused => ConfusedTime > 0;

    void Set(ref float timer, float value)
    {
        if (MathF.Abs(timer - value) <= float.Epsilon) return;
        timer = value;
        Notify();
    }

    void Notify()
    {
        if (State is not null && !holdsChanges) State.OnDataChanged(); else IsStateDirty = true;
    }
    public void ValidateDirtyState()
    {
        if (State is null || !IsStateDirty) return;
        State.OnDataChanged();
        IsStateDirty = false;
    }

    // A state may end itself while it is entered. That change then runs through first, and releases what the outer one held back.
    internal void ChangeState(FighterStateType type, object? param = null)
    {
        if (IsDisposed) return;
        var old = StateId;
        if (type == old && State is not { Reentrant: true }) return;
        holdsChanges = true;
        State?.OnLeave();
        State = type == FighterStateType.None ? null : states[(int)type] ??= FighterState.Create(fighter, this, type);
        if (State is not null)
        {
            State.OnEnter(old, param);
            if (State is not null) Listener?.OnState(fighter, State);
            stateFrame = 0;
            State?.Update(0);
        }
        holdsChanges = false;
    }

    /// <returns>Whether it has led to another state, or into the same one again.</returns>
    internal bool ProcessTrigger(FighterStateTriggerType trigger, object? param, int checkVal)
    {
        var next = IsDisposed ? FighterStateType.None : State?.GetTriggerNextState(trigger, checkVal) ?? FighterStateType.None;
        if (next == FighterStateType.None) return false;
        ChangeState(next, param);
        return true;
    }

    /// <summary>Where he is when a state has run out.</summary>
    public FighterStateType GetIdleNext() =>
        IsStark ? FighterStateType.Stark
        : !alive ? ground ? FighterStateType.Die : FighterStateType.BeHitDown
        : IsVertigo ? ground ? FighterStateType.Vertigo : FighterStateType.BeHitDown
        : ground ? FighterStateType.Idle : FighterStateType.Down;

    public void Update(float deltaTime)
    {
        if (IsDisposed) return;
        stateFrame++;
        UnbeatableTime -= deltaTime;
        UpdateStateAnim();
        VertigoTime -= deltaTime;
        ConfusedTime -= deltaTime;
        CharmedTime -= deltaTime;
        SilenceTime -= deltaTime;
        ValidateDirtyState();
        // A state that was entered just now has had its first step.
        if (stateFrame > 0) State?.Update(deltaTime);
        // The dead remove themselves.
        if (!IsDisposed) SkillStateData.Update(deltaTime);
        if (!IsDisposed) BuffMgr.Update(deltaTime);
    }
    internal void UpdateStateAnim() { if (State is not null) Listener?.KeepState(fighter, State); }

    internal void StartUnbeatable(float time) => UnbeatableTime = MathF.Max(UnbeatableTime, time);

    void OnDie()
    {
        Mana = 0;
        Rage = 0;
        BuffMgr.TriggerDeadBuff();
        if (BuffMgr.HasBuffFunction(Buff_Function_Type.Relive_After_Dead) && !BuffMgr.HasBuffFunction(Buff_Function_Type.Forbidden_Relive))
            BuffMgr.ClearAliveOnlyBuff();
        else BuffMgr.Clear();
        fighter.OnDie();
    }
    /// <summary>Ends a death that a buff was about to undo.</summary>
    internal void CompleteDeath() => OnDie();

    public void Relive(int lifeValue)
    {
        Life += lifeValue;
        if (life == 0) Life = 1;
        BuffMgr.RemoveBuffByFunctionType(Buff_Function_Type.Relive_After_Dead);
        StartUnbeatable(BattleConfig.Instance.reliveUnbeatableTime);
        ReliveCount++;
        SkillStateData.OnRelive();
    }

    public void SyncBuffTime()
    {
        if (IsDisposed) return;
        VertigoTime = BuffMgr.GetBuffTime(Buff_Function_Type.UnAction);
        SilenceTime = BuffMgr.GetBuffTime(Buff_Function_Type.SkillDisable);
        CharmedTime = BuffMgr.GetBuffTime(Buff_Function_Type.Force_Target_Self_Team);
        ConfusedTime = BuffMgr.GetBuffTime(Buff_Function_Type.Force_Target_Random);
    }

    internal void OnFightingStart()
    {
        ReliveCount = 0;
        SkillStateData.OnFightingStart();
    }

    /// <summary>From now on he answers neutrally: no skill, no target, no change of state.</summary>
    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        BuffMgr.Clear();
        SkillStateData.Dispose();
    }
}
