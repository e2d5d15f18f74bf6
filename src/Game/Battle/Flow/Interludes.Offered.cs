using System.Collections;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

// What a map shows between its waves, and how high anybody may be knocked.
partial class BattleSystem
{
    static float Passed => World.Current.Clock.Delta;

    public bool IsPlayingInterludePrefab { get; private set; }

    /// <summary>One that isn't there is loaded first.</summary>
    /// <param name="autoHide">It is taken away afterwards; otherwise its last picture stays.</param>
    public void PlayInterludePrefab(string name, bool hideCurrentCamera, bool autoHide) =>
        Host?.Run(DoPlayInterludePrefab(name, hideCurrentCamera, autoHide));

    IEnumerator DoPlayInterludePrefab(string name, bool hideCurrentCamera, bool autoHide)
    {
        const float patience = 3;
        IsPlayingInterludePrefab = true;
        try
        {
            LoadInterludeGameObject(name, name);
            for (var waited = 0f; GetInterludeGameObject(name) is null && waited < patience; waited += Passed) yield return null;
            Host?.DoAnimation(name, hideCurrentCamera, stays: !autoHide);
            while (Host is IBattleListener { IsPlayingAnimation: true }) yield return null;
            if (autoHide) Host?.Scenery?.EndAnimation(name);
        }
        finally { IsPlayingInterludePrefab = false; }
    }

    readonly Dictionary<string, Load<Node>> playPrefabs = [];

    /// <summary>Shows something once more from its beginning; the first time it is loaded. It stays.</summary>
    /// <param name="name">"package:asset", or a path whose last part is also the asset's name.</param>
    public IEnumerator LoadAndPlay(string name)
    {
        const float patience = 10;
        var (package, asset) = name.Split(':') is [var before, var after] ? (before, after) : (name, name[(name.LastIndexOf('/') + 1)..]);
        if (!playPrefabs.TryGetValue(asset, out var load) || load is { Done: true } && !load.Result.IsAlive())
            playPrefabs[asset] = load = Load.One(package, asset).For(this);
        for (var waited = 0f; !load.Done && waited < patience; waited += Passed) yield return null;
        if (load.Result.IfAlive() is not { } shown) yield break;
        shown.Active = false;
        shown.Active = true;
    }

    public AutoInterludeInfo? CurrentAutoInterlude { get; set; }
    public bool IsInAutoInterlude { get; private set; }

    /// <summary>
    /// Leads the camera to the present field, in the way that the map wants, and through the opening shot that waits there.
    /// </summary>
    public IEnumerator DoAutoInterludeWithStartCamera(AutoInterludeInfo interludeInfo, MapCameraConfig? cfg)
    {
        if (BattleCamera.Instance is not { } camera) yield break;
        camera.ResetBattleCamera();
        var (jumps, fov) = (interludeInfo.type == AutoInterludeType.AutoInterlude_MoveCameraToNextField_Jump,
            camera.Config?.defaultFov ?? 0);
        var opening = cfg is { hasStartCamera: true, startPositions.Length: > 0, startAngles.Length: > 0, startFovs.Length: > 0 }
            ? cfg : null;
        switch (interludeInfo.type)
        {
            case AutoInterludeType.AutoInterlude_RunToNextField:
                camera.SetCameraMode(CameraMode.Camera_FollowLeftFighters);
                if (interludeInfo.GetVector3("offset") is var offset && offset != default
                    && interludeInfo.GetFloat("fov") is not 0 and var wide)
                    camera.SetCustomFollowCameraArgs(offset, wide);
                yield break;
            case AutoInterludeType.AutoInterlude_MoveCameraToNextField_Jump when opening is not null:
                camera.JumpToWithAngle(opening.startPositions![0], opening.startAngles![0], opening.startFovs![0],
                    interludeInfo.GetFloat("accy"), 1);
                break;
            case AutoInterludeType.AutoInterlude_MoveCameraToNextField_Jump:
                camera.JumpToCurrentField(fov, interludeInfo.GetFloat("accy"), 1);
                break;
            case AutoInterludeType.AutoInterlude_MoveCameraToNextField_Normal when opening is not null:
                camera.TweenToWithAngle(opening.startPositions![0], opening.startAngles![0], opening.startFovs![0], 1,
                    CameraMoveMode.Camera_SyncFocusPosition);
                break;
            case AutoInterludeType.AutoInterlude_MoveCameraToNextField_Normal:
                camera.TweenToCurrentField(fov, 1, CameraMoveMode.Camera_SyncFocusPosition);
                break;
            default: yield break;
        }
        IsInAutoInterlude = true;
        try { while (camera.IsAlive && camera.IsDoingSpecialCamera) yield return null; }
        finally { IsInAutoInterlude = false; }
        if (opening is not null && camera.IsAlive) camera.PerformStartCamera(opening, tweenTo: false);
    }

    (LogicBattle? Battle, float Height, double At) lowered;

    /// <summary>How high a knock may send anybody now. It recovers, a moment after it was lowered last.</summary>
    public float CurrentMaxHitFlyHeight
    {
        get
        {
            const float moment = 0.2f;
            var config = BattleConfig.Instance;
            if (CurrentBattle is not { } battle || lowered.Battle != battle) return config.maxHitFlyHeight;
            var recovering = MathF.Max(0, (float)(World.Current.Clock.Now - lowered.At) - moment);
            return MathF.Min(config.maxHitFlyHeight, lowered.Height + recovering * config.maxHitFlyHeightRecoverSpeed);
        }
    }
    public void DecreaseMaxHitFlyHeight() => lowered =
        (CurrentBattle, CurrentMaxHitFlyHeight * BattleConfig.Instance.maxHitFlyHeightDecreaseRate, World.Current.Clock.Now);
}
