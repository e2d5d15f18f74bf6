using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The Great Freight, the captain's own side. Kept are { "day", "used": [ship …], "counts": [robberies, robberies bought,
/// speed-ups], "ports": { port: voyages }, "week", "score", "best", "log": [[1 when robbed, when, ship, captain, taken, 1 when
/// fetched back, 1 when it counts twice] …], "told": until when he knows of it, "out": his ship as she left }. The ship herself is at
/// sea: see <see cref="FreightSea"/>.
/// </summary>
static partial class Freight
{
    internal const int Robberies = 0, Bought = 1, SpeedUps = 2;
    const int minute = 60, longestLog = 20, sunday = 7;
    const int outAlready = 514, sailedToday = 515, portShut = 516, crateShut = 517;

    internal static JsonValue Kept(JsonValue role)
    {
        if (!role.Has("freight")) role["freight"] = new()
        {
            ["day"] = 0, ["used"] = JsonValue.List(), ["counts"] = JsonValue.List(0, 0, 0), ["ports"] = JsonValue.Map(),
            ["week"] = ServerTime.Week, ["score"] = 0, ["best"] = 0, ["log"] = JsonValue.List(), ["told"] = ServerTime.Now,
        };
        var kept = role["freight"];
        if (kept.Int("day") != ServerTime.Today)
            (kept["day"], kept["used"], kept["counts"]) = (ServerTime.Today, JsonValue.List(), JsonValue.List(0, 0, 0));
        return kept;
    }

    internal static bool IsDouble => ServerTime.Weekday == sunday;
    static int FreeRobberies(Session session) => session.Tables.GetFreightCommonInfoTable(1)?.FreeFightTimes ?? 0;
    internal static int RobberiesLeft(Session session) =>
        Kept(session.Role)["counts"] is var counts ? FreeRobberies(session) + counts.Int(Bought) - counts.Int(Robberies) : 0;

    [Method("freight_getCommonInfo")]
    internal static JsonValue Info(Session session, JsonValue _)
    {
        Pay(session);
        FreightSea.Visit(session);
        var (kept, ship) = (Kept(session.Role), FreightSea.Find(session, session.Player));
        return [0, new FreightInfo
        {
            BestScore = kept.Int("best"), Score = kept.Int("score"), IsDoubleDay = IsDouble,
            RobberiesLeft = RobberiesLeft(session), RobberiesBought = kept["counts"].Int(Bought), SpeedUps = kept["counts"].Int(SpeedUps),
            Used = [.. kept["used"].Select(used => used.Int())],
            Ports = [.. kept["ports"].Pairs.Select(port => new FreightPort { Port = int.Parse(port.Key), Voyages = port.Value.Int() })],
            Voyage = ship is null ? null
                : new() { Port = ship.Int("port"), Crate = ship.Int("crate"), Ship = ship.Int("ship"), End = ship.Long("end") },
        }];
    }

    /// <summary>[port, crate, ship]</summary>
    [Method("freight_sailing", "number number number", Function = FunctionID.CrossServiceResource)]
    internal static JsonValue Sail(Session session, JsonValue args)
    {
        var (port, crate, item, kept, tables) = (args.Int(0), args.Int(1), args.Int(2), Kept(session.Role), session.Tables);
        var ship = Ships.Fleet(session).FirstOrDefault(ship => ship.Item == item);
        if (tables.GetFreightPortInfoTable(port)?.data[crate] is not { } cargo || ship.Number == 0
            || tables.GetFreightShipInfoTable(item)?.data[ship.Stars] is not { } hull) return Refusal.NotThere;
        if (FreightSea.Find(session, session.Player) is not null) return outAlready;
        if (kept["used"].Holds(item)) return sailedToday;
        if (tables.GetFreightCalendarInfoTable(port)?.DayList.Contains(ServerTime.Weekday) != true) return portShut;
        if (kept["ports"].Int($"{port}", 0) < cargo.SailingTimes) return crateShut;
        var owned = session.Belongings;
        owned.Pay(Money.Wind, hull.Consumes);
        kept["used"].Add(item);
        var end = ServerTime.Now + hull.LastMinutes * minute;
        FreightSea.Launch(session, port, crate, item, ship.Stars, end);
        return [0, new FreightSailed { Wind = owned.Count(Money.Wind), End = end }];
    }

    [Method("freight_speedUp")]
    internal static JsonValue Hurry(Session session, JsonValue _)
    {
        FreightSea.Visit(session);
        if (FreightSea.Find(session, session.Player) is not { } ship || ship.Long("end") <= ServerTime.Now) return FreightRules.Arrived;
        var counts = Kept(session.Role)["counts"];
        var owned = Purchases.Pay(session, counts, SpeedUps, row => row.FreightSpeedUpTimes, row => row.FreightSpeedUpTimes);
        ship["end"] = Math.Max(ship.Long("end") - (session.Tables.GetFreightCommonInfoTable(1)?.Minutes ?? 0) * minute, ServerTime.Now);
        return [0, new FreightHurried { End = ship.Long("end"), SpeedUps = counts.Int(SpeedUps), Changes = owned.Changes }];
    }

