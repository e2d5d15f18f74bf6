using System.Numerics;

namespace Velmora.Game;

/// <summary>Leads a camera by an animation that moves two nodes: where it stands, and what it looks at.</summary>
[Scripted]
public sealed partial class CameraFbxAnim : Component
{
    public Node? controlCamera { get; set; }
    public Node? cameraNode { get; set; }
    public Node? targetNode { get; set; }
    public float fov { get; set; } = 55;
    /// <summary>It takes its object away once the animation has ended.</summary>
    public bool autoDestroy { get; set; }
    /// <summary>The camera leans as the animated one does.</summary>
    public bool followUp { get; set; }
    /// <summary>Off while the camera is still on its way into the first view.</summary>
    public bool immediateChange { get; set; } = true;

    protected override void OnEnabled()
    {
        cameraNode ??= QivHelper.SearchFirstInChildrenByName(Node, "Camera001");
        targetNode ??= QivHelper.SearchFirstInChildrenByName(Node, "Camera001.Target");
    }

    public bool IsPlaying => Node.Get<Animator>() is { Current.Time: <= 1 };
    public Vector3 CameraPosition => cameraNode.IfAlive()?.Position ?? Node.Position;
    public Vector3 TargetPosition => targetNode.IfAlive()?.Position ?? CameraPosition + Node.Forward;

    protected override void OnLate()
    {
        if (immediateChange && controlCamera.IfAlive() is { } led && cameraNode.IsAlive() && targetNode.IsAlive())
        {
            led.Below<Camera>().FirstOrDefault()?.FieldOfView = fov;
            led.Position = cameraNode!.Position;
            led.LookAt(targetNode!.Position, followUp ? cameraNode.Up : Vector3.UnitY);
        }
        if (autoDestroy && !IsPlaying) Node.Destroy();
    }
}
