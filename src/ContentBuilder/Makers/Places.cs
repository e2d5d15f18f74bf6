namespace Velmora.ContentBuilder;

/// <summary>Where battles are fought: scenes/deck.txt becomes the package map_scene/deck with the scene "deck".</summary>
static class Places
{
    [Maker(typeof(Places))]
    public static IEnumerable<Job> Make(Content content) => content.Files("scenes", "*.txt").Select(file =>
        Job.Pack("map_scene/" + Content.Name(file).ToLowerInvariant(), [file], [new($"scenes/{Content.Name(file)}.glb", () => SceneFile.Level(SceneMaker.Make(content.Recipe(file))))]));

    /// <summary>The stage on which pages show a hero. Each line of stage/grades.txt gives its rim a colour.</summary>
    [Maker(typeof(Places))]
    public static IEnumerable<Job> Stage(Content content)
    {
        const string grades = "stage/grades.txt";
        if (!content.Has(grades)) return [];
        var colours = content.Recipe(grades);
        return [Job.Pack("ui/heroshow", [grades], [new("HeroShow.glb", StageMaker.Write), .. colours.Lines.Select(line => new Entry($"Hero_platform_{line.Name}.material", () => Tint(colours.Colour(line.Name, 0, 0))))])];
    }

    // Half strength shows a mesh in its own colours.
    static byte[] Tint(Paint paint) => System.Text.Encoding.UTF8.GetBytes(new JsonValue { ["_Color"] = JsonValue.ListOf(new[] { paint.Colour.X, paint.Colour.Y, paint.Colour.Z, 2 }.Select(part => (JsonValue)(part / 2))) }.ToString());
}
