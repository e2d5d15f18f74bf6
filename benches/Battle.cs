using System.Diagnostics;
using Velmora.Game;
using Velmora.Tests;

namespace Velmora.Bench;

static class Battle
{
    const int battles = 10_000;

    /// <summary>A world with the game's tables and no picture.</summary>
    sealed class Setting : TestGame { public Setting() => RandomBattles.Prepare(); }

    [Bench("battle")]
    internal static void Run()
    {
        using var setting = new Setting();
        var infos = Enumerable.Range(1, 20).Select(RandomBattles.FiveAgainstFive).ToArray();
        var seconds = 0f;
        var best = Figure.Milliseconds(() => seconds = infos.Select((info, i) => Fought.Live(info, i + 1).FightingTime).Sum());
        Figure.AtMost("90 s of five against five", best / seconds * 90, 20, "ms");
        Console.WriteLine($"  {infos.Length} battles of {seconds / infos.Length:0} s on average");

        var all = Enumerable.Range(1, battles).Select(number => (number, info: RandomBattles.Make(number))).ToArray();
        List<string> problems = [];
        var start = Stopwatch.GetTimestamp();
        var fought = new Fought[all.Length];
        Parallel.For(0, all.Length, i => fought[i] = Fought.Live(all[i].info, all[i].number));
        Console.WriteLine($"  {all.Length / Stopwatch.GetElapsedTime(start).TotalSeconds:0} battles a second on {Environment.ProcessorCount} cores, {fought.Average(battle => battle.FightingTime):0.0} s of fight each");
        Parallel.For(0, all.Length, i =>
        {
            var again = Fought.Again(fought[i].Record);
            var problem = fought[i].Problem.Length > 0 ? fought[i].Problem : again.Digest != fought[i].Digest ? "its replay ends differently" : "";
            if (problem.Length > 0) lock (problems) problems.Add($"  battle {i + 1}: {problem}");
        });
        Console.WriteLine($"  {all.Length - problems.Count} of {all.Length} random battles ended by themselves and were replayed to the same end");
        foreach (var problem in problems.Take(20)) Console.WriteLine(problem);
    }
}
