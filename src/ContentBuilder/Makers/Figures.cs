namespace Velmora.ContentBuilder;

/// <summary>
/// People and sea folk. The recipe figures/9001.txt becomes the package monster/skin9001 with two models: Skin9001 for battles
/// and the finer heroshow9001 for pages.
/// </summary>
static class Figures
{
    /// <summary>Half as many triangles again, for a figure as high as a page.</summary>
    const float Fine = 0.8f;

    [Maker]
    public static IEnumerable<Job> Make(Content content) => content.Files("figures", "*.txt").Select(file =>
    {
        var name = Content.Name(file);
        return Job.Pack("monster/skin" + name.ToLowerInvariant(), [file], () =>
        [
            new($"Skin{name}.glb", FigureMaker.MakeFile(content.Recipe(file))),
            new($"heroshow{name}.glb", FigureMaker.MakeFile(content.Recipe(file), Fine, "Showidle", "Idle", "Victory")),
        ]);
    });

    /// <summary>Ships: lit for the harbour, unlit for the charts, and the ones that fight.</summary>
    [Maker]
    public static IEnumerable<Job> Ships(Content content)
    {
        var files = content.Files("ships", "*.txt");
        if (files.Count == 0) return [];
        return [Job.Pack("ships", files, () => files.AsParallel().AsOrdered().SelectMany(file =>
        {
            var model = ModelFile.Write(("Ship", ShipMaker.Make(content.Recipe(file))));
            return new[] { "lit", "unlit", "battle" }.Select(use => new Entry($"{Content.Name(file)}_{use}.glb", model));
        }))];
    }
}
