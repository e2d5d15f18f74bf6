namespace Velmora.ContentBuilder;

/// <summary>
/// People and sea folk. The recipe figures/9001.txt becomes the package monster/skin9001 with two models: Skin9001 for battles
/// and the finer heroshow9001 for pages.
/// </summary>
static class Figures
{
    [Maker(typeof(Figures))]
    public static IEnumerable<Job> Make(Content content) => content.Files("figures", "*.txt").Select(file =>
    {
        var name = Content.Name(file);
        return Job.Pack("monster/skin" + name.ToLowerInvariant(), [file],
        [
            new($"Skin{name}.glb", () => FigureFile.Write(Person.Make(content.Recipe(file)))),
            new($"heroshow{name}.glb", () => FigureFile.Write(Shown(content, file) with { Clips = [.. Shown(content, file).Clips.Where(clip => clip.Name is "Showidle" or "Idle" or "Victory")] })),
        ]);
    });

    /// <summary>The figure as pages show it, as high as the screen: half as many triangles again.</summary>
    public static Person Shown(Content content, string file) => content.Once(file, () => Person.Make(content.Recipe(file), 0.8f));

    /// <summary>Ships: lit for the harbour, unlit for the charts, and in pieces for fights. With more stars they are richer: kettle, kettle-2 and kettle-3.</summary>
    [Maker(typeof(Figures))]
    public static IEnumerable<Job> Ships(Content content)
    {
        var files = content.Files("ships", "*.txt");
        return files.Count == 0 ? [] : [Job.Pack("ships", files, files.SelectMany(file => Enumerable.Range(0, 3).SelectMany(grown => Forms(content, file, grown))))];
    }

    static IEnumerable<Entry> Forms(Content content, string file, int grown)
    {
        var name = Content.Name(file) + (grown > 0 ? $"-{grown + 1}" : "");
        byte[] Whole() => content.Once($"model of {name}", () => ModelFile.Write(("Ship", ShipMaker.Make(content.Recipe(file), grown))));
        yield return new($"{name}_lit.glb", Whole) { Inputs = [file] };
        yield return new($"{name}_unlit.glb", Whole) { Inputs = [file] };
        yield return new($"{name}_battle.glb", () => ModelFile.Write(ShipMaker.MakeRig(content.Recipe(file), grown))) { Inputs = [file] };
    }

    public static ModelMesh Ship(Content content, string file) => content.Once(file, () => ShipMaker.Make(content.Recipe(file)));
}
