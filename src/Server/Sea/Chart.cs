using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// The Blank Chart: nineteen points and no way back. Kept are { "day", "done": crossings of today, "at":
/// point, "since": the last move, "level": of a fair match when it was drawn, "map": [[event, 1 when left
/// behind, chests opened, who waits there] …] }. A crossing that was begun goes on the next day.
/// </summary>
static class Chart
{
    const int found = 0, left = 1, opened = 2, number = 3;
    const int noWay = 520, noChest = 521;

    static JsonValue Kept(Session session)
    {
        if (!session.Role.Has("chart")) session.Role["chart"] = new()
        {
            ["day"] = 0, ["at"] = ChartRules.Start, ["since"] = 0L, ["level"] = 1, ["map"] = JsonValue.List(),
        };
        var kept = session.Role["chart"];
        if (kept.Int("day") != ServerTime.Today) (kept["day"], kept["done"]) = (ServerTime.Today, 0);
        return kept;
    }

    [Method("explore_get_explore_count")]
    internal static JsonValue Count(Session session, JsonValue _) => [0, [Kept(session)["done"].Copy()]];

    /// <summary>Whoever has reached the edge gets another chart, as long as the day has one.</summary>
    [Method("explore_get_map_info")]
    internal static JsonValue Look(Session session, JsonValue _)
    {
        var (kept, places) = (Kept(session), ChartRules.Places(session.Tables));
        if (kept["map"].Count == 0 || kept.Int("at") == ChartRules.End && kept.Int("done") < (session.Patron?.MaxEnterTimesExplore ?? 0))
            Draw(session, kept);
        var points = kept["map"].Select((point, place) => new ExplorePointInfo
        {
            pos = places[place], event_id = point.Int(found), status = point.Int(left), visible = 1,
            extra_args = Crew(session, kept, point),
        });
        return [0, new ProtoWorldExplore { point_infos = [.. points], current_pos = places[kept.Int("at")] }];
    }

    static void Draw(Session session, JsonValue kept)
    {
        (kept["at"], kept["level"], kept["since"]) = (ChartRules.Start, MadeUp.Fair(session), ServerTime.Now);
        kept["map"] = JsonValue.ListOf(Enumerable.Range(1, ChartRules.Points).Select(id =>
        {
            var row = session.Tables.Rows<ExplorePointTable>().First(row => row.id == id);
            var (what, _) = Luck.Dice.Pick([.. row.EventGroup.Zip(row.Prob)], choice => choice.Second);
            return JsonValue.List(what, 0, 0, Luck.Dice.Next(10_000));
        }));
    }

    static string? Name(Session session, JsonValue point) => Event(session, point)?.EventName;
    static ExploreEventTable? Event(Session session, JsonValue point) =>
        session.Tables.Rows<ExploreEventTable>().FirstOrDefault(row => row.id == point.Int(found));

    static JsonValue Crew(Session session, JsonValue kept, JsonValue point)
    {
        var name = Name(session, point);
        if (!ChartRules.IsFight(name)) return JsonValue.List();
        var level = Math.Clamp(kept.Int("level") + ChartRules.Above(name), 1, UsualCrew.HighestLevel);
        return JsonValue.List(0, People.Snapshots(MadeUp.Role(session.Tables, 0, level, point.Int(number))));
    }

    /// <summary>
    /// [[column, row], [1 for whoever has lost to a plain foe]]. Each further chest of a point is another call.
    /// </summary>
    [Method("explore_on_move", "[number number] [number…]", Function = FunctionID.WorldExplore)]
    internal static JsonValue Sail(Session session, JsonValue args)
    {
        var (kept, owned) = (Kept(session), session.Belongings);
        var (at, to) = (kept.Int("at"), ChartRules.At(ChartRules.Places(session.Tables), args[0].Int(0), args[0].Int(1)));
        if (kept["map"].Count == 0 || to < 0) return noWay;
        var (point, stays) = (kept["map"][to], to == at);
        if (stays ? to == ChartRules.End : !ChartRules.Leads(at, to) || point.Int(left) == 1) return noWay;
        var name = Name(session, point);

        if (ChartRules.IsChest(name)) Open(session, point, owned);
        else if (stays) return to == ChartRules.Start ? [0, JsonValue.List()] : noWay;
        else if (ChartRules.IsFight(name))
        {
            if (ServerTime.Passed(kept.Long("since")) < ChartRules.LeastFight) return Refusal.NotNow;
            var scene = ChartRules.Scene(name);
            var foes = JsonValue.List(Crew(session, kept, point)[1].Copy());
            var fight = new Fight(session, new(scene, scene * 100 + 1, People.Muster(session.Role), foes));
            var lost = !fight.IsWon(args[1].Int(0) != 1);
            if (lost && name != ChartRules.Foe) return Refusal.NotNow;
            if (!lost) owned.Give(Money.Gulls, Gulls(session, name));
        }
        else if (name == ChartRules.Mystery) Wonder(session, owned);

        if (!stays) (kept["map"][at][left], kept["at"]) = (1, to);
        kept["since"] = ServerTime.Now;
        if (to == ChartRules.End)
        {
            kept["done"] = kept.Int("done") + 1;
            Tasks.Did(session, TaskIDs.TASK_WORLD_EXPLORE_TIMES);
        }
        return [0, new ExploreMoved
        {
            Glints = owned.Count(Money.Glints), Gulls = owned.Count(Money.Gulls),
            Changes = [.. owned.Records.Where(change => change.item_type != currency)],
        }];
    }

    static long Gulls(Session session, string? name) => (long)ChartRules.Gulls(name) * session.Record.Int("level");

    /// <summary>The first ones are free. Half of them hold money, the others up to three of something that is shown on them.</summary>
    static void Open(Session session, JsonValue point, Belongings owned)
    {
        const int most = 3;
        var (row, count) = (Event(session, point)!, point.Int(opened));
        var paid = count - row.Args.FirstOrDefault() + 1;
        if (paid > (session.Patron?.ExploreOpenBoxCnt ?? 0)) throw new Refusal(noChest);
        if (paid > 0) owned.Pay(Money.Glints, session.Tables.GetConsumeVipTable(paid)?.ExploreOpenBox ?? throw new Refusal(noChest));
        point[opened] = count + 1;
        var things = row.Display.Where(id => id != gulls).ToArray();
        if (things.Length == 0 || Luck.Dice.Next(2) == 0) owned.Give(Money.Gulls, Gulls(session, row.EventName));
        else if (Luck.Dice.Pick(things) is var id)
            owned.Give(session.Tables.GetItemTable(id)?.ItemType ?? consumable, id, 1 + Luck.Dice.Next(most));
        Tasks.Did(session, TaskIDs.TYPE_EXPLORE_OPEN_BOX);
        Tasks.Did(session, TaskIDs.TYPE_DAILY_QUEST_50);
    }

    /// <summary>It gives or takes, and once in a while it is the sea itself that gives.</summary>
    static void Wonder(Session session, Belongings owned)
    {
        var sum = Gulls(session, ChartRules.Mystery);
        switch (Luck.Dice.Next(20))
        {
            case 0: owned.Give(consumable, seaHeart, 1); break;
            case < 11: owned.Give(Money.Gulls, sum); break;
            default: owned.Pay(Money.Gulls, Math.Min(sum, owned.Count(Money.Gulls))); break;
        }
    }
}
