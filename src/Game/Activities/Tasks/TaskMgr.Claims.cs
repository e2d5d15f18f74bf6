using Velmora.Wire;

namespace Velmora.Game;

// What there is for finished tasks, and the chests that their score opens.
partial class TaskMgr
{
    const int notDone = 2;

    readonly Gate score = new(opensOnLoss: true);

    /// <summary>What today's tasks have added up to.</summary>
    public int TaskScore { get; set; }
    /// <summary>The chests by the score that opens them; null before the server has told.</summary>
    public Dictionary<int, BoxData>? TaskBoxDic { get; private set; }
    public int[] TaskBoxScoreList => [.. (TaskBoxDic?.Keys ?? Enumerable.Empty<int>()).Order()];
    /// <summary>The answer to <see cref="RequestIfTaskCompleted"/>.</summary>
    public bool mbSpecifiedIDIfCompleted { get; set; }

    static LocalPlayerInfoData Player => GameMgr.Player;
    static int TotalExp => Player.CurrentExp + (DataTableMgr.Instance.GetRoleLevelTable(Player.Level - 1)?.TotalExp ?? 0);

    /// <returns>0 when it was sent, 1 while another request is on its way, 2 when the task is not done.</returns>
    public int RequestTaskReward(TaskItem task)
    {
        if (!task.IsDone || gate.Busy)
        {
            EventMgr.Raise(EID_TASK_REWARDED, 0);
            return task.IsDone ? RPCCallRecord.Busy : notDone;
        }
        return gate.Send<ProtoDailyQuestFinish>("daily_quest_finish", [task.QuestType, task.Type, task.Condition, task.ID, task.Sequence],
            reply => Claim(task, reply), ended: code => Tell(EID_TASK_REWARDED, code));
    }

    void Claim(TaskItem asked, ProtoDailyQuestFinish reply)
    {
        // The lists may have been fetched again meanwhile, with other objects in them.
        var task = ListOf(asked.QuestType)?.Find(task => task.ID == asked.ID) ?? asked;
        task.IsGetReward = asked.IsGetReward = true;
        var questType = Daily;
        if (reply.extraInfo is { idx: not 0 } next)
        {
            var follower = GenerateNewTask(next.idx);
            (follower.Data, follower.IsDone, questType) = (next.process, next.status != 0, follower.QuestType);
            AddTask(follower);
        }
        Sort(questType);
        if (task.QuestType == Series) RemoveTask(task.ID, Series);
        Take(reply.items, RewardFrom.Task, reply.level, merge: false, won => won.Toast());
        if (task.QuestType == Daily) OpenBoxes();
    }

    /// <summary>Claims all finished tasks of a list.</summary>
    public int RequestGetAllTaskReward(int questType)
    {
        if (gate.Busy) { EventMgr.Raise(EID_TASK_REWARDED, 0); return RPCCallRecord.Busy; }
        return gate.Send<ProtoDailyQuestOnekeyReceive>("daily_quest_onekey_receive", [questType], reply =>
        {
            Take(reply.items, RewardFrom.TaskAll, reply.level, merge: true, won => won.Show());
            OpenBoxes();
        }, ended: code => { if (code == 0) SendForList(); else Tell(EID_TASK_REWARDED, code); });
    }

    // The experience of before belongs to the level of before.
    static void Take(ProtoItemInfo[] items, RewardFrom from, int level, bool merge, Action<Gains> show)
    {
        var before = TotalExp;
        if (level != 0) Player.Level = level;
        show(Intake.Take(items, from, merge, totalExp: before));
    }

    void OpenBoxes()
    {
        foreach (var (needed, box) in TaskBoxDic ?? []) if (box.State == BoxData.BoxNotHave && needed <= TaskScore)
            box.State = BoxData.BoxCanOpen;
    }

    /// <summary>Asks for today's score and which chests have been emptied.</summary>
    public void RequestGetTaskScoreState() => score.Send<DayPoints>("task_score_status", null, reply =>
    {
        (TaskScore, var emptied) = (reply.Points, reply.Chests);
        TaskBoxDic = DataTableMgr.Instance.Rows<TaskScoreTable>().Where(row => row.AddChestItem.Length > 1)
            .ToDictionary(row => row.id,
                row => new BoxData(row.AddChestItem[1]) { State = emptied.Contains(row.id) ? BoxData.BoxOpening : BoxData.BoxNotHave });
        OpenBoxes();
    }, ended: code => Tell(EID_TASK_SCORE_GET_STATE, code), mode: BodyMode.Xor);

    /// <param name="needed">The score that opens the chest.</param>
    public int RequestGetTaskScoreBoxReward(int needed) => gate.Send<ProtoSimpleGetItem>("reward_task_score", needed, reply =>
    {
        if (TaskBoxDic?.GetValueOrDefault(needed) is { } box) box.State = BoxData.BoxOpening;
        Intake.Take(reply.items, RewardFrom.SceneReward).Show();
    }, ended: code => Tell(EID_TASK_SCORE_GET_STATE, code));

    /// <summary>Asks whether any task is done, be it in a list or not.</summary>
    [Scripted]
    public void RequestIfTaskCompleted(int id)
    {
        mbSpecifiedIDIfCompleted = false;
        if (gate.Busy) return;
        var task = GenerateNewTask(id);
        task.Leave();
        gate.Send("daily_quest_is_finish", [task.QuestType, task.Type, task.Condition, task.ID],
            reply => mbSpecifiedIDIfCompleted = reply.Int(0) > 0);
    }

    static void Marks() { foreach (var id in (int[])[ERD_TASK_TOP, ERD_TASK_TYPE, ERD_TASK_BOX]) RedPointMgr.Changed(id); }

    // Tasks of activities have marks of their own.
    [Mark(ERD_TASK_TOP)] internal static int Waiting() => Player.IsChangeTaskState ? 1
        : new[] { Series, Daily }.Count(questType => RedPointMgr.Lit(ERD_TASK_TYPE, questType));
    /// <summary>The chests stand above today's tasks.</summary>
    [Mark(ERD_TASK_TYPE)]
    internal static int Claimable(int questType) => (Instance.GetTaskList(questType)?.Count(task => task.IsClaimable) ?? 0)
        + (questType == Daily ? Instance.TaskBoxScoreList.Count(needed => RedPointMgr.Lit(ERD_TASK_BOX, needed)) : 0);
    [Mark(ERD_TASK_BOX)]
    internal static bool BoxWaits(int needed) => Instance.TaskBoxDic?.GetValueOrDefault(needed) is { State: BoxData.BoxCanOpen };
}
