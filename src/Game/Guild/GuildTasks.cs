namespace Velmora.Game;

/// <summary>A task on the guild's board. The three kinds differ in who does it and what it brings beside gifts.</summary>
[Scripted]
public abstract class HonourTask(int id, int type, string? description, int[]? aim, ItemData[]? rewards)
{
    readonly Gate gate = new(opensOnLoss: true);

    public int TaskID => id;
    public int TaskType => type;
    public string Description { get; } = description ?? "";
    public int Param { get; } = aim is [var param, ..] ? param : 0;
    public int Target { get; } = aim is [_, var target, ..] ? target : 0;
    public ItemData[] Rewards { get; } = rewards ?? [];
    public int CurValue { get; set; }
    public virtual bool IsFinish { get => CurValue >= Target; set { } }
    public bool IsGetReward { get; set; }
    public bool CanClaim => IsFinish && !IsGetReward;

    protected abstract int Changed { get; }
    /// <summary>The tasks of this kind as they were read last.</summary>
    protected abstract IEnumerable<HonourTask> Board(GuildItem guild);
    public abstract int RequestReceiveReward();
    protected int Claim<T>(string method, JsonValue args, Func<T, ProtoItemInfo[]> items) where T : ProtoBase, new() =>
        gate.Send<T>(method, args, reply =>
    {
        // The board may have been read anew while the claim was on its way.
        if (GameMgr.Player.GuildMgr.CurGuildItem is { } guild) Board(guild).FirstOrDefault(task => task.TaskID == id)?.IsGetReward = true;
        Intake.Take(items(reply)).Show();
    }, ended: code => GuildItem.TasksChanged(Changed, code));

    /// <summary>What can be claimed comes first, what has been claimed last.</summary>
    internal static List<T> Sorted<T>(IEnumerable<T> tasks) where T : HonourTask =>
        [.. tasks.OrderBy(task => !task.IsFinish ? 1 : task.IsGetReward ? 2 : 0)];
}

/// <summary>A task of the player's own, for a day.</summary>
[Scripted]
public sealed class PersonalHonourTaskItem : HonourTask
{
    public PersonalHonourTaskItem(int id) : this(id, DataTableMgr.Instance.GetAllianceHonorDailyTaskTable(id)) { }
    PersonalHonourTaskItem(int id, AllianceHonorDailyTaskTable? row) : base(id, row?.TaskType ?? 0, row?.Description, row?.TaskAim,
        row?.Rewards) => Honor = row?.Honor ?? 0;
    public int Honor { get; }

    protected override int Changed => EID_GUILD_PERSONAL_TASK_FRESH;
    protected override IEnumerable<HonourTask> Board(GuildItem guild) => guild.HonourPersonalTask;
    public override int RequestReceiveReward() =>
        Claim<ProtoHonorDailyTaskRewardItem>("alliance_honor_daily_task_receive_rewards", TaskID, reply =>
    {
        GameMgr.Player.GuildMgr.CurGuildItem?.CurrentMember.Honour = reply.honor;
        return reply.items;
    });
}

/// <summary>A task of everybody at the table, for a week.</summary>
[Scripted]
public sealed class GuildHonourTaskItem : HonourTask
{
    public GuildHonourTaskItem(int id) : this(id, DataTableMgr.Instance.GetallianceHonorPublicTaskTable(id)) { }
    GuildHonourTaskItem(int id, AllianceHonorPublicTaskTable? row) : base(id, row?.TaskType ?? 0, row?.Description, row?.TaskAim,
        row?.Rewards) => Score = row?.Score ?? 0;
    public int Score { get; }

    protected override int Changed => EID_GUILD_GUILD_TASK_FRESH;
    protected override IEnumerable<HonourTask> Board(GuildItem guild) => guild.HonourGuildTask;
    public override int RequestReceiveReward() =>
        Claim<ProtoSimpleGetItem>("alliance_honor_public_task_receive_rewards", TaskID, reply => reply.items);
}

/// <summary>Something to be reached in the Sunken Hall.</summary>
[Scripted]
public sealed class GuildDungeonTaskItem : HonourTask
{
    public GuildDungeonTaskItem(int type, int id) : this(type, id,
        DataTableMgr.Instance.GetAllianceHonorSceneTaskTable(type)?.data[id]) { }
    GuildDungeonTaskItem(int type, int id, AllianceHonorSceneTaskTable.stAllianceHonorSceneTaskParam? row) : base(id, type,
        row?.Description, row?.TaskAim, row?.Rewards) { }

    public override bool IsFinish { get; set; }
    public string GetStatus() => KeywordsMgr.T(IsFinish ? "MSG_TASK_DUNGEON_PASS" : "MSG_TASK_DUNGEON_PASS_NOT");

