using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ProfileTests : Playing
{
    /// <summary>The figure in which the player walks on the quay. Others who pass by may have any face.</summary>
    string Own => string.Join(' ', World.Scenes.FindActive("Walks")?.Below<Patrol>(inactive: true)
        .Where(walker => walker.playerId == Player.ID).Select(walker => walker.Node.Name) ?? []);

    [Fact]
    public void ACaptainChangesNameAndFace()
    {
        const string page = "LegionInfoUIPage/";
        BeginAs("Wren");
        Play(Hand.Tap("MainCityUIScreen/GrpPlayer"), Hand.Tap(page + "GrpLegionPage/BtnChangeName"),
            Hand.Write(page + "GrpChangeName/InpName", "Hob"), Hand.Tap(page + "GrpChangeName/BtnCommit"),
            Until(() => Text(page + "GrpLegionPage/LblName") == "Hob"));
        Play(Hand.Tap(page + "GrpLegionPage/BtnChangePortrait"), Hand.Tap(page + "GrpChangePortrait/ImgFrame/Mask/List/Item3"),
            Until(() => Player.PortraitIconID == 9003));
        // On the quay he keeps his name with each new face, and whoever had that face before has gone.
        Play(Until(() => Own == "heroshow9003"), Hand.Tap(page + "GrpLegionPage/BtnChangePortrait"),
            Hand.Tap(page + "GrpChangePortrait/ImgFrame/Mask/List/Item1"), Until(() => Own == "heroshow9001"),
            Until(() => Hand.Find("MainCityUIScreen/Person9001") is null));
        Assert.All(Hand.Find("MainCityUIScreen")!.Children.Where(child => child.Name == "RoleName"),
            name => Assert.Equal(1, name.LocalScale.X));

        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal(("Hob", 9001), (Player.NickName, Player.PortraitIconID));

        // So others see him, and his heroes with what they can do. Nobody writes to himself.
        FightRankDataMgr.Instance.RequestFightRankDetail(Player.ID);
        Play(Until(() => Text("FightRankUIPage/GrpFrame/GrpUp/Name") == "Hob"));
        Assert.Null(Hand.Find("FightRankUIPage/GrpFrame/BtnChat"));
        FellowRankDataMgr.Instance.RequestFellowRankDetail(Player.ID, 9001);
        Play(Until(() => Text("FellowRankUIPage/GrpFrame/GrpRight/GrpSkill/Skill0/LblLevel") == "Lv.1"));
        Assert.Empty(Failures);
    }
}
