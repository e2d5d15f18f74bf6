namespace Velmora.ContentBuilder;

/// <summary>Where battles are fought: scenes/deck.txt becomes the package map_scene/deck with the scene "deck".</summary>
static class Places
{
    [Maker(typeof(Places), typeof(Postcards))]
    public static IEnumerable<Job> Make(Content content) => content.Files("scenes", "*.txt").Select(file =>
        Job.Pack("map_scene/" + Content.Name(file).ToLowerInvariant(), [file],
            [new($"scenes/{Content.Name(file)}.glb", () => Of(content, file).Scene)]));

    /// <summary>A place and its picture: the light in it takes long to work out, so both are made at once.</summary>
    public static (byte[] Scene, byte[] Postcard) Of(Content content, string file) =>
        content.Once<Tuple<byte[], byte[]>>($"place {file}", () =>
    {
        var place = SceneMaker.Make(content.Recipe(file));
        return new(SceneFile.Level(place), Postcards.Draw(place));
    }).ToValueTuple();

    /// <summary>Makes as many as it can until the others have work of their own.</summary>
    public static Action Begin(Content content)
    {
        var stop = new CancellationTokenSource();
        foreach (var file in content.Files("scenes", "*.txt").Take(Environment.ProcessorCount * 3))
            Task.Run(() => Of(content, file), stop.Token);
        return stop.Cancel;
    }
}
