using System.Text.RegularExpressions;

namespace Velmora.Bench;

/// <summary>What this process holds, in megabytes, and who holds it.</summary>
sealed partial class Memory
{
    /// <summary>The most since it was last asked for.</summary>
    long most;
    string owners = "";

    internal void Look()
    {
        if (Held > most) (most, owners) = (Held, Owners());
    }

    internal (long Held, string Owners) TakeMost()
    {
        var taken = (most, owners);
        (most, owners) = (0, "");
        return taken;
    }

    internal static long Held => Environment.WorkingSet >> 20;

    /// <summary>By owner, the largest first; empty where the system doesn't tell.</summary>
    internal static string Owners()
    {
        if (!OperatingSystem.IsLinux()) return "";
        var (held, owner) = (new Dictionary<string, long>(), "");
        foreach (var line in File.ReadLines("/proc/self/smaps"))
            if (Mapping().Match(line) is { Success: true } mapping) owner = Owner(mapping.Groups[1].Value);
            else if (line.StartsWith("Rss:", StringComparison.Ordinal))
                held[owner] = held.GetValueOrDefault(owner) + long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]);
        return string.Join(", ", held.OrderByDescending(entry => entry.Value).Select(entry => $"{entry.Key} {entry.Value >> 10}"));
    }

    static string Owner(string mapped) => mapped switch
    {
        "" => "objects",
        "[heap]" => "native blocks",
        _ when mapped.Contains("doublemapper") => "compiled code",
        _ when Renderer().IsMatch(mapped) => "program of the software renderer",
        _ => "other programs",
    };

    [GeneratedRegex(@"^[0-9a-f]+-[0-9a-f]+ \S+ \S+ \S+ \d+\s*(.*)")] private static partial Regex Mapping();
    [GeneratedRegex("libLLVM|gallium|swrast|libz3")] private static partial Regex Renderer();
}
