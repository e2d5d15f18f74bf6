using System.Collections;

namespace Velmora.Engine;

/// <summary>
/// A behaviour or a look attached to a <see cref="Node"/>. It overrides the operations it needs and is called for no others.
/// Order over a life: created, enabled, start, then the phases of each frame, disabled, destroyed.
/// </summary>
[Scripted]
public abstract class Component : IMortal
{
    Node? node;
    bool created;

    /// <summary>What this belongs to.</summary>
    public Node Node => node ?? throw new InvalidOperationException($"{GetType().Name} belongs to no node");
    public bool IsAlive { get; private set; } = true;
    protected World World => World.Current;
    protected Clock Clock => World.Current.Clock;

    /// <summary>Its own switch, beside that of the node. Callbacks run inside the assignment.</summary>
    public bool Enabled
    {
        get;
        set { if (field != value) { field = value; if (node is not null) Follow(); } }
    } = true;

    /// <summary>It is enabled on an active node.</summary>
    public bool Running { get; private set; }
    internal int Turn { get; private set; }
    internal bool Started { get; private set; }
    internal List<Hold> Holds => field ??= [];

    /// <summary>Once, when the node is active for the first time.</summary>
    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    /// <summary>Once, before the first frame; not inside the call that created it.</summary>
    protected virtual void OnStart() { }
    /// <summary>Every 1/30 s of scaled time.</summary>
    protected virtual void OnFixedStep() { }
    /// <summary>Reads pointer and keys.</summary>
    protected virtual void OnInput() { }
    protected virtual void OnFrame() { }
    /// <summary>Moves what is animated.</summary>
    protected virtual void OnAnimate() { }
    /// <summary>After every frame operation and all animation.</summary>
    protected virtual void OnLate() { }
    protected virtual void OnLayout() { }
    protected virtual void OnDraw() { }
    protected virtual void OnDisabled() { }
    /// <summary>Once, when it ends; not for one that was never created.</summary>
    protected virtual void OnDestroyed() { }
    /// <summary>Copies what public fields and properties do not show. Called on the copy.</summary>
    protected internal virtual void CopyFrom(Component source) { }

    internal void Run(Phase phase)
    {
        switch (phase)
        {
            case Phase.FixedStep: OnFixedStep(); break;
            case Phase.Input: OnInput(); break;
            case Phase.Frame: OnFrame(); break;
            case Phase.Animate: OnAnimate(); break;
            case Phase.Late: OnLate(); break;
            case Phase.Layout: OnLayout(); break;
            case Phase.Draw: OnDraw(); break;
        }
    }

    internal void Begin()
    {
        if (!Running || Started) return;
        Started = true;
        World.Guard(OnStart, ToString());
    }

    internal void Attach(Node node) => this.node = node;

    /// <summary>Brings the callbacks in line with the state of the node and the own switch.</summary>
    internal void Follow()
    {
        if (IsAlive && Node.IsActive && !created)
        {
            created = true;
            World.Guard(OnCreated, ToString());
        }
        var run = IsAlive && Node.IsActive && Enabled;
        if (run == Running) return;
        Running = run;
        if (run)
        {
            Turn++;
            World.Join(this);
            World.Guard(OnEnabled, ToString());
        }
        else World.Guard(OnDisabled, ToString());
    }

    /// <summary>Starts a routine that ends with this component and with the activity of its node. Its first step runs at once.</summary>
    public Routine Run(IEnumerator steps) => World.Run(this, steps);
    /// <summary>Calls something later, in scaled seconds. Stop the result to cancel.</summary>
    public Routine Later(float seconds, Action call) => Run(Delayed(seconds, call));
    static IEnumerator Delayed(float seconds, Action call) { yield return Wait.Seconds(seconds); call(); }
    public void StopRoutines() => World.StopRoutines(this);

    /// <summary>Removes this component at the end of the frame and leaves the node.</summary>
    public void Destroy() { if (IsAlive) World.Doom(this); }

    internal void End()
    {
        if (!IsAlive) return;
        StopRoutines();
        if (Running) { Running = false; World.Guard(OnDisabled, ToString()); }
        IsAlive = false;
        if (created) World.Guard(OnDestroyed, ToString());
        foreach (var hold in Holds.ToArray()) hold.Dispose();
        node?.Forget(this);
    }

    public override string ToString() => node is null ? GetType().Name : $"{GetType().Name} on {node.Path}";
}
