using System.Collections;

namespace Velmora.Game;

public enum CustomEventType { ChangeTargetAnimatorState, SetFollowCamera, PlaySceneAnimation, ShowSceneObject }

/// <summary>What a moment of a motion brings about elsewhere.</summary>
public sealed record CustomEventsInfo
{
    public CustomEventType evType { get; init; }
    public Node[] objs { get; init; } = [];
    public string[] strParams { get; init; } = [];
    public int[] intParams { get; init; } = [];
    public float[] floatParams { get; init; } = [];
}

/// <summary>Lets moments of one motion start states of other things.</summary>
public sealed partial class AnimationEventHelper : Component
{
    public CustomEventsInfo[] customEvents { get; set; } = [];

    public void ChangeTargetAnimatorState(IEnumerable<Node> objects, string stateName)
    {
        foreach (var animator in objects.Where(node => node.IsAlive).SelectMany(node => node.Below<Animator>()).ToArray())
            animator.Play(stateName);
    }
}

/// <summary>Through it scripts play a motion of a scene, hold it at its moments, and go on.</summary>
[Scripted]
public sealed partial class LevelAnimController : Component
{
    /// <summary>1 plays or goes on, 2 pauses, 3 lets moments pause it; back to 0 once it was done.</summary>
    public int controlFlag { get; set; }
    public int eventAction { get; set; }

    MotionPlayer? Player => Node.Get<MotionPlayer>();

    public string ActiveAnimName { get => Player?.Current?.Name ?? ""; set { if (value != ActiveAnimName) Player?.Play(value); } }

    protected override void OnFixedStep()
    {
        switch (controlFlag)
        {
            case 1 when Player is { IsPlaying: true } player: foreach (var line in player.Lines) line.Speed = 1; break;
            case 1: Player?.Play(); break;
            case 2: Player?.Current?.Speed = 0; break;
            case 3: eventAction = 1; break;
            default: return;
        }
        controlFlag = 0;
    }
}

/// <summary>Sets a trigger one frame after it was switched on, when the animator has begun.</summary>
public sealed class LateSetAnimatorTrigger : Component
{
    bool hasSet;
    public string TriggerName { get; set { field = value; hasSet = false; } } = "";

    protected override void OnEnabled() => hasSet = false;
    protected override void OnFrame()
    {
        if (hasSet) return;
        hasSet = true;
        if (TriggerName.Length > 0) Node.Get<Animator>()?.Trigger(TriggerName);
    }
}

/// <summary>Gives everything below it one pace.</summary>
public sealed class ChildrenAnimatorSpeed : Component
{
    public float speed { get; set; } = 1;
    protected override void OnEnabled() { foreach (var animator in Node.Below<Animator>()) animator.Speed = speed; }
}

/// <summary>Plays a motion again whenever it is shown again.</summary>
public sealed class AutoReplaySkeletonAnimation : Component
{
    bool shown;
    protected override void OnEnabled()
    {
        if (shown && Node.Get<MotionPlayer>() is { } player) player.Play(player.Current?.Name);
        shown = true;
    }
}

/// <summary>Somebody on show, who moves now and then.</summary>
public sealed class ModelView : Component
{
    const string idle = "SIdle";
    public Animator? modelAnimator { get; set; }

    protected override void OnStart() => Run(Idle());

    IEnumerator Idle()
    {
        while (true)
        {
            modelAnimator.IfAlive()?.Trigger(idle);
            yield return Wait.Seconds(RandUtils.Rand(5, 10));
        }
    }
}

/// <summary>Draws its camera by hand, once a frame and after everything has moved.</summary>
public sealed class ModelViewController : Component
{
    public Camera? viewCamera { get; set; }

    protected override void OnStart()
    {
        if (viewCamera.IfAlive() is not { } eye) return;
        (eye.Enabled, eye.Aspect) = (false, 1);
    }
    protected override void OnLate() => viewCamera.IfAlive()?.Render();
}

public sealed class AnimatorFrameSet : Component;
