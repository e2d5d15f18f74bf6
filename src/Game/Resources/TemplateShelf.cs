namespace Velmora.Game;

/// <summary>Held templates by key, and who waits for those on their way. Dropping one destroys nothing.</summary>
sealed class TemplateShelf
{
    sealed class Held(Node template) { public Node Template => template; public double LastUsed = World.Current.Clock.Now; }

    readonly OrderedDictionary<string, Held> held = [];
    readonly Dictionary<string, List<Action<Node?>>> waiting = [];

    /// <summary>Seconds that a template may lie idle.</summary>
    const float longest = 120;
    /// <summary>How many stay after a sweep.</summary>
    public int Most { get; set; }

    public bool Has(string key) => held.TryGetValue(key, out var entry) && entry.Template.IsAlive;

    public Node? Find(string key)
    {
        if (!Has(key)) return null;
        held[key].LastUsed = World.Current.Clock.Now;
        return held[key].Template;
    }

    /// <summary>Joins those who wait for a key.</summary>
    public void Wait(string key, Action<Node?> then)
    {
        if (!waiting.TryGetValue(key, out var list)) waiting[key] = list = [];
        list.Add(then);
    }

    /// <summary>Holds a template and hands it to all who wait. When they have been sent away meanwhile, it is not held.</summary>
    public void Answer(string key, Node? template, bool keep = false)
    {
        var asked = waiting.Remove(key, out var list);
        if (template is not null && (asked || keep)) held[key] = new(template);
        foreach (var then in list ?? [])
            try { then(template); }
            catch (Exception problem) { Journal.Exception(problem, key); }
    }

    /// <summary>Drops a template, or sends away those who wait for it.</summary>
    public void Remove(string key) { if (!held.Remove(key)) Answer(key, null); }

    /// <summary>Sends everybody away.</summary>
    public void Close() { foreach (var key in waiting.Keys.ToArray()) Answer(key, null); }

    /// <summary>Drops what has lain idle for long, then the most idle ones above the limit.</summary>
    public void Sweep()
    {
        var now = World.Current.Clock.Now;
        foreach (var (key, entry) in held.ToArray()) if (now - entry.LastUsed >= longest) held.Remove(key);
        foreach (var (key, _) in held.Where(entry => now > entry.Value.LastUsed).OrderBy(entry => entry.Value.LastUsed)
            .Take(held.Count - Most).ToArray()) held.Remove(key);
    }

    public void Clear() => held.Clear();
}
