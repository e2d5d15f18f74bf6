using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Engine;

// The way in and out of the scripts. An error must never jump over C# frames, in either direction: calls into Lua are protected,
// and C# functions answer a mark and a message, which the wrapper in Sandbox.lua raises.
public sealed unsafe partial class Lua
{
    const nint failed = 1;

    GCHandle self;
    int depth;
    bool closing, closed;
    readonly int thread = Environment.CurrentManagedThreadId;
    // The last failure of C# code below a script, kept until the error arrives at the C# code above it.
    (string Text, Exception Cause)? pending;

    /// <summary>False once it has been disposed, even while the last script still returns.</summary>
    public bool IsAlive => !closing;

    // Lua keeps a pointer for its owner in front of each of its threads, and copies it for new ones.
    static ref nint Own(nint state) => ref *(nint*)(state - sizeof(nint));

    /// <summary>Begins to use the stack. Everything pushed until the matching <see cref="End"/> goes then.</summary>
    internal int Begin()
    {
        if (thread != Environment.CurrentManagedThreadId)
            throw new InvalidOperationException("Scripts run on the thread that made their runtime only");
        if (closing && depth == 0) throw new ScriptException("The scripts have ended");
        if (depth++ == 0) started = worked;
        return Native.lua_gettop(state);
    }

    internal void End(int top)
    {
        Native.lua_settop(state, top);
        if (--depth > 0) return;
        if (stopped) Resume();
        if (closing) Close();
    }

    /// <summary>Pushes what a call needs below its arguments: the function that explains errors, and the one to call.</summary>
    internal void Prepare(LuaHandle function)
    {
        Native.lua_rawgeti(state, Native.Registry, explain.Reference);
        PushHandle(function);
    }

    /// <summary>Calls what was prepared at the place after <paramref name="top"/>. The results stand two places after it.</summary>
    internal void Protected(int top, int arguments, int results)
    {
        var strict = limits->Strict;
        limits->Strict = 1;
        var status = Native.lua_pcallk(state, arguments, results, top + 1, 0, 0);
        limits->Strict = strict;
        if (status != 0) throw Failure();
    }

    object?[] Results(int top, int arguments)
    {
        const int all = -1;
        Protected(top, arguments, all);
        var results = new object?[Native.lua_gettop(state) - top - 1];
        for (var i = 0; i < results.Length; i++) results[i] = Reader.Any(this, top + 2 + i);
        return results;
    }
    internal object?[] Call(LuaFunction function, ReadOnlySpan<object?> arguments)
    {
        var top = Begin();
        try
        {
            if (Native.lua_checkstack(state, arguments.Length + 8) == 0) throw new ScriptException("Too many calls within each other");
            Prepare(function);
            foreach (var argument in arguments) Push(argument);
            return Results(top, arguments.Length);
        }
        finally { End(top); }
    }

    ScriptException Failure()
    {
        const string mark = "\nstack traceback:\n";
        var text = Text(-1) ?? "unknown error";
        if (stopped) text = text.Replace(stopMark, $"stopped after {MostSeconds:0.#} seconds");
        var cause = pending is { } last && text.Contains(last.Text) ? last.Cause : null;
        pending = null;
        var cut = text.IndexOf(mark, StringComparison.Ordinal);
        return cut < 0 ? new(text, "", cause) : new(text[..cut], text[(cut + mark.Length)..], cause);
    }

    /// <summary>Every call of a script to a C# function arrives here.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Enter(nint state)
    {
        var lua = Unsafe.As<Lua>(GCHandle.FromIntPtr(Own(state)).Target!);
        var caller = lua.state;
        var strict = lua.limits->Strict;
        lua.state = state;
        lua.limits->Strict = 0;
        var call = ScriptCall.All[(int)Native.lua_tointegerx(state, Native.Upvalue(1), null)];
        try { return call.Run(lua); }
        catch (Exception problem) { return lua.Fail(call, problem); }
        finally
        {
            lua.state = caller;
            lua.limits->Strict = strict;
        }
    }

    int Fail(ScriptCall call, Exception problem)
    {
        var text = problem switch
        {
            MismatchException mismatch => $"argument {mismatch.Index - call.Skip} of {call.Name} {mismatch.Fault}",
            ScriptException => problem.Message,
            _ => $"{call.Name}: {problem.GetType().Name}: {problem.Message}",
        };
        pending = (text, problem);
        Native.lua_settop(state, 0);
        Native.lua_pushlightuserdata(state, failed);
        Push(text);
        return 2;
    }

    internal void Push(ScriptCall call)
    {
        Native.lua_pushinteger(state, call.Id);
        Native.lua_pushcclosure(state, &Enter, 1);
    }

    /// <summary>Ends the scripts and releases all they hold; while one of them is running, once it has returned.</summary>
    public void Dispose()
    {
        if (closing) return;
        closing = true;
        if (depth == 0) Close();
    }

    void Close()
    {
        watch.Dispose();
        lock (watch)
        {
            closed = true;
            Native.lua_close(main);
        }
        self.Free();
        NativeMemory.Free(limits);
    }
}
