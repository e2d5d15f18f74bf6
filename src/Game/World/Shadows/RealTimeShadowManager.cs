using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets those who ask for it throw a shadow over the ground, as long as the sun is low and as dark as she is bright.</summary>
public sealed class RealTimeShadowManager : Component
{
    const float lowest = 0.28f, above = 0.014f, darkest = 0.72f;

    public static RealTimeShadowManager? Instance { get; private set; }

    /// <summary>The sun; without one that of the scene.</summary>
    public Light? light { get; set; }
    /// <summary>How wide and how high those are who throw them.</summary>
    public Vector3 projectorSize { get; set; } = new(0.62f, 1.7f, 0.62f);

    sealed record Info(Node Caster, Renderer? Body, Board Receiver);
    readonly List<Info> projectInfos = [];

    protected override void OnCreated()
    {
        Instance = this;
        light ??= Node.Scene?.Roots.SelectMany(root => root.Below<Light>()).FirstOrDefault();
    }
    protected override void OnDestroyed() { if (Instance == this) Instance = null; }

    public void AddCaster(Node caster)
    {
        if (projectInfos.Exists(info => info.Caster == caster)) return;
        var receiver = new Node($"receiver{projectInfos.Count}", Node).Add(new Board { Stamp = Stamp.Dot, Order = -1 });
        projectInfos.Add(new(caster, caster.Below<Figure>().FirstOrDefault(), receiver));
        Throw(projectInfos[^1]);
    }

    public void RemoveCaster(Node caster)
    {
        if (projectInfos.FindIndex(info => info.Caster == caster) is not (>= 0 and var place)) return;
        projectInfos[place].Receiver.Node.Destroy();
        projectInfos.RemoveAt(place);
    }

    protected override void OnLate() { foreach (var info in projectInfos) if (info.Caster.IsAlive) Throw(info); }

    void Throw(Info info)
    {
        var (caster, body, receiver) = info;
        if (!light.IsAlive() || body is { Running: false }) { receiver.Colour = default; return; }
        var away = light.Node.Forward;
        var height = projectorSize.Y * MathF.Abs(caster.Scale.Y);
        var reach = new Vector3(away.X, 0, away.Z) * height / MathF.Max(-away.Y, lowest);
        var length = reach.Length();
        // Round from above, long when the sun is low.
        receiver.Size = new(projectorSize.X, projectorSize.X + length);
        receiver.Node.Position = caster.Position + reach / 2 + new Vector3(0, above, 0);
        receiver.Node.Angles = new(90, MathF.Atan2(reach.X, reach.Z) * 180 / MathF.PI, 0);
        var (sun, shade) = (light.Colour.Length(), World.Drawing.Air.Shade.Length());
        receiver.Colour = new(0.10f, 0.09f, 0.18f, darkest * Math.Clamp((sun - shade) * 1.6f, 0, 1));
    }
}

/// <summary>Throws a shadow while it is there, where somebody looks after them.</summary>
public sealed class AutoRealTimeShadow : Component
{
    protected override void OnEnabled() => RealTimeShadowManager.Instance?.AddCaster(Node);
    protected override void OnDisabled() => RealTimeShadowManager.Instance?.RemoveCaster(Node);
}
