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
[Bench(63, "Baked light", "Other light maps and another sky for the scene")]
public sealed class TestLightmap : Component
{
    public Texture[]? Texs;
    public Material? skyMat;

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
