namespace Velmora.ContentBuilder;

/// <summary>
/// Short sounds go into one package for each folder: sounds/ui-sound becomes res/ui-sound. A piece of music is a package of its own,
/// since only one of them plays at a time: sounds/music/Music_Login.txt becomes music/music_login.
/// </summary>
static class Sounds
{
    [Maker(typeof(Sounds))]
    public static IEnumerable<Job> Make(Content content)
    {
        foreach (var file in content.Files("sounds/music", "*.txt"))
            yield return Job.Pack("music/" + Content.Name(file).ToLowerInvariant(), [file],
                [new(Content.Name(file) + ".wav", () => MusicMaker.Make(content.Recipe(file)).File(small: true))]);
        foreach (var folder in content.Files("sounds", "*.txt").Where(file => !file.StartsWith("sounds/music/")).GroupBy(Content.Folder))
            yield return Job.Pack("res/" + folder.Key["sounds/".Length..], [.. folder],
                folder.Select(file => new Entry(Content.Name(file) + ".wav", () => EffectMaker.Make(content.Recipe(file)).File())));
    }
}
