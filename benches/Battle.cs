using System.Diagnostics;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tests;

namespace Velmora.Bench;

static class Battle
{
    const int battles = 10_000;

    /// <summary>A world with the game's tables and no picture.</summary>
    sealed class Setting : TestGame { public Setting() => RandomBattles.Prepare(); }

    [Bench("battle", "fights without the picture; --tell N tells battle N in words, --keep writes down how a hundred end", Budget = true)]
    internal static void Run()
    {
        using var setting = new Setting();
        var options = Environment.GetCommandLineArgs();
        if (Array.IndexOf(options, "--tell") is > 0 and var at)
        {
            Tell(at + 1 < options.Length && int.TryParse(options[at + 1], out var number) ? number : 1, options.Contains("--again"));
            return;
        }
        if (options.Contains("--keep")) { KnownEnds.Keep(); return; }

        var infos = Enumerable.Range(1, 20).Select(RandomBattles.FiveAgainstFive).ToArray();
        var seconds = 0f;
        // The compiler is at its best only after some thousand fights.
        var best = Figure.Milliseconds(() => seconds = infos.Select((info, i) => Fought.Live(info, i + 1).FightingTime).Sum(), runs: 60);
        Figure.AtMost("90 s of five against five", best / seconds * 90, 5, "ms");
    }

    /// <summary>Where the time of a fight goes, and whether ten thousand of all kinds end by themselves and the same once more.</summary>
    [Bench("battles", "ten thousand fights of all kinds: where their time goes, and whether each ends the same when repeated")]
    internal static void Look()
    {
        using var setting = new Setting();
        var infos = Enumerable.Range(1, 20).Select(RandomBattles.FiveAgainstFive).ToArray();
        Console.WriteLine("  The time of a fight goes to");
        Profile.Print(() =>
        {
            for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < 3;)
                for (var i = 0; i < infos.Length; i++) Fought.Live(infos[i], i + 1);
        }, Subject);

        var all = Enumerable.Range(1, battles).Select(number => (number, info: RandomBattles.Make(number))).ToArray();
        List<string> problems = [];
        Journal.Output = _ => { };
        var start = Stopwatch.GetTimestamp();
        var fought = new Fought[all.Length];
        Parallel.For(0, all.Length, i => fought[i] = Fought.Live(all[i].info, all[i].number));
        var (pace, length) = (all.Length / Stopwatch.GetElapsedTime(start).TotalSeconds, fought.Average(battle => battle.FightingTime));
        Console.WriteLine($"  {pace:0} battles a second on {Environment.ProcessorCount} cores, {length:0.0} s of fight each");
        Parallel.For(0, all.Length, i =>
        {
            var again = Fought.Again(fought[i].Record);
            var problem = fought[i].Problem.Length > 0 ? fought[i].Problem
                : again.Digest != fought[i].Digest ? "its replay ends differently" : "";
            if (problem.Length > 0) lock (problems) problems.Add($"  battle {i + 1}: {problem}");
        });
        Console.WriteLine(
            $"  {all.Length - problems.Count} of {all.Length} random battles ended by themselves and were replayed to the same end");
        foreach (var kind in problems.GroupBy(problem => problem[problem.IndexOf(':')..]))
        {
            var some = kind.Take(5).Select(problem => problem[..problem.IndexOf(':')].Trim());
            Console.WriteLine($"  {kind.Count()}{kind.Key}, such as {string.Join(", ", some)}");
        }
    }

    /// <param name="again">Its replay, to be compared with the battle itself.</param>
    static void Tell(int number, bool again)
    {
        var teller = new Teller(Console.WriteLine);
        var info = RandomBattles.Make(number);
        var battle = again ? new LogicBattle(Fought.Live(info, number).Record, teller) : new LogicBattle(info, teller);
        teller.Battle = battle;
        var end = Fought.ToEnd(battle, number);
        Console.WriteLine($"The left side {(end.Score > 0 ? $"wins, {end.Score} of 3 stars" : "loses")}. {end.Problem}");
    }

    static readonly (string Name, string Subject)[] subjects =
    [
        ("Buff", "buffs"), ("Bullet", "bullets"), ("SelectHelper", "choice of targets"), ("HitFighter", "hits"), ("Skill", "skills"),
        ("FighterAi", "decisions"), ("FighterBlock", "formation"),
        ("PassiveMove", "movement"), ("FighterState", "states of fighters"), ("Recorder", "records"), ("Record", "records"),
        ("PlayerActor", "heroes"), ("Fighter", "fighters"), ("LogicBattle", "course of the battle"),
    ];
    static string? Subject(string method)
    {
        if (!method.Contains("Velmora.Game.")) return null;
        var type = method[..method.IndexOf('(')];
        return subjects.FirstOrDefault(known => type.Contains(known.Name)).Subject;
    }
}
