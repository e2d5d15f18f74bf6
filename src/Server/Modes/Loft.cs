using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// The Net Loft of each harbour, and the Great Net Loft of all: a thousand places, held by made-up captains until real ones take
/// them. A loft is the document "lofts/NAME" with { place: captain } of the real ones, and of made-up ones who have moved.
/// Whoever wins takes the place of the other, who gets his. All calls begin with 1 for the Great Net Loft or 0.
/// </summary>
static partial class Loft
{
    const int ribbons = (int)EItemID.MEDAL_OF_HONOUR, laurels = (int)EItemID.CrossServiceArenaLowCoin;
    const int places = 1000, famous = 10, rungs = 4, step = 20, foot = 8, common = 2;

    static string Name(bool great) => great ? "great loft" : "loft";
    static string LadderOf(Session session, bool great) => "lofts/" + (great ? "all" : $"{session.Harbour}");
    static JsonValue Ladder(Session session, bool great) => session.Store.OrAnew(LadderOf(session, great));
    static int PlaceOf(JsonValue ladder, long player) =>
        ladder.Pairs.Where(held => held.Value.Long() == player).Select(held => int.Parse(held.Key)).FirstOrDefault();
    /// <summary>Made-up captains make room.</summary>
    static bool IsTaken(JsonValue ladder, int place) => ladder.Long($"{place}", 0) > 0;

    /// <summary>
    /// { "best", "claimed": [band …], "day", "boxes": [chest …], "owed": [chest of an earlier day …], "log": [ … ],
    /// "shown": [place …], "paid": evening, "latest": of those paid before it, "seen" }
    /// </summary>
    static JsonValue Own(JsonValue role, bool great)
    {
        if (!role.Has(Name(great))) role[Name(great)] = new()
        {
            ["best"] = int.MaxValue, ["claimed"] = JsonValue.List(), ["day"] = 0, ["boxes"] = JsonValue.List(), ["log"] = JsonValue.List(),
            ["shown"] = JsonValue.List(), ["paid"] = Evening, ["seen"] = ServerTime.Now,
        };
        var own = role[Name(great)];
        if (own.Int("day") == ServerTime.Today) return own;
        var fights = role["tries"][Name(great)] is var tries && tries.Int(0, 0) == own.Int("day") ? tries.Int(1, 0) : 0;
        own.TryAdd("owed", JsonValue.List());
        foreach (var (chest, needed) in LoftRules.Chests.Index())
            if (fights >= needed && !own["boxes"].Holds(chest)) own["owed"].Add(chest);
        (own["day"], own["boxes"]) = (ServerTime.Today, JsonValue.List());
        return own;
    }
    static int Evening => Almanac.Turn("evenings", ServerTime.DayFrom(LoftRules.Evening));

    /// <summary>The captain's place. Whoever comes new begins at the foot of the ladder, or below it once it is full.</summary>
    static int Place(Session session, bool great)
    {
        var ladder = Ladder(session, great);
        if (PlaceOf(ladder, session.Player) is > 0 and var place) return place;
        for (place = places; place > 0 && IsTaken(ladder, place); place--) { }
        if (place == 0) for (place = places + 1; IsTaken(ladder, place); place++) { }
        ladder[$"{place}"] = session.Player;
        return place;
    }

    /// <summary>Once both doors have been open for a while, he stands a little below made-up captains of his level.</summary>
    [Grows]
    internal static void Grow(Session session, int level)
    {
        const int from = 40, lower = 6;
        if (level < from) return;
        var climbed = (Math.Min(level, UsualCrew.HighestLevel) - lower - foot) / (double)(UsualCrew.HighestLevel - foot);
        foreach (var great in new[] { false, true })
        {
            // There are more and better captains in all harbours than in one.
            var (ladder, place) = (Ladder(session, great), (int)(places * Math.Pow(1 - climbed, great ? 1.5 : 2)) + 1);
            // Nobody stands on two places.
            if (PlaceOf(ladder, session.Player) > 0) continue;
            while (IsTaken(ladder, place)) place++;
            ladder[$"{place}"] = session.Player;
        }
    }

    /// <summary>Whoever stands there, real or made up. A made-up captain is the number of the place where he began, below 0.</summary>
    static (long Player, JsonValue Role) Holder(Session session, bool great, int place)
    {
        var (ladder, home) = (Ladder(session, great), place);
        var there = ladder.Long($"{place}", 0);
        // Old ladders name some twice. They stand where they are found first.
        if (PlaceOf(ladder, there) != place) there = 0;
        while (there == 0)
        {
            // Whoever has climbed from here has driven somebody out, who came here: nobody stands on two places.
            var began = great ? home + 2 * places : home;
            if ((home = PlaceOf(ladder, -began)) == 0) there = -began;
        }
        return (there, Role(session, there));
    }

