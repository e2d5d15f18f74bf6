using System.Reflection;
using System.Runtime.CompilerServices;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>
/// The code of the game belongs to the process: what one game has left in its static places, the next would find there.
/// So whatever they hold is noted before the first test, and put back after each.
/// </summary>
public sealed class Statics
{
    const BindingFlags all = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly List<(FieldInfo Field, object? Of, object? Value)> fields = [];
    static readonly List<(Array Of, Array Copy)> arrays = [];

    public static void PutBack()
    {
        foreach (var (field, of, value) in fields) field.SetValue(of, value);
        foreach (var (array, copy) in arrays) Array.Copy(copy, array, copy.Length);
    }

    public Statics()
    {
        using var world = new World();
        Assembly[] ours = [typeof(GameMgr).Assembly, typeof(BattleStage).Assembly, typeof(DataTableMgr).Assembly];
        var types = ours.SelectMany(one => one.GetTypes()).Where(type => !type.ContainsGenericParameters && !type.Name.StartsWith('<'))
            .ToArray();
        // What they make by themselves they make now.
        foreach (var type in types) RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        foreach (var type in types) Note(type, null);

        void Note(Type type, object? of)
        {
            foreach (var field in type.GetFields(all | (of is null ? BindingFlags.Static : BindingFlags.Instance)))
            {
                if (field.IsLiteral || field.FieldType.IsPointer) continue;
                var value = field.GetValue(of);
                if (!field.IsInitOnly && of is not ValueType) fields.Add((field, of, value));
                Follow(value);
            }
        }

        // Into our own objects and plain collections. What others have made is theirs.
        void Follow(object? value)
        {
            if (value is null or string or Delegate || value.GetType() is { IsPrimitive: true } or { IsEnum: true }) return;
            var type = value.GetType();
            if (!type.IsValueType && !seen.Add(value)) return;
            if (value is Array array)
            {
                arrays.Add((array, (Array)array.Clone()));
                if (type.GetElementType()!.IsPrimitive) return;
                foreach (var item in array) Follow(item);
            }
            else if (type.IsValueType || ours.Contains(type.Assembly) || type.Namespace == "System.Collections.Generic")
                for (var part = type; part is not null; part = part.BaseType) Note(part, value);
        }
    }
}
