using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>More or less of something that a captain owns.</summary>
/// <param name="Left">How much he has of it now.</param>
sealed record Change(string Captain, string Thing, long By, long Left)
{
    public override string ToString() => $"{Captain}: {Thing} {By:+0;-0}";
}

/// <summary>What has just been played, and what the server keeps now.</summary>
/// <param name="Line">"ottie alliance_leave", or "wait 3 minutes".</param>
/// <param name="Again">He has done just this a moment ago, with success.</param>
/// <param name="Changes">What that has changed about the captains' belongings.</param>
sealed partial record Moment(Evening Evening, string Line, bool Again, Change[] Changes)
{
    public bool IsCall => Calls.MethodOf(Line).Length > 0;
    /// <summary>It asks for something that lies ready.</summary>
    public static bool IsClaim(string line) => Claims.IsMatch(Calls.MethodOf(line));
    [GeneratedRegex("reward|receive|collect|chest|gift|band|finish$|^watch|^reward")] private static partial Regex Claims { get; }
    public int Code => Refusal.CodeOf(Evening.Answer);
    JsonValue Kept(string document) => Evening.Kept(document);

    public IEnumerable<(string Name, long Id, JsonValue Role)> Captains =>
        Evening.Captains.Select(captain => (captain.Key, captain.Value.Player, Kept($"players/{captain.Value.Player}")));
    /// <summary>All guilds.</summary>
    public IEnumerable<(long Id, JsonValue Members, JsonValue Asking)> Tables => Kept("guilds/101")["all"].Pairs
        .Select(line => (long.Parse(line.Key), Kept($"guilds/{line.Key}")["members"], Kept($"guilds/{line.Key}")["asking"]));
    public IEnumerable<(string Name, JsonValue Places)> Lofts => new[] { "101", "all" }.Select(loft => (loft, Kept($"lofts/{loft}")));
    public IEnumerable<JsonValue> Races => Kept("regatta/101")["courses"];

    public bool IsCaller(string captain) => IsCall && Line.StartsWith(captain + ' ', StringComparison.Ordinal);
}

/// <summary>What holds after every line that any captain has played.</summary>
static class Always
{
    /// <summary>Each with whatever speaks against it.</summary>
    public static readonly (string Holds, Func<Moment, IEnumerable<string>> Against)[] Statements =
    [
        ("The server has an answer to every call", now =>
            now.IsCall && now.Code is Refusal.Unknown or Refusal.Failed or Refusal.NotSaved or Refusal.Damaged
                ? [$"{now.Evening.Answer}"] : []),
        ("Nobody loses anything by somebody else's call", now =>
            from one in now.IsCall ? now.Changes : []
            where one.By < 0 && !now.IsCaller(one.Captain)
            select $"{one}"),
        ("Nobody loses anything by the clock", now =>
            from one in now.IsCall || now.Line.Contains(" has ") ? [] : now.Changes
            where one.By < 0
            select $"{one}"),
        ("A reward is given once", now =>
            now.Again && Moment.IsClaim(now.Line) && now.Changes.Where(one => now.IsCaller(one.Captain)).ToArray() is { Length: > 0 } own
                && own.All(one => one.By > 0) ? [$"{own[0]}"] : []),
        ("Nobody has debts", now =>
            from one in now.Changes
            where one.Left < 0
            select $"{one}"),
        ("Each table has one head", now =>
            from table in now.Tables
            where table.Members.Count(member => member.Int("chair") == Guild.Head) != 1
            select $"{table.Id} {table.Members}"),
        ("Nobody sits at two tables", now =>
            from table in now.Tables
            from member in table.Members.Pairs
            group table.Id by member.Key into seats
            where seats.Count() > 1
            select $"{seats.Key} at {string.Join(" and ", seats)}"),
        ("Each captain knows where he sits", now =>
            from captain in now.Captains
            let sits = now.Tables.FirstOrDefault(table => table.Members.Has($"{captain.Id}")).Id
            where captain.Role["guild"].Long("id", 0) != sits
            select $"{captain.Name} at {sits}"),
        ("Whoever knocks is heard, and nobody else", now =>
            from captain in now.Captains
            let heard = from table in now.Tables where table.Asking.Holds(captain.Id) select table.Id
            let knocks = from table in captain.Role["guild"]["asked"] select table.Long()
            where !heard.Order().SequenceEqual(knocks.Order())
            select $"{captain.Name} knocks at {string.Join(" ", knocks)}, and is heard at {string.Join(" ", heard)}"),
        ("Friends are each other's friends", now =>
            from captain in now.Captains
            from other in now.Captains
            where captain.Role["friends"]["all"].Holds(other.Id) && !other.Role["friends"]["all"].Holds(captain.Id)
            select $"{captain.Name} is for {other.Name} none"),
        ("Nobody stands on two places of a loft", now =>
            from loft in now.Lofts
            from places in loft.Places.Pairs.GroupBy(place => $"{place.Value}")
            where places.Count() > 1
            select $"{places.Key} on {string.Join(" and ", places.Select(place => place.Key))}"),
        ("Whoever fights on the water has an opponent", now =>
            from race in now.Races
            from boat in race["boats"].Pairs
            where boat.Value.Int("state") == Course.Fighting
                && !race["fights"].Any(duel => $"{duel["one"]}" == boat.Key || $"{duel["other"]}" == boat.Key)
            select boat.Key),
    ];
}

