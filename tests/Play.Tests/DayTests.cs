using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DayTests() : Playing(level: 30)
{
    [Fact]
    public void TodayLeadsToTheRockWhichIsSweptAndFought()
    {
        BeginAs("Marlo");
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityCoin/GrpFunction/ButtonGo"), Hand.Tap("NewDunResUIPage/ImgFrame/GrpLeft/List/Item6"));
        var (gulls, rock) = (Player.Gold, Player.SceneMgr.GoldResourceScene);
        Play(Hand.Tap("NewDunResUIPage/ImgFrame/GrpRight/BtnSweep"), Until(() => Player.Gold == gulls + 12600), Hand.Tap("SweepRewardsSPage/ImgFrame/BtnOK"));
        Assert.Equal(1, rock.RestPlayCount);

        // The last try is fought, and the way back leads to where it began.
        Play(Hand.Tap("NewDunResUIPage/ImgFrame/GrpRight/BtnGo"), Until(() => BattleShareData.IsInBattle));
        Play(Hand.See("DunResEndUIPage/ImgFrame/Right/Reward/Item0"));
        Assert.Equal((0, true), (rock.RestPlayCount, rock.DamageRatio > 50 && Player.Gold > gulls + 12600));
        Play(Hand.Tap("DunResEndUIPage/ImgBackground"), Hand.See("NewDunResUIPage/ImgFrame/GrpLeft/List/Item6"));
        Assert.Empty(Failures);
    }
}
