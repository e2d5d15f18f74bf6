/*
 * Takes a fighter from a blow through stiffness, falling, lying and getting up, or on to his death
 * and removal. FighterStateData enters a state, steps it through Update and reports changes of
 * timers, life and ground to it; the state answers by asking for the next one, while
 * GetTriggerNextState answers triggers from outside. State objects are kept and entered again, so
 * whatever one of them counts has to be reset in OnEnter. States in which he may still be moving
 * step Passive themselves.
 */
using static Velmora.Game.FighterStateType;

namespace Velmora.Game;

/// <summary>Struck: pushed about, and stiff for a moment.</summary>
abstract class StruckState(Fighter fighter, FighterStateData data, FighterStateType type, string animation) : FighterState(fighter,
    data, type, animation)
{
    /// <summary>
    /// Kept after OnEnter because GetTriggerNextState weighs its level against the skill number: 1
    /// to 4 break out of levels up to 2, 5 out of levels up to 6, higher ones out of any. An entry
    /// without a hit leaves the former one here.
    /// </summary>
    protected FighterStateBeHitParam Hit { get; private set; }

    public override void OnEnter(FighterStateType fromState, object? param)
    {
        if (param is FighterStateBeHitParam hit)
        {
            Hit = hit;
            // The longer stiffness wins: with 0.3 s left, a hit of 0.2 s changes nothing.
            Data.StiffTime = MathF.Max(Data.StiffTime, hit.stiffTime);
            Passive.BeHitMove(hit.hitStrength, hit.hoverTime, autoAddUpStrength: true, fixInField: true);
        }
        else Data.StiffTime = MathF.Max(Data.StiffTime, FighterStateBeHitParam.min_stiff_time);
    }

    public override void Update(float deltaTime)
    {
        Passive.Update(deltaTime);
        // Comes last, since the setter reports to the state at once and may lead to another one.
        Data.StiffTime -= deltaTime;
    }
}

/// <summary>Struck while standing.</summary>
sealed class FighterStateBeHit(Fighter fighter, FighterStateData data) : StruckState(fighter, data, BeHit, "BeHit1")
{
    protected override void Reconsider()
    {
        // Leaving the ground counts even while he is stiff; the other ways wait until StiffTime is
        // used up.
        if (!Data.IsGround) To(SBeHit);
        else if (!Data.IsStiff) To(!Data.IsAlive ? Die : Data.IsVertigo ? Vertigo : Idle);
    }

    // The better skill shakes off the harder hit.
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) => trigger switch
    {
        FighterStateTriggerType.Attack when Hit.hitLevel <= (v <= 4 ? 2 : v == 5 ? 6 : int.MaxValue) => Attack,
        FighterStateTriggerType.BeHit => BeHit,
        _ => None,
    };
}

/// <summary>Struck in the air or while down.</summary>
sealed class FighterStateSBeHit(Fighter fighter, FighterStateData data) : StruckState(fighter, data, SBeHit, "SBeHit1")
{
    /// <summary>
    /// Only a dead fighter on the ground goes straight to Die. The living, and the dead still in
    /// the air, pass through BeHitDown.
    /// </summary>
    protected override void Reconsider() { if (!Data.IsStiff) To(Data.IsAlive || !Data.IsGround ? BeHitDown : Die); }
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit ? SBeHit : None;
}

/// <summary>Falling after that.</summary>
sealed class FighterStateBeHitDown(Fighter fighter, FighterStateData data) : FighterState(fighter, data, BeHitDown, "BeHitDown")
{
    const float state_end_time = 0.5f, throwHeight = 1.5f;

    /// <summary>
    /// Seconds since entry, not since he left the ground.
    /// </summary>
    float time;

    public bool IsSoloMode => Fighter.FighterMgr.SoloFighter is not null;

    public override void OnEnter(FighterStateType fromState, object? param) => time = 0;
    public override void Update(float deltaTime)
    {
        Passive.Update(deltaTime);
        time += deltaTime;
        if (time <= state_end_time) return;
        // Checked again in each step after the first half second, so he keeps falling here until
        // he lands. A dead one of side 1 at a height of 1.6 flies off instead; at 1.4 he falls on
        // and ends in Die.
        if (Data.IsGround) To(Data.IsAlive ? Resurrection : Die);
        else if (Fighter.TeamSide == 1 && !IsSoloMode && !Fighter.IsRealAlive && Passive.PositionHeight > throwHeight) To(DieFly);
    }
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit ? SBeHit : None;
}

