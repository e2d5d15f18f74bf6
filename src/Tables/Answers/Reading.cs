namespace Velmora.Tables;

/// <summary>The parts that generated readers are made of.</summary>
public static class Reading
{
    public static T Record<T>(JsonValue json) where T : IRecord, new()
    {
        var made = new T();
        made.Read(json);
        return made;
    }

    /// <summary>A list of records.</summary>
    public static T[] Records<T>(JsonValue json) where T : IRecord, new() => Array(json, Record<T>);

    /// <summary>True or false, or a number that is not 0.</summary>
    public static bool Flag(JsonValue json) => json.Kind == JsonKind.Bool ? json.Bool() : json.Long() != 0;

    /// <summary>1, or true.</summary>
    public static bool One(JsonValue json) => json.Kind == JsonKind.Bool ? json.Bool() : json.Int() == 1;

    public static List<T> List<T>(JsonValue json, Func<JsonValue, T> read, bool lenient = false)
    {
        var items = json.Elements();
        var list = new List<T>(items.Count);
        for (var i = 0; i < items.Count; i++)
        {
            try { list.Add(read(items[i])); }
            catch (JsonException problem) when (lenient) { Journal.Warn($"A record is left out: {problem.Message}"); }
        }
        return list;
    }
    public static T[] Array<T>(JsonValue json, Func<JsonValue, T> read, bool lenient = false) => [.. List(json, read, lenient)];
}
