using System.Diagnostics;
using Velmora.Engine;

namespace Velmora.Bench;

[Scripted]
public sealed class Abacus
{
    public int Value { get; set; } = 5;
    public int Add(int a, int b) => a + b;
}

static class Scripts
{
    [Bench("scripts")]
    internal static void Calls()
    {
        const int count = 2_000_000;
        using var lua = new Lua();
        lua.Run("""
            function calls(a, n) local s for i = 1, n do s = a:Add(i, 1) end return s end
            function reads(a, n) local s for i = 1, n do s = a.Value end return s end
            function loop(n) local s = 0 for i = 1, n do s = s + i % 7 end return s end
            function inside(n) return coroutine.wrap(loop)(n) end
            function make(n) local t for i = 1, n do t = { i } end return t end
            function add(a, b) return a + b end
            """);
        var abacus = new Abacus();
        var add = lua.Get<LuaFunction>("add")!.As<Func<int, int, int>>();
        Figure.AtLeast("a script calls a method with two numbers", Millions(count, () => lua.Call("calls", abacus, count)), 8, "M/s");
        Figure.AtLeast("a script reads a property", Millions(count, () => lua.Call("reads", abacus, count)), 8, "M/s");
        Figure.AtLeast("C# calls a script function with two numbers", Millions(count, () => { for (var i = 0; i < count; i++) add(i, 1); }), 15, "M/s");
        Figure.AtLeast("steps of a loop", Millions(count * 10, () => lua.Call("loop", count * 10)), 100, "M/s");
        Figure.AtLeast("steps of a loop in a coroutine", Millions(count * 10, () => lua.Call("inside", count * 10)), 50, "M/s");
        Figure.AtLeast("small tables made", Millions(count, () => lua.Call("make", count)), 8, "M/s");
    }

    [Bench("scripts")]
    internal static void Start()
    {
        Figure.AtMost("a new runtime", Figure.Milliseconds(() => new Lua().Dispose()), 3, "ms");
    }

    static double Millions(int count, Action run)
    {
        run();
        Thread.Sleep(150);
        return count / Figure.Milliseconds(run) / 1000;
    }
}
