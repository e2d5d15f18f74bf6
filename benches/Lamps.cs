using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Bench;

/// <summary>The caves of the Dark Isles, by a usual crew of the level at which each island opens and by one five levels above.</summary>
static class Lamps
{
    const int scene = 12001, fights = 12;

    [Bench("lamps")]
    internal static void Run()
    {
        using var setting = new RealFights();
        foreach (var isle in DataTableMgr.Instance.Rows<TreasureGameIslandTable>())
        {
            var level = isle.data[isle.id]!.UnlockLevel;
            Console.WriteLine($"  {isle.IslandName}, level {level}");
            foreach (var cave in DataTableMgr.Instance.Rows<TreasureGameSceneTable>().Where(cave => cave.id / 100 == isle.id))
                Console.WriteLine($"    {cave.SceneName,-26}{Fight(cave, level)}   {Fight(cave, level + 5)}");
        }
    }

    static string Fight(TreasureGameSceneTable cave, int level)
    {
        var (won, time) = (0, 0f);
        for (var seed = 1; seed <= fights; seed++)
        {
            var foes = cave.Opponent[0].Select(
                id => PlayerActor.CreatePlayerActor(DataTableMgr.Instance.GetNpcTable(id)!.NpcId, new NpcBaseData(id))).ToArray();
            var info = new LogicBattleStartInfo(scene, cave.FightScene, [.. UsualCrew.Heroes.Take(5).Select(id => Pace.Grown(id, level))],
                foes, UsualCrew.Heroes[0], 0, true, 0, 0);
            var battle = new LogicBattle(info, null);
            battle.Start(seed);
            while (battle.CurrentState != LogicBattleStateType.End && battle.FrameCount < 5400)
                battle.Update(LogicBattle.fixed_delta_time);
            if (battle.BattleScore > 0) won++;
            time += battle.BattleScene.TotalBattleTime;
            battle.Clear();
        }
        return $"L{level,-3}{100 * won / fights,4} % in {time / fights,3:0} s";
    }
}
