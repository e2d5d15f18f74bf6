namespace Velmora.ContentBuilder;

/// <summary>Records that the game reads as JSON or as plain lines: config/map.json becomes "map.bytes" in the package config.</summary>
static class Config
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        var files = content.Files("config");
        return files.Count == 0 ? [] : [Job.Pack("config", files, files.Select(file => new Entry(Content.Name(file) + ".bytes", () => Checked(content, file))))];
    }

    static byte[] Checked(Content content, string file)
    {
        if (!file.EndsWith(".json")) return content.Bytes(file);
        var records = JsonText.Read(content.Bytes(file), file);
        if (Content.Name(file) == "map")
            foreach (var map in records.Elements())
            {
                var level = map["levelname"] is { Kind: JsonKind.Text } name ? name.Text() : throw new FormatException($"{file}: {map.Path.TrimStart('.')} has no levelname");
                if (!content.Has($"scenes/{level}.txt")) throw new FormatException($"{file}: {map["levelname"].Path.TrimStart('.')}: there is no scenes/{level}.txt");
            }
        return System.Text.Encoding.UTF8.GetBytes(records.ToString());
    }
}
