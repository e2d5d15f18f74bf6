using System.Collections;
using Velmora.Desktop;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>The game of a <see cref="Companion"/>, seen from inside.</summary>
static class CompanionGame
{
    static Statics? statics;
    static PlayedGame game = null!;
    static Log log = null!;
    static Routine? road;
    static double began;

    internal static void Begin(string data, int web, int platform, List<string> failures)
    {
        statics ??= new();
        log = new(failures);
        game = new(new() { Data = data });
        game.Begin(new() { ["web"] = web, ["platform"] = platform });
    }

    internal static void Take(Func<IEnumerator[]> steps)
    {
        IEnumerator All() { foreach (var step in steps()) yield return step; }
        (began, road) = (game.World.Clock.Real, game.World.Run(All()));
    }

    internal static bool HasDone() => road is null or { Ended: true };

    internal static void Frame()
    {
        if (!HasDone() && game.World.Clock.Real - began > PlayedGame.Patience) Assert.Fail($"{PlayedGame.Missed}\n{log.Last}");
        game.Frame();
    }

    internal static void End() => game.End();
}
