/*
 * Registers walkable stops through the patrons' shop, the month cards, the carrier packs, the gem
 * exchange and the pages offered when something runs out. Each stop is a coroutine with a number
 * counted up from place and a name of its own. Some stops build on the screen an earlier one
 * leaves: Glints taps its way in from the harbour, Order presses a buy button there, and Rise
 * answers the question Order waited for. Others open their page directly, and the last four share
 * Lack.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour to those who keep the Wick lit.</summary>
static class PatronStops
{
    const int place = 3720;
    const string page = "VIPUIPage/GrpVip/", question = "PopupAgainOK/GrpFrame/BtnOK";

    [Stop(place, "patrons")] internal static IEnumerator Glints() =>
        Hand.FromHarbour("GrpPatron/BtnPatrons", page + "RechargePart/BtnSpecial");

    [Stop(place + 1, "patrons-order")]
    internal static IEnumerator Order()
    {
        yield return Hand.Tap(page + "RechargePart/ScrollRectContent/GridContent/Item4/BtnBuy");
        yield return Wait.Until(() => UIManager.Instance.CurrentPage is UIDialogPage { IsShow: true }, 15);
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// Opens nothing itself: the OK it taps belongs to the question that Order leaves on the
    /// screen.
    /// </summary>
    [Stop(place + 2, "patron-level-rises", 30)]
    internal static IEnumerator Rise()
    {
        yield return Hand.Tap(question);
        yield return Wait.Until(() => UIManager.Instance.FindPage(PAGE_ID_VIP_UP), 15);
        // Until the toast of what was bought has gone.
        yield return Wait.Seconds(4);
    }

    /// <summary>
    /// The keys are the names in the Opened attributes of UIVIPRechargePage: part 2 is the half
    /// with the levels, and showLevel 3 picks the chest Chest then taps.
    /// </summary>
    [Stop(place + 3, "patrons-levels")] internal static IEnumerator Levels() =>
        Hand.FromPage(PAGE_ID_VIP_RECHARGE, new JsonValue { ["VIPPart"] = 2, ["showLevel"] = 3 }, page + "SpecialPart/BtnRecharge");
    [Stop(place + 4, "patrons-chest")] internal static IEnumerator Chest() =>
        Hand.Follow(1, page + "SpecialPart/GrpGiftBag/BtnBuy", page + "SpecialPart/GrpGiftBagInfo/ImgFrame");
    [Stop(place + 5, "patrons-cards")] internal static IEnumerator Cards() =>
        Hand.FromPage(PAGE_ID_VIP_RECHARGE, new JsonValue { ["VIPPart"] = 1, ["RechargePage"] = 0 }, page + "RechargePart/BtnSpecial");
    [Stop(place + 6, "month-cards")]
    internal static IEnumerator Month() => Hand.FromPage(PAGE_ID_MONTH_CARD, "MonthCardUIPage/GameObject");
    [Stop(place + 7, "carrier-packs")]
    internal static IEnumerator Packs() => Hand.FromPage(PAGE_ID_XIAO_WO, "LianTongPackageUIPage/GrpVip");
    [Stop(place + 8, "gem-exchange")] internal static IEnumerator Gems() =>
        Hand.FromPage(PAGE_ID_EXCHANGE_GEM, "TreasureChangeUIPage/ContentPanel");

    // Whoever lacks something is led to it.
    static IEnumerator Lack(EItemID item, EItemType type, int page)
    {
        yield return Hand.Home();
        // Asks for 20 more than the player owns, so the lack is real whatever he holds: with 5 in
        // hand, 25 are wanted.
        new Costs.Lack((int)item, (int)type, 0, GameMgr.Player.GetItemCount((int)item, (int)type) + 20).Offer();
        yield return Wait.Until(() => UIManager.Instance.CurrentPage is { IsShow: true } shown && shown.PageID == page, 15);
        yield return Wait.Seconds(1);
    }
    [Stop(place + 9, "no-vouchers")] internal static IEnumerator Vouchers() =>
        Lack(EItemID.DRAWCARDSUPPLY, EItemType.CONSUMABLE, PID_METERIAL_PATH_FIND);
    [Stop(place + 10, "no-ribbons")] internal static IEnumerator Ribbons() =>
        Lack(EItemID.MEDAL_OF_HONOUR, EItemType.BASE, PID_METERIAL_PATH_FIND);
    [Stop(place + 11, "no-penny-bell")] internal static IEnumerator Bell() =>
        Lack(EItemID.ShopRefreshItem, EItemType.CONSUMABLE, PAGE_ID_BUY_ITEM);
    [Stop(place + 12, "no-wind")] internal static IEnumerator Wind() => Lack(EItemID.STAMINA, EItemType.BASE, PAGE_ID_BUY_STAMINA);
}
