namespace Velmora.Game;

/// <summary>Through it scripts play a motion of a scene, hold it at its moments, and go on.</summary>
[Scripted]
public sealed class LevelAnimController : Component
{
    /// <summary>1 plays or goes on, 2 pauses, 3 lets moments pause it; back to 0 once it was done.</summary>
    public int controlFlag { get; set; }
    public int eventAction { get; set; }
    /// <summary>What the moment said at which it stands.</summary>
    public int eventValue { get; set; }

    MotionPlayer? Player => Node.Get<MotionPlayer>();

    public string ActiveAnimName { get => Player?.Current?.Name ?? ""; set { if (value != ActiveAnimName) Player?.Play(value); } }
    public float PlayingSpeed => Player?.Current?.Speed ?? 0;

    public void PlayObjectAnim(Node? go, string animName) => go.IfAlive()?.Get<MotionPlayer>()?.Play(animName);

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

    public void OnAnimEvent(int value)
    {
        if (eventAction != 1 || Player?.Current is not { } line) return;
        (line.Speed, eventValue) = (0, value);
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
