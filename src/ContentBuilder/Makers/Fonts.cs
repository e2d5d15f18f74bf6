using System.Diagnostics;

namespace Velmora.ContentBuilder;

/// <summary>The fonts come from npm packages that fonts/package.json names. Without npm the game uses those of the system.</summary>
static class Fonts
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        const string list = "fonts/package.json";
        if (!content.Has(list)) return [];
        var folder = Path.Combine(content.Root, "fonts");
        var wanted = content.Files("pages/kit", "*.xml")
            .SelectMany(file => System.Text.RegularExpressions.Regex.Matches(content.Text(file), "\"([^\"]+\\.ttf)\"")
                .Select(match => match.Groups[1].Value)).Distinct().ToList();
        var found = Find(folder, wanted);
        if (found.Count < wanted.Count && Install(folder)) found = Find(folder, wanted);
        foreach (var missing in wanted.Except(found.Select(Path.GetFileName)))
            Journal.WarnOnce($"The font {missing} is missing; a font of the system stands in");
        return found.Select(file => new Job("fonts/" + Path.GetFileName(file),
            [Path.GetRelativePath(content.Root, file).Replace('\\', '/')], () => File.ReadAllBytes(file)));
    }

    /// <summary>Where a font file lies, if npm has fetched it.</summary>
    public static string? Find(Content content, string name) => Find(Path.Combine(content.Root, "fonts"), [name]).FirstOrDefault();

    static List<string> Find(string folder, List<string> wanted) => !IsWhole(folder) ? [] :
        [.. Directory.EnumerateFiles(Packages(folder), "*.ttf", SearchOption.AllDirectories)
            .Where(file => wanted.Contains(Path.GetFileName(file)))];

    static string Packages(string folder) => Path.Combine(folder, "node_modules");
    /// <summary>npm writes that list last, and a power cut empties it. What is left then, npm would take for whole.</summary>
    static bool IsWhole(string folder) =>
        new FileInfo(Path.Combine(Packages(folder), ".package-lock.json")) is { Exists: true, Length: > 0 };

    static bool Install(string folder)
    {
        try
        {
            if (Directory.Exists(Packages(folder)) && !IsWhole(folder)) Disk.DeleteFolder(Packages(folder));
            var start = new ProcessStartInfo(OperatingSystem.IsWindows() ? "npm.cmd" : "npm", ["install"])
            {
                WorkingDirectory = folder, RedirectStandardOutput = true, RedirectStandardError = true,
            };
            using var npm = Process.Start(start)!;
            var said = npm.StandardError.ReadToEndAsync();
            _ = npm.StandardOutput.ReadToEndAsync();
            if (!npm.WaitForExit(TimeSpan.FromMinutes(2))) { npm.Kill(entireProcessTree: true); return false; }
            if (npm.ExitCode != 0) Journal.Warn($"npm could not fetch the fonts: {said.Result.Split('\n')[0]}");
            return npm.ExitCode == 0;
        }
        catch (Exception problem) when (problem is System.ComponentModel.Win32Exception or IOException) { return false; }
    }
}
