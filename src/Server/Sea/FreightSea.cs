using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The sea that all captains of all harbours share. The document "freight" has the ships of real captains, and those of made-up ones that
/// somebody has come near: { captain: { "port", "crate", "ship", "star", "begun", "end", "tries", "lost", "by": [robber …], "held":
/// [robber, since], "seen": until when visits are settled, "double" } }. All other made-up ships follow from the clock.
/// </summary>
static class FreightSea
{
    const int somebodyQuicker = 511, robbedByYou = 513, noneLeft = 518;
    const int sailing = 7200, shown = 24, longestFight = 180, near = 8, oneIn = 3, whole = 10_000;
    // How often somebody comes by, and how many of those come for a captain who is no match for them.
    const int visits = 1500, chance = 40;

    static JsonValue All(Session session) => session.Store.OrAnew("freight");

    /// <summary>A ship that is out, or home and not unloaded.</summary>
    internal static JsonValue? Find(Session session, long captain)
    {
        var all = All(session);
        if (!all.Has($"{captain}"))
        {
            // The sea couldn't be read, and was begun anew.
            if (captain != session.Player || !session.Role.Has("freight") || !session.Role["freight"].Has("out")) return null;
            all[$"{captain}"] = session.Role["freight"]["out"].Copy();
        }
        var ship = all[$"{captain}"];
        // She has left while the clock was wrong: all her voyage moves back with it.
        if (ship.Long("begun") - ServerTime.Now is > 0 and var ahead)
            foreach (var moment in new[] { "begun", "end", "seen" }) ship[moment] = ship.Long(moment) - ahead;
        return ship;
    }

    internal static void Launch(Session session, int port, int crate, int ship, int star, long end)
    {
        var left = Ship(port, crate, ship, star, ServerTime.Now, end);
        (All(session)[$"{session.Player}"], Freight.Kept(session.Role)["out"]) = (left, left.Copy());
    }
    internal static void Land(Session session)
    {
        All(session).Remove($"{session.Player}");
        Freight.Kept(session.Role).Remove("out");
    }

    static JsonValue Ship(int port, int crate, int ship, int star, long begun, long end) => new()
    {
        ["port"] = port, ["crate"] = crate, ["ship"] = ship, ["star"] = star, ["begun"] = begun, ["end"] = end, ["tries"] = 0,
        ["lost"] = 0, ["by"] = JsonValue.List(), ["held"] = JsonValue.List(0L, 0L),
        ["seen"] = begun, ["double"] = Freight.IsDouble ? 1 : 0,
    };

    /// <summary>Where a made-up captain is now: he sails every so often, each time with another crate. Null while he is at home.</summary>
    static JsonValue? Course(Session session, long captain)
    {
        var offset = captain * 977 % sailing;
        var voyage = (ServerTime.Now + offset) / sailing;
        if ((captain * 31 + voyage * 17) % oneIn != 0) return null;
        var (tables, level) = (session.Tables, MadeUp.Level(session.Server, captain));
        var ports = tables.Rows<FreightCalendarInfoTable>().Where(row => row.DayList.Contains(ServerTime.Weekday))
            .Select(row => row.id).ToArray();
        var ships = tables.Rows<FreightShipInfoTable>().Select(row => row.id).Take(Math.Clamp(level / 6, 1, 10)).ToArray();
        if (ports.Length == 0 || ships.Length == 0) return null;
        var end = (voyage + 1) * sailing - offset;
        // Those who sail at the same time are that many numbers apart.
        var choice = captain / oneIn + voyage;
        return Ship(ports[(int)(choice % ports.Length)], 1 + (int)(choice / ports.Length % 3),
            ships[(int)(choice % ships.Length)], Math.Clamp(level / 14, 1, 5), end - sailing, end);
    }

    /// <summary>Somebody's ship at sea; of a made-up captain it is written down from now on.</summary>
    static JsonValue Met(Session session, long captain)
    {
        if (Find(session, captain) is { } known && (known.Long("end") > ServerTime.Now || !MadeUp.Is(captain))) return known;
        if (!MadeUp.Is(captain) || Course(session, captain) is not { } ship) throw new Refusal(FreightRules.Arrived);
        return All(session)[$"{captain}"] = ship;
    }

    /// <summary>Also a captain whom the same account has in another harbour: nobody robs himself.</summary>
    static bool IsOwn(Session session, long captain) =>
        captain == session.Player
            || !MadeUp.Is(captain) && People.Role(session.Server, captain)["record"].Text("account", "") == session.Record.Text("account");

