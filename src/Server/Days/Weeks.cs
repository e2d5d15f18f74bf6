using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The four weeks that a captain has after he came: each day a gift, three tasks and two
/// offers at half price. What a day has brought stays there until its week is over, and then follows by letter.
/// </summary>
static class Weeks
{
    const int first = WeekRules.First, party = WeekRules.Party, days = WeekRules.Days, claimed = 2;

    /// <summary>The day of a week, from 1 on; out of 1 to 7 it isn't running.</summary>
    static int Day(Session session, int week) => session.DaysAboard - WeekRules.Begins(session.Tables, week) + 1;
    static bool IsOn(Session session, int week) => Day(session, week) is >= 1 and var day && day <= WeekRules.Length(session.Tables, week);
    static IEnumerable<int> Running(Session session) =>
        new[] { first, party, WeekRules.Third, WeekRules.Fourth }.Where(week => IsOn(session, week));

    /// <summary>
    /// { "gifts": days as bits, "bought": [offers of a day as bits …], "claimed": [task …],
    /// "told": [task …], "before": what had been counted when the week began, "seen": on which day he was last there }
    /// </summary>
    static JsonValue Kept(Session session, int week)
    {
        var role = session.Role;
        if (!role.Has("weeks")) role["weeks"] = JsonValue.Map();
        var weeks = role["weeks"];
        if (!weeks.Has($"{week}"))
            weeks[$"{week}"] = new()
            {
                ["gifts"] = 0, ["bought"] = JsonValue.ListOf(Enumerable.Repeat(0, days).Select(none => (JsonValue)none)),
                ["claimed"] = JsonValue.List(), ["told"] = JsonValue.List(),
                ["before"] = week == first ? JsonValue.Map() : Tasks.Counted(session).Copy(),
            };
        return weeks[$"{week}"];
    }

    /// <summary>Called before anything is counted: tasks of a week don't know what was done before it.</summary>
    internal static void Begin(Session session)
    {
        // The door to their gifts opens after some levels.
        var open = Conditions.Open(session, FunctionID.FirstGifts);
        foreach (var week in Running(session))
            if (Kept(session, week) is var kept && open) kept["seen"] = Math.Max(kept.Int("seen", 0), Day(session, week));
    }
    internal static JsonValue Before(Session session, int week) => Kept(session, week)["before"];

    static QuestSevenDaysItem Today(Session session, int week, int day) =>
        IsOn(session, week) && day >= 1 && day <= Day(session, week) && session.Tables.GetQuest7DaysItem(week, day) is { } row ? row
            : throw new Refusal(Refusal.NotNow);

    static IEnumerable<TaskInfoTable> Asked(Session session, int week) =>
        session.Tables.Rows<TaskInfoTable>().Where(row => row.QuestType == week);

    static int Status(Session session, TaskInfoTable row) => Kept(session, row.QuestType)["claimed"].Holds(row.id) ? claimed
        : Tasks.Reaches(session, row) ? 1 : 0;

    static JsonValue Rows(Session session, int week) => JsonValue.ListOf(Asked(session, week).Select(row => Row(session, row)));
    static JsonValue Row(Session session, TaskInfoTable row)
    {
        var status = Status(session, row);
        return new ProtoTaskInfo
        {
            task_type = row.TaskType, task_id = row.id, complete_flag = status > 0 ? 1 : 0, task_status = status,
            task_condition = Tasks.Reached(session, row),
        };
    }

    /// <summary>Whoever was there and took nothing gets it when the week is over.</summary>
    internal static void Pay(Session session)
    {
        foreach (var (name, kept) in session.Role["weeks"].Pairs.ToArray())
        {
            if (int.Parse(name) is var week && IsOn(session, week) || !kept.Has("seen")) continue;
            var left = new List<ItemData>();
            for (var day = 1; day <= kept.Int("seen"); day++)
            {
                if (session.Tables.GetQuest7DaysItem(week, day) is not { } row) continue;
                if ((kept.Int("gifts") >> day & 1) == 0) left.AddRange(row.DialyRewards);
                kept["gifts"] = kept.Int("gifts") | 1 << day;
                foreach (var task in Asked(session, week).Where(task => row.QuestIds.Contains(task.id)))
                {
                    if (Status(session, task) != 1) continue;
                    left.AddRange(task.TaskReward);
                    kept["claimed"].Add(task.id);
                }
            }
            kept.Remove("seen");
            Mail.SendOn(session.Role, session.Design, left);
        }
    }

    /// <summary>The tasks of the first week stand on the board of all tasks.</summary>
    internal static TaskLine[] OnTheBoard(Session session) => !IsOn(session, first) ? [] : [.. Asked(session, first).Select(
        row => new TaskLine { Task = row.id, Reached = Tasks.Reached(session, row), State = Status(session, row), Type = row.TaskType })];

