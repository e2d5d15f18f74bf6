namespace Velmora.ContentBuilder;

/// <summary>The maps of the chapters, charts/PLACE.txt: in fair weather "PLACE-1", in a storm "PLACE-2".</summary>
static class Charts
{
    [Maker(typeof(Charts))]
    public static IEnumerable<Job> Make(Content content)
    {
        var files = content.Files("charts", "*.txt");
        if (files.Count > 0)
            yield return Job.Pack("res/chaptermap", files,
                files.SelectMany(file => new[] { 1, 2 }.Select(weather => new Entry($"{Content.Name(file)}-{weather}.png",
            () => Brush.Png(SeaMap.Width, SeaMap.Height,
                canvas => SeaMap.Draw(canvas, content.Recipe(file), storm: weather == 2))) { Inputs = [file], Also = $"{weather}" })));
    }
}
