using System.IO.Compression;

namespace Velmora.Engine;

/// <summary>
/// An opened asset package: an archive whose entries are found by bare name, by name with extension or by their path, whatever the case.
/// </summary>
public sealed class Package
{
    readonly Lock gate = new();
    readonly ZipArchive archive;
    readonly Dictionary<string, List<ZipArchiveEntry>> byName = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<(Type, string), Asset> loaded = [];
    bool closed;

    static readonly Lazy<Dictionary<Type, AssetKindAttribute>> kinds = new(() =>
        Registry.Of<AssetKindAttribute>().ToDictionary(entry => ((AssetKindAttribute)entry.Attribute).Kind, entry => (AssetKindAttribute)entry.Attribute));
    static readonly Lazy<Dictionary<Type, Func<AssetSource, Asset>>> makers = new(() =>
        Registry.Of<AssetKindAttribute>().ToDictionary(entry => ((AssetKindAttribute)entry.Attribute).Kind, entry => (Func<AssetSource, Asset>)entry.Method!));

    Package(string name, string file)
    {
        Name = name;
        archive = new ZipArchive(File.OpenRead(file), ZipArchiveMode.Read);
        foreach (var entry in archive.Entries)
        {
            if (entry.Name.Length == 0) continue;
            foreach (var key in new HashSet<string>(StringComparer.OrdinalIgnoreCase) { entry.FullName, entry.Name, Path.GetFileNameWithoutExtension(entry.Name) })
                if (byName.TryGetValue(key, out var list)) list.Add(entry); else byName[key] = [entry];
        }
    }

    public string Name { get; }
    /// <summary>The paths of all assets.</summary>
    public IEnumerable<string> Paths => archive.Entries.Select(entry => entry.FullName);

    /// <summary>Opens a file. A missing or damaged one gives null and a message that names it.</summary>
    public static Package? Open(string name, string file)
    {
        try { return new(name, file); }
        catch (Exception problem) when (problem is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Journal.Warn($"Package {name} cannot be opened ({file}): {problem.Message}");
            return null;
        }
    }
    public static Operation<Package> OpenLater(string name, string file) => Operation<Package>.Run(() => Open(name, file), $"Package {name}");

    public bool Contains(string asset) => byName.ContainsKey(asset);

    /// <summary>An asset by name and kind. What is missing or damaged gives null and a message.</summary>
    public T? Load<T>(string asset) where T : Asset => (T?)Load(typeof(T), asset);

    public Asset? Load(Type kind, string asset)
    {
        if (Find(kind, asset) is not { } entry) return null;
        var key = (kind, entry.FullName);
        byte[] bytes;
        lock (gate)
        {
            if (closed) return null;
            if (loaded.TryGetValue(key, out var known) && known.IsAlive) return known;
            bytes = new byte[entry.Length];
            try { using var stream = entry.Open(); stream.ReadExactly(bytes); }
            catch (Exception problem) when (problem is IOException or InvalidDataException) { Journal.Warn($"{Name}:{entry.FullName} is damaged: {problem.Message}"); return null; }
        }
        var source = new AssetSource(this, entry.FullName, bytes);
        Asset made;
        try { made = makers.Value[kind](source); }
        catch (Exception problem) { Journal.Exception(problem, source.ToString()); return null; }
        made.Name = source.Name;
        lock (gate)
        {
            // Somebody else may have been quicker; everyone gets the same object.
            if (loaded.TryGetValue(key, out var known) && known.IsAlive) { made.End(); return known; }
            return loaded[key] = made;
        }
    }

    public Operation<T> LoadLater<T>(string asset) where T : Asset => Operation<T>.Run(() => Load<T>(asset), $"{Name}:{asset}");

    /// <summary>Everything of a kind.</summary>
    public IEnumerable<T> All<T>() where T : Asset =>
        archive.Entries.Where(entry => Fits(typeof(T), entry)).Select(entry => Load<T>(entry.FullName)).OfType<T>();

    ZipArchiveEntry? Find(Type kind, string asset) =>
        byName.TryGetValue(asset, out var found) ? found.Find(entry => Fits(kind, entry)) : null;

    static bool Fits(Type kind, ZipArchiveEntry entry) =>
        kinds.Value.TryGetValue(kind, out var attribute) && attribute.Extensions.Contains(Path.GetExtension(entry.Name), StringComparer.OrdinalIgnoreCase);

    /// <summary>Closes the file. Loaded objects stay usable, or end with it.</summary>
    public void Close(bool withObjects)
    {
        lock (gate)
        {
            if (!closed) archive.Dispose();
            closed = true;
            if (withObjects) foreach (var asset in loaded.Values) asset.End();
            loaded.Clear();
        }
    }
}