    /// <summary>Tells which tasks a call has finished.</summary>
    internal static void Tell(Session session)
    {
        foreach (var week in Running(session))
            foreach (var row in Asked(session, week)
                .Where(row => !Kept(session, week)["told"].Holds(row.id) && Status(session, row) == 1).ToArray())
            {
                Kept(session, week)["told"].Add(row.id);
                if (week == first) session.Push("sync_daily_quest_changed", [JsonValue.List(), JsonValue.List(), [row.id]]);
                else session.Push(week == party ? "sync_equip_quest_changed" : "sync_7day_quest_changed", [Row(session, row)]);
            }
    }

    /// <summary>What the login tells of all weeks: when the captain came, and gifts and offers of the first.</summary>
    internal static JsonValue Greeting(Session session) =>
        [session.Record["register_time"], Kept(session, first)["gifts"], Kept(session, first)["bought"].Copy()];

    static JsonValue State(Session session, int week)
    {
        var state = new WeekState { Now = ServerTime.Now };
        if (!IsOn(session, week)) return [0, state];
        var kept = Kept(session, week);
        (state.Gifts, state.Bought, state.Tasks) =
            (kept.Int("gifts"), [.. kept["bought"].Select(offers => offers.Int())], Rows(session, week));
        return [0, state];
    }

    [Method("quest_task_7day_list", "number")]
    internal static JsonValue List(Session session, JsonValue args) => State(session, args.Int(0));
    [Method("equip_quest_task_list")] internal static JsonValue PartyList(Session session, JsonValue _) => State(session, party);

    [Method("gs_get_7days_reward", "number")]
    internal static JsonValue FirstGift(Session session, JsonValue args) => Gift(session, first, args.Int(0));
    [Method("gs_get_equip_7days_reward", "number")]
    internal static JsonValue PartyGift(Session session, JsonValue args) => Gift(session, party, args.Int(0));
    [Method("quest_7days_reward", "number number")]
    internal static JsonValue LaterGift(Session session, JsonValue args) => Gift(session, args.Int(0), args.Int(1));

    static JsonValue Gift(Session session, int week, int day)
    {
        var (row, kept, owned) = (Today(session, week, day), Kept(session, week), session.Belongings);
        if ((kept.Int("gifts") >> day & 1) != 0) return Refusal.NotNow;
        kept["gifts"] = kept.Int("gifts") | 1 << day;
        owned.Give(row.DialyRewards);
        return [0, owned.Changes];
    }

    [Method("gs_buy_7days_item", "number number")]
    internal static JsonValue FirstOffer(Session session, JsonValue args) => Buy(session, first, args.Int(0), args.Int(1));
    [Method("gs_buy_equip_7days_item", "number number")]
    internal static JsonValue PartyOffer(Session session, JsonValue args) => Buy(session, party, args.Int(0), args.Int(1));
    [Method("buy_task_7days_item", "number number number")]
    internal static JsonValue LaterOffer(Session session, JsonValue args) => Buy(session, args.Int(0), args.Int(1), args.Int(2));

    static JsonValue Buy(Session session, int week, int day, int offer)
    {
        const int type = 0, id = 1, count = 2, price = 4;
        var (row, bought) = (Today(session, week, day), Kept(session, week)["bought"]);
        if (offer < 0 || offer >= row.ShopItems.Length) return Refusal.NotThere;
        if ((bought.Int(day - 1) >> offer & 1) != 0) return Refusal.NotNow;
        bought[day - 1] = bought.Int(day - 1) | 1 << offer;
        var (goods, owned) = (row.ShopItems[offer], session.Belongings);
        session.Belongings.Pay(Money.Glints, goods[price]);
        owned.Give(goods[type], goods[id], goods[count]);
        return [0, new GoodsBought { Changes = owned.Records, Glints = owned.Count(Money.Glints) }];
    }

    [Method("quest_7day_finish", "_ _ number")]
    internal static JsonValue Finish(Session session, JsonValue args) => [0, new WeekTaskClaimed { Won = Claim(session, args.Int(2)) }];
    [Method("equip_quest_finish", "_ _ number")]
    internal static JsonValue PartyFinish(Session session, JsonValue args) => Finish(session, args);

    /// <summary>What a finished task of a running week brings.</summary>
    internal static ProtoItemInfo[] Claim(Session session, int task)
    {
        if (session.Tables.GetTaskInfoTable(task) is not { } row || !IsOn(session, row.QuestType)) throw new Refusal(Refusal.NotThere);
        var day = Enumerable.Range(1, days)
            .FirstOrDefault(day => session.Tables.GetQuest7DaysItem(row.QuestType, day)?.QuestIds.Contains(task) == true);
        if (day == 0 || day > Day(session, row.QuestType) || Status(session, row) != 1) throw new Refusal(Refusal.NotNow);
        Kept(session, row.QuestType)["claimed"].Add(task);
        var owned = session.Belongings;
        owned.Give(row.TaskReward);
        return owned.Records;
    }
}

partial class Session
{
    /// <summary>Whole days since the date on which the captain came, as his calendar counts them.</summary>
    internal int DaysAboard =>
        Record.Has("register_time") ? (ServerTime.Date.Date - ServerTime.Local(Record.Long("register_time")).Date).Days : int.MaxValue / 2;
}
