using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The board of the guild. Three tasks a day are the captain's own; five a week are everybody's, and what any of them does counts;
/// those of the Sunken Hall stay until they are done. Rewards are the captain's: he gets each once, wherever he sits. What he has earned
/// and left there follows by letter when the board is wiped.
/// </summary>
static class GuildTasks
{
    internal const int Own = 1, Everybodys = 2, OfTheHall = 3;
    const int ofTheDay = 3, kinds = 5, open = 0, done = 1, claimed = 2, week = 7, letters = 4, boardLetter = 12;

    /// <summary>
    /// The same for a captain all day, whatever becomes of his guild; another choice tomorrow. No two ask for the same deed.
    /// </summary>
    static IEnumerable<AllianceHonorDailyTaskTable> OfToday(Session session)
    {
        var day = Gifts.Day(session);
        if (!day.Has("choice"))
            day["choice"] = JsonValue.ListOf(OfDay(session, session.Guild, ServerTime.Today).Select(row => (JsonValue)row.id));
        return Chosen(session, day);
    }
    static IEnumerable<AllianceHonorDailyTaskTable> Chosen(Session session, JsonValue day) =>
        day["choice"].Select(id => session.Tables.GetAllianceHonorDailyTaskTable(id.Int())).OfType<AllianceHonorDailyTaskTable>();
    static IEnumerable<AllianceHonorDailyTaskTable> OfDay(Session session, Guild guild, int day)
    {
        var fit = guild.Tables.Rows<AllianceHonorDailyTaskTable>()
            .Where(row => row.HonorBuildLimit <= guild.LevelOf(Guild.Fame) && row.VipLimit <= session.Record.Int("vip_level")).ToArray();
        var first = (int)((session.Player + day * ofTheDay) % Math.Max(fit.Length, 1));
        return Enumerable.Range(0, fit.Length).Select(place => fit[(first + place) % fit.Length])
            .DistinctBy(row => Tasks.Name(row.TaskType, row.TaskAim[0])).Take(ofTheDay);
    }

    static IEnumerable<AllianceHonorPublicTaskTable> OfTheWeek(Guild guild) => OfWeek(guild, ServerTime.Week);
    /// <summary>One of each weight.</summary>
    static IEnumerable<AllianceHonorPublicTaskTable> OfWeek(Guild guild, int week) =>
        guild.Tables.Rows<AllianceHonorPublicTaskTable>().GroupBy(row => (row.id - 1) % kinds)
            .Select(same => same.ElementAt(week % same.Count()));

    /// <summary>What the guild has done together since Monday: { "week", "done": counts }.</summary>
    static JsonValue Together(Guild guild)
    {
        if (guild.Kept["together"].Int("week", 0) is var before && before != ServerTime.Week)
        {
            if (before != 0) SendOn(guild, before, guild.Kept["together"]["done"]);
            guild.Kept["together"] = new() { ["week"] = ServerTime.Week, ["done"] = JsonValue.Map() };
        }
        return guild.Kept["together"]["done"];
    }

    /// <param name="aim">What is meant, and how often.</param>
    static int Reached(JsonValue counts, int type, int[] aim) => Math.Min(counts.Int(Tasks.Name(type, aim[0]), 0), aim[1]);
    static bool IsDone(JsonValue counts, int type, int[] aim) => Reached(counts, type, aim) == aim[1];

    static void SendOn(Guild guild, int week, JsonValue counts)
    {
        foreach (var player in guild.Captains) SendOn(guild, player, Left(guild, player, week, counts));
    }
    static void SendOn(Guild guild, long player, IEnumerable<ItemData> left) =>
        Mail.SendOn(guild.Role(player), guild.Server.Design, left, letters, boardLetter);

    /// <summary>For whoever has seen the board in that week. He gets nothing of it twice, wherever he sits later.</summary>
    static ItemData[] Left(Guild guild, long player, int week, JsonValue counts)
    {
        var claims = Guilds.Life(guild.Role(player))["claims"];
        if (claims.Int("week", 0) != week) return [];
        var done = OfWeek(guild, week).Where(row => IsDone(counts, row.TaskType, row.TaskAim)).ToArray();
        var (tasks, score) = (done.Where(row => !claims["tasks"].Holds(row.id)).ToArray(), done.Sum(row => row.Score));
        var chests = guild.Tables.Rows<AllianceHonorPublicTaskScoreBoxTable>()
            .Where(chest => chest.Score <= score && !claims["chests"].Holds(chest.id)).ToArray();
        foreach (var task in tasks) claims["tasks"].Add(task.id);
        foreach (var chest in chests) claims["chests"].Add(chest.id);
        return [.. tasks.SelectMany(row => row.Rewards), .. chests.SelectMany(chest => chest.Rewards)];
    }

