namespace Velmora.Engine;

/// <summary>A JSON file that outlives damage: its state before the last change lies beside it.</summary>
public static class KeptFile
{
    static string CopyOf(string file) => file + ".before";

    public static bool Exists(string file) => File.Exists(file) || File.Exists(CopyOf(file));

    /// <summary>A damaged file is kept aside, and the state before the last change goes on.</summary>
    /// <param name="rescued">That has happened.</param>
    public static JsonValue Read(string file, out bool rescued)
    {
        rescued = false;
        try { return JsonText.Read(File.ReadAllBytes(file), file); }
        catch (Exception problem) when (problem is JsonException or FileNotFoundException && File.Exists(CopyOf(file)))
        {
            var good = JsonText.Read(File.ReadAllBytes(CopyOf(file)), CopyOf(file));
            if (File.Exists(file)) File.Move(file, file + ".damaged", overwrite: true);
            Disk.Write(file, JsonText.Write(good));
            Journal.Warn($"{file} is damaged and now called {Path.GetFileName(file)}.damaged. "
                + $"The state before the last change goes on. {problem.Message}");
            rescued = true;
            return good;
        }
    }

    /// <summary>Nothing of it can be read. What there is stays beside the place, for whoever knows how to mend it.</summary>
    public static void PutAside(string file)
    {
        foreach (var part in new[] { file, CopyOf(file) }) if (File.Exists(part)) File.Move(part, part + ".damaged", overwrite: true);
    }

    public static void Write(string file, string text)
    {
        if (File.Exists(file)) File.Copy(file, CopyOf(file), overwrite: true);
        Disk.Write(file, text);
    }

    /// <summary>Undoes the last <see cref="Write"/>. A full disk has room for it.</summary>
    public static void TakeBack(string file)
    {
        if (File.Exists(CopyOf(file))) File.Move(CopyOf(file), file, overwrite: true); else File.Delete(file);
    }
}
