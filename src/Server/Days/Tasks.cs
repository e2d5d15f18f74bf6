using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

partial class Session
{
    /// <summary>The player has everything that the game begins with.</summary>
    internal bool AtPlay { get; set; }
}

/// <summary>
/// Tasks of the day and of the story. What the player does is counted for ever and for today; how far a task is done follows from that,
/// or from what the player has. So a task that comes later finds its count already there.
/// </summary>
static class Tasks
{
    const int series = 1, ofTheDay = 2, open = 0, done = 1, claimed = 2;
    const int points = 50, win = 1;
    const int gullRock = SceneTypes.SCENE_TYPE_RESOURCE_GOLD, storyCove = SceneTypes.SCENE_TYPE_RESOURCE_EXP,
        farIslands = SceneTypes.SCENE_TYPE_THE_WORLD_OF_ADVENTURE;

    static readonly Func<JsonValue, (int Type, int Condition, int Times)> aChest = _ => (TaskIDs.TYPE_DAILY_QUEST_50, 0, 1),
        aPurchase = _ => (TaskIDs.TASK_SHOP_TIMES, 0, 1);
    /// <summary>What calls count as: the type of task, what exactly is meant, and how often.</summary>
    static readonly Dictionary<string, Func<JsonValue, (int Type, int Condition, int Times)>> deeds = new()
    {
        ["balance_scene"] = args => (args.Int(0) == farIslands ? TaskIDs.TASK_WORLD_OF_ADVENTURE_TIMES : TaskIDs.TASK_DUNGEON_TIMES,
            args.Int(0) == farIslands ? 0 : args.Int(0), args.Int(4) == win ? 1 : 0),
        ["sweep"] = args => (TaskIDs.TASK_DUNGEON_SWEEP_TIMES, args.Int(0), args.Int(3)),
        ["grow_fellow"] = _ => (TaskIDs.TASK_FELLOW_GREW_TIMES, 0, 1),
        ["up_fellow_star"] = _ => (TaskIDs.TASK_FELLOW_GREW_TIMES, 0, 1),
        // Tales that were told in a row are sent together.
        ["up_fellow_exp_more"] = args => (TaskIDs.TASK_FELLOW_GREW_TIMES, 0, args.Elements(1).Sum(tale => tale.Int(1))),
        ["auto_fellow_level"] = args => (TaskIDs.TASK_FELLOW_GREW_TIMES, 0, args.Elements(3).Sum(tale => tale.Int(1))),
        ["item_use"] = args => (TaskIDs.TASK_FELLOW_GREW_TIMES, 0, args.Int(3) == 0 ? 0 : args.Int(2)),
        ["up_fellow_skill"] = args => (TaskIDs.TASK_SKILL_LV_UP_TIMES, 0, args.Elements(1).Sum(levels => levels.Int())),
        ["get_lottery_info"] = args => (TaskIDs.TASK_LOTTERY_TIMES, 0, args.Int(1)),
        ["loft_end"] = _ => (TaskIDs.TASK_ARENA_TIMES, 0, 1),
        ["gs_buy_7days_item"] = aPurchase,
        ["gs_buy_equip_7days_item"] = aPurchase,
        ["buy_task_7days_item"] = aPurchase,
        ["alliance_alms"] = _ => (TaskIDs.TASK_GUILD_CONTRIBUTION_TIMES, 0, 1),
        ["treasure_up_star"] = _ => (TaskIDs.TASK_GEM_LEVEL_UP_TIMES, 0, 1),
        ["treasure_belessing"] = args => (TaskIDs.TASK_GEM_BLESS_TIMES, 0, args.Int(1)),
        ["shipping_trade_go"] = _ => (TaskIDs.TASK_TRADE_TIMES, 0, 1),
        ["gold_scene_fight_over"] = _ => (TaskIDs.TASK_RESOURCES_DUNGEON_TIMES, gullRock, 1),
        ["gold_scene_quickly_fight"] = _ => (TaskIDs.TASK_RESOURCES_DUNGEON_TIMES, gullRock, 1),
        ["experience_scene_fight_over"] = _ => (TaskIDs.TASK_RESOURCES_DUNGEON_TIMES, storyCove, 1),
        ["experience_scene_quickly_fight"] = _ => (TaskIDs.TASK_RESOURCES_DUNGEON_TIMES, storyCove, 1),
        ["gs_dice"] = args => (TaskIDs.TASK_TREASURE_SHIP_TIMES, 0, args.Int(0)),
        ["gs_dice_with_boss"] = args => (TaskIDs.TASK_TREASURE_SHIP_TIMES, 0, args.Int(0)),
        ["fellow_training_start"] = _ => (TaskIDs.TYPE_TRAINING_TIMES, 0, 1),
        ["fellow_training_speed_up"] = _ => (TaskIDs.TYPE_ACCELERATED_TRAINING, 0, 1),
        ["get_scene_reward"] = aChest,
        ["reward_task_score"] = aChest,
        ["activity_receive"] = aChest,
        ["adventure_scene_reward"] = aChest,
        ["adventure_scene_dungeon_reward"] = aChest,
        ["loft_chest"] = aChest,
        ["global_ranksvc_open_box"] = aChest,
        ["alliance_received_chest"] = aChest,
        ["alliance_honor_public_task_receive_score_box_rewards"] = aChest,
    };

