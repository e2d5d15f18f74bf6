using Velmora.Game;
using Velmora.Tables;
using Velmora.Tests;
using static Velmora.Tests.StagePlayers;

namespace Velmora.Bench;

/// <summary>
/// The way of a new captain through the chapters of the first evening. He has the level that the stages gave him, and heroes who
/// have grown and are dressed as everybody's are by then; Auto fights for him. <c>./bench pace</c> goes on where days begin.
/// </summary>
static class Road
{
    const int fights = 40, common = 1, chapters = 10_000;

    [Bench("road", "a new captain's first evening in the chapters; ./bench pace goes on from there")]
    internal static void Run()
    {
        using var setting = new RealFights();
        var tables = DataTableMgr.Instance;
        var (level, experience, wind) = (1, 0, 0);
        foreach (var scene in tables.Rows<SceneSettingTable>().Where(row => row.type == common).OrderBy(row => row.id))
        {
            Console.WriteLine($"  {scene.Name}");
            if (level < scene.LowLevel)
            {
                Console.WriteLine($"    opens at level {scene.LowLevel}; the stages alone have led to {level}");
                return;
            }
            foreach (var (place, stage) in new SceneItem(scene.id).DungeonItems.Index())
            {
                var team = Team(scene.id % chapters, place + 1);
                var fought = Enumerable.Range(1, fights)
                    .Select(number => Fight(scene.id, stage.Id, team, level, Player.Auto, number)).ToArray();
                var won = 100 * fought.Count(fight => fight.Stars > 0) / fights;
                Console.WriteLine($"    {stage.Name,-20} captain {level,2}  {won,4} % won, {fought.Average(fight => fight.Stars):0.0} stars, "
                    + $"{fought.Average(fight => fight.Seconds),4:0} s, {wind,4} wind so far");
                var row = tables.GetSceneTable(scene.id)!.Items[stage.Id]!;
                (experience, wind) = (experience + row.TeamExp, wind + row.Energy);
                for (; experience >= tables.GetRoleLevelTable(level)!.Exp; level++) experience -= tables.GetRoleLevelTable(level)!.Exp;
            }
        }
    }
}
