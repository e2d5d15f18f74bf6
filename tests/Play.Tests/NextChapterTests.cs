using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class NextChapterTests() : Playing(level: 30)
{
    const string skip = "PlotUIPage/BtnSkip", chapter = "DungeonChooseUIPage/GrpChapterDetail/";

    [Fact]
    public void WhoeverTurnsToAnotherChapterHearsHowItBegins()
    {
        BeginAs("Bess");
        DialogManager.Silent = false;
        Play(Hand.Tap("BtnSail"), Hand.See(skip), Hand.Tap(skip), Hand.See(chapter + "BtnLast"));
        StoryTeller.Instance.Forget();
        Play(Hand.Tap(chapter + "BtnLast"), Hand.See(skip), Hand.Tap(skip), Hand.See(chapter + "BtnLast"));
        Assert.Empty(Failures);
    }

    /// <summary>On the old map "Fight" would repeat a stage, again and again.</summary>
    [Fact]
    public void OnceAChapterIsToldAnyTouchGoesOnAlsoWhileAChestWaitsThere()
    {
        BeginAs("Cass");
        Play(Hand.Tap("BtnSail"), Hand.See(chapter + "BtnLast"));
        var (told, goes) = (Player.SceneMgr.GetSceneItem(SceneData.SCENE_TYPE_COMMON, SceneData.FirstChapter)!, false);
        told.Chest[0].State = BoxData.BoxCanOpen;
        ((UIChapterDonePage)UIManager.Instance.OpenPageWithRet(UIChapterDonePage.Id,
            new() { ["overlap"] = true, ["scene"] = told.Id, ["type"] = told.Type })!).GoOn = () => goes = true;
        Play(Hand.Tap("ChapterDoneUIPage/BtnClose"), Until(() => goes));
        Assert.Empty(Failures);
    }
}
