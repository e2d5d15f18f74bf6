using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class PaidGiftTests : TestServer
{
    const int card = 21, package = 31;

    public override void Dispose()
    {
        base.Dispose();
        DataTableMgr.Dispose();
    }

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
}
