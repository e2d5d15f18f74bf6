using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the smithy.</summary>
static class EquipStops
{
    const int place = 2440;
    static UIManager Pages => UIManager.Instance;

    [Stop(place, "bag-gear")]
    internal static IEnumerator Bag()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap("Dock/GrpButton/BtnBag");
        yield return Hand.Tap("InventoryUIPage/TabAll/Tab3");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 1, "smithy")]
    internal static IEnumerator Smithy()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap("GrpBuilding/BtnSmithy");
        yield return Hand.Tap("EquipmentDetailUIPage/GrpMid/GrpInfo/BtnFurnace");
        yield return Hand.Tap("ResolveUIPart/GrpButton/GrpQuality/BtnGreen");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 2, "furnace")] internal static IEnumerator Furnace() => Hand.Press(1, "ResolveUIPart/GrpButton/BtnGo");

    [Stop(place + 3, "strengthen")]
    internal static IEnumerator Strengthen()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        Pages.OpenPage(PID_EQUIP_DETAIL);
        yield return Hand.See("EquipmentDetailUIPage/GrpRight/StrengthUIPart");
        // Whoever has grown wears what has reached its limit.
        if (GameMgr.Player.Equip.AllEquipItem.Exists(piece => piece.EquipLevel >= EquipItemNew.LevelCap)) yield return Wait.Seconds(1.2f);
        else yield return Hand.Tap("EquipmentDetailUIPage/GrpRight/StrengthUIPart/GrpLevelNomax/BtnRefineFive");
        yield return Wait.Seconds(1.2f);
    }

    [Stop(place + 4, "refine")]
    internal static IEnumerator Refine()
    {
        yield return Wait.Seconds(2);
        yield return Hand.Tap("EquipmentDetailUIPage/TabAll/Tab1");
        yield return Wait.Seconds(1);
    }

    static PlayerActor Hero => GameMgr.Player.FellowInventory.GetAllFellow()[0];
    static PlayerActor? Armed =>
        GameMgr.Player.FellowInventory.GetAllFellow().Find(hero => hero.EquipmentNew?.CurEquipItem[0] is not null);

    static PlayerActor Unarmed =>
        GameMgr.Player.FellowInventory.GetAllFellow().Find(hero => hero.EquipmentNew?.CurEquipItem[0] is null) ?? Hero;

    [Stop(place + 5, "something-to-wear")] internal static IEnumerator Change() =>
        Hand.Alone(PID_EQUIP_CHANGE_LIST, new() { ["equipKind"] = 1, ["fellowID"] = Unarmed.ID });

    [Stop(place + 6, "worn")]
    internal static IEnumerator Worn()
    {
        // Where the line-up was dressed before, the best pieces are taken.
        if (Armed is null) yield return Hand.Tap("EquipmentChangeUIPage/GrpDetail/ScrollRectContent/VerticalContent/Item0");
        while (Armed is null) yield return null;
        yield return Hand.Alone(PID_EQUIP_INFO_NEW,
            new() { ["fellow"] = JsonValue.Live(Armed), ["equip"] = JsonValue.Live(Armed.EquipmentNew!.CurEquipItem[0]) });
    }

    [Stop(place + 7, "master")] internal static IEnumerator Master() => Hand.Alone(PID_EQUIP_MASTER, new() { ["fellowID"] = Hero.ID });
    [Stop(place + 8, "as-new")] internal static IEnumerator Reset() =>
        Hand.Alone(PID_EQUIP_RESET, new() { ["equipid"] = GameMgr.Player.Equip.AllEquipItem.MaxBy(piece => piece.EquipLevel)!.EquipID });
    [Stop(place + 9, "made")] internal static IEnumerator Made() => Hand.Alone(PAGE_ID_EQUIP_GET, new() { ["equipId"] = 7040 });

    /// <summary>A purple piece that has broken through, as nobody has one on the first day.</summary>
    static IEnumerator Precious(int part)
    {
        var player = GameMgr.Player;
        player.Equip.AddEquipItem(9001, 7040);
        player.Equip.AddEquipItem(9002, 7040);
        var piece = player.Equip.GetEquipItemByEquipID(9001)!;
        (piece.EquipLevel, piece.EquipRefineCount, piece.BreakthroughLevel) = (30, 6, 1);
        foreach (var crystal in (int[])[302, 310, 319]) player.Inventory.SetItem(crystal, (int)EItemType.CRYSTAL, 7);
        piece.EnchantData.SetUseCrystal([[311, 1]]);
        piece.EnchantData.ChooseCrystal = new(302);
        return Hand.Alone(PID_EQUIP_DETAIL, new() { ["equipID"] = piece.EquipID, ["openPart"] = part });
    }
    [Stop(place + 10, "break-through")] internal static IEnumerator BreakThrough() => Precious(UIEquipDetailPage.OpenTypeBreakthrough);
    [Stop(place + 11, "enchant")] internal static IEnumerator Enchant() => Precious(UIEquipDetailPage.OpenTypeEnchant);
    [Stop(place + 15, "broken-through")]
    internal static IEnumerator BrokenThrough()
    {
        yield return Precious(UIEquipDetailPage.OpenTypeBreakthrough);
        var page = (UIEquipDetailPage)Pages.CurrentPage!;
        page.Improve(() => 0);
        page.Piece.BreakthroughLevel = 2;
        EventMgr.Raise(EID_EQUIP_BREAKTHROUGHT_UP, 0);
        yield return Wait.Seconds(1);
    }

    [Stop(place + 16, "enchanted")]
    internal static IEnumerator Enchanted()
    {
        yield return Precious(UIEquipDetailPage.OpenTypeEnchant);
        var page = (UIEquipDetailPage)Pages.CurrentPage!;
        page.Improve(() => 0);
        page.Piece.EnchantData.SetUseCrystal([[311, 1], [302, 1]]);
        EventMgr.Raise(EID_EQUIP_ENCHANT_SUCCESS, 0);
        yield return Wait.Seconds(1);
    }

    [Stop(place + 12, "crystals")] internal static IEnumerator Crystals() =>
        Hand.Press(1.5f, "EquipmentDetailUIPage/GrpRight/EnchantUIPart/GrpDown/GrpMaterial");
    [Stop(place + 13, "combine-crystals")] internal static IEnumerator Combine() =>
        Hand.Alone(PAGE_ID_EQUIP_CRYSTAL_COMBINE, new() { ["crystalID"] = 302 });
    [Stop(place + 14, "master-level")] internal static IEnumerator MasterLevel() =>
        Hand.Alone(PAGE_ID_MASTER_LEVEL_UP, new() { ["fellowID"] = Hero.ID, ["level_before"] = 1, ["level_after"] = 2 });
}
