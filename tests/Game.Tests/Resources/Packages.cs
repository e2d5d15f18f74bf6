using System.IO.Compression;
using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Tests;

/// <summary>A folder with packages as the builder would make them, for tests.</summary>
sealed class Packages(string folder, string version = "1.0.0.1")
{
    public Mapping Mapping { get; } = new() { Version = version };
    public string Folder => folder;

    /// <summary>Adds a package; a needed package is named with a leading ">".</summary>
    public Packages Add(string name, params string[] content)
    {
        var bytes = Pack(content);
        Disk.Write(Path.Combine(folder, name + Mapping.Suffix), bytes);
        return List(name, bytes, content);
    }

    /// <summary>Lists a package whose file is missing.</summary>
    public Packages Lack(string name, params string[] content) => List(name, [], content);

    public Packages List(string name, byte[] bytes, params string[] content)
    {
        Mapping.Add(new(name)
        {
            Crc = Mapping.Checksum(bytes), Size = bytes.Length,
            Dependency = [.. content.Where(item => item[0] == '>').Select(item => item[1..])],
            Assets = [.. content.Where(item => item[0] != '>').Select(item => Path.GetFileNameWithoutExtension(item.Split('=')[0]))],
        });
        return this;
    }

    /// <summary>Each text holds its own path, so that a test can tell them apart; "path=text" gives another one.</summary>
    static byte[] Pack(string[] content)
    {
        using var memory = new MemoryStream();
        using (var archive = new ZipArchive(memory, ZipArchiveMode.Create))
            foreach (var item in content.Where(item => item[0] != '>'))
            {
                var (path, text) = item.Split('=', 2) is [var left, var right] ? (left, right) : (item, item);
                var entry = archive.CreateEntry(path);
                // The same content makes the same package, whatever the clock says.
                entry.LastWriteTime = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var writer = new StreamWriter(entry.Open());
                writer.Write(text);
            }
        return memory.ToArray();
    }

    /// <summary>Writes the mapping; call it last.</summary>
    public Packages Done()
    {
        Disk.Write(Path.Combine(folder, Mapping.FileName), Mapping.Write());
        return this;
    }
}