    /// <summary>
    /// { "ever": counts, "past": [story task …], "day", "today": counts, "points", "chests":
    /// [points …], "claimed": [task of the day …], "told": [finished task …] }
    /// </summary>
    static JsonValue Board(Session session)
    {
        var role = session.Role;
        if (!role.Has("tasks"))
            role["tasks"] = new() { ["ever"] = JsonValue.Map(), ["past"] = JsonValue.List(), ["told"] = JsonValue.List() };
        var board = role["tasks"];
        if (board.Int("day", 0) == ServerTime.Today) return board;
        if (board.Has("today") && Conditions.Open(session, FunctionID.Task)) SendOn(session, board);
        board["told"] = JsonValue.ListOf(board["told"].Where(id => session.Tables.GetTaskInfoTable(id.Int()) is { QuestType: series }));
        (board["day"], board["today"], board["points"], board["chests"], board["claimed"]) =
            (ServerTime.Today, JsonValue.Map(), 0, JsonValue.List(), JsonValue.List());
        return board;
    }

    /// <summary>On a new day, before anybody asks whether letters wait.</summary>
    internal static void Wipe(Session session) => Board(session);
    internal static bool IsFromToday(Session session) => session.Role["tasks"].Int("day", 0) == ServerTime.Today;

    /// <summary>What was earned yesterday and not taken follows by letter, chests included.</summary>
    static void SendOn(Session session, JsonValue board)
    {
        const int town = 1, wiped = 4;
        var earned = session.Tables.Rows<TaskInfoTable>().Where(
            row => row.QuestType == ofTheDay && row.TaskType != TaskIDs.TASK_RECEIVE_STAMINA && row.Level <= session.Record.Int("level")
            && !board["claimed"].Holds(row.id) && Progress(session, board, row) >= Target(row)).ToArray();
        var total = board.Int("points") + earned.Sum(row => row.TaskScore);
        var chests = session.Tables.Rows<TaskScoreTable>().Where(chest => chest.id <= total && !board["chests"].Holds(chest.id))
            .SelectMany(chest => Belongings.Contents(session.Tables, chest.AddChestItem[1]));
        Mail.SendOn(session.Role, session.Design, [.. earned.SelectMany(row => row.TaskReward),
            .. GuildTasks.Left(session, board.Int("day"), board["today"]), .. chests], town, wiped);
    }

    /// <summary>All that the player sees now. Of each series that is the first one which he has not claimed.</summary>
    static IEnumerable<TaskInfoTable> Shown(Session session, JsonValue board) => session.Tables.Rows<TaskInfoTable>().Where(row =>
        row.Level <= session.Record.Int("level") && row.VipLevel <= session.Record.Int("vip_level")
        && (row.QuestType == ofTheDay
            || row.QuestType == series && !board["past"].Holds(row.id) && (row.TaskSeq == 1 || board["past"].Holds(row.id - 1))));

    internal static string Name(int type, int condition) => $"{type}/{condition}";
    /// <summary>What the player has done today, and how often.</summary>
    internal static JsonValue Today(Session session) => Board(session)["today"];

    static int Progress(Session session, JsonValue board, TaskInfoTable row)
    {
        const int day = 86400, scene = 100;
        var (role, about) = (session.Role, row.TaskValue[0]);
        return row.TaskType switch
        {
            TaskIDs.TASK_LEAGUE_LV_UP => session.Record.Int("level"),
            TaskIDs.TASK_SUMMON_FELLOW => role["heroes"].Count,
            TaskIDs.TASK_RECEIVE_STAMINA =>
                ServerTime.Date.Hour is var hour && hour >= about && hour < (about switch { 5 => 12, 12 => 18, _ => 24 }) ? 1 : 0,
            TaskIDs.TASK_CREATE_DAYS => (int)((ServerTime.Now - session.Record.Long("register_time")) / day) + 1,
            TaskIDs.TASK_DUNGEON_SPECIFIED_TIMES => role["scenes"][$"{about / scene}"]["stages"][$"{about}"] is { Count: > 0 } stage
                ? Math.Min(stage.Int(0), 1) : 0,
            var type when row.QuestType > ofTheDay =>
                Times(board["ever"], type, about) - Times(Weeks.Before(session, row.QuestType), type, about),
            _ => Times(board[row.QuestType == ofTheDay ? "today" : "ever"], row.TaskType, about),
        };
    }

