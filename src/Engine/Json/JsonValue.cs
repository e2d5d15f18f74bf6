using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Velmora.Engine;

/// <summary>What a <see cref="JsonValue"/> holds.</summary>
public enum JsonKind : byte { None, Null, Bool, Int, Real, Text, List, Map, Live }

/// <summary>
/// The JSON document used everywhere: replies, requests, page parameters, records.
/// Looking up what is missing gives none; reading a number, text or list out of none or out of another kind fails and names the path.
/// A list is written <c>[5, "gold", [1, 2]]</c> wherever a value is expected.
/// </summary>
[CollectionBuilder(typeof(JsonValue), nameof(List))]
public sealed partial class JsonValue : IEnumerable<JsonValue>
{
    // What is missing keeps the step that led to it.
    readonly object? data;
    long bits;
    // Only for the path in error messages. A value put into two documents names the later one.
    JsonValue? parent;

    JsonValue(JsonKind kind, object? data = null, long bits = 0) { Kind = kind; this.data = data; this.bits = bits; }
    JsonValue(JsonValue parent, string missing)
    {
        (this.parent, data) = (parent, missing);
        Missed?.Invoke(this);
    }

    /// <summary>
    /// Hears on this thread of everything that is looked for and isn't there, as when two programs call one field by two names.
    /// </summary>
    [field: ThreadStatic] public static Action<JsonValue>? Missed { get; set; }

    public JsonKind Kind { get; }
    /// <summary>Nothing is there: a missing key or index, or an explicit null.</summary>
    public bool IsNone => Kind is JsonKind.None or JsonKind.Null;
    public bool IsNumber => Kind is JsonKind.Int or JsonKind.Real;

    public static JsonValue Null { get; } = new(JsonKind.Null);

    /// <summary>A new list with these elements.</summary>
    public static JsonValue List(params ReadOnlySpan<JsonValue?> items)
    {
        var list = new JsonValue(JsonKind.List, new List<JsonValue>(items.Length));
        foreach (var item in items) list.Add(item);
        return list;
    }
    /// <summary>A new list of everything in a sequence.</summary>
    public static JsonValue ListOf(IEnumerable<JsonValue?> items) => List([.. items]);

    /// <summary>An empty list that will take this many elements without growing.</summary>
    public static JsonValue ListWithRoom(int count) => new(JsonKind.List, new List<JsonValue>(count));

    /// <summary>A new object without fields; fill it with an initializer: <c>new JsonValue { ["id"] = 5 }</c>.</summary>
    public JsonValue() : this(JsonKind.Map, new OrderedDictionary<string, JsonValue>()) { }
    public static JsonValue Map(int room = 0) => new(JsonKind.Map, new OrderedDictionary<string, JsonValue>(room));

    /// <summary>Carries an object of the program through page parameters. It has no text form.</summary>
    public static JsonValue Live(object? value) => value as JsonValue ?? new(JsonKind.Live, value);

    public static implicit operator JsonValue(int value) => new(JsonKind.Int, null, value);
    public static implicit operator JsonValue(long value) => new(JsonKind.Int, null, value);
    public static implicit operator JsonValue(double value) => new(JsonKind.Real, null, BitConverter.DoubleToInt64Bits(value));
    public static implicit operator JsonValue(bool value) => new(JsonKind.Bool, null, value ? 1 : 0);
    public static implicit operator JsonValue(string? value) => value is null ? Null : new(JsonKind.Text, value);

    /// <summary>The number of elements or fields; -1 when this is neither list nor object.</summary>
    public int Count => Kind switch { JsonKind.List => Items.Count, JsonKind.Map => Fields.Count, _ => -1 };

    /// <summary>A number that an object carries beside its fields, or the number itself.</summary>
    public long Number
    {
        get => Kind == JsonKind.Map ? bits : Long();
        set => bits = Kind == JsonKind.Map ? value : throw Wrong("an object");
    }

    public bool Has(string key) => Kind == JsonKind.Map && Fields.ContainsKey(key);
    public bool Has(int index) => Kind == JsonKind.List && (uint)index < (uint)Items.Count;

    /// <summary>One of the numbers in this list; of nothing else.</summary>
    public bool Holds(long number) => Kind == JsonKind.List && Items.Exists(item => item.Long() == number);

    [AllowNull]
    public JsonValue this[string key]
    {
        get => Kind == JsonKind.Map && Fields.TryGetValue(key, out var found) ? found : new(this, "." + key);
        set => (Kind == JsonKind.Map ? Fields : throw Wrong("an object"))[key] = Own(value);
    }

    /// <summary>The element at an index. Writing one past the end appends.</summary>
    [AllowNull]
    public JsonValue this[int index]
    {
        get => Has(index) ? Items[index] : new(this, $"[{index}]");
        set
        {
            var items = Kind == JsonKind.List ? Items : throw Wrong("a list");
            if (index == items.Count) items.Add(Own(value)); else items[index] = Own(value);
        }
    }

    public void Add(JsonValue? item) => (Kind == JsonKind.List ? Items : throw Wrong("a list")).Add(Own(item));
    public void Add(string key, JsonValue? item) => this[key] = item;
    /// <summary>False when there is such a field already.</summary>
    public bool TryAdd(string key, JsonValue? item) => (Kind == JsonKind.Map ? Fields : throw Wrong("an object")).TryAdd(key, Own(item));
    public bool Remove(string key) => Kind == JsonKind.Map && Fields.Remove(key);

