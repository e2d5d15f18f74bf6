using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TavernTests : Playing
{
    const string page = "DrawCardUIPage/", ale = page + "DrawCardFrame/DrawCardPanel/GoldDrawPanel/Mask/",
        outcome = page + "OutcomePanel/";
    static readonly int[] heroes = [UIPageIDs.PAGE_ID_FELLOW_GET_SCROLL, UIPageIDs.PID_FELLOW_GET, UIPageIDs.PAGE_ID_GET_HERO_TO_PEACE];

    /// <summary>All cards are turned. Whoever steps on stage meanwhile is sent off.</summary>
    static bool Served()
    {
        if (UIManager.Instance.CurrentPage is { IsShow: true } current && heroes.Contains(current.PageID)) current.Close();
        return Hand.Find(outcome + "GrpButton/BtnOK") is { IsActive: true };
    }

    [Fact]
    public void ARoundIsFreeTheNextTenArePaidAndEverybodyComesAboard()
    {
        BeginWellSuppliedAs("Bess");
        Play(Until(() => RedPointMgr.Lit(ERedPointIDs.ERD_MAIN_CITY_BUILDING_PUB)), Hand.Tap("GrpBuilding/BtnTavern"),
            Hand.Tap(ale + "GrpOn"), Hand.Tap(ale + "GrpOff/GrpUp/BtnBuyOne"), Until(Served));
        Assert.Equal((4, false, 12), (Player.Lottery.FreeGoldCount, Player.Lottery.IsGoldFree, Player.Inventory.GetItemQuantity(8)));

        // Ten more: the promised hero is among them, and what was drawn is what the server knows.
        Play(Hand.Tap(outcome + "GrpButton/BtnOK"), Hand.Tap(ale + "GrpOff/GrpDown/BtnBuyTen"), Until(Served));
        Assert.Equal((11, 2), (Player.Lottery.TotalGoldCount, Player.Inventory.GetItemQuantity(8)));
        // Whoever still taps through the cards doesn't pay for another ten.
        Play(Hand.Follow(0.5f, outcome + "GrpButton/BtnBuyAgain"));
        Assert.False(Hand.Find(outcome + "GrpButton/BtnBuyAgain")!.Get<Button>()!.Usable);
        var crew = Player.FellowInventory.GetAllFellow().Select(hero => hero.ID).Order().ToArray();
        var bag = Bag();

        // Too few vouchers for another ten: nothing is drawn, and it is told where there are more.
        Play(Hand.Tap(outcome + "GrpButton/BtnBuyAgain"),
            Until(() => UIManager.Instance.CurrentPage is UIItemPathFindPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PID_METERIAL_PATH_FIND);
        Play(Hand.Tap(outcome + "GrpButton/BtnOK"), Hand.See(page + "GrpFriend/BtnS"));
        Assert.Equal(11, Player.Lottery.TotalGoldCount);

        Player.Inventory.IsGotItemList = Player.FellowInventory.IsGotFellowList = false;
        Player.Inventory.RequestItemList();
        Player.FellowInventory.RequestFellowList();
        Play(Until(() => Player.Inventory.IsGotItemList && Player.FellowInventory.IsGotFellowList));
        Assert.Equal(bag, Bag());
        Assert.Equal(crew, Player.FellowInventory.GetAllFellow().Select(hero => hero.ID).Order());

        // Whoever comes back from buying glints finds the lamp lit.
        const string lamp = page + "DrawCardFrame/fx_huoba_prefab";
        Assert.Null(Hand.Find(lamp));
        Play(Hand.Tap(page + "TopMenu/GrpCurrency/GrpDiamond/ButAdd"),
            Until(() => UIManager.Instance.CurrentPage is UIVIPRechargePage { IsShow: true }), Hand.Tap("VIPUIPage/TopMenu/BtnBack"),
            Hand.See(lamp));

        // Today's bottle was free; the next one names its price.
        const string bottle = page + "DrawCardFrame/DrawCardPanel/DiamondDrawPanel/Mask/", price = bottle + "GrpOff/GrpUp/GrpCost/LblNum";
        Play(Hand.Tap(bottle + "GrpOn"), Hand.Tap(bottle + "GrpOff/GrpUp/BtnBuyOne"), Until(Served),
            Hand.Tap(outcome + "GrpButton/BtnOK"), Until(() => Text(price) is { Length: > 0 } told && told != KeywordsMgr.T("STR_FREE")));
        Assert.Contains("280", Text(price));

        // The next page gets the same bar, and has a way back.
        Play(Hand.Tap(page + "TopMenu/BtnBack"), Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap("InventoryUIPage/TopMenu/BtnBack"),
            Until(() => UIManager.Instance.CurrentPage is null));

        // Whoever has favour enough to call somebody reads at how much of it others would come.
        const string ready = "SFellowUIPage/ImgFrame/Choose/Available", aboard = "GrpSFellow/Item0/GrpFellow/Aboard";
        WhileAway(kept =>
        {
            kept["tavern"]["favour"] = 60;
            // Bess, who stands first among the choices, may have come already.
            var mate = kept["heroes"][0].Copy();
            mate[0] = 9012;
            if (kept["heroes"].All(hero => hero.Int(0) != mate.Int(0))) kept["heroes"].Add(mate);
        });
        Play(Hand.Tap("GrpBuilding/BtnTavern"), Hand.Tap(page + "GrpFriend/BtnS"), Hand.See(ready), Hand.See(aboard));
        Assert.Contains("200", Text(ready));
        Assert.Contains("30", Text(aboard));
        Assert.Empty(Failures);
    }

    static string Bag() => string.Join(", ", Player.Inventory.GetContents(0).Select(item => $"{item.ID} x{item.Count}").Order());
}
