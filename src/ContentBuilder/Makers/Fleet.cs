namespace Velmora.ContentBuilder;

/// <summary>
/// Ships, in pieces so that they can be shot apart: "kettle_lit" as she is, "kettle_unlit" for weak machines, and
/// "kettle_battle" with the places of her guns. With more stars they are richer: kettle-2 and kettle-3.
/// </summary>
static class Fleet
{
    const int forms = 3;

    [Maker(typeof(Fleet))]
    public static IEnumerable<Job> Make(Content content)
    {
        var files = content.Files("ships", "*.txt");
        return files.Count == 0 ? [] : [Job.Pack("ships", files,
            files.SelectMany(file => Enumerable.Range(0, forms).SelectMany(grown => Forms(content, file, grown))))];
    }

    static IEnumerable<Entry> Forms(Content content, string file, int grown)
    {
        var name = Content.Name(file) + (grown > 0 ? $"-{grown + 1}" : "");
        ShipMaker.Rig Plain() => content.Once($"{name} plain", () => ShipMaker.MakeRig(content.Recipe(file), grown, plain: true));
        Entry Form(string kind, Func<byte[]> make) => new($"{name}_{kind}.glb", make) { Inputs = [file], Also = $"{grown} {kind}" };
        yield return Form("lit", () => ModelFile.Write(ShipMaker.MakeRig(content.Recipe(file), grown)));
        yield return Form("unlit", () => ModelFile.Write(Plain()));
        yield return Form("battle", () => ModelFile.WriteGuns(Plain()));
    }
}
