namespace Velmora.Game;

// Days and hours of a festival at which stages drop more.
partial class LocalPlayerInfoData
{
    const int moreDrops = 26;

    IEnumerable<stMultipleProfitDropInfoParam> RunningDrops()
    {
        var tables = DataTableMgr.Instance;
        if (tables.GetCurrentFestivalEntry() is not { } festival || DateTimeUtil.compareCurrentTo(festival.StartTime) < 0) return [];
        var activity = tables.Rows<ActivitiesSummaryTable>().FirstOrDefault(row =>
            row.ActivityType == moreDrops && DateTimeUtil.compareCurrentTo(row.StartTime) >= 0 && DateTimeUtil.compareCurrentTo(row.EndTime) < 0);
        return tables.GetMultipleProfitDropInfoTable(activity?.ActivityGroupId ?? 0)?.data.Where(drop => CheckMultiGetActivityTime(drop.WeekList, drop.TimeRange)) ?? [];
    }

    /// <summary>Whether one of these hours has come on one of these weekdays.</summary>
    /// <param name="weekList">From Monday 1 to Sunday 7.</param>
    /// <param name="timeRange">Each from an hour to below another.</param>
    public bool CheckMultiGetActivityTime(int[] weekList, int[][]? timeRange) =>
        weekList.Contains(TimeInfo.Weekday) && TimeSync.LocalDateTime.Hour is var hour && (timeRange?.Any(range => range is [var from, var to, ..] && from <= hour && hour < to) ?? false);

    /// <summary>How many times as much a stage drops now; 0 without a bonus.</summary>
    /// <param name="type">The type of its scene; 0 for where the player is.</param>
    public int CheckMultiGetState(int type, bool isSweep)
    {
        var function = FunctionOpen.GetFunctionID(type == 0 ? SceneMgr.CurSceneItem?.Type ?? 0 : type);
        return RunningDrops().FirstOrDefault(drop => drop.FunctionID == function && (!isSweep || drop.SweepValid == 1)) is { } found ? (int)(found.Profit + 1) : 0;
    }

    /// <summary>What drops more just now, for the player to read.</summary>
    public string[] GetMultiGetStringList() =>
        [.. RunningDrops().Select(drop => DataTableMgr.Instance.GetFunctionOpenDescription(drop.FunctionID) + KeywordsMgr.T("MSG_ACTIVITY_MULTI").Fill(drop.Profit + 1))];
}
