namespace Velmora.Tables;

// On some days of a festival stages drop more. The server hands it out, the client shows it, and both ask here.
partial class DataTableMgr
{
    const int moreDrops = 26;

    /// <summary>What drops more at this moment, by local time.</summary>
    public IEnumerable<stMultipleProfitDropInfoParam> MoreDrops(DateTime now)
    {
        if (GetFestivalEntry(now) is not { } festival || TableDate.Compare(now, festival.StartTime) < 0) return [];
        var activity = Rows<ActivitiesSummaryTable>().FirstOrDefault(row => row.ActivityType == moreDrops
            && TableDate.Compare(now, row.StartTime) >= 0 && TableDate.Compare(now, row.EndTime) < 0);
        return GetMultipleProfitDropInfoTable(activity?.ActivityGroupId ?? 0)?.data.Where(drop => drop.IsOn(now)) ?? [];
    }

    /// <summary>How many times as much a function drops at this moment; 0 without a bonus.</summary>
    public int MoreDrops(DateTime now, int function, bool sweep) =>
        MoreDrops(now).FirstOrDefault(drop => drop.FunctionID == function && (!sweep || drop.SweepValid == 1)) is { } found
            ? (int)(found.Profit + 1) : 0;
}

partial class stMultipleProfitDropInfoParam
{
    public bool IsOn(DateTime now) => IsOn(now, WeekList, TimeRange);

    public static bool IsOn(DateTime now, int[] weekList, int[][]? timeRange) =>
        weekList.Contains(now.DayOfWeek is not DayOfWeek.Sunday and var day ? (int)day : 7)
        && (timeRange?.Any(range => range is [var from, var to, ..] && from <= now.Hour && now.Hour < to) ?? false);
}
