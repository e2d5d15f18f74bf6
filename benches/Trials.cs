using Velmora.Game;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>
/// The day's short fights, by a crew of the stage's level and by others some
/// levels above: the share of the boss that they take, and in what time.
/// </summary>
static class Trials
{
    static readonly int[] scenes = [30002, 30001, 30004, 30003], above = [0, 10, 20, 35];
    const int tries = 4;

    [Bench("trials", "the day's short fights by crews of several levels")]
    internal static void Run()
    {
        using var setting = new RealFights();
        foreach (var scene in scenes)
            foreach (var stage in new SceneItem(scene).DungeonItems)
                Console.WriteLine(
                    $"  {stage.Name,-26}{string.Join("  ", above.Select(more => Fight(scene, stage, stage.ActiveOpenLevel + more)))}");
    }

    static string Fight(int scene, DungeonItem stage, int level)
    {
        var (share, time) = (0f, 0f);
        for (var seed = 1; seed <= tries; seed++)
        {
            LogicBattle battle = new(new LogicBattleStartInfo(scene, stage.Id,
                GrownCaptain.Crew(level), null, offline: true), null);
            battle.Start(seed);
            var boss = battle.FighterMgr.AllFighters.FirstOrDefault(fighter => fighter.TeamSide != 0);
            var left = 1f;
            while (battle.CurrentState != LogicBattleStateType.End && battle.FrameCount < 5400)
            {
                battle.Update(LogicBattle.fixed_delta_time);
                boss ??= battle.FighterMgr.AllFighters.FirstOrDefault(fighter => fighter.TeamSide != 0);
                if (boss is not null && battle.BattleScene.TotalBattleTime > 0.5f) left = (float)boss.Life / boss.MaxLife;
                if (left <= 0) break;
            }
            (share, time) = (share + 1 - left, time + battle.BattleScene.TotalBattleTime);
            battle.Clear();
        }
        return FormattableString.Invariant($"L{level,-3}{100 * share / tries,4:0} % {time / tries,4:0} s");
    }
}
