using Xunit;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using static Velmora.Tests.StagePlayers;

namespace Velmora.Tests;

/// <summary>From the sixth stage on a fight is decided by whoever plays it.</summary>
public sealed class GoodHandsTests
{
    const int common = 1, storm = 2, taught = 5, fights = 3;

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
        wrong.AddRange(Walls());
        Assert.True(wrong.Count == 0, "./bench levels tells which level these stages in content/tables/chapters should have:\n"
            + string.Join('\n', wrong));
    }

    /// <summary>
    /// Whoever keeps the five who came first can hardly stop marines behind the front row, and each of their volleys strikes up to three.
    /// </summary>
    [Theory, InlineData(4), InlineData(6)]
    public void TheFirstCrewGetsThroughTheRegistry(int stage)
    {
        const int registry = 4, scene = 10_000 + registry, tries = 10, whole = 1_000_000;
        using var setting = new RealFights();
        var first = Enumerable.Range(9001, 5).Select(id => DataTableMgr.Instance.GetRoleTable(id)!);
        var crew = People.Muster(MadeUp.Role(0, Arrival(registry, stage - 1), 0, [.. first]));
        Assert.InRange(Enumerable.Range(1, tries).Count(number =>
            Fight(Referee.Start(new(scene, scene * 100 + stage, crew), whole), Player.Good, number).Won), tries - 2, tries);
    }

    /// <summary>
    /// Who is too many levels behind hurts nobody, so one strong stage of a storm would close all that come after it to a crew that has
    /// done its chapter and grown a little since.
    /// </summary>
    static IEnumerable<string> Walls() =>
        from scene in DataTableMgr.Instance.Rows<SceneSettingTable>() where scene.type == storm
        let chapter = scene.id % 10_000
        let level = Arrival(chapter, 9) * 7 / 6 + 3
        from stage in new SceneItem(scene.id).DungeonItems.Select((item, place) => (item.Id, item.Name, Place: place + 1)).SkipLast(1)
        where Enumerable.Range(1, fights).All(number =>
            Fight(scene.id, stage.Id, Team(chapter, stage.Place), level, Player.Good, number).Stars == 0)
        select $"{chapter}-{stage.Place} {stage.Name} in storm: good hands of level {level} lose {fights} of {fights} fights";
}
