namespace Velmora.Engine;

/// <summary>A table of the scripts. Fields that it inherits through its metatable count as its own.</summary>
public sealed class LuaTable : LuaHandle
{
    internal LuaTable(Lua lua, int index) : base(lua, index) { }

    /// <summary>The value under exactly this key, as it comes; null when there is none. Setting null removes it.</summary>
    public object? this[object key]
    {
        get => Get<object>(key);
        set
        {
            var top = Lua.Begin();
            try
            {
                Lua.Push(this);
                Lua.Push(key);
                Lua.Push(value);
                Lua.Assign();
            }
            finally { Lua.End(top); }
        }
    }

    /// <summary>
    /// The value under exactly this key; the default when there is none. Tables become lists, dictionaries or documents if asked for.
    /// </summary>
    public T? Get<T>(object key)
    {
        var top = Lua.Begin();
        try
        {
            Lua.Push(this);
            Lua.Push(key);
            Lua.Index();
            return Lua.Result<T>(key);
        }
        finally { Lua.End(top); }
    }

    /// <summary>The table itself as a list, dictionary or <see cref="JsonValue"/>.</summary>
    public T As<T>()
    {
        var top = Lua.Begin();
        try
        {
            Lua.Push(this);
            return Lua.Result<T>("the table")!;
        }
        finally { Lua.End(top); }
    }

    /// <summary>Calls a function of the table with the table first, as <c>table:Name(...)</c> does in a script.</summary>
    public object?[] Call(string name, params ReadOnlySpan<object?> arguments)
    {
        using var function = Get<LuaFunction>(name) ?? throw new ScriptException($"The table has no function {name}");
        return function.Call([this, .. arguments]);
    }

    /// <summary>The number of elements of a list.</summary>
    public int Count
    {
        get
        {
            var top = Lua.Begin();
            try
            {
                Lua.Push(this);
                return (int)Native.lua_rawlen(Lua.state, -1);
            }
            finally { Lua.End(top); }
        }
    }
}
