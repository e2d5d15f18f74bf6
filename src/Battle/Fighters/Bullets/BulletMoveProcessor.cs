/*
 * Moves one bullet by stepping a velocity. The constructor reads the move type once and turns it
 * into a start velocity, a constant acceleration and a few flags, so Update has no need to look at
 * the type again. Each Update moves the bullet, then bends the velocity for the next step, by
 * gravity for thrown bullets or towards the target for those that trace it.
 */
using System.Numerics;
using static Velmora.Tables.SecondActorMoveType;

namespace Velmora.Game;

/// <summary>Moves a bullet. All are equally fast, whatever their row says.</summary>
public sealed class BulletMoveProcessor
{
    const float bullet_move_speed = 20, bullet_throw_speed = 10, bullet_throw_gravity = 13;

    readonly Bullet bullet;
    readonly bool enabled, toward, traces;
    readonly Vector3 acceleration;
    Vector3 velocity;

    public BulletMoveProcessor(Bullet bullet)
    {
        this.bullet = bullet;
        var type = bullet.BulletData.moveType;
        var throws = type is SecondActor_Move_Throw_Toward or SecondActor_Move_Throw;
        enabled = type != SecondActor_Move_None;
        toward = type == SecondActor_Move_Trace_Target_Toward;
        traces = type is SecondActor_Move_Trace_Target_Toward or SecondActor_Move_Trace_Target;
        // For other types the acceleration stays zero, so the sum in Update leaves their velocity
        // as it is.
        if (throws) acceleration = new(0, -bullet_throw_gravity, 0);
        // It sets out along the start direction, also when it then turns to look at the target.
        velocity = throws ? GetThrowVelocity(bullet.Position, bullet.TargetPosition) : bullet_move_speed * type switch
        {
            SecondActor_Move_Target_Toward or SecondActor_Move_Trace_Target_Toward or SecondActor_Move_Trace_Target => bullet.Forward,
            SecondActor_Move_Target => BattleMath.Normalised(bullet.TargetPosition - bullet.Position),
            SecondActor_Move_Forward or SecondActor_Move_Forward_Toward => bullet.Caster.Forward,
            _ => Vector3.Zero,
        };
        if (type is SecondActor_Move_Target_Toward or SecondActor_Move_Trace_Target_Toward or SecondActor_Move_Throw_Toward
            or SecondActor_Move_Forward_Toward)
            bullet.LookAt(bullet.TargetPosition, Vector3.Zero);
    }

    public void Update(float deltaTime)
    {
        if (!enabled) return;
        bullet.SetPosition(bullet.Position + velocity * deltaTime);
        velocity += acceleration * deltaTime;
        var target = bullet.TargetPosition;
        if (toward) bullet.LookAt(target, Vector3.Zero);
        // Only the direction changes; the speed is carried over from the old velocity. Within 0.01
        // of the target the old velocity stays, as hardly any direction is left to take.
        if (traces && !BattleMath.FEqual(target, bullet.Position, 0.01f))
            velocity = BattleMath.Normalised(target - bullet.Position) * BattleMath.Length(velocity);
    }

    /// <summary>Reaches the target's height. A steep throw flies on beyond it.</summary>
    public static Vector3 GetThrowVelocity(Vector3 startPostion, Vector3 targetPosition)
    {
        var way = targetPosition - startPostion;
        var flat = BattleMath.Flat(way);
        // The flight lasts as long as the slower of the flat way and a free fall over the height,
        // and at least 0.01, so that the division by it holds. On level ground 20 away it takes 2
        // seconds and starts upwards at 2 * 6.5 = 13, which gravity brings back to height 0 after
        // those 2 seconds.
        var time = MathF.Max(MathF.Max(BattleMath.Length(flat) / bullet_throw_speed,
            MathF.Sqrt(MathF.Abs(2 * way.Y) / bullet_throw_gravity)), 0.01f);
        return BattleMath.Up * (time * (bullet_throw_gravity * 0.5f) + way.Y / time) + BattleMath.Normalised(flat) * bullet_throw_speed;
    }
}
