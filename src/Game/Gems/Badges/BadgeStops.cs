/*
 * Leads the tour through the badge pages, with stops numbered upwards from place. Some stops open
 * their page themselves through Hand.Alone, while others press buttons on a page that an earlier
 * stop left open. Those depend on the order of the numbers, so a stop can't be moved or dropped
 * without looking at the ones after it.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at badges.</summary>
static class BadgeStops
{
    const int place = 1540;
    static UIManager Pages => UIManager.Instance;
    static BadgeManager Badges => BadgeManager.Instance;

    [Stop(place, "badges")] internal static IEnumerator All() => Hand.Alone(PAGE_ID_BADGE_LIST);
    [Stop(place + 1, "patterns")] internal static IEnumerator Patterns() => Hand.Alone(PAGE_ID_BADGE_PIC);
    [Stop(place + 2, "enchantment-patterns")] internal static IEnumerator Enchantments() =>
        Hand.Press(0.7f, "BadgePicUIPage/ImgFrame/GrpTap/Tab1");

    [Stop(place + 3, "sewing")]
    internal static IEnumerator Sew()
    {
        yield return Hand.Alone(PAGE_ID_BADGE_COMBINE);
        // Sewn depends on this tap: it presses BtnGO on the same page without opening it again.
        yield return Hand.Tap("BadgeCombineUIPage/ImgFrame/GrpLeft/BtnADD");
        yield return Wait.Seconds(0.7f);
    }

    [Stop(place + 4, "sewn")] internal static IEnumerator Sewn() => Hand.Press(3, "BadgeCombineUIPage/ImgFrame/GrpLeft/BtnGO");

    /// <summary>
    /// Needs at least one badge, since MaxBy gives null for an empty list.
    /// </summary>
    static BadgeItem Best => Badges.BadgeItems.MaxBy(badge => badge.Star)!;
    /// <summary>
    /// Looks for a badge below the highest level with another of its ID that nobody wears, so that
    /// Grown has something to use up. Of two alike, one worn and one not, the worn one is picked.
    /// If none fits, Best is shown.
    /// </summary>
    [Stop(place + 5, "badge")] internal static IEnumerator Badge() =>
        Hand.Alone(PAGE_ID_BADGE_DETAIL, new()
        {
            ["item"] = (Badges.BadgeItems.Find(badge => badge.Level < BadgeItem.max_level
                && Badges.BadgeItems.Exists(other => other != badge && other.ID == badge.ID && other.FellowId == 0)) ?? Best).InstanceId,
        });
    [Stop(place + 6, "badge-grown")] internal static IEnumerator Grown() =>
        Hand.Follow(1, "GrpRight/ImgFrameRight/StrengthPart/GrpDown/BtnGo", "BadgeUpUIPage/ImgFrame");
    [Stop(place + 7, "enchantments")]
    internal static IEnumerator Choose()
    {
        yield return Hand.Alone(PAGE_ID_BADGE_DETAIL, new() { ["item"] = Best.InstanceId, ["tab"] = 1 });
        // Marks the tour as lost if the enchantment part isn't there; |= keeps a loss noted
        // earlier.
        Hand.IsLost |= Hand.Find("BadgeDetailUIPage/GrpRight/ImgFrameRight/LogoPart") is null;
        yield return Hand.Press(1, "BadgeDetailUIPage/GrpRight/ImgFrameRight/LogoPart/GrpUp/BtnAdd");
    }
    [Stop(place + 8, "badge-enchanted")] internal static IEnumerator Enchanted() =>
        Hand.Press(2, "LogoUIPage/ImgFrame/ScrollRectContent/List/Item0/GrpLogo",
            "BadgeDetailUIPage/GrpRight/ImgFrameRight/LogoPart/GrpDown/GrpOK/BtnGo");

    [Stop(place + 9, "badge-sheet")] internal static IEnumerator Sheet() =>
        Hand.Alone(PAGE_ID_BADGE_INFO, new() { ["item"] = JsonValue.Live(Best) });

    [Stop(place + 10, "hero-with-badge")]
    internal static IEnumerator Worn()
    {
        // Without a worn badge the first hero is shown, so the player must have at least one.
        var wearer = Badges.BadgeItems.Find(badge => badge.FellowId != 0)?.FellowId
            ?? GameMgr.Player.FellowInventory.GetAllFellow()[0].ID;
        yield return Hand.Alone(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = wearer });
        // He comes a little later than his page.
        yield return Wait.Seconds(2);
    }
}
