using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Engine;

// What keeps a script from taking the whole machine: a cap on memory, and a watch that stops endless loops.
public sealed unsafe partial class Lua
{
    struct Limits
    {
        public long Used, Most;
        // Memory is refused only while a script runs: C# code could not survive the error.
        public int Strict;
    }

    readonly Limits* limits;

    /// <summary>The bytes that scripts may hold. A script that needs more fails.</summary>
    public long MostMemory { get => limits->Most; set => limits->Most = value; }
    /// <summary>The bytes that scripts hold now.</summary>
    public long Memory => limits->Used;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint Allocate(nint data, nint block, nuint before, nuint size)
    {
        var limits = (Limits*)data;
        var more = (long)size - (block == 0 ? 0 : (long)before);
        if (more > 0 && limits->Strict != 0 && limits->Used + more > limits->Most) return 0;
        if (size == 0) NativeMemory.Free((void*)block);
        else
        {
            try { block = (nint)NativeMemory.Realloc((void*)block, size); }
            catch (OutOfMemoryException) { return 0; }
        }
        limits->Used += more;
        return size == 0 ? 0 : block;
    }

    const int pace = 100;
    // Lua's own error function, used as a hook, takes the kind of the hook for its message.
    const string stopMark = "\u0003";

    readonly Timer watch;
    /// <summary>Milliseconds in which the program has worked. Those that a busy machine gave to others don't count.</summary>
    volatile int worked;
    int started;
    TimeSpan seen;
    bool stopped;

    /// <summary>How long one call into the scripts may take, with everything that it calls.</summary>
    public double MostSeconds { get; set; } = 10;

    bool Overdue => depth > 0 && worked - started > MostSeconds * 1000;

    // On a thread of the timer. The hook looks again on the thread of the scripts, for the call may just have ended.
    void Watch()
    {
        var used = Environment.CpuUsage.TotalTime;
        worked += (int)Math.Min((used - seen).TotalMilliseconds, pace);
        seen = used;
        if (!Overdue) return;
        lock (watch)
            if (!closed) Native.lua_sethook(main, (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&Look, Native.CountHook, 1);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Look(nint state, nint place)
    {
        var lua = Unsafe.As<Lua>(GCHandle.FromIntPtr(Own(state)).Target!);
        if (lua.Overdue)
        {
            // From now on every step fails, so that no pcall of the script can go on.
            lua.stopped = true;
            Native.lua_sethook(state, Native.RaiseError, Native.CountHook, 1);
            Native.lua_sethook(lua.main, Native.RaiseError, Native.CountHook, 1);
        }
        else if (state == lua.main) Native.lua_sethook(state, 0, 0, 0);
    }

    void Resume()
    {
        stopped = false;
        Native.lua_sethook(main, 0, 0, 0);
    }

    // The watch cannot find coroutines from outside, so each of them looks at the time by itself.
    static int Guard(Lua lua)
    {
        const int steps = 100_000;
        Native.lua_sethook(Native.lua_tothread(lua.state, 1), (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&Look,
            Native.CountHook, steps);
        return 0;
    }
}
