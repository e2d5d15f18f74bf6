using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's expedition: one sea, from the door to the second fight.</summary>
static class ExpeditionStops
{
    const int place = 3600;

    [Stop(place, "four-seas")]
    internal static IEnumerator Seas()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpEvent/BtnToday");
        yield return Hand.Tap("DailyActivityUIPage/GrpTap/Tab1");
        yield return Hand.Tap("GrpExpedition/GrpFunction/ButtonGo");
        yield return Hand.See("ExpeditionChooseBattlefieldUIPage/GrpBottomBar/BtnGo");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 1, "ships-of-a-voyage")]
    internal static IEnumerator Ships()
    {
        yield return Hand.Tap("ExpeditionChooseBattlefieldUIPage/GrpBottomBar/BtnGo");
        yield return Hand.See("ExpeditionChooseShipUIPage/GrpBottom/BtnBattle");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 2, "who-waits")]
    internal static IEnumerator Foe()
    {
        yield return Hand.Tap("ExpeditionChooseShipUIPage/GrpWay/Fight0");
        yield return Hand.See("SailingEnemyInfo/ImgFrame");
        yield return Wait.Seconds(1);
    }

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
        yield return Hand.Tap("ExpeditionChooseShipUIPage/GrpBottom/BtnBattle");
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 3 }) yield return null;
    }

    [Stop(place + 5, "what-is-left-of-her", 120)]
    internal static IEnumerator End()
    {
        yield return Hand.See("SailingBattleEndPage");
        yield return Wait.Seconds(2);
    }

    [Stop(place + 6, "second-of-six", 60)]
    internal static IEnumerator On()
    {
        yield return Hand.Tap("SailingBattleEndPage");
        yield return Hand.See("ExpeditionChooseShipUIPage/GrpBottom/BtnBattle");
        yield return Wait.Seconds(2);
    }

    [Stop(place + 7, "farthest-today")]
    internal static IEnumerator List()
    {
        yield return Hand.Tap("ExpeditionChooseShipUIPage/GrpBottom/BtnRank");
        yield return Hand.See("SailingRankUIPage/ImgFrame/Mask/List/Item1");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 8, "what-a-day-earns")]
    internal static IEnumerator Prizes()
    {
        yield return Hand.Tap("SailingRankUIPage/ImgFrame/Player/BtnInfo");
        yield return Hand.See("SailingRankRewardRulePage/ImgFrame");
        yield return Wait.Seconds(1);
    }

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
