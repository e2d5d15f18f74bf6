using System.Globalization;

namespace Velmora.Game;

/// <summary>
/// Line-ups that the server does not know, kept on this machine for each role: one for
/// each kind of stage, and those to which the player has given a name.
/// </summary>
[Scripted]
public sealed class BattleTeamData
{
    const int places = 5;

    readonly OrderedDictionary<int, List<int>> teams = [];
    readonly Dictionary<int, int> captains = [];
    readonly OrderedDictionary<string, (int[] Heroes, int Captain)> presets = [];
    // Whose they are.
    long owner;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static Preferences Store => World.Current.Platform.Preferences;

    /// <summary>Heroes whom the player has lost are left out, and nobody stands behind a gap.</summary>
    public int[] GetTeamByType(int sceneType)
    {
        if (!teams.TryGetValue(sceneType, out var team)) teams[sceneType] = team = [.. new int[places]];
        if (Player.FellowInventory.IsGotFellowList)
            for (var i = 0; i < team.Count; i++)
                if (team[i] > 0 && !Player.FellowInventory.ContainsID(team[i])) team[i] = 0;
        int[] trimmed = [.. team];
        TrimTeamData(trimmed);
        return trimmed;
    }
    public int GetCaptainID(int sceneType) => captains.GetValueOrDefault(sceneType);
    public PlayerActor?[] GetTeamPlayerActorByType(int sceneType) =>
        Array.ConvertAll(GetTeamByType(sceneType), id => id == 0 ? null : Player.FellowInventory.GetFellow(id));

    /// <summary>Who fights on a kind of stage for which heroes are picked one by one; null where the line-up sails.</summary>
    public (PlayerActor[] Heroes, int Captain)? Picked(int sceneType) =>
        sceneType is SceneData.SCENE_TYPE_CHALLENGE or SceneData.SCENE_TYPE_ALLIANCE_COMMON
            && GetTeamPlayerActorByType(sceneType).OfType<PlayerActor>().ToArray() is { Length: > 0 } heroes
            ? (heroes, Leader(heroes, GetCaptainID(sceneType))) : null;

    /// <summary>Without one there are no ultimates. Whoever doesn't come along can't lead, so somebody else does.</summary>
    internal static int Leader(PlayerActor[] heroes, int chosen) =>
        heroes.Any(hero => hero.ID == chosen) ? chosen : heroes.FirstOrDefault(hero => hero.MayLead)?.ID ?? 0;

    public static void TrimTeamData(int[] team) => team.OrderBy(id => id == 0).ToArray().CopyTo(team, 0);

    public void SetTeamByType(int sceneType, int[] team, int captain)
    {
        TrimTeamData(team);
        (teams[sceneType], captains[sceneType]) = ([.. team], captain);
    }
    public void SetTeamByType(int sceneType, PlayerActor?[] team, int captain) =>
        SetTeamByType(sceneType, [.. Enumerable.Range(0, places).Select(place => team.ElementAtOrDefault(place)?.ID ?? 0)], captain);

    public string[] PrefabTeamNames => [.. presets.Keys];
    /// <summary>The list itself: who changes it changes the preset.</summary>
    public int[]? GetPrefabTeamData(string name) => presets.TryGetValue(name, out var preset) ? preset.Heroes : null;
    public int GetPrefabTeamCaptain(string name) => presets.TryGetValue(name, out var preset) ? preset.Captain : 0;
    public void RemovePrefabTeam(string name) => presets.Remove(name);
    public void SetPrefabTeam(string name, int[] teamdata, int captain)
    {
        presets[name] = (teamdata, captain);
        EventMgr.Raise(EID_UI_REFRESH_PREFAB_TEAM, name);
    }

    /// <summary>An empty preset, numbered unless it has a name. One that exists already keeps it.</summary>
    public string CreatePrefabTeam(string? name)
    {
        var number = presets.Count + 1;
        var free = string.IsNullOrEmpty(name) ? $"{number}" : name;
        while (presets.ContainsKey(free)) free = $"{(string.IsNullOrEmpty(name) ? "" : name + " ")}{++number}";
        presets.Add(free, (new int[places], 0));
        return free;
    }

    // Entries of what has been removed stay in the store; the counts hide them.
    public void Save()
    {
        if (owner == 0 || owner != Player.ID) return;
        Write("prefab.count", presets.Count);
        foreach (var (i, (name, preset)) in presets.Index())
        {
            Write($"prefab.key{i}", name);
            Write($"prefab.{i}", Joined(preset.Heroes));
            Write($"prefab.captain.{i}", $"{preset.Captain}");
        }
        Write("type.count", teams.Count);
        if (teams.Count == 0) return;
        Write("type.keys", Joined(teams.Keys));
        foreach (var (type, team) in teams)
        {
            Write($"type.{type}", Joined(team));
            Write($"type.captain.{type}", $"{GetCaptainID(type)}");
        }
    }

    /// <summary>What is here already counts more than what was stored, unless it belongs to somebody else.</summary>
    public void Load()
    {
        if (owner != Player.ID)
        {
            teams.Clear();
            captains.Clear();
            presets.Clear();
            owner = Player.ID;
        }
        for (var i = 0; i < Store.Get(Key("prefab.count"), 0); i++)
            if (Read($"prefab.key{i}") is { Length: > 0 } name && Team($"prefab.{i}") is { } heroes)
                presets.TryAdd(name, ([.. heroes], Number(Read($"prefab.captain.{i}")) ?? 0));
        foreach (var type in Read("type.keys").Split(',').Take(Store.Get(Key("type.count"), 0)).Select(Number).OfType<int>())
        {
            if (!teams.ContainsKey(type) && Team($"type.{type}") is { } team) teams.Add(type, team);
            if (teams.ContainsKey(type) && Number(Read($"type.captain.{type}")) is { } captain) captains.TryAdd(type, captain);
        }
    }

    string Key(string name) => $"{owner}team.{name}";
    void Write(string name, int value) => Store.Set(Key(name), value);
    void Write(string name, string value) => Store.Set(Key(name), value);
    string Read(string name) => Store.Get(Key(name), "");
    static string Joined(IEnumerable<int> ids) => string.Join(',', ids);
    static int? Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;

    // One that cannot be read costs only itself.
    List<int>? Team(string name)
    {
        var ids = Read(name).Split(',').Select(Number).OfType<int>().Take(places).ToList();
        if (ids.Count == places) return ids;
        Log.w("The stored line-up {0} is left out", name);
        return null;
    }
}
