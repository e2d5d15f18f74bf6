namespace Velmora.Game;

/// <summary>Something that the player is asked to do, how far it is done, and what there is for it.</summary>
[Scripted]
public class TaskItem : IDisposable
{
    // It counts towards the chests of the day and is no thing of its own.
    const int score = 50;

    VirtualItem[] reward = [];

    public TaskItem(int id) => ConfigTaskItem(id);
    public TaskItem(int id, int progress) : this(id) => Data = progress;
    public static TaskItem Creator(int id, int progress) => new(id, progress);

    public int ID { get; private set; }
    /// <summary>One of <see cref="TaskIDs"/>.</summary>
    public int Type { get; private set; }
    /// <summary>The list in which it stands.</summary>
    public int QuestType { get; private set; }
    public int Sequence { get; private set; }
    public string Name { get; private set; } = "";
    public string Description { get; private set; } = "";
    public string Icon { get; private set; } = "";
    /// <summary>What exactly is meant, such as a chapter.</summary>
    public int Condition { get; private set; }
    public int Target { get; private set; }
    public int TaskScore { get; private set; }
    /// <summary>Where the player can get on with it.</summary>
    public PathInfo? TaskPath { get; private set; }
    public VirtualItem[] Reward => [.. reward];

    public int Data { get; set; }
    public bool IsDone { get; set; }
    public bool IsGetReward { get; set; }
    /// <summary>Free for the scripts.</summary>
    public bool IsActive { get; set; }
    internal bool IsClaimable => IsDone && !IsGetReward;

    // What scripts attach to it. All of them get their own table.
    public Action<LuaTable?>? LuaTrack { private get; set; }
    public Func<LuaTable?, string?>? LuaGetStatus { private get; set; }
    public Action<LuaTable?>? LuaDispose { private get; set; }
    public LuaTable? LuaTaskTable { private get; set; }

    /// <summary>Takes everything from the task's row. Without one it stays as it is.</summary>
    public void ConfigTaskItem(int id)
    {
        reward = [];
        if (DataTableMgr.Instance.GetTaskInfoTable(id) is not { } row)
        {
            Log.d("{0}{1}", KeywordsMgr.T("MSG_TASK_ID_NOT_EXIST"), id);
            return;
        }
        (ID, Type, QuestType, Sequence, TaskScore) = (row.id, row.TaskType, row.QuestType, row.TaskSeq, row.TaskScore);
        (Name, Description, Icon) = (row.Name ?? "", row.Des ?? "", row.Icon ?? "");
        if (row.TaskValue is [var condition, var target, ..]) (Condition, Target) = (condition, target);
        reward = [.. row.TaskReward.Where(item => item.ID != score).Select(item => VirtualItem.Creator(item.ID, item.Type, item.Count))];
        if (row.Location is [var place, ..] && DataTableMgr.Instance.GetItemPathTable(place) is { } way)
            TaskPath = PathInfo.Of(way.Description, way.Location);
    }

    /// <summary>How far it is done, in words or numbers.</summary>
    public string GetTaskStatus() => Type switch
    {
        TaskIDs.TASK_DUNGEON_PASS or TaskIDs.TASK_DUNGEON_PASS_2 or TaskIDs.TASK_WORLD_OF_ADVENTURE_HEIGHTEST
            or TaskIDs.TYPE_DAILY_QUEST_54 => Told("MSG_TASK_DUNGEON_PASS", "MSG_TASK_DUNGEON_PASS_NOT"),
        TaskIDs.TASK_RECEIVE_STAMINA => Told("MSG_TASK_RECEIVE_STAMINA_CAN_GET", "MSG_TASK_RECEIVE_STAMINA_CANNOT_GET"),
        TaskIDs.TASK_MONTH_CARD => Told("MSG_VIP_HAVE_BUY", "MSG_VIP_NOT_HAVE_BUY"),
        TaskIDs.TASK_EQUIP_GROUP => Told("MSG_TASK_EQUIP_GROUP_PASS", "MSG_TASK_EQUIP_GROUP_PASS_NOT"),
        TaskIDs.TASK_AREAN_RANK => "",
        _ => Count,
    };
    string Told(string done, string open) => KeywordsMgr.T(IsDone ? done : open);
    private protected string Count => $"({Data}/{Target})";

    public virtual void Initialize() { }
    public virtual void UpdateData(CoreEvent evt) { }
    public virtual void CheckCondition() { }
    public virtual void CompleteTask() { }
    public virtual void Track() => LuaTrack?.Invoke(LuaTaskTable);
    public virtual string GetStatus() => LuaGetStatus?.Invoke(LuaTaskTable) ?? "";

    /// <summary>It is in no list any more, though scripts may still hold it.</summary>
    internal void Leave() => StopListening(this);

    public void Dispose()
    {
        Leave();
        LuaDispose?.Invoke(LuaTaskTable);
        (LuaTrack, LuaGetStatus, LuaDispose, LuaTaskTable) = (null, null, null, null);
        (reward, TaskPath) = ([], null);
        GC.SuppressFinalize(this);
    }
}

/// <summary>Counts new heroes by itself, so that it is done before the server says so.</summary>
[Scripted]
public sealed class TaskSummonFellowItem : TaskItem
{
    public TaskSummonFellowItem(int id) : base(id) { }
    public TaskSummonFellowItem(int id, int progress) : base(id, progress) { }

    public new static TaskItem Creator(int id, int progress)
    {
        var task = new TaskSummonFellowItem(id, progress);
        task.Initialize();
        return task;
    }

    public override void Initialize()
    {
        Listen(this, EID_TASK_SUMMON_FELLOW, UpdateData);
        if (IsDone) CompleteTask(); else CheckCondition();
    }

    public override void UpdateData(CoreEvent evt)
    {
        if (evt.Code <= 0) return;
        Data++;
        var heroes = GameMgr.Player.FellowInventory.GetAllFellow().Count;
        if (Data != heroes)
        {
            Data = heroes;
            Log.w("不一致的任务数据！");
        }
        CheckCondition();
    }

    public override void CheckCondition()
    {
        IsDone = Data >= Target;
        if (IsDone) CompleteTask();
    }

    public override void CompleteTask() { if (IsDone) Leave(); }
    public override void Track() { }
    public override string GetStatus() => Count;
}
