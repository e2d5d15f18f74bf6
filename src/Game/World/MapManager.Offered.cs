using System.Collections;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

/// <summary>A map on its own: what its record says, and its scene. Fights bring theirs with <see cref="BattleScenery"/>.</summary>
[Scripted]
public sealed class MapManager : IDisposable
{
    const int usualTeam = 5;

    readonly List<string> scenes = [];
    int asked;

    public MapItemData? Data { get; private set; }
    public int CurrentID => Data?.id ?? 0;
    public string? BgMusic => Data?.bgmusic;
    public GameMode GameMode => Data?.gameMode ?? GameMode.GameMode_Normal;
    public float MaxTime => Data?.maxTime ?? 0;
    public bool DisableAbort => Data is { disableAbort: true };
    public int BattleCount => Data?.battles?.Length ?? 0;

    public bool IsLoaded { get; private set; }
    public bool IsTriggersLoaded { get; private set; }
    public Node? TriggersGo { get; set; }
    Scene? Level => Data is null ? null : World.Current.Scenes.Find(Data.levelname, ignoreCase: true);
    public Scene CurrentScene => Level ?? World.Current.Scenes.Active;
    public Node? FindRootGameObject(string name) => Level?.Roots.FirstOrDefault(root => root.Name == name);

    public int WinAct => Data?.win_act ?? 0;
    public string? ScriptWin => Data?.script_win;
    public string? ScriptFailed => Data?.script_failed;
    public int MaxHeroCount => Data?.maxHeroCount ?? usualTeam;
    public BattleInfo? GetBattle(int idx) => idx >= 0 && idx < BattleCount ? Data!.battles![idx] : null;
    public string GetScript(int idx) => Data?.scripts?.ElementAtOrDefault(idx) ?? "";

    /// <summary>Somebody explains something here, to those who haven't been through it.</summary>
    public bool EnableGuide => BattleSystemNew.Instance?.Battle is not { HasPassed: true }
        && Data?.battles?.Any(wave => wave.guide_automode || wave.guide_script is { Length: > 0 }) == true;

    /// <summary>What the scene hangs on.</summary>
    public Node? SceneGo => FindRootGameObject(Data?.rootname ?? "") ?? Level?.Roots.FirstOrDefault();

    public int SceneIdx => Level is { } level ? World.Current.Scenes.Loaded.ToList().IndexOf(level) : -1;

    /// <summary>Light that was baked for a level; what isn't there leaves no gap.</summary>
    public void ApplyLightMap(string lmName, int lmCount) => ResMgr.Instance?.LoadMultiTextureAsset(
        $"lightmap/level_{lmName.ToLowerInvariant()}_lm",
        [.. Enumerable.Range(0, lmCount).Select(map => $"Lightmap-{map}_comp_light")], OnLightMapTextures);

    /// <summary>The camera of a field; any group, where the map names none.</summary>
    public MapCameraConfig? GetCameraOfFiled(int id)
    {
        if (Data is not { } map) return null;
        return MapCameraConfig.Find(map.cameraConfigs, id, map.cameraGroup >= 0 ? map.cameraGroup : RandUtils.Rand(0, map.maxGroupId + 1));
    }

    public IEnumerator LoadMapData(int sceneid)
    {
        var own = ++asked;
        (IsLoaded, IsTriggersLoaded) = (false, false);
        // A record that broke off before its scene is none.
        if (DataMgr.Instance.GetMapItemData(sceneid) is not { levelname.Length: > 0 } map) yield break;
        Data = map;
        if (map.additionLevel.Length > 0) yield return Bring(map.additionLevelBundleName, map.additionLevel, own);
        // The map itself is looked at, not what is laid over it.
        World.Current.Scenes.Find(map.additionLevel)?.Roots.FirstOrDefault(root => root.Name == "CameraContainer")?.Active = false;
        yield return Bring(map.bundlename, map.levelname, own);
        if (own != asked) yield break;
        if (FindRootGameObject("SceneCameraConfig")?.Get<SceneCameraConfig>() is { } cameras)
            (map.cameraConfigs, map.maxGroupId) = (cameras.cameraConfigs, cameras.maxGroupId);
        if (SceneObjectPoint.Triggers(map) is { } triggers)
            yield return triggers.For(null, found =>
            {
                if (found is null) return;
                if (own != asked) { found.Destroy(); return; }
                SceneObjectPoint.LoadAll(TriggersGo = found);
            });
        IsLoaded = IsTriggersLoaded = own == asked;
    }

    Load<Scene> Bring(string? bundle, string level, int own)
    {
        var load = Load.Scene(BattleScenery.BuildScenePackageName(bundle ?? level), level);
        // Whoever has left meanwhile doesn't want it over the city.
        load.For(null, scene =>
        {
            if (scene is null) return;
            if (own == asked) scenes.Add(scene.Name); else World.Current.Scenes.Unload(scene.Name);
        });
        return load;
    }

    public void OnLightMapTextures(Texture?[] textures) =>
        World.Current.Drawing.LightMaps = [.. textures.OfType<Texture>().Select(map => ((Texture?)map, (Texture?)null))];

    public void UnloadScene()
    {
        asked++;
        foreach (var scene in scenes) World.Current.Scenes.Unload(scene);
        scenes.Clear();
        IsLoaded = false;
    }
    public void UnloadCurrentAsset()
    {
        if (Data is { } map) ResMgr.Instance.ReleasePackage(BattleScenery.BuildScenePackageName(map.bundlename ?? map.levelname));
    }

    public void Dispose()
    {
        UnloadScene();
        UnloadCurrentAsset();
        TriggersGo.IfAlive()?.Destroy();
        (Data, TriggersGo) = (null, null);
    }
}
