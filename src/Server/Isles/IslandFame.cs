using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Who has come farthest, and who was quickest against everybody on holiday. The three quickest of each get glints on
/// Tuesdays: the document "isles/HARBOUR" keeps them as { "week", "quickest": { stage: [captain …] } }.
/// </summary>
static class IslandFame
{
    const int boss = 2, prizes = 3, most = 100, week = 7;

    static Ranking Farthest(Session session) => new(session.Store, $"islands {session.Harbour}", most);
    static Ranking Quickest(Session session, int stage) => new(session.Store, $"island boss {stage} {session.Harbour}", most, least: true);

    internal static void Advance(Session session, int stages) => Farthest(session).Enter(session.Player, stages);
    internal static void Enter(Session session, int stage, int milliseconds) =>
        Quickest(session, stage).Enter(session.Player, milliseconds);

    static stSceneItem[] Bosses(Session session) =>
        [.. Islands.Way(session).Select(entry => entry.Stage).Where(stage => stage.DungeonType == boss)];

    /// <summary>Made-up captains who have been there, each with a time that suits his level.</summary>
    static (long Player, long Score)[] Times(Session session, int stage)
    {
        const int slowest = 80_000, spread = 25_999;
        var island = Islands.Way(session).First(entry => entry.Stage.DungeonID == stage).Island;
        var needed = session.Tables.GetSceneSettingTable(island)!.LowLevel + 5;
        var others = MadeUp.In(session.Server, session.Harbour)
            .Select(player => (Player: player, Level: MadeUp.Level(session.Server, player))).Where(other => other.Level >= needed)
            .Select(other => (other.Player,
                (long)slowest * needed / (other.Level + other.Level - needed) + Behind(other.Player * 31 + stage)));
        return Quickest(session, stage).With(others);

        // Captains of neighbouring numbers have nothing in common, and few are very quick. For that the spread is a prime.
        static long Behind(long seed)
        {
            seed %= spread;
            return (long)Math.Sqrt(seed * seed * 2_654_435_761 % spread * spread);
        }
    }

    static JsonValue Record(Session session, long player) => People.Role(session.Server, player)["record"];

    [Method("get_adventure_rank_num_one")]
    internal static JsonValue Champions(Session session, JsonValue _)
    {
        Settle(session);
        return [0, Writing.List(Bosses(session).Select(stage => (stage.DungeonID, Times: Times(session, stage.DungeonID)))
            .Where(entry => entry.Times.Length > 0).Select(entry =>
        {
            var record = Record(session, entry.Times[0].Player);
            return new ProtoGetAdventureRankNumOne_champion_list
            {
                dungeon_id = entry.DungeonID, nickname = record.Text("nick_name"), head_id = record.Int("head_id"),
                cid = (int)entry.Times[0].Player,
            };
        }))];
    }

    [Method("get_adventure_dungeon_rank_list", "number")]
    internal static JsonValue Ranks(Session session, JsonValue args)
    {
        if (!Bosses(session).Any(stage => stage.DungeonID == args.Int(0))) return Refusal.NotThere;
        var state = Place(session, args.Int(0)) < 0 ? 0 : Taken(session, args.Int(0)) ? -1 : 1;
        var quickest = Times(session, args.Int(0)).Take(prizes).Select(
            entry => new AdventureRankItem { nickname = Record(session, entry.Player).Text("nick_name"), time = (int)entry.Score });
        return [0, new ProtoGetAdventureRankList { rankItems = [.. quickest], status = state }];
    }

    /// <summary>It turns on Tuesday at five.</summary>
    static int Week => Almanac.Turn("tuesdays", (ServerTime.Today - 1) / week);

    internal static JsonValue Settle(Session session) =>
        session.Server.Upkeep.Do($"isles/{session.Harbour}", () => Turn(session), otherwise: JsonValue.Map());

