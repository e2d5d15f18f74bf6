using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// A map on which fights take place: its scenes, its waves, its cameras and who may enter. Its id is that of the dungeon.
/// </summary>
[Scripted]
public sealed class MapItemData : BattleMap
{
    public int id { get; init; }
    /// <summary>A scene that may be laid over that of the map.</summary>
    public string additionLevel = "";
    public string? bundlename, additionLevelBundleName;
    public string? name, rootname, lightmap, description;
    public int lightmapcount;
    public string preloadname = "";
    public string[]? scripts;
    public int maxHeroCount, minHeroCount;
    /// <summary>Heroes whom the map brings along, and the one who leads.</summary>
    public int[]? assistList;
    public int assistCaptain;
    public bool hasStartCamera;
    public Vector3 startCameraPosition, startCameraAngles;
    public float startCameraFov;
    /// <summary>1 shows a text and a picture while the map loads, 2 an object.</summary>
    public int loadingType;
    public string? loadingText, loadingImage, loadingPrefab;
    /// <summary>-1 for any.</summary>
    public int cameraGroup = -1;
    public int maxGroupId;
    public MapCameraConfig[]? cameraConfigs;
    public int win_act;

    public MapItemData() { }

    /// <summary>A record that goes wrong keeps what was read until then.</summary>
    public MapItemData(JsonValue record, int inputId)
    {
        id = inputId >= 1 ? inputId : Number(record["id"]);
        try { Read(record); }
        catch (Exception problem) when (problem is JsonException or FormatException or OverflowException)
        {
            Log.E("load map item failed: {0}, {1}", problem.StackTrace, problem.Message);
            Log.E("json detail : {0}", record);
        }
    }

    /// <summary>One map for each id; none without any.</summary>
    public static MapItemData[]? CreateMapItems(JsonValue record) => record["id"] switch
    {
        { IsNone: true } => null,
        { Kind: JsonKind.List } ids => [.. ids.Select(id => new MapItemData(record, Number(id)))],
        _ => [new(record, 0)],
    };

    void Read(JsonValue record)
    {
        // Fights that nobody sees need no scene.
        levelname = Text("levelname", "") ?? "";
        name = Text("name", "");
        additionLevel = Text("addlevel", "") ?? "";
        if (additionLevel.Length > 0) additionLevelBundleName = Text("addlevelbundle", additionLevel + ".u3d");
        (rootname, bundlename) = (Text("rootname", levelname), Text("bundlename", levelname + ".u3d"));
        (lightmap, lightmapcount) = (Text("lightmap", levelname), Int("lightmapcount", 2));
        triggername = Text("triggername", "triggers_" + levelname) ?? "";
        LoadCameraConfig(Text("cameraconfig", "camera_" + levelname) ?? "");
        (bgmusic, preloadname, description) = (Text("bgmusic", "") ?? "", Text("preload", "") ?? "", Text("description", ""));
        if (record.Has("scripts")) scripts = [.. record.Elements("scripts").Select(script => script.Text())];
        if (record.Has("battle")) battles = [.. record.Elements("battle").Select(wave => new BattleInfo(id, wave))];

        (maxHeroCount, minHeroCount) = (Int("maxhero", 5), Int("minhero", 1));
        if (record.Has("assist")) assistList = [.. record.Elements("assist").Select(hero => Whole(hero.Text()))];
        maxHeroCount = Math.Min(maxHeroCount, 5 - (assistList?.Length ?? 0));
        // Without help somebody has to go.
        if (assistList is not { Length: > 0 }) minHeroCount = Math.Max(minHeroCount, 1);
        if (record.Has("captain")) assistCaptain = Whole(record.Text("captain"));
        if (assistList is not null && !assistList.Contains(assistCaptain)) assistCaptain = 0;

        if (record.Has("startcamera"))
        {
            var start = record.Elements("startcamera");
            float Part(int place) => start[place].Float() / 100;
            if (start.Count < 7) throw new JsonException("startcamera needs seven numbers");
            (startCameraPosition, startCameraAngles, startCameraFov) =
                (new(Part(0), Part(1), Part(2)), new(Part(3), Part(4), Part(5)), start[6].Float());
            hasStartCamera = true;
        }
        (script_win, script_failed) = (Text("script_win", null), Text("script_failed", null));
        loadingType = Int("loadingtype", 0);
        if (loadingType == 2) loadingPrefab = Text("loading_prefab", null);
        if (loadingType == 1) (loadingText, loadingImage) = (Text("loading_text", null), Text("loading_img", null));
        (cameraGroup, gameMode, win_act) = (Int("camera_group", -1), (GameMode)Int("gamemode", 0), Int("win_act", 0));
        (disableAbort, maxTime) = (Int("disable_abort", 0) != 0, Int("maxtime", 0));

        string? Text(string key, string? or) => !record.Has(key) ? or : record[key].Kind == JsonKind.Text ? record.Text(key) : null;
        int Int(string key, int or) => record.Has(key) ? Number(record[key]) : or;
    }

    /// <summary>Parts of a number are cut off; what is no number is 0.</summary>
    static int Number(JsonValue value) => value.IsNumber ? (int)value.Real() : 0;
    static int Whole(string text) => int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>They take the places of those for the same fields and groups, until the maps are read again.</summary>
    public void TakeCameras(MapCameraConfig[] given) => cameraConfigs =
        [.. (cameraConfigs ?? []).Where(old => !Array.Exists(given, camera => (camera.id, camera.groupID) == (old.id, old.groupID))),
            .. given];

    /// <summary>A missing or damaged file leaves the map without cameras of its own.</summary>
    public void LoadCameraConfig(string cfgName)
    {
        cameraConfigs = null;
        if (ResMgr.Instance?.LoadTextAsset("config", cfgName + ".bytes") is { } file && JsonText.TryRead(file.Text, out var cameras))
            try { cameraConfigs = [.. cameras.Elements().Select(camera => new MapCameraConfig(camera))]; }
            catch (Exception problem) when (problem is JsonException or FormatException) { }
    }
}
