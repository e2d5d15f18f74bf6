namespace Velmora.Game;

/// <summary>What a festival multiplies today is news until the player has read it.</summary>
[Scripted]
public static class FestivalNews
{
    static readonly Stored<int> read = new("festival_read_{id}", 0);
    static int Today => DateOnly.FromDateTime(TimeSync.LocalToday).DayNumber;

    public static bool Any() => DataTableMgr.Instance.MoreDrops(TimeSync.LocalDateTime).Any(drop => Of(drop.FunctionID));
    public static bool Of(int function) =>
        read.Value != Today && DataTableMgr.Instance.MoreDrops(TimeSync.LocalDateTime, function, sweep: false) > 0;

    /// <summary>Tells it beside a widget.</summary>
    public static void Read(Node? beside)
    {
        UIMessage.Instance.ShowMultiGetInfo(beside, 1);
        read.Value = Today;
        RedPointMgr.Changed(ERD_EMBED_ACTIVITY_TOP);
        RedPointMgr.Changed(ERD_EMBED_ACTIVITY_TYPE_TAB);
    }
}
