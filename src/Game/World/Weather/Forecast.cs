namespace Velmora.Game;

/// <summary>The weather of the harbour. It follows from the date alone, so that everybody stands in the same rain.</summary>
public static class Forecast
{
    public const string Fair = "", Rain = "Rain", Storm = "Storm";

    const uint rainyDays = 3, storms = 4;
    const float earliest = 7, latest = 20, shortest = 1.5f, longest = 5;

    public static string At(DateTime time)
    {
        // Chance that falls the same way for a day.
        var chance = (uint)time.DayOfYear * 2654435761u ^ (uint)time.Year * 40503u;
        chance ^= chance >> 15;
        if (chance % rainyDays != 0) return Fair;
        var begins = earliest + (latest - earliest) * (chance / 64 % 100 / 100f);
        var lasts = shortest + (longest - shortest) * (chance / 8192 % 100 / 100f);
        var hour = (float)time.TimeOfDay.TotalHours - begins;
        if (hour < 0 || hour >= lasts) return Fair;
        // Some showers grow in their middle.
        return chance / 7 % storms == 0 && hour > lasts / 3 && hour < lasts * 2 / 3 ? Storm : Rain;
    }
}
