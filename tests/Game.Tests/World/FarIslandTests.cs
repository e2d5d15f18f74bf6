using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

/// <summary>The Far Islands, with the client, the real tables and the server's rules.</summary>
public sealed class FarIslandTests() : Aboard(JsonText.Read("""
    {
      "record": {"level": 30, "exp": 0, "golds": 0, "credits": 100, "energy": 0, "stamina": 0, "vip_level": 0},
      "items": [], "equipment": [], "gems": [], "heroes": [], "teams": [], "isles": {"open": 1, "passed": 15, "chests": []}
    }
    """))
{
    const int cay = 15001, reach = 15002, all = -1;

    [Fact]
    public void TheNextIslandOpensAndChestsAndSweepsComeHome()
    {
        TimeSync.SetServerTime(Velmora.Server.ServerTime.Now);
        var data = Player.TheWorldOfAdventureData;
        Assert.Null(data.GetCurrentProgressDungeonItem());
        Assert.Equal(0, Ask(data.RequestSceneList, EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_LIST));
        Until(() => data.GetAdventureSceneItemById(reach) is not null && data.IsCanOpenSceneBox(all));
        Assert.Equal((cay * 100 + 15, reach * 100 + 1, true), (data.GetCurrentProgressDungeonItem()!.DungeonItem.Id,
            data.GetCurrentCanEnterDungeonItem()!.DungeonItem.Id, data.GetAdventureSceneItemById(reach)!.IsFightFirstDungeon()));
        // What is known still holds, and nobody is asked.
        Assert.Equal(2, data.RequestSceneList());

        Assert.Equal(0, Ask(() => data.RequestGetAdventureBoxReward(cay), EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_PASSED_REWARD));
        Assert.Equal((150, 10, 3), (Player.Credit, Player.Inventory.GetItemQuantity(51),
            data.GetRewardByRewardType(EnumInfo.DungeonRewardType.SceneBoxDrop)!.Count));
        Assert.Equal(613, Ask(() => data.RequestGetAdventureBoxReward(reach, reach * 100 + 5),
            EID_THE_WORLD_OF_ADVENTURE_GET_DUNGEON_PASSED_REWARD));

        Assert.Equal((TheWorldOfAdventureData.SweepStatus.NotSweep, true), (data.GetSweepStatus(), data.IsCanSweep(all)));
        Assert.Equal(0, Ask(() => data.RequestStartAdventureSceneSweep(all, 1), EID_THE_WORLD_OF_ADVENTURE_START_SWEEP));
        Assert.Equal((15, 30, false, false),
            (data.GetSweepDungeonTotalCount(), data.GetCurrentSweepRemainCost(all), data.IsCanSweep(all), data.IsCanGetReward(all)));
        // After a third of the island's time the sweep is at its fifth stage of 15.
        Assert.True(data.GetCurrentAdventureSweepDungeon(out var island, out var stage, out var place, out var share, 1200));
        Assert.Equal((cay, 5, 0, 4 / 15f), (island!.SceneItem.Id, stage!.DungeonItem.Turn, place, share));

        // Both sides come to the same price, and what was found is new, not what the player has.
        Assert.Equal(0, Ask(() => data.RequestBuyAdventureSceneSweep(all), EID_THE_WORLD_OF_ADVENTURE_BUY_SWEEP));
        Assert.Equal((120, true), (Player.Credit, data.IsCanGetReward(all)));
        Assert.Equal(0, Ask(() => data.RequestGetSweepReward(all, all, 1), EID_THE_WORLD_OF_ADVENTURE_GET_SWEEP_REWARD));
        var gains = data.GetRewardByRewardType(EnumInfo.DungeonRewardType.SweepSceneDrop)!;
        Assert.Equal((9000, 10, 20, 9000), (gains.Single(item => item.ID == 1).Count, gains.Single(item => item.ID == 51).Count,
            Player.Inventory.GetItemQuantity(51), Player.Gold));
        Until(() => data.GetSweepStatus() == TheWorldOfAdventureData.SweepStatus.GotReward);
        Assert.Equal((2, false), (data.RequestStartAdventureSceneSweep(all, 1), data.IsCanSweep(all)));
    }

    [Fact]
    public void GainsAddUpButNobodyIsMergedWithSomebodyElse()
    {
        VirtualItem Some(int id, int type, int count) => VirtualItem.Creator(id, type, count);
        var merged = TheWorldOfAdventureData.UnRepetitionReward([Some(51, 2, 3), Some(9001, 5, 1), Some(51, 2, 4), Some(9001, 5, 1)]);
        Assert.Equal([(51, 7), (9001, 1), (9001, 1)], merged.Select(item => (item.ID, item.Count)));
    }
}
