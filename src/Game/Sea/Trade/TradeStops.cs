/*
 * Plays the trade voyage as five stops of the tour, numbered 1810 to 1814: loading at the quay,
 * choosing a helper, putting to sea, looking at a ship ahead and robbing her. They share
 * ShipTradeData and the open pages, so a later stop builds on what the earlier ones left.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's trade voyage.</summary>
static class TradeStops
{
    const int place = 1810;
    const string port = "ShipSailUIPart/", sea = "ShipSeaUIPage/";
    static ShipTradeData Trade => GameMgr.Player.Ship.ShipTrade;

    [Stop(place, "quay")]
    internal static IEnumerator Quay()
    {
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PID_SHIP_TRADE);
        yield return Hand.See(port + "Mid/Group1/List/Item0");
        while (Trade.ShopGoods.Count == 0) yield return null;
        yield return Wait.Seconds(1);
        // There is room left for what others carry.
        yield return Hand.Tap(port + "Mid/Group1/List/Item2");
        yield return Wait.Seconds(0.5f);
    }

    [Stop(place + 1, "who-comes-along")] internal static IEnumerator Helper() =>
        Hand.Follow(1, port + "Bottom/GrpFellowNo", "HelpListUIPage/ImgFrame");

    [Stop(place + 2, "voyage")]
    internal static IEnumerator Voyage()
    {
        UIManager.Instance.CloseOpenPage(PID_SHIP_TRADE_ADD_HELPER_LIST);
        Trade.RequestShipTradeBeginGo();
        yield return Hand.See(sea + "GrpShip/Ship");
        yield return Wait.Seconds(3);
    }

    [Stop(place + 3, "ship-ahead")]
    internal static IEnumerator Ahead()
    {
        // RequestShipTradeRob sends nothing without this target, so it is set before the page with
        // the button opens.
        Trade.SeeTradeShip = Trade.ShipsInChannel[0];
        UIManager.Instance.OpenPage(PID_SHIP_TRADE_ROB, new() { ["overlap"] = true });
        yield return Hand.See("ShipRobUIPage/ImgFrame/BtnGo");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 4, "robbed")]
    internal static IEnumerator Robbed()
    {
        // Luck on the way may have filled the hold, also in this moment, and then nobody robs.
        Hand.IsLost |= Trade.CurrentWeight >= Trade.TotalWeight;
        var tries = Trade.RestRobTimes;
        yield return Hand.Tap("ShipRobUIPage/ImgFrame/BtnGo");
        while (UIManager.Instance.FindPage(PID_SHIP_TRADE_ROB))
        {
            // Lost if the hold is full and no attempt was counted or is under way. After an answer
            // the count has dropped, say from 3 to 2, so a hold filled by the loot itself isn't
            // taken for a failure.
            Hand.IsLost |= Trade.RestRobTimes == tries && Trade.CurrentWeight >= Trade.TotalWeight && !Trade.IsRequesting;
            yield return null;
        }
        yield return Wait.Seconds(0.8f);
    }
}
