using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// What a shown battle needs of its map, apart from the fight: the scene with its cameras, another one over it, and what its story
/// will show. The battle's listener makes one, starts it when the battle asks, and waits until nothing is loading.
/// </summary>
public sealed class BattleScenery(LogicBattle battle) : IDisposable
{
    const string cameraContainer = "CameraContainer", realTimeLight = "RealTimeLight", realTimeShadow = "realtime_shadow",
        transition = "EFX_TransitionBattle";

    readonly List<string> scenes = [];
    readonly Dictionary<string, Node> animations = [];
    LoadPreLoadAssetTask? preload;
    SceneCameraConfig? cameras;
    int loading;
    bool disposed;

    MapItemData Map { get; } = battle.BattleScene.Map;
    public bool IsLoading => loading > 0;
    public Node? CameraContainer { get; private set; }
    /// <summary>The camera of the present wave; none for the usual one.</summary>
    public MapCameraConfig? CurrentMapCameraConfig { get; private set; }

    /// <summary>A stage that has been passed shows its fight alone.</summary>
    public void StartLoad()
    {
        if (Map.levelname.Length > 0) LoadScene(Map.bundlename, Map.levelname, OnMap);
        // Few maps have somebody who looks on.
        if (SceneObjectPoint.Triggers(Map) is { } people)
            Begin(people, found => SceneObjectPoint.LoadAll(triggers = found), found => found.Destroy());
        if (battle.HasPassed) return;
        foreach (var wave in Map.battles ?? [])
            foreach (var name in new[] { wave.prefab_before_interlude, wave.prefab_post_battle, wave.prefab_post_interlude })
                if (name is { Length: > 0 }) LoadAnimation(name);
        if (Array.Exists(Map.battles ?? [], wave => wave.guide_automode || wave.guide_script is { Length: > 0 }))
            Begin(Load.One("ui/lead", "BattleUILead", under: UIManager.IsValid ? UIManager.Instance.UIRoot : null),
            found => (lead = found).Need<BattleLead>(), found => found.Destroy());
    }
    Node? lead, triggers;

    /// <summary>Brings the place anew while the fight goes on, for whoever works on it.</summary>
    public void ReloadSceneOnly()
    {
        var mode = BattleCamera.Instance?.CurrentCameraMode ?? CameraMode.Camera_None;
        UnloadScene();
        if (Map.levelname.Length > 0) LoadScene(Map.bundlename, Map.levelname, scene =>
        {
            OnMap(scene);
            if (battle.IsShowToRenderTexture || BattleCamera.ResetInstance(CameraContainer, battle) is not { } camera) return;
            camera.SetCurrentField(battle.CurrentBattleField, new(CurrentMapCameraConfig));
            camera.SetCameraMode(mode);
        });
    }
    public void UnloadScene()
    {
        foreach (var scene in scenes) World.Current.Scenes.Unload(scene);
        scenes.Clear();
        preload?.Dispose();
        preload = null;
        ResMgr.Instance?.Clean();
    }

    public void LoadAnimation(string name) => Begin(Load.One(name, name), animation =>
    {
        animation.Active = false;
        if (animations.Remove(name, out var former)) former.Destroy();
        animations[name] = animation;
    }, animation => animation.Destroy());

    public static string BuildScenePackageName(string bundleName) => "map_scene/" + bundleName.ToLowerInvariant().Replace(".u3d", "");

    void LoadScene(string? bundle, string level, Action<Scene> arrived) =>
        Begin(Load.Scene(BuildScenePackageName(bundle ?? level), level), scene =>
    {
        scenes.Add(level);
        arrived(scene);
    }, scene => World.Current.Scenes.Unload(scene.Name));

    /// <param name="tooLate">Takes away what arrives after the end of the battle.</param>
    void Begin<T>(Load<T> load, Action<T>? arrived = null, Action<T>? tooLate = null) where T : class
    {
        loading++;
        load.For(null, result =>
        {
            loading--;
            if (result is not null) (disposed ? tooLate : arrived)?.Invoke(result);
        });
    }

