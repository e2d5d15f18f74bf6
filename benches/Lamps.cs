using Velmora.Game;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>The caves of the Dark Isles, by a usual crew of the level at which each island opens and by one five levels above.</summary>
static class Lamps
{
    const int scene = 12001, fights = 12;

    [Bench("lamps", "how a usual crew does in the caves of the Dark Isles")]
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
        var fought = Enumerable.Range(1, fights).Select(seed => Fought.Live(new(scene, cave.FightScene, GrownCaptain.Crew(level),
            [.. cave.Opponent[0].Select(PlayerActor.Npc)], UsualCrew.Heroes[0], 0, offline: true, 0, 0), seed)).ToArray();
        var won = 100 * fought.Count(fight => fight.Score > 0) / fights;
        return $"L{level,-3}{won,4} % in {fought.Average(fight => fight.FightingTime),3:0} s";
    }
}
