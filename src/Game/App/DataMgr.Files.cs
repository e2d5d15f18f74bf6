namespace Velmora.Game;

// The configuration files of the package "config", read when they are first asked for.
partial class DataMgr
{
    const string package = "config", mapList = "map", catalogue = "map_catalog", dialogues = "PlotDialogue";

    // By name: the maps of all files together, roles, dialogues.
    readonly Dictionary<string, JsonValue> m_Data = [];
    Dictionary<int, MapItemData>? maps;
    PlotDialogueData? m_DialogueData;

    public MapItemData? GetMapItemData(int id) => GetAllMaps().GetValueOrDefault(id);

    public Dictionary<int, MapItemData> GetAllMaps()
    {
        if (maps is not null) return maps;
        maps = [];
        foreach (var record in MapFiles())
        {
            // One bad record must not cost the others.
            try { foreach (var map in MapItemData.CreateMapItems(record) ?? []) maps[map.id] = map; }
            catch (JsonException problem) { Log.e("A map is left out: {0}", problem.Message); }
        }
        return maps;
    }

    /// <summary>Has the map files read again at the next look.</summary>
    public void ResetMapData()
    {
        m_Data.Remove(mapList);
        maps = null;
    }

    JsonValue MapFiles()
    {
        if (m_Data.TryGetValue(mapList, out var all)) return all;
        all = JsonValue.List();
        Add(mapList, missing: false);
        foreach (var file in TryRead(catalogue, missing: false) ?? [])
            if (file.Kind == JsonKind.Text && file.Text() != mapList) Add(file.Text(), missing: true);
        return m_Data[mapList] = all;

        void Add(string name, bool missing) { foreach (var record in TryRead(name, missing) ?? []) all.Add(record); }
    }

    /// <param name="missing">Whether a missing file is worth a report.</param>
    static JsonValue? TryRead(string name, bool missing)
    {
        try { return ResMgr.Instance?.LoadTextAsset(package, name + ".bytes") is null && !missing ? null : Read(name); }
        catch (JsonException problem) { Log.SE("read map file '{0}' error : {1} {2}", name, problem.StackTrace, problem.Message); }
        return null;
    }

    static JsonValue Read(string name) => ResMgr.Instance?.LoadTextAsset(package, name + ".bytes") is { } file
        ? JsonText.Read(file.Bytes, name) : throw new JsonException($"There is no {name} in the package {package}");

    JsonValue Once(string name) => m_Data.TryGetValue(name, out var known) ? known : m_Data[name] = Read(name);

    /// <summary>A new description of a role, from the file of its name.</summary>
    public RoleData GetRoleData(string name) => new(Once(name));
    public PlotDialogueData DialogueData => m_DialogueData ??= new(TryRead(dialogues, missing: false));
}
