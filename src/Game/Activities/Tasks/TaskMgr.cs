using Velmora.Wire;

namespace Velmora.Game;

/// <summary>The player's tasks as the server knows them: series 1, of the day 2, of activities 3, and two lists to spare.</summary>
[Scripted]
public sealed partial class TaskMgr : IDisposable
{
    public delegate TaskItem TaskCreator(int id, int progress);

    internal const int Series = 1, Daily = 2, Activity = 3;
    const int kept = 5, mostActivities = 234, byType = 1, pinned = 65;
    const int taken = 2;

    readonly Gate gate = new(opensOnLoss: true);
    // Tasks of these types do more than others.
    readonly Dictionary<int, TaskCreator> creators = new() { [TaskIDs.TASK_SUMMON_FELLOW] = TaskSummonFellowItem.Creator };
    List<List<TaskItem>> lists = Empty();

    [Owned(37)] public static partial TaskMgr Instance { get; }

    public TaskMgr()
    {
        Listen(this, EID_SERVER_TIME_NOTIFY, e => { if (e.Code == TimeInfo.GAME_RESET_HOUR) BeginDay(); });
        Listen(this, EID_CONNECTION_EVENT, _ => IsTaskListGot = mbSpecifiedIDIfCompleted = false);
        // Tasks without a row were left out.
        Listen(this, EID_Data_AllConfigLoaded, _ => { if (IsTaskListGot) RefreshTaskList(); });
        Listen(this, EID_SWITCHLOADINGSCREEN, _ => OnHideDailyTaskTip());
    }

    static List<List<TaskItem>> Empty() => [.. Enumerable.Range(0, kept).Select(_ => new List<TaskItem>())];
    List<TaskItem>? ListOf(int questType) => lists.ElementAtOrDefault(questType - 1);

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>An answer has come since the lists were last asked for.</summary>
    public bool IsTaskListGot { get; set; }
    /// <summary>Names of finished tasks that the player has not been told yet.</summary>
    public List<string> DailyTaskTipsList { get; set; } = [];