/// <summary>All that captains can count, with the gifts that wait in their letters.</summary>
sealed class Wealth
{
    readonly Dictionary<string, Dictionary<string, long>> known = [];

    /// <summary>What has become more or less since it was asked last.</summary>
    public IEnumerable<Change> Changes(Evening evening)
    {
        foreach (var (name, session) in evening.Captains)
        {
            if (!evening.Changed.Any(document => document.Name == $"players/{session.Player}" || document.Name == freight)) continue;
            var now = Of(evening.Kept($"players/{session.Player}"));
            now["ships with freight"] = evening.Kept(freight).Has($"{session.Player}") ? 1 : 0;
            if (known.TryGetValue(name, out var before))
                foreach (var thing in before.Keys.Union(now.Keys))
                    if (now.GetValueOrDefault(thing) - before.GetValueOrDefault(thing) is not 0 and var more)
                        yield return new(name, thing, more, now.GetValueOrDefault(thing));
            known[name] = now;
        }
    }

    static readonly string[] money = ["golds", "credits", "friend_point", "alli_coin", "ship_coin", "rank_coin", "treasure_coin", "level",
        "vip_level", "treasure_split_score1", "treasure_split_score2"];

    static Dictionary<string, long> Of(JsonValue role)
    {
        var all = new Dictionary<string, long>();
        void Add(string what, long count) => all[what] = all.GetValueOrDefault(what) + count;
        foreach (var kind in money) Add(kind, role["record"].Long(kind, 0));
        foreach (var kind in (string[])["heroes", "equipment", "gems", "badges"]) Add(kind, role[kind].Count);
        foreach (var thing in role["items"].Concat(role["gem parts"])) Add($"item {thing[1]}", thing.Long(2));
        foreach (var letter in role["mails"].Where(letter => letter.Int(1) != taken))
            foreach (var gift in letter[4])
                Add(gift.Int(1) == (int)EItemID.FRIEND_POINT ? favours : $"gift {gift[1]} in letters", gift.Long(2));
        foreach (var gain in role["guild"]["yard"].SelectMany(ring => ring["gains"])) Add($"{gain[1]} in the yard", gain.Long(2));
        Add("things on the quay", role["left"].Sum(thing => thing.Long(2)));
        Add(favours, role["friends"]["favours"].Sum(favour => collected - favour.Int()));
        return all;
    }
    const int taken = 2, collected = 1;
    const string favours = "favours that wait", freight = "freight";
}
