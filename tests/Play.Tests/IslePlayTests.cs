using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class IslePlayTests() : Playing(level: 60)
{
    const string page = "AdventureUIPage1/";

    /// <summary>Whoever goes from an island to his line-up and back hears the others again.</summary>
    [Fact]
    public void ShoutsGoOnBehindAnotherPage()
    {
        const string shout = page + "GrpDanmu/BtnDanmu";
        BeginAs("Wilma");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_THE_WORLD_OF_ADVENTURE);
        Play(Hand.Tap(page + "Mask/GrpMap/Map0"), Hand.See(shout), Hand.Tap("BtnTeam"),
            Until(() => Hand.Find(shout) is null && UIManager.Instance.CurrentPage is { IsShow: true }));
        UIManager.Instance.CurrentPage!.Close();
        Play(Hand.See(shout));
        Assert.Empty(Failures);
    }

    [Fact]
    public void LuggageThatHasWashedUpIsDugForAndOpened()
    {
        const string panel = page + "Luggage/Panel/";
        BeginAs("Wilma");
        WhileAway(kept => kept["isles"]["luggage"] =
            new JsonValue { ["1500101"] = JsonValue.List(1, 0, 40, 0, 0, JsonValue.List(JsonValue.List(2, 51, 2))) });
        var (charts, glints) = (Player.Inventory.GetItemQuantity(51), Player.Credit);
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_THE_WORLD_OF_ADVENTURE);
        Play(Hand.Tap(page + "BtnLuggage"));
        for (var spent = 10; spent <= 30; spent += 10) Play(Hand.Tap(panel + "BtnDig"), Until(() => Player.Credit == glints - spent));
        Play(Hand.Tap(panel + "BtnOpen"), Hand.See("AdventureBoxUIPage"));
        Assert.Equal(charts + 2, Player.Inventory.GetItemQuantity(51));
        Assert.Null(Hand.Find(page + "BtnLuggage"));
        Assert.Empty(Failures);
    }
}
