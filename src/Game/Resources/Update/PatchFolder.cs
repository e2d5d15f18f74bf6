using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// What updates have brought, over what came with the program. New packages are gathered in a folder of their own and take effect
/// all together: the mapping laid beside them is the mark that they are complete. A start that finds the mark finishes the change.
/// </summary>
sealed class PatchFolder(string saved, string builtIn)
{
    // The public key of the game server lies in this package.
    const string keyPackage = "res/atlas_login";

    readonly string patch = Path.Combine(saved, "Patch"), next = Path.Combine(saved, "PatchNext");
    // Packages that are listed, but whose file has gone or is another.
    readonly HashSet<string> lost = [];
    string ownVersion = "";

    /// <summary>What there is now: each package with its checksum and its place.</summary>
    public Mapping Local { get; private set; } = new();

    static Mapping? Read(string folder, string failure)
    {
        var file = Path.Combine(folder, Mapping.FileName);
        if (!File.Exists(file)) return null;
        try { if (Mapping.Read(Disk.Patiently(() => File.ReadAllText(file))) is { Packages.Count: > 0 } mapping) return mapping; }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException) { failure += problem.Message; }
        Journal.Write(Severity.Error, failure);
        return null;
    }

    /// <summary>Finishes a change that was under way and sees what there is.</summary>
    public void Prepare()
    {
        Try(TakeEffect);
        var built = Read(builtIn, "load StreamingAsset assetmapping failed:") ?? new();
        ownVersion = built.Version;
        var patched = Read(patch, "load persist assetmapping failed:") ?? new();
        // A list of the program's own packages that can't be read says nothing about those that were fetched.
        var newer = built.Packages.Count == 0 ? Newer.Patch : Compare(patched.Numbers, built.Numbers);
        // Whoever has gone back to an older program has other packages below his patch than it was made for.
        if (newer == Newer.Patch && patched.Packages.Values.Any(package => package.LocationFlag != Constants.RES_IN_PERSIST
            && built.Packages.TryGetValue(package.Name, out var other) && other.Crc != package.Crc)) newer = Newer.BuiltIn;
        // Another checkout may have come to the same number.
        if (newer == Newer.Neither && patched.Packages.GetValueOrDefault(keyPackage) is { LocationFlag: Constants.RES_IN_PERSIST })
            newer = Newer.BuiltIn;
        if (newer == Newer.BuiltIn) Try(() => StartOver(patched, built));
        var (file, own) = (Path.Combine(patch, Mapping.Tables), built.Packages.GetValueOrDefault(Mapping.Tables));
        var sent = patched.Packages.GetValueOrDefault(Mapping.Tables) is { LocationFlag: Constants.RES_IN_PERSIST };
        // Another checkout may have left its own there.
        if (!File.Exists(file) || !sent && own is not null && !Mapping.Fits(file, own)) Try(CopyTables);
        Merge(newer == Newer.BuiltIn ? new() : patched, built, newer);
    }

    // A full disk keeps nobody from playing with what there is.
    static void Try(Action step)
    {
        try { step(); }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Journal.Write(Severity.Error, $"The patch folder cannot be prepared: {problem.Message}");
        }
    }

    enum Newer { BuiltIn, Patch, Neither }

    // Not an order: a client that has been taken back to an older program or older content drops the patch.
    static Newer Compare(int[] patch, int[] built)
    {
        if (!patch.Take(3).SequenceEqual(built.Take(3))) return Newer.BuiltIn;
        return patch[3] > built[3] ? Newer.Patch : patch[3] < built[3] ? Newer.BuiltIn : Newer.Neither;
    }

    // Without its mapping the patch counts for nothing, so it goes first and the new one comes last.
    void StartOver(Mapping patched, Mapping built)
    {
        Remove(Mapping.FileName);
        foreach (var package in patched.Packages.Values)
            if (package.LocationFlag == Constants.RES_IN_PERSIST) Remove(Mapping.FileOf(package.Name));
        Remove(Mapping.Tables);
        // What servers have sent belongs to the old tables.
        foreach (var name in new[] { "dynamic_systable", "sysnconfigversion" })
            foreach (var file in Directory.Exists(saved) ? Directory.GetFiles(saved, name, SearchOption.AllDirectories)
                : []) Disk.Delete(file);
        CopyTables();
        Disk.Write(Path.Combine(patch, Mapping.FileName), Placed(built, _ => Constants.RES_IN_STREAMINGASSET).Write());
    }

    void Remove(string name)
    {
        if (Path.Combine(patch, name) is var file && File.Exists(file)) Disk.Delete(file);
    }

    void CopyTables()
    {
        var file = Path.Combine(builtIn, Mapping.Tables);
        if (File.Exists(file)) Disk.Write(Path.Combine(patch, Mapping.Tables), File.ReadAllBytes(file));
    }

    void Merge(Mapping patched, Mapping built, Newer newer)
    {
        Local = new() { Version = newer == Newer.Patch ? patched.Version : built.Version };
        lost.Clear();
        foreach (var package in built.Packages.Values)
            if (package.LocationFlag is null or Constants.RES_IN_STREAMINGASSET)
                Local.Add(package with { LocationFlag = Constants.RES_IN_STREAMINGASSET });
        foreach (var package in patched.Packages.Values)
        {
            if (package.LocationFlag != Constants.RES_IN_PERSIST
                || newer == Newer.Neither && Local.Packages.ContainsKey(package.Name)) continue;
            Local.Add(package);
            var file = Path.Combine(patch, Mapping.FileOf(package.Name));
            if (!(package.Name == Mapping.Servers ? File.Exists(file) : Mapping.Fits(file, package))) lost.Add(package.Name);
        }
    }

    static Mapping Placed(Mapping mapping, Func<BundleInfo, uint> place)
    {
        var placed = new Mapping { Version = mapping.Version };
        foreach (var package in mapping.Packages.Values) placed.Add(package with { LocationFlag = place(package) });
        return placed;
    }

    /// <summary>Whether the server's content needs another program: the first three numbers tell.</summary>
    public bool IsTooOldFor(Mapping server) => Program(server) < 0;
    int Program(Mapping server) =>
        Local.Numbers.Take(3).Zip(server.Numbers, (own, other) => own.CompareTo(other)).FirstOrDefault(order => order != 0);

    /// <summary>The server's packages that have to take the place of ours.</summary>
    public List<BundleInfo> Changes(Mapping server) => Program(server) != 0 ? [] :
    [
        .. server.Packages.Values.Where(package => package.LocationFlag is null or Constants.RES_IN_PERSIST && (
            lost.Contains(package.Name) || !Local.Packages.TryGetValue(package.Name, out var own)
                || own.Crc != package.Crc && (IsBehind(server) || IsForeign(server)))),
    ];

    /// <summary>Whether the server's version is the later one. No package need differ for that.</summary>
    public bool IsBehind(Mapping server) => Program(server) == 0 && Local.Numbers[3] < server.Numbers[3];

    // Each checkout has its own key and counts its own versions. Only with the server's key does anybody get in, earlier or later.
    // Whoever comes home from a newer server finds his own prices there.
    bool IsForeign(Mapping server) => server.Version == ownVersion && Local.Version != ownVersion ||
        Local.Packages.GetValueOrDefault(keyPackage)?.Crc != server.Packages.GetValueOrDefault(keyPackage)?.Crc;

    /// <summary>Whether a new package has been gathered already, now or in an update that was cut short.</summary>
    public bool Has(BundleInfo package) => Mapping.Fits(Place(package), package);
    string Place(BundleInfo package) => Path.Combine(next, Mapping.FileOf(package.Name));

    /// <summary>Begins to gather a package.</summary>
    public Arrival Receive(BundleInfo package) => new(package, Place(package));

    /// <summary>Lets the gathered packages and the server's mapping take effect.</summary>
    public void Change(Mapping server, IEnumerable<BundleInfo> changes)
    {
        var changed = changes.Select(package => package.Name).ToHashSet();
        var placed = Placed(server, package => changed.Contains(package.Name) ? Constants.RES_IN_PERSIST
            : Local.Packages.TryGetValue(package.Name, out var own) ? own.LocationFlag ?? 0 : Constants.RES_IN_STREAMINGASSET);
        Disk.Write(Path.Combine(next, Mapping.FileName), placed.Write());
        TakeEffect();
        Local = placed;
        lost.Clear();
    }

    /// <summary>Nothing has to be fetched: what an update has left that was cut short and isn't offered any more goes.</summary>
    public void Forget() => Try(() => { if (Directory.Exists(next)) Disk.DeleteFolder(next); });

    void TakeEffect()
    {
        var mark = Path.Combine(next, Mapping.FileName);
        if (!File.Exists(mark)) return;
        foreach (var package in Mapping.Read(File.ReadAllText(mark)).Packages.Values)
        {
            var (from, to) = (Place(package), Path.Combine(patch, Mapping.FileOf(package.Name)));
            // An update that was cut short may have left others, which nobody offers any more.
            if (package.LocationFlag != Constants.RES_IN_PERSIST || !Mapping.Fits(from, package)) continue;
            Directory.CreateDirectory(Path.GetDirectoryName(to)!);
            Disk.Move(from, to);
        }
        Directory.CreateDirectory(patch);
        Disk.Move(mark, Path.Combine(patch, Mapping.FileName));
        // The change is made, even where something that is held stays behind.
        Forget();
    }
}
