namespace Velmora.Game;

/// <summary>Something in a scene that lets people talk at a certain step, and stands still while they do.</summary>
public sealed class DialogProxy : Component
{
    /// <summary>Those whose step has come. The page manager serves one in each frame.</summary>
    public static Queue<DialogProxy> ToDoDialogQueue { get; } = [];

    /// <summary>Below 1 nobody talks.</summary>
    public int dialogid { get; set; }
    public int delayFrame { get; set; }
    int currentFrame;
    bool paused;
    readonly List<Component> held = [];
    /// <summary>What stands still, for how many dialogues, and how it goes on after the last of them.</summary>
    static readonly Dictionary<Component, (int Dialogues, Action GoOn)> still = [];

    protected override void OnEnabled() => currentFrame = 0;

    protected override void OnFixedStep()
    {
        if (paused) return;
        if (currentFrame++ == delayFrame && !ToDoDialogQueue.Contains(this)) ToDoDialogQueue.Enqueue(this);
    }

    public void Pause() => paused = true;
    public void Resume() => paused = false;

    public void OnDialogStart()
    {
        foreach (var thing in Node.Below<Component>())
        {
            if (still.TryGetValue(thing, out var known)) still[thing] = known with { Dialogues = known.Dialogues + 1 };
            else if (Way(thing) is var (stop, goOn))
            {
                stop();
                still[thing] = (1, goOn);
            }
            else continue;
            held.Add(thing);
        }
    }

    /// <summary>None for what doesn't move by itself, or is held up by somebody else.</summary>
    static (Action Stop, Action GoOn)? Way(Component thing)
    {
        switch (thing)
        {
            case Animator animator:
                var speed = animator.Speed;
                return (() => animator.Speed = 0, () => animator.Speed = speed);
            case ScaleFrameTime time: return (time.Pause, time.Resume);
            case DelayActiveChild { paused: false } late: return (late.Pause, late.Resume);
            case DelayArrange { paused: false } late: return (late.Pause, late.Resume);
            case DialogProxy proxy: return (proxy.Pause, proxy.Resume);
            default: return null;
        }
    }

    public void OnDialogEnd()
    {
        foreach (var thing in held)
        {
            var (dialogues, goOn) = still[thing];
            if (dialogues > 1) { still[thing] = (dialogues - 1, goOn); continue; }
            still.Remove(thing);
            if (thing.IsAlive) goOn();
        }
        held.Clear();
    }
    protected override void OnDestroyed() => OnDialogEnd();
}
