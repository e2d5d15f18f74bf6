using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>What has become of the server's documents, in words: <c>gulls +6000</c>, <c>ottie: friends asking +mira</c>.</summary>
sealed partial class Changes(DataTableMgr tables, IReadOnlyDictionary<string, Session> captains)
{
    /// <summary>Of one change. It fits a line.</summary>
    const int longest = 130;
    const string guild = "guild: ";

    readonly List<(string Name, string Before, string Now)> documents = [];
    readonly List<string> told = [];
    string whose = "", last = "";

    public IReadOnlyList<(string Name, string Before, string Now)> Documents => documents;
    public void Begin() => documents.Clear();
    public void Note(string name, string before, string now) => documents.Add((name, before, now));

    /// <param name="caller">His own changes need no name.</param>
    public string[] Told(Session? caller = null)
    {
        told.Clear();
        last = "";
        foreach (var (name, before, now) in documents)
        {
            var (group, of) = name.Split('/') is [var first, var rest] ? (first, rest) : (name, "");
            var (old, young) = (Read(before), Read(now));
            // Nobody reads of guilds in which only made-up captains sit.
            if (group is "lists" or "names" or "counts" or "almanac" or "shop" or "paid orders" or "regatta"
                || group == "guilds" && !young["members"].Pairs.Any(member => Captain(member.Key) != member.Key)) continue;
            whose = group switch { "players" => $"{Captain(of)}: ", "guilds" => guild, _ => $"{group}: " };
            if (name == $"players/{caller?.Player}") whose = "";
            if (old.Count > 0) Compare("", "", old, young);
            else if (Say("", "", young) is { Length: > 0 } all) told.Add(Cut(whose + all));
        }
        return [.. told];
    }

    /// <summary>For calls that change nothing.</summary>
    public string Told(JsonValue answer) => answer.Kind == JsonKind.List && answer.Count > 1
        && Say("", "", Read($"{answer[1]}")) is { Length: > 0 } said ? Cut($"tells {said}") : "nothing";

    // Tickets and keys are different each time.
    [GeneratedRegex("[0-9a-f]{16,}")] private static partial Regex Secret { get; }
    static JsonValue Read(string text) => JsonText.Read(Secret.Replace(text, "TICKET"));

    /// <param name="path">The words that lead there.</param>
    /// <param name="kind">The last word of the list or object that it is in.</param>
    void Compare(string path, string kind, JsonValue before, JsonValue now)
    {
        path = words.GetValueOrDefault(path, path);
        var name = path[(path.LastIndexOf(' ') + 1)..];
        if (IsLeft(path, name) || path != name && IsDay(now) || before.ToString() == now.ToString()) return;
        if (before.Kind == now.Kind && now.Kind is JsonKind.Map or JsonKind.List) CompareParts(path, name, kind, before, now);
        else if (kind == "task") Tell($"task {tasks[name.Split('/')[0]]}", Count(now) - Count(before), "");
        else if (before.Kind == JsonKind.Int && now.Kind == JsonKind.Int && !IsMoment(before) && !IsMoment(now)
            && !names.Contains(name) && !names.Contains(kind)) Tell(path, now.Long() - before.Long());
        else Tell(path, now.IsNone ? "gone" : Say(name, kind, now));
    }

    static int Count(JsonValue times) => times.IsNone ? 0 : times.Int();

