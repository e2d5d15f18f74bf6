using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class ShopTests : Playing
{
    const string page = "ShopUIPage/", goods = page + "ContentPanel/ScrollRectContent/GridItemContent/",
        panel = page + "GrpSell/ImgFrame/";

    static IReadOnlyList<ShopItem> On(int shop) => Player.Shop.GetShopItems(shop) ?? [];
    static int Held(int item) => Player.Inventory.GetItemQuantity(item);

    [Fact]
    public void GoodsAreBoughtByNumberOrWholeAndNewOnesCome()
    {
        BeginWellSuppliedAs("Wilma");
        // Gulls for glints: two times at the same price, and then dearer.
        var (gold, credit) = (Player.Gold, Player.Credit);
        Play(Hand.Tap("GrpCurrency/Gulls/BtnAdd"), Hand.Tap("PopupBuyGold/GrpFrame/BtnBuy"), Until(() => Player.GoldBuyCnt == 1));
        Assert.Equal((gold + (20000 + 50 * Player.Level) * Player.VIP.GoldCritical, credit - 10), (Player.Gold, Player.Credit));
        Play(Until(() => Text("PopupBuyGold/GrpFrame/LblTimeHint") == "2/3"), Hand.Tap("PopupBuyGold/GrpFrame/BtnBuy"),
            Until(() => Player.GoldBuyCnt == 2), Until(() => Text("PopupBuyGold/GrpFrame/LblTimeHint") == "1/3"));
        Assert.Equal((credit - 20, Toned.Price(20, Player.Credit)), (Player.Credit, Text("PopupBuyGold/GrpFrame/ImgCurrency0/LblNum")));
        Play(Hand.Tap("PopupBuyGold/GrpFrame/BtnClose"));

        // The sisters begin with what is only good for gulls.
        Play(Hand.Tap("GrpBuilding/BtnMarket"), Hand.Tap("ShopGoldUIPage/ImgFrame/BtnSell"), Until(() => Held(441) == 0));
        Play(Hand.Tap(goods + "shopItem0/BtnBuy"), Hand.See(panel + "BtnBuy"));
        var (tale, held) = (On(1)[0], Held(200));
        (gold, Hand.Find(panel + "ImgOperateInfoBG")!.Get<Quantity>()!.Value) = (Player.Gold, 3);
        Play(Hand.Tap(panel + "BtnBuy"), Until(() => Held(200) == held + 30));
        Assert.Equal((gold - 3 * tale.Prices[0].Count, 17 * 10), (Player.Gold, tale.Left));

        // Elsewhere a thing is bought whole, with one touch, and is gone.
        Play(Hand.Tap(page + "ContentPanel/GrpTap/Tab6"), Until(() => On(6).Count > 0));
        var place = On(6).ToList().FindIndex(good => Costs.Missing(good.Prices) is null);
        Assert.InRange(place, 0, 7);
        var thing = On(6)[place];
        held = Player.GetItemCount(thing.ID, thing.Type);
        Play(Hand.Tap($"{goods}shopItem{place}/BtnBuy"), Until(() => thing.IsSold));
        Assert.Equal(held + thing.Count, Player.GetItemCount(thing.ID, thing.Type));

        // New goods are free once. They may be of use to the crew, so the sisters ask.
        var before = On(6);
        Play(Hand.Tap(page + "ImgRefreshBG/BtnRefresh"), Until(() => On(6) != before || Hand.Find("GrpFrame/BtnOK") is not null));
        if (On(6) == before) Play(Hand.Tap("GrpFrame/BtnOK"), Until(() => On(6) != before));
        Assert.Equal((1, false), (Player.Shop.GetTotalRefreshCount(6), Player.Shop.CanFreeFresh(6)));
        Assert.Equal(8, On(6).Count(good => !good.IsSold));
        // Whoever looks again finds the same prices.
        (before, var prices) = (On(6), On(6).Select(good => good.Prices[0].Count).ToArray());
        Play(Until(() => Player.Shop.Reload(6) == 0), Until(() => On(6) != before));
        Assert.Equal(prices, On(6).Select(good => good.Prices[0].Count));
        // By the next day the sisters have everything again.
        PassTime(TimeSpan.FromDays(1));
        Play(Hand.Tap(page + "ContentPanel/GrpTap/Tab1"), Until(() => On(1)[0].Left == 20 * 10));

        // The ways to a thing end where it is sold, and strangers see no open door behind the guild's.
        foreach (var counter in ShopKind.Of(ShopData.TypeGuild).Counters)
        {
            var way = PathInfo.Of("", $"0:{FunctionID.Shop}:{counter}");
            Assert.Equal((false, KeywordsMgr.T("MSG_SHOP_GUILD_UNLOCK")), (way.CheckUnlock(), way.GetUnlockDes()));
        }
        Player.FunctionOpen.OpenFunctionPage(FunctionID.Shop, ShopData.TypeBox, 0);
        Play(Until(() => UIManager.Instance.CurrentPage is UIExchangeGemPage { IsShow: true }));
        Assert.Empty(Failures);
    }

    [Fact]
    public void NobodyIsSentForGlintsThatBringNoNewGoodsToday()
    {
        BeginWellSuppliedAs("Sorrel");
        Play(Until(() => Player.Shop.RequestShopList(6) >= 0), Until(() => On(6).Count > 0));
        WhileAway(kept => (kept["shops"]["6"]["used"], kept["record"]["credits"]) = (JsonValue.List(1, 0, 4), 10));
        Play(Hand.Tap("GrpBuilding/BtnMarket"), Hand.Tap("ShopGoldUIPage/ImgFrame/BtnSell"), Hand.Tap(page + "ContentPanel/GrpTap/Tab6"),
            Until(() => Player.Shop.GetTotalRefreshCount(6) == 5), Hand.Tap(page + "ImgRefreshBG/BtnRefresh"),
            Until(() => Toasted("No more new goods today.") > 0));
        Assert.Empty(Failures);
    }
}