    /// <summary>Ships worth a look: real captains first, then others of about this level, other ones with each voyage.</summary>
    static IEnumerable<(long Captain, JsonValue Ship)> Around(Session session)
    {
        var (all, now) = (All(session), ServerTime.Now);
        var ships = all.Pairs.Select(ship => (Captain: long.Parse(ship.Key), Ship: ship.Value)).ToArray();
        // Somebody may still fight for the cargo of one that has just come in.
        foreach (var (captain, _) in ships.Where(ship => MadeUp.Is(ship.Captain) && ship.Ship.Long("end") + sailing <= now))
            all.Remove($"{captain}");

        var real = ships.Where(ship => ship.Ship.Long("end") > now && !MadeUp.Is(ship.Captain) && !IsOwn(session, ship.Captain));
        return real.Concat(MadeUpOnes(session)).Take(shown);
    }

    static IEnumerable<(long Captain, JsonValue Ship)> MadeUpOnes(Session session)
    {
        var (server, level) = (session.Server, session.Record.Int("level"));
        // Those of about his level, as if by chance and always the same. Where there are none, whoever comes closest.
        foreach (var captain in session.Tables.Rows<ServerNameDesTable>().SelectMany(harbour => MadeUp.In(server, harbour.id))
            .OrderBy(captain => Math.Max(Math.Abs(MadeUp.Level(server, captain) - level), near))
            .ThenBy(captain => captain * 7919 % 10_007))
            if ((Find(session, captain) ?? Course(session, captain)) is { } ship && ship.Long("end") > ServerTime.Now)
                yield return (captain, ship);
    }

    [Method("freight_sea_info")]
    internal static JsonValue Look(Session session, JsonValue _)
    {
        Visit(session);
        var own = Find(session, session.Player);
        return [0, new FreightSeaInfo
        {
            Robbed = own?.Int("lost") ?? 0, Tries = own?.Int("tries") ?? 0, Best = Freight.Best(session).Player,
            Ships = [.. Around(session).Select(at => new FreightShip
            {
                Harbour = (int)(at.Captain / Roles.Room), Captain = at.Captain, Name = Name(session, at.Captain),
                Ship = at.Ship.Int("ship"), End = at.Ship.Long("end"), Port = at.Ship.Int("port"), Crate = at.Ship.Int("crate"),
            })],
        }];
    }
    static string Name(Session session, long captain) => People.Role(session.Server, captain)["record"].Text("nick_name");

    /// <summary>[heroes, ship, captain, power], as fights read it.</summary>
    internal static JsonValue Crew(JsonValue role) =>
        JsonValue.List(People.Snapshots(role), Ships.InFight(role), People.Crew(role).Captain, role["record"].Int("might"));

    /// <summary>[harbour, captain, ship]</summary>
    [Method("freight_get_target_ship_details", "_ id")]
    internal static JsonValue Details(Session session, JsonValue args)
    {
        Visit(session);
        var captain = args.Long(1);
        var ship = captain == session.Player ? Find(session, captain)
            : Find(session, captain) is { } known && known.Long("end") > ServerTime.Now ? known
            : MadeUp.Is(captain) ? Course(session, captain) : null;
        if (ship is null) return FreightRules.Arrived;
        var role = People.Role(session.Server, captain);
        var record = role["record"];
        return [0, new FreightShipDetails
        {
            Stars = ship.Int("star"), End = ship.Long("end"), Port = ship.Int("port"), Crate = ship.Int("crate"),
            Tries = ship.Int("tries"), Robbed = ship.Int("lost"), Name = record.Text("nick_name"), Portrait = record.Int("head_id"),
            Level = record.Int("level"), Power = record.Int("might"), Guild = People.GuildOf(session.Server, role), Crew = Crew(role),
        }];
    }

    /// <summary>
    /// [_, _, _, heroes, harbour, captain, ship, 1 for revenge, when he was here]. Only who comes alongside has spent a try.
    /// </summary>
    [Method("freight_start_fight", "_ _ _ crew _ id _ number number?", Function = FunctionID.CrossServiceResource)]
    internal static JsonValue Board(Session session, JsonValue args)
    {
        var (captain, revenge, when) = (args.Long(5), args.Int(7) == 1, args.Long(8));
        var mode = revenge ? "revenge" : "freight";
        if (IsOwn(session, captain)) return Refusal.NotThere;
        if (Fight.HasJustBegun(session, mode, 1)) return Refusal.NotNow;
        if (Freight.RobberiesLeft(session) < 1) return noneLeft;
        if (revenge) _ = Freight.Grudge(session, captain, when) ?? throw new Refusal(Refusal.NotThere);
        else
        {
            var (ship, now) = (Met(session, captain), ServerTime.Now);
            if (ship.Long("end") <= now) return FreightRules.Arrived;
            if (ship["by"].Holds(session.Player)) return robbedByYou;
            if (ship.Int("tries") >= FreightRules.MostRobberies) return FreightRules.RobbedEnough;
            // One at a time: whoever comes second keeps his try.
            var (other, since) = (ship["held"].Long(0), ship["held"].Long(1));
            if (other != 0 && other != session.Player && ServerTime.Passed(since) < longestFight) return somebodyQuicker;
            ship["held"] = JsonValue.List(session.Player, now);
        }
        var counts = Freight.Kept(session.Role)["counts"];
        counts[Freight.Robberies] = counts.Int(Freight.Robberies) + 1;
        var sides = new Encounter(FreightRules.Scene, FreightRules.Scene * 100 + 1, People.Muster(session.Role, args[3]),
            Crew(People.Role(session.Server, captain)));
        var token = Fight.Begin(session, mode, 1, sides, JsonValue.List(captain, when));
        return [0, new FreightFight { Token = token, RobberiesLeft = Freight.RobberiesLeft(session) }];
    }

