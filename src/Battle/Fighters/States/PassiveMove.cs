/*
 * Turns pushes into steps of a fighter's position. BeHitMove merges a blow with the present motion
 * and SetVelocity replaces it; Update then slides him on the ground, lets him hang or flies him
 * under gravity, and Apply writes the result to the fighter. Distances come from the formula for
 * constant braking, so a step's length hardly matters to them.
 */
using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

/// <summary>A motion that its fighter does not control: pushed, thrown, falling, sliding.</summary>
public sealed class PassiveMove(Fighter fighter)
{
    const float drop_gravity = 10, ground_drag = 20, freeSpeed = 20;
    /// <summary>Lifts by a tenth of a metre.</summary>
    const float leastLift = 1.414f;

    Vector3 velocity;
    /// <summary>
    /// Stays as the last BeHitMove set it; SetVelocity does not touch it.
    /// </summary>
    bool fixInField = true;

    /// <summary>Seconds that he still hangs in the air.</summary>
    public float HoverTime { get; private set; }
    public LogicBattleField? Field => fighter.CurrentBattleField;
    /// <summary>
    /// Without a field the height is 0, so he counts as standing on the ground.
    /// </summary>
    public float PositionHeight => Field is { } ground ? fighter.Position.Y - ground.FloorCenter.Y : 0;
    public bool IsGround => PositionHeight <= 0;

    public void SetVelocity(Vector3 velocity, float hoverTime) => (this.velocity, HoverTime) = (velocity, hoverTime);

    public void BeHitMove(Vector3 hitStrength, float hoverTime, bool autoAddUpStrength, bool fixInField)
    {
        var up = hitStrength.Y;
        // A blow downwards ends the hanging at once; any other keeps the longer time.
        HoverTime = up < 0 ? 0 : MathF.Max(HoverTime, hoverTime);
        if (autoAddUpStrength && !IsGround && up is >= 0 and < leastLift) up = leastLift;
        // Adds the heights, not the speeds: rising at 3 and struck with 4 gives 5, since 0.45 m
        // and 0.8 m make 1.25 m.
        if (velocity.Y > 0 && up > 0) up = MathF.Sqrt(up * up + velocity.Y * velocity.Y);
        // He falls faster already.
        else if (up < 0 && up > velocity.Y) up = velocity.Y;
        // The sideways push replaces the old one; only the vertical part is merged.
        velocity = hitStrength with { Y = up };
        this.fixInField = fixInField;
    }

    public void Update(float deltaTime)
    {
        // ChangeState steps a new state by 0. Going on would move him nowhere, and Apply would
        // then wipe out the push he has just got.
        if (deltaTime == 0) return;
        var flat = Flat(velocity);
        float speed = Length(flat), rise = velocity.Y;
        Vector3 way = Normalised(flat), move = Vector3.Zero;

        // A rising fighter skips this even at height 0, or no blow could lift him off the ground.
        if (rise <= 0 && IsGround)
        {
            Slide(way, ref speed, ref move, deltaTime);
            velocity = way * speed;
        }
        else if (rise <= 0 && HoverTime > 0) HoverTime -= deltaTime;
        else
        {
            Fly(way, ref speed, ref move, deltaTime);
            // Uses the rise from before this step: 5 over 0.1 s lifts by 0.45 and leaves 4.
            move += Up * (rise * deltaTime - drop_gravity * 0.5f * (deltaTime * deltaTime));
            velocity = way * speed + Up * (rise - drop_gravity * deltaTime);
        }
        Apply(move);
    }

    // What is faster than the free speed is slowed down the more.
    static void Slide(Vector3 way, ref float speed, ref Vector3 move, float time)
    {
        if (speed > freeSpeed)
        {
            var drag = speed - freeSpeed + ground_drag;
            // The step crosses the free speed and is split there. From 30 in 0.5 s, a drag of 30
            // takes 1/3 s down to 20, and the remaining 1/6 s brakes with 20 to about 16.7.
            if (drag * time > speed - freeSpeed)
            {
                var slowing = (speed - freeSpeed) / drag;
                move += way * Braked(speed, drag, slowing);
                (time, speed, drag) = (time - slowing, freeSpeed, ground_drag);
            }
            move += way * Braked(speed, drag, time);
            speed -= drag * time;
            return;
        }
        // Braking stops at rest instead of turning him back: a speed of 1 in a step of 0.1 s ends
        // after 0.05 s and 0.025 m.
        var ends = speed < ground_drag * time;
        move += way * Braked(speed, ground_drag, ends ? speed / ground_drag : time);
        speed = ends ? 0 : speed - ground_drag * time;
    }

    static void Fly(Vector3 way, ref float speed, ref Vector3 move, float time)
    {
        if (speed <= freeSpeed) { move += way * speed * time; return; }
        // The drag equals the excess and is taken anew each step, so steps of 0.1 s bring 30 to
        // 29, then 28.1. Only a step above 1 s can reach the free speed.
        var drag = speed - freeSpeed;
        if (drag * time > speed - freeSpeed)
        {
            move += way * Braked(speed, drag, 1);
            (time, speed, drag) = (time - 1, freeSpeed, 0);
        }
        move += way * Braked(speed, drag, time);
        speed -= drag * time;
    }

    static float Braked(float speed, float drag, float time) => speed * time - 0.5f * drag * (time * time);

    void Apply(Vector3 move)
    {
        var from = fighter.Position;
        if (Field is not { } field || !fixInField || fighter.FighterMgr.SoloFighter is not null)
        {
            fighter.SetPosition(from + move);
            return;
        }
        var to = field.FixMove(from, from + move);
        var floor = field.FloorCenter.Y;
        // Sets him exactly on the floor, because IsGround needs a height of 0 or less and a hair
        // above it would keep him flying.
        if (move.Y < 0 && to.Y < floor + 0.001f) to.Y = floor;
        fighter.SetPosition(to);
        // Whoever got nowhere, held at the edge for example, loses the rest of his push.
        if (BattleMath.FEqual(fighter.Position, from, 0.00001f)) velocity = Vector3.Zero;
    }

    public void AutoForceGround(float heightThreshold)
    {
        if (Field is { } field && PositionHeight <= heightThreshold) fighter.SetPosition(field.ProjectGround(fighter.Position));
    }
}
