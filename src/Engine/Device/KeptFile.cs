using System.Text;
using System.Text.RegularExpressions;
using System.Text.Unicode;

namespace Velmora.Engine;

/// <summary>A JSON file that outlives damage: its state before the last change lies beside it.</summary>
public static partial class KeptFile
{
    static string CopyOf(string file) => file + ".before";

    public static bool Exists(string file) => File.Exists(file) || File.Exists(CopyOf(file));

    /// <summary>A damaged file is kept aside, and the state before the last change goes on.</summary>
    /// <param name="rescued">That has happened.</param>
    public static JsonValue Read(string file, out bool rescued)
    {
        rescued = false;
        try { return Parse(file); }
        catch (Exception problem) when (problem is JsonException or FileNotFoundException && File.Exists(CopyOf(file)))
        {
            var good = Parse(CopyOf(file));
            if (File.Exists(file)) Disk.Move(file, file + ".damaged");
            Disk.Write(file, JsonText.Write(good));
            Journal.Warn($"{file} is damaged and now called {Path.GetFileName(file)}.damaged. "
                + $"The state before the last change goes on. {problem.Message}");
            rescued = true;
            return good;
        }
    }

    // Old disks have places that can't be read any more. What lies there is as lost as what is damaged.
    static JsonValue Parse(string file)
    {
        try
        {
            var text = Disk.Read(file);
            try { return JsonText.Read(text, file); }
            catch (JsonException) when (Utf8.IsValid(text)) { return JsonText.Read(Whole(Encoding.UTF8.GetString(text)), file); }
        }
        catch (IOException problem) when (Disk.IsBroken(problem)) { throw new JsonException(problem.Message); }
    }

    /// <summary>Older versions have cut texts in the middle of an emoji, and the file couldn't be read any more.</summary>
    static string Whole(string text) => Escape().Replace(text, found => found.Groups["half"].Success ? "\ufffd" : found.Value);
    [GeneratedRegex(@"\\ud[89ab]..\\ud[c-f]..|(?<half>\\ud[89a-f]..)|\\.")] private static partial Regex Escape();

    /// <summary>Nothing of it can be read. What there is stays beside the place, for whoever knows how to mend it.</summary>
    public static void PutAside(string file)
    {
        foreach (var part in new[] { file, CopyOf(file) }) if (File.Exists(part)) Disk.Move(part, part + ".damaged");
    }

    public static void Write(string file, string text)
    {
        if (File.Exists(file))
            try { Disk.Copy(file, CopyOf(file)); }
            // Half of the copy would be all that is left.
            catch (IOException problem) when (Disk.IsBroken(problem)) { Disk.Write(CopyOf(file), text); }
        Disk.Write(file, text);
    }

    /// <summary>Undoes the last <see cref="Write"/>. A full disk has room for it.</summary>
    public static void TakeBack(string file)
    {
        if (File.Exists(CopyOf(file))) Disk.Move(CopyOf(file), file); else Disk.Delete(file);
    }
}
