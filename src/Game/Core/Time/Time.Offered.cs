namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class TimeSync
{
    public static DateTime ServerToday => ServerDateTime.Date;

    /// <summary>Kept for the scripts; the time is worked out whenever it is asked for.</summary>
    public static void UpdateServerTime() { }
}

static partial class DateTimeUtil
{
    public static long DateTime2UtcTimeStamp(DateTime d) => (d.Ticks - DateTime.UnixEpoch.Ticks) / TimeSync.TICK_PER_SECOND;

    public static DateTime NewDateTime(int year, int month, int day, int hour, int minute, int second) =>
        new(year, month, day, hour, minute, second);
}
