using System.Numerics;

namespace Velmora.Game;

/// <summary>Hides something, and shows it a while after it was switched on. A dialogue may hold it up.</summary>
public sealed class DelayActiveChild : Component
{
    public Node? child { get; set; }
    public float delayTime { get; set; }
    [NotCopied] public bool paused { get; set; }

    float time;
    bool invoked;

    protected override void OnEnabled() => DisActiveChild();

    public void DisActiveChild()
    {
        Show(false);
        (time, invoked) = (0, false);
    }

    void Show(bool on) { if (child != Node) child.IfAlive()?.Active = on; }

    protected override void OnFrame()
    {
        if (paused || invoked || (time += Clock.Delta) <= delayTime) return;
        Show(true);
        invoked = true;
    }

    public void Pause() => paused = true;
    public void Resume() => paused = false;
}

/// <summary>Tells others whether a dialogue holds up what they arrange.</summary>
public sealed class DelayArrange : Component
{
    [NotCopied] public bool paused { get; set; }
    public void Pause() => paused = true;
    public void Resume() => paused = false;
}

public sealed class Delay : Component { public float delayTime { get; set; } = 1; }
public sealed class DelayHelper : Component;
public sealed class KeepLossyScale : Component { public Vector3 scale { get; set; } = Vector3.One; }

public sealed partial class AutoDestory : Component
{
    public float lifeTime { get; set; } = 1.5f;
    protected override void OnStart() => Node.Destroy(lifeTime);
}

public sealed class TimedDestroy : Component
{
    public float time { get; set; } = 3;
    public string groupName { get; set; } = "fight_fx";
    protected override void OnStart() => Node.Destroy(time);
}

public sealed class DestroyTimed : Component
{
    public float time { get; set; } = 5;
    protected override void OnStart() => Node.Destroy(time);
}

/// <summary>Outlives every change of scene.</summary>
public sealed class DontDestory : Component { protected override void OnCreated() => World.Scenes.Keep(Node); }

/// <summary>Switches its node off a while after each time it was switched on.</summary>
public sealed class AutoHide : Component
{
    public float playTime { get; set; }
    Routine? hiding;

    protected override void OnEnabled() => hiding = Later(playTime, Hide);
    protected override void OnDisabled() => hiding?.Stop();
    public void Hide() => Node.Active = false;
}

/// <summary>Shows the first of five flowers.</summary>
public sealed partial class FlowerShowController : Component
{
    const int flowers = 5;
}

/// <summary>Turns around its own upright axis.</summary>
public sealed class SM_Rotate : Component
{
    /// <summary>Degrees a second.</summary>
    public int rotationSpeedX { get; set; } = 240;
    protected override void OnFrame() => Node.LocalRotation *= Turn.Of(0, rotationSpeedX * Clock.Delta, 0);
}

/// <summary>Lets a trail lie on the same layer as something else.</summary>
public sealed class SetTrailRenderer : Component
{
    public Node? syncSortingWith { get; set; }
    protected override void OnStart()
    {
        if (syncSortingWith.IfAlive()?.Get<Renderer>() is { } other) Node.Get<Trail>()?.Order = other.Order;
    }
}