    /// <summary>More robberies, whatever the name says.</summary>
    [Method("freight_buy_speedUp_times", "count", Function = FunctionID.CrossServiceResource)]
    internal static JsonValue Buy(Session session, JsonValue args)
    {
        var owned = Purchases.Pay(session, Kept(session.Role)["counts"], Bought,
            row => row.FreightFightTimes, row => row.FreightFightTimes, args.Int(0));
        return [0, new FreightRobberies { Left = RobberiesLeft(session), Changes = [owned.Total(Money.Glints)] }];
    }

    /// <summary>The ship is home.</summary>
    [Method("freight_get_last_rewards")]
    internal static JsonValue Unload(Session session, JsonValue _)
    {
        FreightSea.Visit(session);
        if (FreightSea.Find(session, session.Player) is not { } ship) return Refusal.NotThere;
        if (ship.Long("end") > ServerTime.Now) return Refusal.NotNow;
        var (kept, owned, tables, times) = (Kept(session.Role), session.Belongings, session.Tables, ship.Int("double") + 1);
        var (port, crate, item, star) = (ship.Int("port"), ship.Int("crate"), ship.Int("ship"), ship.Int("star"));
        foreach (var (place, thing) in FreightRules.Cargo(tables, port, crate, item, star).Index())
            owned.Give(thing.Type, thing.ID, (long)(place == 0 ? FreightRules.Left(thing.Count, ship.Int("lost")) : thing.Count) * times);
        Score(session, FreightRules.Score(tables, port, crate, item, star) * times);
        kept["ports"][$"{port}"] = kept["ports"].Int($"{port}", 0) + 1;
        FreightSea.Land(session);
        return [0, new FreightUnloaded { Gains = owned.Changes, IsDouble = times > 1, Score = kept.Int("score") }];
    }

    /// <summary>Somebody came for the cargo.</summary>
    internal static void Note(JsonValue role, bool robbed, long when, JsonValue ship, long robber, int taken)
    {
        var kept = Kept(role);
        var visit = JsonValue.List(robbed ? 1 : 0, when, ship.Int("ship"), robber, taken, 0, ship.Int("double"));
        // What can still be fetched back isn't crowded out by all those who came after it.
        kept["log"] = JsonValue.ListOf(kept["log"].Append(visit).OrderByDescending(entry => entry.Long(1))
            .Where((entry, place) => place < longestLog || IsOpen(entry)).Take(longestLog * 2));
    }
    static bool IsOpen(JsonValue entry) => entry.Int(0) == 1 && entry.Int(5) == 0;

    /// <summary>What was fetched back isn't told any more.</summary>
    [Method("freight_fight_reports")]
    internal static JsonValue Log(Session session, JsonValue _)
    {
        FreightSea.Visit(session);
        return [0, Writing.List(Kept(session.Role)["log"].Where(entry => entry.Int(5) == 0).Select(entry =>
        {
            var (robber, role) = (entry.Long(3), People.Role(session.Server, entry.Long(3)));
            var record = role["record"];
            return new FreightReport
            {
                Robbed = entry.Int(0) == 1, When = entry.Long(1), Ship = entry.Int(2), Harbour = (int)(robber / Roles.Room),
                Captain = robber, Name = record.Text("nick_name"), Crew = FreightSea.Crew(role), Power = record.Int("might"),
                Level = record.Int("level"), Portrait = record.Int("head_id"),
            };
        }))];
    }

    static FreightVisit Visit(Session session, JsonValue entry) => new()
    {
        Robbed = entry.Int(0) == 1, When = entry.Long(1), Taken = entry.Int(4),
        Name = People.Role(session.Server, entry.Long(3))["record"].Text("nick_name"),
    };

    [Method("freight_news")]
    internal static JsonValue News(Session session, JsonValue _)
    {
        FreightSea.Visit(session);
        var (kept, ship) = (Kept(session.Role), FreightSea.Find(session, session.Player));
        var home = ship is not null && ship.Long("end") <= ServerTime.Now;
        var since = home ? Math.Min(kept.Long("told"), ship!.Long("begun")) : kept.Long("told");
        var news = kept["log"].Where(entry => entry.Long(1) > since).ToArray();
        if (news.Length == 0 && !home) return [0, JsonValue.List()];
        kept["told"] = ServerTime.Now;
        var told = new FreightNews { IsHome = home, Visits = [.. news.Select(entry => Visit(session, entry))] };
        if (ship is null) told.Ship = news[0].Int(2);
        else
        {
            (told.Ship, told.Port, told.Crate) = (ship.Int("ship"), ship.Int("port"), ship.Int("crate"));
            (told.End, told.Robbed, told.IsDouble) = (ship.Long("end"), ship.Int("lost"), ship.Int("double") == 1);
        }
        return [0, told];
    }
}
