using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The Grand Regatta, in its middle.</summary>
public sealed class FestivalPlayTests() : Playing(level: 20, ahead: ServerTime.Until(new DateTime(Noon.Date.Year, 8, 7, 12, 0, 0)))
{
    [Fact]
    public void AStallTellsWhatBringsMoreTodayAndSoDoTheStages()
    {
        const string stall = "GrpBuilding/BtnFestival";
        BeginAs("Fenna");
        Play(Hand.See(stall), Until(() => RedPointMgr.Lit(ERedPointIDs.ERD_EMBED_ACTIVITY_TOP)), Hand.Tap(stall));
        Play(Until(() => !RedPointMgr.Lit(ERedPointIDs.ERD_EMBED_ACTIVITY_TOP)));
        // Chapters on some weekdays, storms on the others.
        var times = Player.CheckMultiGetState(SceneData.SCENE_TYPE_COMMON, false)
            + Player.CheckMultiGetState(SceneData.SCENE_TYPE_ELITE, false);
        Assert.Equal(2 * Player.GetMultiGetStringList().Length, times);
        Assert.Empty(Failures);
    }
}
