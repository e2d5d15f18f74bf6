using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// A list of the best, kept in the document "lists/NAME" as [[captain, score] …] with the first place in
/// front. Only so many are kept, so it opens as quickly with ten thousand captains as with ten.
/// </summary>
/// <param name="least">The smallest score wins: times.</param>
sealed class Ranking(Store store, string name, int most = 100, bool least = false)
{
    const int player = 0, score = 1;
    const string closed = "closed";

    JsonValue Kept
    {
        get
        {
            var document = store.OrAnew("lists/" + name);
            if (!document.Has("ranks")) document["ranks"] = JsonValue.List();
            return document["ranks"];
        }
    }

    bool IsBetter(long one, long other) => least ? one < other : one > other;

    public long? Score(long captain) => Kept.FirstOrDefault(entry => entry.Long(player) == captain)?.Long(score);

    /// <summary>Whoever came first to a score stands in front of those who come later.</summary>
    /// <param name="keepsBest">A worse score changes nothing; otherwise the latest counts.</param>
    public void Enter(long captain, long reached, bool keepsBest = true)
    {
        if (Score(captain) is { } before && (before == reached || keepsBest && IsBetter(before, reached))) return;
        var ranks = Kept.Where(entry => entry.Long(player) != captain).ToList();
        var place = ranks.FindIndex(entry => IsBetter(reached, entry.Long(score)));
        ranks.Insert(place < 0 ? ranks.Count : place, JsonValue.List(captain, reached));
        store.OrAnew("lists/" + name)["ranks"] = JsonValue.ListOf(ranks.Take(most));
    }

    /// <summary>Real captains among those whom the server has made up, who are there already once its time is over.</summary>
    public (long Player, long Score)[] With(IEnumerable<(long Player, long Score)> others)
    {
        var all = Kept.Select(entry => (Player: entry.Long(player), Score: entry.Long(score)));
        if (!store.OrAnew("lists/" + name).Has(closed)) all = all.Concat(others);
        return [.. (least ? all.OrderBy(entry => entry.Score) : all.OrderByDescending(entry => entry.Score)).Take(most)];
    }

    public void Clear()
    {
        var document = store.OrAnew("lists/" + name);
        document["ranks"] = JsonValue.List();
        document.Remove(closed);
    }

    /// <summary>The list of one day or week, by the number of it. So many of them are kept; then a new one takes the place.</summary>
    public static Ranking Of(Store store, string name, string unit, int number, int kept, int most)
    {
        var place = $"{name} {number % kept}";
        var (list, document) = (new Ranking(store, place, most), store.OrAnew("lists/" + place));
        if (document.Int(unit, 0) == number) return list;
        document[unit] = number;
        list.Clear();
        return list;
    }

    /// <summary>
    /// Lists whose time is over say for good who was where. Made-up captains are written down, too: they grow on with those who play, and
    /// a place has to be worth the same to whoever comes back later.
    /// </summary>
    /// <param name="others">Made-up captains of a day or week.</param>
    public static void Close(Store store, string name, string unit, int now, int kept, int most,
        Func<int, IEnumerable<(long Player, long Score)>> others)
    {
        for (var place = 0; place < kept; place++)
        {
            var (list, document) = (new Ranking(store, $"{name} {place}", most), store.OrAnew($"lists/{name} {place}"));
            if (document.Has(closed) || document.Int(unit, now) == now || list.Kept.Count == 0) continue;
            var all = list.With(others(document.Int(unit)));
            (document["ranks"], document[closed]) = (JsonValue.ListOf(all.Select(entry => JsonValue.List(entry.Player, entry.Score))), 1);
        }
    }

    /// <summary>From 1 on; 0 for somebody who isn't on the list.</summary>
    public static int PlaceOf((long Player, long Score)[] list, long captain) =>
        Array.FindIndex(list, entry => entry.Player == captain) + 1;
}
