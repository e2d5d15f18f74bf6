using System.Numerics;

namespace Velmora.Game;

/// <summary>What the battle camera does by itself.</summary>
public enum CameraMode { Camera_None, Camera_BattleAuto, Camera_FollowLeftFighters, Camera_TweeningMove, Camera_TweeningJump, Camera_Skill,
    Camera_LockFighter, Camera_FbxAnimSmoothIn }

/// <summary>How it comes from one picture to the next.</summary>
public enum CameraMoveMode { Camera_SyncFocusPosition, Camera_MoveFocusPosition, Camera_MoveFocusFirst, Camera_MovePositionFirst }

/// <summary>
/// The camera of a battle on the whole screen. It sits on the map's camera container and follows the fight in real time, so that slow
/// motion doesn't slow it. Each frame it works out a focus, a place and an angle, and goes there as fast as the map allows.
/// </summary>
public sealed partial class BattleCamera : Component
{
    /// <summary>None while no battle is shown on the whole screen.</summary>
    public static BattleCamera? Instance { get; private set; }
    public static bool HasInstance => Instance is not null;

    LogicBattle battle = null!;
    LogicBattleField? field;
    Vector3 fieldFocus, fieldPosition;

    /// <summary>Takes over the camera of a map that has been loaded.</summary>
    public static BattleCamera? ResetInstance(Node? container, LogicBattle battle)
    {
        if (Instance is { IsAlive: true } former && former.Node != container) former.Node.Active = false;
        Instance = null;
        if (container?.Find<Camera>("Camera") is not { } camera) return null;
        container.Active = true;
        // Until a trigger wants it to move.
        container.Get<Animator>()?.Enabled = false;
        var own = container.Need<BattleCamera>();
        (own.battle, own.RealCamera, Instance) = (battle, camera, own);
        if (Camera.Main is null) camera.IsMain = true;
        camera.Mask &= ~Layers.Mask(BattleLayers.Hidden, BattleLayers.InPage, BattleLayers.Back);
        own.usualMask = camera.Mask;
        own.AddBackScreen();
        return own;
    }

    protected override void OnDestroyed() { if (Instance == this) Instance = null; }

    /// <summary>What is seen through; the node of this component carries it.</summary>
    public Camera RealCamera { get; private set; } = null!;
    public Vector3 Forward => RealCamera.Node.Forward;
    public Vector3 Right => RealCamera.Node.Right;
    /// <summary>The camera by which life bars and numbers find their fighters.</summary>
    public static Camera? CurrentFighterCamera => FullScreenSkillEffect.ActiveInstance?.ActiveFighterCamera
        ?? (Instance is { RealCamera: { Running: true } camera } ? camera : null);

    /// <summary>Set while another camera shows the fight in its place.</summary>
    public Camera? CurrentSSkillCamera
    {
        get => standIn;
        set
        {
            standIn = value;
            RealCamera.Enabled = value is null;
        }
    }
    Camera? standIn;

    public CameraConfig? Config { get; private set; }
    public CameraFollowFighterHelper FollowFighterHelper { get; } = new();

    /// <summary>Begins to look at a wave, with what its map says of the camera. Without a field it stands still.</summary>
    public void SetCurrentField(LogicBattleField? field, CameraConfig? config)
    {
        (this.field, Config) = (field, field is null ? null : config ?? new(null));
        FollowFighterHelper.Stop();
        if (field is null || Config is null) return;
        fieldFocus = field.FloorCenter + field.Up * 1.5f;
        fieldPosition = field.TransformPoint(new Vector3(0, 0, 1.5f - field.Size.Y / 2) + Config.offset);
        GetCurrentCameraValues();
        var (map, way) = (battle.BattleScene.Map, field.BattleInfo?.interlude);
        if (way is { type: AutoInterludeType.AutoInterlude_RunToNextField } run)
        {
            if (field.BattleIdx == 0)
            {
                if (map.hasStartCamera && !IsSwapped) SetCamera(map.startCameraPosition, map.startCameraAngles, map.startCameraFov);
                else ShowField();
            }
            SetCameraMode(CameraMode.Camera_FollowLeftFighters);
            if (run.GetVector3("offset") is var offset && offset != Vector3.Zero && run.GetFloat("fov") is > 0 and var fov)
                SetCustomFollowCameraArgs(offset, fov);
        }
        else if (field.BattleIdx > 0 && way?.type is AutoInterludeType.AutoInterlude_MoveCameraToNextField_Normal
            or AutoInterludeType.AutoInterlude_MoveCameraToNextField_Jump)
        {
            ResetBattleCamera();
            if (way.type == AutoInterludeType.AutoInterlude_MoveCameraToNextField_Jump)
                JumpToCurrentField(Config.defaultFov, way.GetFloat("accy"), 1);
            else TweenToCurrentField(Config.defaultFov, 1, CameraMoveMode.Camera_SyncFocusPosition);
        }
        else ShowField();

        void ShowField() => SetCameraWithFocus(fieldPosition, fieldFocus, Config.defaultFov);
    }

