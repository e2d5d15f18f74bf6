using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Rude letters: three a day can be answered. Kept are { "day", "answered", "offer": [letter …], "done": [letter …],
/// "bought": [by quality], "letter", "step", "since", "guns", "reckoned", "soonest", "most", "progress", "chests", "opened",
/// "ever": [letter …] }. One that was begun waits until it is over, whatever happens to the connection.
/// </summary>
static class Broadside
{
    const int offered = 3, sides = 5, whole = 10000;
    // Steps of an answer, as the client knows them.
    const int idle = 0, cannons = 3, crews = 4, won = 6, lost = 7;
    const int onlyAsk = -1, other = 1, ruder = 3, tooSoon = 131, noneLeft = 132;

    static JsonValue Nothing => JsonValue.ListOf(Enumerable.Range(0, sides).Select(_ => JsonValue.List()));

    static JsonValue Kept(Session session)
    {
        var role = session.Role;
        if (!role.Has("letters of war")) role["letters of war"] = new()
        {
            ["day"] = 0, ["ever"] = JsonValue.List(), ["letter"] = 0, ["step"] = idle, ["since"] = 0, ["progress"] = Nothing,
            ["chests"] = 0, ["opened"] = 0, ["done"] = JsonValue.List(),
        };
        var kept = role["letters of war"];
        if (kept.Int("day") == ServerTime.Today) return kept;
        // A letter that is being answered isn't written again.
        (kept["day"], kept["answered"], kept["bought"], kept["done"]) =
            (ServerTime.Today, 0, JsonValue.List(0, 0, 0), IsUnderWay(kept) ? JsonValue.List(kept["letter"].Copy()) : JsonValue.List());
        Write(session, kept, rude: false);
        return kept;
    }

    static bool IsUnderWay(JsonValue kept) => kept.Int("step") is cannons or crews;
    static ShipActivityTable Letter(Session session, int id) =>
        session.Tables.GetShipActivityTable(id) ?? throw new Refusal(Refusal.NotThere);

    /// <summary>Three captains write, each once. Rude ones are all of the rudest kind.</summary>
    static void Write(Session session, JsonValue kept, bool rude)
    {
        var level = session.Record.Int("level");
        var all = session.Tables.Rows<ShipActivityTable>().ToArray();
        var steps = all.Select(row => row.LimitLevelRange[0]).Distinct().Order().ToArray();
        var step = steps.Where(lowest => lowest <= level).DefaultIfEmpty(steps.FirstOrDefault()).Last();
        var fitting = all.Where(row => row.LimitLevelRange[0] == step).GroupBy(row => row.ActivityName).ToArray();
        Luck.Dice.Shuffle(fitting);
        var letters = fitting.Select(captain =>
        {
            var luck = Luck.Dice.Next(10);
            var quality = rude || luck == 0 ? 3 : luck < 4 ? 2 : 1;
            return captain.First(row => row.Quality == quality).id;
        });
        // Nobody pays for a letter that he has answered today, as long as somebody else has written.
        kept["offer"] = JsonValue.ListOf(letters.OrderBy(id => kept["done"].Holds(id)).Take(offered).Select(id => (JsonValue)id));
    }

    static SeaBattleRecord Told(JsonValue kept)
    {
        int[] Numbers(string list) => [.. kept[list].Select(number => number.Int())];
        return new()
        {
            user_ship_activity_id = kept.Int("letter"), user_ship_activity_num = kept.Int("answered"), since = kept.Long("since"),
            user_ship_activity_step = kept.Int("step"), user_ship_activity_buy_num = Numbers("bought"),
            user_activity_data = Reading.Record<ProtoUserActivityData>(kept["progress"]),
            activity_ids = Numbers("offer"), finish_ids = Numbers("done"), history_finish_ids = Numbers("ever"),
        };
    }

    [Method("get_user_ship_activity", "whole")]
    internal static JsonValue Offer(Session session, JsonValue args)
    {
        var (quality, kept, owned) = (args.Int(0), Kept(session), session.Belongings);
        if (quality == onlyAsk) return [0, new ProtoGetUserShipActivity { syncData = Told(kept) }];
        if (quality is not (other or ruder) || IsUnderWay(kept)) return Refusal.NotNow;
        var bought = kept["bought"];
        var price = session.Tables.GetShipActivityConsumeTable(quality, bought.Int(quality - 1) + 1)?.ConsumeList is [[var type,
            var id, var count, ..], ..] ? (type, id, count) : throw new Refusal(Refusal.NotNow);
        owned.Pay(price.type, price.id, price.count);
        bought[quality - 1] = bought.Int(quality - 1) + 1;
        Write(session, kept, rude: quality == ruder);
        return [0, new ProtoGetUserShipActivity { syncData = Told(kept), consume_items = owned.Records }];
    }

    /// <summary>A letter of today that nobody has answered yet. The answer counts from now on.</summary>
    static JsonValue Take(Session session, int id)
    {
        var kept = Kept(session);
        if (IsUnderWay(kept) || !kept["offer"].Holds(id) || kept["done"].Holds(id)) throw new Refusal(Refusal.NotNow);
        var most = session.Patron?.MaxEnterTimesSeaBattle ?? 0;
        if (kept.Int("answered") >= most) throw new Refusal(noneLeft);
        // Whoever had to leave at the moment of victory hasn't opened the free chest.
        if (kept.Int("step") == won && kept.Int("opened") == 0)
            Mail.SendOn(session.Role, session.Design, [BroadsideRules.Found(Letter(session, kept.Int("letter")), Luck.Dice.NextDouble())]);
        (kept["answered"], kept["letter"], kept["step"], kept["since"]) = (kept.Int("answered") + 1, id, cannons, ServerTime.Now);
        (kept["progress"], kept["chests"], kept["opened"]) = (Nothing, 0, 0);
        (kept["soonest"], kept["most"]) = (BroadsideRules.LeastDuel, whole);
        Tasks.Did(session, TaskIDs.TASK_SEA_BATTLE_TIMES);
        return kept;
    }

    [Method("ship_activity_begin", "number", Function = FunctionID.SeaBattleActivity)]
    internal static JsonValue Begin(Session session, JsonValue args)
    {
        var kept = Take(session, args.Int(0));
        var (letter, guns, since) = (Letter(session, args.Int(0)), Guns(session), kept.Long("since"));
        (kept["guns"], kept["reckoned"]) = (guns.Copy(), since);
        // While they sail up to each other it is worked out what these cannons can do.
        session.Server.Referee?.Fire(letter, guns[0], guns.Int(1), guns.Int(2), guns.Int(3), can =>
        {
            if (Kept(session) is var now && now.Long("since") == since && now.Long("reckoned") == since) Believe(now, can);
        });
        return [0, Told(kept)];
    }

    /// <summary>What he would fight a duel with now: [crew, ship, her stars, his level].</summary>
    static JsonValue Guns(Session session)
    {
        var ship = Ships.Sailed(session.Role) ?? default;
        return JsonValue.List(People.Muster(session.Role).Copy(), ship.Item, ship.Level, session.Record.Int("level"));
    }

    static void Believe(JsonValue kept, Referee.Cannons can) =>
        (kept["soonest"], kept["most"]) = (Math.Max(can.Seconds, BroadsideRules.LeastDuel), Math.Min((int)(can.Damage * whole), whole));

    /// <summary>
    /// A duel that is taken up again is fought with what he has by then. Others wait while that is worked out,
    /// so it is done no more often than a duel can be fought.
    /// </summary>
    static void ReckonAgain(Session session, JsonValue kept)
    {
        if (session.Server.Referee is not { } referee || ServerTime.Passed(kept.Long("reckoned", 0)) < BroadsideRules.LeastDuel) return;
        var guns = Guns(session);
        if (kept.Has("guns") && guns.ToString() == kept["guns"].ToString()) return;
        (kept["guns"], kept["reckoned"]) = (guns, ServerTime.Now);
        Believe(kept, referee.Reckon(Letter(session, kept.Int("letter")), guns[0], guns.Int(1), guns.Int(2), guns.Int(3)));
    }

    /// <summary>Who was beaten before need not be fought again.</summary>
    [Method("ship_activity_quickly_fight", "number", Function = FunctionID.SeaBattleActivity)]
    internal static JsonValue Quickly(Session session, JsonValue args)
    {
        if (session.Patron is not { SeaBattleMaxQuicklyFightTimes: > 0 } || !Kept(session)["ever"].Holds(args.Int(0)))
            return Refusal.NotNow;
        var kept = Take(session, args.Int(0));
        // Nothing has to be judged.
        kept["since"] = 0;
        return [0, Told(kept)];
    }

    /// <summary>
    /// The cannons have settled nothing: [letter, step, [heroes, their lives, the lives of the others, pairs, captains]].
    /// </summary>
    [Method("ship_activity_update_step_up", "number number [[number…] [whole…] [whole…] [whole…?] [whole…?]]", Keeps = true)]
    internal static JsonValue Board(Session session, JsonValue args)
    {
        var (kept, progress) = (Kept(session), args[2]);
        if (kept.Int("letter") != args.Int(0) || kept.Int("step") != cannons || args.Int(1) != crews) return Refusal.NotNow;
        if (ServerTime.Passed(kept.Long("since")) < BroadsideRules.LeastUndecided) return tooSoon;
        bool Sound(int list, int most) => progress[list].Count <= most && progress[list].All(life => life.Int() is >= 0 and <= whole);
        if (progress[0].Count > sides || !Sound(1, sides) || !Sound(2, Letter(session, args.Int(0)).NPCList.Length)
            || !progress[0].All(hero => session.Crew.Has(hero.Int()))) return Refusal.NotNow;
        var gone = whole - progress[2].Sum(life => life.Int()) / Math.Max(Letter(session, args.Int(0)).NPCList.Length, 1);
        ReckonAgain(session, kept);
        if (gone > kept.Int("most", whole)) return tooSoon;
        // Whoever has nobody left has lost, and there is nothing undecided about it.
        if (!progress[1].Any(life => life.Int() > 0) || !progress[2].Any(life => life.Int() > 0)) return Refusal.NotNow;
        (kept["step"], kept["since"], kept["progress"]) = (crews, ServerTime.Now, progress.Copy());
        return [0, Told(kept)];
    }

    /// <summary>
    /// The end of an answer; after a victory, each further call opens a chest. A duel that isn't believed is over, too.
    /// </summary>
    [Method("ship_activity_over", "number [whole…?]?", Keeps = true)]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (kept, id, owned) = (Kept(session), args.Int(0), session.Belongings);
        if (id == 0 || kept.Int("letter") != id) return Refusal.NotNow;
        var letter = Letter(session, id);
        if (kept.Int("step") == won) return Chest(session, kept, letter);
        if (!IsUnderWay(kept)) return Refusal.NotNow;
        if (args[1].Count < 1 || !args[1].All(win => win.Int() == 1))
        {
            kept["step"] = lost;
            return [0, new ProtoShipActivityOver()];
        }
        // A quick fight has no beginning, and nothing to judge.
        if (kept.Int("step") == cannons && kept.Long("since") != 0) ReckonAgain(session, kept);
        var least = kept.Int("step") == cannons ? kept.Int("soonest", BroadsideRules.LeastDuel) : BroadsideRules.LeastFight;
        if (ServerTime.Passed(kept.Long("since")) < least) return tooSoon;
        if (kept.Int("step") == cannons ? kept.Int("most", whole) < whole : !Aboard(session, kept["progress"], letter).IsWon(true))
        {
            kept["step"] = lost;
            return Refusal.NotNow;
        }
        owned.Give(BroadsideRules.Prize(letter, session.Record.Int("level")));
        (kept["step"], kept["chests"]) = (won, BroadsideRules.Chests);
        if (!kept["done"].Holds(id)) kept["done"].Add(id);
        if (!kept["ever"].Holds(id)) kept["ever"].Add(id);
        return [0, new ProtoShipActivityOver { item_list = owned.Records, num = BroadsideRules.Chests }];
    }

    /// <summary>The fight of the crews, with the lives that the cannons have left them.</summary>
    static Fight Aboard(Session session, JsonValue progress, ShipActivityTable letter)
    {
        const int heroes = 0, lives = 1, foes = 2, millionths = 100;
        int[] Lives(int side) => [.. progress[side].Select(life => life.Int() * millionths)];
        var war = session.Tables.GetShipCorpsWarTable(letter.CorpsWarId) ?? throw new Refusal(Refusal.NotThere);
        return new(session, new(war.SceneId, war.DungeonId, People.Muster(session.Role, progress[heroes]),
            JsonValue.List(JsonValue.ListOf(letter.NPCList.Select(foe => (JsonValue)foe))))
            { CrewLives = Lives(lives), FoeLives = Lives(foes) });
    }

    static JsonValue Chest(Session session, JsonValue kept, ShipActivityTable letter)
    {
        if (kept.Int("chests") < 1) return Refusal.NotNow;
        var (found, paid, number) = (session.Belongings, session.Belongings, kept.Int("opened") + 1);
        paid.Pay(Money.Glints, session.Tables.GetConsumeVipTable(number)?.ShipActivityReward ?? 0);
        found.Give([BroadsideRules.Found(letter, Luck.Dice.NextDouble())]);
        (kept["opened"], kept["chests"]) = (number, kept.Int("chests") - 1);
        Tasks.Did(session, TaskIDs.TYPE_DAILY_QUEST_50);
        return [0, new ProtoShipActivityOver { item_list = found.Records, num = kept.Int("chests"), consume_list = paid.Records }];
    }
}
