namespace Velmora.Game;

/// <summary>What the server says of tasks that have changed.</summary>
static class TaskNews
{
    // A page of the scripts.
    const int taskPage = 616;
    // Tasks of this type are not announced.
    const int silent = 9;
    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>[changed, finished, tasks of the first seven days]: ids.</summary>
    [Push("sync_daily_quest_changed")]
    internal static void TaskChangeSync(JsonValue data)
    {
        if (data.Count <= 0) return;
        var (changed, finished) = (data.Elements(0).Count, data.Elements(1));
        var firstWeek = data.Elements(2).Select(task => task.Int()).ToArray();
        if (finished is [var first, ..] && DataTableMgr.Instance.GetTaskInfoTable(first.Int()) is { TaskType: not silent } task)
            TaskMgr.Instance.SetDailyTaskTipsList(task.Name);
        // What is only changed is there no longer, and neither is its dot.
        if (UIManager.Instance.FindPage(taskPage) || changed > 0 && finished.Count == 0) { TaskMgr.Instance.RefreshTaskList(); return; }
        // Until the list is fetched.
        Player.IsChangeTaskState |= changed + finished.Count > 0;
        Player.IsChangeSevenDayTaskState |= firstWeek.Any(Player.SevenDaysData.ShowTaskIDs.Contains);
        RedPointMgr.Changed(ERD_TASK_TOP);
        RedPointMgr.Changed(ERD_SIGN_IN);
    }

    /// <summary>[1 personal, 2 guild, else dungeon, …]</summary>
    [Push("sync_alliance_honor_task_status_changed")]
    internal static void GuildTaskChangeSync(JsonValue data)
    {
        if (UIManager.Instance.FindPage(PAGE_ID_GUILD_TASK)) EventMgr.Raise(EID_GUILD_GUILD_TASK_REGET, 0);
        else if (data.Count > 1)
            switch (data.Int(0))
            {
                case 1: Player.IsChangeGuildPersonalTask = true; break;
                case 2: Player.IsChangeGuildTask = true; break;
                default: Player.IsChangeGuildDungeonTask = true; break;
            }
        GuildItem.MarkTasks();
    }

    [Push("sync_equip_quest_changed")]
    internal static void SyncPartyDayActivity(JsonValue data)
    {
        Player.IsChangePartyDayTaskState = true;
        PartyDayActivityData.Instance.OnUpdateData(data);
    }

    /// <summary>For the third or the fourth week, whichever runs.</summary>
    [Push("sync_7day_quest_changed")]
    internal static void SyncThirdOrFourWeekActivity(JsonValue data)
    {
        var now = TimeSync.LocalDateTime;
        var (third, fourth) = (Player.ThirdWeekActivityData, Player.FourthWeekActivityData);
        if (third.CalculationStartTime <= now && now < third.CalculationEndTime)
        {
            Player.IsChangeThirdWeekTaskState = true;
            third.OnUpdateData(data);
        }
        else if (fourth.CalculationStartTime <= now && now < fourth.CalculationEndTime)
        {
            Player.IsChangeFourthWeekTaskState = true;
            fourth.OnUpdateData(data);
        }
    }
}
