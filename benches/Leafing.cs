using System.Collections;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>
/// Memory of a grown captain who goes from page to page and never rests in the harbour. LEAFING=60 does so for an hour of the game's.
/// </summary>
static class Leafing
{
    const int level = 40, budget = 500;
    /// <summary>Megabytes by which the second half may lie above the first.</summary>
    const int slack = 20;
    const float look = 3;

    [Bench("leafing", "memory while going from page to page without a rest; LEAFING=60 does so for 60 minutes of game time", Budget = true)]
    internal static void Measure() => Openings.Play(level, world =>
    {
        var minutes = int.TryParse(Environment.GetEnvironmentVariable("LEAFING"), out var asked) ? asked : 12;
        var (memory, held) = (new Memory(), new List<long>());
        using var watching = world.On(Phase.Frame, () =>
        {
            if (world.Clock.Frame % 60 != 0) return;
            held.Add(Memory.Held);
            memory.Look();
        });
        var pages = Registry.Of<PageAttribute>().Select(page => ((PageAttribute)page.Attribute).Id).Distinct().Order().ToArray();
        var end = world.Clock.Now + minutes * 60;
        for (var round = 0; world.Clock.Now < end; round++)
        {
            Openings.Step(world, world.Run(Leaf(world, pages, end)), hurry: 4);
            Console.WriteLine($"  round {round + 1}: {held[^1]} MB, {held.Max()} MB at most so far");
        }
        Console.WriteLine($"  at most: {memory.TakeMost().Owners}");
        Figure.AtMost("memory from page to page, at most", held.Max(), budget, "MB");
        Figure.AtMost("grown in the second half", held.Skip(held.Count / 2).Max() - held.Take(held.Count / 2).Max(), slack, "MB");
    });

    static IEnumerator Leaf(World world, int[] pages, double end)
    {
        foreach (var id in pages)
        {
            UIManager.Instance.CloseAllOpenedPages();
            UIManager.Instance.OpenPageWithRet(id);
            yield return Wait.Seconds(look);
            if (world.Clock.Now > end) yield break;
        }
    }
}
