using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class SkillPointTests() : Playing(level: 20)
{
    [Fact]
    public void WhoeverWaitsForTheNextSkillPointSeesItCome()
    {
        const string points = "SkillPart/ImgFrameRight/GrpSkill/LblNoMax/LblPoints";
        BeginAs("Nan");
        var crew = Player.FellowInventory;
        Play(Hand.Tap("Dock/GrpButton/BtnHeroes"),
            Hand.Tap("NewFellowUIPage/GrpChangeFrame/ScrollRectContent/VerticalContent/actor9001/GrpFellow"), Hand.Tap("TabAll/Tab2"), Until(() => crew.SkillPoint > 0));
        (crew.SkillPointLastRefreshTime, crew.SkillPoint) = ((long)TimeSync.ServerTimeSeconds, 0);
        crew.RequestSkillPointStatus();
        Play(Until(() => Text(points) == "Points: 0"));
        PassTime(TimeSpan.FromSeconds(PurchaseRules.SkillPointTime));
        Play(Until(() => Text(points) == "Points: 1"));
        Assert.Empty(Failures);
    }
}
