using System.Collections.Concurrent;
using System.Text;

namespace Velmora.Engine;

// Small steps on the stack that readers, writers and handles share.
public sealed unsafe partial class Lua
{
    static readonly UTF8Encoding Utf8 = new(false);

    internal void Push(string? text)
    {
        if (text is null) { Native.lua_pushnil(state); return; }
        const int small = 512;
        var most = Utf8.GetMaxByteCount(text.Length);
        var bytes = most <= small ? stackalloc byte[small] : new byte[most];
        var length = Utf8.GetBytes(text, bytes);
        fixed (byte* start = bytes) Native.lua_pushlstring(state, start, (nuint)length);
    }

    internal string? Text(int index) => Bytes(index, out var bytes) ? Utf8.GetString(bytes) : null;

    /// <summary>The bytes of a text or number, valid while the value is on the stack.</summary>
    internal bool Bytes(int index, out ReadOnlySpan<byte> bytes)
    {
        nuint length;
        var start = Native.lua_tolstring(state, index, &length);
        bytes = new(start, (int)length);
        return start != null;
    }

    internal void PushHandle(LuaHandle handle)
    {
        if (handle.Reference == 0 || handle.Lua != this) throw new ScriptException("A script value was used after its release");
        Native.lua_rawgeti(state, Native.Registry, handle.Reference);
    }

    /// <summary>Replaces a table and a key on the stack by the value there. Only an inherited value costs a protected call.</summary>
    internal void Index()
    {
        if (Native.lua_type(state, -2) == LuaKind.Table)
        {
            Native.lua_pushvalue(state, -1);
            if (Native.lua_rawget(state, -3) != LuaKind.Nil || !HasMetatable(-3))
            {
                Native.lua_rotate(state, -3, 1);
                Native.lua_settop(state, -3);
                return;
            }
            Native.lua_settop(state, -2);
        }
        Prepare(index);
        Native.lua_rotate(state, -4, 2);
        Protected(Native.lua_gettop(state) - 4, 2, 1);
    }

    /// <summary>Sets a field: the table, the key and the value are on the stack.</summary>
    internal void Assign()
    {
        Prepare(assign);
        Native.lua_rotate(state, -5, 2);
        Protected(Native.lua_gettop(state) - 5, 3, 0);
    }

    bool HasMetatable(int index)
    {
        if (Native.lua_getmetatable(state, index) == 0) return false;
        Native.lua_settop(state, -2);
        return true;
    }

    /// <summary>Reads the value on top of the stack; nothing gives the default.</summary>
    internal T? Result<T>(object what)
    {
        var index = Native.lua_gettop(state);
        if (Native.lua_type(state, index) <= LuaKind.Nil) return default;
        try { return Reader.Read<T>(this, index); }
        catch (MismatchException problem) { throw new ScriptException($"{what} {problem.Fault}"); }
    }

    // Values that C# holds stand in Lua's registry under a number.

    readonly ConcurrentQueue<(int Reference, nint Identity)> abandoned = new();

    internal int Keep(int index)
    {
        while (abandoned.TryDequeue(out var gone))
        {
            if (callbacks.TryGetValue(gone.Identity, out var function) && !function.TryGetTarget(out _)) callbacks.Remove(gone.Identity);
            Native.luaL_unref(state, Native.Registry, gone.Reference);
        }
        Native.lua_pushvalue(state, index);
        return Native.luaL_ref(state, Native.Registry);
    }

    internal void Abandon(int reference, nint identity) { if (!closed) abandoned.Enqueue((reference, identity)); }

    // A function that crosses over again gives the same delegates, so that a listener can be removed.
    readonly Dictionary<nint, WeakReference<LuaFunction>> callbacks = [];

    internal LuaFunction Function(int index)
    {
        var identity = Native.lua_topointer(state, index);
        if (callbacks.TryGetValue(identity, out var known) && known.TryGetTarget(out var function)) return function;
        function = new(this, index);
        callbacks[identity] = new(function);
        return function;
    }
}
