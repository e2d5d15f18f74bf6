using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at Slip Nine, with a captain who has been at sea for a while.</summary>
static class ShipStops
{
    const int place = 1600;

    [Stop(place, "shipyard")] internal static IEnumerator Yard() =>
        Hand.FromHarbour(2.5f, "GrpBuilding/BtnShipyard", "ShipDetailUIPage/GrpRight/ImgFrameRight/ShipInfoUIPage");

    [Stop(place + 1, "ship-home")]
    internal static IEnumerator Home()
    {
        // A grown captain has left the last one for now.
        var waits = GameMgr.Player.Ship.AllShips.First(ship => !ship.IsUnLock && ship.CanUnLock);
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PID_SHIP_DETAIL, new() { ["shipItemID"] = waits.ID });
        yield return Hand.Tap("ShipInfoUIPage/ImgFrameRight/UnLock/BtnRefine");
        yield return Hand.See("GetShipUIPage/GrpInfo");
        yield return Wait.Seconds(5);
    }

    [Stop(place + 2, "ship-parts")]
    internal static IEnumerator Parts()
    {
        yield return Hand.Tap("GetShipUIPage/BtnBack");
        // Somebody of the team may have waited for her.
        if (UIManager.Instance.CurrentPage is { PageID: PAGE_ID_FELLOW_RELATION_ACTIVE } bond) bond.Close();
        yield return Hand.Tap("TabAll/Tab1");
        yield return Hand.See("ShipStrengthUIPage/ImgFrameRight/Scroll");
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap("ShipStrengthUIPage/ImgFrameRight/Scroll/List/GrpPart2/Unlock/BtnGo");
        yield return Wait.Seconds(0.9f);
    }

    [Stop(place + 3, "ship-fleet")] internal static IEnumerator Fleet() => Hand.Follow(1, "GrpMid/BtnUp", "ShipOnUIPage/ImgFrame");

    [Stop(place + 4, "ship-choice")]
    internal static IEnumerator Choice()
    {
        yield return Hand.Tap("ShipOnUIPage/ImgFrame/BtnClose");
        UIManager.Instance.OpenPage(PID_SHIP_CHANGE_LIST, null);
        yield return Hand.See("ShipChangeUIPage/ImgFrame");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 5, "ship-sheet")]
    internal static IEnumerator Sheet()
    {
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PID_SHIP_INFO,
            new() { ["ship"] = JsonValue.Live(GameMgr.Player.Ship.ActiveShip), ["isOtherPlayer"] = false });
        yield return Hand.See("TeamShipUIPage/ImgFrame");
        yield return Wait.Seconds(1);
    }
}
