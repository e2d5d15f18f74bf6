namespace Velmora.Game;

/// <summary>The end of something on the server's clock. What is left is worked out whenever it is shown, never summed up.</summary>
/// <param name="End">Server seconds since 1970.</param>
public readonly record struct TimeLeft(long End)
{
    public static TimeLeft Until(long end) => new(end);
    public static TimeLeft In(double seconds) => new((long)(TimeSync.ServerTimeSeconds + seconds));

    public long Seconds => Math.Max(0, End - (long)TimeSync.ServerTimeSeconds);
    public bool Over => Seconds == 0;
    public string Clock => AsClock(Seconds);
    public string Minutes => AsMinutes(Seconds);

    /// <summary>Such as 01:02:03; days are counted as hours.</summary>
    public static string AsClock(long seconds) => $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}";
    /// <summary>Such as 62:03.</summary>
    public static string AsMinutes(long seconds) => $"{seconds / 60:00}:{seconds % 60:00}";
}
