/*
 * Leads a player through a round in the tavern as a row of numbered tour stops, each an iterator
 * of its own. Counter to Cards move the hand from the harbour to the button for ten, the toast and
 * the cards, and All waits the round out. Pool, Choice and Known then put a page or message on
 * screen and wait until it is seen. Choice and Known also close the page of the stop before, so
 * the order matters.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's evening at the tavern.</summary>
static class DrawStops
{
    /// <summary>
    /// The stops are numbered from here by fixed offsets, so one put in between shifts the numbers
    /// of those after it.
    /// </summary>
    const int place = 2620;
    const string page = "DrawCardUIPage/", left = page + "DrawCardFrame/DrawCardPanel/GoldDrawPanel/Mask/",
        outcome = page + "OutcomePanel/";

    [Stop(place, "tavern")] internal static IEnumerator Counter() => Hand.FromHarbour("GrpBuilding/BtnTavern", left + "GrpOn");
    [Stop(place + 1, "tavern-prices")] internal static IEnumerator Prices() =>
        Hand.Follow(0.6f, left + "GrpOn", left + "GrpOff/GrpDown/BtnBuyTen");
    [Stop(place + 2, "tavern-toast")] internal static IEnumerator Toast() =>
        Hand.Follow(1.1f, left + "GrpOff/GrpDown/BtnBuyTen", page + "GrpToast");
    [Stop(place + 3, "tavern-cards")] internal static IEnumerator Cards() => Hand.Follow(0.9f, outcome + "ImgFrame/GrpTen/GridContent");

    [Stop(place + 4, "tavern-all", 60)]
    internal static IEnumerator All()
    {
        // Whoever steps on stage meanwhile is sent to the ship.
        while (Hand.Find(outcome + "GrpButton/BtnOK") is null)
        {
            // Asked anew each frame, so a second hero in the same round is closed as well; the
            // loop ends when the OK button is found.
            if (UIManager.Instance.CurrentPage is { IsShow: true,
                PageID: PAGE_ID_FELLOW_GET_SCROLL or PID_FELLOW_GET or PAGE_ID_GET_HERO_TO_PEACE } hero) hero.Close();
            yield return null;
        }
        // A task that is done by this tells so for a moment.
        yield return Wait.Seconds(5);
    }

    [Stop(place + 5, "tavern-pool")]
    internal static IEnumerator Pool()
    {
        UIManager.Instance.OpenPage(PAGE_ID_LOTTERY_BAR_VIEW, new() { ["overlap"] = true, ["boxType"] = LotteryData.TypeDiamondTen });
        yield return Hand.See("BarViewUIPage/ImgFrame");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 6, "tavern-choice")]
    internal static IEnumerator Choice()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_LOTTERY_BAR_VIEW);
        UIManager.Instance.OpenPage(PAGE_ID_LOTTERY_S_FELLOW_REWARD, new() { ["overlap"] = true });
        yield return Hand.See("SFellowUIPage/ImgFrame");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 7, "hero-known")]
    internal static IEnumerator Known()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_LOTTERY_S_FELLOW_REWARD);
        UIMessage.Instance.ShowGetHeroToPeace(9001, 0);
        yield return Hand.See("GetHeroToPeace/ImgBlackBg");
        yield return Wait.Seconds(1);
    }
}
