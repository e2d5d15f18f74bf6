namespace Velmora.ContentBuilder;

/// <summary>The maps, charts/PLACE.txt: in fair weather "PLACE-1". Those with stages have a storm, too: "PLACE-2".</summary>
static class Charts
{
    [Maker(typeof(Charts))]
    public static IEnumerable<Job> Make(Content content)
    {
        var files = content.Files("charts", "*.txt");
        if (files.Count > 0) yield return Job.Pack("res/chaptermap", files, files.SelectMany(Weathers));

        IEnumerable<Entry> Weathers(string file) =>
            Enumerable.Range(1, content.Recipe(file).Has("stop") ? 2 : 1).Select(weather => new Entry($"{Content.Name(file)}-{weather}.png",
                () => Brush.Png(SeaMap.Width, SeaMap.Height, canvas => SeaMap.Draw(canvas, content.Recipe(file), storm: weather == 2)))
                { Inputs = [file], Also = $"{weather}" });
    }
}
