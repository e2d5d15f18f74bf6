using System.Numerics;

namespace Velmora.Game;

public enum VertexMoveMode { MoveDirBoth, MoveDirPositive, MoveDirNegative }

/// <summary>Moves the points of what stands below it to and fro: each as far as its colour says.</summary>
public sealed class VertexAnimation : Component
{
    public float scale { get; set; } = 0.3f;
    /// <summary>Seconds for the way there and back.</summary>
    public float cycle { get; set; } = 3;
    public VertexMoveMode moveMode { get; set; }
    /// <summary>What is seen instead of the colours that say how far.</summary>
    public Colour? Paint { get; set; }

    (Mesh Mesh, Point[] Still)[] meshes = [];
    float current;

    protected override void OnStart()
    {
        meshes = [.. Node.Below<Prop>().Select(prop => prop.Mesh).OfType<Mesh>().Select(mesh => (mesh, mesh.Points.ToArray()))];
        if (Paint is not { } paint) return;
        foreach (var (mesh, _) in meshes)
            for (var i = 0; i < mesh.Points.Length; i++) mesh.Points[i].Colour = new(paint.R, paint.G, paint.B, 1);
    }

    protected override void OnFrame()
    {
        if (cycle <= 0) return;
        current = (current + Clock.Delta / cycle) % 1;
        // From the place at rest, so that nothing creeps away.
        var way = scale * Away(current);
        foreach (var (mesh, rest) in meshes)
        {
            for (var i = 0; i < rest.Length; i++)
            {
                var far = rest[i].Colour;
                mesh.Points[i].Position = rest[i].Position + new Vector3(far.X, far.Y, far.Z) * way;
            }
            mesh.Changed();
        }
    }

    /// <summary>How far out, at a moment of the cycle.</summary>
    float Away(float at)
    {
        var there = 1 - MathF.Abs(at * 2 - 1);
        return moveMode switch
        {
            VertexMoveMode.MoveDirPositive => there,
            VertexMoveMode.MoveDirNegative => -there,
            _ => at switch { <= 0.25f => at * 2, <= 0.75f => 1 - at * 2, _ => at * 2 - 2 },
        };
    }
}

/// <summary>Lets things sway in the wind, each in its own time. Only good machines have wind.</summary>
public sealed class WindMeshAnim : Component
{
    const int calmest = 3;

    public Node? target { get; set; }
    public float power { get; set; } = 0.2f;
    /// <summary>Radians a second.</summary>
    public float speed { get; set; } = 0.8f;
    /// <summary>How far apart they may begin.</summary>
    public float maxStartValue { get; set; } = 1.5f;
    public bool bothDir { get; set; }
    public bool forceUse { get; set; }

    Node? currentTarget;
    (Renderer Renderer, float Start)[] meshes = [];
    float currentValue;

    internal static bool Blows => World.Current.Platform.Device.Quality > calmest;

    protected override void OnCreated()
    {
        Enabled = forceUse || Blows;
        if (!forceUse) Node.Add(new CheckWindMeshAnim { MeshWind = this });
    }
    protected override void OnEnabled()
    {
        currentTarget = null;
        // What it moves may come a little later than it.
        Later(0.5f, () => currentTarget = null);
    }

    void CheckMeshesChange()
    {
        if (target.IfAlive() == currentTarget) return;
        currentTarget = target.IfAlive();
        meshes = [.. (currentTarget?.Below<Renderer>() ?? [])
            .Select(renderer => (renderer, maxStartValue > 0 ? World.Platform.Random.Next(0f, maxStartValue) : 0))];
    }

    protected override void OnFrame()
    {
        CheckMeshesChange();
        currentValue = (currentValue + Clock.Delta * speed) % MathF.Tau;
        foreach (var (renderer, start) in meshes)
        {
            if (!renderer.IsAlive || !renderer.SharedMaterial.Has("_VertexOffset")) continue;
            var wave = MathF.Sin(currentValue + start);
            var way = Vector3.Transform(Node.Forward, Quaternion.Inverse(renderer.Node.Rotation));
            renderer.Material.Set("_VertexOffset", new Vector4(way * (bothDir ? wave : wave * 0.5f + 0.5f) * power, 0));
        }
    }
}

/// <summary>Lets the wind rise and fall with what the player has chosen.</summary>
public sealed class CheckWindMeshAnim : Component
{
    const float often = 2;
    public WindMeshAnim? MeshWind { get; set; }
    float since;

    protected override void OnFrame()
    {
        if ((since += Clock.Delta) < often) return;
        since = 0;
        MeshWind.IfAlive()?.Enabled = WindMeshAnim.Blows;
    }
}
