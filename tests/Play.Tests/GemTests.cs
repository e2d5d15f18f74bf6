using static Velmora.Game.ERedPointIDs;
using static Velmora.Game.UIPageIDs;
using Velmora.Engine;
using Velmora.Tables;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class GemTests : Playing
{
    /// <summary>Asks the server and waits until the store has its answer.</summary>
    void Ask(Func<int> request, Func<bool> busy)
    {
        Assert.Equal(0, request());
        Play(Until(() => !busy()));
    }

    [Fact]
    public void GemsRiseAreBlessedResetFoundAndMelted()
    {
        BeginWellSuppliedAs("Bess");
        var store = Player.GemMgr;
        // The harbour asks for both: gains and marks go by them.
        Play(Until(() => store is { HasGotFragmentInfo: true, HasGotBoxInfo: true }));
        var (gem, other) = (store.AllGems[0], store.AllGems[1]);
        var (gold, glints) = (Player.Gold, Player.Credit);
        Assert.True(gem.CanQualityUp(false, out _));
        Ask(gem.RequastQualityUp, () => gem.IsRequesting);
        Assert.Equal((1, gold - 3000, 6), (gem.Level, Player.Gold, Player.Inventory.GetItemQuantity(121)));

        Ask(() => gem.RequastBless(2), () => gem.IsRequesting);
        var wanted = (gem.BlessMainAttr + gem.DeltaUpMainAttr, gem.BlessFightAttr + gem.DeltaUpFightAttr);
        Assert.Equal((true, 2, 0, 6), (gem.NeedSave, gem.BlessCount, gem.BlessMainAttr, Player.Inventory.GetItemQuantity(120)));
        Ask(gem.RequestSaveBless, () => gem.IsRequesting);
        Assert.Equal((wanted, false), ((gem.BlessMainAttr, gem.BlessFightAttr), gem.NeedSave));

        // Everything comes back, for some glints.
        Ask(() => gem.RequestReset(1), () => gem.IsRequesting);
        Assert.Equal((0, 0, 10, 10, gold, glints - 20), (gem.Level, gem.BlessCount, Player.Inventory.GetItemQuantity(120),
            Player.Inventory.GetItemQuantity(121), Player.Gold, Player.Credit));

        Ask(() => store.RequestGemItemMelt([other.GemID]), () => store.IsRequesting);
        Assert.Equal((1, 30, 100), (store.AllGems.Count, Player.WakeDust, Currency.Held((int)EItemID.GemLowCoin)));

        Ask(() => store.RequestOpenBox(GemData.OpenOneBox), () => store.IsRequesting);
        Assert.Equal((1, 0, glints - 20), (store.BoxReward.Count, store.BoxFreeCnt, Player.Credit));
        Ask(store.RequestFragmentInfo, () => store.IsRequesting);
        Assert.Equal(store.BoxReward.Count(item => item.Type == (int)EItemType.GEM_FRAGMENT), store.FragmentGem.Length);
        Assert.Empty(Failures);
    }

    /// <summary>Everything that is done to a gem, by hand: it is put on, woken, and taken off from its sheet.</summary>
    [Fact]
    public void AGemIsLookedAfterOnItsPages()
    {
        BeginWellSuppliedAs("Tess");
        var (hero, gem) = (Player.FightTeamData.CurrentActiveTeamPrefab!.Actors[0], Player.GemMgr.AllGems[0]);
        var power = hero.CompareCombatPower;
        Play(Open(PAGE_ID_CHANGE_GEM_LIST, new() { ["actorid"] = hero.ID }),
            Hand.Tap("TreasureSwitchUIPage/GrpDetail/ScrollRectContent/VerticalContent/treasure1"), Until(() => hero.Gem is not null));
        var worn = hero.Gem!;
        var dressed = hero.CompareCombatPower;
        Assert.True(dressed > power);
        Assert.True(RedPointMgr.Lit(ERD_TREASURE_LIST_GREW, worn.GemID) == Player.FunctionOpen.CheckFunction(FunctionID.Gem));
        // The other one is no better, so no dot asks for it.
        Assert.False(RedPointMgr.Lit(ERD_TEAM_GEM_CHANGE, worn.GemID));

        // Neither the way back nor what comes over the page hides what it has become.
        const string woken = "TreasureWakeUpSuccess/Touch";
        Play(Open(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = worn.GemID }), Hand.Tap("TreasureWakeUIPage/GrpLevelNomax/BtnRefine"),
            Hand.Tap("TreasureDetailUIPage/TopMenu/BtnBack"), Seek(), Hand.Tap(woken));
        Assert.Equal(1, worn.Level);
        Assert.True(hero.CompareCombatPower > dressed);
        // There is one more step before the last level.
        worn.Level = worn.MaxLevel - 1;
        Play(Open(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = worn.GemID }), Hand.See("TreasureWakeUIPage/GrpLevelNomax/BtnRefine"));
        worn.Level = 1;

        // Where a blessing was kept, the same button now buys ten. A second press was still meant for the first.
        const string keep = "TreasureWishUIPage/BtnGoTen";
        Ask(() => worn.RequastBless(1), () => worn.IsRequesting);
        Play(Open(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = worn.GemID }), Hand.Tap("TreasureDetailUIPage/TabAll/Tab2"),
            Hand.Tap(keep), Until(() => !worn.NeedSave));
        Assert.False(Hand.Find(keep)!.Get<Button>()!.Usable);

        Play(Open(PAGE_ID_GEM_INFO, new() { ["gem"] = JsonValue.Live(worn) }),
            Hand.Tap("TeamTreasureUIPage/ImgFrame/GrpFunctionButton/BtnDisembarking"), Until(() => hero.Gem is null));
        Assert.Equal((power, false), (hero.CompareCombatPower, worn.Equiped));

        // Both are laid into the fire, and the better one is taken out again. The other becomes what is promised then.
        const string cabinet = "TreasureListUIPage/", fire = cabinet + "GrpResolveDetail/ImgFrame/";
        Play(Open(PAGE_ID_GEMLIST, new() { ["openPart"] = 1 }), Hand.Tap(cabinet + "AnimeMidRect/GrpBtn/BtnBlue"),
            Hand.Tap(cabinet + "AnimeMidRect/GrpBtn/BtnGo"), Hand.Tap(cabinet + "GrpResolveConfirm/ImgFrame/BtnGo"),
            Hand.Tap(fire + "GrpResolve/Mask/List/Item1/GrpAnimation/BtnClear"));
        var promised = Text(fire + "GrpOutput/Mask/List/Item0/LblNum");
        Play(Hand.Tap(fire + "BtnGo"), Until(() => Player.GemMgr.AllGems.Count == 1));
        Assert.Equal((worn, promised), (Player.GemMgr.AllGems[0], $"{Player.WakeDust}"));
        Assert.Empty(Failures);

        static System.Collections.IEnumerator Seek()
        {
            UITipsMgr.Instance.ShowFindPathDlg(121, true);
            yield return Wait.Seconds(2);
            Assert.Null(Hand.Find(woken));
            UIManager.Instance.CloseOpenPage(PID_METERIAL_PATH_FIND);
        }
    }

    [Fact]
    public void ACopyStaysChosenOnlyWhileBothGemsAreAsTheyWere()
    {
        const string wake = "TreasureWakeUIPage/GrpLevelNomax/", choice = "GemSelectUIPage/ImgFrame/";
        BeginWellSuppliedAs("Jess");
        WhileAway(kept =>
        {
            (kept["gems"][0][3], kept["record"]["golds"]) = (4, 1_000_000);
            kept["items"].First(item => item.Int(1) == 121)[2] = 500;
        });
        var (gem, copy) = (Player.GemMgr.GetGem(9)!, Player.GemMgr.GetGem(10)!);
        Play(Open(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = gem.GemID }),
            Hand.Tap(wake + "GrpPotion/ScrollRectContent/GridContent/GrpPotionKind1"), Hand.Tap(choice + "BtnBest"),
            Hand.Tap(choice + "BtnGo"), Until(() => gem.CanQualityUp(false, out _)));
        Ask(copy.RequastQualityUp, () => copy.IsRequesting);
        Assert.False(gem.CanQualityUp(false, out _));

        // Chosen as it is now, it counts. The first level after a reset takes no copy.
        gem.GemForConsume = [copy.GemID];
        Assert.True(gem.CanQualityUp(false, out _));
        Ask(() => gem.RequestReset(1), () => gem.IsRequesting);
        Ask(gem.RequastQualityUp, () => gem.IsRequesting);
        Assert.Equal((1, copy), (gem.Level, Player.GemMgr.GetGem(copy.GemID)));
        Assert.Empty(Failures);
    }

    /// <summary>Whoever looks for a gem sees what its bond would add. It is tied, and the server told, when the gem is put on.</summary>
    [Fact]
    public void ABondIsNotTiedByTryingAGemOn()
    {
        BeginWellSuppliedAs("Tilda");
        var team = Player.FightTeamData.CurrentActiveTeamPrefab!;
        var (hero, bond) = team.Actors.SelectMany(hero => hero.FellowRelation!.CurRelationItems.Select(bond => (hero, bond)))
            .First(one => VirtualItem.GetItemType(one.bond.RelationItemID) == (int)EItemType.GEM);
        const long gem = 900001;
        Player.GemMgr.AddGem(new(bond.RelationItemID, 0, gem), true);
        int With(long id) => team.Try(() => team.EquipGem(hero.ID, id), () => hero.CompareCombatPower);

        var (told, frames) = (0, 0);
        Listening.Listen(this, GameEventIDs.EID_FELLOW_RELATION_ACTIVE_SUCCESS, _ => told++);
        var (before, tried) = (hero.CompareCombatPower, With(gem));
        Play(Until(() => ++frames > 20));
        Assert.Equal((0, false, before), (told, bond.IsActivated, hero.CompareCombatPower));
        team.EquipGem(hero.ID, gem);
        hero.DataDirty = true;
        Assert.Equal((tried, true), (hero.CompareCombatPower, bond.IsActivated));
        Play(Until(() => told > 0));
    }

    [Fact]
    public void WhoeverTapsOnThroughWhatAFreeBoxHeldBuysNoOther()
    {
        BeginWellSuppliedAs("Gemma");
        UIManager.Instance.OpenPage(PAGE_ID_TREASURE_VIEW);
        const string box = "TreasureViewUIPage/ImgFrame/BtnOne";
        Play(Until(() => Hand.Find(box)?.Get<Button>() is { Usable: true } && Player.GemMgr.BoxFreeCnt > 0));
        var (one, glints) = (Hand.Find(box)!, Player.Credit);
        Play(TapOn(one, 20));
        Assert.Equal((0, glints), (Player.GemMgr.BoxFreeCnt, Player.Credit));
        // After a moment's rest he means it.
        var rested = World.Clock.Real + 1;
        Play(Until(() => World.Clock.Real > rested), TapOn(one, 1), Until(() => Player.Credit < glints));
        Assert.Empty(Failures);
    }

    /// <summary>Ten of them are ordered where he has just tapped.</summary>
    [Theory]
    [InlineData(12, 1 / 3d), InlineData(2, 0.75)]
    public void WhoeverTapsOnTheWayToTheGemBoxBuysNothingUnseen(int taps, double pace)
    {
        BeginWellSuppliedAs("Gerda");
        var (way, glints) = ("TreasureListUIPage/AnimeMidRect/GrpList/BtnBox", Player.Credit);
        Play(Open(PAGE_ID_GEMLIST, new()), Until(() => Hand.Find(way)?.Get<Button>() is { Usable: true }));
        Play(TapOn(Hand.Find(way)!, taps, pace));
        Assert.Equal((PAGE_ID_TREASURE_VIEW, glints), (UIManager.Instance.CurrentPage!.PageID, Player.Credit));
        Assert.Empty(Failures);
    }

    static System.Collections.IEnumerator Open(int page, JsonValue with)
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(page, with);
        yield return null;
    }
}
