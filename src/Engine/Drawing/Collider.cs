using System.Numerics;

namespace Velmora.Engine;

/// <summary>A box on a node that rays and the pointer meet. It stops nothing from moving.</summary>
[Scripted]
public sealed class Collider : Component
{
    public Vector3 Centre { get; set; }
    /// <summary>Without the scale of the node.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    protected override void OnEnabled() => World.Colliders.Add(this);
    protected override void OnDisabled() => World.Colliders.Remove(this);

    /// <summary>How far along a ray it is met; the box may grow by a margin on all sides.</summary>
    internal float? Meet(Ray ray, float margin = 0)
    {
        if (!Matrix4x4.Invert(Node.WorldMatrix, out var back)) return null;
        var half = Size / 2 + (margin > 0 ? new Vector3(margin) / Vector3.Max(Vector3.Abs(Node.Scale), new(1e-6f)) : default);
        // A direction that is not normalised keeps the distances those of the world.
        return new Bounds(Centre - half, Centre + half).Hit(new(Vector3.Transform(ray.Origin, back),
            Vector3.TransformNormal(ray.Direction, back)));
    }
}

/// <summary>What a ray has met.</summary>
public readonly record struct Hit(Collider Collider, Vector3 Point, float Distance);

/// <summary>The colliders that are switched on, and questions to them.</summary>
public sealed class Colliders
{
    readonly List<Collider> all = [];
    internal void Add(Collider collider) => all.Add(collider);
    internal void Remove(Collider collider) => all.Remove(collider);

    /// <summary>The nearest one that a ray meets, or a ball of some radius that flies along it.</summary>
    public Hit? Cast(Ray ray, float reach = float.PositiveInfinity, int mask = ~0, float radius = 0)
    {
        Hit? nearest = null;
        foreach (var collider in all)
            if ((mask >> collider.Node.Layer & 1) != 0 && collider.Meet(ray, radius) is { } distance && distance <= reach
                && !(distance >= nearest?.Distance))
                nearest = new(collider, ray.At(distance), distance);
        return nearest;
    }

    /// <summary>Whether anything lies within a ball.</summary>
    public bool Touches(Vector3 middle, float radius, int mask = ~0) => Cast(new(middle, Vector3.UnitY), 0, mask, radius) is not null;

    /// <summary>What a player sees at a place of the canvas: the camera on top decides first.</summary>
    public Hit? Under(Vector2 place, IEnumerable<Camera> cameras)
    {
        var share = place / new Vector2(Drawing.Width, Drawing.Height);
        foreach (var camera in cameras.Where(camera => camera is { Target: null, DrawsInterface: false })
            .OrderByDescending(camera => camera.Depth))
        {
            var area = camera.Area;
            var inside = (share - new Vector2(area.X, area.Y)) / new Vector2(area.Z, area.W);
            if (inside is { X: >= 0 and <= 1, Y: >= 0 and <= 1 }
                && Cast(camera.RayThrough(inside), camera.Far, camera.Mask) is { } hit) return hit;
        }
        return null;
    }
}

partial class World
{
    public Colliders Colliders { get; } = new();
}
