using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>The workshop's fights by the thousand.</summary>
static class RoundsBench
{
    [Bench("rounds", "the workshop's fights by the thousand")]
    internal static void Run()
    {
        using var game = new RealFights();
        var settings = Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "content/config/simulate_cfg.json");
        SimulateRandomCfg.Instance.Read(JsonText.Read(File.ReadAllBytes(settings), settings));
        (string, Rounds)[] all =
            [("a thousand fights of random line-ups", Rounds.Thousand()), ("each hero against twenty line-ups", Rounds.AgainstTwenty())];
        foreach (var (name, rounds) in all)
        {
            var processor = TimeSpan.Zero;
            for (var time = 0; time < 2; time++)
            {
                while (rounds.Prepare()) { }
                processor = Environment.CpuUsage.TotalTime;
                for (var steps = rounds.Fight(); steps.MoveNext();) Thread.Sleep(1);
                processor = Environment.CpuUsage.TotalTime - processor;
            }
            // What others take of the machine doesn't count.
            Figure.AtMost(name, processor.TotalSeconds / Environment.ProcessorCount * 1000 / rounds.Count, 3, "s");
            var shown = rounds.Table.OrderByDescending(hero => hero.Share).ToArray();
            foreach (var hero in shown[..3].Concat(shown[^3..]))
            {
                var who = DataTableMgr.Instance.GetRoleTable(hero.Hero)!.Name;
                Console.WriteLine($"  {who,-24} wins {hero.Won} of {hero.Fights}, margin {hero.Margin:0.00}");
            }
        }
    }
}
