namespace Velmora.Tests;

/// <summary>Plays lines, and says which statement doesn't hold any more.</summary>
sealed class Witness(Evening evening)
{
    readonly Wealth wealth = new();
    string last = "";

    /// <returns>The statement, and what speaks against it; null as long as all hold.</returns>
    public (string Holds, string Against)? Play(string line)
    {
        try { evening.Play(line); }
        // A call that fails is answered; this was the clock.
        catch (Exception problem) when (problem is not InvalidDataException) { return ("Time goes on", $"{problem}"); }
        var now = new Moment(evening, line, Again: line == last, [.. wealth.Changes(evening)]);
        last = now.IsCall && now.Code == 0 ? line : "";
        foreach (var (holds, against) in Always.Statements)
            if (against(now).Take(3).ToArray() is { Length: > 0 } found) return (holds, string.Join(", ", found));
        return null;
    }

    /// <summary>After how many lines this statement doesn't hold any more; null when it always does.</summary>
    public static int? Ends(string[] lines, string holds)
    {
        using var evening = new Evening();
        var witness = new Witness(evening);
        foreach (var (place, line) in lines.Index())
            try { if (witness.Play(line)?.Holds == holds) return place + 1; }
            // It asks for somebody who has never come.
            catch (InvalidDataException) { return null; }
        return null;
    }
}
