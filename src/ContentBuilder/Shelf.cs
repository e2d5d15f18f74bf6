using System.Diagnostics;

namespace Velmora.ContentBuilder;

/// <summary>
/// What took long to make, where several checkouts of one repository work side by side: each takes what another has made of the same
/// files with the same code. The variable VELMORA_SHELF names its folder; without it everybody makes his own.
/// </summary>
static class Shelf
{
    const int worthIt = 100;
    static readonly TimeSpan kept = TimeSpan.FromHours(12);
    static readonly string? folder = Open(Environment.GetEnvironmentVariable("VELMORA_SHELF"));

    static string? Open(string? folder)
    {
        if (string.IsNullOrEmpty(folder)) return null;
        foreach (var old in Directory.CreateDirectory(folder).EnumerateFiles()
            .Where(file => DateTime.UtcNow - file.LastWriteTimeUtc > kept)) Disk.Delete(old.FullName);
        return folder;
    }

    /// <param name="key">Differs with whatever goes into it, and with what is made of that.</param>
    public static byte[] Get(string key, Func<byte[]> make)
    {
        if (folder is null) return make();
        var file = Path.Combine(folder, key);
        try { if (File.Exists(file)) return File.ReadAllBytes(file); }
        catch (IOException) { /* Somebody has just cleared it away. */ }
        var clock = Stopwatch.StartNew();
        var bytes = make();
        if (clock.ElapsedMilliseconds < worthIt) return bytes;
        // Several may be making the same thing.
        var fresh = $"{file}.{Guid.NewGuid():N}";
        File.WriteAllBytes(fresh, bytes);
        Disk.Move(fresh, file);
        return bytes;
    }
}
