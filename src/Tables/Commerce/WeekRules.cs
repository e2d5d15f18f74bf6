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
}
