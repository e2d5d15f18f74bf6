using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets the battle camera look at one fighter for a while. Afterwards the camera goes on as before by itself.</summary>
public sealed class CameraFollowFighterHelper
{
    double startTime;
    bool hasStart;
    Vector3 startFocus, startCameraPosition;

    public Fighter? FollowFighter { get; set; }
    /// <summary>From the fighter to what the camera looks at.</summary>
    public Vector3 TargetOffset { get; set; }
    /// <summary>From there to the camera, along the axes of the fighter's field.</summary>
    public Vector3 CameraOffset { get; set; }
    public float Fov { get; set; }
    public float FollowSpeedRate { get; set; } = 1;
    /// <summary>In seconds.</summary>
    public float ContinueTime { get; set; }
    public CameraMoveMode MoveMode { get; set; }
    /// <summary>It moves along with him; otherwise it keeps looking where he stood.</summary>
    public bool IsFollow { get; set; }
    public bool IsUnscaleTime { get; set; }
    /// <summary>The camera chooses its own place.</summary>
    public bool UseAutoCameraPosition { get; set; }

    double Now => IsUnscaleTime ? World.Current.Clock.Real : World.Current.Clock.Now;
    public bool IsActive => hasStart && Now < startTime + ContinueTime;

    public void Start()
    {
        (startTime, hasStart) = (Now, true);
        (startFocus, startCameraPosition) = (LiveFocus, Seen(LiveFocus));
    }
    public void Stop() => (FollowFighter, hasStart) = (null, false);

    Vector3 LiveFocus => FollowFighter is { } fighter ? fighter.SeenPlace + TargetOffset : Vector3.Zero;
    Vector3 Seen(Vector3 focus) => FollowFighter?.CurrentBattleField is { } field
        ? field.TransformPoint(field.InverseTransformPoint(focus) + CameraOffset) : focus + CameraOffset;
    public Vector3 GetFocus() => IsFollow ? LiveFocus : startFocus;
    public Vector3 GetCameraPosition() => IsFollow ? Seen(LiveFocus) : startCameraPosition;
}
