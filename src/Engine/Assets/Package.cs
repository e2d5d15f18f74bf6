using System.IO.Compression;
using System.IO.Hashing;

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
    readonly Dictionary<(Type, string), WeakReference<Asset>> forgotten = [];
    readonly Dictionary<(Type, string), Operation<Asset>> running = [];
    // Nobody may ask any more; and nobody reads from the file any more.
    bool closed, shut;

    // One kind may be made from files of several sorts, each by its own method.
    static readonly Lazy<ILookup<Type, (string[] Extensions, Func<AssetSource, Asset> Make)>> makers =
        new(() => Registry.Of<AssetKindAttribute>()
        .ToLookup(entry => ((AssetKindAttribute)entry.Attribute).Kind,
            entry => (((AssetKindAttribute)entry.Attribute).Extensions, (Func<AssetSource, Asset>)entry.Method!)));

    static Func<AssetSource, Asset>? Maker(Type kind, string path) =>
        makers.Value[kind].FirstOrDefault(
            maker => maker.Extensions.Contains(Path.GetExtension(path), StringComparer.OrdinalIgnoreCase)).Make;

    Package(string name, ZipArchive archive)
    {
        Name = name;
        this.archive = archive;
        foreach (var entry in archive.Entries)
        {
            if (entry.Name.Length == 0) continue;
            foreach (var key in new HashSet<string>(StringComparer.OrdinalIgnoreCase) { entry.FullName, entry.Name,
                Path.GetFileNameWithoutExtension(entry.Name) })
                if (byName.TryGetValue(key, out var list)) list.Add(entry); else byName[key] = [entry];
        }
    }

    public string Name { get; }
    /// <summary>The paths of all assets.</summary>
    public IEnumerable<string> Paths => archive.Entries.Select(entry => entry.FullName);

    /// <summary>Opens a file. A missing or damaged one gives null and a message that names it.</summary>
    public static Package? Open(string name, string file)
    {
        FileStream? stream = null;
        try { return new(name, new ZipArchive(stream = File.OpenRead(file), ZipArchiveMode.Read)); }
        catch (Exception problem) when (problem is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            stream?.Dispose();
            Journal.Warn($"Package {name} cannot be opened ({file}): {problem.Message}");
            return null;
        }
    }
    public static Operation<Package> OpenLater(string name, string file) =>
        Operation<Package>.Run(() => Open(name, file), $"Package {name}");

    public bool Contains(string asset) => byName.ContainsKey(asset);

    /// <summary>An asset by name and kind. What is missing or damaged gives null and a message.</summary>
    public T? Load<T>(string asset) where T : Asset => (T?)Load(typeof(T), asset);

    public Asset? Load(Type kind, string asset) => closed ? null : Find(kind, asset) is { } entry ? Load(kind, entry)
        : StandIns.For(kind, Name, asset);

    /// <summary>An asset that is in memory already.</summary>
    public Asset? Held(Type kind, string asset)
    {
        if (Find(kind, asset) is not { } entry) return null;
        lock (gate) return Known((kind, entry.FullName));
    }

    /// <summary>What is in memory, also if only others still hold it.</summary>
    Asset? Known((Type, string) key)
    {
        if (forgotten.Remove(key, out var last) && last.TryGetTarget(out var held)) loaded.TryAdd(key, held);
        return loaded.GetValueOrDefault(key).IfAlive();
    }

    /// <summary>Holds its loaded assets no longer, so that those which nobody uses can go.</summary>
    public void Forget()
    {
        lock (gate)
        {
            foreach (var (key, asset) in loaded) forgotten[key] = new(asset);
            loaded.Clear();
        }
    }

    /// <summary>
    /// Loads on a worker thread. Equal requests share one load, and it ends well although the package is closed meanwhile.
    /// </summary>
    public Operation<Asset> LoadLater(Type kind, string asset)
    {
        if (closed || Find(kind, asset) is not { } entry)
        {
            var none = new Operation<Asset>();
            if (!closed && StandIns.For(kind, Name, asset) is { } neutral) none.End(neutral);
            else none.End(null, $"{Name} has no {kind.Name} \"{asset}\"");
            if (!closed && none.Result is null) Journal.WarnOnce(none.Error);
            return none;
        }
        var key = (kind, entry.FullName);
        lock (gate) return running.TryGetValue(key, out var same) ? same
            : running[key] = Operation<Asset>.Run(() => LoadHere(key, entry), $"{Name}:{asset}");
    }

    Asset? LoadHere((Type Kind, string) key, ZipArchiveEntry entry)
    {
        try { return Load(key.Kind, entry); }
        finally
        {
            lock (gate)
            {
                running.Remove(key);
                if (closed) Shut();
            }
        }
    }

    Asset? Load(Type kind, ZipArchiveEntry entry)
    {
        var key = (kind, entry.FullName);
        byte[] bytes;
        lock (gate)
        {
            if (Known(key) is { } known) return known;
            if (shut) return null;
            try
            {
                using var stream = entry.Open();
                bytes = new byte[entry.Length];
                stream.ReadExactly(bytes);
                if (Crc32.HashToUInt32(bytes) != entry.Crc32) throw new InvalidDataException("its checksum is wrong");
            }
            // A damaged index may announce any length.
            catch (Exception problem) when (problem is IOException or InvalidDataException or OverflowException or OutOfMemoryException)
            {
                Journal.Warn($"{Name}:{entry.FullName} is damaged: {problem.Message}");
                return null;
            }
        }
        var source = new AssetSource(this, entry.FullName, bytes);
        Asset made;
        try { made = Maker(kind, source.Path)!(source); }
        catch (Exception problem) { Journal.Exception(problem, source.ToString()); return StandIns.For(kind, Name, source.Name); }
        made.Name = source.Name;
        lock (gate)
        {
            // Somebody else may have been quicker; everyone gets the same object.
            if (Known(key) is { } known) return known;
            return loaded[key] = made;
        }
    }

    ZipArchiveEntry? Find(Type kind, string asset) =>
        byName.TryGetValue(asset, out var found) ? found.Find(entry => Fits(kind, entry)) : null;

    static bool Fits(Type kind, ZipArchiveEntry entry) => Maker(kind, entry.Name) is not null;

    void Shut()
    {
        if (shut || running.Count > 0) return;
        archive.Dispose();
        shut = true;
    }

    /// <summary>Closes the file. Loaded objects stay usable, or end with it.</summary>
    public void Close(bool withObjects)
    {
        lock (gate)
        {
            closed = true;
            Shut();
            if (withObjects)
            {
                foreach (var asset in loaded.Values) asset.End();
                foreach (var last in forgotten.Values) if (last.TryGetTarget(out var asset)) asset.End();
            }
            loaded.Clear();
            forgotten.Clear();
        }
    }
}