    /// <summary>On Tuesdays the list of the moment counts.</summary>
    static JsonValue Turn(Session session)
    {
        var kept = session.Store.OrAnew($"isles/{session.Harbour}");
        if (kept.Has("week") && kept.Int("week") == Week) return kept["quickest"];
        var quickest = JsonValue.Map();
        SendOn(session, kept);
        if (kept.Has("week"))
            foreach (var stage in Bosses(session)) quickest[$"{stage.DungeonID}"] =
                JsonValue.ListOf(Times(session, stage.DungeonID).Take(prizes).Select(entry => (JsonValue)entry.Player));
        (kept["week"], kept["quickest"]) = (Week, quickest);
        return quickest;
    }

    /// <summary>Whoever hasn't fetched his prizes since last Tuesday gets them by letter, all in one.</summary>
    static void SendOn(Session session, JsonValue kept)
    {
        var left = from stage in kept["quickest"].Pairs
                   from place in stage.Value.Index()
                   where !MadeUp.Is(place.Item.Long())
                   group (Stage: stage.Key, place.Index) by place.Item.Long();
        foreach (var places in left.ToArray())
        {
            var captain = People.Document(session.Server, places.Key);
            var waiting = places.Where(place => captain["isles"]["prizes"].Int(place.Stage, 0) != kept.Int("week"));
            Mail.SendOn(captain, session.Design, waiting.SelectMany(place =>
                session.Tables.GetAdventureRankRewardTable(int.Parse(place.Stage))?.Items.ElementAtOrDefault(place.Index) ?? []));
        }
    }

    /// <summary>Among the quickest of last Tuesday, from 0 on.</summary>
    static int Place(Session session, int stage) => Settle(session) is var quickest && quickest.Has($"{stage}")
        ? quickest[$"{stage}"].ToList().FindIndex(captain => captain.Long() == session.Player) : -1;
    static bool Taken(Session session, int stage) => Islands.Kept(session) is var kept && kept.Has("prizes")
        && kept["prizes"].Int($"{stage}", 0) == Week;

    [Method("receive_adventure_rank_reward", "number")]
    internal static JsonValue Prize(Session session, JsonValue args)
    {
        var (stage, owned, kept) = (args.Int(0), session.Belongings, Islands.Kept(session));
        if (Place(session, stage) is not (>= 0 and var place) || Taken(session, stage)) return Refusal.NotNow;
        if (!kept.Has("prizes")) kept["prizes"] = JsonValue.Map();
        kept["prizes"][$"{stage}"] = Week;
        owned.Give(session.Tables.GetAdventureRankRewardTable(stage)?.Items.ElementAtOrDefault(place) ?? []);
        return [0, owned.Changes];
    }

    /// <summary>[from, count]</summary>
    [Method("get_adventure_rank_list", "number number")]
    internal static JsonValue List(Session session, JsonValue args)
    {
        var (tables, way) = (session.Tables, Islands.Way(session));
        // As many stages as somebody of that level has behind him.
        int Reached(int level) => way.Count(entry => tables.GetSceneSettingTable(entry.Island)!.LowLevel + entry.Stage.Turn / 3 <= level);
        var all = Farthest(session).With(MadeUp.In(session.Server, session.Harbour)
            .Select(player => (player, (long)Reached(MadeUp.Level(session.Server, player)))).Where(other => other.Item2 > 0));
        var shown = all.Part(args, most).Select(entry =>
        {
            var ((island, stage), record) = (way[Math.Clamp((int)entry.Score, 1, way.Length) - 1], Record(session, entry.Player));
            return new IslandRank
            {
                Player = (int)entry.Player, Island = island, Stage = stage.DungeonID, Turn = stage.Turn, Name = record.Text("nick_name"),
                Portrait = record.Int("head_id"),
            };
        });
        var own = Array.FindIndex(all, entry => entry.Player == session.Player);
        return [0, new IslandRanks { Captains = [.. shown], Place = own < 0 ? -1 : own + 1 }];
    }
}