    /// <summary>Of any captain, also of those who exist on a ladder only.</summary>
    internal static JsonValue Role(Session session, long player) =>
        player > 0 ? People.Role(session.Server, player) : MadeUpOf(session, player);

    /// <summary>The harbour's best made-up captains of both lofts, where they began.</summary>
    internal static IEnumerable<JsonValue> Champions(Session session, int count) =>
        Enumerable.Range(1, count).SelectMany(place => new[] { -place, -place - 2 * places })
            .Select(player => MadeUpOf(session, player)["record"]).Where(record => record.Int("harbour") == session.Harbour);

    static JsonValue MadeUpOf(Session session, long player)
    {
        if (player is >= 0 or < -4 * places) throw new Refusal(Refusal.NotThere);
        var began = (int)-player;
        var place = (began - 1) % places + 1;
        // Whoever has just found the door wins on the lowest rungs.
        var (tables, level) = (session.Tables, foot + (int)((UsualCrew.HighestLevel - foot) * (1 - Math.Sqrt(place / (double)places))));
        var harbours = tables.Rows<ServerNameDesTable>().Select(row => row.id).ToArray();
        // Rare heroes come later, as they do to others.
        var role = MadeUp.Role(tables, player, level, began, rarest: Math.Max(level / 8, common));
        role["record"]["nick_name"] = CompanyRules.Name(tables, began * 11);
        role["record"]["harbour"] = began > 2 * places ? harbours[place % harbours.Length] : session.Harbour;
        return role;
    }

    static LoftRung Rung(Session session, bool great, int place)
    {
        var (player, role) = Holder(session, great, place);
        var record = role["record"];
        return new()
        {
            Place = place, Player = player, Harbour = player > 0 ? (int)(player / Roles.Room) : record.Int("harbour"),
            Name = record.Text("nick_name"), Level = record.Int("level"), Power = record.Int("might"), Portrait = record.Int("head_id"),
        };
    }

    /// <summary>Four captains above; near the top also some below.</summary>
    static void Choose(Session session, bool great, int place)
    {
        double[] above = [0.02, 0.05, 0.08, 0.12];
        var (own, chosen) = (Own(session.Role, great), new List<int>());
        // Somebody real comes first.
        if (Ladder(session, great).Pairs.Where(held => held.Value.Long() > 0).Select(held => int.Parse(held.Key))
            .Where(held => held < place && held > place * 0.85).DefaultIfEmpty().Max() is > 0 and var real) chosen.Add(real);
        foreach (var (at, share) in above.Index().Skip(chosen.Count))
        {
            // Whoever asks for others sees others, also where a share of his place is less than one.
            var ahead = Math.Max(2 * at + 1, place * share) + Luck.Dice.NextDouble() * Math.Max(3, place * 0.02);
            var wanted = Math.Max(place - (int)ahead, 1);
            while (wanted == place || chosen.Contains(wanted)) wanted++;
            chosen.Add(wanted);
        }
        own["shown"] = JsonValue.ListOf(chosen.Order().Select(rung => (JsonValue)rung));
    }

    static LoftState State(Session session, bool great)
    {
        var (own, place, tries) = (Own(session.Role, great), Place(session, great), session.Tries(Name(great)));
        if (own["shown"].Count < rungs || own["shown"].Holds(place)) Choose(session, great, place);
        own["best"] = Math.Min(own.Int("best"), place);
        int[] Numbers(string list) => [.. own[list].Select(number => number.Int())];
        return new()
        {
            Place = place, Best = own.Int("best"), TriesLeft = tries.Left(LoftRules.Free), TriesBought = tries.Bought, Fights = tries.Used,
            Chests = Numbers("boxes"), Claimed = Numbers("claimed"),
            Shown = [.. Numbers("shown").Select(shown => Rung(session, great, shown))],
        };
    }

    [Method("loft_info", "number")]
    internal static JsonValue Info(Session session, JsonValue args)
    {
        var great = args.Int(0) == 1;
        Visits(session, great);
        Pay(session);
        var state = State(session, great);
        state.Visits = Own(session.Role, great).Int("visits", 0);
        state.Boxes = Own(session.Role, great).Int("next box", 0) == 1 ? 1 : 0;
        return [0, state];
    }

    [Method("loft_others", "number")]
    internal static JsonValue Others(Session session, JsonValue args)
    {
        Choose(session, args.Int(0) == 1, Place(session, args.Int(0) == 1));
        return [0, State(session, args.Int(0) == 1)];
    }

