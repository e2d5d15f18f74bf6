namespace Velmora.Game;

/// <summary>Something in a scene that lets people talk at a certain step, and stands still while they do.</summary>
public sealed class DialogProxy : Component
{
    /// <summary>Those whose step has come. The page manager serves one in each frame.</summary>
    public static Queue<DialogProxy> ToDoDialogQueue { get; } = [];
    /// <summary>Kept for the hosts of battles.</summary>
    public static bool soloMode { get; set; }

    /// <summary>Below 1 nobody talks.</summary>
    public int dialogid { get; set; }
    public int delayFrame { get; set; }
    int currentFrame;
    bool paused;
    // What stood still for this dialogue goes on after it, and nothing else.
    readonly List<Action> goOn = [];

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
        foreach (var animator in Node.Below<Animator>())
        {
            var speed = animator.Speed;
            animator.Speed = 0;
            goOn.Add(() => { if (animator.IsAlive) animator.Speed = speed; });
        }
        foreach (var time in Node.Below<ScaleFrameTime>())
        {
            time.Pause();
            goOn.Add(time.Resume);
        }
        foreach (var timed in Node.Below<DelayActiveChild>().Where(timed => !timed.paused))
        {
            timed.Pause();
            goOn.Add(timed.Resume);
        }
        foreach (var timed in Node.Below<DelayArrange>().Where(timed => !timed.paused))
        {
            timed.Pause();
            goOn.Add(timed.Resume);
        }
        foreach (var proxy in Node.Below<DialogProxy>())
        {
            proxy.Pause();
            goOn.Add(proxy.Resume);
        }
    }

    public void OnDialogEnd()
    {
        foreach (var thing in goOn) thing();
        goOn.Clear();
    }
}
