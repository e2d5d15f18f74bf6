using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class PaidGiftTests : TestServer
{
    const int card = 21, package = 31;

    static void OfferBoth() => Put(
        new VipChargeTable { id = card, IsMonth = VipChargeData.TypeMonthCard, ItemName = "", ItemDes = "" },
        new VipChargeTable { id = package, IsMonth = VipChargeData.TypeLiangTongPackage, ItemName = "", ItemDes = "" });

    /// <summary>Tables may arrive at any time, and the cards are made anew from them.</summary>
    [Fact]
    public void WhatWasTakenTodayStaysTakenWhenTablesArrive()
    {
        OfferBoth();
        Server.Methods["month_card_gift"] = Server.Methods["month_card_gift_xiaowo"] = (_, _) => [0, []];
        Login();
        JsonValue Running(int offer) =>
            new() { ["7"] = JsonValue.List([0, TimeSync.ServerTimeSeconds + 86400 * 3], 0, 0, 0, 0, [offer]) };
        Player.MonthCard.SetCardInfo(Running(card));
        Player.LianTongPackage.SetPackageInfo(Running(package));
        var answers = new List<int>();
        foreach (var news in (int[])[EID_MONTH_CARD_INFO, EID_XIAO_WO_INFO]) Listening.Listen(this, news, e => answers.Add(e.Code));
        Player.MonthCard.GetMonthCard(card)!.RequestMonthCardReceive();
        Player.LianTongPackage.GetPackage(package)!.RequestPackageReceive();
        Until(() => answers.Count == 2);
        OfferBoth();
        Assert.Equal((0, 0, MonthCardData.GotMoney, LianTongPackageData.HaveGet),
            (answers[0], answers[1], Player.MonthCard.GetMonthCard(card)!.ShowMonthCardState,
                Player.LianTongPackage.GetPackage(package)!.PackageState));
    }

    /// <summary>Records one after the other, or sorted by kind.</summary>
    [Theory]
    [InlineData("[[2,30,4],[7,7001,1,55],[3,8001,1,66,0]]"), InlineData("[[[2,30,4]],[[55,7001]],[[66,8001]]]")]
    public void AChestMayBeSortedByKind(string inside)
    {
        Put(new ItemTable { id = 30, Name = "", ItemType = 2, BagType = 2, MaxCount = 999, Location = [], ChangeList = [] });
        Server.Methods["buy_vip_package"] = (_, _) => [0, [JsonText.Read(inside), 90]];
        Login();
        var told = 0;
        Listening.Listen(this, EID_BUY_VIP_BOX, e => told = e.Code);
        Assert.Equal(0, Player.VIP.RequestBuyVipPackage(4880, 2));
        Until(() => told != 0);
        Assert.Equal((2, 90, 4), (told, Player.Credit, Player.Inventory.GetItemQuantity(30)));
        Assert.Equal((true, true), (Player.Equip.GetEquipItemByEquipID(55) is not null, Player.GemMgr.GetGem(66) is not null));
    }
}
