namespace Velmora.Engine;

/// <summary>
/// A flat figure made of pictures, which plays one named motion at a time. Its parts are the graphics below it.
/// A motion that nobody has made passes a second without moving, so that whoever waits for its end goes on.
/// </summary>
[Scripted]
public sealed class Puppet : Component
{
    Playing? playing;
    int passes;

    public Controller? Controller { get; set; }
    /// <summary>The motion it plays; setting it begins anew.</summary>
    public string Motion { get; set { if (value.Length > 0) { field = value; Restart(); } } } = "";
    public bool Loops { get; set; } = true;
    public float Speed { get; set; } = 1;

    /// <summary>Raised at the end of every pass with the number of passes so far.</summary>
    public Signal<int> Completed { get; } = new();

    /// <summary>Seconds since the start, and the length of a pass.</summary>
    public float Time => (float)(playing?.Time ?? 0);
    public float Length => playing?.Motion.Length ?? 0;
    public bool IsPlaying => playing is not null && (Loops || Time < Length);

    public void Play(string name, bool loops) => (Loops, Motion) = (loops, name);

    void Restart()
    {
        if (!Running) return;
        (passes, playing) = (0, new(Controller?.Motion(Motion) ?? new Motion(Motion, 1), Node) { Loops = Loops });
        playing.Apply();
    }

    /// <summary>Where it lies among pages and effects.</summary>
    public int Order
    {
        get => Node.Get<Surface>()?.SortOrder ?? 0;
        set { var surface = Node.Need<Surface>(); (surface.Override, surface.SortOrder) = (true, value); }
    }

    protected override void OnEnabled() { if (Motion.Length > 0) Restart(); }

    protected override void OnAnimate()
    {
        if (playing is not { Motion: var motion } now || !Loops && passes > 0) return;
        now.Advance(Clock.Delta * Speed);
        now.Apply();
        while (playing == now && motion.Length > 0 && now.Time >= (passes + 1) * (double)motion.Length)
        {
            passes++;
            Completed.Raise(passes);
            if (!Loops) break;
        }
    }
}
