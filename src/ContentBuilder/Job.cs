using System.Collections.Concurrent;
using System.IO.Compression;

namespace Velmora.ContentBuilder;

/// <summary>Marks a static method that tells what is to be made: <c>static IEnumerable&lt;Job&gt; Name(Content content)</c>.</summary>
/// <param name="by">
/// For what takes long to make: the classes of the builder that do it. All is made anew when the builder changes, this only when they do.
/// </param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MakerAttribute(params Type[] by) : RegisterAttribute
{
    public Type[] By => by;
}

/// <summary>One file to be made, and what it is made of: it is made again only when that has changed.</summary>
/// <param name="Target">Its place among the built files.</param>
/// <param name="Inputs">Files of the content.</param>
public sealed record Job(string Target, IReadOnlyList<string> Inputs, Func<byte[]> Make)
{
    /// <summary>Whatever else it depends on.</summary>
    public string Also { get; init; } = "";
    /// <summary>The state of the code that makes it.</summary>
    public string Code { get; init; } = "";
    /// <summary>The package's name, when it is one.</summary>
    public string? Package { get; init; }
    /// <summary>What a package holds.</summary>
    public IReadOnlyList<Entry> Entries { get; init; } = [];
    /// <summary>The packages to be opened before it.</summary>
    public string[] Needs { get; init; } = [];

    /// <summary>An asset package: an archive of files that the engine reads by their extension.</summary>
    public static Job Pack(string name, IReadOnlyList<string> inputs, IEnumerable<Entry> entries)
    {
        Entry[] all = [.. entries];
        if (all.GroupBy(entry => entry.Path, StringComparer.OrdinalIgnoreCase).FirstOrDefault(group => group.Count() > 1) is { } twice)
            throw new FormatException($"{inputs.FirstOrDefault()}: the package {name} would hold {twice.Key} twice");
        return new($"{name}{Wire.Mapping.Suffix}", inputs, () => Archive(all, _ => null)) { Package = name, Entries = all };
    }

    /// <param name="kept">What an entry was the last time, if it would be the same again.</param>
    public byte[] Remake(Func<Entry, byte[]?> kept) => Package is null ? Make() : Archive(Entries, kept);

    /// <summary>One package of what two makers have for it.</summary>
    public Job Join(Job other) => Pack(Package!, [.. Inputs.Union(other.Inputs)],
        Entries.Concat(other.Entries)) with { Needs = [.. Needs.Union(other.Needs)], Also = Also + other.Also, Code = Code + other.Code };

    static byte[] Archive(IReadOnlyList<Entry> entries, Func<Entry, byte[]?> kept)
    {
        // Not a parallel query: its reader would only wait.
        var made = new byte[entries.Count][];
        Parallel.ForEach(Partitioner.Create(entries.Index(), EnumerablePartitionerOptions.NoBuffering),
            entry => made[entry.Index] = kept(entry.Item) ?? entry.Item.Make());
        var file = new MemoryStream();
        using (var archive = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (path, bytes) in entries.Select(entry => entry.Path).Zip(made))
            {
                // Pictures and sounds are packed already.
                var packed = Path.GetExtension(path) is ".png" or ".webp" or ".wav" or ".ttf";
                var place = archive.CreateEntry(path, packed ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
                // The same content gives the same file, and so the same checksum.
                place.LastWriteTime = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var to = place.Open();
                to.Write(bytes);
            }
        return file.ToArray();
    }
}

/// <summary>One asset of a package, by its path there.</summary>
public sealed record Entry(string Path, Func<byte[]> Make)
{
    /// <summary>What code and other assets call it.</summary>
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Path);
    /// <summary>
    /// For what takes long to make: the files that it is made of. It is kept while they and <see cref="Also"/> stay the same.
    /// </summary>
    public IReadOnlyList<string>? Inputs { get; init; }
    public string Also { get; init; } = "";
}
