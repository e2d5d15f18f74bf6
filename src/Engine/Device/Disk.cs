namespace Velmora.Engine;

/// <summary>
/// Files that are either old or new, never half. On Windows nobody can replace or delete a file while a virus scanner or a backup looks
/// at it, so each step is tried again for a second.
/// </summary>
public static class Disk
{
    /// <summary>Replaces a file as a whole: written beside it, flushed to the disk, then renamed.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var fresh = $"{path}.{Environment.ProcessId}.new";
        try
        {
            using (var file = Patiently(() => new FileStream(fresh, FileMode.Create, FileAccess.Write)))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            Move(fresh, path);
        }
        catch
        {
            Clear(fresh);
            throw;
        }
    }

    public static void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    public static byte[] Read(string file) => Patiently(() => File.ReadAllBytes(file));
    // Both replace what is there.
    public static void Copy(string from, string to) => Patiently(() => File.Copy(from, to, overwrite: true));
    public static void Move(string from, string to) => Patiently(() => File.Move(from, to, overwrite: true), replaces: true);
    public static void DeleteFolder(string folder) => Patiently(() => Directory.Delete(folder, recursive: true), replaces: true);

    /// <summary>Afterwards its name is free.</summary>
    public static void Delete(string file)
    {
        if (!OperatingSystem.IsWindows()) File.Delete(file);
        else if (File.Exists(file))
        {
            // On many drives a deleted file keeps its name as long as another program looks at it. So it gets one that nobody asks for.
            var gone = $"{file}.{Guid.NewGuid():N}.new";
            Move(file, gone);
            try { Patiently(() => File.Delete(gone), replaces: true); }
            catch (Exception held) when (held is IOException or UnauthorizedAccessException) { Journal.Warn(held.Message); }
        }
    }

    /// <summary>Deletes what is only in the way. What another program holds for longer stays for now.</summary>
    public static void Clear(string file)
    {
        try { if (File.Exists(file)) Delete(file); }
        catch (Exception held) when (held is IOException or UnauthorizedAccessException) { Journal.Warn(held.Message); }
    }

    /// <param name="replaces">Windows then says the same of a file that is in use as of somebody else's.</param>
    public static T Patiently<T>(Func<T> step, bool replaces = false)
    {
        for (var pause = 1; ; pause += 2)
            try { return step(); }
            catch (Exception problem) when (pause < 64 && IsHeld(problem, replaces)) { Thread.Sleep(pause); }
    }
    static void Patiently(Action step, bool replaces = false) => Patiently(() => { step(); return true; }, replaces);

    // A full disk and a folder of somebody else's are told at once.
    static bool IsHeld(Exception problem, bool replaces) =>
        IsHeld(problem) || problem is UnauthorizedAccessException && replaces && OperatingSystem.IsWindows();

    /// <summary>Another program has the file just now; later it can be read again.</summary>
    // Four numbers of Windows, where a folder is not empty while something of it is held, and one each of Linux and macOS.
    public static bool IsHeld(Exception problem) =>
        problem is IOException && (ushort)problem.HResult is 32 or 33 or 145 or 1224 or 11 or 35;

    /// <summary>It's the disk that can't read the file.</summary>
    // Two numbers of Windows, and that of all others.
    public static bool IsBroken(IOException problem) => (ushort)problem.HResult is var code
        && (OperatingSystem.IsWindows() ? code is 23 or 1117 : code == 5);

    /// <summary>A path inside a folder, or null when the name would lead out of it.</summary>
    public static string? Inside(string folder, string name)
    {
        var root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        if (name.Contains('\0')) return null;
        var path = Path.GetFullPath(Path.Combine(root, name.Replace('\\', '/')));
        return path.StartsWith(root, StringComparison.Ordinal) && path.Length > root.Length ? path : null;
    }
}
