using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TeamTests : Playing
{
    [Fact]
    public void WhoeverIsTakenAlongStaysAboard()
    {
        BeginAs("Marta");
        var alone = Player.FightPower;
        Play(Hand.Tap("Dock/GrpButton/BtnHeroes"), Until(() => UIManager.Instance.CurrentPage is { IsShow: true }));
        Player.FellowInventory.RequestAddFellow(9003);
        Play(Until(() => Player.FellowInventory.ContainsID(9003)));
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => !UIManager.Instance.ExistPage), Hand.Tap("Dock/GrpButton/BtnTeam"), Hand.Tap("GridContent/BtnFellow2"), Hand.Tap("FellowChangeUIPage/ImgFrame/Mask/List/actor0"),
            Until(() => Player.FightTeamData.IsMember(9003)));
        Assert.True(Player.FightPower > alone);
        var power = Player.FightPower;

        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal((true, power), (Player.FightTeamData.IsMember(9003), Player.FightPower));
        Assert.Empty(Failures);
    }
}