    void OnMap(Scene scene)
    {
        Node? Root(string name) => scene.Roots.FirstOrDefault(root => root.Name == name);
        // Whoever watches from the other side has the same view.
        if (battle.OwnSide != 0)
            foreach (var root in scene.Roots.Where(root => root.Name != cameraContainer))
                (root.Position, root.Rotation) = (root.Position * new Vector3(-1, 1, -1), Turn.Of(new(0, 180, 0)) * root.Rotation);
        (CameraContainer, cameras) = (Root(cameraContainer), Root("SceneCameraConfig")?.Get<SceneCameraConfig>());
        // The lights and shadows that follow the clock are not for fights.
        Root(realTimeLight)?.Active = false;
        scene.Roots.FirstOrDefault(root => root.Name.StartsWith(realTimeShadow, StringComparison.Ordinal))?.Active = false;

        var camera = CameraContainer?.Find("Camera");
        if (battle.IsShowToRenderTexture)
        {
            camera?.LocalPosition = new(0, -1, 13);
            camera?.Get<Camera>()?.Enabled = false;
            World.Current.Scenes.FindActive("assets_arena")?.Active = false;
            return;
        }
        if (camera?.Get<Camera>() is null) Log.E("The map {0} has no camera", Map.levelname);
        if (camera is not null && camera.Find(transition) is null) Begin(Load.One("fight-effect", transition, under: camera), effect =>
        {
            effect.Active = false;
            (effect.LocalPosition, effect.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        });
        // The second time around it all happens in worse weather.
        if (battle.DungeonType == SceneData.SCENE_TYPE_ELITE) SceneSetting.Bring(scene, Forecast.Storm);
        // On the Thousand Steps it belongs to the view.
        var steps = battle.DungeonType == SceneData.SCENE_TYPE_TOWER;
        if (battle.HasPassed && !steps) return;
        if (Map.preloadname.Length > 0) Begin(Preload(Map.preloadname));
        if (Map.additionLevel.Length > 0) LoadScene(Map.additionLevelBundleName, Map.additionLevel, over =>
        {
            over.Roots.FirstOrDefault(root => root.Name == cameraContainer)?.Active = false;
            if (steps) GameMgr.Player.TowerMgr.InitScene(over);
        });
    }

    /// <param name="name">A package and an asset with a colon between them, or one name for both.</param>
    Load<Node> Preload(string name)
    {
        var (package, asset) = name.IndexOf(':') is > 0 and var colon ? (name[..colon], name[(colon + 1)..]) : (name, name);
        return new("preload " + name, manager => [preload = new(manager, package.ToLowerInvariant(), asset)], _ => null);
    }

    /// <summary>Chooses among the cameras for a wave's field; by chance, where the map names no group.</summary>
    public void ChooseCamera(BattleInfo wave)
    {
        var fitting = Array.FindAll(cameras?.cameraConfigs ?? Map.cameraConfigs ?? [], camera => camera.id == wave.fieldid);
        CurrentMapCameraConfig = fitting.Length == 0 ? null
            : fitting[Map.cameraGroup < 0 ? RandUtils.Rand(0, fitting.Length) : Math.Min(Map.cameraGroup, fitting.Length - 1)];
    }
    public BattleField? ForcedField => CurrentMapCameraConfig is { forceField: true } camera
        ? new(camera.id, camera.fieldCenter, camera.fieldForward, camera.fieldSize) : null;

    /// <summary>An animation of the battle's story, hidden until somebody shows it.</summary>
    public Node? Animation(string name) => animations.GetValueOrDefault(name).IfAlive();
    public void EndAnimation(string name) { if (animations.Remove(name, out var animation)) animation.Destroy(); }

    public void Dispose()
    {
        if (disposed) return;
        disposed = true;
        foreach (var scene in scenes) World.Current.Scenes.Unload(scene);
        foreach (var animation in animations.Values) animation.IfAlive()?.Destroy();
        preload?.Dispose();
        lead.IfAlive()?.Destroy();
        triggers.IfAlive()?.Destroy();
        (CameraContainer, CurrentMapCameraConfig, cameras) = (null, null, null);
    }
}