    public CameraMode CurrentCameraMode { get; private set; }
    /// <summary>None leaves the camera where it is.</summary>
    public void SetCameraMode(CameraMode mode)
    {
        StopSpecial();
        CurrentCameraMode = mode;
        customFollow = null;
        untilTarget = untilFov = 0;
    }

    // What the camera that runs along with the left side uses.
    (Vector3 Offset, float Fov)? customFollow;
    /// <summary>After the mode has been set.</summary>
    public void SetCustomFollowCameraArgs(Vector3 offset, float fov) => customFollow = (offset, fov);
    public Vector3 FollowCameraOffset => customFollow?.Offset ?? BattleConfig.Instance.followCameraOffset;
    public float FollowCameraFov => customFollow?.Fov ?? BattleConfig.Instance.followCameraFov;

    public void ResetCameraFovToDefault() { if (Config is not null) currentFov = Config.defaultFov; }

    /// <summary>Puts it somewhere at once, and leaves it there.</summary>
    public void SetCamera(Vector3 targetPosition, Vector3 targetAngles, float targetFov)
    {
        ResetChildTransform();
        (Node.Position, Node.Angles, RealCamera.FieldOfView) = (targetPosition, targetAngles, MathF.Max(targetFov, 0.1f));
        SetCameraMode(CameraMode.Camera_None);
        GetCurrentCameraValues();
    }
    public void SetCameraWithFocus(Vector3 targetPosition, Vector3 targetFocus, float targetFov)
    {
        (toPosition, toFocus, toFov) = (MirrorSwapPosition(targetPosition), targetFocus, targetFov);
        SetCameraMode(CameraMode.Camera_None);
        SetCurrentCamera(autoFov: false, immediate: true);
    }

    /// <summary>Lets it look at one fighter for some seconds.</summary>
    public void LockFighter(Fighter fighter, float fov, float time, bool follow)
    {
        if (Config is null) return;
        var helper = FollowFighterHelper;
        (helper.FollowFighter, helper.TargetOffset, helper.Fov, helper.ContinueTime) =
            (fighter, Vector3.Zero, fov > 0 ? fov : Config.minFov, time > 0 ? time : 100);
        (helper.IsFollow, helper.IsUnscaleTime, helper.UseAutoCameraPosition) = (follow, true, true);
        (helper.FollowSpeedRate, helper.MoveMode) = (2, CameraMoveMode.Camera_SyncFocusPosition);
        helper.Start();
    }

    /// <summary>A replay may show the sides exchanged: then the camera stands on the other side too.</summary>
    bool IsSwapped => battle.OwnSide != 0;
    public Vector3 MirrorSwapPosition(Vector3 position)
    {
        if (!IsSwapped || field is null) return position;
        var local = field.InverseTransformPoint(position);
        return field.TransformPoint(local with { X = -local.X });
    }

    /// <summary>What has moved the camera within its container moves the container instead.</summary>
    public void ResetChildTransform()
    {
        var seen = RealCamera.Node;
        (Node.Position, Node.Rotation) = (seen.Position, seen.Rotation);
        (seen.LocalPosition, seen.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }
}
