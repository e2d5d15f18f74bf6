using System.Diagnostics;

namespace Velmora.Tests;

/// <summary>Leaves out of a long play whatever isn't needed to come to the same end.</summary>
static class Shorter
{
    static readonly TimeSpan patience = TimeSpan.FromMinutes(2);

    /// <param name="ends">After how many of these lines it ends in the same way; null when it doesn't.</param>
    public static string[] Of(string[] lines, Func<string[], int?> ends)
    {
        var watch = Stopwatch.StartNew();
        for (var part = lines.Length / 2; part > 0; part /= 2)
            for (var from = 0; from < lines.Length && watch.Elapsed < patience;)
            {
                string[] fewer = [.. lines[..from], .. lines[Math.Min(from + part, lines.Length)..]];
                if (ends(fewer) is { } end) lines = fewer[..end]; else from += part;
            }
        return lines;
    }

    /// <summary>As the ledger writes it.</summary>
    public static string Told(Evening evening, IEnumerable<string> lines) =>
        string.Join('\n', lines.Select(line => $"    {line} → {string.Join(", ", evening.Do(line))}"));
}
