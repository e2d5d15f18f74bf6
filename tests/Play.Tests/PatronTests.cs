using System.Collections;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class PatronTests() : Playing(level: 20)
{
    const string page = "VIPUIPage/GrpVip/", packs = page + "RechargePart/ScrollRectContent/GridContent/", rise = "VIPAscensionUIPage/",
        pay = "PopupAgainOK/GrpFrame/BtnOK";

    static IEnumerator Buy(string slot) { yield return Hand.Tap(slot + "/BtnBuy"); yield return Hand.Tap(pay); }

    [Fact]
    public void GlintsComeOnceAndTheChestOfTheNewLevelIsBought()
    {
        BeginAs("Idony");
        var before = Player.Credit;
        // Whoever turns back hasn't bought it, whatever money arrives later.
        Play(Hand.Tap("GrpPatron/BtnPatrons"), Hand.Tap(packs + "Item3/BtnBuy"), Hand.Tap("PopupAgainOK/GrpFrame/BtnCancel"),
            Hand.See(packs + "Item2"));
        EventMgr.Raise(GameEventIDs.EID_BUY_VIP_RECHARGE, 0);
        Assert.Empty(Player.VIPPayList);
        // The first time as much again comes on top; the second time it doesn't, and the page says so.
        Play(Buy(packs + "Item2"), Until(() => Player.Credit == before + 600),
            Hand.See(rise + "GrpFrame/UP"));
        Assert.Equal((2, 300), (Player.VIPLv, Player.TotalRecharge));
        var chest = VipGift.Of(2)!;
        Play(Hand.Tap(rise + "GrpFrame/UP/GrpCost/BtnIntensify"), Until(() => chest.IsBought));
        Assert.Equal(before + 600 - chest.Price, Player.Credit);
        Play(Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        Play(Hand.Tap(rise + "BtnClose"), Hand.See(packs + "Item2"));
        Assert.Null(Hand.Find(packs + "Item2/ImgBar"));
        before = Player.Credit;
        Play(Buy(packs + "Item2"), Until(() => Player.Credit == before + 300), Hand.Tap(rise + "BtnClose"));

        // A card brings something at once, and today's gift is waiting.
        before = Player.Credit;
        Play(Hand.Tap(page + "Tags/Tag0"), Buy(page + "RechargePart/ScrollMonthCard/GridContent/Item0"),
            Until(() => RedPointMgr.Lit(ERedPointIDs.ERD_MONTH_CARD_TOP)));
        Assert.Equal(before + 300, Player.Credit);

        // The carrier's pack is paid for, and the next touch brings its gift.
        const string pack = "LianTongPackageUIPage/GrpVip/ScrollRectContent/GridContent/Item0";
        static bool Has(int state) => Player.LianTongPackage.Packages.Values.Any(one => one.PackageState == state);
        Play(Hand.Tap("VIPUIPage/TopMenu/BtnBack"), Hand.Tap("GrpPatron/BtnPacks"), Buy(pack),
            Until(() => Has(LianTongPackageData.HaveBuy)), Hand.Tap(pack + "/BtnBuy"), Until(() => Has(LianTongPackageData.HaveGet)));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverRunsShortIsLedThereAndBack()
    {
        const string ale = "DrawCardUIPage/DrawCardFrame/DrawCardPanel/GoldDrawPanel/Mask/";
        static bool IsOn(int page) => UIManager.Instance.CurrentPage is { IsShow: true } shown && shown.PageID == page;
        BeginAs("Blot");
        Player.Inventory.SetItem(8, 2, 0);
        Play(Hand.Tap("GrpBuilding/BtnTavern"), Hand.Tap(ale + "GrpOn"), Hand.Tap(ale + "GrpOff/GrpDown/BtnBuyTen"),
            Until(() => IsOn(UIPageIDs.PID_METERIAL_PATH_FIND)));
        // A shop sells vouchers; from there it goes back the same way.
        Play(Hand.Tap("WayFind/ImgFrame/Image/Mask/List/Path0"), Until(() => IsOn(UIPageIDs.PAGE_ID_SHOP)),
            Hand.Tap("ShopUIPage/TopMenu/BtnBack"),
            Until(() => IsOn(UIPageIDs.PAGE_ID_DRAW_CARD)));
        Assert.Empty(Failures);
    }
}
