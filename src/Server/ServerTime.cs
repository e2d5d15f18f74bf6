namespace Velmora.Server;

/// <summary>
/// The server's clock. All rules ask it, and clients follow it, so it may be set forward to see what another day brings.
/// </summary>
public static class ServerTime
{
    public static TimeSpan Ahead { get; set; }

    static DateTimeOffset Time => DateTimeOffset.Now + Ahead;
    /// <summary>Seconds since 1970.</summary>
    public static long Now => Time.ToUnixTimeSeconds();
    /// <summary>What a clock in the harbour shows.</summary>
    public static DateTime Date => Time.DateTime;
    /// <summary>The day of play, which turns at five.</summary>
    public static int Today => DateOnly.FromDateTime(Date.AddHours(-5)).DayNumber;
    /// <summary>1 is Monday; turns at five too.</summary>
    public static int Weekday => (int)Date.AddHours(-5).DayOfWeek is var day and > 0 ? day : 7;
    /// <summary>The week of play, which turns on Monday at five.</summary>
    public static int Week => (Today - Weekday) / 7;
}
