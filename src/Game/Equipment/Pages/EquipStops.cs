using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the smithy.</summary>
static class EquipStops
{
    const int place = 440;
    static UIManager Pages => UIManager.Instance;

    [Stop(place, "bag-gear")]
    internal static IEnumerator Bag()
    {
        Pages.CloseAllOpenedPages();
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap("Dock/GrpButton/BtnBag");
        yield return Hand.Tap("InventoryUIPage/TabAll/Tab3");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 1, "smithy")]
    internal static IEnumerator Smithy()
    {
        Pages.CloseAllOpenedPages();
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap("GrpBuilding/BtnSmithy");
        yield return Hand.Tap("ResolveUIPart/GrpButton/GrpQuality/BtnGreen");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 2, "furnace")]
    internal static IEnumerator Furnace()
    {
        yield return Hand.Tap("ResolveUIPart/GrpButton/BtnGo");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 3, "strengthen")]
    internal static IEnumerator Strengthen()
    {
        Pages.CloseAllOpenedPages();
        yield return Wait.Seconds(0.5f);
        Pages.OpenPage(PID_EQUIP_DETAIL);
        yield return Hand.Tap("EquipmentDetailUIPage/GrpRight/StrengthUIPart/GrpLevelNomax/BtnRefineFive");
        yield return Wait.Seconds(1.2f);
    }

    [Stop(place + 4, "refine")]
    internal static IEnumerator Refine()
    {
        yield return Wait.Seconds(2);
        yield return Hand.Tap("EquipmentDetailUIPage/TabAll/Tab1");
        yield return Wait.Seconds(1);
    }
}
