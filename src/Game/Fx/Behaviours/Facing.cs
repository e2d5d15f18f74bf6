using System.Numerics;

namespace Velmora.Game;

/// <summary>Stands as the camera of the scene does, with its face or its back to the viewer.</summary>
public sealed class CameraFacingBillboard : Component
{
    public Camera? LookCamera { get; set; }
    /// <summary>It looks where the camera looks.</summary>
    public bool forward { get; set; }

    protected override void OnStart() => LookCamera ??= LookForCamera.Viewer;
    protected override void OnFrame()
    {
        if (LookCamera is not { IsAlive: true } eye) return;
        Node.LookAt(Node.Position + eye.Node.Forward * (forward ? 1 : -1), eye.Node.Up);
    }
}

/// <summary>Looks straight away from a camera, so that what is written on it can be read.</summary>
public sealed class FaceCamera : Component
{
    public Camera? cameraToLookAt { get; set; }
    protected override void OnFrame() { if (cameraToLookAt is { IsAlive: true } eye) From(Node, eye, Vector3.UnitY); }
    internal static void From(Node node, Camera eye, Vector3 up) => node.LookAt(node.Position * 2 - eye.Node.Position, up);
}

/// <summary>Does the same for each camera that draws it.</summary>
public sealed class RendererFaceCamera : Component
{
    Renderer? seen;
    protected override void OnEnabled() { if ((seen = Node.Get<Renderer>()) is not null) seen.Drawing += Face; }
    protected override void OnDisabled() { if (seen is not null) seen.Drawing -= Face; }
    void Face(Camera eye) => FaceCamera.From(Node, eye, eye.Node.Up);
}

/// <summary>Stays where something else is; on pages a point of its own box lies on a point of the other's.</summary>
public sealed class AutoFollow : Component
{
    public Node? followTarget { get; set; }
    public Vector2 alignTargetPivot { get; set; } = new(0.5f);
    public Vector2 alignMyPivot { get; set; } = new(0.5f);
    public bool enableFollowAngles { get; set; }
    public bool enableFollowScale { get; set; }

    protected override void OnFrame()
    {
        if (followTarget.IfAlive() is not { } target) return;
        if (target.Box is { } theirs && Node.Box is { } mine) Align(theirs, target, mine);
        Node.Position = target.Position;
        if (enableFollowAngles) Node.Angles = target.Angles;
        if (enableFollowScale) Node.LocalScale = target.LocalScale;
    }

    void Align(Box theirs, Node target, Box mine)
    {
        static Vector2 Extent(Box box, Node node) =>
            new Vector2(box.Rect.Width, box.Rect.Height) * new Vector2(node.LocalScale.X, node.LocalScale.Y);
        var (other, own) = (Extent(theirs, target), Extent(mine, Node));
        if (own.X == 0 || own.Y == 0) return;
        mine.Pivot = (other * theirs.Pivot - other * alignTargetPivot + own * alignMyPivot) / own;
    }
}

/// <summary>Chases something, a little behind and above it.</summary>
public sealed class SmoothFollow : Component
{
    public Node? target { get; set; }
    public float distance { get; set; } = 3;
    public float height { get; set; } = 3;
    public float damping { get; set; } = 5;
    public bool smoothRotation { get; set; } = true;
    public float rotationDamping { get; set; } = 10;

    protected override void OnFixedStep()
    {
        if (target.IfAlive() is not { } ahead) return;
        Node.Position = Vector3.Lerp(Node.Position, ahead.ToWorld(new(0, height, -distance)), Math.Min(Clock.Delta * damping, 1));
        var way = ahead.Position - Node.Position;
        if (way == default) return;
        var wanted = Turn.Towards(way, ahead.Up);
        Node.Rotation = smoothRotation ? Quaternion.Slerp(Node.Rotation, wanted, Math.Min(Clock.Delta * rotationDamping, 1)) : wanted;
    }
}