    /// <summary>[_, _, _, 1 when won, token, _]</summary>
    [Method("freight_end_fight", "_ _ _ number text")]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (owned, revenge) = (session.Belongings, session.Role.Has("fight") && session.Role["fight"].Text("mode") == "revenge");
        var fight = Fight.End(session, revenge ? "revenge" : "freight", 1, args.Text(4), atOnce: true);
        var (won, captain) = (fight.IsWon(args.Int(3) == 1), fight.About.Long(0));
        if (revenge) { if (won) Freight.FetchBack(session, captain, fight.About.Long(1), owned); }
        else Rob(session, captain, fight.Since, won, owned);
        return [0, new FreightFought
        {
            Gains = owned.Changes, Score = Freight.Kept(session.Role).Int("score"), RobberiesLeft = Freight.RobberiesLeft(session),
        }];
    }

    static void Rob(Session session, long captain, long since, bool won, Belongings owned)
    {
        // She may have been unloaded meanwhile, and have left again: then nothing is left to take, and the try comes back.
        if (Find(session, captain) is not { } ship || ship.Long("begun") > since)
        {
            var counts = Freight.Kept(session.Role)["counts"];
            counts[Freight.Robberies] = Math.Max(counts.Int(Freight.Robberies) - 1, 0);
            return;
        }
        // After a long fight somebody else may hold her.
        if (ship["held"].Long(0) == session.Player) ship["held"] = JsonValue.List(0L, 0L);
        ship["tries"] = Math.Min(ship.Int("tries") + 1, FreightRules.MostRobberies);
        var taken = 0;
        if (won)
        {
            var tables = session.Tables;
            var (port, crate, item, star, lost) = (ship.Int("port"), ship.Int("crate"), ship.Int("ship"),
                ship.Int("star"), ship.Int("lost"));
            if (FreightRules.Cargo(tables, port, crate, item, star) is [var first, ..])
                owned.Give(first.Type, first.ID, taken = FreightRules.Loot(first.Count, lost));
            Freight.Score(session, FreightRules.Loot(FreightRules.Score(tables, port, crate, item, star), lost));
            ship["lost"] = lost + 1;
            ship["by"].Add(session.Player);
        }
        if (MadeUp.Is(captain)) return;
        Freight.Note(People.Role(session.Server, captain), won, ServerTime.Now, ship, session.Player, taken);
        Warn(session, captain, ship);
    }

    static void Warn(Session session, long captain, JsonValue ship) =>
        session.Server.Tell(captain, Notice.FreightRobbed, [ship["lost"].Copy(), ship["tries"].Copy()]);

    /// <summary>
    /// Made-up captains come by while the ship is out, whether her owner is there or not. They rob little, and never the weak.
    /// </summary>
    internal static void Visit(Session session)
    {
        const int strong = 12_000;
        if (!session.Role.Has("freight") || Find(session, session.Player) is not { } ship) return;
        var until = Math.Min(ServerTime.Now, ship.Long("end"));
        if (ship.Long("seen") + visits > until) return;
        var (own, people) = (Math.Max(session.Record.Int("might", 0), UsualCrew.At(session.Record.Int("level")).Power * 3L),
            MadeUp.In(session.Server, session.Harbour).ToArray());
        for (var at = ship.Long("seen") + visits; at <= until && people.Length > 0; at += visits)
        {
            ship["seen"] = at;
            if (ship.Int("tries") >= FreightRules.MostRobberies || Luck.Dice.Next(100) >= chance) continue;
            var robber = Luck.Dice.Pick(people);
            var might = MadeUp.Might(session.Server, robber);
            if (might * (long)whole > own * strong) continue;
            // An even fight for equals.
            var success = Luck.Dice.NextInt64(own + might + 1) < might;
            var taken = success && FreightRules.Cargo(session.Tables, ship.Int("port"), ship.Int("crate"), ship.Int("ship"),
                ship.Int("star")) is [var first, ..] ? FreightRules.Loot(first.Count, ship.Int("lost")) : 0;
            (ship["tries"], ship["lost"]) = (ship.Int("tries") + 1, ship.Int("lost") + (success ? 1 : 0));
            Freight.Note(session.Role, success, at, ship, robber, taken);
            Warn(session, session.Player, ship);
        }
    }
}
