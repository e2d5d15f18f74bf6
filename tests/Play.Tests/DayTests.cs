using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DayTests() : Playing(level: 32)
{
    [Fact]
    public void TodayLeadsToTheRockWhichIsSweptAndFought()
    {
        BeginAs("Marlo");
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityCoin/GrpFunction/ButtonGo"),
            Hand.Tap("NewDunResUIPage/ImgFrame/GrpLeft/List/Item6"));
        var (gulls, rock) = (Player.Gold, Player.SceneMgr.GoldResourceScene);
        Play(Hand.Tap("NewDunResUIPage/ImgFrame/GrpRight/BtnSweep"), Until(() => Player.Gold == gulls + 12600),
            Hand.Tap("SweepRewardsSPage/ImgFrame/BtnOK"));
        Assert.Equal(1, rock.RestPlayCount);

        // The last try is fought, and the way back leads to where it began.
        Play(Hand.Tap("NewDunResUIPage/ImgFrame/GrpRight/BtnGo"), Hand.Fighting(6));
        // The server believes in no fight that is over at once.
        PassTime(TimeSpan.FromMinutes(1));
        // The boss falls to the ultimate, during which no panel is seen.
        var fighters = BattleSystemNew.Instance!.Battle!.FighterMgr;
        fighters.Captain(0)!.Rage = fighters.Captain(0)!.MaxRage;
        Play(Until(() =>
        {
            foreach (var panel in Hand.Find("BattleUIScreen")?.Below<FighterSSkillPanel>() ?? [])
                panel.Node.Find<Button>("BtnSkill")!.Click();
            return BattleSystemNew.Instance!.Loans.Has(Borrowed.Panels) || Hand.Find("DunResEndUIPage") is not null;
        }));
        fighters.Captain(1)!.Life = 1;
        Play(Hand.See("DunResEndUIPage/ImgFrame/Left/Reward/Item0"));
        // Whoever still presses skills sees what he has won.
        Assert.False(Hand.Find("DunResEndUIPage/ImgBackground")!.Get<Button>()!.Usable);
        Assert.Equal((0, 100, gulls + 12600 + rock.CurrentScene!.MaxGold), (rock.RestPlayCount, rock.DamageRatio, Player.Gold));
        Play(Hand.Tap("DunResEndUIPage/ImgBackground"), Hand.See("NewDunResUIPage/ImgFrame/GrpLeft/List/Item6"));
        Assert.Empty(Failures);
    }

    /// <summary>More tries are sold there, and the prizes wait to be fetched.</summary>
    [Fact]
    public void AClashStaysOpenWhenTheTriesAreUsedUp()
    {
        BeginAs("Sorrel");
        var sparks = Player.SceneMgr.MagicClashScene;
        Play(Until(() => sparks.KnowsCount || sparks.RequestRestCount() < 0));
        sparks.HavePlayCount = sparks.MaxPlayCount;
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpTap/Tab1"), Hand.Tap("GrpMagicClash/GrpFunction/ButtonGo"),
            Until(() => UIManager.Instance.CurrentPage is { PageID: UIPageIDs.PAGE_ID_MAGICCLASH, IsShow: true }));
        Assert.Equal(0, sparks.RestPlayCount);
        // Every day has the same boss, and he takes from swords what he takes from magic.
        Assert.Null(Hand.Find("NewMagicClashUIPage/ImgFrame/GrpRight/ResistAttention"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void TheLoftAndTheStepsAreClimbed()
    {
        BeginAs("Orla");
        // He knows by now how two captains face each other.
        Play(Hand.Tap("GrpBuilding/BtnArena"), Hand.Tap("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3/BtnFight"),
            Hand.Tap("ArenaStartUIPage"), Hand.Tap("BattleEndVictoryPage/BtnBack"));
        Play(Hand.Tap("ArenaUIPage/AnimeMidRect/GrpToday/GrpChests/Box0"), Until(() => Player.LoftMgr.Chests.Contains(0)));
        Assert.Equal((true, 4), (Player.LoftMgr.Place < 1000, Player.LoftMgr.Tries));

        var (flags, reached) = (0, 0);
        Play(Until(() =>
        {
            UIManager.Instance.CloseAllOpenedPages();
            return Hand.Find("UIPopupGetPage") is null;
        }), Hand.Tap("GrpBuilding/BtnBeacon"), Until(() => Player.TowerMgr.Reached > 0));
        (flags, reached) = (Player.TowerMgr.FlageCount, Player.TowerMgr.Reached);
        Play(Hand.Tap("TowerUIPage/AnimeMidRect/GrpFloor/GrpClimb/BtnClimb"),
            Until(() => Hand.Find("BattleEndVictoryPage/BtnBack")?.Get<Button>() is { Usable: true }));
        // The Steps teach heroes nothing, so nobody's bar has moved.
        Assert.All(Hand.Find("BattleEndVictoryPage")!.Tree().Where(node => node is { IsActive: true, Name: "SliderExp" }),
            bar => Assert.Equal(0, bar.Get<Slider>()!.Value));
        // Whoever is short of wind for the next landing reads how much it takes, not that none is left to buy.
        Player.CurrentStamina = 5;
        Play(Hand.Tap("BattleEndVictoryPage/BtnNext"), Until(() => Toasted("This takes 6 wind, and you have 5.") > 0),
            Hand.See("TowerUIPage/AnimeMidRect/GrpFloor"));
        Assert.Equal((true, reached + 1), (Player.TowerMgr.FlageCount > flags, Player.TowerMgr.Reached));
        // Nobody climbs on over a broken bridge. The page may just be hearing of whole ones.
        Play(Until(() =>
        {
            foreach (var landing in Player.TowerMgr.Landings) landing.BrokeTimestamp = (long)TimeSync.ServerTimeSeconds;
            return Hand.Find("TowerUIPage/AnimeMidRect/GrpFloor/GrpBroken") is not null;
        }));
        Assert.Null(Hand.Find("TowerUIPage/AnimeMidRect/GrpFloor/GrpClimb"));
        Assert.Empty(Failures);
    }

    static IEnumerator Pause() { for (var frame = 0; frame < 10; frame++) yield return null; }

    [Fact]
    public void WhoeverHasWonASparkReadsWhatSweepingItStillWaitsFor()
    {
        BeginAs("Sorrel");
        WhileAway(role => role["won"]["sparks"] = new() { ["1"] = 100 });
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpTap/Tab1"), Hand.Tap("GrpMagicClash/GrpFunction/ButtonGo"),
            Hand.Tap("NewMagicClashUIPage/ImgFrame/GrpRight/BtnSweep"),
            Until(() => Toasted("Reach level 34 or Patron 3 first") > 0));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverCameWhileOneWasAwayIsSeenAgain()
    {
        BeginAs("Neria");
        // So high that there is room below for all who come.
        Play(Hand.Tap("GrpBuilding/BtnArena"), Hand.Tap("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item0/BtnFight"),
            Hand.Tap("BattleEndVictoryPage/BtnBack"), Hand.See("ArenaUIPage/AnimeMidRect"));
        Ahead += TimeSpan.FromDays(1);
        WhileAway(_ => { });
        // They fight beside the calls; the open page hears of each.
        Play(Hand.Tap("GrpBuilding/BtnArena"), Until(() => Player.LoftMgr.Visits == 3));
        Play(Hand.Tap("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnRecord"),
            Hand.Tap("ArenaRecordUIPage/ImgFrame/Mask/List/Item0/BtnReplay"));
        Play(Until(() => BattleShareData.IsInBattle), Hand.See("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3"));
        // So can those who came before the last; he is back at the list.
        Play(Hand.See("ArenaRecordUIPage/ImgFrame/Mask/List/Item1/BtnReplay"));
        Assert.Equal(3, Player.LoftMgr.Log.Count(news => news is { Visit: true, Fight: > 0 }));
        Assert.Equal($"{Player.LoftMgr.Log[0].To}", Text("ArenaUIPage/AnimeMidRect/GrpLadder/GrpOwn/LblPlace"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverIsOvertakenInTheLoftSeesItAtOnce()
    {
        static bool Stands(int place) => Text("ArenaUIPage/AnimeMidRect/GrpLadder/GrpOwn/LblPlace") == $"{place}";
        BeginAs("Tilda");
        Play(Hand.Tap("GrpBuilding/BtnArena"), Until(() => Stands(1000)));
        using var ottie = Meet("Ottie");
        Assert.Equal(999, ottie.Call("loft_info", [0])[1].Int(0));

        // Tilda climbs past her. No fight is over at once.
        var (gate, token, place) = (new Gate(), "", 0);
        gate.Send("loft_others", [0], _ => place = 1000);
        Play(Until(() => place == 1000),
            Until(() => token != "" || gate.Send("loft_fight", [0, 999, ottie.Record.Long("id")], reply => token = reply.Text(0)) < 0));
        Play(Until(() => place == 999 || gate.Send("loft_end", [0, 999, token, 1], reply => place = reply.Int(0)) < 0));
        Play(Until(() => Player.LoftMgr.RequestInfo() == 0), Until(() => Stands(999)));

        // Ottie comes back, and the open page tells.
        ottie.Call("loft_others", [0]);
        Assert.Contains(ottie.Pushes, push => push.StartsWith("loft_moved [0,1000,[[999,"));
        token = ottie.Call("loft_fight", [0, 999, Player.ID])[1].Text(0);
        Play(Until(() => ottie.Call("loft_end", [0, 999, token, 1]).Int(0) == 0), Until(() => Stands(1000)));

        // Whoever wants to get even with somebody who is gone is shown how things stand now.
        var told = 0;
        Listening.Listen(this, GameEventIDs.EID_LOFT_CHANGED, e => { if (e.Code == 0) told++; });
        Play(Until(() => Player.LoftMgr.RequestEven(-1) == 0), Until(() => told > 0));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverLeavesBeforeTheLidIsUpStillSeesWhatLayInTheBox()
    {
        BeginAs("Wenda");
        var (gate, token, won, rival) = (new Gate(), "", false, (Place: 0, Player: 0L));
        gate.Send("loft_info", [1], reply => rival = (reply[6][0].Int(0), reply[6][0].Long(1)));
        Play(Until(() => rival.Place > 0));
        gate.Send("loft_fight", [1, rival.Place, rival.Player], reply => token = reply.Text(0));
        Play(Until(() => token != ""), Until(() => won || gate.Send("loft_end", [1, rival.Place, token, 1], _ => won = true) < 0));

        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_RANDOM_BOX, new() { ["boxGroupID"] = 1 });
        Play(Hand.Tap("RandomBoxUIPage/GrpBox0/btn/BtnBuyTen"),
            Until(() => Text("GrpBox0/btn/BtnBuyTen/ImgButton/Lbl") == KeywordsMgr.T("RANDOM_BOX_OPEN")));
        Play(Hand.Tap("RandomBoxUIPage/BtnBack"), Hand.See("UIPopupGetPage"));
        Assert.Null(Hand.Find("RandomBoxUIPage"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void TheBackKeyLeadsOnWhereDiceHaveFallen()
    {
        BeginAs("Rando");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_TREASURE_SHIP_GAME);
        Play(Hand.Tap("DiceUIPage/ImgFrame/GrpLeft/BtnOne"), Until(() => Hand.Find("DiceUIPage/SpineBG") is { IsActive: true }));
        // Over the cup and what the throw has brought back to the harbour.
        Play(Until(() => { UIManager.Instance.GoBack(); return !UIManager.Instance.ExistPage; }));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverReadsOnInTheLadderFindsMore()
    {
        BeginAs("Pella");
        Play(Hand.Tap("GrpBuilding/BtnArena"), Hand.Tap("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnLadder"),
            Until(() => Player.LoftMgr.Ladder.Count == 20), Pause());
        var list = Hand.Find("ArenaRankUIPage/ImgFrame/Mask")!.Get<ScrollArea>()!;
        list.Position = new(0, 0.5f);
        Play(Pause());
        Assert.Equal(20, Player.LoftMgr.Ladder.Count);
        list.Position = default;
        Play(Until(() => Player.LoftMgr.Ladder.Count == 40));
        Assert.Empty(Failures);
    }
}
