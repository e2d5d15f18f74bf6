using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class ArHelper
{
    public bool EnableAr { get; set; }
    public bool IsSupport => false;
    public bool LockFieldToCamera { get; set; }
    public void InitArUI(UIBasePage? page, Node? go) { if (page is not null) go.IfAlive()?.Active = false; }
}

partial class BattleCamera
{
    public void DisableAllCameras() { foreach (var camera in Node.Below<Camera>().ToArray()) camera.Enabled = false; }
    public void StopLockFighter() => FollowFighterHelper.Stop();

    public void JumpToWithAngle(Vector3 targetPosition, Vector3 targetAngles, float targetFov, float accY, float jumpSpeedRate) =>
        JumpTo(targetPosition, Ahead(targetPosition, targetAngles), targetFov, accY, jumpSpeedRate);
}

partial class CameraFbxAnim
{
    public Vector3 CameraUp => followUp && targetNode.IfAlive() is { } target ? target.Up : Vector3.UnitY;
}
