using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>
/// The runtime of the scripts. They see what is marked <see cref="ScriptedAttribute"/> and nothing else of the program or the machine.
/// Everything here belongs to the thread that made it.
/// </summary>
/// <remarks>
/// Lists, arrays, dictionaries and <see cref="JsonValue"/> look like tables: counted from 1, with #, pairs and ipairs. Where a method
/// wants one of them, a table will do. Optional arguments may be left out, out parameters follow the result.
/// </remarks>
public sealed unsafe partial class Lua : IMortal, IDisposable
{
    readonly Func<string, string?> texts;
    readonly nint main;
    // The Lua thread that runs now: the main one or a coroutine. Never keep it beyond a call.
    internal nint state;
    // Functions of Sandbox.lua that C# calls.
    readonly LuaFunction explain, index, assign, run, makeType, makeObject;
    // Finds the Lua value of a known object without keeping it.
    readonly LuaTable values;

    /// <param name="texts">Gives the text of a script by its path, such as "base/Main.lua"; null when there is none.</param>
    public Lua(Func<string, string?>? texts = null)
    {
        this.texts = texts ?? (_ => null);
        limits = (Limits*)NativeMemory.AllocZeroed((nuint)sizeof(Limits));
        MostMemory = 256 << 20;
        state = main = Native.lua_newstate(&Allocate, (nint)limits);
        self = GCHandle.Alloc(this);
        Own(main) = GCHandle.ToIntPtr(self);
        Native.luaL_openlibs(state);

        Load(Sandbox, "=C#");
        Native.lua_pushlightuserdata(state, failed);
        foreach (var tool in tools) Push(tool);
        Native.lua_pushcclosure(state, &Forget, 0);
        if (Native.lua_pcallk(state, tools.Length + 2, 7, 0, 0, 0) != 0) throw new ScriptException(Text(-1) ?? "");
        (explain, index, assign, run, makeType, makeObject) =
            (new(this, 1), new(this, 2), new(this, 3), new(this, 4), new(this, 5), new(this, 6));
        values = new(this, 7);
        Native.lua_settop(state, 0);
        watch = new(_ => Watch(), null, pace, pace);
    }

    static readonly string Sandbox = new StreamReader(typeof(Lua).Assembly.GetManifestResourceStream("Sandbox.lua")!).ReadToEnd();

    /// <summary>Runs a text and gives its results.</summary>
    /// <param name="name">Names the text in messages.</param>
    public object?[] Run(string text, string name = "text")
    {
        var top = Begin();
        try
        {
            Native.lua_rawgeti(state, Native.Registry, explain.Reference);
            Load(text, "=" + name);
            return Results(top, 0);
        }
        finally { End(top); }
    }

    /// <summary>Runs the script at a path, also when it has run before, and gives its result.</summary>
    public object? RunFile(string path) => run.Call(path) is [var result, ..] ? result : null;

    /// <summary>
    /// Calls a function by its dotted name and gives its results. A missing or failing function is reported in the log and gives none;
    /// use <see cref="Get{T}"/> and <see cref="LuaFunction.Call"/> to handle failures.
    /// </summary>
    public object?[] Call(string name, params ReadOnlySpan<object?> arguments)
    {
        try
        {
            using var function = Get<LuaFunction>(name);
            if (function is not null) return function.Call(arguments);
            Journal.Warn($"The scripts have no function {name}");
        }
        catch (ScriptException problem) { Journal.Exception(problem, name); }
        return [];
    }

    /// <summary>
    /// A global value, or a field within global tables: "MainCity.Instance.isMainCity". Nothing there gives the default.
    /// </summary>
    public T? Get<T>(string path)
    {
        var top = Begin();
        try
        {
            Globals();
            foreach (var part in path.Split('.'))
            {
                if (Native.lua_type(state, -1) <= LuaKind.Nil) return default;
                Push(part);
                Index();
            }
            return Result<T>(path);
        }
        finally { End(top); }
    }

    /// <summary>Sets a global value or a field within global tables, which must exist.</summary>
    public void Set(string path, object? value)
    {
        var dot = path.LastIndexOf('.');
        if (dot > 0)
        {
            using var table = Get<LuaTable>(path[..dot]) ?? throw new ScriptException($"The scripts have no table {path[..dot]}");
            table[path[(dot + 1)..]] = value;
            return;
        }
        var top = Begin();
        try
        {
            Globals();
            Push(path);
            Push(value);
            Native.lua_rawset(state, -3);
        }
        finally { End(top); }
    }

    /// <summary>A new table.</summary>
    public LuaTable Table()
    {
        var top = Begin();
        try
        {
            Native.lua_createtable(state, 0, 0);
            return new(this, -1);
        }
        finally { End(top); }
    }

    /// <summary>Frees everything that scripts no longer use.</summary>
    public void Collect()
    {
        const int all = 2;
        var top = Begin();
        try { Native.lua_gc(state, all); }
        finally { End(top); }
    }

    void Globals()
    {
        const int globals = 2;
        Native.lua_rawgeti(state, Native.Registry, globals);
    }

    void Load(string text, string name)
    {
        var bytes = Utf8.GetBytes(text);
        fixed (byte* start = bytes, called = Utf8.GetBytes(name + "\0"), kind = "t\0"u8)
            if (Native.luaL_loadbufferx(state, start, (nuint)bytes.Length, called, kind) != 0) throw new ScriptException(Text(-1) ?? "");
    }
}
