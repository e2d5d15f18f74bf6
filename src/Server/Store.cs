using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// What the server remembers: JSON documents, each a file. Whoever asks for one may change it; everything that a call has changed
/// is on the disk before the call is answered, all of it or nothing. Ask again in each call instead of keeping a document.
/// </summary>
public sealed class Store : IDisposable
{
    const string together = "together";

    readonly string? folder;
    readonly FileStream? hold;
    readonly Dictionary<string, (JsonValue Value, string Written)> documents = [];
    readonly HashSet<string> asked = [], rescued = [], unreadable = [];

    /// <param name="folder">Null keeps everything in memory.</param>
    public Store(string? folder = null)
    {
        this.folder = folder;
        if (folder is null) return;
        Directory.CreateDirectory(folder);
        var place = Path.Combine(folder, "lock");
        try { hold = Disk.Patiently(() => new FileStream(place, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None)); }
        catch (IOException problem) when (Disk.IsHeld(problem))
        {
            throw new IOException($"A game or server is already using {folder}. End it, or choose another folder with --data.");
        }
        // Left by a process that was ended while it wrote.
        foreach (var rest in Directory.EnumerateFiles(folder, "*.new", SearchOption.AllDirectories)) Disk.Clear(rest);
        if (!File.Exists(FileOf(together))) return;
        Complete();
        Disk.Clear(FileOf(together));
    }

    /// <summary>Several documents were to be written, but the process ended or another program was in the way.</summary>
    void Complete()
    {
        try
        {
            foreach (var (name, document) in JsonText.Read(Disk.Read(FileOf(together)), together).Pairs)
                Disk.Write(FileOf(name), document.ToString());
        }
        // Each document is whole by itself; better without the last call than without a harbour.
        catch (JsonException problem) { Journal.Warn($"What was saved last is damaged: {problem.Message}"); }
    }

    string FileOf(string name) => Path.Combine(folder!, name + ".json");

    /// <summary>There is such a document.</summary>
    public bool Has(string name) => documents.TryGetValue(name, out var known) ? known.Value.Count > 0
        : folder is not null && KeptFile.Exists(FileOf(name));

    void Load(string name)
    {
        var damaged = false;
        var value = folder is not null && Has(name) ? KeptFile.Read(FileOf(name), out damaged) : new();
        if (damaged) rescued.Add(name);
        documents[name] = (value, value.ToString());
        unreadable.Remove(name);
    }

    void Read(string name)
    {
        try { Load(name); }
        catch (JsonException problem)
        {
            Journal.Warn($"{FileOf(name)} cannot be read, nor the state before it. Put back a copy of yours. {problem.Message}");
            throw new Refusal(Refusal.Damaged, $"{name}.json");
        }
    }

    /// <summary>For what can be put together again from other documents: when nothing of it can be read, it begins anew.</summary>
    /// <returns>Whether anything of it is missing.</returns>
    public bool Mend(string name)
    {
        if (folder is null || !Has(name)) return true;
        if (CanRead(name)) return WasRescued(name);
        KeptFile.PutAside(FileOf(name));
        unreadable.Remove(name);
        Journal.Warn($"{FileOf(name)} cannot be read. It is now called {Path.GetFileName(FileOf(name))}.damaged, and begun anew.");
        return true;
    }

    /// <summary>What can't be read is tried again only when somebody needs the document itself: lists ask for hundreds.</summary>
    public bool CanRead(string name)
    {
        if (unreadable.Contains(name)) return false;
        try { if (!documents.ContainsKey(name)) Load(name); }
        catch (JsonException) { unreadable.Add(name); }
        return !unreadable.Contains(name);
    }

    /// <summary>A document that the harbour can do without, such as a list of ranks. Never one that is a captain's own.</summary>
    public JsonValue OrAnew(string name)
    {
        Mend(name);
        return this[name];
    }

    /// <summary>The documents of a folder: "players/1", "players/2" …</summary>
    public IEnumerable<string> All(string group)
    {
        var place = folder is null ? null : Path.Combine(folder, group);
        var written = Directory.Exists(place) ? Directory.EnumerateFiles(place).Select(Path.GetFileName) : [];
        return written.Select(file => $"{group}/{file!.Split('.')[0]}")
            .Concat(documents.Keys.Where(name => name.StartsWith(group + "/", StringComparison.Ordinal))).Distinct().Where(Has).ToArray();
    }

    /// <summary>Its file was damaged, and the last change is gone. Told once.</summary>
    public bool WasRescued(string name) => rescued.Remove(name);

    /// <summary>The document of a name such as "players/1"; an empty object when it is new.</summary>
    public JsonValue this[string name]
    {
        get
        {
            if (!documents.ContainsKey(name)) Read(name);
            asked.Add(name);
            return documents[name].Value;
        }
    }

    /// <summary>Hears of every document that a save changes: its name, and its text before and now.</summary>
    internal Action<string, string, string>? Changed { get; set; }

    /// <summary>Writes what has changed since the last time.</summary>
    public void Save()
    {
        List<(string Name, string Text)> changed = [];
        foreach (var name in asked)
            if (documents[name] is var document && document.Value.ToString() is var text && text != document.Written)
                changed.Add((name, text));
        if (folder is not null) Write(changed);
        foreach (var (name, text) in changed)
        {
            Changed?.Invoke(name, documents[name].Written, text);
            documents[name] = (documents[name].Value, text);
        }
        asked.Clear();
    }

    void Write(List<(string Name, string Text)> changed)
    {
        if (changed.Count == 0) return;
        // As long as there is such a file, it is what holds: the next start goes on from it.
        if (File.Exists(FileOf(together)))
        {
            Complete();
            Disk.Delete(FileOf(together));
        }
        if (changed is [var only])
        {
            KeptFile.Write(FileOf(only.Name), only.Text);
            return;
        }
        var all = new JsonValue();
        foreach (var (name, _) in changed) all[name] = documents[name].Value.Copy();
        Disk.Write(FileOf(together), all.ToString());
        List<string> written = [];
        try
        {
            foreach (var (name, text) in changed)
            {
                KeptFile.Write(FileOf(name), text);
                written.Add(name);
            }
        }
        catch (Exception problem)
        {
            if (TakeBack(written)) throw;
            Journal.Warn($"What can be neither written nor taken back now is written at the next change or start: {problem.Message}");
            return;
        }
        Disk.Clear(FileOf(together));
    }

    // All of it, or the file of them all stays.
    bool TakeBack(List<string> written)
    {
        try
        {
            foreach (var name in written) KeptFile.TakeBack(FileOf(name));
            Disk.Delete(FileOf(together));
            return true;
        }
        catch (Exception held) when (held is IOException or UnauthorizedAccessException) { return false; }
    }

    /// <summary>Takes back what has changed since the last <see cref="Save"/>.</summary>
    public void Undo()
    {
        foreach (var name in asked) documents[name] = (JsonText.Read(documents[name].Written), documents[name].Written);
        asked.Clear();
    }

    public void Dispose() => hold?.Dispose();
}
