using System.Text;

namespace Velmora.ContentBuilder;

/// <summary>
/// Records that the game reads as JSON or as plain lines: config/map.json becomes "map.bytes" in the package
/// config, with the maps of the chapters' stages. The cameras of config/camera.json and the fields of
/// config/triggers.json are for every map that has none of its own, like config/camera_deck.json.
/// </summary>
static class Config
{
    const string maps = "config/map.json", words = "config/flyword_cfg.json", plots = "config/PlotDialogue.json";
    static readonly string[] shared = ["camera", "triggers"];

    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        var files = content.Files("config");
        if (files.Count == 0) return [];
        var levels = content.Has(maps) ? Levels(content).Distinct().ToArray() : [];
        return [Job.Pack("config", [.. files, .. content.Files("tables/chapters"), .. content.Files("tables/modes"),
            .. content.Files("tables/crew"), .. content.Files("tables/isles"), .. content.Files("tables/sea")],
        [
            .. files.Where(file => !shared.Any(kind => file == Shared(kind))).Select(file => new Entry(Content.Name(file) + ".bytes",
                () => file.EndsWith(".json") ? Json(content, file) : content.Bytes(file))),
            .. shared.Where(kind => content.Has(Shared(kind)))
                .SelectMany(kind => levels.Where(level => !content.Has($"config/{kind}_{level}.json"))
                .Select(level => new Entry($"{kind}_{level}.bytes", () => Json(content, Shared(kind))))),
            .. Players(content).Select(who => new Entry(who + ".bytes", () => Encoding.UTF8.GetBytes(Role(who).ToString()))),
        ])];
    }

    /// <summary>Everybody who plays in the scenes between the chapters.</summary>
    static IEnumerable<string> Players(Content content) =>
        content.Has(plots)
            ? content.Json(plots).Elements("PlotDialogue").Select(line => line.Text("Config")).Distinct() : [];

    static JsonValue Role(string name)
    {
        var ai = new JsonValue();
        foreach (var field in (string[])["attack_cd", "move_distance", "move_time", "jump_distance", "jump_time", "jump_speed",
            "down_speed", "warning_distance"]) ai[field] = 0;
        var model = new JsonValue
        {
            ["key"] = name, ["model"] = JsonValue.List("monster/" + name.ToLowerInvariant(), name), ["texture"] = "",
        };
        return new() { ["model"] = JsonValue.List(model), ["animation"] = JsonValue.List(), ["ai"] = ai };
    }

    static string Shared(string kind) => $"config/{kind}.json";
    static byte[] Json(Content content, string file) => Encoding.UTF8.GetBytes(
        (file == maps ? Maps(content) : file == words ? Words(content) : content.Json(file)).ToString());

    /// <summary>Wherever a fight comes from, its place says which music plays there.</summary>
    static JsonValue Maps(Content content)
    {
        var places = content.Json(maps);
        var music = places.DistinctBy(Level).ToDictionary(Level, place => place.Text("bgmusic", ""));
        JsonValue[] fights = [.. Chapters.Maps(content), .. Modes.Maps(content), .. SunkenHall.Maps(content), .. Isles.Maps(content),
            .. DarkIsles.Maps(content)];
        foreach (var fight in fights)
            if (music.TryGetValue(Level(fight), out var track)) fight["bgmusic"] = track;
        return JsonValue.ListOf([.. places, .. fights]);

        static string Level(JsonValue map) => map.Text("levelname", "");
    }

    /// <summary>A buff that nobody has written about is called by its name. Ills have numbers up to 100.</summary>
    static JsonValue Words(Content content)
    {
        const int ills = 100;
        var all = content.Json(words);
        var known = all.Elements("buff_text").Select(buff => buff.Int("id")).ToHashSet();
        foreach (var (id, row) in TableSource.Rows(content, "role_buff"))
            if (row.Int("BuffFunctionType", 0) is > 0 and var type && known.Add(id)) all["buff_text"].Add(new JsonValue
            {
                ["id"] = id, [type <= ills ? "negative_effect" : "positive_effect"] = row.Text("Name"), ["left_keep"] = row.Text("Name"),
            });
        return all;
    }

    static IEnumerable<string> Levels(Content content)
    {
        foreach (var map in Maps(content))
        {
            var level = map["levelname"] is { Kind: JsonKind.Text } name ? name.Text()
                : throw new FormatException($"{maps}: {map.Path.TrimStart('.')} has no levelname");
            if (!content.Has($"scenes/{level}.txt"))
                throw new FormatException($"{maps}: {map["levelname"].Path.TrimStart('.')}: there is no scenes/{level}.txt");
            yield return level;
        }
    }
}
