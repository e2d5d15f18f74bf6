using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's freight: loaded, sent out, and somebody else's robbed meanwhile.</summary>
static class FreightStops
{
    const int place = 3620, ambush = 3350;
    const string sea = "CrossServiceResourceUISeaPage/";

    static IEnumerator Shown(string path)
    {
        yield return Hand.See(path);
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place - 1, "left-for-today")]
    internal static IEnumerator Today()
    {
        UIManager.Instance.CloseAllOpenedPages();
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
        yield return Shown("CrossServiceResourceDifficultyUIPage/Mid/Mask/List/TaskItem0");
    }

    [Stop(place + 1, "who-sails")]
    internal static IEnumerator Quay()
    {
        yield return Hand.Tap("CrossServiceResourceDifficultyUIPage/Mid/Mask/List/TaskItem0/BtnGo");
        yield return Hand.Tap(sea + "GrpPort/GrpShipChoose/ship1/shipImg");
        yield return Shown(sea + "GrpPort/BG");
    }

    [Stop(place + 2, "all-harbours-at-sea")]
    internal static IEnumerator Sea()
    {
        yield return Hand.Tap(sea + "GrpPort/BtnGo");
        yield return Shown(sea + "GrpSailing/GrpShipList/ship");
    }

    [Stop(place + 3, "own-ship-under-way")]
    internal static IEnumerator Own()
    {
        yield return Hand.Tap(sea + "GrpSailing/GrpSailingShipInfo/GrpShip/ImgWay");
        yield return Shown("CrossServiceResourceShipInfoUIPage/ImgFrame/GrpUp/Mask/GridContent/Item0");
    }

    [Stop(place + 4, "somebody-elses-ship")]
    internal static IEnumerator Other()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SHIP_INFO);
        yield return Wait.Seconds(0.5f);
        GameMgr.Player.CrossServiceResourceMgr.EnemyShip = GameMgr.Player.CrossServiceResourceMgr.EnemyShipList.MinBy(ship => Math.Abs(ship.RestSeconds - 3600));
        UIManager.Instance.OpenPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SHIP_INFO, new() { ["overlap"] = true, ["isMyShip"] = false });
        yield return Shown("CrossServiceResourceShipInfoUIPage/ImgFrame/GrpUp/Mask/GridContent/Item0");
    }

    [Stop(place + 5, "who-sails-her")]
    internal static IEnumerator Captain()
    {
        yield return Hand.Tap("CrossServiceResourceShipInfoUIPage/ImgFrame/GrpUp/ImgWay");
        yield return Shown("PublicEnemyInfo/ImgFrame");
    }

    [Stop(place + 6, "robbery", 60)]
    internal static IEnumerator Rob()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_PUBLIC_ENEMY_PAGE);
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap("CrossServiceResourceShipInfoUIPage/ImgFrame/BtnRob");
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 3 }) yield return null;
    }

    [Stop(place + 7, "robbed-somebody", 120)]
    internal static IEnumerator End()
    {
        while (Hand.Find("BattleEndVictoryPage/BtnBack") is null && Hand.Find("BattleEndDefeatPage/GrpButton/BtnBack") is null) yield return null;
        yield return Wait.Seconds(4);
    }

    [Stop(place + 8, "back-at-sea", 60)]
    internal static IEnumerator Back()
    {
        yield return Hand.Tap(Hand.Find("BattleEndVictoryPage/BtnBack") is null ? "BattleEndDefeatPage/GrpButton/BtnBack" : "BattleEndVictoryPage/BtnBack");
        yield return Shown(sea + "GrpSailing/GrpShipList/ship");
    }

    [Stop(place + 9, "best-freighters")]
    internal static IEnumerator List()
    {
        yield return Hand.Tap(sea + "Bottom/BtnRank");
        yield return Shown("CrossServiceResourceScoreRankUIPage/ImgFrame/Mask/List/Item1");
    }

    [Stop(place + 10, "what-places-earn")]
    internal static IEnumerator Prizes()
    {
        yield return Hand.Tap("CrossServiceResourceScoreRankUIPage/ImgFrame/Player/BtnInfo");
        yield return Shown("CrossServiceResourceScoreRankRewardUIPage/ImgFrame");
    }

    [Stop(place + 11, "what-happened-meanwhile")]
    internal static IEnumerator News()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Wait.Seconds(0.5f);
        var now = (long)TimeSync.ServerTimeSeconds;
        UIManager.Instance.OpenPage(PAGE_ID_FREIGHT_NEWS, new()
        {
            ["home"] = 1, ["port"] = 1, ["ship"] = GameMgr.Player.CrossServiceResourceMgr.CurrentShip?.ID ?? 0, ["lost"] = 1,
            ["log"] = JsonValue.List(JsonValue.List(1, now - 1800, "Copper Otter", 1760), JsonValue.List(0, now - 4000, "Tidy Whelk", 0)),
        });
        yield return Shown("FreightNewsUIPage/ImgFrame/GrpLog/Item0");
    }

    [Stop(ambush, "in-ambush")]
    internal static IEnumerator Ambush()
    {
        yield return Today();
        yield return Hand.Tap("GrpCrossServiceResource/GrpFunction/ButtonGo");
        yield return Hand.Tap("CrossServiceResourceDifficultyUIPage/Mid/BtnRob");
        yield return Shown(sea + "GrpSailing/GrpShipList/ship0");
    }

    [Stop(ambush + 1, "another-robbery-is-bought")]
    internal static IEnumerator More()
    {
        var bought = GameMgr.Player.CrossServiceResourceMgr.BuyRobNumber;
        yield return Hand.Tap(sea + "GrpSailing/GrpTimes/BtnPlus");
        yield return Hand.Tap("PopupBuyTimes/GrpFrame/BtnBuy");
        while (GameMgr.Player.CrossServiceResourceMgr.BuyRobNumber == bought) yield return null;
        yield return Shown("PopupBuyTimes/GrpFrame");
    }
}
