using System.Collections;

namespace Velmora.Game;

/// <summary>The tour goes shopping.</summary>
static class ShopStops
{
    const int place = 2300;

    static IEnumerator Back()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
    }

    [Stop(place, "shop")]
    internal static IEnumerator Shop()
    {
        yield return Back();
        yield return Hand.Tap("GrpBuilding/BtnMarket");
        yield return Hand.See("ShopUIPage/ContentPanel/ScrollRectContent/GridItemContent/shopItem0");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 1, "shop-number")] internal static IEnumerator Number() => Hand.Press(0.5f, "GridItemContent/shopItem0/BtnBuy");
    [Stop(place + 2, "shop-keepsakes")] internal static IEnumerator Keepsakes() =>
        Hand.Press(1.5f, "GrpSell/ImgFrame/BtnClose", "GrpTap/Tab6");
    [Stop(place + 3, "shop-charts")]
    internal static IEnumerator Charts()
    {
        const string further = "GrpGroup/BtnArrowRight";
        // A newcomer's shops lie on one street.
        if (!(Hand.IsLost |= Hand.Find(further) is null)) yield return Hand.Press(1.5f, further);
    }

    static IEnumerator Dialog(string button, string dialog)
    {
        yield return Back();
        yield return Hand.Tap($"GrpCurrency/{button}/BtnAdd");
        yield return Hand.See($"{dialog}/GrpFrame/BtnBuy");
        yield return Wait.Seconds(1);
    }
    [Stop(place + 4, "buy-gulls")] internal static IEnumerator Gulls() => Dialog("Gulls", "PopupBuyGold");
    [Stop(place + 5, "buy-wind")] internal static IEnumerator Wind() => Dialog("Wind", "PopupBuyPhysical");

    [Stop(place + 6, "buy-item")]
    internal static IEnumerator Item()
    {
        yield return Back();
        UIManager.Instance.OpenPage(PAGE_ID_BUY_ITEM, new() { ["id"] = 202, ["overlap"] = true });
        yield return Hand.See("GrpBuy/ImgBG/BtnCommit");
        yield return Wait.Seconds(1);
    }
}