    /// <summary>For whoever gives up his chair, or is sent away, the week is over, and no hall will be won any more.</summary>
    internal static void Leave(Guild guild, long player)
    {
        var claims = HallClaims(guild.Role(player));
        var halls = guild.Tables.Rows<AllianceHonorSceneTaskTable>().SelectMany(row => row.data)
            .Where(task => Best(guild, task.Value.TaskAim[0]) >= task.Value.TaskAim[1] && !claims.Holds(task.Key)).ToArray();
        foreach (var (id, _) in halls) claims.Add(id);
        SendOn(guild, player, [.. Left(guild, player, ServerTime.Week, Together(guild)), .. halls.SelectMany(task => task.Value.Rewards)]);
    }

    /// <summary>What the captain had earned with his own tasks on an earlier day, and not taken. Honour needs no letter.</summary>
    internal static ItemData[] Left(Session session, int day, JsonValue counts)
    {
        var life = Guilds.Life(session.Role);
        if (life["today"].Int("day", 0) != day) return [];
        // Once the choice was only worked out.
        var chosen = life["today"].Has("choice") ? Chosen(session, life["today"])
            : Guilds.Of(session) is { } guild ? OfDay(session, guild, day) : [];
        var tasks = chosen
            .Where(row => IsDone(counts, row.TaskType, row.TaskAim) && !life["today"]["tasks"].Holds(row.id)).ToArray();
        life["honour"] = life.Int("honour") + tasks.Sum(row => row.Honor);
        return [.. tasks.SelectMany(row => row.Rewards)];
    }
    static JsonValue Claims(Session session)
    {
        var life = Guilds.Life(session.Role);
        if (life["claims"].Int("week", 0) != ServerTime.Week)
            life["claims"] = new() { ["week"] = ServerTime.Week, ["tasks"] = JsonValue.List(), ["chests"] = JsonValue.List() };
        return life["claims"];
    }
    static int Score(Guild guild) =>
        OfTheWeek(guild).Where(row => IsDone(Together(guild), row.TaskType, row.TaskAim)).Sum(row => row.Score);

    /// <summary>Somebody has done something that may be a task of his guild.</summary>
    internal static void Count(Session session, int type, int condition, int times)
    {
        if (Guilds.Of(session) is not { } guild) return;
        var (together, name) = (Together(guild), Tasks.Name(type, condition));
        var before = together.Int(name, 0);
        together[name] = before + times;
        foreach (var row in OfTheWeek(guild))
            if (Tasks.Name(row.TaskType, row.TaskAim[0]) == name && before < row.TaskAim[1] && before + times >= row.TaskAim[1])
                Announce(guild, Everybodys);
        foreach (var row in OfToday(session))
            if (Tasks.Name(row.TaskType, row.TaskAim[0]) == name && Tasks.Today(session).Int(name, 0) is var now
                && now >= row.TaskAim[1] && now - times < row.TaskAim[1])
                session.Push("sync_alliance_honor_task_status_changed", [Own, 0]);
    }
    /// <summary>
    /// The work of so many others in the days since somebody looked: what belongs to the week of that day is done before it is paid. A
    /// full table of them does all its tasks in seven days, and each of them brings a gift a day.
    /// </summary>
    internal static void Share(Guild guild, int others, int days)
    {
        const int fullTable = 25;
        if (days <= 0) return;
        var today = ServerTime.Weekday;
        if (days > today && guild.Kept["together"] is { IsNone: false } last)
            Work(last, week - (days - today) % week, week);
        _ = Together(guild);
        Work(guild.Kept["together"], Math.Max(today - days, 0), today);

        void Work(JsonValue together, int from, int to)
        {
            foreach (var row in OfWeek(guild, together.Int("week")))
            {
                int Until(int weekday) => row.TaskType == TaskIDs.TASK_GUILD_CONTRIBUTION_TIMES ? others * weekday
                    : row.TaskAim[1] * others * weekday / (fullTable * week);
                var name = Tasks.Name(row.TaskType, row.TaskAim[0]);
                together["done"][name] = together["done"].Int(name, 0) + Until(to) - Until(from);
            }
        }
    }
    internal static void Announce(Guild guild, int kind)
    {
        foreach (var player in guild.Players) guild.Server.Tell(player, "sync_alliance_honor_task_status_changed", [kind, 0]);
    }

    [Method("alliance_honor_daily_task_list")]
    internal static JsonValue Daily(Session session, JsonValue _) => [0, Writing.List(OfToday(session).Select(row =>
    {
        var today = Tasks.Today(session);
        var state = Gifts.Day(session)["tasks"].Holds(row.id) ? claimed : IsDone(today, row.TaskType, row.TaskAim) ? done : open;
        return new GuildTaskLine { Task = row.id, State = state, Reached = Reached(today, row.TaskType, row.TaskAim) };
    }))];

