using System.Diagnostics;
using Velmora.Server;
using Velmora.Tables;

namespace Velmora.Bench;

/// <summary>Fights of the lofts on all cores, while somebody calls the server; and a list of fame with ten thousand captains.</summary>
static class Lofts
{
    const int crews = 60, fights = 2000, captains = 10_000;

    [Bench("lofts", "fights in the Net Loft while others call the server, and a long list of fame")]
    internal static void Run()
    {
        using var setting = new RealFights();
        using var server = new GameServer(Velmora.Wire.WireKeys.Own, design: new(given: DataTableMgr.Instance));
        using var referee = new Referee(server, "");
        var teams = Enumerable.Range(0, crews)
            .Select(number => People.Muster(MadeUp.Role(DataTableMgr.Instance, -1, 20 + number % 40, number))).ToArray();
        referee.Decide(teams[0], teams[1], _ => { }).Wait();

        var (start, own) = (Stopwatch.GetTimestamp(), Process.GetCurrentProcess().TotalProcessorTime);
        var all = Task.WhenAll(Enumerable.Range(0, fights)
            .Select(number => referee.Decide(teams[number % crews], teams[(number * 7 + 1) % crews], _ => { })));
        var longest = TimeSpan.Zero;
        while (!all.IsCompleted)
        {
            var call = Stopwatch.GetTimestamp();
            server.Run(_ => { });
            if (Stopwatch.GetElapsedTime(call) is var waited && waited > longest) longest = waited;
            Thread.Sleep(5);
        }
        Figure.AtLeast("fights of a loft", fights / Stopwatch.GetElapsedTime(start).TotalSeconds, 500, "/s");
        // On a busy machine only this tells.
        Figure.AtMost("one of them, on one core",
            (Process.GetCurrentProcess().TotalProcessorTime - own).TotalMilliseconds / fights, 16, "ms");
        Figure.AtMost("a call meanwhile, at worst", longest.TotalMilliseconds, 100, "ms");

        var list = new Ranking(new Store(), "power");
        for (var captain = 1; captain <= captains; captain++) list.Enter(captain, captain * 7919L % 100_003);
        Figure.AtMost($"a list of {captains} captains", Figure.Milliseconds(
            () => list.With(Enumerable.Range(1, captains).Select(captain => (-(long)captain, captain * 31L % 100_003)))), 100, "ms");
    }
}
