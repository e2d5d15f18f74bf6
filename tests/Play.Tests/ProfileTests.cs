using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ProfileTests : Playing
{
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

        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal(("Hob", 9003), (Player.NickName, Player.PortraitIconID));
        Assert.Empty(Failures);
    }
}
