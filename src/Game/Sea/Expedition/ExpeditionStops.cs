using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's expedition: one sea, from the door to the second fight.</summary>
static class ExpeditionStops
{
    const int place = 3600;

    [Stop(place, "four-seas")] internal static IEnumerator Seas() =>
        Hand.FromHarbour("GrpEvent/BtnToday", "DailyActivityUIPage/GrpTap/Tab1", "GrpExpedition/GrpFunction/ButtonGo",
            "ExpeditionChooseBattlefieldUIPage/GrpBottomBar/BtnGo");
    [Stop(place + 1, "ships-of-a-voyage")] internal static IEnumerator Ships() =>
        Hand.Follow("ExpeditionChooseBattlefieldUIPage/GrpBottomBar/BtnGo", "ExpeditionChooseShipUIPage/GrpBottom/BtnBattle");
    [Stop(place + 2, "who-waits")] internal static IEnumerator Foe() =>
        Hand.Follow(1, "ExpeditionChooseShipUIPage/GrpWay/Fight0", "SailingEnemyInfo/ImgFrame");

    [Stop(place + 3, "what-is-in-the-box")]
    internal static IEnumerator Box()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_SAILING_ENERMY);
        yield return Hand.Tap("ExpeditionChooseShipUIPage/GrpWay/Fight5/BtnBox");
        yield return Hand.See("PopupRewardList/GrpFrame");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 4, "first-of-six", 60)]
    internal static IEnumerator Fight()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_BOXREWORD);
        yield return Hand.Fight("ExpeditionChooseShipUIPage/GrpBottom/BtnBattle");
    }

    [Stop(place + 5, "what-is-left-of-her", 120)] internal static IEnumerator End() => Hand.Follow(2, "SailingBattleEndPage");
    [Stop(place + 6, "second-of-six", 60)] internal static IEnumerator On() =>
        Hand.Follow(2, "SailingBattleEndPage", "ExpeditionChooseShipUIPage/GrpBottom/BtnBattle");
    [Stop(place + 7, "farthest-today")] internal static IEnumerator List() =>
        Hand.Follow(1, "ExpeditionChooseShipUIPage/GrpBottom/BtnRank", "SailingRankUIPage/ImgFrame/Mask/List/Item1");
    [Stop(place + 8, "what-a-day-earns")] internal static IEnumerator Prizes() =>
        Hand.Follow(1, "SailingRankUIPage/ImgFrame/Player/BtnInfo", "SailingRankRewardRulePage/ImgFrame");

    [Stop(3352, "another-sea")]
    internal static IEnumerator Other()
    {
        yield return Seas();
        var seas = GameMgr.Player.ExpeditionMgr;
        var other = Array.FindLast(seas.Battlefields, sea => sea != seas.CurrentBattleField)!;
        yield return Hand.Tap($"ExpeditionChooseBattlefieldUIPage/GrpBattlefield/Battlefield{other.Index}");
        yield return Wait.Seconds(1);
    }
}
