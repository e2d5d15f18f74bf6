/*
 * Carries out indexing, assignment, counting and key listing when a script treats a C# collection
 * like a table. The collection stands at stack place 1, the key at 2 and a new value at 3. Place
 * turns list positions into C# indexes, Key reads map keys, and Part tells which type a key or
 * value must be read as. Each entry method returns the number of its results.
 */
using System.Collections;
using System.Collections.Concurrent;

namespace Velmora.Engine;

/// <summary>Lets scripts use lists, arrays, dictionaries and documents like tables. Lists count from 1; setting nil removes.</summary>
static class Collection
{
    public static bool Is(Type type) => type == typeof(JsonValue) || typeof(IList).IsAssignableFrom(type)
        || typeof(IDictionary).IsAssignableFrom(type);

    public static int Item(Lua lua)
    {
        switch (lua.Object(1))
        {
            case JsonValue { Kind: JsonKind.List } json: lua.Push(Place(lua) is var place && json.Has(place) ? json[place] : null); break;
            case JsonValue json: lua.Push(json[Reader.Text(lua, 2) ?? ""]); break;
            case IDictionary map: lua.Push(map[Key(lua, map)]); break;
            // Reading outside the list gives null instead of an exception: list[0] becomes index
            // -1 and is caught here.
            case IList list: lua.Push(Place(lua) is var at && at >= 0 && at < list.Count ? list[at] : null); break;
        }
        return 1;
    }

    public static int Assign(Lua lua)
    {
        var empty = !Reader.Has(lua, 3);
        switch (lua.Object(1))
        {
            // This case precedes the removing ones, so setting nil in a JSON list assigns to the
            // place and removes nothing.
            case JsonValue { Kind: JsonKind.List } json: json[Place(lua)] = Reader.Json(lua, 3); break;
            case JsonValue json when empty: json.Remove(Reader.Text(lua, 2) ?? ""); break;
            case JsonValue json: json[Reader.Text(lua, 2) ?? ""] = Reader.Json(lua, 3); break;
            case IDictionary map when empty: map.Remove(Key(lua, map)); break;
            case IDictionary map: map[Key(lua, map)] = Reader.Read(lua, 3, Part(map, 1)); break;
            case IList list:
                var place = Place(lua);
                // In a list of three, list[3] = nil removes the last item and list[4] = x appends.
                // An array has a fixed size, so nil at its end is assigned like a value.
                if (empty && place == list.Count - 1 && !list.IsFixedSize) list.RemoveAt(place);
                else if (place == list.Count) list.Add(Reader.Read(lua, 3, Part(list, 0)));
                else list[place] = Reader.Read(lua, 3, Part(list, 0));
                break;
        }
        return 0;
    }

    public static int Count(Lua lua)
    {
        // The 0L makes the whole switch a long, so the int counts are widened before they are
        // pushed.
        lua.Push(lua.Object(1) switch { JsonValue json => json.Count, ICollection items => items.Count, _ => 0L });
        return 1;
    }

    /// <summary>A table of all keys, so that a script may change the collection while it walks through.</summary>
    public static int Keys(Lua lua)
    {
        IEnumerable keys = lua.Object(1) switch
        {
            JsonValue { Kind: JsonKind.Map } json => json.Pairs.Select(pair => pair.Key),
            JsonValue json => Enumerable.Range(1, json.Count),
            IDictionary map => map.Keys,
            IList list => Enumerable.Range(1, list.Count),
            _ => Array.Empty<int>(),
        };
        Native.lua_createtable(lua.state, 0, 0);
        var place = 0;
        foreach (var key in keys)
        {
            lua.Push(key);
            // The table lies below the key just pushed, at -2; the call pops the key, so the table
            // is on top again for the next round.
            Native.lua_rawseti(lua.state, -2, ++place);
        }
        return 1;
    }

    /// <summary>
    /// The type is tested without conversion, so even the text "1" is refused. Position 1 becomes
    /// index 0.
    /// </summary>
    static int Place(Lua lua) => Native.lua_type(lua.state, 2) == LuaKind.Number ? Reader.Whole<int>(lua, 2) - 1
        : throw new ScriptException($"A list has no {Reader.Text(lua, 2)}: use #list, list[1], pairs and the functions of table");

    static object Key(Lua lua, IDictionary map) => Reader.Read(lua, 2, Part(map, 0)) ?? "";

    /// <summary>What a list holds, or the keys (0) and values (1) of a map.</summary>
    static Type Part(object collection, int part) => parts.GetOrAdd(collection.GetType(), static type =>
    {
        // List<string> gives [string] and Dictionary<int, string> gives [int, string]. Collections
        // without a generic interface give object twice, so that part 1 exists for maps too.
        if (type.IsArray) return [type.GetElementType()!];
        var shape = typeof(IDictionary).IsAssignableFrom(type) ? typeof(IDictionary<,>) : typeof(IList<>);
        return type.GetInterfaces()
            .FirstOrDefault(found => found.IsGenericType && found.GetGenericTypeDefinition() == shape)?.GetGenericArguments()
            ?? [typeof(object), typeof(object)];
    })[part];
    static readonly ConcurrentDictionary<Type, Type[]> parts = new();
}
