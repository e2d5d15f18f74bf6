namespace Velmora.Engine;

/// <summary>Plays named clips one at a time, without a plan.</summary>
public sealed class ClipPlayer : Component
{
    readonly Dictionary<string, Line> lines = [];

    /// <summary>A clip with the player's own speed and time for it.</summary>
    public sealed class Line(Clip clip)
    {
        internal Playing? Playing;
        float time;
        public Clip Clip => clip;
        public string Name => clip.Name;
        /// <summary>Below 0 it runs backwards from its end, at 0 it stands still.</summary>
        public float Speed { get; set; } = 1;
        /// <summary>In seconds.</summary>
        public float Time { get => Playing is null ? time : (float)Playing.Time; set { time = value; if (Playing is not null) Playing.Time = value; } }
    }

    public List<Clip> Clips { get; set; } = [];
    /// <summary>The one that plays when none is named; else the first.</summary>
    public Clip? Default { get; set; }
    public bool PlaysByItself { get; set; } = true;
    public Timing Timing { get; set; }
    public Line? Current { get; private set; }
    public bool IsPlaying => Current is not null;

    /// <summary>A clip by name; null when there is none.</summary>
    public Line? this[string name] => lines.TryGetValue(name, out var line) ? line : Clips.Find(clip => clip.Name == name) is { } clip ? lines[name] = new(clip) : null;
    public IEnumerable<Line> Lines => Clips.Select(clip => this[clip.Name]!);

    public bool Play(string? name = null)
    {
        name ??= (Default ?? Clips.FirstOrDefault())?.Name;
        if (name is null || this[name] is not { } line) return false;
        line.Playing ??= new(line.Clip, Node);
        line.Time = line.Speed < 0 ? line.Clip.Length : 0;
        Current = line;
        line.Playing.Apply();
        return true;
    }

    public void Stop() => Current = null;

    /// <summary>Shows a moment without playing.</summary>
    public void Sample(string name, float seconds)
    {
        if (this[name] is not { } line) return;
        line.Playing ??= new(line.Clip, Node);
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
        if (Current == line && !line.Clip.Loops && line.Speed != 0 && (line.Speed < 0 ? playing.Time <= 0 : playing.Time >= line.Clip.Length)) Stop();
    }
}
