using System.Numerics;

namespace Velmora.Game;

/// <summary>Tells how far the last motion of its node is.</summary>
[Bench(62, "Motion", "How far the last motion of a node is")]
public sealed class TestAnimState : Component
{
    MotionPlayer.Line? animState;

    public bool enabled { get; private set; }
    public int layer { get; private set; }
    public float length { get; private set; }
    public string name { get; private set; } = "";
    public float normalizedSpeed { get; private set; }
    public float normalizedTime { get; private set; }
    public float speed { get; private set; }
    public float time { get; private set; }
    public float weight { get; private set; }

    protected override void OnStart() => animState = Node.Get<MotionPlayer>()?.Lines.LastOrDefault();

    protected override void OnFrame()
    {
        if (animState is not { } state) return;
        (length, name, speed, time) = (state.Motion.Length, state.Name, state.Speed, state.Time);
        enabled = Node.Get<MotionPlayer>()?.Current == state;
        // All motions of a player lie on one layer, and one of them counts.
        weight = enabled ? 1 : 0;
        if (length > 0) (normalizedSpeed, normalizedTime) = (speed / length, time / length);
    }
}

/// <summary>Exchanges the baked light of the scene and what its sky is made of.</summary>
[Bench(63, "Baked light", "Another sky and other light for the scene")]
public sealed class TestLightmap : Component
{
    public Texture[]? Texs;
    public Material? skyMat;

    /// <summary>What the scenes of this game have in place of baked light; it changes at once.</summary>
    public Vector3 SkyTop { get => Of<Sky>(sky => sky.Top); set => Each<Sky>(sky => sky.Top = value); }
    public Vector3 Horizon { get => Of<Sky>(sky => sky.Horizon); set => Each<Sky>(sky => sky.Horizon = value); }
    public Vector3 Sunlight { get => Of<Light>(sun => sun.Colour); set => Each<Light>(sun => sun.Colour = value); }
    public Vector3 Shade { get => World.Drawing.Air.Shade; set => World.Drawing.Air = World.Drawing.Air with { Shade = value }; }

    Vector3 Of<T>(Func<T, Vector3> colour) where T : Component =>
        World.Scenes.All<T>().FirstOrDefault() is { } first ? colour(first) : default;
    void Each<T>(Action<T> change) where T : Component { foreach (var one in World.Scenes.All<T>()) change(one); }

    public void Apply()
    {
        if (Texs is null) return;
        World.Drawing.LightMaps = [.. Texs.Select(map => ((Texture?)map, (Texture?)null))];
        if (skyMat is not null) foreach (var sky in World.Scenes.All<Sky>()) sky.SharedMaterial = skyMat;
    }
}

/// <summary>Sees to it that a figure keeps the joints with which it came.</summary>
[Bench(64, "Joints", "A figure keeps the joints with which it came")]
public sealed class TestSkinnedMeshRenderer : Component
{
    public Figure? smr { get; private set; }
    public Node[] bones { get; private set; } = [];

    protected override void OnStart()
    {
        smr = Node.Get<Figure>();
        bones = smr?.Joints ?? [];
    }

    protected override void OnFrame()
    {
        if (smr.IfAlive() is { } figure && !CompareTransformArray(figure.Joints, bones)) figure.Joints = bones;
    }

    internal static bool CompareTransformArray(Node[] a1, Node[] a2) => a1.AsSpan().SequenceEqual(a2);
}