    /// <summary>A stage is a stage, also in a storm or on the Far Islands.</summary>
    static int Times(JsonValue counts, int type, int about)
    {
        const int fair = SceneTypes.SCENE_TYPE_COMMON, storm = SceneTypes.SCENE_TYPE_ELITE;
        int Count(int type, int about) => counts.Int(Name(type, about), 0);
        return Count(type, about) + (type, about) switch
        {
            (TaskIDs.TASK_DUNGEON_TIMES, fair) => Count(type, storm) + Count(TaskIDs.TASK_WORLD_OF_ADVENTURE_TIMES, 0),
            (TaskIDs.TASK_DUNGEON_SWEEP_TIMES, fair) => Count(type, storm),
            _ => 0,
        };
    }

    /// <summary>All that was ever counted, by type and condition.</summary>
    internal static JsonValue Counted(Session session) => Board(session)["ever"];
    internal static int Reached(Session session, TaskInfoTable row) => Math.Min(Progress(session, Board(session), row), Target(row));
    internal static bool Reaches(Session session, TaskInfoTable row) => Reached(session, row) >= Target(row);

    static int Target(TaskInfoTable row) => row.TaskValue[1];
    static int Status(Session session, JsonValue board, TaskInfoTable row) =>
        board["claimed"].Holds(row.id) ? claimed : Progress(session, board, row) >= Target(row) ? done : open;

    /// <summary>For what can't be read from a call alone.</summary>
    internal static void Did(Session session, int type, int condition = 0, int times = 1)
    {
        var board = Board(session);
        Weeks.Begin(session);
        foreach (var counts in new[] { board["ever"], board["today"] })
            counts[Name(type, condition)] = counts.Int(Name(type, condition), 0) + times;
        GuildTasks.Count(session, type, condition, times);
    }

    /// <summary>What a grown captain must have done before today.</summary>
    internal static void DidOnce(Session session, int type, int condition, int times)
    {
        var ever = Board(session)["ever"];
        ever[Name(type, condition)] = ever.Int(Name(type, condition), 0) + times;
    }

    /// <summary>Counts what a call has done, and tells which tasks it has finished.</summary>
    internal static JsonValue Count(Session session, string method, JsonValue args, JsonValue answer)
    {
        if (session.Player == 0 || Refusal.CodeOf(answer) != 0) return answer;
        var board = Board(session);
        Weeks.Begin(session);
        if (deeds.TryGetValue(method, out var deed) && deed(args) is { Times: > 0 } did) Did(session, did.Type, did.Condition, did.Times);
        // Before that nobody listens.
        session.AtPlay |= method == "request_sync_data";
        if (session.AtPlay) Tell(session);
        return answer;
    }

    /// <summary>Some tasks are done by the clock alone. A new day's board is begun by the first call.</summary>
    internal static void Pass(Session session)
    {
        if (!IsFromToday(session)) return;
        Tell(session);
        // Of those, a breeze that nobody has taken is gone with its hour.
        var board = Board(session);
        var gone = JsonValue.ListOf(Shown(session, board)
            .Where(row => board["told"].Holds(row.id) && Status(session, board, row) == open).Select(row => (JsonValue)row.id));
        if (gone.Count == 0) return;
        board["told"] = JsonValue.ListOf(board["told"].Where(id => !gone.Holds(id.Int())));
        session.Push("sync_daily_quest_changed", [gone, JsonValue.List(), JsonValue.List()]);
    }

    static void Tell(Session session)
    {
        var board = Board(session);
        foreach (var row in Shown(session, board)
            .Where(row => Status(session, board, row) == done && !board["told"].Holds(row.id)).ToArray())
        {
            board["told"].Add(row.id);
            // One at a time, for only the first of each is named.
            session.Push("sync_daily_quest_changed", [JsonValue.List(), [row.id], JsonValue.List()]);
        }
        Weeks.Tell(session);
    }

    /// <summary>Of the story's tasks a grown captain has claimed whatever he has done.</summary>
    [Grows]
    internal static void Grow(Session session, int level)
    {
        var board = Board(session);
        while (Shown(session, board).FirstOrDefault(row => row.QuestType == series && Status(session, board, row) == done) is { } row)
            board["past"].Add(row.id);
    }

