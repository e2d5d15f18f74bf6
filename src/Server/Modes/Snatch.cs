using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Light Fingers. Opponents lose nothing, so nothing can be passed on. Kept is { "star": lucky star, "day", "match": [captain …] }.
/// </summary>
static class Snatch
{
    const int part = Belongings.Part, mostSearches = 10;
    const int search = 1, searchOdds = 8, goodOdds = 25, poorOdds = 12, searchStar = 2, fightStar = 4, opponents = 5,
        enough = 3 * opponents, below = 7, near = 2, gullsForALevel = 20;
    static readonly (int Type, int Id, int Odds)[] trifles = [((int)EItemType.GEM_QUALITY_UP_MATERIAL, 121, 15),
        ((int)EItemType.GEM_UP_MATERAIL, 120, 15)];

    static int Cost(Session session) => SnatchRules.Cost(session.Tables);

    static JsonValue Kept(Session session)
    {
        var role = session.Role;
        if (!role.Has("snatch")) role["snatch"] = new() { ["star"] = 0, ["day"] = 0, ["match"] = JsonValue.List() };
        var kept = role["snatch"];
        if (kept.Int("day") == ServerTime.Today) return kept;
        (kept["day"], kept["match"]) = (ServerTime.Today, JsonValue.ListOf(Rivals(session).Select(player => (JsonValue)player)));
        return kept;
    }

    /// <summary>Other people each day. A usual crew beats every second of those who are some levels below it.</summary>
    static IEnumerable<long> Rivals(Session session)
    {
        var (server, level) = (session.Server, session.Record.Int("level"));
        var all = MadeUp.In(server, session.Harbour)
            .OrderBy(player => Math.Max(Math.Abs(MadeUp.Level(server, player) - (level - below)), near))
            .ThenBy(player => player * 7919 % (1009 + ServerTime.Today % 97)).Take(enough).ToArray();
        // Where all keep up with captains who have outgrown him, some keep him company from now on.
        foreach (var player in all.Where(player => MadeUp.Level(server, player) > level)) MadeUp.Meet(server, player, session.Player);
        return all.Take(opponents);
    }

    /// <summary>Two of the five leave their pockets open, not always the same.</summary>
    static bool IsCareless(int place) => (place * 2 + ServerTime.Today) % opponents < 2;

    [Method("snatch_match_oppo", Function = FunctionID.Gem)]
    internal static JsonValue Match(Session session, JsonValue _)
    {
        var kept = Kept(session);
        return [0, new JsonValue
        {
            [$"{kept.Int("star")}"] = Writing.List(kept["match"].Select((player, place) =>
            {
                var role = People.Role(session.Server, player.Long());
                var record = role["record"];
                return new SnatchRival
                {
                    Player = $"{player}", Level = record.Int("level"), Power = record.Int("might"), Name = record.Text("nick_name"),
                    Portrait = record.Int("head_id"), Frame = record.Int("head_icon_id"), Heroes = People.Snapshots(role),
                    IsCareless = IsCareless(place), Captain = People.Crew(role).Captain,
                };
            })),
        }];
    }

    static void Check(Session session, int id)
    {
        if (session.Tables.GetTreasureFragmentTable(id) is null || session.Record.Int("energy") < Cost(session))
            throw new Refusal(session.Record.Int("energy") < Cost(session) ? Refusal.TooPoor : Refusal.NotThere);
    }

    /// <summary>[part, tries, 1 to look about or 0 to fight, heroes, opponent]</summary>
    [Method("snatch_treasure_enter_scene", "number count number _ text?", Function = FunctionID.Gem)]
    internal static JsonValue Enter(Session session, JsonValue args)
    {
        var (id, count) = (args.Int(0), args.Int(1));
        Check(session, id);
        if (args.Int(2) != search)
        {
            var place = Array.FindIndex(Kept(session)["match"].ToArray(), known => $"{known.Long()}" == args.Text(4));
            if (place < 0) return Refusal.NotThere;
            var rival = People.Role(session.Server, Kept(session)["match"].Long(place));
            var sides = new Encounter(SnatchRules.Scene, SnatchRules.Scene * 100 + 1, People.Muster(session.Role),
                JsonValue.List(People.Snapshots(rival)));
            return [0, new SnatchBegun
            {
                Token = Fight.Begin(session, "snatch", id, sides, IsCareless(place) ? goodOdds : poorOdds), Now = ServerTime.Now,
            }];
        }
        if (count is < 1 or > mostSearches || session.Record.Int("energy") < Cost(session) * count) return Refusal.TooPoor;
        var (owned, made, found) = (session.Belongings, 0, false);
        while (made < count && !found)
        {
            made++;
            found = Try(session, owned, id, searchOdds, searchStar);
        }
        return [0, Gains(session, owned, made)];
    }

    /// <summary>[part, token, 1 when won]. A fight that isn't believed is over, too.</summary>
    [Method("snatch_treasure_end_scene", "number text number", Keeps = true)]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var fight = Fight.End(session, "snatch", args.Int(0), args.Text(1));
        if (args.Int(2) != 1) return [0, JsonValue.List()];
        if (!fight.IsWon(true)) return Refusal.NotNow;
        Check(session, args.Int(0));
        var owned = session.Belongings;
        Try(session, owned, args.Int(0), fight.About.Int(), fightStar);
        return [0, Gains(session, owned)];
    }

    static SnatchGains Gains(Session session, Belongings owned, int? tries = null) =>
        new() { Changes = owned.Records, Oil = owned.Count(Money.Oil), Star = Kept(session).Int("star"), Tries = tries };

    static bool Try(Session session, Belongings owned, int id, int odds, int star)
    {
        var kept = Kept(session);
        kept["star"] = Math.Min(kept.Int("star") + star, SnatchRules.FullStar);
        session.Belongings.Pay(Money.Oil, Cost(session));
        owned.Give(Money.Gulls, session.Record.Int("level") * gullsForALevel);
        foreach (var trifle in trifles) if (Luck.Dice.Next(100) < trifle.Odds) owned.Give(trifle.Type, trifle.Id, 1);
        if (kept.Int("star") < SnatchRules.FullStar && Luck.Dice.Next(100) >= odds) return false;
        kept["star"] = 0;
        owned.Give(part, id, 1);
        return true;
    }

    /// <summary>Two gems that lack a part each.</summary>
    [Grows] internal static void Grow(Session session, int level)
    {
        const int opens = 19;
        if (level < opens) return;
        foreach (var gem in session.Tables.Rows<TreasureFragmentArrayTable>().Take(2))
            foreach (var id in gem.Fragments.Skip(1)) session.Belongings.Give(part, id, 1);
    }
}
