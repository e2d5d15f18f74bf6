using System.Collections.Concurrent;
using System.Reflection;

namespace Velmora.Engine;

/// <summary>
/// What one name of a type means to scripts: a constant, a method with its overloads, or a property with getter and setter.
/// </summary>
sealed class ScriptMember
{
    const BindingFlags declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static
        | BindingFlags.DeclaredOnly;
    const string constructor = "new";

    static readonly ConcurrentDictionary<(Type, bool, string), ScriptMember?> known = new();
    // Weak, for each holds whatever is known of its type, some 4 MB together. Once a place's scripts have run, few ask again.
    static readonly ConcurrentDictionary<Type, WeakReference<ILookup<string, MemberInfo>>> levels = new();

    public object? Constant { get; private init; }
    public ScriptCall? Method { get; private init; }
    /// <summary>
    /// The most values that a call of the method takes, the object included; -1 when there is no limit or several results.
    /// </summary>
    public int Width { get; private init; }
    public ScriptCall? Getter { get; private init; }
    public ScriptCall? Setter { get; private init; }

    /// <summary>Null when scripts may not use such a member.</summary>
    public static ScriptMember? Of(Type type, bool isStatic, string name) =>
        known.GetOrAdd((type, isStatic, name), key => Make(key.Item1, key.Item2, key.Item3));

    static ScriptMember? Make(Type type, bool isStatic, string name)
    {
        var found = Levels(type, isStatic && name == constructor).SelectMany(level => Open(level)[name])
            .Where(member => IsStatic(member) == isStatic).ToArray();
        if (found.Length == 0) return null;
        var title = $"{type.Name}.{name}";
        switch (found[0])
        {
            case FieldInfo { IsLiteral: true } field when field.GetRawConstantValue() is { } value: return new() { Constant = value };
            case MethodBase:
                // An override or a hiding method stands before the one it replaces.
                var methods = found.OfType<MethodBase>()
                    .DistinctBy(method => string.Join(',', method.GetParameters().Select(parameter => parameter.ParameterType))).ToArray();
                return new() { Method = Bridge.Method(title, methods), Width = Bridge.Width(methods) };
            default: return new() { Getter = Bridge.Getter(title, found[0]), Setter = Bridge.Setter(title, found[0]) };
        }
    }

    static IEnumerable<Type> Levels(Type type, bool only)
    {
        for (var level = type; level is not null; level = only ? null : level.BaseType) yield return level;
        if (!only) foreach (var part in type.GetInterfaces()) yield return part;
    }

    static ILookup<string, MemberInfo> Open(Type level)
    {
        if (levels.TryGetValue(level, out var known) && known.TryGetTarget(out var members)) return members;
        levels[level] = new(members = Read(level));
        return members;
    }

    static ILookup<string, MemberInfo> Read(Type level)
    {
        var open = Exposed.IsOpen(level);
        return level.GetMembers(declared)
            .Where(member => member is not (Type or EventInfo)
                && !(member is MethodBase method && (method.IsGenericMethod || method.GetParameters().Any(CannotCross))))
            .Select(member => (Member: member, Mark: member.GetCustomAttribute<ScriptedAttribute>(false)))
            .Where(entry => entry.Mark is not null || open && IsPublic(entry.Member))
            .ToLookup(entry => entry.Mark?.Name ?? (entry.Member is ConstructorInfo ? constructor : entry.Member.Name),
                entry => entry.Member);
    }

    // Spans and pointers exist on the stack of C# only.
    static bool CannotCross(ParameterInfo parameter) => parameter.ParameterType is { IsByRefLike: true } or { IsPointer: true };

    static bool IsPublic(MemberInfo member) => member switch
    {
        MethodBase method => method.IsPublic,
        FieldInfo field => field.IsPublic,
        PropertyInfo property => property.GetAccessors().Length > 0,
        _ => false,
    };

    // A constructor is called on the type.
    static bool IsStatic(MemberInfo member) => member switch
    {
        ConstructorInfo made => !made.IsStatic,
        MethodInfo method => method.IsStatic,
        FieldInfo field => field.IsStatic,
        PropertyInfo property => property.GetAccessors(true)[0].IsStatic,
        _ => false,
    };
}
