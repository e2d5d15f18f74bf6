/*
 * Makes the public members of a component reachable by name as text. All walks the class by
 * reflection and yields a Switch for each value or operation, going into fields that hold settings
 * objects. A Switch keeps the object and the member, so Value, Text, Write and Call act on the
 * live object. Callers should look at IsCall and IsFixed before they write.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Velmora.Game;

/// <summary>
/// One public member of a component, or of the settings that it holds: a value that is read or written as text, or an operation
/// that is called.
/// </summary>
sealed record Switch(object Of, MemberInfo Member, string Name)
{
    static readonly Type[] written = [typeof(string), typeof(Vector3), typeof(Node)];
    /// <summary>
    /// DeclaredOnly leaves out what base classes declare, which is why All adds Enabled by hand.
    /// </summary>
    const BindingFlags own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>Its own switch first, then what its class declares: values, then operations.</summary>
    public static IEnumerable<Switch> All(Component tool) =>
        Members(tool, "").Prepend(new(tool, typeof(Component).GetProperty(nameof(Component.Enabled))!, nameof(Component.Enabled)));

    /// <summary>
    /// A settings object is replaced by its own members, with the field's title in front. A field
    /// "view" whose object has "angle" gives "view angle"; the second entry of an array gives "2
    /// angle".
    /// </summary>
    static IEnumerable<Switch> Members(object of, string before) => of.GetType().GetFields(own).Cast<MemberInfo>()
        .Concat(of.GetType().GetProperties(own).Where(property => property.CanRead && property.GetIndexParameters().Length == 0))
        .Concat(of.GetType().GetMethods(own).Where(IsOrder))
        .SelectMany(member => Settings(of, member) is { Length: > 0 } records
            ? records.Index().SelectMany(entry => Members(entry.Item, before + Title(member, entry.Index)))
            : [new(of, member, before + member.Name)]);

    static string Title(MemberInfo member, int place) =>
        member is FieldInfo { FieldType.IsArray: true } ? $"{place + 1} " : $"{member.Name} ";

    /// <summary>Records of settings in a field are shown field by field.</summary>
    static object[] Settings(object of, MemberInfo member)
    {
        // Arrays of classes count as many values, while an array such as int[] is one object and
        // stays a plain member. Null gives no values, so the field is listed itself.
        object[] values = (member as FieldInfo)?.GetValue(of) switch { object[] many => many, { } one => [one], _ => [] };
        return Array.TrueForAll(values, IsRecord) ? values : [];

        // It must be a class: a struct would be boxed here, and writing would change only the
        // copy.
        static bool IsRecord(object value) => value.GetType() is { IsClass: true } type && type.Namespace == typeof(Switch).Namespace
            && !type.IsSubclassOf(typeof(Component)) && type.GetFields(own).Any(field => field.FieldType.IsPrimitive && !field.IsInitOnly);
    }

    /// <summary>
    /// Leaves out property accessors and overrides, and anything that Call could not invoke without
    /// arguments.
    /// </summary>
    static bool IsOrder(MethodInfo method) =>
        !method.IsSpecialName && method.ReturnType == typeof(void) && method.GetParameters().Length == 0
        && method == method.GetBaseDefinition();

    public Type Type => (Member as FieldInfo)?.FieldType ?? (Member as PropertyInfo)?.PropertyType ?? typeof(void);
    public bool IsCall => Member is MethodInfo;
    /// <summary>
    /// Operations come out as fixed too, since their Type is void.
    /// </summary>
    public bool IsFixed => Member is FieldInfo { IsInitOnly: true } or PropertyInfo { SetMethod.IsPublic: not true }
        || !(Type.IsPrimitive || Type.IsEnum || written.Contains(Type));

    public object? Value
    {
        get => Member is FieldInfo place ? place.GetValue(Of) : (Member as PropertyInfo)?.GetValue(Of);
        set { if (Member is FieldInfo place) place.SetValue(Of, value); else (Member as PropertyInfo)?.SetValue(Of, value); }
    }

    /// <summary>
    /// Invariant culture and spaces between numbers let Write read a vector back, to three
    /// decimals. A collection shows only its count.
    /// </summary>
    public string Text => Value switch
    {
        null => "",
        Vector3 place => string.Create(CultureInfo.InvariantCulture, $"{place.X:0.###} {place.Y:0.###} {place.Z:0.###}"),
        string text => text,
        ICollection many => $"{many.Count}",
        var other => Convert.ToString(other, CultureInfo.InvariantCulture) ?? "",
    };

    /// <summary>Takes a written value; false when it is none of its kind.</summary>
    public bool Write(string text)
    {
        try
        {
            // Assigned only after the text was converted, so a refused text leaves the old value.
            // "300" for a byte overflows and gives false. An exception from a property's own
            // setter comes wrapped by reflection and is not caught here.
            Value = Type.IsEnum ? Enum.Parse(Type, text, ignoreCase: true)
                : Type == typeof(Vector3) ? Place(text)
                : Type == typeof(Node) ? Found(text)
                : Convert.ChangeType(text, Type, CultureInfo.InvariantCulture);
        }
        catch (Exception problem) when (problem is FormatException or OverflowException or ArgumentException) { return false; }
        return true;
    }

    /// <summary>
    /// Empty text clears the reference. An unknown path throws, so that Write returns false instead
    /// of storing null.
    /// </summary>
    static Node? Found(string path) =>
        path.Length == 0 ? null : World.Current.Scenes.FindActive(path) ?? throw new FormatException("no such node");

    static Vector3 Place(string text)
    {
        // Repeated spaces do not count: "1  2 3" is a vector, "1 2" is refused.
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        float Part(int i) => float.Parse(parts[i], CultureInfo.InvariantCulture);
        return parts.Length == 3 ? new(Part(0), Part(1), Part(2)) : throw new FormatException("three numbers");
    }

    /// <summary>
    /// Does nothing for a value. IsOrder admitted only methods without parameters, so null will do
    /// for the arguments.
    /// </summary>
    public void Call() => (Member as MethodInfo)?.Invoke(Of, null);
}
