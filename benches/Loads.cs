using System.IO.Compression;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;

namespace Velmora.Bench;

static class Loads
{
    /// <summary>A thousand small assets from fifty packages, by the queues and for owners.</summary>
    [Bench("loads", "loading a thousand small assets from fifty packages")]
    internal static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("velmora").FullName;
        try
        {
            var mapping = new Mapping { Version = "1.0.0.1" };
            for (var i = 0; i < 50; i++)
            {
                var name = $"ui/bench{i}";
                Disk.Write(Path.Combine(folder, name + Mapping.Suffix), Pack());
                mapping.Add(new(name));
            }
            Disk.Write(Path.Combine(folder, Mapping.FileName), mapping.Write());
            var loud = Journal.Output;
            Journal.Output = entry => { if (entry.Severity > Severity.Info) loud(entry); };
            Figure.AtMost("1000 loads from 50 packages, queued", Figure.Milliseconds(() => Load(folder, owned: false)), 1000, "ms");
            Figure.AtMost("1000 loads from 50 packages, for owners", Figure.Milliseconds(() => Load(folder, owned: true)), 1000, "ms");
            Journal.Output = loud;
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    static byte[] Pack()
    {
        using var memory = new MemoryStream();
        using (var archive = new ZipArchive(memory, ZipArchiveMode.Create))
            for (var i = 0; i < 20; i++)
            {
                using var entry = archive.CreateEntry($"part{i}.xml").Open();
                entry.Write("<page><box name=\"Box\"/></page>"u8);
            }
        return memory.ToArray();
    }

    static void Load(string folder, bool owned)
    {
        using var world = new World(new() { Folders = new(folder, folder) });
        var manager = new Node("Resources").Add<ResMgr>();
        var mapping = world.Run(manager.LoadResMapping());
        while (!mapping.Ended) world.Step(0.001);
        var arrived = 0;
        for (var i = 0; i < 1000; i++)
        {
            var (package, name) = ($"ui/bench{i % 50}", $"part{i / 50}");
            if (owned) Game.Load.Asset<TextAsset>(package, name).For(manager, text => arrived += text is null ? 0 : 1);
            else manager.LoadGameObjectRefAsset(package, name, (_, _, template) => arrived += template is null ? 0 : 1);
        }
        while (arrived < 1000) world.Step(0.001);
    }
}
