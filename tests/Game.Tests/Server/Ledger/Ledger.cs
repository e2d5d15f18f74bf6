namespace Velmora.Tests;

/// <summary>
/// What the calls of captains changed when the server's rules were last changed on purpose. Each file of this folder is an evening with
/// captains and a server of its own, script and result in one:
/// <code>
/// # Mira sells what she has grown out of, and sleeps on it.
/// mira comes at level 20
/// mira has 3 Short Tale
/// mira sell [[[2,200,3],[7,1,1]]] → gulls +218, Short Tale -3, equipment 1 gone
/// wait 2 hours
/// </code>
/// To add something, write only the line up to its call. <c>./bench ledger --keep</c> adds what comes of it, and you read whether that is
/// right. Names of captains stand for their numbers, TICKET for that of the fight that was begun last; beginning one takes a minute.
/// "has" sets how many there are, for limits at their edge: whatever calls and waiting can lead to is played. "ottie pays for offer 22"
/// is real money.
/// </summary>
static class Ledger
{
    const string folder = "tests/Game.Tests/Server/Ledger", arrow = " →", indent = "    ", comma = ", ";
    const int width = 138;

    /// <param name="Line">Where it stands, from 1 on.</param>
    /// <param name="Call">Also a wait, or a comment.</param>
    sealed record Entry(int Line, string Call, string Changes);

    static readonly string checkout = RealTables.Checkout(AppContext.BaseDirectory);
    static string FileOf(string evening) => Path.Combine(checkout, folder, evening + ".txt");

    public static IEnumerable<string> Evenings => Directory.GetFiles(Path.Combine(checkout, folder), "*.txt")
        .Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal);

    static Entry[] Kept(string evening)
    {
        List<Entry> entries = [];
        foreach (var (place, line) in File.ReadAllLines(FileOf(evening)).Index())
            if (line.StartsWith(' ')) entries[^1] = entries[^1] with { Changes = $"{entries[^1].Changes} {line.Trim()}".Trim() };
            else if (line.Split(arrow, 2) is [var call, var changes]) entries.Add(new(place + 1, call, changes.Trim()));
            else entries.Add(new(place + 1, line.TrimEnd(), ""));
        return [.. entries];
    }

    /// <summary>An evening without what comes of it.</summary>
    public static string[] Script(string evening) => [.. Kept(evening).Select(entry => entry.Call)];

    static Entry[] Now(Entry[] kept) => [.. kept.Zip(Evening.Play(kept.Select(entry => entry.Call)),
        (entry, changes) => entry with { Changes = string.Join(comma, changes) })];

    /// <summary>Writes down what comes of all evenings now.</summary>
    public static void Keep()
    {
        foreach (var evening in Evenings)
        {
            var before = Kept(evening);
            var now = Now(before);
            if (now.Except(before).Count() is not (> 0 and var changed)) continue;
            File.WriteAllLines(FileOf(evening), now.SelectMany(Lines));
            Console.WriteLine($"  {folder}/{evening}.txt: {changed} lines are new or do something else");
        }
    }

    /// <summary>What doesn't fit stands on lines of its own below.</summary>
    static List<string> Lines(Entry entry)
    {
        if (entry.Changes.Length == 0) return [entry.Call];
        List<string> lines = [entry.Call + arrow];
        foreach (var change in entry.Changes.Split(comma))
            if (lines[^1].Length + change.Length < width) lines[^1] += $" {change},";
            else lines.Add($"{indent}{change},");
        lines[^1] = lines[^1].TrimEnd(',');
        return lines;
    }

    /// <summary>Null when everything is as it was.</summary>
    public static string? Difference(string evening)
    {
        var kept = Kept(evening);
        var changed = kept.Zip(Now(kept)).Where(pair => pair.First != pair.Second).ToArray();
        if (changed.Length == 0) return null;
        var ((line, call, before), (_, _, now)) = (changed[0].First, changed[0].Second);
        var others = changed.Skip(1).Select(pair => pair.First.Line).ToArray();
        return $"""
            {folder}/{evening}.txt:{line} does something else than before: {call}
                before: {(before.Length == 0 ? "not written down yet" : Only(before, now))}
                now:    {Only(now, before)}
            Others that do: {(others.Length == 0 ? "none" : $"{others.Length}, in lines {string.Join(comma, others.Take(10))}")}
            Was this rule meant to change? Then write it down: ./bench ledger --keep
            """;
    }

    /// <summary>The part that the other one hasn't.</summary>
    static string Only(string changes, string other) =>
        changes.Split(comma).Except(other.Split(comma)).ToArray() is { Length: > 0 } own ? string.Join(comma, own) : "without that";
}
