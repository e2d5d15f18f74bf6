using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Four doors on the stairs, each with ten rooms, one after the other. All of them share the tries of a day. Kept is { room: stars }.
/// </summary>
static class Doors
{
    const int first = 50001, doors = 4, rules = 5, certain = 10_000, mostStars = 3;

    static Tries Tries(Session session) => session.Tries("doors");
    static int Free(Session session) => session.Tables.GetChallengeGameInfoTable(rules)?.MaxEnterTimes ?? 0;
    static JsonValue Won(Session session)
    {
        if (!session.Role.Has("doors")) session.Role["doors"] = new();
        return session.Role["doors"];
    }

    static bool IsOpen(Session session, int scene) => scene is >= first and < first + doors
        && session.Record.Int("level") >= (session.Tables.GetSceneSettingTable(scene)?.LowLevel ?? int.MaxValue);

    [Method("get_challenge_scene_info")]
    internal static JsonValue Info(Session session, JsonValue _)
    {
        var open = Enumerable.Range(first, doors).Where(scene => IsOpen(session, scene)).Select(scene =>
        {
            var entry = JsonValue.List(scene);
            foreach (var (room, stars) in Won(session).Pairs.Where(won => int.Parse(won.Key) / 100 == scene))
                entry.Add(new StageState { Stage = int.Parse(room), Passed = 1, Stars = stars.Int() });
            return entry;
        });
        return [0, new DoorList { Doors = [.. open], Used = Tries(session).Used, Most = Free(session) }];
    }

    // All four stand open from the start.
    [Method("open_new_challenge_scene", "_ number")]
    internal static JsonValue Open(Session session, JsonValue args) => IsOpen(session, args.Int(1)) ? 0 : Refusal.NotNow;

    static stSceneItem Room(Session session, int scene, int room)
    {
        if (!IsOpen(session, scene) || session.Tables.GetSceneTable(scene)?.Items[room] is not { } row)
            throw new Refusal(Refusal.NotThere);
        return row.Turn == 1 || Won(session).Has($"{room - 1}") ? row : throw new Refusal(Refusal.NotNow);
    }

    /// <summary>[type, door, room, wind, heroes]</summary>
    [Method("start_challenge_scene", "_ number number _ crew?", Function = FunctionID.Challenge)]
    internal static JsonValue Begin(Session session, JsonValue args)
    {
        Room(session, args.Int(1), args.Int(2));
        if (Tries(session).Left(Free(session)) < 1) return Refusal.NotNow;
        var sides = new Encounter(args.Int(1), args.Int(2), People.Muster(session.Role, args[4]));
        return [0, new StageBegun { Token = Fight.Begin(session, "doors", args.Int(2), sides) }];
    }

    /// <summary>[type, door, room, stars, 1 when won, token, heroes]. A fight that isn't believed is over, too.</summary>
    [Method("end_challenge_scene", "_ number number number number text", Keeps = true)]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (row, id, owned) = (Room(session, args.Int(1), args.Int(2)), args.Int(2), session.Belongings);
        var fight = Fight.End(session, "doors", id, args.Text(5));
        if (args.Int(4) == 1)
        {
            if (fight.Stars(args.Int(3)) is not (> 0 and var stars)) return Refusal.NotNow;
            if (fight.IsOfToday) Tries(session).Use(Free(session));
            if (!Won(session).Has($"{id}")) GiveFirst(session, args.Int(1), row, owned);
            Won(session)[$"{id}"] = Math.Max(Won(session).Int($"{id}", 0), stars);
            Give(session, row, owned);
        }
        var total = Stages.Totals(session);
        return [0, new ProtoEndDungeon
        {
            lv = total.Level, exp = total.Exp, golds = total.Gulls, stamina = total.Wind, stamina_time = total.Since,
            items = owned.Records, cnt = Tries(session).Left(Free(session)), ship_coin = session.Record.Int("ship_coin", 0),
        }];
    }

    // Behind the last room stands a chest.
    static void GiveFirst(Session session, int scene, stSceneItem row, Belongings owned)
    {
        var tables = session.Tables;
        owned.Give(tables.GetFirstDropTable(row.DungeonID)?.FirstDrop ?? []);
        if (row.Turn < tables.GetSceneTable(scene)!.Items.Count) return;
        foreach (var chest in tables.GetSceneSettingTable(scene)?.Chest ?? []) owned.GiveContents(chest);
    }

    /// <summary>[type, door, room, 1]</summary>
    [Method("sweep_challenge_scene", "_ number number", Function = FunctionID.Challenge)]
    internal static JsonValue Sweep(Session session, JsonValue args)
    {
        var (row, owned) = (Room(session, args.Int(1), args.Int(2)), session.Belongings);
        if (!Won(session).Has($"{args.Int(2)}")) return Refusal.NotNow;
        Tries(session).Use(Free(session));
        Give(session, row, owned);
        var total = Stages.Totals(session);
        return [0, new ProtoSweepChallengeDungeon
        {
            items = owned.Records,
            lv = total.Level, exp = total.Exp, golds = total.Gulls, stamina = total.Wind, stamina_time = total.Since,
            cnt = Tries(session).Left(Free(session)), ship_coin = session.Record.Int("ship_coin", 0),
        }];
    }

    static void Give(Session session, stSceneItem row, Belongings owned)
    {
        foreach (var (_, drop) in session.Tables.GetSceneMonsterDropTable(row.DropID)?.Items ?? [])
            if (drop.Rate >= certain) owned.Give(drop.ItemType, drop.ItemID, drop.ItemNum);
    }

    /// <summary>Rooms up to the captain's level are won.</summary>
    [Grows] internal static void Grow(Session session, int level)
    {
        for (var scene = first; scene < first + doors && IsOpen(session, scene); scene++)
            foreach (var room in session.Tables.GetSceneTable(scene)?.Items.Values.Where(room => room.ActiveOpenLevel < level - 2)
                ?? []) Won(session)[$"{room.DungeonID}"] = mostStars;
    }
}