    protected override int Changed => EID_GUILD_GUILD_DUNGEON_TASK_FRESH;
    protected override IEnumerable<HonourTask> Board(GuildItem guild) => guild.GuildDungeonTask;
    public override int RequestReceiveReward() =>
        Claim<ProtoSimpleGetItem>("alliance_honor_scene_task_receive_rewards", [TaskType, TaskID], reply => reply.items);
}

partial class GuildItem
{
    public List<PersonalHonourTaskItem> HonourPersonalTask { get; set; } = [];
    public List<GuildHonourTaskItem> HonourGuildTask { get; set; } = [];
    public List<GuildDungeonTaskItem> GuildDungeonTask { get; set; } = [];
    /// <summary>The chests of the week, by the score that they ask for.</summary>
    public OrderedDictionary<int, BoxData> HonourBoxs { get; set; } = [];

    public void SortAllHonourPersonalTask() => HonourPersonalTask = HonourTask.Sorted(HonourPersonalTask);
    public void SortAllHonourPublicTask() => HonourGuildTask = HonourTask.Sorted(HonourGuildTask);
    public void SortAllGuildDungeonTask() => GuildDungeonTask = HonourTask.Sorted(GuildDungeonTask);
    public int GetFinishPersonalTaskNum() => HonourPersonalTask.Count(task => task.IsFinish);
    public int GetFinishGuildDungeonTaskNum() => GuildDungeonTask.Count(task => task.IsFinish);
    internal bool HasOpenPersonalTask => GetFinishPersonalTaskNum() != HonourPersonalTask.Count;

    public int RequestAllianceHonourDailyTaskList() => gate.Send("alliance_honor_daily_task_list", JsonValue.List(), reply =>
    {
        const int claimed = 2;
        HonourPersonalTask = HonourTask.Sorted(Reading.Records<GuildTaskLine>(reply)
            .Select(line => new PersonalHonourTaskItem(line.Task) { CurValue = line.Reached, IsGetReward = line.State == claimed }));
        Player.IsChangeGuildPersonalTask = false;
    }, ended: code => TasksChanged(EID_GUILD_PERSONAL_TASK_FRESH, code));

    public int RequestAllianceHonourPublicTaskList() => gate.Send<GuildWeek>("alliance_honor_public_task_list", JsonValue.List(), week =>
    {
        HonourGuildTask = HonourTask.Sorted(week.Tasks.Select(
            line => new GuildHonourTaskItem(line.Task) { CurValue = line.Reached, IsGetReward = week.Claimed.Contains(line.Task) }));
        EffortValue = week.Score;
        HonourBoxs = [];
        foreach (var row in DataTableMgr.Instance.Rows<AllianceHonorPublicTaskScoreBoxTable>())
            HonourBoxs[row.Score] = new(row.id)
            {
                State = week.Chests.Contains(row.id) ? BoxData.BoxOpening
                    : week.Score >= row.Score ? BoxData.BoxCanOpen : BoxData.BoxNotHave,
            };
        Player.IsChangeGuildTask = false;
    }, ended: code => TasksChanged(EID_GUILD_GUILD_TASK_FRESH, code));

    public int RequestAllianceDungeonTaskList() => gate.Send("alliance_honor_scene_task_list", JsonValue.List(), reply =>
    {
        GuildDungeonTask = HonourTask.Sorted(
            from kind in reply.Pairs
            from task in kind.Value.Pairs
            let told = Reading.Record<HallTask>(task.Value)
            select new GuildDungeonTaskItem(int.Parse(kind.Key), int.Parse(task.Key))
            {
                CurValue = told.Reached, IsFinish = told.IsDone, IsGetReward = told.IsDone && told.IsClaimed,
            });
        Player.IsChangeGuildDungeonTask = false;
    }, ended: code => TasksChanged(EID_GUILD_GUILD_DUNGEON_TASK_FRESH, code));

    public int RequestAllianceReceiveBoxReward(int boxID) =>
        gate.Send<ProtoSimpleGetItem>("alliance_honor_public_task_receive_score_box_rewards", boxID, reply =>
    {
        HonourBoxs.Values.FirstOrDefault(box => box.ID == boxID)?.State = BoxData.BoxOpening;
        Intake.Take(reply.items).Show();
    }, ended: code => TasksChanged(EID_GUILD_GUILD_TASK_FRESH, code));

    internal static void TasksChanged(int type, int code)
    {
        if (Guilds.CurGuildItem is { } own)
        {
            own.SortAllHonourPersonalTask();
            own.SortAllHonourPublicTask();
            own.SortAllGuildDungeonTask();
        }
        MarkTasks();
        EventMgr.Raise(type, code);
    }

    internal static void MarkTasks()
    {
        foreach (var mark in (int[])[ERD_GUILD_TASK_TAB, ERD_GUILD_TASK_BUILDING, ERD_MAIN_CITY_BUILDING_GUILD]) RedPointMgr.Changed(mark);
    }
}
