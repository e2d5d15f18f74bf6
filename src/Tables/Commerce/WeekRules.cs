namespace Velmora.Tables;

/// <summary>The weeks that a captain has after he came, by the type of their tasks, and the sign-in behind them.</summary>
public static class WeekRules
{
    public const int First = 3, Party = 4, Third = 5, Fourth = 6;
    public const int Days = 7;
    /// <summary>Days aboard before the first sign-in.</summary>
    public const int SignIn = 28;

    /// <summary>Days aboard before a week begins.</summary>
    public static int Begins(DataTableMgr tables, int week) => week switch
    {
        Party => tables.GetQuestOpenInfoTable(Party)?.Days ?? Days,
        Third => 2 * Days,
        Fourth => 3 * Days,
        _ => 0,
    };

    /// <summary>The party has as many days as the tables have one after the other.</summary>
    public static int Length(DataTableMgr tables, int week) => week != Party ? Days : tables.GetQuestOpenInfoTable(Party) is null ? 0
        : Enumerable.Range(1, Days).TakeWhile(day => tables.GetQuest7DaysItem(Party, day) is not null).Count();
}

/// <summary>The day of play, by which all that comes daily is counted.</summary>
public static class DayRules
{
    /// <summary>The hour at which it begins.</summary>
    public const int Begins = 5;

    /// <summary>
    /// The date of second 0. Client and server count every date from it, so the zone's winter time holds all year and no day has 23 hours.
    /// </summary>
    public static DateTime Epoch(TimeZoneInfo zone)
    {
        // What a zone calls its usual time is the summer's in Ireland.
        TimeSpan In(int month) => zone.GetUtcOffset(new DateTime(DateTime.UtcNow.Year, month, 1, 0, 0, 0, DateTimeKind.Utc));
        var (january, july) = (In(1), In(7));
        return new DateTime(DateTime.UnixEpoch.Ticks) + (january < july ? january : july);
    }
}
