using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The server's clock. All rules ask it, and clients follow it, so it may be set forward to see what another day brings.
/// </summary>
public static class ServerTime
{
    public static TimeSpan Ahead { get; set; }

    /// <summary>Where its players are.</summary>
    public static TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Local;
    // Clients count with the same, and the rules have to turn the day with them.
    static DateTime Epoch => DayRules.Epoch(Zone);
    /// <summary>By how many seconds it is ahead of UTC. Clients hear it at login, for they may be in another zone.</summary>
    internal static long Offset => (long)(Epoch - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>For tests that count seconds: the computer's clock stands still here.</summary>
    internal static DateTime? Stopped { get; set; }

    static TimeSpan Time => (Stopped ?? DateTime.UtcNow) - DateTime.UnixEpoch + Ahead;
    /// <summary>Seconds since 1970.</summary>
    public static long Now => (long)Math.Floor(Time.TotalSeconds);
    /// <summary>What a clock in the harbour shows.</summary>
    public static DateTime Date => Epoch + Time;
    /// <summary>What it showed, or will show, at this second.</summary>
    public static DateTime Local(long seconds) => Epoch.AddSeconds(seconds);
    /// <summary>
    /// A player's own clock is up to a second behind, and what he presses has to come here: so many seconds after the last moment he is
    /// still in time.
    /// </summary>
    internal const int OnItsWay = 2;
    /// <summary>The second at which it shows this.</summary>
    public static long At(DateTime date) => (long)Math.Floor((date - Epoch).TotalSeconds);
    /// <summary>How far it has to be set forward to show this now.</summary>
    public static TimeSpan Until(DateTime date) => date - Date + Ahead;
    /// <summary>The day of play, which turns at five.</summary>
    public static int Today => Almanac.Turn("days", DayFrom(DayRules.Begins));
    /// <summary>1 is Monday; turns at five too.</summary>
    public static int Weekday => (int)Date.AddHours(-DayRules.Begins).DayOfWeek is var day and > 0 ? day : 7;
    /// <summary>The week of play, which turns on Monday at five.</summary>
    public static int Week => Almanac.Turn("weeks", (DayFrom(DayRules.Begins) - Weekday) / 7);
    /// <summary>The day that a calendar on the wall shows.</summary>
    public static DateOnly Sheet => DateOnly.FromDayNumber(Almanac.Turn("sheets", DayFrom(0)));
    internal static int DayFrom(int hour) => DateOnly.FromDateTime(Date.AddHours(-hour)).DayNumber;

    /// <summary>
    /// Seconds since a moment that was kept. One that lies ahead was written while the clock was wrong: nobody has to wait for it.
    /// </summary>
    public static long Passed(long since) => Now >= since ? Now - since : int.MaxValue;
    /// <summary>
    /// Since when something grows. What was begun while the clock was wrong begins now. It may be this clock that is wrong, so this is
    /// not for a moment that counts for good.
    /// </summary>
    public static long Begun(JsonValue kept, string since) => kept.Long(since) <= Now ? kept.Long(since) : (kept[since] = Now).Long();
}
