using System.Collections.Concurrent;
using System.Reflection;

namespace Velmora.Game;

/// <summary>
/// On a field of a page: what the page is opened with under this name.
/// <code>
/// [Opened("gem")] readonly GemItem gem = null!;      // there is no page without it: it closes
/// [Opened("hero")] readonly PlayerActor? hero;       // may be missing
/// [Opened("tab")] readonly int tab = Gems;           // so it is when nothing is said
/// </code>
/// Filled at each opening, before <see cref="UIBasePage.InitOpenParam"/>. Objects are given as they are or by their number:
/// see <see cref="ByIdAttribute"/>. Upper and lower case don't count. An array of numbers takes a name with "{i}", which counts up.
/// </summary>
/// <param name="names">The first of them that is given counts.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OpenedAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
    /// <summary>The first number in place of "{i}".</summary>
    public int First { get; init; }
}

/// <summary>What a page wants to be opened with.</summary>
static class Parameters
{
    sealed record Wanted(FieldInfo Field, OpenedAttribute Opened, bool MayMiss);
    static readonly ConcurrentDictionary<Type, Wanted[]> known = new();
    static readonly Lazy<Registration[]> finders = new(() => [.. Registry.Of<ByIdAttribute>()]);

    static Wanted[] Of(Type page) => known.GetOrAdd(page, static page =>
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var nullable = new NullabilityInfoContext();
        var all = new List<Wanted>();
        for (var at = page; at != typeof(UIBasePage) && at is not null; at = at.BaseType)
            foreach (var field in at.GetFields(own))
                if (field.GetCustomAttribute<OpenedAttribute>() is { } opened)
                    all.Add(new(field, opened, nullable.Create(field).WriteState == NullabilityState.Nullable));
        return [.. all];
    });

    /// <summary>What every page can be opened with: how it comes, and what becomes of those that are there.</summary>
    internal static readonly string[] ForAll =
        ["overlap", "skip", "clean", "hideAll", "hideChatPage", "skipCloseAnimation", "sortingOrder", "MostTop"];

    internal static IEnumerable<string> Names(Type page) => Of(page).SelectMany(wanted => wanted.Opened.Names);

    /// <summary>What the fields are when nothing is said.</summary>
    internal static object?[] Made(UIBasePage page) => [.. Of(page.GetType()).Select(wanted => wanted.Field.GetValue(page))];

    /// <returns>Whether there is all that the page can't do without.</returns>
    internal static bool Take(UIBasePage page, JsonValue? given, object?[] made)
    {
        var complete = true;
        foreach (var (place, wanted) in Of(page.GetType()).Index())
        {
            var taken = Read(given, wanted) ?? made[place];
            wanted.Field.SetValue(page, taken);
            complete &= taken is not null || wanted.MayMiss;
        }
        return complete;
    }

    static object? Read(JsonValue? given, Wanted wanted)
    {
        if (wanted.Opened.Names[0].Contains("{i}")) return Numbered(given, wanted.Opened.Names[0], wanted.Opened.First).ToArray();
        var value = wanted.Opened.Names.Select(name => Find(given, name)).FirstOrDefault(found => found is not null);
        return value is null ? null : Read(value, wanted.Field.FieldType);
    }

    static IEnumerable<int> Numbered(JsonValue? given, string name, int first)
    {
        for (var i = first; Find(given, name.Replace("{i}", $"{i}")) is { } number; i++) yield return number.Int();
    }

    static JsonValue? Find(JsonValue? given, string name)
    {
        if (given?[name] is { IsNone: false } found) return found;
        var alike = given?.Pairs.FirstOrDefault(pair => pair.Key.Equals(name, StringComparison.OrdinalIgnoreCase)).Value;
        return alike is { IsNone: false } ? alike : null;
    }

    static object? Read(JsonValue value, Type kind)
    {
        kind = Nullable.GetUnderlyingType(kind) ?? kind;
        if (kind == typeof(JsonValue)) return value;
        if (kind == typeof(string)) return value.Text();
        if (kind == typeof(bool)) return value.Kind == JsonKind.Bool ? value.Bool() : !value.IsNumber || value.Long() != 0;
        if (kind == typeof(int)) return value.Int();
        if (kind == typeof(long)) return Number(value);
        if (kind == typeof(float)) return value.Float();
        if (value.Kind == JsonKind.Live) return value.Live<object>() is { } live && kind.IsInstanceOfType(live) ? live : null;
        if (kind == typeof(ProtoItemInfo[])) return ProtoItemInfo.ParseArray(value);
        return Find(kind, Number(value));
    }

    static object? Find(Type kind, long id)
    {
        var finder = finders.Value.First(finder => finder.Method!.Method.ReturnType.IsAssignableFrom(kind)).Method;
        var found = finder is Func<int, object?> small ? small((int)id) : ((Func<long, object?>)finder!)(id);
        return kind.IsInstanceOfType(found) ? found : null;
    }

    // Some write the ids of captains as texts.
    static long Number(JsonValue value) =>
        value.Kind != JsonKind.Text ? value.Long() : long.TryParse(value.Text(), out var number) ? number : 0;
}
