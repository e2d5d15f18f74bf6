using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// What a method takes, in the words of its attribute: "hero [[number count]…]" is somebody of one's own crew, and pairs of a thing and
/// how many. Whatever else a client sends never reaches the rules.
/// <list type="bullet">
/// <item>number: from 0 on. count: at least one. whole: also below 0, a measure of something. real: a part of one, too. id: of a
/// captain or a guild.</item>
/// <item>hero, piece, gem, badge, ship: one's own, by their numbers. crew: up to five heroes by place, 0 for nobody.</item>
/// <item>text: anything written. line: something that can be read, on one line. name: a text or a number. _: not looked at.</item>
/// <item>A question mark: may be 0, empty or missing; the rules find 0, one of a count, or what is empty.</item>
/// <item>[…]: a list. An ellipsis: one or more, none twice but for what is counted or measured; "…?" also none at all.</item>
/// </list>
/// </summary>
sealed class Arguments
{
    const int mostOfAll = 1_000_000, mostInList = 1000, places = 5, deepest = 20;

    static readonly Dictionary<string, Func<Session, JsonValue, bool>> words = new()
    {
        ["_"] = (_, _) => true,
        ["whole"] = (_, arg) => Whole(arg) is >= int.MinValue and <= int.MaxValue,
        ["number"] = (_, arg) => Whole(arg) is >= 0 and <= int.MaxValue,
        ["count"] = (_, arg) => Whole(arg) is > 0 and <= mostOfAll,
        ["id"] = (_, arg) => Whole(arg) is not null,
        ["real"] = (_, arg) => arg.IsNumber && Math.Abs(arg.Real()) < 1e15,
        ["hero"] = (session, arg) => Owns(session.Role["heroes"], 0, arg),
        ["piece"] = (session, arg) => Owns(session.Role["equipment"], 0, arg),
        ["gem"] = (session, arg) => Owns(session.Role["gems"], 0, arg),
        ["badge"] = (session, arg) => Owns(session.Role["badges"], 3, arg),
        ["ship"] = (session, arg) => Owns(session.Role["ships"][0], 0, arg),
        ["crew"] = (session, arg) => arg.Kind == JsonKind.List && arg.Count <= places && arg.Where(hero => Whole(hero) != 0).ToArray()
            is { Length: > 0 } heroes && heroes.All(hero => Owns(session.Role["heroes"], 0, hero))
            && heroes.DistinctBy(hero => hero.Long()).Count() == heroes.Length,
        ["text"] = (_, arg) => arg.Kind == JsonKind.Text,
        ["name"] = (_, arg) => arg.Kind == JsonKind.Text || Whole(arg) is not null,
        ["line"] = (_, arg) => arg.Kind == JsonKind.Text && !string.IsNullOrWhiteSpace(arg.Text()) && !arg.Text().Any(char.IsControl),
    };

    static long? Whole(JsonValue arg) => arg.Kind == JsonKind.Int || arg.Kind == JsonKind.Real
        && Math.Abs(arg.Real()) < 1e15 && Math.Floor(arg.Real()) == arg.Real() ? arg.Long() : null;
    static bool Owns(JsonValue things, int place, JsonValue number) =>
        Whole(number) is { } wanted && things.Any(thing => thing.Long(place) == wanted);

    sealed record Term(string Word, Term[]? Inside, bool IsMany, bool IsOptional)
    {
        public bool Fits(Session session, JsonValue arg) =>
            Inside is null ? words[Word](session, arg)
            : arg.Kind == JsonKind.List && Arguments.Fit(session, Inside, arg) && (Inside[^1].IsMany || arg.Count <= Inside.Length);

        public bool IsMissing(JsonValue arg) => IsOptional
            && (arg.IsNone || Whole(arg) == 0 || Word == "text" && arg.Kind == JsonKind.Text && arg.Text().Length == 0);
        public JsonValue Nothing => Inside is not null ? JsonValue.List() : Word == "text" ? "" : Word == "count" ? 1 : 0;

        /// <summary>Whatever is counted can be told in several parts, and two may measure the same.</summary>
        public bool MayRepeat => Word is "count" or "whole" or "real" || Inside?.Any(term => term.MayRepeat) == true;
    }

    readonly Term[] terms;

    public Arguments(string declared)
    {
        var left = new Queue<string>(declared.Replace("[", "[ ").Replace("]", " ]").Split(' ', StringSplitOptions.RemoveEmptyEntries));
        terms = Read(left);
        if (left.Count > 0) throw new ArgumentException($"\"{declared}\" has a bracket too many");
    }

    static Term[] Read(Queue<string> left)
    {
        var read = new List<Term>();
        while (left.Count > 0 && left.Peek()[0] != ']')
        {
            var word = left.Dequeue();
            var inside = word == "[" ? Read(left) : null;
            // What follows a list stands behind its bracket.
            if (inside is not null) word = left.Dequeue();
            var plain = word.TrimEnd('?', '…').TrimStart(']');
            if (inside is null && !words.ContainsKey(plain)) throw new ArgumentException(
                $"an argument is called \"{plain}\", which is none of {string.Join(", ", words.Keys)}");
            read.Add(new(plain, inside, word.Contains('…'), word.EndsWith('?')));
        }
        return [.. read];
    }

    /// <summary>Always as a list: some calls send a bare value where there is only one.</summary>
    public JsonValue Check(Session session, JsonValue args)
    {
        var all = args.IsNone ? JsonValue.List() : args.Kind == JsonKind.List ? args : JsonValue.List(args);
        return !IsDeeper(all, deepest) && Fit(session, terms, all) ? all : throw new Refusal(Refusal.NotThere);
    }

    // Some of it may be kept, and a document that is too deep can't be read again.
    static bool IsDeeper(JsonValue arg, int than) =>
        arg.Kind is JsonKind.List or JsonKind.Map && (than == 0 || arg.Any(inside => IsDeeper(inside, than - 1)));

    static bool Fit(Session session, Term[] terms, JsonValue args)
    {
        foreach (var (place, term) in terms.Index())
        {
            if (!term.IsMany)
            {
                if (term.IsMissing(args[place]))
                {
                    while (args.Count < place) args.Add(JsonValue.Null);
                    args[place] = term.Nothing;
                }
                else if (!term.Fits(session, args[place])) return false;
                continue;
            }
            var rest = args.Skip(place).ToArray();
            return rest.Length <= mostInList && (rest.Length > 0 || term.IsOptional) && rest.All(arg => term.Fits(session, arg))
                && (term.MayRepeat || rest.DistinctBy(arg => $"{arg}").Count() == rest.Length);
        }
        return true;
    }
}

static class Asked
{
    /// <summary>[places before the first, how many]: the part of a list that a call asks for.</summary>
    internal static IEnumerable<T> Part<T>(this IEnumerable<T> all, JsonValue args, int most) =>
        all.Skip(Math.Max(args.Int(0), 0)).Take(Math.Clamp(args.Int(1), 0, most));
}