    void CompareParts(string path, string name, string kind, JsonValue before, JsonValue now)
    {
        static bool Numbers(JsonValue list) => list.Kind == JsonKind.List && list.All(part => part.Kind == JsonKind.Int);
        if (before.Count != now.Count && Numbers(before) && Numbers(now) && !whole.Contains(name))
        {
            var (gone, come) = (Missing(before, now).Select(one => $"-{one}"), Missing(now, before).Select(one => $"+{one}"));
            Tell(path, string.Join(' ', gone.Concat(come)));
            return;
        }
        var (old, young) = (ByNumber(name, kind, before), ByNumber(name, kind, now));
        var isAnew = old is null || young is null ? IsAnew(kind, before, now) : IsAnew(old, young);
        if (old is null || young is null) (old, young) = (Fields(kind, before), Fields(kind, now));
        if (isAnew || whole.Contains(name))
        {
            Tell(path, Say(name, kind, now));
            return;
        }
        foreach (var key in old.Keys.Union(young.Keys))
        {
            var (one, other) = (old.GetValueOrDefault(key, JsonValue.Null), young.GetValueOrDefault(key, JsonValue.Null));
            if (now.Kind != JsonKind.List || (Thing(one) ?? Thing(other)) is not { } thing) Compare($"{path} {key}".Trim(), name, one, other);
            else if (one.Int(2, 0) != other.Int(2, 0)) Tell(thing, other.Int(2, 0) - one.Int(2, 0), "");
        }
    }

    /// <summary>Much has gone and much has come.</summary>
    static bool IsAnew(Dictionary<string, JsonValue> before, Dictionary<string, JsonValue> now) =>
        before.Count == 0 || before.Keys.Except(now.Keys).Count() > 1 && now.Keys.Except(before.Keys).Count() > 1;
    /// <summary>A list of so many is another one now.</summary>
    static bool IsAnew(string kind, JsonValue before, JsonValue now) => now.Kind == JsonKind.List && Columns(kind).Length == 0
        && before.Count == now.Count && before.Zip(now).Count(pair => $"{pair.First}" != $"{pair.Second}") > 4;

    IEnumerable<string> Missing(JsonValue of, JsonValue from) =>
        of.Select(part => $"{part}").Except(from.Select(part => $"{part}")).Select(Captain);

    void Tell(string what, long change, string? place = null) => Tell(what, $"{change:+0;-0}", place);

    /// <param name="place">What stands together is told together: "cards 22 claimed now left -1".</param>
    void Tell(string what, string change, string? place = null)
    {
        if (change.Length == 0) return;
        var end = what.LastIndexOf(' ');
        place ??= end < 0 ? "" : whose + what[..end];
        if (place.Length > 0 && place == last && told[^1].Length + what.Length - end + change.Length < longest)
            told[^1] += $"{what[end..]} {change}";
        else told.Add(Cut($"{whose}{what} {change}"));
        last = place;
    }

    static string Cut(string text) => text.Length > longest ? text[..longest] + "…" : text;

    /// <summary>Things that have numbers, wherever they lie; null for others.</summary>
    static Dictionary<string, JsonValue>? ByNumber(string name, string kind, JsonValue value)
    {
        if (value.Kind == JsonKind.Map || columns.ContainsKey(kind)) return null;
        var own = Array.IndexOf(Columns(name), number);
        if (value.Any(part => part.Kind != JsonKind.List || own < 0 && part.Count < 3)) return null;
        if (own < 0 && columns.ContainsKey(name)) return null;
        for (var length = 1; length < 3; length++)
            if (value.Select(part => own < 0 ? string.Join(' ', part.Take(length).Select(Key)) : $"{part[own]}").ToArray() is var keys
                && keys.Distinct().Count() == keys.Length) return keys.Zip(value).ToDictionary(pair => pair.First, pair => pair.Second);
        return null;
    }

    static string Key(JsonValue value) => IsMoment(value) ? Moment(value) : $"{value}";

    /// <summary>What made-up captains do for a guild is nobody's evening.</summary>
    bool IsExtra(string name) => whose == guild && long.TryParse(name, out var player) && MadeUp.Is(player);

    /// <summary>By their names, or else by their places.</summary>
    Dictionary<string, JsonValue> Fields(string kind, JsonValue value) => value.Kind == JsonKind.Map
        ? value.Pairs.Where(pair => !IsExtra(pair.Key)).ToDictionary(pair => Captain(pair.Key), pair => pair.Value)
        : value.Index().ToDictionary(part => Columns(kind).ElementAtOrDefault(part.Index) is { Length: > 0 } name ? name : $"{part.Index}",
            part => part.Item);
}
