using System.Globalization;
using System.Numerics;

namespace Velmora.Tables;

/// <summary>
/// Reads columns out of the server's bundle. Kinds must fit exactly: a fraction is no whole number and a whole number no fraction.
/// </summary>
public static class Bundle
{
    public static int Int(JsonValue value) =>
        value.Kind == JsonKind.Int && value.Long() is >= int.MinValue and <= int.MaxValue and var number ? (int)number
            : throw Wrong(value, "a 32-bit integer");
    public static float Float(JsonValue value) =>
        value.Kind == JsonKind.Real ? value.Float() : value.Live<object>() is float number ? number : throw Wrong(value, "a float");
    public static string? Text(JsonValue value) => value.Kind switch
    {
        JsonKind.Text => value.Text(),
        JsonKind.Null => null,
        _ => throw Wrong(value, "a text"),
    };
    public static string AnyText(JsonValue value) =>
        value.IsNone ? throw Wrong(value, "a text") : value.Kind == JsonKind.Text ? value.Text() : value.ToString();
    public static bool Flag(JsonValue value) => Int(value) != 0;
    public static bool Flag(JsonValue value, int yes) => Int(value) == yes;

    /// <summary>A list of numbers of either kind; zero for anything else.</summary>
    public static Vector2 Vector2(JsonValue value) => Numbers(value, 2) is [var x, var y] ? new(x, y) : default;
    public static Vector3 Vector3(JsonValue value) => Numbers(value, 3) is [var x, var y, var z] ? new(x, y, z) : default;
    static float[]? Numbers(JsonValue value, int count)
    {
        if (value.Kind == JsonKind.None) throw Wrong(value, "a vector");
        if (value.Kind != JsonKind.List || value.Count < count) return null;
        var numbers = value.Take(count)
            .Select(item => item.IsNumber ? item.Float() : item.Live<object>() as float? ?? float.NaN).ToArray();
        return numbers.Any(float.IsNaN) ? null : numbers;
    }

    public static JsonValue Record(JsonValue value) => value.Kind == JsonKind.Map ? value : throw Wrong(value, "a map");
    public static JsonValue Places(JsonValue value) => value.Kind == JsonKind.List ? value : throw Wrong(value, "a list");

    public static T One<T>(JsonValue value) where T : TableRecord, new()
    {
        var record = new T();
        record.Parse(value);
        return record;
    }

    public static int[] Ints(JsonValue value) => List(value, Int);

    public static T[] List<T>(JsonValue value) where T : TableRecord, new() => List(value, One<T>);

    public static T[] List<T>(JsonValue value, Func<JsonValue, T> one)
    {
        var list = new T[Places(value).Count];
        for (var i = 0; i < list.Length; i++) list[i] = one(value[i]);
        return list;
    }

    /// <summary>The values of a map whose keys do not matter.</summary>
    public static T[] Values<T>(JsonValue value, Func<JsonValue, T> one) => [.. Record(value).Select(one)];

    public static Keyed<T> Map<T>(JsonValue value) where T : TableRecord, new() => Map(value, One<T>);

    public static Keyed<T> Map<T>(JsonValue value, Func<JsonValue, T> one)
    {
        var map = new Keyed<T>(Record(value).Count);
        foreach (var (key, entry) in value.Pairs)
            if (!map.TryAdd(Id(key), one(entry))) throw new TableException($"{Place(value)} has {key} twice");
        return map;
    }

    /// <summary>Numbers between commas; what is none counts as 0.</summary>
    public static int[] Split(string text) =>
        text.Length == 0 ? [] : [.. text.Split(',')
            .Select(part => int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0)];

    /// <summary>The first two numbers of a list that must have them.</summary>
    public static (int First, int Last) Range(int[] list) =>
        list is [var first, var last, ..] ? (first, last) : throw new TableException("a range needs two numbers");

    /// <summary>Elements under a name with a running number, up to the last one or to the first that is missing.</summary>
    public static T[] Numbered<T>(JsonValue row, string name, int first, int last, Func<JsonValue, T> one)
    {
        List<T> list = [];
        for (; last == 0 ? row.Has(name + first) : first <= last; first++) list.Add(one(row[name + first]));
        return [.. list];
    }

    /// <summary>Entries whose keys must run from the first on without a gap: in this order, whatever the bundle's was.</summary>
    public static Keyed<T> Steps<T>(Keyed<T> entries, int first = 1)
    {
        var steps = new Keyed<T>(entries.Count);
        for (var step = first; step < first + entries.Count; step++)
            steps.Add(step, entries.TryGetValue(step, out var entry) ? entry
                : throw new TableException($"entry {step} is missing among {entries.Count}"));
        return steps;
    }

    /// <summary>The same for every map within a map.</summary>
    public static Keyed<Keyed<T>> InnerSteps<T>(Keyed<Keyed<T>> groups)
    {
        var all = new Keyed<Keyed<T>>(groups.Count);
        foreach (var (key, entries) in groups) all.Add(key, Steps(entries));
        return all;
    }

    public static int Id(string key) =>
        int.TryParse(key, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var id) ? id
            : throw new TableException($"the key \"{key}\" should be a number");

    /// <summary>The value, or an empty list and a line in the log when it cannot be read.</summary>
    public static T[] Lenient<T>(JsonValue value, Func<JsonValue, T[]> read, bool notNull = false)
    {
        if (value.Kind == JsonKind.None || notNull && value.IsNone) throw Wrong(value, "a list");
        try { return read(value); }
        catch (TableException problem)
        {
            Journal.Write(Severity.Error, $"jsonData:{(value.IsNone ? "" : value)}, {problem.Message}");
            return [];
        }
    }

    public static TableException Wrong(JsonValue value, string wanted) =>
        new($"{Place(value)} should be {wanted} and is {(value.Kind == JsonKind.None ? "missing" : Short(value.ToString()))}");

    static string Place(JsonValue value) => value.Path is { Length: > 0 } path ? path.TrimStart('.') : "the value";
    static string Short(string text) => text.Length <= 60 ? text : text[..60] + "…";
}
