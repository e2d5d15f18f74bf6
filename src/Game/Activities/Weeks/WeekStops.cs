/*
 * Scripted stops that bring the activity pages into view one by one. Aboard shifts the start times
 * held by the client, opens a page and may tap one of its tabs; Harbour goes home and puts the
 * true times back first. Gift and Bought go through Week instead, and so act on the player's real
 * first week. The sorting stops hand made-up answers straight to UrsinaCard rather than wait for
 * real ones.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the days aboard, as they come one after the other.</summary>
static class WeekStops
{
    const int place = 2200, day = 86400;

    /// <summary>
    /// The start times as they were before the first shift; null until then. Aboard fills it only
    /// once, since a later reading could catch times already shifted.
    /// </summary>
    static long[]? truth;

    /// <summary>
    /// Three week starts and the registration time, always in this order, so a value set here needs
    /// four entries. The party days have no entry of their own: the setter starts them from the
    /// registration time.
    /// </summary>
    static long[] Came
    {
        get => [Player.SevenDaysData.StartTime, Player.ThirdWeekActivityData.StartTime, Player.FourthWeekActivityData.StartTime,
            Player.PlayerRegisterTime];
        set
        {
            (Player.SevenDaysData.StartTime, Player.ThirdWeekActivityData.StartTime, Player.FourthWeekActivityData.StartTime,
                Player.PlayerRegisterTime) = (value[0], value[1], value[2], value[3]);
            PartyDayActivityData.Instance.Initialize(value[3]);
        }
    }
    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>There it is today again: whoever has come to his second day would be told so, in the way of what opens next.</summary>
    static IEnumerator Harbour()
    {
        yield return Hand.Home();
        // Must come before Aboard reads Came and before Week opens its page, or both would work
        // with the times of the stop before.
        if (truth is not null) Came = truth;
        yield return Wait.Seconds(1);
    }

    /// <summary>Somebody who came so many days ago; the server, which knows better, answers that nothing runs.</summary>
    static IEnumerable<object?> Aboard(int days, int page, int section)
    {
        yield return Harbour();
        truth ??= Came;
        // All four times get the same moment: for 2 days, 172800 seconds before the server's
        // present time.
        Came = [.. Enumerable.Repeat((long)TimeSync.ServerTimeSeconds - days * day, 4)];
        UIManager.Instance.OpenPage(page);
        yield return Wait.Until(() => UIManager.Instance.CurrentPage is { IsShow: true } shown && shown.PageID == page, 10);
        yield return Wait.Seconds(1);
        // A negative section means that the page has no tab to tap, as with the sign-in.
        if (section >= 0) yield return Hand.Tap($"ImgFrame/GrpTap/Tab{section}");
        yield return Wait.Seconds(3);
    }

    /// <summary>His own first week, which the server knows too.</summary>
    static IEnumerator Week()
    {
        yield return Harbour();
        UIManager.Instance.OpenPage(PAGE_ID_SEVEN_DAYS_ACTIVITY);
    }

    [Stop(place, "first-week", 40)] internal static IEnumerator First() => Aboard(2, PAGE_ID_SEVEN_DAYS_ACTIVITY, 0).GetEnumerator();
    [Stop(place + 1, "first-week-tasks", 40)] internal static IEnumerator Tasks() =>
        Aboard(3, PAGE_ID_SEVEN_DAYS_ACTIVITY, 1).GetEnumerator();
    [Stop(place + 2, "party-days", 40)] internal static IEnumerator Party() => Aboard(8, PAGE_ID_PARTY_DAY, 2).GetEnumerator();
    [Stop(place + 3, "third-week", 40)] internal static IEnumerator Third() => Aboard(20, PAGE_ID_THIRD_WEEK_ACTIVITY, 0).GetEnumerator();
    [Stop(place + 4, "fourth-week", 40)] internal static IEnumerator Fourth() =>
        Aboard(24, PAGE_ID_FOURTH_WEEK_ACTIVITY, 0).GetEnumerator();
    [Stop(place + 5, "sign-in", 40)] internal static IEnumerator SignIn() => Aboard(33, PAGE_ID_SIGN_IN, -1).GetEnumerator();

    [Stop(3340, "second-day")]
    internal static IEnumerator Second()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        UIManager.Instance.OpenPage(5033);
        yield return Hand.See("SecondDayUIPage/Panel/BtnGet");
        yield return Wait.Seconds(2);
    }

    [Stop(3341, "day-gift", 40)]
    internal static IEnumerator Gift()
    {
        yield return Week();
        yield return Hand.Tap("ImgFrame/GrpPrize/BtnGet");
        yield return Hand.See("PopupGet/ImgOBJList/LblTap");
        yield return Wait.Seconds(1);
    }

    [Stop(3342, "offer-bought", 40)]
    internal static IEnumerator Bought()
    {
        yield return Week();
        yield return Hand.Tap("ImgFrame/GrpTap/Tab2");
        yield return Hand.Tap("BuyItem1/BtnBuy");
        yield return Hand.See("PopupGet/ImgOBJList/LblTap");
        // Closes whatever lies over the week page, one page at a time. The pause after each lets
        // CurrentPage change before it is read again; with no page left the loop ends too.
        while (UIManager.Instance.CurrentPage is { } gains and not UILoginWeekPage) { gains.Close(); yield return null; }
        yield return Wait.Seconds(1);
    }

    [Stop(place + 6, "sorting-table", 40)]
    internal static IEnumerator Sorting()
    {
        yield return Hand.Home();
        yield return Hand.Company();
        UIManager.Instance.OpenPage(UISortingTablePage.Id);
        yield return Hand.See("UrsinaCardUIPage/GrpCards");
        yield return Wait.Seconds(1);
        // Whatever the hour is, the first papers have just been turned.
        var game = UrsinaCard.Instance;
        // Counted in seconds since midnight: at ten o'clock this passes 35997, three seconds ago.
        // It comes before the papers are dealt, as they carry the game's current Round.
        game.ForceSetRoundTimes((int)TimeSync.LocalDateTime.TimeOfDay.TotalSeconds - 3, 1, 30);
        // Takes the third captain as leader; with fewer than three there is none, and Most stays
        // null.
        var most = Hand.Captains is [_, _, var one, ..]
            ? new PaperLeader { Harbour = one.Harbour, Name = one.Name, Portrait = one.Portrait, Value = 18 } : null;
        game.OnProtoGetCards(new PapersDealt { Round = game.Round, Papers = [5, 32, 59, 14, 42, 71, 23, 50, 80, 9, 36, 61], Most = most });
        game.OnProtoGetRankList(0, Quick);
        yield return Wait.Seconds(2);
    }
    /// <summary>
    /// Up to twelve rows from the fifth captain on, with values rising by 270: 2310, 2580 and so on
    /// to 5280 for the twelfth. With four captains or fewer the list is empty.
    /// </summary>
    static JsonValue Quick => JsonValue.ListOf(Hand.Captains.Skip(4).Take(12).Select((one, i) =>
        JsonValue.List(2310 + i * 270, one.Harbour, one.Player, one.Portrait, one.Name)));

    [Stop(place + 7, "sorting-ranks", 40)]
    internal static IEnumerator Quickest()
    {
        // Opens no page and doesn't go home first, so it needs the sorting table still standing
        // from the stop before.
        yield return Hand.Press(1, "UrsinaCardUIPage/GrpBest/BtnRank");
        UrsinaCard.Instance.OnProtoGetRankList(0, Quick);
        yield return Wait.Seconds(1);
    }

    /// <summary>Only while a festival lasts is there a stall on the quay.</summary>
    [Stop(place + 8, "festival", 40)]
    internal static IEnumerator Festival()
    {
        yield return Hand.Home();
        yield return Hand.See("MainCityUIScreen/Dock");
        yield return Wait.Seconds(1);
        // Without a festival in the table there is no stall to tap, so the flag is raised
        // beforehand. The |= keeps it raised if it already was.
        Hand.IsLost |= DataTableMgr.Instance.GetCurrentFestivalEntry() is null;
        yield return Hand.Tap("GrpBuilding/BtnFestival");
        yield return Wait.Seconds(1);
    }
}
