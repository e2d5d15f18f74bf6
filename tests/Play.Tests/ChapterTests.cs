using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ChapterTests : Playing
{
    const string page = "DungeonChooseUIPage/GrpChapterDetail/", info = page + "GrpEnemyInfo/",
        fight = info + "BtnBattleBegainAnime/BtnBattleBegain";

    static SceneData Scenes => Player.SceneMgr;
    static SceneItem Chapter => Scenes.CurSceneItem!;

    /// <summary>With three stars as if everybody had stayed on his feet.</summary>
    void Win(int number, int stars = 3)
    {
        var stage = Chapter.CurrentDungeon = Chapter.DungeonItems[number - 1];
        stage.RequestStartDungeon();
        Play(Until(() => !stage.IsRequesting));
        // No fight is over at once.
        PassTime(TimeSpan.FromMinutes(1));
        stage.RequestEndDungeon(stars, 1);
        Play(Until(() => !stage.IsRequesting && Scenes.CommonTurn > number));
        HearNews();
        // Whoever rises is congratulated first.
        if (UIManager.Instance.CurrentPage is UIPlayerLevelUp) Play(Until(() => UIManager.Instance.CurrentPage is { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_PLAYER_LEVEL_UP);
    }

    static IEnumerator CloseEverything()
    {
        do
        {
            yield return Wait.Seconds(1);
            UIManager.Instance.CloseAllOpenedPages();
        }
        while (UIManager.Instance.ExistPage);
    }

    [Fact]
    public void StagesAreFoughtInTheirOrderAndTheirStarsOpenChests()
    {
        BeginAs("Tansy");
        var (wind, gold) = (Player.CurrentStamina, Player.Gold);
        Play(Hand.Tap("BtnSail"), Hand.See(fight));
        // Whoever comes too early is told what is missing.
        Play(Hand.Tap(page + "Mask/List/dungeon4"));
        Assert.Equal("Wet Paint", Chapter.CurrentDungeon!.Name);

        Win(1);
        Assert.Equal((wind - 6, gold + 1200, 3), (Player.CurrentStamina, Player.Gold, Chapter.Star));
        Assert.Equal(150, Player.FellowInventory.GetFellow(9001)!.Exp);
        // The best of several fights counts.
        Win(2, stars: 1);
        Win(2);
        Win(2, stars: 2);
        // With the third stage somebody comes aboard.
        Assert.Null(Player.FellowInventory.GetFellow(9003));
        Win(3);
        Assert.NotNull(Player.FellowInventory.GetFellow(9003));
        Win(4);

        // The page is opened again after each fight.
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => !UIManager.Instance.ExistPage), Hand.Tap("BtnSail"), Hand.See(fight));
        Assert.Equal(12, Chapter.Star);
        Assert.Equal((true, false),
            (RedPointMgr.Lit(ERedPointIDs.ERD_WORLD_CHAPTER_BOX, 10001), RedPointMgr.Lit(ERedPointIDs.ERD_WORLD_CHAPTER_BOX, 10002)));
        // The last chest asks for more.
        Scenes.RequestSceneReward(Chapter.StarMax);
        Play(Until(() => Toasted(KeywordsMgr.T("MSG_BOX_STAR_NOT_ENOUGH")) > 0));
        Play(Hand.Tap(page + "GrpBox/List/BtnBox0"), Until(() => Chapter.HasGotChest(0)));
        Assert.Equal((BoxData.BoxNotHave, false),
            (Chapter.Chest[1].State, RedPointMgr.Lit(ERedPointIDs.ERD_WORLD_CHAPTER_BOX, 10001)));

        // A new list changes nothing, and the chapter in which the player stands stays the same.
        var (chapter, power) = (Chapter, Scenes.GetStar());
        Scenes.ResetDictGotSceneFlags(1);
        Scenes.RequestSceneList(1);
        Play(Until(() => Scenes.IsGotSceneList(1)));
        Assert.Equal((5, power, true), (Scenes.CommonTurn, Scenes.GetStar(), Chapter.HasGotChest(0)));
        Assert.Same(chapter, Scenes.GetSceneItem(1, 10001));

        // Two runs without a fight, where the best one brought all stars: the gains of each are told apart.
        chapter.CurrentDungeon = chapter.DungeonItems[1];
        const int tale = 201;
        var tales = Player.Inventory.GetItemQuantity(tale);
        Scenes.RequestSweep(1, chapter.Id, chapter.CurrentDungeon.Id, 2);
        Play(Until(() => chapter.CurrentDungeon.mResultDropList.Count == 2));
        Assert.Equal(Player.Inventory.GetItemQuantity(tale) - tales,
            chapter.CurrentDungeon.mResultDropList.Append(chapter.CurrentDungeon.mExDropList).SelectMany(run => run)
                .Where(item => item.ID == tale).Sum(item => item.Count));

        // What the chest held is still being shown, and with it or after it the new level.
        Play(CloseEverything());
        // Whoever lacks something is led to a stage that has it.
        UITipsMgr.Instance.ShowFindPathDlg(211, 99, true);
        const string ways = "WayFind/ImgFrame/Image/Mask/List/Path";
        Play(Hand.See(ways + "1"));
        Assert.Contains(Enumerable.Range(0, 12), way => Hand.Find(ways + way) is not null && Hand.Find($"{ways}{way}/GrpUnlock") is null);
        Play(Hand.Tap(ways + "0"), Hand.See(fight));
        Assert.Equal("Wet Paint", Chapter.CurrentDungeon!.Name);

        // The last of the wind is enough.
        Player.CurrentStamina = Chapter.CurrentDungeon.Stamina;
        Play(Hand.Tap(fight), Hand.Fighting());
        Assert.Empty(Failures);
    }
}
