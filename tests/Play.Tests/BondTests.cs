using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

public sealed class BondTests : Playing
{
    static UIManager Pages => UIManager.Instance;

    /// <summary>A dot leads to the bond, it is tied and celebrated, the dot is out, and the hero's page tells the gains.</summary>
    [Fact]
    public void TwoFindEachOther()
    {
        BeginAs("Tam");
        var hero = Player.FellowInventory.GetAllFellow()
            .Find(hero => hero.FellowRelation!.CurRelationItems.Exists(bond => bond is { IsCanActivated: true, IsActivated: false }))!;
        var bond = hero.FellowRelation!.CurRelationItems.FindIndex(bond => bond is { IsCanActivated: true, IsActivated: false });
        var power = hero.CompareCombatPower;
        Assert.True(RedPointMgr.Lit(ERedPointIDs.EID_HAVE_RELATIONS_CAN_ACTIVE, hero.ID));

        Play(Hand.Tap("Dock/GrpButton/BtnHeroes"), Hand.Tap($"VerticalContent/actor{hero.ID}/GrpFellow"),
            Hand.Tap("GrpMid/GrpTitle/BtnRelation"),
            Hand.Tap($"FellowRelationUIPage/ImgFrame/GrpRight/Mask/List/Item{bond}/On"), Hand.See("RelationOnUIPage/ImgFrame/GrpAnim"),
            Hand.Tap("RelationOnUIPage/ImgBackground"));
        Assert.True(hero.FellowRelation.CurRelationItems[bond].IsActivated);
        Assert.True(hero.CompareCombatPower > power);
        Assert.False(RedPointMgr.Lit(ERedPointIDs.EID_HAVE_RELATIONS_CAN_ACTIVE, hero.ID));
        Play(Hand.Tap("FellowRelationUIPage/ImgFrame/BtnClose"), Hand.See("GrpMid/GrpChange/ImgPropertyBG"));
        Assert.Empty(Failures);
    }

    /// <summary>Whatever a hero has learned comes back when he begins again, for glints to the last page.</summary>
    [Fact]
    public void AHeroBeginsAgain()
    {
        BeginWellSuppliedAs("Tom");
        var hero = Player.FellowInventory.GetAllFellow()[0];
        var tales = Player.Inventory.GetItemQuantity(200);
        Assert.Equal(0, hero.RequestUsePotion([new VirtualItem(201) { Count = 2 }]));
        Play(Until(() => hero.Level > 1));
        Pages.OpenPage(PAGE_ID_FELLOW_RESET, new() { ["fellowID"] = hero.ID });
        Play(Hand.Tap("FellowFreshUIPage/ImgFrame/NoDamage/BtnChoose"));
        // Nobody leaves before he has seen what he gets.
        foreach (var button in (string[])["BtnFresh", "BtnClose"]) Hand.Find($"FellowFreshUIPage/ImgFrame/{button}")!.Get<Button>()!.Click();
        Assert.True(Pages.FindPage(PAGE_ID_FELLOW_RESET));
        Play(Hand.See("PopupGet/ImgOBJList"));
        Assert.Equal(1, hero.Level);
        Assert.True(Player.Inventory.GetItemQuantity(200) > tales);
        Assert.Empty(Failures);
    }
}
