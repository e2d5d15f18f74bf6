using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class ClosedTests
{
    /// <summary>Those that serve several functions, and for which one these arguments ask.</summary>
    static readonly (string Method, JsonValue Args, int Function)[] several =
    [
        ("loft_fight", [0, 1, 1], FunctionID.Arena), ("loft_fight", [1, 1, 1], FunctionID.CrossServiceArena),
        ("open_new_scene", [2, 20001], FunctionID.EliteDungeon), ("open_new_scene", [15, 1], FunctionID.TheWorldOfAdventure),
        ("start_active_scene", [11, 1, 1], FunctionID.ExpResourceDungeon),
    ];

    [Fact]
    public void WhoeverHasNotComeFarEnoughIsRefusedWhateverHisClientAsks()
    {
        var asked = Registry.Of<MethodAttribute>().Select(found => (MethodAttribute)found.Attribute).Where(method => method.Function != 0)
            .Select(method => (Method: method.Name, Args: new JsonValue(), method.Function)).Concat(several).ToArray();
        int[] Answers(int level)
        {
            using var harbour = Harbour.Grown(level, "mira");
            return [.. asked.Select(call => harbour["mira"].Call(call.Method, call.Args.Copy()).Int(0))];
        }
        var (newcomer, grown) = (Answers(0), Answers(60));
        foreach (var (place, (method, _, function)) in asked.Index())
        {
            Assert.Equal((method, FunctionOpenTable.Closed + function), (method, newcomer[place]));
            Assert.NotEqual((method, FunctionOpenTable.Closed + function), (method, grown[place]));
        }
    }
}
