namespace Velmora.Engine;

/// <summary>Which time something follows: that of the game, its fixed steps, or the real one that no pause stops.</summary>
public enum Timing { Scaled, Fixed, Real }

/// <summary>
/// Moves everything below its node by the states of a <see cref="Engine.Controller"/>. Switched on, it
/// starts over; values and triggers stay. Unknown states, values and triggers are ignored.
/// </summary>
[Scripted]
public sealed class Animator : Component
{
    readonly Dictionary<int, float> values = [];
    readonly Dictionary<State, Playing> bound = [];
    State? state, next;
    Playing? playing, fading;
    float fade, fadeLength;

    /// <summary>A new one starts at its first state.</summary>
    public Controller? Controller { get; set { if (field != value) { field = value; Restart(); } } }
    public float Speed { get; set; } = 1;
    public Timing Timing { get; set; }
    /// <summary>It stands still, as while nobody sees it. What it is told meanwhile it does afterwards.</summary>
    public bool Rests { get; set; }

    protected override void OnEnabled() => Restart();

    void Restart()
    {
        (state, next, playing, fading) = (null, null, null, null);
        bound.Clear();
        if (Running && Controller is { States: [var first, ..] }) Enter(first, 0);
    }

    /// <summary>Changes to a state at once and from its start, or from a part of its length.</summary>
    public void Play(string name, float from = 0)
    {
        if (Controller is not null && !Has(name)) Journal.WarnOnce($"{Node.Name} has no state \"{name}\"");
        Play(Controller.Hash(name), from);
    }

    /// <summary>By the hash of its name; 0 is the present state.</summary>
    public void Play(int hash, float from = 0)
    {
        if (Find(hash) is { } wanted) Enter(wanted, from);
    }

    /// <summary>Turns into a state over some seconds.</summary>
    public void Fade(string name, float seconds)
    {
        if (Find(Controller.Hash(name)) is { } wanted) Go(wanted, seconds);
    }

    State? Find(int hash)
    {
        if (hash == 0) return state;
        foreach (var known in Controller?.States ?? []) if (known.Hash == hash) return known;
        return null;
    }

    public bool Has(string name) => Find(Controller.Hash(name)) is not null;

    /// <summary>The state it is in. During a fade that is still the old one; see <see cref="Next"/>.</summary>
    public StateInfo Current => Info(state, playing);
    public StateInfo Next => Info(next, fading);
    public bool IsFading => next is not null;

    static StateInfo Info(State? state, Playing? playing)
    {
        if (state is null) return default;
        var length = state.Motion is { } motion && state.Speed != 0 ? motion.Length / MathF.Abs(state.Speed) : 0;
        return new(state.Hash, playing is { Motion.Length: > 0 } ? (float)(playing.Time / playing.Motion.Length) : 1, length,
            state.Motion?.Loops ?? false);
    }

    public void Set(string value, float to) => values[Controller.Hash(value)] = to;
    public void Set(string value, bool to) => Set(value, to ? 1f : 0);
    public float Get(string value) => values.TryGetValue(Controller.Hash(value), out var own) ? own
        : Controller?.Values.GetValueOrDefault(value) ?? 0;
    public bool Is(string value) => Get(value) > 0.5f;
    /// <summary>Sets a switch that stays on until a passage uses it.</summary>
    public void Trigger(string name) => Set(name, true);
    public void Reset(string trigger) => Set(trigger, false);

    void Enter(State wanted, float from)
    {
        var (old, was) = (state, Current);
        (state, next, fading) = (wanted, null, null);
        playing = Begin(wanted, from);
        if (old is not null) foreach (var behaviour in old.Behaviours) behaviour.Left(this, was);
        foreach (var behaviour in wanted.Behaviours) behaviour.Entered(this, Current);
        // The first picture must not show the pose of before.
        if (Running) playing?.Apply();
    }

    void Go(State wanted, float seconds)
    {
        if (seconds <= 0 || playing is null) { Enter(wanted, 0); return; }
        (next, fading, fade, fadeLength) = (wanted, Begin(wanted, 0, apart: true), 0, seconds);
    }

    // A state that is entered again reuses what was tied to the nodes, unless it fades into itself.
    Playing? Begin(State wanted, float from, bool apart = false)
    {
        if (wanted.Motion is not { } motion) return null;
        if (!bound.TryGetValue(wanted, out var known) || apart && known == playing) bound[wanted] = known = new(motion, Node);
        known.Time = from * motion.Length;
        return known;
    }

    protected override void OnFixedStep() { if (Timing == Timing.Fixed) Step(Clock.Delta); }
    protected override void OnAnimate()
    {
        if (Timing != Timing.Fixed) Step(Timing == Timing.Real ? Clock.RealDelta : Clock.Delta);
    }

    void Step(float seconds)
    {
        if (state is null || Rests) return;
        seconds *= Speed;
        var (was, before) = (state, playing);
        playing?.Advance(seconds * state.Speed);
        // What a motion calls may have changed the state.
        if (state != was || playing != before) return;
        if (fading is not null || next is not null)
        {
            fading?.Advance(seconds * next!.Speed);
            fade += MathF.Abs(seconds);
        }
        playing?.Apply();
        if (next is not null)
        {
            fading?.Apply(Math.Clamp(fade / fadeLength, 0, 1));
            if (fade >= fadeLength) Arrive();
        }
        else Choose();
        if (state is { Behaviours.Count: > 0 }) foreach (var behaviour in state.Behaviours) behaviour.Updated(this, Current);
    }

    void Arrive()
    {
        var (old, was) = (state!, Current);
        (state, playing, next, fading) = (next, fading, null, null);
        foreach (var behaviour in old.Behaviours) behaviour.Left(this, was);
        foreach (var behaviour in state!.Behaviours) behaviour.Entered(this, Current);
    }

    void Choose()
    {
        foreach (var passage in Controller!.Passages)
        {
            if (passage.From is not null && passage.From != state!.Name || passage.After > 0 && Current.Time < passage.After
                || !Array.TrueForAll(passage.When, condition => condition.Holds(Get(condition.Value)))) continue;
            var uses = Array.Exists(passage.When, condition => Controller.Triggers.Contains(condition.Value));
            // A passage from anywhere does not start its own goal again, unless somebody asked for it.
            if (passage.From is null && passage.To == state!.Name && !uses
                || Find(Controller.Hash(passage.To)) is not { } wanted) continue;
            foreach (var condition in passage.When) if (Controller.Triggers.Contains(condition.Value)) Reset(condition.Value);
            Go(wanted, passage.Fade);
            return;
        }
    }
}
