/*
 * Leads through the pages of the islands by taps, from the chart over a fight, a sweep, the ranks
 * and the shop to the luggage. Stops lean on one another: one often begins on the page where the
 * stop before it ended, so moving or dropping one can strand the next. They keep no state of their
 * own, and ask the player's data which island and stage can be entered. Holiday starts afresh from
 * home, and the two stops after it build on that.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The Far Islands, for a captain who has grown.</summary>
static class IsleStops
{
    /// <summary>
    /// The stops count up from here, 3400 to 3412; one put in between shifts the offsets behind it.
    /// </summary>
    const int place = 3400;
    const string page = "AdventureUIPage1/";

    [Stop(place, "islands")] internal static IEnumerator Chart() =>
        Hand.FromHarbour("GrpEvent/BtnToday", "GrpActivityChallenge/GrpFunction/ButtonGo", page + "Mask/GrpMap/Map0");

    [Stop(place + 1, "island")]
    internal static IEnumerator Island()
    {
        var islands = GameMgr.Player.TheWorldOfAdventureData;
        // Map nodes are numbered by place in the island list, from 0: the third island is Map2.
        yield return Hand.Tap(page
            + $"Mask/GrpMap/Map{islands.GetAdventureSceneItemList().IndexOf(islands.GetCurrentCanEnterSceneItem()!)}");
        // Four seconds at least; the loop after it has no limit of its own and goes on until the
        // portrait hangs on the picture.
        yield return Wait.Seconds(4);
        // Whoever waits there has to come first.
        while (Hand.Find("NowPass/GrpEnemy/RawImage")?.Get<LivePortrait>() is null) yield return null;
        yield return Wait.Seconds(1);
    }

    [Stop(place + 2, "island-stage")]
    internal static IEnumerator Stage()
    {
        var islands = GameMgr.Player.TheWorldOfAdventureData;
        // The list is sorted by Turn, so the index is the place in order of play: the fourth stage
        // is Dun3.
        var at = islands.GetCurrentCanEnterSceneItem()!.AdventureDungeonItems.IndexOf(islands.GetCurrentCanEnterDungeonItem()!);
        yield return Hand.Tap($"GrpMap/Land/Dun{at}");
        yield return Hand.Follow("AdventureDetailUIPage/ImgFrame/Mask/BtnGo");
    }

    /// <summary>
    /// Begins with the button at which Stage ended, so the detail page must still be open.
    /// </summary>
    [Stop(place + 3, "island-fight", 60)] internal static IEnumerator Fight() => Hand.Fight("AdventureDetailUIPage/ImgFrame/Mask/BtnGo");
    [Stop(place + 4, "island-won", 120)] internal static IEnumerator Won() => Hand.Follow(3.5f, "AdventureEndUIPage/GrpItem/Ground");
    [Stop(place + 5, "island-again", 40)] internal static IEnumerator Back() =>
        Hand.Follow(4.5f, "AdventureEndUIPage", page + "GrpBottom/BtnShop");
    [Stop(place + 6, "island-sweep")] internal static IEnumerator Sweep() =>
        Hand.Press(4, page + "TopMenu/BtnBack", page + "GrpBottom/BtnSweep", "BtnOK");

    [Stop(place + 7, "island-swept")]
    internal static IEnumerator Swept()
    {
        yield return Hand.Tap(page + "GrpBottom/BtnSweep");
        yield return Wait.Seconds(1.5f);
        yield return Hand.Tap(page + "GrpBottom/BtnSweep");
        yield return Hand.Follow("AdventureSweepUIPage/ImgOBJList/Mask/List/RewordItem0");
    }

    [Stop(place + 8, "islands-farthest")]
    internal static IEnumerator Ranks()
    {
        // Closes the page that Swept has left open, before a button of the chart page is tapped.
        yield return Hand.Tap("AdventureSweepUIPage/ImgBackground");
        yield return Wait.Seconds(1);
        yield return Hand.Tap(page + "GrpBottom/BtnRank");
        yield return Hand.Follow("AdventureRankUIPage/ImgFrame/GrpFightRank/Mask/List/Item0");
    }

    [Stop(place + 9, "chart-shop")]
    internal static IEnumerator Shop()
    {
        // The rank page of the stop before has to go first, as above.
        yield return Hand.Tap("AdventureRankUIPage/ImgFrame/BtnClose");
        yield return Wait.Seconds(1);
        yield return Hand.Tap(page + "GrpBottom/BtnShop");
        yield return Hand.Follow("AdventureShopUIPage/ImgFrame/ScrollRectContent/GridItemContent/ItemTemplate0");
    }

    /// <summary>Somebody on holiday is beaten again, for the time.</summary>
    [Stop(place + 10, "holiday", 60)]
    internal static IEnumerator Holiday()
    {
        yield return Hand.Home();
        // Opened by its id instead of by taps through the harbour.
        UIManager.Instance.OpenPage(PAGE_ID_THE_WORLD_OF_ADVENTURE);
        yield return Hand.See(page + "Mask/GrpMap/Map0");
        // The chart may have been scrolled; it goes back to its default position before Map0 is
        // tapped.
        Hand.Find(page + "Mask")?.Get<ScrollArea>()?.Position = default;
        yield return Hand.Tap(page + "Mask/GrpMap/Map0");
        yield return Hand.See("GrpMap/Land/Dun14");
        yield return Wait.Seconds(1);
        // Way is measured from where the template put the layer, not from where it is now, so
        // setting it again moves nothing further. Every layer gets the same distance, whatever its
        // SpeedRate.
        foreach (var land in World.Current.Scenes.FindActive("GameUIRoot")?.Below<AdventureMapSpeedRate>() ?? []) land.Way = -1280;
        yield return Wait.Seconds(2);
    }

    [Stop(place + 11, "holiday-over", 150)]
    internal static IEnumerator Quickest()
    {
        // Needs the island as Holiday left it, with the land moved. The button starts a fight only
        // if the stage is open, or is a boss already passed.
        yield return Hand.Tap("GrpMap/Land/Dun14");
        yield return Hand.Tap("AdventureDetailUIPage/ImgFrame/Mask/BtnGo");
        yield return Hand.Fought("AdventureEndUIPage");
        yield return Hand.Leave(page + "GrpBottom/BtnShop", "AdventureEndUIPage");
        yield return Hand.Tap(page + "Mask/GrpMap/Map0");
        yield return Wait.Seconds(3);
    }

    [Stop(place + 12, "luggage")]
    internal static IEnumerator Luggage()
    {
        // Quickest ends on an island, hence the step back to the chart before the luggage.
        yield return Hand.Press(2, page + "TopMenu/BtnBack", page + "BtnLuggage");
        yield return Hand.Follow(page + "Luggage/Panel/BtnDig");
    }
}
