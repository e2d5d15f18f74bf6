using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The Dark Isles. Kept are { "at": island, "isles": { island: <see cref="IsleState"/> } }. Each cave costs oil when it is entered; what
/// lies there is decided when it is won.
/// </summary>
static class DarkIsles
{
    const int whole = 10000;
    const string mode = "dark isles";

    static JsonValue Kept(Session session)
    {
        if (!session.Role.Has(mode)) session.Role[mode] = new() { ["at"] = 0, ["isles"] = new() };
        return session.Role[mode];
    }

    static TreasureGameIslandTable.stTreasureGameIslandParam Isle(Session session, int id) =>
        session.Tables.GetTreasureGameIslandTable(id)?.data[id] ?? throw new Refusal(Refusal.NotThere);
    static TreasureGameSceneTable Cave(Session session, int id) =>
        session.Tables.GetTreasureGameSceneTable(id) ?? throw new Refusal(Refusal.NotThere);

    /// <summary>How far the captain is on an island. A door that has gone by now ends a way on which it was all that was left.</summary>
    static IsleState State(Session session, int id)
    {
        var isles = Kept(session)["isles"];
        if (!isles.Has($"{id}")) return new() { Isle = id };
        var state = Reading.Record<IsleState>(isles[$"{id}"]);
        if (state.Door != 0 && ServerTime.Passed(state.Since) >= Cave(session, state.Door).Duration) Forget(session, state);
        return state;
    }
    static void Keep(Session session, IsleState state) => Kept(session)["isles"][$"{state.Isle}"] = state;

    static void Forget(Session session, IsleState state)
    {
        (state.Door, state.Since) = (0, 0);
        if (state.Last == Isle(session, state.Isle).SceneId[^1]) state.Last = 0;
    }

    static bool IsOpen(Session session, int id) => Isle(session, id) is var isle && session.Record.Int("level") >= isle.UnlockLevel
        && (isle.PreIslandId == 0 || State(session, isle.PreIslandId).IsPassed);

    /// <summary>The cave that is next, or the door when nothing else is left.</summary>
    static int Next(Session session, IsleState state)
    {
        var caves = Isle(session, state.Isle).SceneId;
        return caves.FirstOrDefault(cave => cave > state.Last) is > 0 and var cave ? cave : state.Door;
    }

    [Method("badge_game_get_game_info")]
    internal static JsonValue Info(Session session, JsonValue _) =>
        [0, Writing.List(Kept(session)["isles"].Pairs.Select(isle => State(session, int.Parse(isle.Key))))];

    /// <summary>[island, difficulty]</summary>
    [Method("badge_game_choose_level", "number", Function = FunctionID.TreasurePlay)]
    internal static JsonValue GoAshore(Session session, JsonValue args)
    {
        if (!IsOpen(session, args.Int(0))) return Refusal.NotNow;
        Kept(session)["at"] = args.Int(0);
        Keep(session, State(session, args.Int(0)));
        return [0, 0];
    }

    static IsleState Here(Session session) => Kept(session).Int("at") is > 0 and var at ? State(session, at)
        : throw new Refusal(Refusal.NotNow);

    [Method("badge_game_enter_scene", "number", Function = FunctionID.TreasurePlay)]
    internal static JsonValue Enter(Session session, JsonValue args)
    {
        var (state, owned, cave) = (Here(session), session.Belongings, args.Int(0));
        if (cave == 0 || cave != Next(session, state) || Fight.HasJustBegun(session, mode, cave)) return Refusal.NotNow;
        owned.Pay(Money.Oil, Cave(session, cave).EnterEnergy);
        Fight.Begin(session, mode, cave, Encounter(session, cave));
        return [0, new CaveEntered { Glints = owned.Count(Money.Glints), Oil = owned.Count(Money.Oil) }];
    }

    static Encounter Encounter(Session session, int id)
    {
        const int scene = 12001;
        var cave = Cave(session, id);
        return new(scene, cave.FightScene, People.Muster(session.Role),
            JsonValue.ListOf(cave.Opponent.Select(wave => JsonValue.ListOf(wave.Select(foe => (JsonValue)foe)))));
    }

