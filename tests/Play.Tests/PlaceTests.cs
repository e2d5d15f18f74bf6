using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>What is bought or opened is what stands on screen, wherever one has been meanwhile.</summary>
public sealed class PlaceTests() : Playing(level: 40)
{
    const int storms = SceneData.SCENE_TYPE_ELITE;
    const string chapter = "DungeonChooseUIPage/GrpChapterDetail/";

    static SceneData Scenes => Player.SceneMgr;
    static IEnumerable<DungeonItem> Storms => Scenes.GetSceneItemsByType(storms)!.SelectMany(scene => scene.DungeonItems);

    [Fact]
    public void WhoComesBackToAStageBuysTriesForIt()
    {
        BeginAs("Pim");
        Play(Until(() => { Scenes.RequestSceneList(storms); return Scenes.IsGotSceneList(storms); }));
        var stage = Storms.First(stage => stage is { HasPassed: 1, Star: 3 });
        (Scenes.CurSceneItem = Scenes.GetSceneItem(storms, stage.ScreenId)!).CurrentDungeon = stage;
        Play(Until(() => stage.Rushed > 0 || Scenes.RequestSweep(storms, stage.ScreenId, stage.Id, stage.RushMax) < 0));
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_DUNGEON_SCENE,
            new() { ["sceneId"] = stage.ScreenId, ["sceneType"] = storms, ["curDungeon"] = stage.Id });
        Play(Hand.See(chapter + "GrpEnemyInfo/GrpLeftTimes/BuyCnt"));
        var first = UIManager.Instance.CurrentPage;

        // The way to somebody's keepsakes leads through another stage.
        var keepsake = Storms.Where(other => other.ScreenId != stage.ScreenId).SelectMany(other => other.CurDropList)
            .First(drop => VirtualItem.Creator(drop) is { Type: (int)EItemType.SOUL } soul
                && PathData.Of(soul).PathInfos[0] is { Type: storms, Stage: { } to } && to.ScreenId != stage.ScreenId);
        UITipsMgr.Instance.ShowFindPathDlg(keepsake.ID, true);
        Play(Hand.Tap("WayFind/ImgFrame/Image/Mask/List/Path0"), Until(() => Scenes.CurSceneItem!.Id != stage.ScreenId));
        var other = Scenes.CurSceneItem!.CurrentDungeon!;
        // Back to where one came from.
        while (UIManager.Instance.CurrentPage is { } above && above != first)
            Play(Until(() => { UIManager.Instance.GoBack(); return !above.IsOpened; }));

        var glints = Player.Credit;
        Play(Hand.Tap(chapter + "GrpEnemyInfo/GrpLeftTimes/BuyCnt"), Hand.Tap("PopupFresh/GrpFrame/BtnOK"),
            Until(() => Player.Credit < glints), Hand.See(chapter + "GrpEnemyInfo/BtnBattleBegainAnime"));
        Assert.Equal((0, 1, 0), (stage.Rushed, stage.PurchaseNumber, other.PurchaseNumber));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoRepeatsAStageOfTheDayFindsItChosen()
    {
        const string page = "NewDunResUIPage/ImgFrame/", stage = page + "GrpLeft/List/Item4";
        BeginAs("Pim");
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityCoin/GrpFunction/ButtonGo"), Hand.Tap(stage),
            Hand.Fight(page + "GrpRight/BtnGo"));
        UIManager.Instance.GoBack();
        Play(Hand.Tap("GrpButton/BtnQuit"), Hand.See(stage), Until(() => Text(page + "GrpRight/Times/Amount") != ""));
        Assert.NotNull(Hand.Find(stage + "/Unlock/Select"));
        Assert.Empty(Failures);
    }
}
