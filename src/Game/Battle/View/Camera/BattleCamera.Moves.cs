using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// Moves that take the camera for a while and then give it back to what it did before.
partial class BattleCamera
{
    Routine? special;
    CameraMode before;
    float moveRate = 1;
    CameraMoveMode moveWay;
    /// <summary>Place, direction and angle arrive together; else each as soon as it can.</summary>
    bool syncSpeed = true;

    public bool IsDoingSpecialCamera => special is { Ended: false };
    public bool IsDoingStartCamera { get; private set; }

    /// <summary>A point in front of a place, as far away as the fight usually is.</summary>
    Vector3 Ahead(Vector3 place, Vector3 angles) =>
        place + Vector3.Transform(Vector3.UnitZ, Turn.Of(angles)) * (Config?.offset ?? Vector3.One).Length();

    /// <summary>One that runs already ends where it is; what it would have gone back to stays.</summary>
    void Begin(CameraMode mode, IEnumerator course, float rate, CameraMoveMode way)
    {
        var back = IsDoingSpecialCamera ? before : CurrentCameraMode;
        // A clip towards which it was gliding would hold it up.
        if (mode != CameraMode.Camera_FbxAnimSmoothIn && clip.IfAlive() is { immediateChange: false }) StopFbxAnim();
        SetCameraMode(mode);
        (before, moveRate, moveWay) = (back, MathF.Abs(rate) < 1e-5f ? 1 : rate, way);
        special = Run(course);
    }
    void GiveBack()
    {
        special = null;
        SetCameraMode(before);
    }
    void StopSpecial()
    {
        special?.Stop();
        (special, moveRate, moveWay) = (null, 1, CameraMoveMode.Camera_SyncFocusPosition);
    }

    public void TweenTo(Vector3 targetPosition, Vector3 targetFocus, float targetFov, float tweenSpeedRate, CameraMoveMode tweenMoveMode)
    {
        (toPosition, toFocus, toFov) = (targetPosition, targetFocus, targetFov);
        Begin(CameraMode.Camera_TweeningMove, Arrive(), tweenSpeedRate, tweenMoveMode);
    }
    /// <summary>Nobody waits for it longer than this.</summary>
    IEnumerator Arrive()
    {
        const float most = 10;
        for (var due = Clock.Real + most; !IsCurrentCloseToTarget && Clock.Real < due;) yield return null;
        GiveBack();
    }
    public void TweenToWithAngle(Vector3 targetPosition, Vector3 targetAngles, float targetFov, float tweenSpeedRate,
        CameraMoveMode tweenMoveMode) =>
        TweenTo(targetPosition, Ahead(targetPosition, targetAngles), targetFov, tweenSpeedRate, tweenMoveMode);
    /// <summary>From beside something that looks ahead, at so much distance from it.</summary>
    public void TweenToLookAt(Vector3 focus, Vector3 focusForward, float distance, float rightOffset, float upOffset, float fov,
        float tweenSpeedRate) =>
        TweenTo(Beside(focus, focusForward, distance, rightOffset, upOffset), focus, fov, tweenSpeedRate, moveWay);
    /// <summary>The same at once; there it stays.</summary>
    public void SetCameraLookAt(Vector3 focus, Vector3 focusForward, float distance, float rightOffset, float upOffset, float fov) =>
        SetCameraWithFocus(Beside(focus, focusForward, distance, rightOffset, upOffset), focus, fov);
    static Vector3 Beside(Vector3 focus, Vector3 forward, float distance, float right, float up) =>
        focus + Vector3.Cross(BattleMath.Up, forward) * distance + BattleMath.Up * up + forward * right;

    public void TweenToCurrentField(float fov, float tweenSpeedRate, CameraMoveMode tweenMoveMode) =>
        TweenTo(MirrorSwapPosition(fieldPosition), fieldFocus, fov, tweenSpeedRate, tweenMoveMode);

    /// <summary>Flies in a curve, like a stone: the stronger the fall, the higher it rises first.</summary>
    public void JumpTo(Vector3 targetPosition, Vector3 targetFocus, float targetFov, float accY, float jumpSpeedRate)
    {
        (toPosition, toFocus, toFov) = (targetPosition, targetFocus, targetFov);
        Begin(CameraMode.Camera_TweeningJump, Course(), jumpSpeedRate, CameraMoveMode.Camera_SyncFocusPosition);

        IEnumerator Course()
        {
            var (way, pace) = (targetPosition - currentPosition, (Config?.moveSpeed ?? 30) * SpeedRate);
            var flat = way with { Y = 0 };
            var time = flat.Length() / pace;
            if (time > 0)
                for (var speed = flat / time + BattleMath.Up * (accY * time / 2 + way.Y / time); time > 0;)
                {
                    var passed = Clock.RealDelta;
                    time -= passed;
                    currentFocus = BattleMath.MoveTowards(currentFocus, targetFocus, pace * passed);
                    currentPosition += speed * passed;
                    speed -= BattleMath.Up * (accY * passed);
                    SetCurrentCamera(autoFov: false, immediate: false);
                    yield return null;
                }
            CurrentCameraMode = CameraMode.Camera_TweeningMove;
            yield return Arrive();
        }
    }
    public void JumpToCurrentField(float fov, float accY, float jumpSpeedRate) =>
        JumpTo(MirrorSwapPosition(fieldPosition), fieldFocus, fov, accY, jumpSpeedRate);