    [Method("alliance_honor_daily_task_receive_rewards", "number")]
    internal static JsonValue ClaimDaily(Session session, JsonValue args)
    {
        var (id, day, life, owned) = (args.Int(0), Gifts.Day(session), Guilds.Life(session.Role), session.Belongings);
        var row = OfToday(session).FirstOrDefault(row => row.id == id) ?? throw new Refusal(Refusal.NotThere);
        if (day["tasks"].Holds(id) || !IsDone(Tasks.Today(session), row.TaskType, row.TaskAim)) return Refusal.NotNow;
        if (!day.Has("tasks")) day["tasks"] = JsonValue.List();
        day["tasks"].Add(id);
        owned.Give(row.Rewards);
        life["honour"] = life.Int("honour") + row.Honor;
        return [0, new ProtoHonorDailyTaskRewardItem { items = owned.Records, honor = life.Int("honour") }];
    }

    [Method("alliance_honor_public_task_list")]
    internal static JsonValue Public(Session session, JsonValue _)
    {
        var (guild, claims) = (session.Guild, Claims(session));
        var together = Together(guild);
        return [0, new GuildWeek
        {
            Score = Score(guild), Claimed = [.. claims["tasks"].Select(task => task.Int())],
            Chests = [.. claims["chests"].Select(chest => chest.Int())],
            Tasks = [.. OfTheWeek(guild).Select(row => new GuildTaskLine
            {
                Task = row.id, State = IsDone(together, row.TaskType, row.TaskAim) ? done : open,
                Reached = Reached(together, row.TaskType, row.TaskAim),
            })],
        }];
    }

    [Method("alliance_honor_public_task_receive_rewards", "number")]
    internal static JsonValue ClaimPublic(Session session, JsonValue args)
    {
        var (guild, id) = (session.Guild, args.Int(0));
        var row = OfTheWeek(guild).FirstOrDefault(row => row.id == id) ?? throw new Refusal(Refusal.NotThere);
        return Once(session, Claims(session)["tasks"], id, IsDone(Together(guild), row.TaskType, row.TaskAim), row.Rewards);
    }

    [Method("alliance_honor_public_task_receive_score_box_rewards", "number")]
    internal static JsonValue Chest(Session session, JsonValue args)
    {
        var guild = session.Guild;
        var row = session.Tables.GetAllianceHonorPublicTaskScoreBoxTable(args.Int(0)) ?? throw new Refusal(Refusal.NotThere);
        return Once(session, Claims(session)["chests"], row.id, Score(guild) >= row.Score, row.Rewards);
    }

    static JsonValue Once(Session session, JsonValue list, int id, bool earned, ItemData[] rewards)
    {
        if (!earned || list.Holds(id)) return Refusal.NotNow;
        var owned = session.Belongings;
        list.Add(id);
        owned.Give(rewards);
        return [0, owned.Changes];
    }

    /// <summary>How many rooms in a row the guild has ever won in a hall.</summary>
    static int Best(Guild guild, int hall) => guild.Kept["best"].Int($"{hall}", 0);
    static JsonValue HallClaims(JsonValue role)
    {
        var life = Guilds.Life(role);
        if (!life.Has("hall tasks")) life["hall tasks"] = JsonValue.List();
        return life["hall tasks"];
    }

    /// <summary>A <see cref="HallTask"/> for each task of each kind.</summary>
    [Method("alliance_honor_scene_task_list")]
    internal static JsonValue Halls(Session session, JsonValue _)
    {
        var (guild, all, claims) = (session.Guild, JsonValue.Map(), HallClaims(session.Role));
        foreach (var row in guild.Tables.Rows<AllianceHonorSceneTaskTable>())
        {
            all[$"{row.id}"] = JsonValue.Map();
            foreach (var (id, task) in row.data)
            {
                var reached = Best(guild, task.TaskAim[0]);
                all[$"{row.id}"][$"{id}"] = new HallTask
                {
                    Reached = reached, IsDone = reached >= task.TaskAim[1], IsClaimed = claims.Holds(id),
                };
            }
        }
        return [0, all];
    }

    /// <summary>[kind, task]</summary>
    [Method("alliance_honor_scene_task_receive_rewards", "number number")]
    internal static JsonValue ClaimHall(Session session, JsonValue args)
    {
        var guild = session.Guild;
        var task = guild.Tables.GetAllianceHonorSceneTaskTable(args.Int(0))?.data[args.Int(1)] ?? throw new Refusal(Refusal.NotThere);
        return Once(session, HallClaims(session.Role), args.Int(1), Best(guild, task.TaskAim[0]) >= task.TaskAim[1], task.Rewards);
    }
}
