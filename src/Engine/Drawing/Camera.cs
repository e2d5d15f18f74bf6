using System.Numerics;

namespace Velmora.Engine;

/// <summary>What a camera wipes before it draws.</summary>
public enum Clear { Sky, Colour, Depth, Nothing }

/// <summary>A straight line into the world.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>
/// Looks along the forward direction of its node. Cameras draw one over the
/// other, the deepest first; the interface is drawn by one of them.
/// </summary>
[Scripted]
public sealed class Camera : Component
{
    /// <summary>Cameras of higher depth draw over the others.</summary>
    public float Depth { get; set; }
    /// <summary>The layers it sees.</summary>
    public int Mask { get; set; } = ~0;
    public Clear Clear { get; set; }
    public Vector4 Background { get; set; } = new(0.19f, 0.30f, 0.47f, 1);
    /// <summary>The angle it sees from bottom to top, in degrees.</summary>
    /// <summary>What it looks through; without its own, the air of the scene.</summary>
    public Air? Air { get; set; }
    public float FieldOfView { get; set; } = 60;
    /// <summary>Above 0 it sees without perspective, this far up and down from its middle.</summary>
    public float Size { get; set; }
    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1000;
    /// <summary>Width by height; 0 takes that of what it draws into.</summary>
    [NotCopied]
    public float Aspect
    {
        get => aspect > 0 ? aspect
            : (Target is { } target ? target.Width / (float)target.Height : Drawing.Width / (float)Drawing.Height) * Area.Z / Area.W;
        set => aspect = value;
    }
    float aspect;
    protected internal override void CopyFrom(Component source) => aspect = ((Camera)source).aspect;

    /// <summary>The part of the picture it fills: left, bottom, width and height from 0 to 1.</summary>
    public Vector4 Area { get; set; } = new(0, 0, 1, 1);
    /// <summary>Draws into this instead of onto the screen.</summary>
    public Target? Target { get; set; }
    /// <summary>It draws the canvases, and what hangs below them.</summary>
    public bool DrawsInterface { get; set; }
    /// <summary>
    /// Changes of everything in its picture so far: from 0 to 1 without colour, from 0 up blurred towards the edges, and mirrored.
    /// </summary>
    public float Grey { get; set; }
    public float Blur { get; set; }
    /// <summary>How much light spills over what is bright, from 0 to 1; on the highest level of quality only.</summary>
    public float Bloom { get; set; }
    public bool Mirrored { get; set; }
    /// <summary>The one that the scene is seen through; see <see cref="Main"/>.</summary>
    public bool IsMain { get; set; }

    /// <summary>The active camera that bears the mark; null when there is none.</summary>
    public static Camera? Main => World.Current.Drawing.Cameras.Find(camera => camera.IsMain);

    protected override void OnEnabled() => World.Drawing.Cameras.Add(this);
    protected override void OnDisabled() => World.Drawing.Cameras.Remove(this);

    /// <summary>Draws now into its <see cref="Target"/>, whether it is enabled or not.</summary>
    public void Render() => World.Drawing.Painter.Draw(World.Drawing, this);

    /// <summary>From the world into the camera: x right, y up, z away from it.</summary>
    public Matrix4x4 View
    {
        get
        {
            var turn = Quaternion.Inverse(Node.Rotation);
            var view = Matrix4x4.CreateFromQuaternion(turn);
            view.Translation = Vector3.Transform(-Node.Position, turn);
            return view;
        }
    }

    public Matrix4x4 Projection
    {
        get
        {
            var depth = MathF.Max(Far - Near, 1e-4f);
            if (Size > 0) return new(
                1 / (Size * Aspect), 0, 0, 0,
                0, 1 / Size, 0, 0,
                0, 0, 2 / depth, 0,
                0, 0, -(Far + Near) / depth, 1);
            var zoom = 1 / MathF.Tan(Math.Clamp(FieldOfView, 0.1f, 179) * MathF.PI / 360);
            return new(
                zoom / Aspect, 0, 0, 0,
                0, zoom, 0, 0,
                0, 0, (Far + Near) / depth, 1,
                0, 0, -2 * Far * Near / depth, 0);
        }
    }

    /// <summary>Where a point of the world is seen: x and y from 0 to 1 from the lower left, z its distance in front.</summary>
    public Vector3 ToViewport(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var flat = Vector4.Transform(new Vector4(seen, 1), Projection);
        var by = MathF.Abs(flat.W) < 1e-6f ? 1e-6f : flat.W;
        return new(0.5f + 0.5f * flat.X / by, 0.5f + 0.5f * flat.Y / by, seen.Z);
    }

    /// <summary>The point of the world that is seen at a place and a distance in front.</summary>
    public Vector3 ToWorld(Vector3 viewport)
    {
        var (x, y) = (viewport.X * 2 - 1, viewport.Y * 2 - 1);
        var half = Size > 0 ? Size : viewport.Z * MathF.Tan(FieldOfView * MathF.PI / 360);
        return Node.Position + Vector3.Transform(new(x * half * Aspect, y * half, viewport.Z), Node.Rotation);
    }

    /// <summary>The line of sight through a place from 0 to 1.</summary>
    public Ray RayThrough(Vector2 viewport)
    {
        var start = ToWorld(new(viewport, Near));
        return new(start, Vector3.Normalize(ToWorld(new(viewport, Near + 1)) - start));
    }
}
