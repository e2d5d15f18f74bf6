using System.Runtime.CompilerServices;
using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Lists of fame of a harbour: its strongest captains, and the strongest heroes of those.</summary>
static class Fame
{
    const int most = 100, step = 20;
    /// <summary>So many times the usual power has a crew that owns everything.</summary>
    const int richest = 3;

    static Ranking Captains(Session session) => new(session.Store, $"power {session.Harbour}", most);

    /// <summary>A captain has never had so much power.</summary>
    internal static void Enter(Session session, int might) => Captains(session).Enter(session.Player, might);

    // By the company that they keep: there are four hundred of them, and they change only with it.
    static readonly ConditionalWeakTable<DataTableMgr, Dictionary<string, (long, long)[]>> madeUp = new();

    static (long Player, long Score)[] Strongest(Session session)
    {
        var (known, company) = (madeUp.GetOrCreateValue(session.Tables), MadeUp.Company(session.Server, session.Harbour));
        lock (known)
        {
            if (!known.TryGetValue(company, out var others))
            {
                if (known.Count >= most) known.Clear();
                known[company] = others = [.. MadeUp.In(session.Server, session.Harbour)
                    .Select(player => (player, (long)MadeUp.Might(session.Server, player)))
                    .Concat(Loft.Champions(session, most).Select(record => (record.Long("id"), record.Long("might"))))];
            }
            return Captains(session).With(others);
        }
    }

    /// <summary>The place of a captain; 0 behind the last that is listed.</summary>
    internal static int PlaceOf(Session session, long player) => Ranking.PlaceOf(Strongest(session), player);

    static IEnumerable<(int Place, T Entry)> Asked<T>(JsonValue args, T[] all) =>
        Math.Max(args.Int(0), 1) is var first
            ? all.Skip(first - 1).Take(Math.Clamp(args.Int(1) - first + 1, 0, step)).Select((entry, at) => (first + at, entry)) : [];

    /// <summary>[from, to], places from 1 on.</summary>
    [Method("rank_of_char_might_history", "number number")]
    internal static JsonValue Power(Session session, JsonValue args)
    {
        var all = Strongest(session);
        var places = Asked(args, all).Select(entry =>
        {
            var record = Loft.Role(session, entry.Entry.Player)["record"];
            return new FightRankItem
            {
                rankValue = entry.Place, characterid = entry.Entry.Player, name = record.Text("nick_name"),
                vipLevel = record.Int("vip_level"), level = record.Int("level"), fightingValue = (int)entry.Entry.Score,
                iconId = record.Int("head_id"),
            };
        });
        var own = (int)(Captains(session).Score(session.Player) ?? session.Record.Int("might"));
        return [0, new FamePage { Places = Writing.List(places), Own = [Ranking.PlaceOf(all, session.Player), own] }];
    }

    const string reported = "heroes' power";

    /// <summary>[[hero, power] …]: what his captain has read of him. He goes on from there.</summary>
    [Method("fellow_might_update", "[number number]…?")]
    internal static JsonValue Hear(Session session, JsonValue args)
    {
        var role = session.Role;
        if (!role.Has(reported)) role[reported] = new();
        foreach (var pair in args)
            if (session.Crew.Has(pair.Int(0)) && pair.Int(1) > 0)
                role[reported][$"{pair.Int(0)}"] = JsonValue.List(pair.Int(1), Usual(role, session.Crew[pair.Int(0)]));
        return 0;
    }

    static int Power(DataTableMgr tables, JsonValue role, JsonValue hero)
    {
        if (!role.Has(reported) || role[reported][$"{hero.Int(0)}"] is not { Kind: JsonKind.List } told)
            return tables.GetRoleTable(hero.Int(0)) is { } known ? Like(role, hero).PowerOf(known) : Usual(role, hero);
        var usual = Usual(role, hero);
        return (int)Math.Min((long)told.Int(0) * usual / Math.Max(told.Int(1), 1), usual * richest);
    }

    /// <summary>
    /// What a captain says of his crew, as far as it can be true.
    /// </summary>
    internal static int Believed(JsonValue role, int told) =>
        (int)Math.Min(told, People.Crew(role).Heroes.Sum(hero => (long)Usual(role, hero)) * richest);

    static int Usual(JsonValue role, JsonValue hero) => Like(role, hero).Power;
    static UsualCrew Like(JsonValue role, JsonValue hero)
    {
        var worn = role["equipment"].Where(piece => piece.Int(2) == hero.Int(0)).Select(piece => piece.Int(3)).DefaultIfEmpty(1);
        return new UsualCrew(hero.Int(Crew.Level), hero.Int(Crew.Star), hero.Int(Crew.Quality), hero[Crew.Skills].Int(0),
            UsualCrew.At(hero.Int(Crew.Level)).Colour, (int)worn.Average());
    }

    [Method("rank_of_char_team_fellow", "number number")]
    internal static JsonValue Heroes(Session session, JsonValue args)
    {
        // Whoever asks may have somebody among them without being one of the strongest captains.
        var all = Strongest(session).Append((session.Player, 0)).DistinctBy(entry => entry.Player).SelectMany(entry =>
        {
            var role = Loft.Role(session, entry.Player);
            // Made-up captains have learnt at the same school, but not the same.
            int Talent(JsonValue hero) => entry.Player < 0 || MadeUp.Is(entry.Player)
                ? (int)((Math.Abs(entry.Player) * 31 + hero.Int(0) * 7) % 97) : 0;
            return People.Crew(role).Heroes
                .Select(hero => (entry.Player, Role: role, Hero: hero, Power: Power(session.Tables, role, hero) - Talent(hero)));
        }).OrderByDescending(entry => entry.Power).ThenBy(entry => entry.Player).Take(most).ToArray();
        var own = People.Crew(session.Role).Heroes.Select(hero => Power(session.Tables, session.Role, hero)).DefaultIfEmpty().Max();
        var places = Asked(args, all).Select(entry =>
        {
            var (record, hero) = (entry.Entry.Role["record"], entry.Entry.Hero);
            return new FellowRankItem
            {
                rankValue = entry.Place, characterid = entry.Entry.Player, charactername = record.Text("nick_name"),
                iconId = record.Int("head_id"), fellowId = hero.Int(0), fightingValue = entry.Entry.Power,
                level = hero.Int(Crew.Level), star = hero.Int(Crew.Star), quality = hero.Int(Crew.Quality),
            };
        });
        var place = Array.FindIndex(all, entry => entry.Player == session.Player) + 1;
        return [0, new FamePage { Places = Writing.List(places), Own = [place, 0, own] }];
    }
}
