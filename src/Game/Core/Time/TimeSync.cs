namespace Velmora.Game;

/// <summary>
/// The server's clock, known since login. A timer made of it repeats a period that began at a server time:
/// stamina, free draws, training. What ends once is better a <see cref="TimeLeft"/>.
/// </summary>
[Scripted]
public sealed partial class TimeSync
{
    public const long TICK_PER_SECOND = TimeSpan.TicksPerSecond, TICK_PER_MS = TimeSpan.TicksPerMillisecond;

    // Server ticks since 1970 minus the device's ticks since year 1.
    static long serverAhead;
    static (TimeZoneInfo Zone, DateTime Epoch) local;

    static Clock Clock => World.Current.Clock;
    static long ServerTicks => Clock.Utc().Ticks + serverAhead;
    /// <summary>Somebody has logged in, and the server has told its time.</summary>
    internal static bool IsKnown => serverAhead != 0;

    /// <summary>The local date of the epoch. Every local date is counted from here, so both directions agree.</summary>
    public static DateTime TIME_ZERO
    {
        get
        {
            var zone = Clock.Zone;
            if (local.Zone != zone) local = (zone, DayRules.Epoch(zone));
            return local.Epoch;
        }
    }

    /// <summary>Seconds since 1970 in UTC, from the device's clock: for what is signed or sent.</summary>
    public static long DeviceSeconds => (Clock.Utc().Ticks - DateTime.UnixEpoch.Ticks) / TICK_PER_SECOND;

    /// <summary>The device's own wall clock, for log lines.</summary>
    public static DateTime DeviceDateTime => World.Exists ? TimeZoneInfo.ConvertTimeFromUtc(Clock.Utc(), Clock.Zone) : DateTime.Now;

    public static void SetServerTime(long seconds) => serverAhead = seconds * TICK_PER_SECOND - Clock.Utc().Ticks;

    /// <summary>
    /// Either clock may be set while somebody plays. Then the time that the server tells doesn't lie between question and answer.
    /// It tells whole seconds, some time before they are heard, so the login leaves the player up to a second behind. He catches up.
    /// </summary>
    /// <param name="seconds">What it has told; 0 for nothing.</param>
    /// <param name="asked">When it was asked.</param>
    internal static void Follow(long seconds, double asked)
    {
        const int late = 5;
        if (seconds > 0 && (seconds < asked - late || seconds > ServerTimeSeconds)) SetServerTime(seconds);
    }

    /// <summary>Lets all dates follow the harbour's clocks, by which its doors open and its days turn, wherever the player is.</summary>
    /// <param name="offset">By how many seconds they are ahead of UTC. Where nobody tells, they go like the player's own.</param>
    internal static void SetHarbourZone(long? offset) =>
        local = offset is { } ahead ? (Clock.Zone, new DateTime(DateTime.UnixEpoch.Ticks).AddSeconds(ahead)) : default;

    /// <summary>Seconds since 1970 on the server. Only meaningful after login.</summary>
    public static double ServerTimeSeconds => ServerTicks / TICK_PER_SECOND;
    /// <summary>Server ticks since 1970 in the form of a date: to compare and subtract, no calendar date.</summary>
    public static DateTime ServerDateTime => new(ServerTicks);
    /// <summary>What a clock in the harbour shows.</summary>
    public static DateTime LocalDateTime => TIME_ZERO.AddTicks(ServerTicks);
    public static DateTime LocalToday => LocalDateTime.Date;
    public static double GameTime => Clock.Now;
    public static DateTime ToLocalDateTime(long destTime) => TIME_ZERO.AddTicks(destTime * TICK_PER_SECOND);

    long left;

    /// <summary>When the current period began, in server seconds.</summary>
    public double LastTimeSeconds { get; set; }
    public double IntervalSec { get; set; }
    /// <summary>What is left of the period; its ticks count.</summary>
    public DateTime CountDown => new(left);

    /// <summary>Catches up with the server and tells how many whole periods have passed.</summary>
    public int AdjustLastTime()
    {
        var now = ServerTimeSeconds;
        var elapsed = now - LastTimeSeconds;
        if (elapsed < 0)
        {
            left = Ticks(IntervalSec - elapsed);
            return 0;
        }
        if (IntervalSec == 0)
        {
            Log.e("Interval time is 0!");
            return 0;
        }
        var rest = elapsed % IntervalSec;
        LastTimeSeconds = now - rest;
        left = Ticks(IntervalSec - rest);
        return (int)Math.Floor(elapsed / IntervalSec);
    }

    public void Reset(long ticks = 0)
    {
        left = Math.Max(0, Ticks(IntervalSec) - ticks);
        LastTimeSeconds += IntervalSec;
    }

    /// <summary>Counts down by a frame. Gives the seconds left, 0 when a period has ended.</summary>
    /// <param name="preciseReset">What the frame ran over is taken off the next period.</param>
    public double UpdateCountDown(bool preciseReset) => UpdateCountDown((long)(Clock.Delta * (double)TICK_PER_SECOND), preciseReset);

    public double UpdateCountDown(long ticks, bool preciseReset)
    {
        if (left > ticks) return (left -= ticks) / (double)TICK_PER_SECOND;
        Reset(preciseReset ? ticks - left : 0);
        return 0;
    }

    public DateTime ToLocalDateTime() => ToLocalDateTime((long)Math.Floor(LastTimeSeconds));

    static long Ticks(double seconds) => (long)(seconds * TICK_PER_SECOND);
}
