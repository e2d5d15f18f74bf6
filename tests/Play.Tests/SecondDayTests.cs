using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class SecondDayTests() : Playing(level: 10)
{
    [Theory, InlineData(true), InlineData(false)]
    public void OnTheSecondDaySomebodyAsksForABerth(bool comesBack)
    {
        BeginAs("Wenna");
        Assert.False(Player.HasOpenVornPage());
        if (comesBack)
        {
            Ahead += TimeSpan.FromDays(1);
            WhileAway(_ => { });
        }
        else PassTime(TimeSpan.FromDays(1));
        Play(Hand.See("SecondDayUIPage/Panel"));
        Assert.True(Player.HasOpenVornPage());
        // Who sends her away finds her where the harbour's advice leads.
        Play(Hand.Tap("SecondDayUIPage/Panel/BtnClose"), Until(() => !UIManager.Instance.ExistPage), Hand.Tap("MainCityUIScreen/GrpNext"));
        Play(Hand.Tap("SecondDayUIPage/Panel/BtnGet"), Until(() => Player.GotVorn && Player.FellowInventory.ContainsID(9024)));
        Assert.Empty(Failures);
    }

    [Fact]
    public void ATapOnTheGiftOfTheDaySignsIn()
    {
        BeginAs("Almy");
        Ahead += TimeSpan.FromDays(WeekRules.SignIn);
        WhileAway(_ => { });
        Play(Hand.Tap("SecondDayUIPage/Panel/BtnClose"), Until(() => !UIManager.Instance.ExistPage));
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_SIGN_IN);
        Play(Hand.See("SignUIPage/GrpFrame/Mask/List/Day0/Effect"), Hand.Tap("SignUIPage/GrpFrame/Mask/List/Day0/GrpItem"),
            Until(() => !Player.SignIn.IsRequesting));
        Assert.Single(Player.SignIn.Sign_days);
        Assert.Empty(Failures);
    }
}
