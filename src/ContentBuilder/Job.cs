using System.IO.Compression;

namespace Velmora.ContentBuilder;

/// <summary>Marks a static method that tells what is to be made: <c>static IEnumerable&lt;Job&gt; Name(Content content)</c>.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MakerAttribute : RegisterAttribute;

/// <summary>One file to be made, and what it is made of: it is made again only when that has changed.</summary>
/// <param name="Target">Its place among the built files.</param>
/// <param name="Inputs">Files of the content.</param>
public sealed record Job(string Target, IReadOnlyList<string> Inputs, Func<byte[]> Make)
{
    /// <summary>Whatever else it depends on.</summary>
    public string Also { get; init; } = "";
    /// <summary>The package's name, when it is one.</summary>
    public string? Package { get; init; }
    /// <summary>The packages to be opened before it.</summary>
    public string[] Needs { get; init; } = [];

    /// <summary>An asset package: an archive of files that the engine reads by their extension.</summary>
    public static Job Pack(string name, IReadOnlyList<string> inputs, Func<IEnumerable<Entry>> make) =>
        new($"{name}{Wire.Mapping.Suffix}", inputs, () => Archive(make())) { Package = name };

    static byte[] Archive(IEnumerable<Entry> entries)
    {
        var file = new MemoryStream();
        using (var archive = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var entry in entries)
            {
                // Pictures and sounds are packed already.
                var packed = Path.GetExtension(entry.Path) is ".png" or ".wav" or ".ttf";
                var place = archive.CreateEntry(entry.Path, packed ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
                // The same content gives the same file, and so the same checksum.
                place.LastWriteTime = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var to = place.Open();
                to.Write(entry.Bytes);
            }
        return file.ToArray();
    }
}

/// <summary>One asset of a package.</summary>
public sealed record Entry(string Path, byte[] Bytes)
{
    public Entry(string path, string text) : this(path, System.Text.Encoding.UTF8.GetBytes(text)) { }
}
