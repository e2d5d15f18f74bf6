using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>Chapters: which are open, what was won there, and fights with their rewards.</summary>
static partial class Stages
{
    const int chapters = 10_000;
    const int common = SceneTypes.SCENE_TYPE_COMMON, storm = SceneTypes.SCENE_TYPE_ELITE;
    const int certain = 10_000;
    const string mode = "chapter";

    // Kept of a stage: [passed, stars, tries used, tries bought, the day of both].
    const int passed = 0, stars = 1, used = 2, bought = 3, day = 4;

    /// <summary>The scenes that are open, by their ids: each { "stages": { id: [ … ] }, "chests": [taken …] }.</summary>
    static JsonValue Scenes(Session session)
    {
        if (!session.Role.Has("scenes")) session.Role["scenes"] = JsonValue.Map();
        return session.Role["scenes"];
    }
    static JsonValue Scene(Session session, int id) => Scenes(session).Has($"{id}") ? Scenes(session)[$"{id}"]
        : throw new Refusal(Refusal.NotNow);
    static SceneSettingTable Settings(Session session, int id) =>
        session.Tables.GetSceneSettingTable(id) ?? throw new Refusal(Refusal.NotThere);

    static JsonValue Progress(JsonValue scene, int stage)
    {
        var stages = scene["stages"];
        if (!stages.Has($"{stage}")) stages[$"{stage}"] = JsonValue.List(0, 0, 0, 0, ServerTime.Today);
        var kept = stages[$"{stage}"];
        if (kept.Int(day) != ServerTime.Today) (kept[used], kept[bought], kept[day]) = (0, 0, ServerTime.Today);
        return kept;
    }
    internal static bool Passed(Session session, int scene, int stage) =>
        Scenes(session)[$"{scene}"]["stages"][$"{stage}"] is { Count: > 0 } kept && kept.Int(passed) > 0;

    /// <summary>Those of a type. One that its makers have taken out stays kept: should it return, all is there again.</summary>
    static IEnumerable<KeyValuePair<string, JsonValue>> Opened(Session session, int type) =>
        Scenes(session).Pairs.Where(scene => session.Tables.GetSceneSettingTable(int.Parse(scene.Key))?.type == type);
    /// <summary>All stars of the chapters.</summary>
    internal static int Stars(Session session) =>
        Opened(session, common).Sum(scene => scene.Value["stages"].Pairs.Sum(stage => stage.Value.Int(stars)));
    /// <summary>Somebody has been through the whole chapter.</summary>
    internal static bool Passed(Session session, int scene) =>
        session.Tables.GetSceneTable(scene)?.Items.Keys is { Count: > 0 } stages && Passed(session, scene, stages.Last());

    [Method("get_scene_info", "number")]
    internal static JsonValue List(Session session, JsonValue args)
    {
        var type = args.Int(0);
        if (type == Islands.Type) return Islands.List(session);
        var open = Opened(session, type).ToArray();
        return [0, new ChapterList
        {
            Chapters = [.. open.Select(chapter => Told(session, type, int.Parse(chapter.Key), chapter.Value))],
            Chests = [.. open.Select(chapter => new ChapterChests
            {
                Chapter = int.Parse(chapter.Key), Taken = [.. chapter.Value["chests"].Select(taken => taken.Int())],
            })],
        }];
    }

    static JsonValue Told(Session session, int type, int chapter, JsonValue scene)
    {
        var told = JsonValue.List(chapter);
        foreach (var id in scene["stages"].Pairs.Select(stage => int.Parse(stage.Key)).ToArray())
        {
            var kept = Progress(scene, id);
            var stage = new StageState { Stage = id, Passed = kept.Int(passed), Stars = kept.Int(stars) };
            if (type == storm) (stage.Left, stage.Bought) = (Left(session, chapter, id, kept), kept.Int(bought));
            told.Add(stage);
        }
        return told;
    }

    /// <summary>
    /// A grown captain has passed all chapters before the one in which he stands, and some of that. Storms lie a chapter behind.
    /// </summary>
    [Grows(10)]
    internal static void Pass(Session session, int level)
    {
        const int stagesInALevel = 2;
        var open = session.Tables.Rows<SceneSettingTable>().Where(row => row.type == common && row.LowLevel <= level)
            .OrderBy(row => row.id).ToArray();
        foreach (var (place, row) in open.Index())
        {
            var here = place == open.Length - 1;
            PassChapter(session, row.id, here ? (level - row.LowLevel) * stagesInALevel : int.MaxValue);
            if (!here && Settings(session, row.id + chapters).LowLevel <= level) PassChapter(session, row.id + chapters, int.MaxValue);
        }
    }

