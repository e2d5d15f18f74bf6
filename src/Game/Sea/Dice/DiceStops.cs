/*
 * Walks through the dice page as a scripted tour, in coroutines that tap widgets and wait for
 * others to appear. The stops build on each other and need the order of their numbers: Table opens
 * the page, Cup starts a throw, Thrown waits for its result, Ten leaves that result and throws
 * ten, and Buy leaves the ten results for the purchase dialog.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's evening at the Rolling Table.</summary>
static class DiceStops
{
    const int place = 1800;
    const string page = "DiceUIPage/";

    [Stop(place, "dice")]
    internal static IEnumerator Table()
    {
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PAGE_ID_TREASURE_SHIP_GAME);
        yield return Hand.See(page + "ImgFrame/GrpLeft/BtnOne");
        yield return Wait.Seconds(4.5f);
    }

    [Stop(place + 1, "dice-cup")]
    internal static IEnumerator Cup()
    {
        // Only a count of 0 needs this tap; the loop below then idles until an answer of the
        // server has raised the count.
        if (TreasureShipGameData.Instance.gameInfo.currentDiceCount == 0) yield return Hand.Tap(page + "ImgFrame/BtnGet");
        while (TreasureShipGameData.Instance.gameInfo.currentDiceCount == 0) yield return null;
        yield return Hand.Tap(page + "ImgFrame/GrpLeft/BtnOne");
        yield return Hand.See(page + "SpineBG");
        yield return Wait.Seconds(0.7f);
    }

    /// <summary>Luck comes to those who go on, and leaves them ten dice.</summary>
    [Stop(place + 2, "dice-thrown", limit: 60)]
    internal static IEnumerator Thrown()
    {
        yield return Hand.Follow(0.5f, page + "SpineBG", page + "GrpGet/ImgFrame");
        // Goes on only while the last answer holds exactly one throw, a lost one, and more than
        // ten dice are left: a loss with 11 dice throws again, a loss with 10 ends the loop.
        while (TreasureShipGameData.Instance.gameInfo is { winResult: [false], currentDiceCount: > 10 })
        {
            yield return Hand.Tap(page + "GrpGet/ImgBackground");
            yield return Wait.Seconds(0.5f);
            yield return Hand.Tap(page + "ImgFrame/GrpLeft/BtnOne");
            yield return Hand.See(page + "SpineBG");
            yield return Wait.Seconds(0.7f);
            yield return Hand.Follow(0.5f, page + "SpineBG", page + "GrpGet/ImgFrame");
        }
    }

    [Stop(place + 3, "dice-ten", limit: 40)]
    internal static IEnumerator Ten()
    {
        yield return Hand.Tap(page + "GrpGet/ImgBackground");
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap(page + "ImgFrame/GrpLeft/BtnTen");
        yield return Hand.See(page + "SpineBG");
        yield return Wait.Seconds(0.7f);
        yield return Hand.Tap(page + "SpineBG");
        yield return Hand.See(page + "GrpGetTen/ImgFrame/BtnOK");
    }

    [Stop(place + 4, "dice-for-sale")]
    internal static IEnumerator Buy()
    {
        yield return Hand.Tap(page + "GrpGetTen/ImgFrame/BtnOK");
        UITipsMgr.Instance.ShowBuyDiceDlg(true);
        yield return Wait.Seconds(1);
    }
}
