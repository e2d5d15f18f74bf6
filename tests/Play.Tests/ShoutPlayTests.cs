using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ShoutPlayTests() : Playing(level: 60)
{
    /// <summary>Whoever goes from an island to his line-up and back hears the others again.</summary>
    [Fact]
    public void ShoutsGoOnBehindAnotherPage()
    {
        const string page = "AdventureUIPage1/", shout = page + "GrpDanmu/BtnDanmu";
        BeginAs("Wilma");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_THE_WORLD_OF_ADVENTURE);
        Play(Hand.Tap(page + "Mask/GrpMap/Map0"), Hand.See(shout), Hand.Tap("BtnTeam"),
            Until(() => Hand.Find(shout) is null && UIManager.Instance.CurrentPage is { IsShow: true }));
        UIManager.Instance.CurrentPage!.Close();
        Play(Hand.See(shout));
        Assert.Empty(Failures);
    }
}
