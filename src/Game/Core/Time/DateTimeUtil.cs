namespace Velmora.Game;

/// <summary>Dates to and from server seconds, table texts and texts for players.</summary>
[Scripted]
public static partial class DateTimeUtil
{
    public static long toUTP(DateTime dt) => (long)Math.Round((dt - TimeSync.TIME_ZERO).TotalSeconds, MidpointRounding.ToEven);
    public static DateTime fromUTP(long seconds) => TimeSync.ToLocalDateTime(seconds);
    public static long DateTime2LinuxTimeStamp(DateTime d) => (d - TimeSync.TIME_ZERO).Ticks / TimeSync.TICK_PER_SECOND;

    /// <summary>Reads the dates of the tables.</summary>
    public static DateTime convertTime(string? str) => TableDate.Read(str, TimeSync.LocalDateTime.Year);

    /// <summary>Below 0 while the moment lies ahead. An unreadable one counts as passed.</summary>
    public static int compareCurrentTo(string? str) => TableDate.Compare(TimeSync.LocalDateTime, str);
    public static int compareTime(string? str1, string? str2) =>
        string.IsNullOrEmpty(str1) || TableDate.Find(str1, TimeSync.LocalDateTime.Year) is not null
            ? TableDate.Compare(convertTime(str1), str2) : 1;

    /// <summary>Hours and minutes; nothing below a minute.</summary>
    public static string convertSeconds2TimeStr(int seconds) =>
        (seconds > 3599 ? $"{seconds / 3600}时" : "") + (seconds % 3600 >= 60 ? $"{seconds % 3600 / 60}分" : "");

    /// <summary>Days left until a moment, today included.</summary>
    public static int calcLeftDay(DateTime CurrentTime) =>
        CurrentTime - TimeSync.LocalDateTime is var left && left > TimeSpan.Zero ? left.Days + 1 : 0;
}
