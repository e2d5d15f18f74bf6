using System.Globalization;

namespace Velmora.Engine;

// Tables where C# wants a collection. A collection of the program that a script hands back is used as it is.
static unsafe partial class Reader
{
    const int deepest = 100;

    public static T[]? Array<T>(Lua lua, int index) => lua.Object(index) is T[] same ? same : Items<List<T>, T>(lua, index)?.ToArray();

    public static TList? Items<TList, T>(Lua lua, int index) where TList : class
    {
        if (lua.Object(index) is TList same) return same;
        if (!Kind(lua, index, LuaKind.Table, "a list")) return null;
        var items = new List<T>();
        var (state, top) = Open(lua);
        for (var i = 1; i <= (int)Native.lua_rawlen(state, index); i++)
        {
            Native.lua_rawgeti(state, index, i);
            items.Add(Item<T>(lua, top + 1, i));
            Native.lua_settop(state, top);
        }
        return items as TList;
    }

    public static TMap? Map<TMap, TKey, T>(Lua lua, int index) where TMap : class where TKey : notnull
    {
        if (lua.Object(index) is TMap same) return same;
        if (!Kind(lua, index, LuaKind.Table, "a table")) return null;
        var items = new Dictionary<TKey, T>();
        foreach (var (key, value) in Pairs(lua, index)) items[Item<TKey>(lua, key, "a key")] = Item<T>(lua, value, "a value");
        return items as TMap;
    }

    /// <summary>All arguments from a place on.</summary>
    public static T[] Rest<T>(Lua lua, int index)
    {
        var rest = new T[Math.Max(0, Native.lua_gettop(lua.state) - index + 1)];
        for (var i = 0; i < rest.Length; i++) rest[i] = Read<T>(lua, index + i);
        return rest;
    }

    /// <summary>
    /// A table whose keys are whole numbers from 1 becomes a list, with null in its gaps; every other one, also the empty one, an object.
    /// </summary>
    public static JsonValue? Json(Lua lua, int index) => Has(lua, index) ? Json(lua, index, 0) : null;

    static JsonValue Json(Lua lua, int index, int depth)
    {
        var kind = Native.lua_type(lua.state, index);
        if (kind != LuaKind.Table)
            return Any(lua, index) switch
            {
                null => JsonValue.Null,
                bool flag => flag,
                int whole => whole,
                long whole => whole,
                double real => real,
                string text => text,
                var thing => JsonValue.Live(thing),
            };
        if (depth > deepest) throw new ScriptException("A table holds itself, or too many others within each other");

        var fields = new List<(object Key, JsonValue Value)>();
        long last = 0;
        foreach (var (key, value) in Pairs(lua, index))
        {
            var name = Any(lua, key)!;
            last = last >= 0 && Place(name) is > 0 and var at ? Math.Max(last, at) : -1;
            fields.Add((name, Json(lua, value, depth + 1)));
        }
        // Ids as keys are no list.
        if (last <= 0 || last > fields.Count * 2 + 8)
        {
            var map = JsonValue.Map();
            // Tables have another order in each run; the document shall not.
            foreach (var (key, value) in fields.Select(
                field => (Key: Convert.ToString(field.Key, CultureInfo.InvariantCulture)!, field.Value)).OrderBy(field => field.Key,
                    StringComparer.Ordinal))
                map[key] = value;
            return map;
        }
        var list = new JsonValue?[last];
        foreach (var (key, value) in fields) list[Place(key) - 1] = value;
        return JsonValue.List(list);

        static long Place(object key) => key switch { int whole => whole, long whole => whole, _ => 0 };
    }

    static T Item<T>(Lua lua, int index, object key)
    {
        try { return Read<T>(lua, index); }
        catch (MismatchException problem) { throw new ScriptException($"{(key is int ? $"element {key}" : key)} {problem.Fault}"); }
    }

    static (nint state, int top) Open(Lua lua) =>
        Native.lua_checkstack(lua.state, 8) != 0 ? (lua.state, Native.lua_gettop(lua.state))
            : throw new ScriptException("Too many tables within each other");

    /// <summary>The places of each key and value. The key is a copy, since reading a number as text changes it on the stack.</summary>
    static IEnumerable<(int Key, int Value)> Pairs(Lua lua, int index)
    {
        var (state, top) = Open(lua);
        Native.lua_pushnil(state);
        while (Native.lua_next(state, index) != 0)
        {
            Native.lua_pushvalue(state, top + 1);
            yield return (top + 3, top + 2);
            Native.lua_settop(state, top + 1);
        }
    }
}
