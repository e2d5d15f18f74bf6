using Velmora.Game;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>
/// The way of a new captain through the chapters, each stage fought by the heroes that he
/// has by then, who have learned nothing but what the stages taught them.
/// </summary>
static class Road
{
    const int fights = 40, common = 1, hero = 5;

    [Bench("road", "a new captain's way through the chapters")]
    internal static void Run()
    {
        using var setting = new RealFights();
        var tables = DataTableMgr.Instance;
        Dictionary<int, int> learned = new() { [9001] = 0, [9002] = 0 };
        var (captain, wind) = (0, 0);
        int Level(int experience, Func<RoleLevelTable, int> needed, int most)
        {
            var level = 1;
            for (; level < most && experience >= needed(tables.GetRoleLevelTable(level)!); level++)
                experience -= needed(tables.GetRoleLevelTable(level)!);
            return level;
        }
        foreach (var scene in tables.Rows<SceneSettingTable>().Where(row => row.type == common).OrderBy(row => row.id))
        {
            Console.WriteLine($"  {scene.Name}");
            foreach (var stage in new SceneItem(scene.id).DungeonItems)
            {
                var level = Level(captain, row => row.Exp, 99);
                int[] team = [.. learned.Keys.Reverse().Take(5)];
                var (won, stars, seconds) = (0, 0, 0f);
                for (var number = 1; number <= fights; number++)
                {
                    var people = team.Select(id => PlayerActor.CreatePlayerActor(id, Level(learned[id], row => row.HeroExp, level)))
                        .ToArray();
                    var fought = Fought.Live(new(scene.id, stage.Id, people, null, offline: true), number);
                    if (fought.Score > 0) won++;
                    stars += fought.Score;
                    seconds += fought.FightingTime;
                }
                Console.WriteLine($"    {stage.Name,-20} captain {level,2}, heroes {string.Join(' ', team.Select(id => Level(learned[id], row => row.HeroExp, level))),-14} {100 * won / fights,4} % won, {(float)stars / fights:0.0} stars, {seconds / fights,4:0} s, {wind,4} wind so far");
                var row = tables.GetSceneTable(scene.id)!.Items[stage.Id]!;
                foreach (var id in team) learned[id] += row.HeroExp;
                (captain, wind) = (captain + row.TeamExp, wind + row.Energy);
                foreach (var gift in stage.FirstDropList.Where(gift => gift.Type == hero)) learned[gift.ID] = learned.Values.Max() / 2;
            }
        }
    }
}
