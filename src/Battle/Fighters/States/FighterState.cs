using System.Numerics;
using static Velmora.Game.FighterStateType;

namespace Velmora.Game;

/// <summary>The hit that throws somebody out of what he does.</summary>
public readonly record struct FighterStateBeHitParam(int hitLevel, Vector3 hitStrength, float stiffTime, float hoverTime)
{
    public const float min_stiff_time = 0.2f;
}

/// <summary>Where to run: first along the paths, beside them by the offset.</summary>
public readonly record struct FighterStateRunParam(Vector3 runTarget, Queue<MovePath>? runPaths, Vector3 pathOffset);

/// <summary>
/// What a fighter is doing. He has one object for each state and comes back to it,
/// so what an entry doesn't set is still there from the last time.
/// </summary>
public abstract class FighterState(Fighter fighter, FighterStateData data, FighterStateType type, string animation)
{
    protected Fighter Fighter => fighter;
    protected FighterStateData Data => data;
    protected PassiveMove Passive => fighter.PassiveMove;

    public FighterStateType State => type;
    /// <summary>May be entered again while it holds.</summary>
    public bool Reentrant => type is Attack or BeHit or SBeHit;
    /// <summary>The state of the model's animator; empty for none.</summary>
    public virtual string Animation => animation;

    public virtual void OnEnter(FighterStateType fromState, object? param) { }
    public virtual void OnLeave() { }
    public virtual void Update(float deltaTime) { }

    /// <summary>Life, ground or a timer has changed.</summary>
    public virtual void OnDataChanged() { if (data.IsStark) To(Stark); else Reconsider(); }
    protected virtual void Reconsider() { }
    /// <summary>Where a trigger leads. <see cref="None"/> refuses it.</summary>
    public virtual FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) => None;

    protected void To(FighterStateType next) => data.ChangeState(next);
    protected void GoOn() => data.ChangeState(data.GetIdleNext());

    public static FighterState Create(Fighter fighter, FighterStateData data, FighterStateType type) => type switch
    {
        Idle => new FighterStateIdle(fighter, data),
        Attack => new FighterStateAttack(fighter, data),
        BeHit => new FighterStateBeHit(fighter, data),
        SBeHit => new FighterStateSBeHit(fighter, data),
        Die => new FighterStateDie(fighter, data),
        Down => new FighterStateDown(fighter, data),
        DownIdle => new FighterStateDownIdle(fighter, data),
        BeHitDown => new FighterStateBeHitDown(fighter, data),
        Resurrection => new FighterStateResurrection(fighter, data),
        Vertigo => new FighterStateVertigo(fighter, data),
        Stark => new FighterStateStark(fighter, data),
        Run => new FighterStateRun(fighter, data),
        Jump => new FighterStateJump(fighter, data),
        Victory => new FighterStateVictory(fighter, data),
        DieFly => new FighterStateDieFly(fighter, data),
        _ => throw new ArgumentOutOfRangeException(nameof(type)),
    };
}

sealed class FighterStateIdle(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Idle, "Idle")
{
    protected override void Reconsider()
    {
        if (!Data.IsAlive) To(Data.IsGround ? Die : BeHitDown);
        else if (Data.IsVertigo) To(Data.IsGround ? Vertigo : BeHitDown);
        else if (!Data.IsGround) To(Down);
    }

    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) => trigger switch
    {
        FighterStateTriggerType.Attack => Attack,
        FighterStateTriggerType.BeHit => v >= 2 ? BeHit : None,
        FighterStateTriggerType.Run => Run,
        FighterStateTriggerType.Jump => Jump,
        FighterStateTriggerType.Victory => Victory,
        _ => None,
    };
}

sealed class FighterStateAttack(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Attack, "")
{
    const int advance = 5, ultra = 6;
    static readonly string[] animations = ["", "Attack1", "Attack2", "Attack3", "Attack4", "Attack5", "Attack6"];

    /// <summary>The skill's slot + 1.</summary>
    int attack;

    public BaseSkill? Skill { get; private set; }
    public override string Animation => animations.ElementAtOrDefault(attack) ?? "";

