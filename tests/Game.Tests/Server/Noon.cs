namespace Velmora.Tests;

/// <summary>
/// When tests play, whatever the day may be: noon of a Wednesday in May. There is no festival, and no day, week or month ends by itself.
/// </summary>
static class Noon
{
    public static DateTime Date { get; } =
        Enumerable.Range(10, 7).Select(day => new DateTime(DateTime.Now.Year + 1, 5, day, 12, 0, 0))
            .Single(date => date.DayOfWeek == DayOfWeek.Wednesday);

    /// <summary>How far a clock has to be set forward to show it now. A server takes whole seconds, and mustn't begin before noon.</summary>
    public static TimeSpan Away => Velmora.Server.ServerTime.Until(Date.AddSeconds(1));
}
