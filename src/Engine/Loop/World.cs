using System.Collections;
using System.Collections.Concurrent;

namespace Velmora.Engine;

/// <summary>The parts of one frame, in their order.</summary>
public enum Phase { FixedStep, Input, Frame, Animate, Late, Layout, Draw }

/// <summary>
/// Everything that lives, stepped by hand: one call of <see cref="Step"/> is one frame.
/// Clock, random source, stored settings, files and network belong to it, so a test brings its own.
/// </summary>
public sealed partial class World : IDisposable
{
    static World? current;
    static int mainThread;

    readonly HookList[] hooks = [.. Enum.GetValues<Phase>().Select(_ => new HookList())];
    readonly List<(Phase Phase, Action Call)> extra = [];
    readonly List<Component> starting = [];
    readonly List<Routine> routines = [];
    readonly ConcurrentQueue<Action> posted = new();

    public World(Platform? platform = null)
    {
        Platform = platform ?? new();
        current = this;
        mainThread = Environment.CurrentManagedThreadId;
        Scenes = new();
    }

    /// <summary>The world that steps now. There is one at a time.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No world has been made yet");
    public static bool Exists => current is not null;
    public static bool OnMainThread => mainThread == Environment.CurrentManagedThreadId;

    public Clock Clock { get; } = new();
    public Platform Platform { get; }
    public Scenes Scenes { get; }
    /// <summary>
    /// While this is held, frames follow each other at once and none is drawn: for work that is spread over many of them.
    /// </summary>
    public Shared Rush { get; } = new("rush", _ => { });

    /// <summary>Rushes until something has come, but never so long that anybody misses a picture.</summary>
    public void RushUntil(Func<bool> come)
    {
        const double unseen = 0.25;
        var (rush, end) = (Rush.Hold(), Clock.Real + unseen);
        IDisposable? looking = null;
        // So late that whatever has come in this frame is drawn in it.
        looking = On(Phase.Late, () =>
        {
            if (Clock.Real < end && !come()) return;
            rush.Dispose();
            looking!.Dispose();
        });
    }

    /// <summary>One frame of the given real length.</summary>
    public void Step(double seconds)
    {
        Journal.Deliver();
        for (var count = posted.Count; count > 0 && posted.TryDequeue(out var call); count--) Guard(call, "A posted call");
        Clock.Advance(seconds);
        Input.Advance();
        while (Clock.NextFixedStep())
        {
            Run(Phase.FixedStep);
            Advance(Wait.Moment.FixedStep);
        }
        Run(Phase.Input);
        Run(Phase.Frame);
        Advance(Wait.Moment.Frame);
        Run(Phase.Animate);
        Run(Phase.Late);
        Run(Phase.Layout);
        Run(Phase.Draw);
        Advance(Wait.Moment.EndOfFrame);
        Bury();
        Scenes.Change();
    }

    /// <summary>Adds a call to a phase, after the components of that phase. Dispose the result to end it.</summary>
    public IDisposable On(Phase phase, Action call)
    {
        var entry = (phase, call);
        extra.Add(entry);
        return new Ending(() => extra.Remove(entry));
    }
    sealed class Ending(Action end) : IDisposable { public void Dispose() => end(); }

    /// <summary>Hands a call from any thread to the start of the next step.</summary>
    public void Post(Action call) => posted.Enqueue(call);

    /// <summary>Starts a routine that belongs to the world rather than to a component.</summary>
    public Routine Run(IEnumerator steps) => Run(null, steps);

    internal Routine Run(Component? host, IEnumerator steps)
    {
        var routine = new Routine(this, host, steps);
        // Listed before its first step, which may switch off or end its own host.
        routines.Add(routine);
        if (host is { IsAlive: false }) routine.Stop(); else routine.Step();
        return routine;
    }

    internal void StopRoutines(Component host)
    {
        for (var i = routines.Count - 1; i >= 0; i--)
            if (i < routines.Count && ReferenceEquals(routines[i].Host, host)) routines[i].Stop();
    }

    void Advance(Wait.Moment moment)
    {
        // What they work with has ended before them.
        if (IsQuitting) return;
        // Routines that are started meanwhile join at the next frame.
        for (int i = 0, count = routines.Count; i < count; i++)
            if (routines[i].Moment == moment) routines[i].Advance();
        if (moment == Wait.Moment.EndOfFrame) routines.RemoveAll(routine => routine.Ended);
    }

    void Run(Phase phase)
    {
        // What they work with has ended before them.
        if (IsQuitting) return;
        // Whatever came in the phase before is started first: no phase reaches a component that has not.
        Start();
        hooks[(int)phase].Run(phase);
        if (extra.Count == 0) return;
        foreach (var (when, call) in extra.ToArray())
            if (when == phase) Guard(call, phase.ToString());
    }

    void Start()
    {
        for (var i = 0; i < starting.Count; i++) starting[i].Begin();
        starting.Clear();
    }

    internal void Join(Component component)
    {
        var wanted = Hooks.Of(component.GetType());
        if (wanted.Starts && !component.Started) starting.Add(component);
        foreach (var phase in wanted.Phases) hooks[(int)phase].Add(component);
    }

    public static void Guard(Action call, string where)
    {
        try { call(); }
        catch (Exception problem) { Journal.Exception(problem, where); }
    }

    /// <summary>Ends every scene and routine.</summary>
    public void Dispose()
    {
        foreach (var routine in routines.ToArray()) routine.Stop();
        Scenes.Dispose();
        Bury();
        Platform.Dispose();
        if (current == this) current = null;
    }
}
