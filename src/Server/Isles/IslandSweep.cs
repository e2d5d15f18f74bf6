using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// The crew sweeps all cleared islands, one after the other, and needs nobody for it. Kept is { "since", "finished", "collected",
/// "level", "islands": [[island, [[stage, [[type, id, count] …]] …]] …] }. What it brings is settled when it sets out.
/// </summary>
static class IslandSweep
{
    const int sweeping = 1, collected = 2;
    const int chart = (int)EItemID.AdventureMap, gullsForLevel = 300, charts = 10, keepsakes = 2;

    static Tries Sweeps(Session session) => session.Tries("island sweep");
    static Tries Finishes(Session session) => session.Tries("island finish");
    static JsonValue? Run(Session session)
    {
        if (Islands.Kept(session) is var kept && !kept.Has("sweep")) return null;
        ServerTime.Begun(kept["sweep"], "since");
        return kept["sweep"];
    }

    static AdventureSceneSweepTable? Row(Session session, JsonValue island) =>
        session.Tables.GetAdventureSceneSweepTable(island.Int(0));
    static int Seconds(Session session, JsonValue run) => run["islands"].Sum(island => Row(session, island)?.IntervalSecond ?? 0);
    static int Left(Session session, JsonValue run) =>
        run.Int("finished") == 1 ? 0 : (int)Math.Max(Seconds(session, run) - (ServerTime.Now - run.Long("since")), 0);

    /// <summary>An <see cref="IslandSwept"/> for each island.</summary>
    static JsonValue Told(Session session)
    {
        var told = JsonValue.Map();
        // A run of another day that was collected is forgotten, and its tries with it.
        if (Run(session) is not { } run || run.Int("collected") == 1 && Sweeps(session).Used == 0) return told;
        foreach (var island in run["islands"])
        {
            var stages = JsonValue.Map();
            foreach (var stage in island[1]) stages[$"{stage.Int(0)}"] = stage[1].Copy();
            told[$"{island.Int(0)}"] = new IslandSwept
            {
                Since = run.Long("since"), State = run.Int("collected") == 1 ? collected : sweeping, Free = Sweeps(session).Used,
                IsFinished = run.Int("finished") == 1, FreeFinishes = Finishes(session).Used, Stages = stages,
            };
        }
        return told;
    }

    [Method("get_adventure_sweep_list")] internal static JsonValue List(Session session, JsonValue _) => [0, Told(session)];

    /// <summary>[type, -1 for all islands, 1]</summary>
    [Method("start_adventure_scene_sweep", "_ whole", Function = FunctionID.TheWorldOfAdventure)]
    internal static JsonValue Start(Session session, JsonValue args)
    {
        var islands = Islands.Cleared(session).Where(island => args.Int(1) == -1 || args.Int(1) == island).ToArray();
        if (islands.Length == 0) return StageRules.NothingToSweep;
        if (Run(session) is { } before && before.Int("collected") != 1) return Refusal.NotNow;
        Sweeps(session).Use(session.Patron?.AdventureSweepFreeNum ?? 0);
        Islands.Kept(session)["sweep"] = new()
        {
            ["since"] = ServerTime.Now, ["finished"] = 0, ["collected"] = 0, ["islands"] = Finds(session, islands),
        };
        return [0, Told(session)];
    }

    /// <summary>Gulls at every stage, charts and keepsakes here and there.</summary>
    static JsonValue Finds(Session session, int[] islands)
    {
        var stages = Islands.Way(session).Where(entry => islands.Contains(entry.Island)).ToArray();
        var heroes = session.Tables.Rows<RoleTable>().Where(row => HeroRules.IsHero(row.id)).Select(row => row.id).ToArray();
        var found = stages.Select(_ => JsonValue.List()).ToArray();
        for (var place = 0; place < stages.Length; place++)
            found[place].Add(JsonValue.List(currency, gulls, gullsForLevel * session.Record.Int("level") / stages.Length));
        for (var chest = 0; chest < charts; chest++) Add(chest * stages.Length / charts, consumable, chart);
        for (var left = keepsakes; left > 0 && heroes.Length > 0; left--)
            Add(Luck.Dice.Next(stages.Length), soul, Luck.Dice.Pick(heroes) + keepsake);
        return JsonValue.ListOf(stages.Index().GroupBy(entry => entry.Item.Island).Select(island =>
            JsonValue.List(island.Key,
                JsonValue.ListOf(island.Select(entry => JsonValue.List(entry.Item.Stage.DungeonID, found[entry.Index]))))));

        void Add(int place, int type, int id)
        {
            if (found[place].FirstOrDefault(thing => thing.Int(1) == id && thing.Int(0) == type) is { } known) known[2] = known.Int(2) + 1;
            else found[place].Add(JsonValue.List(type, id, 1));
        }
    }

    /// <summary>[type, -1]: the rest of the time for nothing, or for glints.</summary>
    [Method("buy_adventure_scene_sweep")]
    internal static JsonValue Finish(Session session, JsonValue _)
    {
        if (Run(session) is not { } run || run.Int("collected") == 1 || Left(session, run) is not (> 0 and var left))
            return Refusal.NotNow;
        var (owned, free) = (session.Belongings, session.Patron?.AdventureSweepFreeRewardNum ?? 0);
        if (Finishes(session).Left(free) > 0) Finishes(session).Use(free);
        else owned.Pay(Money.Glints,
            SweepPrice.Of(run["islands"].Sum(island => Row(session, island)?.CreditsValue ?? 0), left, Seconds(session, run)));
        run["finished"] = 1;
        return [0, new SweepFinished { Islands = Told(session), Changes = owned.Records }];
    }

    /// <summary>[type, -1, -1, 1]: everything is brought home, told stage by stage.</summary>
    internal static JsonValue Collect(Session session, JsonValue args)
    {
        if (Run(session) is not { } run || run.Int("collected") == 1 || Left(session, run) > 0) return Refusal.NotNow;
        run["collected"] = 1;
        IslandLuggage.WashUp(session, [.. run["islands"].SelectMany(island => island[1]).Select(stage => stage.Int(0))]);
        var told = JsonValue.Map();
        foreach (var island in run["islands"])
            told[$"{island.Int(0)}"] = Writing.List(island[1].Select(stage =>
            {
                var owned = session.Belongings;
                foreach (var thing in stage[1]) owned.Give(thing.Int(0), thing.Int(1), thing.Int(2));
                return new StageSwept { Stage = stage.Int(0), Changes = owned.Records };
            }));
        return [0, new SweepCollected { Totals = Islands.Totals(session), Islands = told }];
    }
}
