using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class SnapshotTests : Crew
{
    [Fact]
    public void AHeroComesBackAsHeWentOut()
    {
        var hero = Hero(Mira, 33, 4, 7);
        hero.PotentialData!.SetAttr(PlayerActor.Attr_Defense, 10);
        hero.SetSkillLevel(0, 12);
        hero.SetRemoteRelationFellows([[Bo, 3]]);
        hero.BadgeItem = new(41002, 1, 5);
        var sent = hero.ToJson();
        Assert.Equal("""[9001,[33,4,0,7,[[7,10]],[13,0,0,1]],[],[],[[0,1,0,0,0,[]],[0,1,0,0,0,[]]],[41002,5,0],[[9002,3]]]""",
            sent.ToString());
        var back = PlayerActor.CreatePlayerActor(JsonText.Read(sent.ToString()));
        Assert.Equal(sent.ToString(), back.ToJson().ToString());
        for (var id = 0; id <= 24; id++) Assert.Equal(hero.GetAttr(id), back.GetAttr(id));
        Assert.Equal((hero.CompareCombatPower, hero.ExpMax), (back.CompareCombatPower, back.ExpMax));
        // A whole crew also tells how strong it is, behind its ship and who leads it.
        const int power = 5000;
        Assert.Equal(power, Crews.Of([JsonValue.List(sent), JsonValue.List(), Mira, power]).Team.CombatPower);
    }
}