    /// <summary>Nobody hears of a task before he can look at it.</summary>
    public void SetDailyTaskTipsList(string? name)
    {
        if (!string.IsNullOrEmpty(name) && GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.Task)) DailyTaskTipsList.Add(name);
    }
    public void RemoveAllDailyTask() => DailyTaskTipsList.Clear();
    void OnHideDailyTaskTip()
    {
        RemoveAllDailyTask();
        if (GameMgr.Player.IsShowDailyTaskTip) UIManager.Instance.DelayHideDailyTaskTip();
    }

    /// <summary>A task that stands in no list.</summary>
    public TaskItem GenerateNewTask(int id) => GenerateNewTask(id, DataTableMgr.Instance.GetTaskInfoTable(id)?.TaskType ?? 0);
    public TaskItem GenerateNewTask(int id, int type) => Make(id, type, 0);
    TaskItem Make(int id, int type, int progress) => creators.GetValueOrDefault(type, TaskItem.Creator)(id, progress);

    public void AddTask(int id, int type) => AddTask(GenerateNewTask(id, type));
    /// <summary>One that is known already changes nothing.</summary>
    public void AddTask(TaskItem task) => Add(lists, task);
    static void Add(List<List<TaskItem>> lists, TaskItem task)
    {
        var list = lists.ElementAtOrDefault(task.QuestType - 1);
        if (list is null) Log.E("AddTask failed: {0} / {1}", task.ID, task.QuestType);
        if (list is null || list.Exists(known => known.ID == task.ID)) task.Leave(); else list.Add(task);
    }

    public void RemoveTask(int id) =>
        Remove(lists.Select(list => list.FindLast(task => task.ID == id)).FirstOrDefault(task => task is not null));
    public void RemoveTask(int id, int questType) => Remove(ListOf(questType)?.Find(task => task.ID == id));
    public void RemoveTask(TaskItem? task)
    {
        if (task is not null && ListOf(task.QuestType)?.Contains(task) != true) Log.w("任务分类不正确");
        Remove(task);
    }
    void Remove(TaskItem? task) { if (task is not null && lists.Exists(list => list.Remove(task))) task.Dispose(); }

    public bool ContainsID(int id, int questType) => ListOf(questType)?.Exists(task => task.ID == id) == true;
    public TaskItem[]? GetTaskList(int questType)
    {
        if (ListOf(questType) is { } list) return [.. list];
        Log.E("No such Quest Type: {0}", questType);
        return null;
    }
    /// <summary>A new one when it stands in no list.</summary>
    public TaskItem GetTask(int id, int questType) => ListOf(questType)?.Find(task => task.ID == id) ?? TaskItem.Creator(id, 0);
    /// <summary>All that ask for the same.</summary>
    public List<TaskItem> GetTask(int type) =>
        [.. lists.SelectMany(list => list.AsEnumerable().Reverse()).Where(task => task.Type == type)];

    /// <summary>What can be taken comes first, then what is still to be done.</summary>
    /// <param name="kind">1 also puts them in order within that.</param>
    internal static void TaskSort(List<TaskItem> tasks, int kind)
    {
        static int Group(TaskItem task) => task.IsClaimable ? 0 : task.IsDone ? 2 : 1;
        TaskItem[] sorted = kind == byType
            ? [.. tasks.AsEnumerable().Reverse().OrderBy(Group).ThenBy(task => task.Type == pinned ? (0, 0) : (task.Type, task.ID))]
            : [.. tasks.OrderBy(Group)];
        tasks.Clear();
        tasks.AddRange(sorted);
    }
    void Sort(int questType) { if (ListOf(questType) is { } list) TaskSort(list, byType); }
    public void TaskSort(int questType)
    {
        Sort(questType);
        Tell(EID_TASK_REWARDED, 0);
    }

    static void Tell(int type, int code)
    {
        Marks();
        EventMgr.Raise(type, code);
    }

    /// <summary>Asks for all lists.</summary>
    /// <returns>0 when it was sent, 1 while another request is on its way.</returns>
    public int RequestTaskList()
    {
        if (gate.Busy) { EventMgr.Raise(EID_TASK_LIST_INFO, 0); return RPCCallRecord.Busy; }
        IsTaskListGot = false;
        return SendForList();
    }

    /// <summary>The same for a wish that must not be lost.</summary>
    internal void RefreshTaskList() => gate.WhenOpen(() => RequestTaskList());

    int SendForList() => gate.Send<TaskBoard>("daily_quest_status", null, TakeLists, ended: code =>
    {
        var again = IsTaskListGot && code == 0;
        IsTaskListGot = true;
        Tell(again ? EID_TASK_REWARDED : EID_TASK_LIST_INFO, code);
    }, mode: BodyMode.Xor);

    void TakeLists(TaskBoard board)
    {
        var fresh = Empty();
        Read(board.OfTheDay, true);
        // Claimed tasks of a series are not sent.
        Read(board.Story, false);
        Read(board.Week.Take(mostActivities), true);
        foreach (var task in lists.SelectMany(list => list)) task.Leave();
        lists = fresh;
        foreach (var questType in (int[])[Daily, Series, Activity]) Sort(questType);
        var player = GameMgr.Player;
        player.IsChangePartyDayTaskState = player.IsChangeSevenDayTaskState = player.IsChangeTaskState = false;

        void Read(IEnumerable<TaskLine> lines, bool claims)
        {
            foreach (var line in lines)
            {
                var task = Make(line.Task, line.Type, line.Reached);
                (task.IsDone, task.IsGetReward) = (line.State != 0, claims && line.State == taken);
                // The later one of two counts.
                fresh.ElementAtOrDefault(task.QuestType - 1)?.RemoveAll(known => known.ID == task.ID);
                Add(fresh, task);
            }
        }
    }

    void BeginDay()
    {
        IsTaskListGot = false;
        RefreshTaskList();
        if (TaskBoxDic is not null) RequestGetTaskScoreState();
    }

    public void Dispose()
    {
        foreach (var task in lists.SelectMany(list => list).ToArray()) task.Dispose();
        foreach (var box in TaskBoxDic?.Values ?? Enumerable.Empty<BoxData>()) box.Dispose();
        lists = Empty();
    }
}
