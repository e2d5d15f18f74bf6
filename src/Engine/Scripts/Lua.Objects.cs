using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Engine;

// Objects of the program in the hands of scripts. Lua holds a number, which stands for the object until Lua has no use for it.
public sealed unsafe partial class Lua
{
    readonly List<object?> objects = [];
    readonly Stack<int> free = new();
    readonly Dictionary<object, int> numbers = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<Type, LuaTable> metatables = [];

    /// <summary>How many objects of the program the scripts hold.</summary>
    public int Held => objects.Count - free.Count;

    internal void PushObject(object thing)
    {
        if (thing is IMortal { IsAlive: false }) { Native.lua_pushnil(state); return; }
        // Structs are copies, and have no identity to keep.
        var same = thing is not ValueType;
        if (same && numbers.TryGetValue(thing, out var number))
        {
            PushHandle(values);
            if (Native.lua_rawgeti(state, -1, number) == LuaKind.Object)
            {
                Native.lua_rotate(state, -2, 1);
                Native.lua_settop(state, -2);
                return;
            }
            Native.lua_settop(state, -3);
        }

        var type = thing.GetType();
        if (!metatables.TryGetValue(type, out var metatable)) metatables[type] = metatable = Describe(makeObject, type);
        // Lua may collect, and so call Forget, whenever it allocates. The lists are changed only after that.
        var place = (int*)Native.lua_newuserdatauv(state, sizeof(int), 0);
        if (!free.TryPop(out number))
        {
            number = objects.Count;
            objects.Add(null);
        }
        *place = number;
        objects[number] = thing;
        PushHandle(metatable);
        Native.lua_setmetatable(state, -2);
        if (!same) return;
        numbers[thing] = number;
        PushHandle(values);
        Native.lua_pushvalue(state, -2);
        Native.lua_rawseti(state, -2, number);
        Native.lua_settop(state, -2);
    }

    /// <summary>The object at a place of the stack, dead or alive; null for every other kind of value.</summary>
    internal object? Object(int index)
    {
        var place = Native.lua_touserdata(state, index);
        return place > failed ? objects[*(int*)place] : null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Forget(nint state)
    {
        var lua = Unsafe.As<Lua>(GCHandle.FromIntPtr(Own(state)).Target!);
        var number = *(int*)Native.lua_touserdata(state, 1);
        var thing = lua.objects[number]!;
        lua.objects[number] = null;
        lua.free.Push(number);
        // The object may have come back under a new number meanwhile.
        if (thing is not ValueType && lua.numbers.TryGetValue(thing, out var now) && now == number) lua.numbers.Remove(thing);
        return 0;
    }

    LuaTable Describe(LuaFunction make, Type type)
    {
        var top = Begin();
        try
        {
            Prepare(make);
            Native.lua_pushinteger(state, Exposed.Number(type));
            Push(type.Name);
            Native.lua_pushboolean(state, Collection.Is(type) ? 1 : 0);
            Native.lua_pushboolean(state, type.IsValueType ? 1 : 0);
            Protected(top, 4, 1);
            return new(this, -1);
        }
        finally { End(top); }
    }
}
