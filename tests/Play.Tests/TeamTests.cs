using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TeamTests : Playing
{
    static PlayerActor Fenna => Player.FellowInventory.GetFellow(9001)!;
    static string Told => Text("ImgFight/Row/GrpFightUp");

    /// <summary>Something else may be under way when she is asked.</summary>
    static bool ComesAboard()
    {
        const int tansy = 9003;
        return Player.FellowInventory.ContainsID(tansy) || Player.FellowInventory.RequestAddFellow(tansy) < 0;
    }

    [Fact]
    public void SomebodyNewTakesTheFreePlace()
    {
        BeginWellSuppliedAs("Tibb");
        Play(Until(ComesAboard));
        Assert.False(Player.FightTeamData.IsMember(9003));
        UIManager.Instance.OpenOverlapPage(UIPageIDs.PID_FELLOW_GET, new() { ["fellowID"] = 9003 });
        // Her bond with Fenna is told first.
        Play(Hand.Tap("GetHeroUIPage/HeroPanel"), Hand.Tap("RelationOnUIPage/ImgBackground"),
            Until(() => Player.FightTeamData.IsMember(9003)));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverIsTakenAlongStaysAboard()
    {
        BeginWellSuppliedAs("Marta");
        var alone = Player.FightPower;
        Assert.Equal((2, 9001, $"{alone}"), (Player.FightTeamData.CurrentActiveTeamPrefab!.ActorNumInTeam, Player.TeamCaptain!.ID,
            Hand.Find("GrpPlayer/LblPower")!.Get<Label>()!.Text));
        Play(Hand.Tap("Dock/GrpButton/BtnHeroes"), Until(() => UIManager.Instance.CurrentPage is { IsShow: true }));
        Play(Until(ComesAboard));
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => !UIManager.Instance.ExistPage), Hand.Tap("Dock/GrpButton/BtnTeam"), Hand.Tap("GridContent/BtnFellow2"),
            Hand.Tap("FellowChangeUIPage/ImgFrame/Mask/List/actor0"),
            Until(() => Player.FightTeamData.IsMember(9003)));
        Assert.True(Player.FightPower > alone);

        // Hob goes below, and still helps from there. What Fenna can wear she wears.
        Play(Until(() => UIManager.Instance.CurrentPage is UITeamChoosePage { IsShow: true }));
        Player.FightTeamData.SwitchTeamMember(0, 9002);
        Play(Until(() => !Player.FightTeamData.IsMember(9002)), Hand.Tap("GridContent/BtnFellow0"), Hand.Tap("GrpMiddle/BtnReplace"),
            Until(() => Fenna.EquipmentNew!.CurEquipItem.Any(piece => piece is not null)));
        var dressed = Fenna.GetAttr(5);
        // A cabin shows a plus as long as somebody is free for it.
        const string another = "GrpAdjutant/Item2/ImgNo";
        Play(Hand.See(another), Hand.Tap("GrpAdjutant/Item1"), Hand.Tap("GrpLeft/BtnCabin"),
            Hand.Tap("FellowChangeUIPage/ImgFrame/Mask/List/actor0"),
            Until(() => Fenna.AdjutantData!.CurAdjutantCabinItems![1]!.AdjutantFellowID == 9002));
        Assert.True(Fenna.GetAttr(5) > dressed);
        Play(Hand.Tap("AdjutantAppointmentInfoUIPage/ImgFrame/BtnClose"), Until(() => UIManager.Instance.CurrentPage is UITeamChoosePage));
        Play(Until(() => Hand.Find(another) is null));
        // The page tells what the gem adds, and not once more what the cabin did.
        var bare = Player.FightPower;
        Play(Hand.Tap("GrpMiddle/Treasure"), Hand.Tap("VerticalContent/treasure1"), Until(() => Fenna.Gem is not null),
            Until(() => Told.Contains($">+{Player.FightPower - bare}<")));
        var (power, attack) = (Player.FightPower, Fenna.GetAttr(5));

        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal((true, power, attack, 9002, 5001), (Player.FightTeamData.IsMember(9003), Player.FightPower, Fenna.GetAttr(5),
            Fenna.AdjutantData!.CurAdjutantCabinItems![1]!.AdjutantFellowID, Fenna.Gem?.ID));

        // Others see her as she is.
        var seen = PlayerActor.CreatePlayerActor(9001);
        var team = new FightTeamPrefab { IsOtherPlayer = true };
        team.TeamActors[0] = new(9001) { Actor = seen };
        Assert.Equal((0, 1), (team.RequestTeamInfo(Player.ID), team.RequestTeamInfo(Player.ID)));
        Play(Until(() => seen.Gem is not null));
        Assert.Equal((Fenna.EquipmentNew!.CombatPower, attack, 9002),
            (seen.EquipmentNew!.CombatPower, seen.GetAttr(5), seen.AdjutantData!.CurAdjutantCabinItems![1]!.AdjutantFellowID));

        // Hob comes up in Fenna's place. He wears what she wore, but not her hat.
        Play(Hand.Tap("Dock/GrpButton/BtnTeam"), Hand.Tap("GrpBottom/BtnChange"), Hand.Tap("FellowChangeUIPage/ImgFrame/Mask/List/actor0"),
            Hand.Tap("ChangeCaptainUIPage/ImgFrame/GrpDown/BtnOK"), Until(() => Player.FightTeamData.IsMember(9002)));
        Assert.Equal((null, null, 5001, 0),
            (Player.TeamCaptain, Fenna.Gem, Player.FellowInventory.GetFellow(9002)!.Gem?.ID, Fenna.FellowState));
        Assert.Empty(Failures);
    }
}
