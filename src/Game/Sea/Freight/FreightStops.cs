using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's freight: loaded, sent out, and somebody else's robbed meanwhile.</summary>
static class FreightStops
{
    const int place = 3620, ambush = 3350;
    const string sea = "CrossServiceResourceUISeaPage/";

    [Stop(place - 1, "left-for-today")]
    internal static IEnumerator Today()
    {
        yield return Hand.Home();
        yield return Hand.Tap("GrpEvent/BtnToday");
        yield return Hand.Tap("DailyActivityUIPage/GrpTap/Tab1");
        yield return Wait.Seconds(1.5f);
        Hand.Find("DailyActivityUIPage/CrossServiceMaskContent")?.Get<ScrollArea>()?.Position = new(0.5f, 0);
    }

    [Stop(place, "crates")]
    internal static IEnumerator Crates()
    {
        yield return Today();
        yield return Hand.Tap("GrpCrossServiceResource/GrpFunction/ButtonGo");
        yield return Hand.Follow("CrossServiceResourceDifficultyUIPage/Mid/Mask/List/TaskItem0");
    }

    [Stop(place + 1, "who-sails")] internal static IEnumerator Quay() =>
        Hand.Follow("CrossServiceResourceDifficultyUIPage/Mid/Mask/List/TaskItem0/BtnGo",
            sea + "GrpPort/GrpShipChoose/ship1/shipImg", sea + "GrpPort/BG");
    [Stop(place + 2, "all-harbours-at-sea")] internal static IEnumerator Sea() =>
        Hand.Follow(sea + "GrpPort/BtnGo", sea + "GrpSailing/GrpShipList/ship");
    [Stop(place + 3, "own-ship-under-way")] internal static IEnumerator Own() =>
        Hand.Follow(sea + "GrpSailing/GrpSailingShipInfo/GrpShip/ImgWay",
            "CrossServiceResourceShipInfoUIPage/ImgFrame/GrpUp/Mask/GridContent/Item0");

    [Stop(place + 4, "somebody-elses-ship")]
    internal static IEnumerator Other()
    {
        // Far from home, and with a crew that can be beaten.
        const int soon = 1200;
        UIManager.Instance.CloseOpenPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SHIP_INFO);
        yield return Wait.Seconds(0.5f);
        GameMgr.Player.CrossServiceResourceMgr.EnemyShip =
            GameMgr.Player.CrossServiceResourceMgr.EnemyShipList.Where(ship => ship.RestSeconds > soon).MinBy(ship => ship.EnemyInfo.Level);
        UIManager.Instance.OpenPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SHIP_INFO, new() { ["overlap"] = true, ["isMyShip"] = false });
        yield return Hand.Follow("CrossServiceResourceShipInfoUIPage/ImgFrame/GrpUp/Mask/GridContent/Item0");
    }

    [Stop(place + 5, "who-sails-her")] internal static IEnumerator Captain() =>
        Hand.Follow("CrossServiceResourceShipInfoUIPage/ImgFrame/GrpUp/ImgWay", "PublicEnemyInfo/ImgFrame");

    [Stop(place + 6, "robbery", 60)]
    internal static IEnumerator Rob()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_PUBLIC_ENEMY_PAGE);
        yield return Wait.Seconds(0.5f);
        yield return Hand.Fight("CrossServiceResourceShipInfoUIPage/ImgFrame/BtnRob");
    }

    [Stop(place + 7, "robbed-somebody", 120)] internal static IEnumerator End() => Hand.Fought();
    [Stop(place + 8, "back-at-sea", 60)] internal static IEnumerator Back() => Hand.Leave(sea + "GrpSailing/GrpShipList/ship");
    [Stop(place + 9, "best-freighters")] internal static IEnumerator List() =>
        Hand.Follow(sea + "Bottom/BtnRank", "CrossServiceResourceScoreRankUIPage/ImgFrame/Mask/List/Item1");
    [Stop(place + 10, "what-places-earn")] internal static IEnumerator Prizes() =>
        Hand.Follow("CrossServiceResourceScoreRankUIPage/ImgFrame/Player/BtnInfo", "CrossServiceResourceScoreRankRewardUIPage/ImgFrame");

    [Stop(place + 11, "what-happened-meanwhile")]
    internal static IEnumerator News()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        var now = (long)TimeSync.ServerTimeSeconds;
        var news = new FreightNews
        {
            IsHome = true, Port = 1, Ship = GameMgr.Player.CrossServiceResourceMgr.CurrentShip?.ID ?? 0, Robbed = 1,
            Visits =
            [
                new() { Robbed = true, When = now - 1800, Name = "Copper Otter", Taken = 1760 },
                new() { When = now - 4000, Name = "Tidy Whelk" },
            ],
        };
        UIManager.Instance.OpenPage(PAGE_ID_FREIGHT_NEWS, new() { ["news"] = JsonValue.Live(news) });
        yield return Hand.Follow("FreightNewsUIPage/ImgFrame/GrpLog/Item0");
    }

    [Stop(ambush, "in-ambush")]
    internal static IEnumerator Ambush()
    {
        yield return Today();
        yield return Hand.Tap("GrpCrossServiceResource/GrpFunction/ButtonGo");
        yield return Hand.Tap("CrossServiceResourceDifficultyUIPage/Mid/BtnRob");
        yield return Hand.Follow(sea + "GrpSailing/GrpShipList/ship0");
    }

    [Stop(ambush + 1, "another-robbery-is-bought")]
    internal static IEnumerator More()
    {
        var bought = GameMgr.Player.CrossServiceResourceMgr.BuyRobNumber;
        yield return Hand.Tap(sea + "GrpSailing/GrpTimes/BtnPlus");
        yield return Hand.Tap("PopupBuyTimes/GrpFrame/BtnBuy");
        while (GameMgr.Player.CrossServiceResourceMgr.BuyRobNumber == bought) yield return null;
        yield return Hand.Follow("PopupBuyTimes/GrpFrame");
    }
}
