using System.Diagnostics;
using Velmora.ContentBuilder;
using Velmora.Engine;

namespace Velmora.Bench;

/// <summary>How long an author waits for the build of the content.</summary>
static class Contents
{
    [Bench("content", "how long an author waits for the build of the content", Budget = true)]
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("velmora-content").FullName;
        try
        {
            var content = Path.Combine(folder, "content");
            Copy(Path.Combine(Root(AppContext.BaseDirectory), "content"), content);
            Figure.AtMost("everything", Build(), 60, "s");
            Figure.AtMost("nothing changed", Build(), 1, "s");
            foreach (var file in new[] { "figures/9001.txt", "texts/en.json", "scenes/deck.txt", "sounds/music/Music_Maincity.txt",
                "tables/item.json" }.Where(file => File.Exists(Path.Combine(content, file))))
            {
                File.AppendAllText(Path.Combine(content, file), file.EndsWith(".txt") ? "\n# edited" : "\n");
                Figure.AtMost($"after an edit of {file}", Build(), 5, "s");
            }

            double Build()
            {
                var start = Stopwatch.GetTimestamp();
                foreach (var problem in new Builder(new(content), Path.Combine(folder, "built")).Build().Problems)
                    Console.WriteLine(problem);
                return Stopwatch.GetElapsedTime(start).TotalSeconds;
            }
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    static string Root(string folder) => File.Exists(Path.Combine(folder, "Directory.Build.props")) ? folder
        : Root(Path.GetDirectoryName(folder)!);

    static void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
            Disk.Write(Path.Combine(to, Path.GetRelativePath(from, file)), File.ReadAllBytes(file));
    }
}