    internal static void PassChapter(Session session, int id, int count)
    {
        var (scenes, owned, stages) = (Scenes(session), session.Belongings, session.Tables.GetSceneTable(id)?.ArrItems ?? []);
        if (!scenes.Has($"{id}")) scenes[$"{id}"] = new()
        {
            ["stages"] = JsonValue.Map(), ["chests"] = JsonValue.ListOf(Settings(session, id).Chest.Select(_ => (JsonValue)0)),
        };
        foreach (var stage in stages.Take(count))
        {
            var kept = Progress(scenes[$"{id}"], stage.DungeonID);
            if (kept.Int(passed) == 0)
            {
                owned.Give(session.Tables.GetFirstDropTable(stage.DungeonID)?.FirstDrop.Where(gift => gift.Type == hero) ?? []);
                Tasks.DidOnce(session, TaskIDs.TASK_DUNGEON_TIMES, Settings(session, id).type, 1);
            }
            (kept[passed], kept[stars]) = (1, StageRules.FullStars);
        }
    }

    static int Left(Session session, int scene, int stage, JsonValue kept) =>
        Math.Max((session.Tables.GetSceneTable(scene)?.Items[stage]?.RushMax ?? 0) - kept.Int(used), 0);

    /// <summary>A chapter follows another one that is passed.</summary>
    [Method("open_new_scene", "number number")]
    internal static JsonValue Open(Session session, JsonValue args)
    {
        var (type, id, scenes) = (args.Int(0), args.Int(1), Scenes(session));
        Conditions.Need(session, FunctionID.OfScenes(type));
        if (type == Islands.Type) return Islands.Open(session, id);
        if (scenes.Has($"{id}")) return 0;
        var row = Settings(session, id);
        if (row.type != type || type is not (common or storm) || session.Record.Int("level") < row.LowLevel) return Refusal.NotNow;
        if (row.PreposeSceneID is > 0 and var before && session.Tables.GetSceneTable(before)?.Items.Keys is { Count: > 0 } stages
            && !Passed(session, before, stages.Last())) return Refusal.NotNow;
        scenes[$"{id}"] = new() { ["stages"] = JsonValue.Map(), ["chests"] = JsonValue.ListOf(row.Chest.Select(_ => (JsonValue)0)) };
        return 0;
    }

    /// <summary>The row of a stage that the player may enter now.</summary>
    static stSceneItem Enter(Session session, int type, int id, int stage)
    {
        if (Settings(session, id).type != type || session.Tables.GetSceneTable(id)?.Items is not { } rows
            || rows[stage] is not { } row) throw new Refusal(Refusal.NotThere);
        var scene = Scene(session, id);
        var earlier = rows.Where(other => other.Value.Turn < row.Turn).All(other => Passed(session, id, other.Key));
        // A stage of a storm waits for the same one of its chapter, and allows only so many tries a day.
        var open = row.PreDungeonID == 0 ? session.Record.Int("level") >= row.ActiveOpenLevel
            : Passed(session, id - chapters, row.PreDungeonID);
        if (!earlier || !open) throw new Refusal(Refusal.NotNow);
        if (type == storm && Left(session, id, stage, Progress(scene, stage)) == 0) throw new Refusal(Refusal.NotNow);
        return row;
    }

    /// <summary>New tries in a storm, for glints.</summary>
    [Method("buy_elite_cnt", "number number number")]
    internal static JsonValue BuyTries(Session session, JsonValue args)
    {
        var (id, stage) = (args.Int(1), args.Int(2));
        if (Settings(session, id).type != storm || session.Tables.GetSceneTable(id)?.Items[stage] is null) return Refusal.NotThere;
        var kept = Progress(Scene(session, id), stage);
        // He was asked before five, and has all of them again.
        if (kept.Int(used) == 0) return Refusal.NotNow;
        var owned = Purchases.Pay(session, kept, bought, row => row.RefreshEliteCnt, row => row.RefreshElite);
        kept[used] = 0;
        return [0, new TriesBought { Purchases = kept.Int(bought), Glints = owned.Count(Money.Glints) }];
    }

    [Method("start_scene", "number number number _ crew")]
    internal static JsonValue Start(Session session, JsonValue args)
    {
        if (args.Int(0) == Islands.Type) return Islands.Begin(session, args);
        var (id, stage) = (args.Int(1), args.Int(2));
        var row = Enter(session, args.Int(0), id, stage);
        session.Blow();
        if (session.Record.Int("stamina") < row.Energy) return Refusal.TooPoor;
        // The fight is repeated here, so both sides have to know the same crew.
        var sides = new Encounter(id, stage, People.Muster(session.Role));
        return [0, new StageBegun { Token = Fight.Begin(session, mode, stage, sides), Crew = sides.Crew.Copy() }];
    }

