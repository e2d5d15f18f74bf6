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

    /// <summary>Real captains among those whom the server has made up.</summary>
    public (long Player, long Score)[] With(IEnumerable<(long Player, long Score)> others)
    {
        var all = Kept.Select(entry => (Player: entry.Long(player), Score: entry.Long(score))).Concat(others);
        return [.. (least ? all.OrderBy(entry => entry.Score) : all.OrderByDescending(entry => entry.Score)).Take(most)];
    }

    public void Clear() => store.OrAnew("lists/" + name)["ranks"] = JsonValue.List();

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
    /// Ends the lists of earlier days or weeks. Made-up captains grow on with those who play, so what stays is the place that each real
    /// captain had, until he comes for what it is worth: "lists/NAME places" has { captain: [day or week, place] }.
    /// </summary>
    /// <param name="others">Made-up captains of a day or week.</param>
    public static void Close(GameServer server, string name, string unit, int now, int kept, int most,
        Func<int, IEnumerable<(long Player, long Score)>> others) =>
        server.Upkeep.Do($"lists/{name}", () => Close(server.Store, name, unit, now, kept, most, others));

    static void Close(Store store, string name, string unit, int now, int kept, int most,
        Func<int, IEnumerable<(long Player, long Score)>> others)
    {
        var ended = Enumerable.Range(0, kept).Select(slot => $"{name} {slot}")
            .Select(slot => (List: new Ranking(store, slot, most), Number: store.OrAnew("lists/" + slot).Int(unit, now)))
            .Where(slot => slot.Number != now && slot.List.Kept.Count > 0).OrderBy(slot => slot.Number);
        foreach (var (list, number) in ended.ToArray())
        {
            var (all, places) = (list.With(others(number)), store.OrAnew($"lists/{name} places"));
            foreach (var entry in list.Kept)
                places[$"{entry.Long(player)}"] = JsonValue.List(number, PlaceOf(all, entry.Long(player)));
            list.Clear();
        }
    }

    /// <summary>The place of a captain on a list that has ended; 0 when he wasn't on it.</summary>
    public static int PlaceIn(Store store, string name, int number, long captain) =>
        store.OrAnew($"lists/{name} places")[$"{captain}"] is { Count: 2 } place && place.Int(0) == number ? place.Int(1) : 0;

    /// <summary>From 1 on; 0 for somebody who isn't on the list.</summary>
    public static int PlaceOf((long Player, long Score)[] list, long captain) =>
        Array.FindIndex(list, entry => entry.Player == captain) + 1;
}
