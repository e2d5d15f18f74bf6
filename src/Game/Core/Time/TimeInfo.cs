namespace Velmora.Game;

/// <summary>The periods of the game in seconds, and its daily reset.</summary>
[Scripted]
public static class TimeInfo
{
    public const int STAMINA = PurchaseRules.WindTime, SKILL = 300, REFRESH_GUILD_LIST = 60, ARENA = 300;
    /// <summary>Between free draws. The tables of the tavern may say otherwise.</summary>
    public static int LOTTERY_GOLD = 600, LOTTERY_DIAMOND = 172800;
    public const int GAME_RESET_HOUR = DayRules.Begins, GAME_RESET_SECOND = 5;

    /// <summary>The day of play: it turns at 05:00, not at midnight.</summary>
    public static DateTime GameDay => TimeSync.LocalDateTime.AddHours(-GAME_RESET_HOUR).Date;
    /// <summary>The weekday of <see cref="GameDay"/>, from Monday 1 to Sunday 7: what is open today goes by it.</summary>
    public static int GameWeekday => Number(GameDay);
    /// <summary>What the calendar shows, from Monday 1 to Sunday 7.</summary>
    public static int Weekday => Number(TimeSync.LocalDateTime);
    static int Number(DateTime date) => date.DayOfWeek is var day and not DayOfWeek.Sunday ? (int)day : 7;
}

/// <summary>A value that holds for one day of play: used tries, bought counts. Afterwards it is unknown and has to be asked for.</summary>
public struct OfToday<T> where T : struct
{
    T value;
    DateTime day;

    public T? Value
    {
        readonly get => day == TimeInfo.GameDay ? value : null;
        set => (this.value, day) = value is { } known ? (known, TimeInfo.GameDay) : default;
    }

    public static implicit operator OfToday<T>(T value) => new() { Value = value };
}
