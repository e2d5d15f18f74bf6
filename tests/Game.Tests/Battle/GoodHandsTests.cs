using Xunit;
using Velmora.Game;
using Velmora.Tables;
using static Velmora.Tests.StagePlayers;

namespace Velmora.Tests;

/// <summary>From the sixth stage on a fight is decided by whoever plays it.</summary>
public sealed class GoodHandsTests
{
    const int common = 1, taught = 5, fights = 3;

    [Fact]
    public void StagesAreWonByGoodHandsAndLostByIdleOnes()
    {
        using var setting = new RealFights();
        List<string> wrong = [];
        foreach (var (turn, (scene, place, stage)) in DataTableMgr.Instance.Rows<SceneSettingTable>()
            .Where(row => row.type == common).OrderBy(row => row.id)
            .SelectMany(row => new SceneItem(row.id).DungeonItems.Select((stage, place) => (row.id, place, stage))).Index())
        {
            var chapter = scene % 10_000;
            int Won(Player player) => Enumerable.Range(1, fights).Count(number =>
                Fight(scene, stage.Id, Team(chapter, place + 1), Arrival(chapter, place), player, number).Stars > 0);
            var (good, idle) = (Won(Player.Good), turn < taught ? 0 : Won(Player.Never));
            if (good == 0 || idle == fights)
                wrong.Add($"{chapter}-{place + 1} {stage.Name}: good hands win {good} of {fights} fights, idle ones {idle}");
        }
        Assert.True(wrong.Count == 0, "./bench levels tells which level these stages in content/tables/chapters should have:\n"
            + string.Join('\n', wrong));
    }
}
