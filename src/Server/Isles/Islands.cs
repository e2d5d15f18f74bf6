using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The Far Islands: a second campaign that costs nothing. Kept is { "open": islands, "passed": stages in their order
/// from the very first, "chests": [taken …] }. Calls of chapters that begin with their scene type come here.
/// </summary>
static class Islands
{
    internal const int Type = SceneTypes.SCENE_TYPE_THE_WORLD_OF_ADVENTURE;
    const int passed = 2, opened = 1, boss = 2, notPassed = 613, empty = 0, ready = 1, taken = 2;

    internal static JsonValue Kept(Session session)
    {
        if (!session.Role.Has("isles")) session.Role["isles"] = new() { ["open"] = 0, ["passed"] = 0, ["chests"] = JsonValue.List() };
        return session.Role["isles"];
    }

    /// <summary>Everything there is, in order.</summary>
    internal static SceneSettingTable[] All(DataTableMgr tables) =>
        [.. tables.Rows<SceneSettingTable>().Where(row => row.type == Type).OrderBy(row => row.id)];
    internal static stSceneItem[] StagesOf(DataTableMgr tables, int island) =>
        [.. (tables.GetSceneTable(island)?.ArrItems ?? []).OrderBy(stage => stage.Turn)];
    internal static (int Island, stSceneItem Stage)[] Way(DataTableMgr tables) =>
        [.. All(tables).SelectMany(island => StagesOf(tables, island.id).Select(stage => (island.id, stage)))];
    internal static (int Island, stSceneItem Stage)[] Way(Session session) => Way(session.Tables);

    static bool Passed(Session session, int stage) =>
        Way(session).Take(Kept(session).Int("passed")).Any(entry => entry.Stage.DungeonID == stage);
    /// <summary>Some goods of the chart shop wait for a win.</summary>
    internal static bool Sells(Session session, int item) =>
        session.Tables.GetAdventureShopTable(item) is not { SceneID: not 0 } needed || Passed(session, needed.DungeonID);
    /// <summary>Islands on which nobody is left to beat.</summary>
    internal static int[] Cleared(Session session)
    {
        var done = Kept(session).Int("passed");
        return [.. Way(session).Index().GroupBy(entry => entry.Item.Island).Where(island => island.All(entry => entry.Index < done))
            .Select(island => island.Key)];
    }

    /// <summary>An <see cref="IslandStage"/> for each stage.</summary>
    static JsonValue Told(Session session, int island)
    {
        var (stages, done) = (JsonValue.Map(), Kept(session).Int("passed"));
        foreach (var (place, entry) in Way(session).Index())
            if (entry.Island == island)
                stages[$"{entry.Stage.DungeonID}"] = new IslandStage { State = place < done ? passed : place == done ? opened : 0 };
        return stages;
    }

    internal static JsonValue List(Session session)
    {
        var told = JsonValue.Map();
        foreach (var island in All(session.Tables).Take(Kept(session).Int("open"))) told[$"{island.id}"] = Told(session, island.id);
        return [0, told];
    }

    internal static JsonValue Open(Session session, int id)
    {
        var (all, kept) = (All(session.Tables), Kept(session));
        var place = Array.FindIndex(all, island => island.id == id);
        if (place < 0) return Refusal.NotThere;
        if (place > kept.Int("open") || session.Record.Int("level") < all[place].LowLevel || Cleared(session).Length < place)
            return Refusal.NotNow;
        kept["open"] = Math.Max(kept.Int("open"), place + 1);
        return [0, Told(session, id)];
    }

    /// <summary>The stage at which the captain stands, or somebody on holiday whom he has beaten.</summary>
    static stSceneItem Find(Session session, JsonValue args)
    {
        var way = Way(session);
        var place = Array.FindIndex(way, entry => entry.Island == args.Int(1) && entry.Stage.DungeonID == args.Int(2));
        if (place < 0) throw new Refusal(Refusal.NotThere);
        var (done, stage) = (Kept(session).Int("passed"), way[place].Stage);
        var open = All(session.Tables).Take(Kept(session).Int("open")).Any(island => island.id == args.Int(1));
        return open && (place == done || place < done && stage.DungeonType == boss) ? stage : throw new Refusal(Refusal.NotNow);
    }

    /// <summary>[type, island, stage, 0, heroes]</summary>
    internal static JsonValue Begin(Session session, JsonValue args)
    {
        var stage = Find(session, args);
        // The fight is repeated here, so both sides have to know the same crew.
        var sides = new Encounter(args.Int(1), stage.DungeonID, People.Muster(session.Role));
        return [0, new StageBegun { Token = Fight.Begin(session, "isles", stage.DungeonID, sides), Crew = sides.Crew.Copy() }];
    }

    /// <summary>[type, island, stage, 0, 1 when won, token, heroes, how it went]</summary>
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (stage, kept, owned) = (Find(session, args), Kept(session), session.Belongings);
        var fight = Fight.End(session, "isles", stage.DungeonID, args.Text(5), atOnce: args.Int(4) != 1);
        if (args.Int(4) == 1)
        {
            var again = fight.Again(args[7]);
            if (again is null && !fight.IsWon(true)) return Refusal.NotNow;
            if (!Passed(session, stage.DungeonID))
            {
                owned.Give(session.Tables.GetFirstDropTable(stage.DungeonID)?.FirstDrop ?? []);
                kept["passed"] = kept.Int("passed") + 1;
                IslandFame.Advance(session, kept.Int("passed"));
            }
            // Only a time that holds when the fight is fought again goes on the list.
            if (stage.DungeonType == boss && again is { } held) IslandFame.Enter(session, stage.DungeonID, held.Milliseconds);
        }
        return [0, new ProtoAdventureEndBattle { playerInfo = Totals(session), dungeonDrops = owned.Records }];
    }

    internal static PlayerEndBattleInfo Totals(Session session)
    {
        var total = Stages.Totals(session);
        return new()
        {
            Level = total.Level, Exp = total.Exp, Golds = total.Gulls, Ship_coin = session.Record.Int("ship_coin", 0),
            Stamina = total.Wind, StaminaTime = total.Since,
        };
    }

    [Method("get_scene_treasure_status", "whole")]
    internal static JsonValue Chests(Session session, JsonValue args)
    {
        var (kept, tables, cleared, whole, single) =
            (Kept(session), session.Tables, Cleared(session), JsonValue.Map(), JsonValue.Map());
        var got = kept["chests"].Select(chest => chest.Int()).ToHashSet();
        JsonValue State(int chest, bool earned) =>
            new() { [$"{chest}"] = JsonValue.List(got.Contains(chest) ? taken : earned ? ready : empty) };
        foreach (var island in All(tables).Take(kept.Int("open")).Where(island => args.Int(0) == -1 || args.Int(0) == island.id))
        {
            whole[$"{island.id}"] = State(island.Chest[0], cleared.Contains(island.id));
            var stages = JsonValue.Map();
            foreach (var stage in StagesOf(tables, island.id).Where(stage => stage.MonsterBox > 0))
                stages[$"{stage.DungeonID}"] = State(stage.MonsterBox, Passed(session, stage.DungeonID));
            single[$"{island.id}"] = stages;
        }
        return [0, new IslandChests { Islands = whole, Stages = single }];
    }

    static JsonValue Empty(Session session, int chest, bool earned)
    {
        var (kept, owned) = (Kept(session), session.Belongings);
        if (!earned) return notPassed;
        if (kept["chests"].Holds(chest)) return Refusal.NotNow;
        kept["chests"].Add(chest);
        owned.GiveContents(chest);
        return [0, owned.Changes];
    }

    [Method("adventure_scene_reward", "number")]
    internal static JsonValue IslandChest(Session session, JsonValue args) =>
        All(session.Tables).FirstOrDefault(island => island.id == args.Int(0)) is { } island
            ? Empty(session, island.Chest[0], Cleared(session).Contains(island.id)) : Refusal.NotThere;

    [Method("adventure_scene_dungeon_reward", "number number")]
    internal static JsonValue StageChest(Session session, JsonValue args) =>
        Way(session).FirstOrDefault(
            entry => entry.Island == args.Int(0) && entry.Stage.DungeonID == args.Int(1)).Stage is { MonsterBox: > 0 } stage
            ? Empty(session, stage.MonsterBox, Passed(session, stage.DungeonID)) : Refusal.NotThere;

    /// <summary>A captain of an island's level has cleared those before it, and begun with it.</summary>
    [Grows] internal static void Grow(Session session, int level)
    {
        const int stagesInALevel = 2;
        var (kept, islands) = (Kept(session), All(session.Tables).Where(island => island.LowLevel <= level).ToArray());
        if (islands.Length == 0) return;
        kept["open"] = Math.Max(kept.Int("open"), islands.Length);
        var here = StagesOf(session.Tables, islands[^1].id).Length;
        var before = Way(session).Count(entry => entry.Island < islands[^1].id);
        kept["passed"] = Math.Max(kept.Int("passed"), before + Math.Min((level - islands[^1].LowLevel) * stagesInALevel, here - 1));
        if (kept.Int("passed") > 0) IslandFame.Advance(session, kept.Int("passed"));
        kept["chests"] = JsonValue.ListOf(Way(session).Take(kept.Int("passed")).Where(entry => entry.Stage.MonsterBox > 0)
            .Select(entry => (JsonValue)entry.Stage.MonsterBox));
    }
}
