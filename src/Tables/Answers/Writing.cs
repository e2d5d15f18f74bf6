namespace Velmora.Tables;

/// <summary>The parts that generated writers are made of.</summary>
public static class Writing
{
    /// <summary>
    /// Sets an element of a list, or of a list in it. Places before it that nothing is said of are 0; nothing at the end is left out.
    /// </summary>
    public static void Put(this JsonValue list, JsonValue? value, int place, params ReadOnlySpan<int> deeper)
    {
        if (value is null && list.Count <= place) return;
        while (list.Count <= place) list.Add(0);
        if (deeper.Length == 0) { list[place] = value; return; }
        if (list[place].Kind != JsonKind.List) list[place] = JsonValue.List();
        list[place].Put(value, deeper[0], deeper[1..]);
    }

    public static JsonValue Each<T>(IEnumerable<T> items, Func<T, JsonValue?> write) => JsonValue.ListOf(items.Select(write));

    /// <summary>A list of records, as an answer holds it.</summary>
    public static JsonValue List<T>(IEnumerable<T> records) where T : IAnswer => JsonValue.ListOf(records.Select(record => record.Write()));
}
