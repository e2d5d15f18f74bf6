/*
 * Gives each login week what sets it apart from the others: its quest type, the names of its
 * server calls, its page and the flag that says its tasks have changed. Those flags live on
 * GameMgr.Player, not in the week itself. The first week leaves its tasks to TaskMgr, while those
 * built on LaterWeek keep their own and update them in TakeTasks.
 */
namespace Velmora.Game;

/// <summary>The first seven days. Its tasks stand among all others.</summary>
[Scripted]
public sealed class SevenDaysActivityData() : LoginWeek(activity_quest_type, new(null, "", "gs_get_7days_reward", "gs_buy_7days_item", []))
{
    /// <summary>
    /// SeenOffers counts its bits from this number, so changing it shifts the meaning of what is
    /// stored there.
    /// </summary>
    public const int activity_quest_type = WeekRules.First, State_CanSign = 0;

    private protected override bool Changed
    {
        get => GameMgr.Player.IsChangeSevenDayTaskState;
        set => GameMgr.Player.IsChangeSevenDayTaskState = value;
    }
    internal override int Page => PAGE_ID_SEVEN_DAYS_ACTIVITY;
    public SevenDaysActivityData(long startTime) : this() => StartTime = startTime;

    internal override TaskItem Task(int id) => TaskMgr.Instance.GetTask(id, QuestType);
    internal override void Sort(List<TaskItem> tasks) => TaskMgr.TaskSort(tasks, kind: 1);

    /// <summary>
    /// List and reward both go through TaskMgr, so the constructor leaves blank the two places
    /// where the party days name calls of their own.
    /// </summary>
    public override int RequestQuestStatus(Action? then = null) => TaskMgr.Instance.RequestTaskList();
    public override int RequestTaskReward(TaskItem task, Action<int>? ended = null) => TaskMgr.Instance.RequestTaskReward(task);

    private protected override void GiftTaken(int day) { if (day == Days) GameMgr.Instance.updateAdData("TDcustevent", "7"); }
}

/// <summary>A week that keeps its own tasks.</summary>
public abstract class LaterWeek : LoginWeek
{
    /// <summary>
    /// Filled on demand by Task, so that one id always yields the same object, whether a page or
    /// the server's answer asks first.
    /// </summary>
    readonly Dictionary<int, TaskItem> tasks = [];
    /// <summary>Those of which the server has told; null before.</summary>
    private protected HashSet<int>? Listed { get; private set; }

    private protected LaterWeek(int questType, WeekCalls calls) : base(questType, calls) { }

    internal override TaskItem Task(int id) => tasks.TryGetValue(id, out var task) ? task : tasks[id] = TaskItem.Creator(id, 0);

    /// <summary>
    /// A full list starts Listed afresh; a partial one only adds to it, and leaves it null if no
    /// full list has come yet. After a full 1, 2 and a partial 3 it holds all three; a full list of
    /// 2 alone then leaves just 2. The task objects stay and are changed in place.
    /// </summary>
    private protected override void TakeTasks(JsonValue rows, bool all)
    {
        if (all) Listed = [];
        foreach (var row in TaskRows.ParseAny(rows))
        {
            Listed?.Add(row.task_id);
            var task = Task(row.task_id);
            (task.IsDone, task.IsGetReward, task.Data) = (row.complete_flag == 1, row.task_status == 2, row.task_condition);
        }
    }
}

/// <summary>The third week.</summary>
public sealed class ThirdWeekActivityData() : LaterWeek(questType, WeekCalls.OfWeek(questType))
{
    /// <summary>
    /// A constant because the base constructor's arguments can't read instance members.
    /// </summary>
    const int questType = WeekRules.Third;
    internal override int Page => PAGE_ID_THIRD_WEEK_ACTIVITY;
    private protected override bool Changed
    {
        get => GameMgr.Player.IsChangeThirdWeekTaskState;
        set => GameMgr.Player.IsChangeThirdWeekTaskState = value;
    }
}

/// <summary>The fourth week.</summary>
public sealed class FourthWeekActivityData() : LaterWeek(questType, WeekCalls.OfWeek(questType))
{
    const int questType = WeekRules.Fourth;
    internal override int Page => PAGE_ID_FOURTH_WEEK_ACTIVITY;
    private protected override bool Changed
    {
        get => GameMgr.Player.IsChangeFourthWeekTaskState;
        set => GameMgr.Player.IsChangeFourthWeekTaskState = value;
    }
}

/// <summary>The party days, between the first and the third week.</summary>
public sealed partial class PartyDayActivityData() : LaterWeek(activity_quest_type,
    new("equip_quest_task_list", "equip_quest_finish", "gs_get_equip_7days_reward", "gs_buy_equip_7days_item", []))
{
    public const int activity_quest_type = WeekRules.Party;
    [Owned(45)] public static partial PartyDayActivityData Instance { get; }

    internal override int Page => PAGE_ID_PARTY_DAY;
    /// <summary>
    /// Before the first full list Listed is null, and null != false is true, so every task is let
    /// through. Afterwards only ids in the set are.
    /// </summary>
    internal override bool Lists(int task) => Listed?.Contains(task) != false;
    private protected override bool Changed
    {
        get => GameMgr.Player.IsChangePartyDayTaskState;
        set => GameMgr.Player.IsChangePartyDayTaskState = value;
    }

    private protected override int Pushed => EID_GET_SEVEN_DAYS_REFRESH;
    private protected override bool BuysByDay => false;

    /// <summary>
    /// The start comes from outside; WeekStops passes the registration time.
    /// </summary>
    public void Initialize(long startTime) => StartTime = startTime;
    public bool CheckOpened() => IsOpen;
}
