using System.Numerics;

namespace Velmora.Engine;

/// <summary>Something to be seen on a node.</summary>
[Scripted]
public abstract class Renderer : Component
{
    Material? own;

    /// <summary>What all renderers with this material share. Changes show everywhere.</summary>
    public Material SharedMaterial { get => own ?? field; set { field = value; own = null; } } = Materials.Usual;

    /// <summary>Its own material: a private copy from the first access on.</summary>
    [NotCopied]
    public Material Material { get => own ??= SharedMaterial.Copy(); set => own = value; }

    /// <summary>Among canvases and see-through things: the higher one lies on top.</summary>
    public int Order { get; set; }
    /// <summary>Whether it throws a shadow.</summary>
    public bool CastsShadow { get; set; } = true;

    /// <summary>How coarse its mesh may be, seen from where the nearest viewer stands; below 0 nobody sees it.</summary>
    internal int Grain { get; set; }

    /// <summary>The box around it in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Raised before a camera draws it.</summary>
    public event Action<Camera>? Drawing;
    internal void Tell(Camera camera) => Drawing?.Invoke(camera);

    /// <summary>See-through things draw themselves as squares.</summary>
    internal virtual void Draw(Quads quads, in Eye eye) { }

    protected override void OnEnabled() => World.Drawing.Renderers.Add(this);
    protected override void OnDisabled() => World.Drawing.Renderers.Remove(this);
    protected internal override void CopyFrom(Component source) { if (((Renderer)source).own is { } material) own = material.Copy(); }

    /// <summary>It is mirrored by negative scales, so that its triangles turn their other side.</summary>
    internal static bool IsMirrored(in Matrix4x4 place) => place.GetDeterminant() < 0;
}

/// <summary>A mesh that stands still or moves as a whole.</summary>
[Scripted]
public sealed class Prop : Renderer
{
    Mesh? own;

    public Mesh? SharedMesh { get => own ?? field; set { field = value; own = null; } }
    /// <summary>Its own mesh: a private copy from the first access on.</summary>
    [NotCopied]
    public Mesh? Mesh { get => own ??= SharedMesh?.Copy(); set => own = value; }
    /// <summary>Ground and far layers: drawn cheaply, without outline.</summary>
    public bool IsBackground { get; set; }
    /// <summary>
    /// The light map that lights it in place of the sun, below 0 none. It lies where the picture lies, so only things with a picture
    /// can have one.
    /// </summary>
    public int LightMap { get; set; } = -1;
    /// <summary>Its part of the light map: size and place.</summary>
    public Vector4 LightMapPlace { get; set; } = new(1, 1, 0, 0);

    protected internal override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        if (((Prop)source).own is { } mesh) own = mesh.Copy();
    }

    public override Bounds Bounds => SharedMesh?.Bounds.Moved(Node.WorldMatrix) ?? default;
}

/// <summary>A mesh that its joints bend.</summary>
[Scripted]
public sealed class Figure : Renderer
{
    public Mesh? Mesh { get; set; }
    /// <summary>The nodes that move it, in the order of the mesh.</summary>
    public Node[] Joints { get; set; } = [];

    // A figure may leap, stretch and swing far beyond its shape at rest.
    const float reach = 1.8f;
    public override Bounds Bounds
    {
        get
        {
            if (Mesh is null || Joints.Length == 0) return default;
            var half = Mesh.Bounds.Size * (reach / 2);
            return new Bounds(Mesh.Bounds.Centre - half, Mesh.Bounds.Centre + half).Moved(Joints[0].WorldMatrix);
        }
    }
}
