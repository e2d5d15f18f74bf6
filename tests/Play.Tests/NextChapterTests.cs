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
}