    /// <summary>
    /// Only victories are told. A cave that was won before may be passed without a fight, so without any time.
    /// A fight that isn't believed is over, too.
    /// </summary>
    [Method("badge_game_fight_over", Keeps = true)]
    internal static JsonValue End(Session session, JsonValue _)
    {
        var (state, owned) = (Here(session), session.Belongings);
        // The door may have gone while its fight went on.
        var cave = session.Role.Has("fight") ? (int)session.Role["fight"].Long("stage") : 0;
        var known = state.IsPassed && Isle(session, state.Isle).SceneId.Contains(cave);
        var fight = Fight.End(session, mode, cave, atOnce: known);
        if (!known && !fight.IsWon(true)) return Refusal.NotNow;
        Win(session, state, cave, owned);
        Keep(session, state);
        return [0, new CaveWon { Gains = owned.Records, Isles = [state] }];
    }

    static void Win(Session session, IsleState state, int id, Belongings owned)
    {
        var (cave, caves) = (Cave(session, id), Isle(session, state.Isle).SceneId);
        if (cave.OpponentTreasure.Length > 0 && Luck.Dice.Next(whole) < cave.SceneDrop)
            owned.Give([Luck.Dice.Pick(cave.OpponentTreasure)]);
        owned.Give(Money.Gulls, IsleRules.Gulls(session.Record.Int("level")));
        if (!caves.Contains(id)) { (state.Door, state.Since, state.Last) = (0, 0, 0); return; }
        state.Last = id;
        if (state.Door == 0 && Luck.Dice.Next(whole) < cave.MysterySceneAppearProb)
            (state.Door, state.Since) = (cave.MysterySceneId, ServerTime.Now);
        if (id != caves[^1]) return;
        state.IsPassed = true;
        Tasks.Did(session, TaskIDs.TASK_BADGE_PLAYING_TIMES);
        if (state.Door == 0) state.Last = 0;
    }

    /// <summary>Leaves the odd door alone.</summary>
    [Method("badge_game_restart")]
    internal static JsonValue Leave(Session session, JsonValue _)
    {
        var state = Here(session);
        if (state.Door == 0) return Refusal.NotNow;
        Forget(session, state);
        Keep(session, state);
        return [0, 0];
    }

    /// <summary>[island]: all caves that are left, at once.</summary>
    [Method("badge_game_fastPassIsland", "number", Function = FunctionID.TreasurePlay)]
    internal static JsonValue Sweep(Session session, JsonValue args)
    {
        var (state, owned, purse) = (State(session, args.Int(0)), session.Belongings, session.Belongings);
        var left = Isle(session, args.Int(0)).SceneId.Where(cave => cave > state.Last).ToArray();
        if (!state.IsPassed || state.Door != 0
            || session.Record.Int("vip_level") < IsleRules.SweepPatron && session.Record.Int("level") < IsleRules.SweepLevel)
                return Refusal.NotNow;
        purse.Pay(Money.Oil, left.Sum(cave => (long)Cave(session, cave).EnterEnergy));
        foreach (var cave in left) Win(session, state, cave, owned);
        Kept(session)["at"] = args.Int(0);
        Keep(session, state);
        return [0, new CavesSwept
        {
            Glints = owned.Count(Money.Glints), Oil = owned.Count(Money.Oil), Gains = owned.Records, Isles = [state],
        }];
    }

    /// <summary>A grown captain has passed every island but the last that is open to him.</summary>
    [Grows] internal static void Grow(Session session, int level)
    {
        foreach (var isle in session.Tables.Rows<TreasureGameIslandTable>().SkipLast(1))
            if (session.Tables.GetTreasureGameIslandTable(isle.id + 1)?.data[isle.id + 1] is { } next && level >= next.UnlockLevel)
                Keep(session, new() { Isle = isle.id, IsPassed = true });
    }
}
