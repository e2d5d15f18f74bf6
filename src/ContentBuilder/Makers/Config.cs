using System.Text;

namespace Velmora.ContentBuilder;

/// <summary>
/// Records that the game reads as JSON or as plain lines: config/map.json becomes "map.bytes" in the package config.
/// The cameras of config/camera.json are for every map that has none of its own, like config/camera_deck.json.
/// </summary>
static class Config
{
    const string maps = "config/map.json", cameras = "config/camera.json";

    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        var files = content.Files("config");
        if (files.Count == 0) return [];
        var levels = content.Has(maps) && content.Has(cameras) ? Levels(content).Where(level => !content.Has($"config/camera_{level}.json")).Distinct() : [];
        return [Job.Pack("config", files,
        [
            .. files.Where(file => file != cameras).Select(file => new Entry(Content.Name(file) + ".bytes", () => file.EndsWith(".json") ? Json(content, file) : content.Bytes(file))),
            .. levels.Select(level => new Entry($"camera_{level}.bytes", () => Json(content, cameras))),
        ])];
    }

    static byte[] Json(Content content, string file) => Encoding.UTF8.GetBytes(JsonText.Read(content.Bytes(file), file).ToString());

    static IEnumerable<string> Levels(Content content)
    {
        foreach (var map in JsonText.Read(content.Bytes(maps), maps).Elements())
        {
            var level = map["levelname"] is { Kind: JsonKind.Text } name ? name.Text() : throw new FormatException($"{maps}: {map.Path.TrimStart('.')} has no levelname");
            if (!content.Has($"scenes/{level}.txt")) throw new FormatException($"{maps}: {map["levelname"].Path.TrimStart('.')}: there is no scenes/{level}.txt");
            yield return level;
        }
    }
}
