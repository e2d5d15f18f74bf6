using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Days and weeks that have come, in the document "almanac". Each comes once, however often the clock is set back and forth: while it
/// shows one that has been, the last one goes on. So a clock that was a year ahead and is right again brings the next day tomorrow.
/// </summary>
static class Almanac
{
    // Rules ask in the middle of a call, wherever they are. Outside of calls only the clock counts.
    [ThreadStatic] static Store? store;

    /// <summary>Whose days count on this thread until this is disposed.</summary>
    internal static Opened Of(Store kept)
    {
        var before = store;
        store = kept;
        return new(before);
    }
    internal readonly ref struct Opened(Store? before)
    {
        public void Dispose() => store = before;
    }

    /// <param name="what">"days" or others that turn at another hour.</param>
    /// <param name="number">The one that the clock shows.</param>
    /// <returns>The one that counts.</returns>
    internal static int Turn(string what, int number)
    {
        if (store is null) return number;
        var almanac = store.OrAnew("almanac");
        if (!almanac.Has(what)) almanac[what] = JsonValue.List(number);
        var been = almanac[what];
        var last = been.Int(been.Count - 1);
        if (IsBehind(almanac) || number == last || been.Holds(number)) return last;
        been.Add(number);
        return number;
    }

    /// <summary>The clock stands at a date of long ago, as with a flat battery.</summary>
    internal static bool IsBehind() => store is not null && IsBehind(store.OrAnew("almanac"));

    /// <summary>
    /// The clock shows a day before all that have come: either it is behind, or it was ahead from the beginning. Days that have
    /// followed each other speak against it, until it has turned a day itself.
    /// </summary>
    static bool IsBehind(JsonValue almanac)
    {
        const string since = "behind since";
        var (days, shown) = (almanac["days"], ServerTime.DayFrom(DayRules.Begins));
        if (days.Count < 2 || days.Any(day => day.Int() <= shown))
        {
            almanac.Remove(since);
            return false;
        }
        if (shown > almanac.Int(since, shown)) return false;
        almanac[since] = shown;
        return true;
    }
}
