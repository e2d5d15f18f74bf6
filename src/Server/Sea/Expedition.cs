using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The expedition: one ship, six fights a sea, and what is broken stays broken. Kept are { "day", "counts":
/// [mended, repairs bought, new starts], "points": of the day, "at": sea, "seas": { sea: voyage } }. A
/// voyage that was begun goes on, on whatever day, where it was; see <see cref="Voyage"/>.
/// </summary>
static partial class Expedition
{
    const int letter = 5;
    const int mended = 0, bought = 1, newStarts = 2;
    const int closed = 500, fullOfHoles = 501, wonAlready = 502, nobodyStands = 503;
    internal const int Whole = ExpeditionRules.Whole, Places = 5;
    const int shut = 0, open = 1, won = 2;

    /// <summary>A copy: whoever only looks changes nothing. <see cref="Keep"/> writes it down.</summary>
    static JsonValue Kept(Session session)
    {
        var kept = session.Role.Has("expedition") ? session.Role["expedition"].Copy()
            : new() { ["day"] = 0, ["at"] = 0, ["seas"] = JsonValue.Map() };
        if (kept.Int("day") != ServerTime.Today)
            (kept["day"], kept["counts"], kept["points"]) = (ServerTime.Today, JsonValue.List(0, 0, 0), 0);
        return kept;
    }

    static void Keep(Session session, JsonValue kept)
    {
        Pay(session);
        session.Role["expedition"] = kept;
    }

    static (int Type, YuanZhengSceneInfoTable Row) Sea(Session session, int scene) =>
        session.Tables.Rows<YuanZhengSceneInfoTable>().FirstOrDefault(row => row.data.Values.First().SceneID == scene) is { } row
            ? (row.id, row) : throw new Refusal(Refusal.NotThere);

    static bool IsOpen(Session session, int scene) =>
        session.Tables.GetYuanZhengCalendarInfoTable(Sea(session, scene).Type)?.data[ServerTime.Weekday] is not null;

    /// <summary>
    /// { "day", "level": of a fair match when it was begun, "fights": [[state, [life of each foe …]] …], "ship": who sails, "fleet":
    /// { ship: [life, rage, { hero: life }] }, "home": the day on which it was won }. It stays for the rest of that day.
    /// </summary>
    static JsonValue Voyage(Session session, JsonValue kept, int scene)
    {
        var (seas, name) = (kept["seas"], $"{scene}");
        if (seas.Has(name) && (IsUnderWay(seas[name]) || seas[name].Int("day") == ServerTime.Today || IsHomeToday(seas[name])))
            return seas[name];
        var fights = Sea(session, scene).Row.data.Count;
        static JsonValue Foes(int fight)
        {
            var lives = JsonValue.ListOf(Enumerable.Repeat((JsonValue)Whole, Places));
            return JsonValue.List(fight == 0 ? open : shut, lives);
        }
        return seas[name] = new()
        {
            ["day"] = ServerTime.Today, ["level"] = MadeUp.Fair(session),
            ["ship"] = Ships.Fleet(session).FirstOrDefault(ship => ship.Sails).Number, ["fleet"] = JsonValue.Map(),
            ["fights"] = JsonValue.ListOf(Enumerable.Range(0, fights).Select(Foes)),
        };
    }

    /// <summary>Somebody has been fought, and somebody is left.</summary>
    static bool IsUnderWay(JsonValue voyage) => voyage["fleet"].Count > 0 && voyage["fights"].Any(fight => fight.Int(0) != won);
    static bool IsHomeToday(JsonValue voyage) => voyage.Int("home", 0) == ServerTime.Today;
    /// <summary>It was begun on an earlier day, and that of today is still to come.</summary>
    static bool IsNextFree(Session session, int scene, JsonValue voyage) =>
        voyage.Int("day") != ServerTime.Today && IsOpen(session, scene);

    static JsonValue Hull(JsonValue voyage, int ship)
    {
        var (fleet, name) = (voyage["fleet"], $"{ship}");
        return fleet.Has(name) ? fleet[name] : fleet[name] = JsonValue.List(Whole, 0, JsonValue.Map());
    }
    static int Life(JsonValue voyage, int ship) => voyage["fleet"].Has($"{ship}") ? voyage["fleet"][$"{ship}"].Int(0) : Whole;

    /// <summary>An <see cref="ExpeditionFight"/> for each fight of each sea.</summary>
    static JsonValue Told(Session session, JsonValue kept, IEnumerable<int> scenes)
    {
        var all = JsonValue.Map();
        foreach (var scene in scenes)
        {
            var (told, voyage) = (JsonValue.Map(), Voyage(session, kept, scene));
            // A voyage of yesterday that goes on has used up nothing of today.
            var starts = voyage.Int("day") == ServerTime.Today ? voyage.Int("starts", 0) : 0;
            foreach (var (place, fight) in voyage["fights"].Index())
                told[$"{scene * 100 + place + 1}"] = new ExpeditionFight
                {
                    State = fight.Int(0), IsUnderWay = IsUnderWay(voyage), Starts = starts, Foe = Foe(session, scene, place, voyage),
                    IsNextFree = IsNextFree(session, scene, voyage),
                };
            all[$"{scene}"] = told;
        }
        return all;
    }

    /// <summary>[sea], or nothing for all of them.</summary>
    [Method("get_scene_yuanzheng", "number")]
    internal static JsonValue Look(Session session, JsonValue args)
    {
        var kept = Kept(session);
        int[] scenes = args.Int(0) != 0 ? [args.Int(0)]
            : [.. session.Tables.Rows<YuanZhengSceneInfoTable>().Select(row => row.data.Values.First().SceneID)];
        // Whoever has brought the voyage of an earlier day home has that of today before him as soon as he sails there.
        if (args.Int(0) is not 0 and var sea && Voyage(session, kept, sea) is var last && IsHomeToday(last) && IsNextFree(session, sea, last))
            kept["seas"].Remove($"{sea}");
        var told = Told(session, kept, scenes);
        if (args.Int(0) == 0) return [0, told];
        var voyage = Voyage(session, kept, args.Int(0));
        if (!IsOpen(session, args.Int(0)) && !IsUnderWay(voyage) && !IsHomeToday(voyage)) return closed;
        // From here on the ships are those of this voyage.
        kept["at"] = args.Int(0);
        Keep(session, kept);
        return [0, told];
    }

    static ExpeditionFleet Fleet(Session session, JsonValue kept)
    {
        var (ships, voyage) = (JsonValue.Map(), kept.Int("at") == 0 ? null : Voyage(session, kept, kept.Int("at")));
        foreach (var ship in Ships.Fleet(session))
        {
            ships[$"{ship.Number}"] = new ExpeditionShip
            {
                Sails = voyage?.Int("ship") == ship.Number, Life = voyage is null ? Whole : Life(voyage, ship.Number),
                Heroes = voyage?["fleet"][$"{ship.Number}"] is { Count: > 2 } hull ? hull[2].Copy() : JsonValue.Map(),
            };
        }
        return new() { Mended = kept["counts"].Int(mended), RepairsBought = kept["counts"].Int(bought), Ships = ships };
    }

    [Method("get_yuanzheng_ship_info")]
    internal static JsonValue Ask(Session session, JsonValue _) => [0, Fleet(session, Kept(session))];

    static JsonValue Here(Session session, JsonValue kept) => kept.Int("at") is not 0 and var sea ? Voyage(session, kept, sea)
        : throw new Refusal(Refusal.NotNow);

    [Method("get_yuanzheng_ship_activate", "ship")]
    internal static JsonValue Take(Session session, JsonValue args)
    {
        var (kept, ship) = (Kept(session), args.Int(0));
        var voyage = Here(session, kept);
        if (Life(voyage, ship) < 1) return fullOfHoles;
        voyage["ship"] = ship;
        Keep(session, kept);
        return 0;
    }

    /// <summary>A ship that has gone down floats again, and her crew is rested.</summary>
    [Method("get_yuanzheng_ship_relive", "ship")]
    internal static JsonValue Mend(Session session, JsonValue args)
    {
        var (kept, ship) = (Kept(session), args.Int(0));
        var (voyage, counts, free) = (Here(session, kept), kept["counts"], session.Patron?.YuanzhengReviveNum ?? 0);
        if (Life(voyage, ship) > 0 || free + counts.Int(bought) <= counts.Int(mended)) return Refusal.NotNow;
        counts[mended] = counts.Int(mended) + 1;
        voyage["fleet"].Remove($"{ship}");
        // She still counts as one that has been out.
        Hull(voyage, ship);
        Keep(session, kept);
        return 0;
    }

    [Method("get_yuanzheng_ship_buy", "count", Function = FunctionID.Expedition)]
    internal static JsonValue Buy(Session session, JsonValue args)
    {
        var kept = Kept(session);
        var owned = Purchases.Pay(session, kept["counts"], bought, row => row.YuanzhengBuyReviveNum, row => row.YuanzhengReviveTimes,
            args.Int(0));
        Keep(session, kept);
        return [0, new ExpeditionRepairsBought { Fleet = Fleet(session, kept), Changes = [owned.Total(Money.Glints)] }];
    }

    /// <summary>
    /// The voyage begins anew, with other people and all ships whole. The boxes hold less each time. One of an earlier day makes room
    /// for that of today, which costs nothing.
    /// </summary>
    [Method("scene_yuanzheng_reset", "number", Function = FunctionID.Expedition)]
    internal static JsonValue Restart(Session session, JsonValue args)
    {
        var (kept, scene, owned) = (Kept(session), args.Int(0), session.Belongings);
        if (!IsOpen(session, scene)) return closed;
        var before = Voyage(session, kept, scene);
        var free = IsNextFree(session, scene, before);
        if (!free) Purchases.Pay(session, kept["counts"], newStarts, row => row.YuanzhengResetNum, row => row.YuanzhengResetTimes);
        kept["seas"].Remove($"{scene}");
        Voyage(session, kept, scene)["starts"] = free ? 0 : before.Int("starts", 0) + 1;
        Keep(session, kept);
        return [0, new ExpeditionRestarted { Seas = Told(session, kept, [scene]), Changes = [owned.Total(Money.Glints)] }];
    }
}
