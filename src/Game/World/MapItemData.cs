namespace Velmora.Game;

public enum GameMode { GameMode_Normal, GameMode_Escape, GameMode_Resource }

/// <summary>A map on which fights take place: where, in which waves, and how each is entered.</summary>
[Awaits("the maps")]
public sealed partial class MapItemData
{
    public int id { get; init; }
    public string levelname = "", triggername = "", bgmusic = "", script_win = "", script_failed = "";
    public BattleInfo[]? battles;
    public int cameraGroup = -1;
    public GameMode gameMode;
    public bool disableAbort;
    /// <summary>In seconds; 0 for none.</summary>
    public float maxTime;

    /// <summary>One record for each id; none without any.</summary>
    public static MapItemData[]? CreateMapItems(JsonValue json) => json["id"] switch
    {
        { IsNone: true } => null,
        { Kind: JsonKind.List } ids => [.. ids.Select(id => Read(json, id.Int()))],
        var id => [Read(json, id.Int())],
    };

    static MapItemData Read(JsonValue json, int id) => new()
    {
        id = id,
        levelname = json.Text("levelname", ""), triggername = json.Text("triggername", "triggers_" + json.Text("levelname", "")), bgmusic = json.Text("bgmusic", ""),
        script_win = json.Text("script_win", ""), script_failed = json.Text("script_failed", ""),
        battles = json.Has("battle") ? [.. json["battle"].Select(wave => new BattleInfo(id, wave))] : null,
        cameraGroup = json.Int("camera_group", -1), gameMode = (GameMode)json.Int("gamemode", 0), disableAbort = json.Int("disable_abort", 0) != 0, maxTime = json.Int("maxtime", 0),
    };
}
