using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Leads a fighter's model outside of a battle: <c>RunTo</c>, <c>Attack</c>, <c>Victory</c>. Every model has one from its first state on.
/// </summary>
[Scripted]
public sealed partial class FighterController : Component
{
    const int advance = 5, ultra = 6;
    static readonly string[] triggers = ["Run", "Jump", "Victory", "Attack", "BeHit"];

    Shake? shake;

    /// <summary>Who is moved; without one it is the model itself.</summary>
    public Fighter? Fighter { get; set; }
    public Animator? Animator => field ??= Node.Get<Animator>();
    public AvatarController AvatarController => AvatarController.Of(Node);

    /// <summary>That of the state that was entered last.</summary>
    public FighterBehavior? CurrentBehavior { get; internal set; }
    public int CurrentState => CurrentBehavior?.stateID ?? 0;
    public string CurrentStateName => FighterAnimatorHash.HashToName(CurrentState);
    public bool IsDying => Is("IsDying");
    public float DyingTime { get; internal set; }

    // The way
    public Vector3 Position
    {
        get => Fighter?.Position ?? Node.Position;
        set { if (Fighter is { } fighter) fighter.SetPosition(value); else Node.Position = value; }
    }
    public Vector3 Forward => Fighter?.Forward ?? Node.Forward;
    public Vector3 Up => Fighter?.Up ?? Node.Up;
    public Vector3 Right => Fighter?.Right ?? Node.Right;
    /// <summary>Above the ground, for whoever lifts him; landing ends it.</summary>
    public float PositionHeight { get; set; }
    public Vector3 CurrentMoveTarget { get; private set; }
    public float CurrentMoveSpeed { get; private set; }
    public MovePath? CurrentMovePath { get; private set; }
    public Vector3 MovePathOffset { get; private set; }
    internal bool IsMoving, HasLookAt, SplitJumpStep;
    internal float SpeedY;

    /// <returns>False when he runs already; then he changes his way.</returns>
    public bool RunTo(Vector3 targetPosition, float speed, MovePath? movePath = null, Vector3 pathOffset = default)
    {
        (CurrentMoveTarget, CurrentMoveSpeed, CurrentMovePath, MovePathOffset) =
            (targetPosition, speed, movePath ?? CurrentMovePath, pathOffset);
        return Begin("Run");
    }
    public bool JumpTo(Vector3 targetPosition, float speed)
    {
        (CurrentMoveTarget, CurrentMoveSpeed) = (targetPosition, speed);
        return Begin("Jump");
    }
    public void Run() => Begin("Run");
    public void ResetMovePath() => CurrentMovePath = null;
    public void Victory() => Begin("Victory");

    bool Begin(string state)
    {
        if (CurrentStateName == state || Is(state)) return false;
        Animator?.Trigger(state);
        return true;
    }

    // Blows
    /// <param name="attackInt">The slot of the skill + 1. What is about to be struck gives way only to something greater.</param>
    public void Attack(int attackInt)
    {
        if (Is("Attack") && !IsGreater(attackInt)) return;
        Animator?.Set("AttackInt", attackInt);
        Animator?.Trigger("Attack");
    }
    bool IsGreater(int attackInt) => attackInt >= advance && attackInt > Animator?.Get("AttackInt");
    public void CastSkill(BaseSkill? skill) { if (skill is not null) Attack(skill.SkillTypeID + 1); }
    public bool CanTriggerAttack(int attackInt) => attackInt == ultra || (!Is("Attack") || IsGreater(attackInt)) && CurrentStateName switch
    {
        "Idle" => true,
        "BeHit1" or "BeHit2" => attackInt > advance || Animator?.Get("BeHitLevel") < (attackInt == advance ? 7 : 3),
        _ => attackInt >= advance && CurrentBehavior is FighterAttackBehavior blow && blow.AttackIdx < attackInt,
    };

    public void BeHit(int hitLevel)
    {
        Animator?.Set("BeHitLevel", hitLevel);
        Animator?.Trigger("BeHit");
        IsStiff = true;
        BeHitShake();
    }
    public void BeHitShake() => ShakeAvatar(new(0, 0, -0.15f), 0.15f, 1, bothDir: false);
    public void ShakeAvatar(Vector3 positionShake, float cycleTime, int cycleCount, bool bothDir)
    {
        shake ??= Node.Add(new Shake { autoDisable = true, Enabled = false });
        (shake.positionShake, shake.cycleTime, shake.cycleCount, shake.bothDir) = (positionShake, cycleTime, cycleCount, bothDir);
        shake.Restart();
    }

    // How he is
    public bool IsStiff { get => Is("IsStiff"); set => Animator?.Set("IsStiff", value); }
    public bool IsGround
    {
        get;
        set
        {
            if (value && !field) PositionHeight = 0;
            Tell("IsGround", field = value);
        }
    } = true;
    public bool IsAttacking { get; set => Tell("IsAttacking", field = value); }
    public bool IsRealAlive => Fighter?.IsRealAlive ?? Lives;
    [Scripted("IsAlive")] public bool Lives
    {
        get;
        set
        {
            if (!value) ResetAllTriggers();
            Tell("IsAlive", field = value);
        }
    } = true;
    /// <summary>Seconds that are left.</summary>
    public float VertigoTime { get; set => Last("IsVertigo", ref field, value); }
    public float StarkTime { get; set => Last("IsStark", ref field, value); }
    public void Vertigo(float vertigoTime) => VertigoTime = MathF.Max(VertigoTime, vertigoTime);

    void Last(string value, ref float time, float left)
    {
        if (time > 0 != left > 0) Tell(value, left > 0);
        time = left;
    }
    void Tell(string value, bool on) => Animator?.Set(value, on);
    bool Is(string value) => Animator?.Is(value) == true;

    public void ResetAllTriggers() { foreach (var trigger in triggers) Animator?.Reset(trigger); }
    public void ResetAllBooleans()
    {
        (Lives, IsGround, IsStiff, VertigoTime, StarkTime) = (true, true, false, 0, 0);
        Tell("IsRunning", false);
        Tell("IsDying", false);
    }
    /// <summary>Whatever he does is over.</summary>
    public void ForceIdle()
    {
        ResetAllTriggers();
        ResetAllBooleans();
        ResetMovePath();
        Fighter?.PassiveMove.SetVelocity(Vector3.Zero, 0);
        Animator?.Play("Idle");
    }

    protected override void OnFixedStep()
    {
        if (Fighter is { IsPaused: true } || BattleSystem.Instance?.FighterMgr?.SoloFighter is not null) return;
        if (VertigoTime > 0) VertigoTime -= Clock.Delta;
        if (StarkTime > 0) StarkTime -= Clock.Delta;
    }
}