    /// <summary>[type, scene, stage, stars, 1 when won, token, heroes, how it went]. A fight that isn't believed is over, too.</summary>
    [Method("balance_scene", "number number number number number text", Keeps = true)]
    internal static JsonValue End(Session session, JsonValue args)
    {
        if (args.Int(0) == Islands.Type) return Islands.End(session, args);
        var (type, id, stage, won) = (args.Int(0), args.Int(1), args.Int(2), args.Int(4) == 1);
        var fight = Fight.End(session, mode, stage, args.Text(5), atOnce: !won || session.IsMaster);
        var (row, kept) = (Enter(session, type, id, stage), Progress(Scene(session, id), stage));
        var (items, fellows) = (session.Belongings, new List<ProtoFellowInfo>());
        if (won)
        {
            var earned = fight.Again(args[7])?.Stars ?? fight.Stars(args.Int(3));
            if (earned == 0) return Refusal.NotNow;
            Win(session, row, 1);
            Drop(session, type, row, items, ServerTime.Local(fight.Since), first: kept.Int(passed) == 0);
            foreach (var hero in fight.Heroes)
            {
                var news = session.Crew.Learn(hero, row.HeroExp);
                fellows.Add(new() { fellow_id = hero, lv = news.Int(0), exp = news.Int(1) });
            }
            (kept[passed], kept[stars], kept[used]) = (1, Math.Max(kept.Int(stars), earned), kept.Int(used) + (fight.IsOfToday ? 1 : 0));
        }
        var total = Totals(session);
        return [0, new ProtoEndDungeon
        {
            lv = total.Level, exp = total.Exp, golds = total.Gulls, stamina = total.Wind, stamina_time = total.Since,
            // The totals tell of the gulls already.
            items = [.. items.Records.Where(item => (item.item_type, item.item_id) != (currency, gulls))],
            fellows = [.. fellows], cnt = Left(session, id, stage, kept), ship_coin = session.Belongings.Count(Money.Renown),
        }];
    }

    /// <param name="Since">Since when more wind grows.</param>
    internal readonly record struct Total(int Level, int Exp, int Gulls, int Wind, long Since);
    internal static Total Totals(Session session)
    {
        var record = session.Record;
        return new(record.Int("level"), record.Int("exp"), record.Int("golds"), record.Int("stamina"),
            session.Role.Long("wind since", ServerTime.Now));
    }

    /// <summary>What every win costs and brings.</summary>
    static void Win(Session session, stSceneItem row, int times)
    {
        var owned = session.Belongings;
        owned.Pay(Money.Wind, (long)row.Energy * times);
        owned.Give(Money.Gulls, (long)row.Money * times);
        owned.Give(Money.Renown, (long)row.ShipCoin * times);
        session.Learn((long)row.TeamExp * times);
    }

    /// <summary>
    /// The first win brings what is promised for it, each further one what luck allows. Festivals have days with more of that.
    /// </summary>
    static void Drop(Session session, int type, stSceneItem row, Belongings into, DateTime begun, bool first = false, bool sweep = false)
    {
        var tables = session.Tables;
        if (first) Roles.Write(session.Role, session.Design, row.DungeonID);
        if (first && tables.GetFirstDropTable(row.DungeonID) is { } promised) { into.Give(promised.FirstDrop); return; }
        var times = Math.Max(tables.MoreDrops(begun,
            type == storm ? FunctionID.EliteDungeon : FunctionID.CommonDungeon, sweep), 1);
        foreach (var (_, drop) in tables.GetSceneMonsterDropTable(row.DropID)?.Items ?? [])
            if (Luck.Dice.Next(certain) < drop.Rate) into.Give(drop.ItemType, drop.ItemID, drop.ItemNum * times);
    }

    [Method("get_scene_reward", "number number")]
    internal static JsonValue Chest(Session session, JsonValue args)
    {
        var (id, asked) = (args.Int(0), args.Int(1));
        var (row, scene, owned) = (Settings(session, id), Scene(session, id), session.Belongings);
        // Several chests share the stars between them.
        var place = row.Chest.Length == 1 ? 0 : row.StarNum > 0 ? asked * row.Chest.Length / row.StarNum - 1 : -1;
        if (place < 0 || place >= row.Chest.Length) return Refusal.NotThere;
        var needed = place == row.Chest.Length - 1 ? row.StarNum : row.StarNum / row.Chest.Length * (place + 1);
        if (scene["stages"].Pairs.Sum(stage => stage.Value.Int(stars)) < needed) return StageRules.TooFewStars;
        if (scene["chests"].Int(place) != 0) return Refusal.NotNow;
        scene["chests"][place] = 1;
        owned.GiveContents(row.Chest[place]);
        return [0, owned.Changes];
    }
}