    public override void OnEnter(FighterStateType fromState, object? param)
    {
        attack = (int)param!;
        if (attack >= 1 && attack <= Fighter.Skills.Length) Skill = Fighter.Skills[attack - 1];
        if (Skill is not null) Data.SkillStateData.OnEnter(Skill);
    }
    public override void Update(float deltaTime) { if (Skill is null || Data.SkillStateData.IsNormalEnd) GoOn(); }
    public override void OnLeave()
    {
        if (Skill is null) return;
        Data.SkillStateData.OnLeave();
        Skill = null;
    }

    // Nothing breaks an ultimate skill.
    public override void OnDataChanged() { if (attack != ultra) base.OnDataChanged(); }
    protected override void Reconsider()
    {
        if (!Data.IsAlive) To(Data.IsGround ? Die : BeHitDown);
        else if (Data.IsVertigo) To(Data.IsGround ? Vertigo : BeHitDown);
    }

    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) => trigger switch
    {
        FighterStateTriggerType.Attack when v >= advance && v > attack => Attack,
        FighterStateTriggerType.BeHit when v >= BreakingHit => Data.IsGround ? BeHit : SBeHit,
        _ => None,
    };

    /// <summary>The level of hit that breaks the skill off.</summary>
    int BreakingHit => attack switch
    {
        < advance => 2,
        advance => Data.IsGround ? 7 : 6,
        _ => int.MaxValue,
    };
}

sealed class FighterStateRun(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Run, "Run")
{
    const float run_speed = 6;

    FighterStateRunParam param;
    bool hasTurned;
    MovePath? path;

    public override void OnEnter(FighterStateType fromState, object? param)
    {
        this.param = (FighterStateRunParam)param!;
        hasTurned = false;
        NextPath();
    }

    bool NextPath()
    {
        if (param.runPaths is not { Count: > 0 } paths) return false;
        path = paths.Dequeue();
        path.StartMoveTarget(Fighter, run_speed, hasStartMove: true, lookAtForward: true, param.pathOffset);
        return true;
    }

    public override void Update(float deltaTime)
    {
        if (path is not null && path.IsTargetMove(Fighter) || NextPath()) return;
        if (!hasTurned) Fighter.LookAt(param.runTarget, Vector3.Zero);
        hasTurned = true;
        Fighter.SetPosition(BattleMath.MoveTowards(Fighter.Position, param.runTarget, run_speed * deltaTime));
        if (!BattleMath.FEqual(Fighter.Position, param.runTarget, 0.00001f)) return;
        Fighter.SetPosition(param.runTarget);
        GoOn();
    }

    protected override void Reconsider()
    {
        if (!Data.IsAlive) To(Die);
        else if (Data.IsVertigo) To(Vertigo);
    }
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit && v >= 5 ? BeHit : None;
}

sealed class FighterStateJump(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Jump, "Jump")
{
    const float jump_speed_x = 10, jump_gravity = 10;

    Vector3 target;
    float predictTime, time, speedY;

    public override void OnEnter(FighterStateType fromState, object? param)
    {
        (target, time) = ((Vector3)param!, 0);
        var way = target - Fighter.Position;
        predictTime = MathF.Max(BattleMath.Length(BattleMath.Flat(way)) / jump_speed_x, MathF.Sqrt(MathF.Abs(2 * way.Y) / jump_gravity));
        if (predictTime > 0.01f) speedY = predictTime * (jump_gravity * 0.5f) + way.Y / predictTime;
    }

    public override void Update(float deltaTime)
    {
        time += deltaTime;
        if ((int)(time * 10000) >= (int)(predictTime * 10000))
        {
            Fighter.SetPosition(target);
            GoOn();
            return;
        }
        var from = Fighter.Position;
        Fighter.SetPosition(BattleMath.MoveTowards(from, target with { Y = from.Y },
            jump_speed_x * deltaTime) with { Y = from.Y + speedY * deltaTime });
        speedY -= jump_gravity * deltaTime;
    }

    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit && v >= 5 ? SBeHit : None;
}

sealed class FighterStateVictory(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Victory, "Victory")
{
    public override void OnDataChanged() { }
}