sealed class FighterStateDown(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Down, "Down")
{
    public override void Update(float deltaTime) => Passive.Update(deltaTime);
    protected override void Reconsider()
    {
        // Death goes first: BeHitDown brings the dead to Die, whereas DownIdle would let him lie
        // there like a living one.
        if (!Data.IsAlive) To(BeHitDown);
        else if (Data.IsGround) To(DownIdle);
    }
    /// <summary>
    /// A hit of level 1 does not disturb the fall.
    /// </summary>
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit && v >= 2 ? SBeHit : None;
}

/// <summary>Goes on by itself after a while.</summary>
abstract class TimedState(Fighter fighter, FighterStateData data, FighterStateType type, string animation, float endTime,
    FighterStateType struck) : FighterState(fighter, data, type, animation)
{
    float time;

    public override void OnEnter(FighterStateType fromState, object? param) => time = 0;
    public override void Update(float deltaTime)
    {
        time += deltaTime;
        // Strictly above, so the step of length 0 that ChangeState makes on entry can't end the
        // state.
        if (time > endTime) GoOn();
    }
    /// <summary>
    /// Only hits of level 5 and more get through; level 4 is ignored.
    /// </summary>
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit && v >= 5 ? struck : None;
}
sealed class FighterStateDownIdle(Fighter fighter, FighterStateData data) : TimedState(fighter, data, DownIdle,
    "DownIdle", 0.5f, struck: BeHit);
sealed class FighterStateResurrection(Fighter fighter, FighterStateData data) : TimedState(fighter, data, Resurrection,
    "Resurrection", 1, struck: SBeHit);

sealed class FighterStateVertigo(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Vertigo, "Vertigo")
{
    protected override void Reconsider()
    {
        // Asked first, because a dead fighter whose dizziness has run out would otherwise go to
        // Idle.
        if (!Data.IsAlive) To(Die);
        else if (!Data.IsVertigo) To(Data.IsGround ? Idle : Down);
    }
    /// <summary>
    /// VertigoTime runs on during the blow. With 2 s left and 0.5 s of stiffness, BeHit leads back
    /// here for about 1.5 s, if nothing else sets the timer.
    /// </summary>
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit ? BeHit : None;
}

/// <summary>Frozen. Only a command from outside ends it.</summary>
sealed class FighterStateStark(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Stark, "")
{
    public override void Update(float deltaTime)
    {
        Passive.Update(deltaTime);
        // FighterStateData.Update does not count StiffTime down, so it has to be done here as in
        // the struck states.
        Data.StiffTime -= deltaTime;
    }
    /// <summary>
    /// Draining StiffTime reports a change in each step; ignoring them all keeps him frozen even
    /// when he dies or lands.
    /// </summary>
    public override void OnDataChanged() { }
}

/// <summary>The body stays for a while, unless he comes back.</summary>
sealed class FighterStateDie(Fighter fighter, FighterStateData data) : FighterState(fighter, data, Die, "Die")
{
    const float state_end_time = 4;

    public override void OnEnter(FighterStateType fromState, object? param) => Data.DyingTime = 0;
    public override void Update(float deltaTime)
    {
        if (Data.IsAlive) return;
        Data.DyingTime += deltaTime;
        // The body goes after more than 4 s, but stays as long as IsRealAlive holds.
        if (Data.DyingTime > state_end_time && !Fighter.IsRealAlive) Fighter.Dispose(false);
    }
    public override void OnDataChanged() { if (Data.IsAlive) To(Resurrection); }
    /// <summary>
    /// A harder hit throws the body about again. When it comes back to Die, OnEnter starts the 4 s
    /// anew.
    /// </summary>
    public override FighterStateType GetTriggerNextState(FighterStateTriggerType trigger, int v) =>
        trigger == FighterStateTriggerType.BeHit && v >= 2 ? SBeHit : None;
}

/// <summary>Thrown off the field, dead.</summary>
sealed class FighterStateDieFly(Fighter fighter, FighterStateData data) : FighterState(fighter, data, DieFly, "SBeHit1")
{
    const float state_end_time = 2;

    float time;

    public override void OnEnter(FighterStateType fromState, object? param)
    {
        time = 0;
        // The throw must not be fixed in the field, or PassiveMove would hold him inside it.
        // Without a field he keeps the velocity he had.
        if (Passive.Field is { } field)
            Passive.BeHitMove(field.Forward * 15 + BattleMath.Up * 7.5f, 0, autoAddUpStrength: true, fixInField: false);
    }
    public override void Update(float deltaTime)
    {
        time += deltaTime;
        Passive.Update(deltaTime);
        if (time > state_end_time) Fighter.Dispose(true);
    }
    /// <summary>
    /// Neither landing nor new life leads out of here; only the time in Update ends it.
    /// </summary>
    public override void OnDataChanged() { }
}
