using System.Numerics;
using System.Reflection;

namespace Velmora.Engine;

/// <summary>
/// The types that scripts can name. A generator tells their names when an assembly is first used; a type itself is looked at
/// when a script first needs it, so hundreds of them cost nothing at the start.
/// </summary>
public static class Exposed
{
    static readonly Dictionary<string, Func<Type?>> types = [];
    static readonly HashSet<string> scopes = [];
    static readonly HashSet<Type> foreign = [];
    static readonly List<Type> numbered = [];
    static readonly Dictionary<Type, int> numbers = [];

    static Exposed()
    {
        foreach (var type in new[] { typeof(Vector2), typeof(Vector3), typeof(Quaternion) }) Add(type);
    }

    /// <summary>Opens the public members of a type that is not ours to mark.</summary>
    public static void Add(Type type)
    {
        lock (types) foreign.Add(type);
        Add(type.Name, () => type);
    }

    /// <summary>Used by generated code: pairs of the path that scripts use and the full name of the type.</summary>
    public static void Add(Assembly assembly, params ReadOnlySpan<string> names)
    {
        for (var i = 0; i < names.Length; i += 2)
        {
            var name = names[i + 1];
            Add(names[i], () => assembly.GetType(name));
        }
    }

    static void Add(string path, Func<Type?> type)
    {
        lock (types)
        {
            types[path] = type;
            for (var dot = path.LastIndexOf('.'); dot > 0; dot = path.LastIndexOf('.', dot - 1)) scopes.Add(path[..dot]);
        }
    }

    internal static Type? Find(string path) { lock (types) return types.TryGetValue(path, out var type) ? type() : null; }
    internal static bool IsScope(string path) { lock (types) return scopes.Contains(path); }
    internal static bool IsOpen(Type type)
    {
        lock (types) return foreign.Contains(type) || type.IsDefined(typeof(ScriptedAttribute), false);
    }

    internal static int Number(Type type)
    {
        lock (types)
        {
            if (!numbers.TryGetValue(type, out var number))
            {
                numbers[type] = number = numbered.Count;
                numbered.Add(type);
            }
            return number;
        }
    }
    internal static Type Numbered(int number) { lock (types) return numbered[number]; }
}