    /// <summary>The fields of an object in their order; empty for every other kind.</summary>
    public IEnumerable<KeyValuePair<string, JsonValue>> Pairs => Kind == JsonKind.Map ? Fields : [];
    /// <summary>The field at an index, for loops that must not allocate.</summary>
    public KeyValuePair<string, JsonValue> Pair(int index) => Fields.GetAt(index);
    /// <summary>The elements of a list or the values of an object; empty for every other kind.</summary>
    public IEnumerator<JsonValue> GetEnumerator() => Kind switch
    {
        JsonKind.List => Items.GetEnumerator(),
        JsonKind.Map => Fields.Values.GetEnumerator(),
        _ => Enumerable.Empty<JsonValue>().GetEnumerator(),
    };
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    // Reading. Each form takes a key or an index, or reads the value itself; "or" answers for what is missing.

    public long Long() => Kind switch
    {
        JsonKind.Int => bits,
        JsonKind.Real when RealBits is >= -9.2e18 and <= 9.2e18 && Math.Floor(RealBits) == RealBits => (long)RealBits,
        _ => throw Wrong("a whole number"),
    };
    public int Int() => Long() is >= int.MinValue and <= int.MaxValue and var value ? (int)value : throw Wrong("a 32-bit number");
    public double Real() => Kind switch { JsonKind.Int => bits, JsonKind.Real => RealBits, _ => throw Wrong("a number") };
    public float Float() => (float)Real();
    public bool Bool() => Kind == JsonKind.Bool ? bits != 0 : throw Wrong("true or false");
    public string Text() => Kind == JsonKind.Text ? (string)data! : throw Wrong("a text");
    /// <summary>The elements; fails when this is no list.</summary>
    public IReadOnlyList<JsonValue> Elements() => Kind == JsonKind.List ? Items : throw Wrong("a list");
    /// <summary>The live object, or null when there is none of that type.</summary>
    public T? Live<T>() where T : class => Kind == JsonKind.None ? null : data as T;

    public long Long(string key) => this[key].Long();
    public long Long(int index) => this[index].Long();
    public int Int(string key) => this[key].Int();
    public int Int(int index) => this[index].Int();
    public double Real(string key) => this[key].Real();
    public double Real(int index) => this[index].Real();
    public float Float(string key) => this[key].Float();
    public float Float(int index) => this[index].Float();
    public bool Bool(string key) => this[key].Bool();
    public bool Bool(int index) => this[index].Bool();
    public string Text(string key) => this[key].Text();
    public string Text(int index) => this[index].Text();
    public IReadOnlyList<JsonValue> Elements(string key) => this[key].Elements();
    public IReadOnlyList<JsonValue> Elements(int index) => this[index].Elements();

    public long Long(string key, long or) => this[key] is { IsNone: false } found ? found.Long() : or;
    public int Int(string key, int or) => this[key] is { IsNone: false } found ? found.Int() : or;
    public double Real(string key, double or) => this[key] is { IsNone: false } found ? found.Real() : or;
    public bool Bool(string key, bool or) => this[key] is { IsNone: false } found ? found.Bool() : or;
    public string Text(string key, string or) => this[key] is { IsNone: false } found ? found.Text() : or;
    public int Int(int index, int or) => this[index] is { IsNone: false } found ? found.Int() : or;
    public long Long(int index, long or) => this[index] is { IsNone: false } found ? found.Long() : or;
    public string Text(int index, string or) => this[index] is { IsNone: false } found ? found.Text() : or;

    /// <summary>A deep copy; live objects stay shared.</summary>
    public JsonValue Copy()
    {
        switch (Kind)
        {
            case JsonKind.List: return ListOf(Items.Select(item => item.Copy()));
            case JsonKind.Map:
                var copy = new JsonValue { Number = bits };
                foreach (var (key, value) in Fields) copy[key] = value.Copy();
                return copy;
            default: return Kind == JsonKind.None ? Null : new(Kind, data, bits);
        }
    }

    /// <summary>Where in its document this value stands, such as ".heroes[3].id".</summary>
    public string Path
    {
        get
        {
            if (Kind == JsonKind.None) return parent!.Path + data;
            if (parent is null) return "";
            if (parent.Kind == JsonKind.List) return $"{parent.Path}[{parent.Items.IndexOf(this)}]";
            return parent.Path + "." + parent.Fields.FirstOrDefault(pair => ReferenceEquals(pair.Value, this)).Key;
        }
    }

    List<JsonValue> Items => (List<JsonValue>)data!;
    OrderedDictionary<string, JsonValue> Fields => (OrderedDictionary<string, JsonValue>)data!;
    double RealBits => BitConverter.Int64BitsToDouble(bits);

    JsonValue Own(JsonValue? value)
    {
        if (value is null || value.IsNone) value = new(JsonKind.Null);
        value.parent = this;
        return value;
    }

    JsonException Wrong(string wanted)
    {
        var path = Path;
        var found = Kind switch
        {
            JsonKind.None => "nothing",
            JsonKind.List or JsonKind.Map => Kind == JsonKind.List ? "a list" : "an object",
            JsonKind.Live => "an object of the program",
            _ => Show(ToString()),
        };
        return new JsonException($"{(path.Length == 0 ? "the document" : path.TrimStart('.'))} should be {wanted} and is {found}");
    }
    static string Show(string text) => text.Length <= 40 ? text : text[..40] + "…";

    public override string ToString() => JsonText.Write(this);
    /// <summary>What is neither a whole number nor a text, a list or an object.</summary>
    internal string Scalar() => Kind switch
    {
        JsonKind.Real => double.IsFinite(RealBits) ? RealBits.ToString("R", CultureInfo.InvariantCulture) : "null",
        JsonKind.Bool => bits != 0 ? "true" : "false",
        _ => "null",
    };
}

/// <summary>A document that cannot be read as asked. The message names the place.</summary>
public sealed class JsonException(string message) : Exception(message);
