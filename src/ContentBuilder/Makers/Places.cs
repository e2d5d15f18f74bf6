namespace Velmora.ContentBuilder;

/// <summary>Where battles are fought: scenes/deck.txt becomes the package map_scene/deck with the scene "deck".</summary>
static class Places
{
    [Maker(typeof(Places))]
    public static IEnumerable<Job> Make(Content content) => content.Files("scenes", "*.txt").Select(file =>
        Job.Pack("map_scene/" + Content.Name(file).ToLowerInvariant(), [file],
            [new($"scenes/{Content.Name(file)}.glb", () => SceneFile.Level(SceneMaker.Make(content.Recipe(file))))]));
}