    /// <summary>The opening shot of a wave: from one given view to the next.</summary>
    /// <param name="tweenTo">The first one isn't jumped to.</param>
    public void PerformStartCamera(MapCameraConfig cfg, bool tweenTo)
    {
        if (cfg is not { startPositions: { Length: > 0 } places, startAngles: { } angles, startFovs: { } fovs }
            || angles.Length < places.Length || fovs.Length < places.Length)
        {
            Log.E("The opening shot of camera {0} lacks places, angles or fields of view", cfg.id);
            return;
        }
        (IsDoingStartCamera, syncSpeed) = (true, cfg.syncStartSpeed);
        start = Run(Course());

        IEnumerator Course()
        {
            if (!tweenTo) SetCamera(places[0], angles[0], fovs[0]);
            for (var i = tweenTo ? 0 : 1; i < places.Length; i++)
            {
                TweenToWithAngle(places[i], angles[i], fovs[i], cfg.startSpeed, CameraMoveMode.Camera_SyncFocusPosition);
                while (IsDoingSpecialCamera) yield return null;
            }
            (IsDoingStartCamera, syncSpeed) = (false, true);
        }
    }
    Routine? start;
    public void StopStartCamera()
    {
        if (!IsDoingStartCamera) return;
        start?.Stop();
        (IsDoingStartCamera, syncSpeed) = (false, true);
        if (IsDoingSpecialCamera) { special!.Stop(); GiveBack(); }
    }

    /// <summary>Looks at whoever casts or suffers a skill, as the skill wants it.</summary>
    public void PerformSkillCamera(Fighter? skillFighter, Fighter? targetFighter, SkillActionCameraInfo info)
    {
        if (skillFighter is null || Config is not { enableSkillCamera: true }) return;
        var helper = FollowFighterHelper;
        (helper.FollowFighter, helper.Fov) = (info.looktype != 0 ? targetFighter ?? skillFighter : skillFighter,
            MathF.Abs(info.fov) < 1e-5f ? Config.minFov : info.fov);
        var distance = info.distance;
        if (distance == 0 && !distances.TryGetValue(info, out distance)) distances[info] = distance = Config.offset.X;
        (helper.TargetOffset, helper.CameraOffset) =
            (new(0, info.lookoffsety, info.lookoffsetx), new(distance, info.offsety, info.offsetx));
        if (helper.CameraOffset == Vector3.Zero) helper.CameraOffset = Config.offset;
        (helper.FollowSpeedRate, helper.ContinueTime, helper.MoveMode) =
            (info.followSpeedRate == 0 ? 1 : info.followSpeedRate, info.time, (CameraMoveMode)info.moveMode);
        (helper.IsFollow, helper.UseAutoCameraPosition) = (true, false);
        helper.Start();
    }
    /// <summary>Skills that say nothing of a distance keep the one of the first field.</summary>
    readonly Dictionary<SkillActionCameraInfo, float> distances = [];

    /// <summary>The clip that leads the camera now, or towards which it glides.</summary>
    CameraFbxAnim? clip;
    /// <summary>The picture comes from elsewhere than from the fight.</summary>
    internal bool HasCutAway => clip.IfAlive() is { immediateChange: true };
    /// <summary>A clip leads it, or a movement of the map's own carries its container.</summary>
    public bool IsPlayingAnimation =>
        clip.IfAlive() is { IsPlaying: true }
        || Node.Get<MotionPlayer>() is { Enabled: true, IsPlaying: true } || Node.Get<Animator>() is { Enabled: true };

    /// <param name="smoothIn">The camera glides into the clip's first view before it follows.</param>
    public void PlayFbxAnim(Node? followGo, string name, float fov, string? cameraNodeName, string? targetNodeName, bool smoothIn)
    {
        if (!followGo.IsAlive()) return;
        if (BattlePrecacheManager.Instance.GetMonsterPrefabGo(name) is not { } shown)
        {
            Log.E("There is no camera clip \"{0}\"", name);
            return;
        }
        StopFbxAnim();
        shown = shown.Copy(followGo, active: false);
        (shown.LocalPosition, shown.LocalRotation, shown.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        clip = shown.Need<CameraFbxAnim>();
        (clip.controlCamera, clip.autoDestroy, clip.immediateChange) = (Node, true, !smoothIn);
        if (fov > 0) clip.fov = fov;
        if (cameraNodeName is { Length: > 0 }) clip.cameraNode = shown.Find(cameraNodeName);
        if (targetNodeName is { Length: > 0 }) clip.targetNode = shown.Find(targetNodeName);
        shown.Active = true;
        if (smoothIn) Begin(CameraMode.Camera_FbxAnimSmoothIn, Glide(clip), 3, CameraMoveMode.Camera_SyncFocusPosition);
    }

    IEnumerator Glide(CameraFbxAnim towards)
    {
        const float near = 0.25f;
        do
        {
            toPosition = towards.CameraPosition;
            toFocus = toPosition + Vector3.Normalize(towards.TargetPosition - toPosition) * (Config?.offset ?? Vector3.One).Length();
            toFov = towards.fov;
            yield return null;
            if (Vector3.DistanceSquared(currentPosition, toPosition) < near && Vector3.DistanceSquared(currentFocus, toFocus) < near
                && MathF.Abs(currentFov - toFov) < 1) towards.immediateChange = true;
        }
        while (towards is { IsAlive: true, IsPlaying: true, immediateChange: false });
        GiveBack();
    }

    public void StopFbxAnim()
    {
        clip.IfAlive()?.Node.Destroy();
        clip = null;
    }
    /// <summary>Whatever moves its container stops as well.</summary>
    public void StopAllAnimation()
    {
        Node.Get<Animator>()?.Enabled = false;
        Node.Get<MotionPlayer>()?.Stop();
        StopFbxAnim();
    }
    /// <summary>Back in its container and free of all that led it.</summary>
    public void ResetBattleCamera()
    {
        StopAllAnimation();
        ResetChildTransform();
        RealCamera.Node.Active = true;
    }
}
