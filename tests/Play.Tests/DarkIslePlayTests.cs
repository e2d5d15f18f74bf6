using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Somebody who knows the first of the Dark Isles.</summary>
public sealed class DarkIslePlayTests() : Playing(level: 31)
{
    const string cave = "TreasureOutputUIPage/ImgFrame/", yes = "PopupAgainOK/GrpFrame/BtnOK";

    [Fact]
    public void AKnownIsleIsPassedWithoutAFight()
    {
        BeginAs("Tollard");
        var isles = Player.SceneMgr.TreasurePlaySceneMgr;
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND, new());
        // The light has come as far as the second one, and is dragged back to the first.
        Play(Hand.See("TreasureIslandUIPage/GrpChoose/BtnGo"));
        Assert.Equal(2, isles.CurrentTreasureScene!.IslandID);
        var sea = Hand.Find("TreasureIslandUIPage/MaskContent")!.Get<ScrollArea>()!;
        Play(Until(() => sea.Position.X > 0));
        sea.Position = default;
        Play(Hand.Tap("TreasureIslandUIPage/GrpChoose/BtnGo"), Hand.See(cave + "GrpGo/BtnGo"));
        Assert.Equal(1, isles.CurrentTreasureScene.IslandID);
        var oil = Player.Energy;
        for (var seen = 1; seen <= 6; seen++)
        {
            Play(Hand.Tap(cave + "GrpGo/BtnGo"), Hand.Tap(yes), Hand.Tap("SkipRewardUIPage/BtnGo"),
                Until(() => Hand.Find("SkipRewardUIPage") is null));
            Assert.Equal(oil - 4 * seen, Player.Energy);
            // Luck may have put an odd door there, which would have to be fought for.
            if (isles.CurrentTreasureScene is { MystID: not 0 })
                Play(Hand.Tap("TreasureBossUIPage/BtnBack"), Hand.Tap(cave + "GrpElite/BtnGiveUp/BtnGo"), Hand.Tap(yes),
                    Until(() => isles.CurrentTreasureScene.MystID == 0));
        }
        Play(Hand.Tap("TreasureFinishUIPage/Btn"), Hand.See("TreasureIslandUIPage/GrpChoose/BtnGo"));
        Assert.Equal((0, 101), (isles.EnterList.Count(id => id == 1), isles.GetIsland(1)!.CurrentDungeonID));
        Assert.Empty(Failures);
    }

    [Fact]
    public void TheBackKeyEndsAWayAsTheButtonDoes()
    {
        const int lastCave = 106, door = 107;
        BeginAs("Tollard");
        var now = (long)TimeSync.ServerTimeSeconds;
        WhileAway(kept => kept["dark isles"]["isles"]["1"] = JsonValue.List(1, 0, door, now, lastCave, 1));
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND, new());
        Play(Hand.See("TreasureIslandUIPage/GrpChoose/BtnGo"), Hand.Tap("TreasureIslandUIPage/MaskContent/GrpDungeon/BtnDungeon0"),
            Hand.Tap(cave + "GrpElite/BtnGiveUp/BtnGo"), Hand.Tap(yes), Hand.See("TreasureFinishUIPage/Btn"));
        Play(Until(() => UIManager.Instance.CurrentPage is TreasurePlayIslandUIPage || !UIManager.Instance.GoBack()));
        var isle = Player.SceneMgr.TreasurePlaySceneMgr.GetIsland(1)!;
        Assert.Equal((101, 24), (isle.CurrentDungeonID, isle.OilLeft));
        Assert.Empty(Failures);
    }
}
