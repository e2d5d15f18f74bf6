using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Server;

namespace Velmora.Tests;

/// <summary>
/// Calls as games might send them, for every method that the server has: those of the ledger, with captains of this evening, and whatever
/// else a method's own words allow.
/// </summary>
sealed partial class Calls(Evening evening, string caller, Random dice)
{
    /// <summary>What players may call, and what it takes.</summary>
    public static IReadOnlyDictionary<string, string> Methods { get; } = Registry.Of<MethodAttribute>()
        .Select(found => (MethodAttribute)found.Attribute).Where(method => !method.Masters && !method.Strangers)
        .OrderBy(method => method.Name, StringComparer.Ordinal).ToDictionary(method => method.Name, method => method.Takes);
    /// <summary>Of "ottie alliance_leave"; empty for a line that is no call.</summary>
    public static string MethodOf(string line) =>
        line.Split(' ').ElementAtOrDefault(1) is { } name && Methods.ContainsKey(name) ? name : "";

    /// <summary>The ledger's paragraphs without their callers: what one does after the other belongs together.</summary>
    public static string[][] Examples { get; } = [.. Ledger.Evenings
        .SelectMany(evening => string.Join('\n', Ledger.Script(evening)).Split("\n\n"))
        .Select(paragraph => paragraph.Split('\n').Select(Example).OfType<string>().ToArray())];
    static string? Example(string line) => Short.IsMatch(line) ? line
        : MethodOf(line).Length > 0 || Having.IsMatch(line) ? line[(line.IndexOf(' ') + 1)..] : null;
    [GeneratedRegex(@"^wait \d+ (second|minute)")] private static partial Regex Short { get; }
    [GeneratedRegex(@"^\w+ has \d")] private static partial Regex Having { get; }
    static readonly ILookup<string, string> known = Examples.SelectMany(lines => lines).Distinct().ToLookup(call => call.Split(' ')[0]);

    [GeneratedRegex("""
        "[^"]*"|\b[a-z]+\b
        """)] private static partial Regex Name { get; }
    [GeneratedRegex("[a-z]+|_")] private static partial Regex Word { get; }

    public T OneOf<T>(IReadOnlyList<T> all) => all[dice.Next(all.Count)];
    string Somebody => OneOf([.. evening.Captains.Keys]);

    /// <summary>With captains who are in this evening.</summary>
    public string WithOthers(string call) => call.Split(' ', 2) is [var method, ['[', ..] args]
        ? $"{method} {Name.Replace(args, name => name.Value[0] == '"' || name.Value == "null" ? name.Value : Somebody)}" : call;

    public string Any(string method) => known[method].ToArray() is { Length: > 0 } calls && dice.Next(3) > 0
        ? WithOthers(OneOf(calls)) : $"{method} {Made(Methods[method])}".TrimEnd();

    /// <summary>"hero [[number count]…]" becomes "[9001,[[3,1]]]".</summary>
    string Made(string takes) => takes.Length == 0 ? ""
        : $"[{Word.Replace(takes, word => Value(word.Value)).Replace("…", "").Replace("?", "").Replace(' ', ',')}]";

    string Value(string word)
    {
        var role = evening.Kept($"players/{evening.Captains[caller].Player}");
        string Own(JsonValue things, int number) => things.Count == 0 ? "0" : $"{things[dice.Next(things.Count)][number]}";
        return word switch
        {
            "hero" => Own(role["heroes"], 0), "crew" => $"[{Own(role["heroes"], 0)}]", "ship" => Own(role["ships"][0], 0),
            "piece" => Own(role["equipment"], 0), "gem" => Own(role["gems"], 0), "badge" => Own(role["badges"], 3),
            "id" => dice.Next(4) == 0 ? $"{role["guild"].Long("id", 0)}" : Somebody, "name" => Somebody,
            "text" => dice.Next(2) == 0 ? "TICKET" : "\"Hello\"", "line" => "\"Hello\"",
            "_" => "0", "count" => $"{1 + dice.Next(2)}", _ => Number,
        };
    }

    int[] heard = [0];
    /// <summary>Most numbers that a game sends it has been told before.</summary>
    string Number => $"{(dice.Next(2) == 0 ? OneOf(heard) : dice.Next(4))}";
    public void Hear(JsonValue answer)
    {
        if (Numbers(answer).Distinct().Take(40).ToArray() is { Length: > 0 } numbers) heard = numbers;
    }
    static IEnumerable<int> Numbers(JsonValue told) => told.Kind switch
    {
        JsonKind.Int => told.Long() is > 0 and <= int.MaxValue and var number ? [(int)number] : [],
        JsonKind.List => told.SelectMany(Numbers),
        JsonKind.Map => told.Pairs.SelectMany(pair => Numbers(pair.Value).Prepend(int.TryParse(pair.Key, out var key) ? key : 0)),
        _ => [],
    };
}
