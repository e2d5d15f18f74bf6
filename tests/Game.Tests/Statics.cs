using System.Reflection;
using System.Runtime.CompilerServices;
using Velmora.Engine;

namespace Velmora.Tests;

/// <summary>
/// Code belongs to its process: what one game has left in its static places, the next would find there. So whatever they hold is
/// noted before the first test and put back after each game, down to the fields of our objects and the contents of collections.
/// <para>
/// What it leaves alone: the platform layer's own stores, such as fonts and drawn pictures, while what others set there is put back;
/// static places of generic types and of the tests themselves; and whatever threads of the last game write later.
/// </para>
/// </summary>
public sealed class Statics
{
    const BindingFlags all = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly List<(FieldInfo Field, object? Of, object? Value)> fields = [];
    static readonly List<(Array Of, Array Copy)> arrays = [];
    static readonly List<Action> clears = [];

    /// <summary>Types that can't begin here, say for want of a library. Whoever uses them fails, and one test names them.</summary>
    public static List<string> Failures { get; } = [];

    public static void PutBack()
    {
        // They would write into the next game.
        SpinWait.SpinUntil(() => !Operation.AnyAtWork, TimeSpan.FromMinutes(1));
        foreach (var (field, of, value) in fields) field.SetValue(of, value);
        foreach (var (array, copy) in arrays) Array.Copy(copy, array, copy.Length);
        foreach (var clear in clears) clear();
    }

    public Statics()
    {
        using var world = new World();
        // Only ours lie there with their symbols.
        var ours = Directory.GetFiles(AppContext.BaseDirectory, "*.pdb").Select(Path.GetFileNameWithoutExtension)
            .Where(name => !name!.EndsWith(".Tests")).Select(name => Assembly.Load(name!)).ToArray();
        var types = ours.SelectMany(one => one.GetTypes()).Where(type => !type.ContainsGenericParameters && !type.Name.StartsWith('<'))
            .Where(Begins).ToArray();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        foreach (var type in types) Note(type, null);

        // What a type makes by itself it makes now.
        static bool Begins(Type type)
        {
            try
            {
                RuntimeHelpers.RunClassConstructor(type.TypeHandle);
                return true;
            }
            catch (TypeInitializationException problem)
            {
                Failures.Add($"{problem.TypeName}: {problem.GetBaseException().Message}");
                return false;
            }
        }

        void Note(Type type, object? of)
        {
            foreach (var field in type.GetFields(all | (of is null ? BindingFlags.Static : BindingFlags.Instance)))
            {
                if (field.IsLiteral || field.FieldType.IsPointer || of is null && IsStore(field)) continue;
                var value = field.GetValue(of);
                if (!field.IsInitOnly && of is not ValueType) fields.Add((field, of, value));
                Follow(value);
            }
        }

        // Behind properties and events that others may set, the compiler makes the field.
        static bool IsStore(FieldInfo field) => field.DeclaringType!.Assembly == typeof(World).Assembly
            && (field.IsInitOnly || !field.IsDefined(typeof(CompilerGeneratedAttribute)));

        // Into our own objects and plain collections. What others have made is theirs.
        void Follow(object? value)
        {
            if (value is null or string || value.GetType() is { IsPrimitive: true } or { IsEnum: true }) return;
            var type = value.GetType();
            if (!type.IsValueType && !seen.Add(value)) return;
            if (value is Delegate call)
                foreach (var one in call.GetInvocationList()) Follow(one.Target);
            else if (value is Array array)
            {
                arrays.Add((array, (Array)array.Clone()));
                if (type.GetElementType()!.IsPrimitive) return;
                foreach (var item in array) Follow(item);
            }
            // Their own fields are handles. None of them has anything before the first game.
            else if (type.Name == typeof(ConditionalWeakTable<,>).Name)
                clears.Add(type.GetMethod("Clear")!.CreateDelegate<Action>(value));
            else if (type.IsValueType || ours.Contains(type.Assembly) || type.Name == typeof(Lazy<>).Name
                || type.Namespace!.StartsWith("System.Collections"))
                for (var part = type; part is not null; part = part.BaseType) Note(part, value);
        }
    }
}
