using System.Numerics;

namespace Velmora.Game;

/// <summary>How the battle camera follows the fight on one field: what the map says, for the screen as it is.</summary>
public sealed class CameraConfig
{
    const float usualAspect = 16 / 9f;

    /// <summary>From the focus to the camera, along the field's right, up and forward.</summary>
    public Vector3 offset = new(12, 3, 0);
    // In degrees
    public float minFov = 23, maxFov = 50, defaultFov = 35;
    public float maxFocusHeight = 10, maxFocusWidth = 16;
    public float rotSpeed = 150, moveSpeed = 30, fovSpeed = 30;
    /// <summary>0 free, 1 always as high, 2 always in one place, 3 always the same picture.</summary>
    public int lockMode = 1;
    public Vector3 victoryCameraOffset = new(10, 3, 5);
    public float victoryCameraFov = 25;
    /// <summary>Skills may lead the camera.</summary>
    public bool enableSkillCamera = true;

    public CameraConfig(MapCameraConfig? cfg)
    {
        if (cfg is null) return;
        (offset, lockMode, maxFocusHeight, maxFocusWidth) = (cfg.offset, cfg.lockMode, cfg.maxFocusHeight, cfg.maxFocusWidth);
        (rotSpeed, moveSpeed, fovSpeed) = (cfg.rotSpeed, cfg.moveSpeed, cfg.fovSpeed);
        (minFov, maxFov, defaultFov) = (TranslateFov(cfg.minFov), TranslateFov(cfg.maxFov), TranslateFov(cfg.fov));
    }

    /// <summary>Shows as much from left to right as the usual screen would.</summary>
    public static float TranslateFov(float fov) => TranslateFov(fov, Drawing.Width / (float)Drawing.Height);
    internal static float TranslateFov(float fov, float aspect) => MathF.Abs(aspect - usualAspect) <= 0.001f ? fov
        : float.RadiansToDegrees(2 * MathF.Atan(MathF.Tan(float.DegreesToRadians(fov) / 2) * usualAspect / aspect));
}
