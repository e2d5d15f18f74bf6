namespace Velmora.Engine;

/// <summary>Plays named motions one at a time, without a plan.</summary>
[Scripted]
public sealed class MotionPlayer : Component
{
    readonly Dictionary<string, Line> lines = [];

    /// <summary>A motion with the player's own speed and time for it.</summary>
    public sealed class Line(Motion motion)
    {
        internal Playing? Playing;
        float time;
        public Motion Motion => motion;
        public string Name => motion.Name;
        /// <summary>Below 0 it runs backwards from its end, at 0 it stands still.</summary>
        public float Speed { get; set; } = 1;
        /// <summary>In seconds.</summary>
        public float Time
        {
            get => Playing is null ? time : (float)Playing.Time;
            set { time = value; if (Playing is not null) Playing.Time = value; }
        }
    }

    public List<Motion> Motions { get; set; } = [];
    /// <summary>The one that plays when none is named; else the first.</summary>
    public Motion? Default { get; set; }
    public bool PlaysByItself { get; set; } = true;
    public Timing Timing { get; set; }
    public Line? Current { get; private set; }
    public bool IsPlaying => Current is not null;

    /// <summary>A motion by name; null when there is none.</summary>
    public Line? this[string name] => lines.TryGetValue(name, out var line) ? line
        : Motions.Find(motion => motion.Name == name) is { } motion ? lines[name] = new(motion) : null;
    public IEnumerable<Line> Lines => Motions.Select(motion => this[motion.Name]!);

    public bool Play(string? name = null)
    {
        name ??= (Default ?? Motions.FirstOrDefault())?.Name;
        if (name is null || this[name] is not { } line) return false;
        line.Playing ??= new(line.Motion, Node);
        line.Time = line.Speed < 0 ? line.Motion.Length : 0;
        Current = line;
        line.Playing.Apply();
        return true;
    }

    public void Stop() => Current = null;

    /// <summary>Shows a moment without playing.</summary>
    public void Sample(string name, float seconds)
    {
        if (this[name] is not { } line) return;
        line.Playing ??= new(line.Motion, Node);
        line.Time = seconds;
        line.Playing.Apply();
    }

    protected override void OnEnabled() { if (PlaysByItself) Play(); }
    protected override void OnDisabled() => Stop();
    protected override void OnFixedStep() { if (Timing == Timing.Fixed) Step(Clock.Delta); }
    protected override void OnAnimate() { if (Timing != Timing.Fixed) Step(Timing == Timing.Real ? Clock.RealDelta : Clock.Delta); }

    void Step(float seconds)
    {
        if (Current is not { Playing: { } playing } line) return;
        playing.Advance(seconds * line.Speed);
        playing.Apply();
        if (Current == line && !line.Motion.Loops && line.Speed != 0
            && (line.Speed < 0 ? playing.Time <= 0 : playing.Time >= line.Motion.Length)) Stop();
    }
}
