namespace Velmora.Engine;

/// <summary>
/// Small values that are kept across runs, by key. A value of another kind than asked for reads as the default.
/// </summary>
public sealed class Preferences
{
    readonly string? file;
    readonly JsonValue values = new();
    bool changed;
    Task<bool> writing = Task.FromResult(true);

    /// <summary>
    /// Kept in a file, or only in memory when there is none. One that another program holds isn't begun anew: a guest's name stands
    /// nowhere else.
    /// </summary>
    public Preferences(string? file = null)
    {
        this.file = file;
        if (file is null || !KeptFile.Exists(file)) return;
        try
        {
            var stored = KeptFile.Read(file, out _);
            if (stored.Kind != JsonKind.Map) throw new JsonException($"{file} holds no object");
            foreach (var (key, value) in stored.Pairs) values[key] = value;
        }
        catch (Exception problem) when (problem is JsonException or IOException or UnauthorizedAccessException && !Disk.IsHeld(problem))
        {
            Journal.Warn($"Settings start anew, the old ones cannot be read: {problem.Message}");
            // The damaged file stays beside the new one, for whoever wants to rescue something.
            try { Disk.Move(file, file + ".damaged"); }
            catch (Exception refused) when (refused is IOException or UnauthorizedAccessException)
            {
                Journal.Warn($"The old settings stay where they are: {refused.Message}");
            }
        }
    }

    public bool Has(string key) => values.Has(key);
    public long Get(string key, long or = 0) => values[key] is { Kind: JsonKind.Int } found ? found.Long() : or;
    public int Get(string key, int or) => values[key] is { Kind: JsonKind.Int } found
        && found.Long() is >= int.MinValue and <= int.MaxValue and var number ? (int)number : or;
    public float Get(string key, float or) => values[key] is { Kind: JsonKind.Int or JsonKind.Real } found ? found.Float() : or;
    public string Get(string key, string or) => values[key] is { Kind: JsonKind.Text } found ? found.Text() : or;

    public void Set(string key, long value) => Put(key, value);
    public void Set(string key, float value) => Put(key, value);
    public void Set(string key, string value) => Put(key, value);
    void Put(string key, JsonValue value) { values[key] = value; changed = true; }

    public void Delete(string key) => changed |= values.Remove(key);

    /// <summary>Writes what has changed. False when the disk refuses; the values stay and are written at the next call.</summary>
    public bool Save()
    {
        writing.Wait();
        SaveBeside();
        return writing.Result;
    }

    /// <summary>The same while the game goes on: a busy disk may take seconds.</summary>
    public void SaveBeside()
    {
        if (!writing.IsCompleted || file is null || !changed && writing.Result) return;
        var text = JsonText.Write(values, lines: true);
        changed = false;
        writing = Task.Run(() => Write(file, text));
    }

    static bool Write(string file, string text)
    {
        try { KeptFile.Write(file, text); }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Journal.Warn($"Settings could not be saved: {problem.Message}");
            return false;
        }
        return true;
    }
}
