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
    // Short runs, so that the best of them is one that nothing disturbed.
    const int count = 20_000, runs = 400;

    [Bench("scripts", "calls between scripts and C#")]
    internal static void Calls()
    {
        using var lua = new Lua();
        lua.Run("""
            function Calls(a, n) local s for i = 1, n do s = a:Add(i, 1) end return s end
            function Reads(a, n) local s for i = 1, n do s = a.Value end return s end
            function Add(a, b) return a + b end
            """);
        var abacus = new Abacus();
        var calls = lua.Get<LuaFunction>("Calls")!.As<Func<Abacus, int, int>>();
        var reads = lua.Get<LuaFunction>("Reads")!.As<Func<Abacus, int, int>>();
        var add = lua.Get<LuaFunction>("Add")!.As<Func<int, int, int>>();
        Figure.AtLeast("a script calls a method with two integers", Millions(() => calls(abacus, count)), 8, "M/s");
        Figure.AtLeast("a script reads a property", Millions(() => reads(abacus, count)), 8, "M/s");
        Figure.AtLeast("C# calls a script with two integers", Millions(() => { for (var i = 0; i < count; i++) add(i, 1); }), 15, "M/s");
    }

    [Bench("scripts")]
    internal static void Opening()
    {
        // Classes that no script has met yet.
        var types = typeof(object).Assembly.GetExportedTypes()
            .Where(type => type is { IsClass: true, IsGenericType: false, IsNested: false }).Take(300).ToArray();
        using var lua = new Lua();
        var start = Stopwatch.GetTimestamp();
        foreach (var type in types) Exposed.Add(type);
        foreach (var some in types.Chunk(100)) lua.Run(string.Join('\n', some.Select(type => $"local _ = {type.Name}")));
        Figure.AtMost($"{types.Length} classes opened and named", Stopwatch.GetElapsedTime(start).TotalMilliseconds, 20, "ms");
    }

    static double Millions(Action run) => count / Figure.Milliseconds(run, runs) / 1000;
}
