/*
 * Drives the game's own pages by coroutine, tapping and waiting as a player would, through two
 * lottery rooms. Enter opens a room, Draw orders cards and waits for the outcome panel, and Beside
 * opens a page next to the room. The stops combine these and carry state on: Cards leaves an
 * outcome panel open that Pool dismisses, and Choice and Generous first close the page opened
 * before them. Hand.IsLost is shared, so once it is set the helpers give up early.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour behind the Dry Anchor: the Back Room from the first to the fifth of a month, the Pattern Room from the fifteenth on.
/// On other days it passes by.</summary>
static class RoomStops
{
    const int place = 3700;
    const string back = "MysteryPubUIPage/", pattern = "EquipPubUIPage/", outcome = "OutcomePanel/";

    static IEnumerator Enter(bool open, string door, string page)
    {
        yield return Hand.Home();
        // A closed room sets IsLost, and the compound assignment keeps it set if an earlier step
        // was already lost. Home comes first, so a closed room still leaves the tour there.
        if (Hand.IsLost |= !open) yield break;
        yield return Hand.Tap("GrpBuilding/" + door);
        yield return Hand.See(page + "GrpMid/BtnBuyOne");
        // The guest takes his time.
        if (page == back) yield return Wait.Until(() => UIGameObjectPool.VisibleHeroShow, 20);
        yield return Wait.Seconds(2);
    }

    static IEnumerator Draw(bool open, string page, string order = "GrpMid/BtnBuyTen")
    {
        if (Hand.IsLost |= !open) yield break;
        yield return Hand.Tap(page + order);
        // One frame passes before the first look. That matters for Favour's second draw, whose
        // order is tapped inside an outcome panel that is already standing.
        yield return null;
        // Whoever steps on stage meanwhile is sent to the ship.
        while (Hand.Find(page + outcome + "GrpButton/BtnOK") is null)
        {
            // Just these four pages are closed. The room's own page must stay, because the loop
            // ends when the OK button inside it is found.
            if (UIManager.Instance.CurrentPage is { IsShow: true,
                PageID: PAGE_ID_FELLOW_GET_SCROLL or PID_FELLOW_GET or PAGE_ID_GET_HERO_TO_PEACE or PAGE_ID_EQUIP_GET_SCROLL } news)
                    news.Close();
            yield return null;
        }
        yield return Wait.Seconds(0.5f);
    }

    static IEnumerator Beside(bool open, string button, string seen)
    {
        if (Hand.IsLost |= !open) yield break;
        // The first part of the path names the room's page: "MysteryPubUIPage/GrpMid/BtnView"
        // gives "MysteryPubUIPage", whose outcome panel is dismissed if a draw left it open.
        if (Hand.Find(button.Split('/')[0] + "/" + outcome + "GrpButton/BtnOK") is not null)
            yield return Hand.Tap(button.Split('/')[0] + "/" + outcome + "GrpButton/BtnOK");
        yield return Wait.Seconds(1.5f);
        yield return Hand.Tap(button);
        yield return Hand.See(seen);
        yield return Wait.Seconds(1);
    }

    static void Leave(params int[] pages) { foreach (var page in pages) UIManager.Instance.CloseOpenPage(page); }
    static bool IsGuestThere => GameMgr.Player.ActivityLottery.CanStart();
    static bool IsSheetThere => GameMgr.Player.EquipLottery.CanStart();

    [Stop(3280, "favour-grows", 80)]
    internal static IEnumerator Favour()
    {
        yield return Enter(IsGuestThere, "BtnBackRoom", back);
        yield return Draw(IsGuestThere, back);
        yield return Draw(IsGuestThere, back, outcome + "GrpButton/BtnBuyAgain");
        // With the room closed, Draw has stopped before any panel appeared, so there is nothing to
        // tap.
        if (IsGuestThere) yield return Hand.Tap(back + outcome + "GrpButton/BtnOK");
        yield return Wait.Seconds(3);
    }

    /// <summary>The free draw is used up, and the counter says what the next one costs.</summary>
    [Stop(3281, "room-prices", 60)]
    internal static IEnumerator Prices()
    {
        yield return Enter(IsGuestThere, "BtnBackRoom", back);
        yield return Draw(IsGuestThere, back, "GrpMid/BtnBuyOne");
        if (IsGuestThere) yield return Hand.Tap(back + outcome + "GrpButton/BtnOK");
        yield return Wait.Seconds(2);
    }

    [Stop(place, "back-room", 40)] internal static IEnumerator BackRoom() => Enter(IsGuestThere, "BtnBackRoom", back);
    [Stop(place + 1, "back-room-cards", 60)] internal static IEnumerator Cards() => Draw(IsGuestThere, back);
    [Stop(place + 2, "back-room-pool")] internal static IEnumerator Pool() =>
        Beside(IsGuestThere, back + "GrpMid/BtnView", "BarViewUIPage/ImgFrame");
    [Stop(place + 3, "back-room-choice")]
    internal static IEnumerator Choice()
    {
        // Choice has no yield of its own, so this page closes as soon as the method is called,
        // before the first step of Beside and even when the room is closed.
        Leave(PAGE_ID_ACTIVITY_LOTTERY_BAR_VIEW);
        return Beside(IsGuestThere, back + "GrpFriend/BtnS", "SFellowUIPage/ImgFrame");
    }
    [Stop(place + 4, "the-generous")]
    internal static IEnumerator Generous()
    {
        Leave(PAGE_ID_ACTIVITY_LOTTERY_S_FELLOW_REWARD);
        return Beside(IsGuestThere, back + "ActivityRankDescUIPage/grpContent/grpTips/btnRank", "MysteryPubScoreRankUIPage/ImgFrame");
    }

    [Stop(place + 5, "pattern-room", 40)] internal static IEnumerator PatternRoom() => Enter(IsSheetThere, "BtnPatternRoom", pattern);
    [Stop(place + 6, "pattern-room-cards", 60)] internal static IEnumerator Crates() => Draw(IsSheetThere, pattern);
    [Stop(place + 7, "pattern-room-choice")] internal static IEnumerator Piece() =>
        Beside(IsSheetThere, pattern + "GrpFriend/BtnS", "SFellowUIPage/ImgFrame");
}
