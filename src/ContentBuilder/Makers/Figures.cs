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
            new($"heroshow{name}.glb", () => FigureFile.Write(Shown(content, file) with
            {
                // The first one is how he stands by himself: on pages at ease, not as in a fight.
                Clips = [.. Shown(content, file).Clips.Where(clip => clip.Name is "Showidle" or "Idle" or "Victory" or "Run")
                    .OrderBy(clip => clip.Name != "Showidle")],
            })),
        ]);
    });

    /// <summary>The figure as pages show it, as high as the screen: half as many triangles again.</summary>
    public static Person Shown(Content content, string file) => content.Once(file, () => Person.Make(content.Recipe(file), 0.8f));
}
