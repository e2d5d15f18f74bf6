using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class CrewTests : Playing
{
    [Fact]
    public void TheLineUpStaysAsItWasPutTogether()
    {
        BeginAs("Bess");
        var teams = Player.FightTeamData;
        Assert.Equal((2, 9001, Player.FightPower.ToString()), (teams.CurrentActiveTeamPrefab!.ActorNumInTeam, Player.TeamCaptain!.ID, Hand.Find("GrpPlayer/LblPower")!.Get<Label>()!.Text));
        Assert.True(Player.FightPower > 100);
        Assert.Empty(Failures);
    }
}
