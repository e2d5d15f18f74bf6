using System.Numerics;

namespace Velmora.Game;

/// <summary>Keeps rain around a camera, upright however that looks, and lets it lean against the camera's way.</summary>
public sealed class RainController : Component
{
    const float most = 20, least = 10, tilt = 30;

    /// <summary>Degrees for each metre a second, and how quickly it leans.</summary>
    public float speedLeanRate { get; set; } = 1;
    public float sensitive { get; set; } = 1;
    /// <summary>How much it rises for each degree that it leans forward.</summary>
    public float adjustYRate { get; set; } = 0.03f;
    /// <summary>How far the wind leans it anyway.</summary>
    public float wind { get; set; }

    Node? controlCamera;
    Vector3 cameraPosition;
    float currentLeanAngleLeftRight, currentLeanAngleForwardBackward;

    protected override void OnStart() => Find();

    void Find()
    {
        controlCamera = (Node.Above<Camera>() ?? Camera.Main ?? LookForCamera.Viewer)?.Node;
        if (controlCamera is { } camera) cameraPosition = camera.Position;
    }

    protected override void OnFrame()
    {
        if (!controlCamera.IsAlive() || !controlCamera.IsActive) Find();
        // Time stands still in a pause, and so does the rain.
        if (controlCamera is not { } camera || Clock.Delta <= 0) return;
        var speed = (camera.Position - cameraPosition) / Clock.Delta;
        cameraPosition = camera.Position;
        currentLeanAngleLeftRight = Lean(currentLeanAngleLeftRight, -Vector3.Dot(speed, camera.Right));
        currentLeanAngleForwardBackward = Lean(currentLeanAngleForwardBackward, Vector3.Dot(speed, camera.Forward));
        var ahead = Math.Clamp(currentLeanAngleForwardBackward, -tilt, tilt);
        Node.Position = camera.Position + new Vector3(0, ahead * adjustYRate, 0);
        Node.Angles = new(ahead, camera.Angles.Y, currentLeanAngleLeftRight + wind);
    }

    float Lean(float now, float speed)
    {
        var wanted = Math.Clamp(speed * speedLeanRate, -most, most);
        var step = sensitive * MathF.Max(MathF.Abs(speed), least) * Clock.Delta;
        return now + Math.Clamp(wanted - now, -step, step);
    }
}