    /// <summary>
    /// [great, place, captain]: begins the fight, with the other's heroes. Place 0 looks
    /// for somebody who has taken the player's place while he was away.
    /// </summary>
    [Method("loft_fight", "number number id")]
    internal static JsonValue Begin(Session session, JsonValue args)
    {
        var (great, place, wanted) = (args.Int(0) == 1, args.Int(1), args.Long(2));
        Conditions.Need(session, great ? FunctionID.CrossServiceArena : FunctionID.Arena);
        if (place == 0) place = Even(session, great, wanted);
        else if (!Own(session.Role, great)["shown"].Holds(place)) return LoftRules.Moved;
        if (place == 0) return LoftRules.Moved;
        var (player, role) = Holder(session, great, place);
        if (player != wanted) return LoftRules.Moved;
        if (Fight.HasJustBegun(session, Name(great), place)) return Refusal.NotNow;
        session.Tries(Name(great)).Use(LoftRules.Free);
        const int scene = SceneTypes.SCENE_ID_ARENA;
        var (heroes, ships) = (People.Snapshots(role), Ships.InFight(role));
        // Whoever is visited has nobody who leads.
        var sides = new Encounter(scene, scene * 100 + (great ? 2 : 1), People.Muster(session.Role),
            JsonValue.List(heroes.Copy(), ships.Copy()));
        return [0, new LoftBegun
        {
            Token = Fight.Begin(session, Name(great), place, sides, player), Heroes = heroes, Ships = ships,
            Captain = People.Crew(role).Captain, Rival = Rung(session, great, place),
        }];
    }

    /// <summary>[great, place, token, 1 when won]</summary>
    [Method("loft_end", "number number text number")]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (great, from) = (args.Int(0) == 1, Place(session, args.Int(0) == 1));
        var fight = Fight.End(session, Name(great), args.Int(1), args.Text(2));
        var (won, rival) = (fight.IsWon(args.Int(3) == 1), fight.About.Long());
        var (ladder, owned) = (Ladder(session, great), session.Belongings);
        // Either may stand elsewhere by now. Whoever is there instead has not been beaten.
        var place = PlaceOf(ladder, rival) is > 0 and var stands ? stands
            : Holder(session, great, args.Int(1)).Player == rival ? args.Int(1) : 0;
        var name = Role(session, rival)["record"];
        var climbs = won && place > 0 && place < from;
        if (climbs)
        {
            foreach (var moved in new[] { rival, session.Player }.Where(player => player > 0)) PayEvenings(session, great, moved);
            // Old ladders name some twice.
            while (PlaceOf(ladder, session.Player) is > 0 and var left) ladder.Remove($"{left}");
            (ladder[$"{from}"], ladder[$"{place}"]) = (rival, session.Player);
            // He has lost whom he could have reached from there.
            if (rival > 0) Own(People.Role(session.Server, rival), great)["shown"] = JsonValue.List();
            // He may lose it again before he looks.
            var own = Own(session.Role, great);
            own["best"] = Math.Min(own.Int("best"), place);
            Choose(session, great, place);
        }
        // Somebody else was quicker, and has taken the place that he had won.
        else if (won && args.Int(1) < from && fight.IsOfToday) session.Tries(Name(great)).Return();
        // Whoever was visited reads of it, also when he has held his place.
        if (rival > 0 && place > 0)
        {
            var left = climbs ? from : place;
            Note(People.Role(session.Server, rival), great, !won, visit: true, place, left, session.Record);
            // The two rungs that have changed, as he may be looking at the ladder; none when he has held his place.
            LoftRung[] changed = climbs ? [Rung(session, great, place), Rung(session, great, left)] : [];
            session.Server.Tell(rival, "loft_moved", [great ? 1 : 0, left, Writing.List(changed)]);
        }
        var now = Place(session, great);
        if (now < from && now <= famous) News.Tell(session, great ? News.ClimbedAmongAll : News.Climbed, now);
        Note(session.Role, great, won, visit: false, from, now, name);
        if (great && won) BringBoxes(session);
        owned.Give(great ? consumable : currency, great ? laurels : ribbons, won ? 12 : 6);
        return [0, new LoftFought { Place = now, Gains = owned.Records }];
    }

    /// <summary>[great, from, to]</summary>
    [Method("loft_ladder", "number number number")]
    internal static JsonValue Ranks(Session session, JsonValue args)
    {
        var first = Math.Clamp(args.Int(1), 1, places);
        return [0, Writing.List(Enumerable.Range(first, Math.Clamp(args.Int(2) - first + 1, 0, Math.Min(step, places - first + 1)))
            .Select(place => Rung(session, args.Int(0) == 1, place)))];
    }

    [Method("loft_buy", "number count")]
    internal static JsonValue Buy(Session session, JsonValue args)
    {
        var owned = session.Tries(Name(args.Int(0) == 1)).Buy(row => row.GlobalRankBuyTicketsTimes,
            row => row.GlobalRankBuyTickets, args.Int(1));
        return [0, new LoftTriesBought { State = State(session, args.Int(0) == 1), Glints = owned.Count(Money.Glints) }];
    }
}
