using System.Diagnostics;
using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Bench;

/// <summary>What ultimates cost: their frames beside those of the fight around them.</summary>
static class Strikes
{
    [Bench("strikes", "frames of ultimates, compared with the rest of the fight")]
    internal static void Measure()
    {
        using var stage = new Frame.Stage();
        stage.Quality(2);
        var view = new Node("Battle").Add<BattleView>();
        var (around, during) = (new List<double>(), new List<double>());
        foreach (var captain in (int[])[9001, 9005, 9020, 9041])
        {
            stage.Wait(World.Current.Run(FightStop.Begin(view, FightStop.FiveAgainstFive(captain))));
            stage.Until(() => view.Battle!.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 1 });
            for (var i = 0; i < 60; i++) around.Add(Step());
            var fighters = view.Battle!.FighterMgr;
            while (fighters.SoloFighter is null)
            {
                fighters.LeftCaptain!.Rage = fighters.LeftCaptain.MaxRage;
                around.Add(Step());
            }
            while (fighters.SoloFighter is not null) during.Add(Step());
        }
        Compare("the middle frame of an ultimate", 0.5);
        Compare("one in twenty takes longer than", 0.95);

        double Step()
        {
            var began = Stopwatch.GetTimestamp();
            stage.Step();
            return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }
        void Compare(string what, double share) => Figure.AtMost(what, At(during, share), At(around, share) + 5, "ms");
        static double At(List<double> frames, double share) => frames.Order().ElementAt((int)(frames.Count * share));
    }
}
