using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// What a fighter's model does besides its motion while a state lasts: above all, the face that he makes. All models share it; what is
/// particular to one is kept by its <see cref="FighterController"/>.
/// </summary>
public class FighterBehavior(string state, AvatarFaceLook? look = null) : StateBehaviour
{
    public string State => state;
    public int stateID { get; } = Controller.Hash(state);

    public sealed override void Entered(Animator animator, StateInfo now)
    {
        animator.Speed = 1;
        var controller = animator.Node.Need<FighterController>();
        controller.CurrentBehavior = this;
        animator.Set("NormalizeTime", now.Time);
        if (look is { } face) AvatarController.Of(animator.Node).SetFaceLook(face);
        Enter(controller, animator, now);
    }
    public sealed override void Updated(Animator animator, StateInfo now)
    {
        if (animator.Node.Get<FighterController>() is not { } controller || controller.CurrentState != now.Hash) return;
        animator.Set("NormalizeTime", now.Time);
        Update(controller, animator, now,
            animator.Timing == Timing.Real ? World.Current.Clock.RealDelta : World.Current.Clock.Delta);
    }
    public sealed override void Left(Animator animator, StateInfo before)
    {
        if (animator.Node.Get<FighterController>() is { } controller) Leave(controller, animator);
    }

    protected virtual void Enter(FighterController controller, Animator animator, StateInfo now) { }
    protected virtual void Update(FighterController controller, Animator animator, StateInfo now, float deltaTime) { }
    protected virtual void Leave(FighterController controller, Animator animator) { }
}

/// <summary>Only the greatest blow is struck in rage.</summary>
public sealed class FighterAttackBehavior(SkillType attackIdx)
    : FighterBehavior($"Attack{(int)attackIdx + 1}",
        attackIdx == SkillType.Ultra ? AvatarFaceLook.FaceLook_Rage : AvatarFaceLook.FaceLook_FightIdle)
{
    public int AttackIdx => (int)attackIdx;
}

/// <summary>Counts down how long a hit still holds him.</summary>
public sealed class BeHurtBehavior() : FighterBehavior("BeHit1", AvatarFaceLook.FaceLook_Hurt)
{
    protected override void Update(FighterController controller, Animator animator, StateInfo now, float deltaTime) =>
        animator.Set("StiffTime", MathF.Max(0, animator.Get("StiffTime") - deltaTime));
}

public sealed class FighterDieBehavior() : FighterBehavior("Die", AvatarFaceLook.FaceLook_Hurt)
{
    const float almostOver = 0.85f;

    protected override void Enter(FighterController controller, Animator animator, StateInfo now)
    {
        animator.Set("IsDying", true);
        controller.DyingTime = 0;
    }
    protected override void Update(FighterController controller, Animator animator, StateInfo now, float deltaTime)
    {
        if (now.Time > almostOver) animator.Set("IsDying", false);
        controller.DyingTime += deltaTime;
    }
    protected override void Leave(FighterController controller, Animator animator)
    {
        animator.Set("IsDying", false);
        controller.DyingTime = 0;
    }
}

/// <summary>Runs to where the controller was told. In battles the fighter moves himself, and this does nothing.</summary>
public sealed class FighterRunBehavior() : FighterBehavior("Run")
{
    protected override void Enter(FighterController controller, Animator animator, StateInfo now)
    {
        animator.Set("IsRunning", true);
        (controller.IsMoving, controller.HasLookAt) = (controller.CurrentMoveSpeed > 0, false);
        if (controller is { IsMoving: true, Fighter: { } fighter, CurrentMovePath: { } path })
            path.StartMoveTarget(fighter, controller.CurrentMoveSpeed, hasStartMove: true, lookAtForward: true, controller.MovePathOffset);
    }
    protected override void Update(FighterController controller, Animator animator, StateInfo now, float deltaTime)
    {
        if (!controller.IsMoving) return;
        if (controller is { Fighter: { } runner, CurrentMovePath: { } path } && path.IsTargetMove(runner)) return;
        controller.ResetMovePath();
        var target = controller.CurrentMoveTarget;
        controller.Position = BattleMath.MoveTowards(controller.Position, target, deltaTime * controller.CurrentMoveSpeed);
        if (QivHelper.FEqual(controller.Position, target, 0.01f))
        {
            (controller.Position, controller.IsMoving) = (target, false);
            animator.Set("IsRunning", false);
        }
        else if (!controller.HasLookAt)
        {
            controller.Fighter?.LookAt(target, Vector3.Zero);
            controller.HasLookAt = true;
        }
    }
    protected override void Leave(FighterController controller, Animator animator) => animator.Set("IsRunning", false);
}

/// <summary>Throws him to where the controller was told; his motion waits for him in the air.</summary>
public sealed class FighterJumpBehavior() : FighterBehavior("Jump")
{
    const float jumpGravity = 10, jumpStartTime = 0.3f, jumpEndTime = 0.5f, near = 0.1f;

    protected override void Enter(FighterController controller, Animator animator, StateInfo now)
    {
        // Whoever ran on from his last landing has passed over it.
        animator.Reset("Landed");
        var speed = controller.CurrentMoveSpeed;
        controller.IsMoving = speed > 0;
        if (!controller.IsMoving) return;
        var way = controller.CurrentMoveTarget - controller.Position;
        var time = MathF.Max(BattleMath.Length(BattleMath.Flat(way)) / speed, MathF.Sqrt(MathF.Abs(2 * way.Y) / jumpGravity));
        if (time < 0.001f) { Land(controller, animator); return; }
        // On a short way the whole motion is seen, only faster.
        controller.SplitJumpStep = time >= 0.25f || now.Length <= 0;
        if (!controller.SplitJumpStep) animator.Speed = now.Length / (time + 0.1f);
        controller.SpeedY = jumpGravity / 2 * time + way.Y / time;
    }

    protected override void Update(FighterController controller, Animator animator, StateInfo now, float deltaTime)
    {
        if (!controller.IsMoving || controller.SplitJumpStep && now.Time <= jumpStartTime) return;
        var (from, target, speed) = (controller.Position, controller.CurrentMoveTarget, controller.SpeedY);
        var next = BattleMath.MoveTowards(from, target with { Y = from.Y }, deltaTime * controller.CurrentMoveSpeed);
        var height = speed >= 0 ? from.Y + deltaTime * speed
            : from.Y + Math.Clamp(target.Y - from.Y, deltaTime * speed, -deltaTime * speed);
        controller.SpeedY -= jumpGravity * deltaTime;
        controller.Position = next with { Y = height };
        if (QivHelper.FEqual(controller.Position, target, near)) Land(controller, animator);
        else if (controller.SplitJumpStep && now.Time > jumpEndTime) animator.Speed = 0.01f;
    }

    static void Land(FighterController controller, Animator animator)
    {
        (controller.Position, controller.IsMoving, animator.Speed) = (controller.CurrentMoveTarget, false, 1);
        animator.Trigger("Landed");
    }
}