    static TaskLine Line(Session session, JsonValue board, TaskInfoTable row) => new()
    {
        Task = row.id, Reached = Math.Min(Progress(session, board, row), Target(row)), State = Status(session, board, row),
        Type = row.TaskType,
    };

    [Method("daily_quest_status")]
    internal static JsonValue List(Session session, JsonValue _)
    {
        var board = Board(session);
        TaskLine[] Told(int type) =>
            [.. Shown(session, board).Where(row => row.QuestType == type).Select(row => Line(session, board, row))];
        return [0, new TaskBoard { OfTheDay = Told(ofTheDay), Story = Told(series), Week = Weeks.OnTheBoard(session) }];
    }

    [Method("daily_quest_finish", "number _ _ number")]
    internal static JsonValue Claim(Session session, JsonValue args)
    {
        // The first week runs before there is a chalkboard.
        if (args.Int(0) > ofTheDay) return [0, new ProtoDailyQuestFinish { items = Weeks.Claim(session, args.Int(3)) }];
        Conditions.Need(session, FunctionID.Task);
        var board = Board(session);
        var row = Shown(session, board).FirstOrDefault(row => row.id == args.Int(3)) ?? throw new Refusal(Refusal.NotThere);
        if (Status(session, board, row) != done) return Refusal.NotNow;
        var (won, level, next) = Give(session, board, [row]);
        return [0, new ProtoDailyQuestFinish { items = won, level = level, extraInfo = next.FirstOrDefault() ?? new() }];
    }

    [Method("daily_quest_onekey_receive", "number", Function = FunctionID.Task)]
    internal static JsonValue ClaimAll(Session session, JsonValue args)
    {
        var board = Board(session);
        var rows = Shown(session, board).Where(row => row.QuestType == args.Int(0) && Status(session, board, row) == done).ToArray();
        if (rows.Length == 0) return Refusal.NotNow;
        var (won, level, next) = Give(session, board, rows, onwards: true);
        return [0, new ProtoDailyQuestOnekeyReceive { items = won, level = level, extraInfos = [.. next] }];
    }

    /// <summary>What was won, a new level or 0, the tasks that follow.</summary>
    /// <param name="onwards">Also takes what follows and has long been done.</param>
    static (ProtoItemInfo[] Won, int Level, List<ProtoTaskReceiveExtraInfo> Next) Give(Session session, JsonValue board,
        TaskInfoTable[] rows, bool onwards = false)
    {
        var (owned, level, next) = (session.Belongings, session.Record.Int("level"), new List<ProtoTaskReceiveExtraInfo>());
        var waiting = new Queue<TaskInfoTable>(rows);
        while (waiting.TryDequeue(out var row))
        {
            owned.Give(row.TaskReward);
            board["points"] = board.Int("points") + row.TaskScore;
            board[row.QuestType == series ? "past" : "claimed"].Add(row.id);
            if (row.QuestType != series || Shown(session, board).FirstOrDefault(other => other.id == row.id + 1) is not { } follower)
                continue;
            if (onwards && Status(session, board, follower) == done) waiting.Enqueue(follower);
            else if (Line(session, board, follower) is var line)
                next.Add(new() { idx = line.Task, process = line.Reached, status = line.State, task_type = line.Type });
        }
        var (won, now) = (owned.Records, session.Record.Int("level"));
        if (rows.Any(row => row.TaskScore > 0)) won = [.. won, new(points, consumable, board.Int("points"))];
        return (won, now > level ? now : 0, next);
    }

    [Method("daily_quest_is_finish", "_ _ _ number")]
    internal static JsonValue IsDone(Session session, JsonValue args) =>
        session.Tables.GetTaskInfoTable(args.Int(3)) is { } row
            ? [0, [Progress(session, Board(session), row) >= Target(row) ? 1 : 0]] : Refusal.NotThere;

    [Method("task_score_status")]
    internal static JsonValue Points(Session session, JsonValue _) =>
        [0, new DayPoints { Points = Board(session).Int("points"), Chests = [.. Board(session)["chests"].Select(chest => chest.Int())] }];

    [Method("reward_task_score", "number", Function = FunctionID.Task)]
    internal static JsonValue Chest(Session session, JsonValue args)
    {
        var (board, needed, owned) = (Board(session), args.Int(0), session.Belongings);
        if (session.Tables.GetTaskScoreTable(needed) is not { AddChestItem: [_, var chest, ..] }) return Refusal.NotThere;
        if (board.Int("points") < needed || board["chests"].Holds(needed)) return Refusal.NotNow;
        board["chests"].Add(needed);
        owned.GiveContents(chest);
        return [0, owned.Changes];
    }
}
