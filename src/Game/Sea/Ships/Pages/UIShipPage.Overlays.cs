/*
 * Lays two panels over the ship page, each made on first use and then kept for the next showing.
 * FleetPart sums up the whole fleet and reads everything from UIShipPage.Ships. HomecomingPart
 * celebrates the ship in page.Ship, so Welcome runs Fill before showing it. While it is up, Admire
 * hides the page's own controls, and closing it brings them back.
 */
namespace Velmora.Game;

partial class UIShipPage
{
    FleetPart? fleet;
    HomecomingPart? welcome;

    [Click("GrpMid/BtnUp")] void OnClickFlagShipButton() => (fleet ??= new(this)).Show(PageBody!);

    void Welcome()
    {
        // The unlock answer puts a new object in place of the old one, so Ship has to be looked up
        // again before the scroll and the panel use it.
        Fill();
        // Whoever is home stands further up.
        if (Ship is { } ship) list.ScrollTo(ship.ID);
        (welcome ??= new(this)).Show(PageBody!);
    }

    /// <summary>Nothing but her on the water.</summary>
    internal void Admire(bool on)
    {
        stage.Admire(on);
        // A part that the template lacks is skipped. Nothing here undoes the hiding by itself:
        // whoever calls this with true must call it with false later.
        foreach (var part in (string[])["TopMenu", "ImgFrame", "GrpMid", "GrpRight"]) Template.Find(part)?.Active = !on;
    }
}

/// <summary>What the whole fleet gives: the flagship, all parts together, and each ship with its share.</summary>
[Template("ui/ship:ShipOnUIPage")]
sealed class FleetPart(UIShipPage page) : UIBasePanel(page)
{
    const string left = "ImgFrame/GrpLeft/", open = "#DAC27AFF", closed = "#977F7FFF";

    [Widget("ImgFrame/GrpLeft")] readonly Node flagship = null!;

    Cells<ShipAttributeData> gifts = null!;
    Cells<string> sums = null!;
    Cells<ShipItem> ships = null!;

    protected override void Initialize()
    {
        // The gift itself is the key, because its ID is that of the ship and so the same for all
        // gifts of one ship.
        gifts = Cells<ShipAttributeData>(left + "Grpinfo", gift => gift, (cell, gift) =>
        {
            var colour = gift.IsUnLock ? open : closed;
            cell.Text("stars", $"<color={colour}>{ShipCell.Told(gift.ShipLevel)}</color>");
            cell.Text("text", $"<color={colour}>{gift.Des}</color>");
            cell.Show("Image", !gift.IsUnLock);
        });
        sums = Cells<string>("ImgFrame/Image/Scroll/List", text => text, (cell, text) => cell.Text("LblUp", text));
        ships = Cells<ShipItem>("ImgFrame/GrpRight/Scroll", ship => ship.ID, FillShip);
    }

    protected override void Fill()
    {
        // With no ship on the water the left side is hidden and its old content left alone; the
        // sums and the ship list are filled all the same.
        flagship.Active = UIShipPage.Ships.ActiveShip is not null;
        if (UIShipPage.Ships.ActiveShip is { } ship)
        {
            UIUtility.FillPublicShipInfoIcon(flagship, "HeroPaint", ship);
            UIUtility.FillShipMark(ship.Grade, flagship.Find<Picture>("SAB"));
            page.FillText(flagship, "Name", ship.Name);
            ShipCell.Stars(flagship.Find("GrpStar"), ship.ShipLevel);
            gifts.Show(ship.ShipAttList);
        }
        sums.Show(UIShipPage.Ships.GetAllShipPartsAttDes());
        ships.Show(UIShipPage.Ships.AllShips);
        // PowerOfShips is more than a read: it takes the ships' bonuses off the heroes, compares,
        // and puts them back. A team of 12000 that falls to 10500 without them shows +1500.
        page.FillText(Body, "ImgFrame/GrpDown/zhandouli/On", $"+{UIShipPage.Ships.PowerOfShips()}");
    }

    void FillShip(Cell cell, ShipItem ship)
    {
        if (cell["ItemIcon/ImgShip"]?.Get<Picture>() is { } icon) { Looks.Icon(icon, ship); icon.Grey = !ship.IsUnLock; }
        if (cell["ItemIcon/ItemFrame"]?.Get<Picture>() is { } frame)
        {
            UIUtility.FillFrameByQuality(ship.Quality, frame);
            frame.Grey = !ship.IsUnLock;
        }
        cell.Text("GrpName/Name", ship.Name);
        cell.Show("UnLock", ship.IsUnLock);
        cell.Show("Lock", !ship.IsUnLock);
        ShipCell.Stars(cell["UnLock/GrpStar"], ship.ShipLevel);
        // The labels count from 1 and the parts from 0, so part 0 goes to LblUp1. Places without a
        // part are blanked.
        for (var i = 0; i < 4; i++) cell.Text($"UnLock/LblUp{i + 1}", ship.ShipParts.ElementAtOrDefault(i)?.Des ?? "");
        cell.Text("Lock/Text", ship.CanUnLock ? KeywordsMgr.T("SHIP_BRING_HOME") : ship.UnLockConditon);
        cell.Show("Lock/SliderFellowStone", ship.ConditionItems.Count > 0);
        // Only the first item is shown on the bar, even if the ship asks for several.
        if (ship.ConditionItems is [var item, ..])
            ShipCell.Bar(cell["Lock/SliderFellowStone"], Player.Inventory.GetItemQuantity(item.itemId), item.itemNum);
    }

    [Click("ImgFrame/BtnClose")] void OnClickClose() => Hide();
}

/// <summary>She has come home. After a touch somebody of the team who has waited for her tells of their bond.</summary>
[Template("ui/ship:GetShipUIPage")]
sealed class HomecomingPart(UIShipPage page) : UIBasePanel(page)
{
    const float patience = 1;
    /// <summary>
    /// True once the panel may be closed by a touch.
    /// </summary>
    bool leaving;

    protected override void Fill()
    {
        if (page.Ship is not { } ship) return;
        // The panel is used again for the next ship, so the flag left from the last homecoming
        // must go, or the first touch would close it at once.
        leaving = false;
        page.FillText(Body, "GrpInfo/GrpName/ContainerName/LblName", ship.Name);
        UIUtility.FillShipMark(ship.Grade, Body!.Find<Picture>("GrpInfo/SAB"));
        page.ShowEffect("fx_jiubeipengzhuang_prefab", Body);
        page.ShowEffect("UI_yingxiongfaguang_prefab", Body);
        page.Admire(true);
        page.Later(patience, () => leaving = true);
    }

    [Click("BtnBack")]
    void OnClickClose()
    {
        // A touch before patience has run out is ignored, so a hasty tap does not skip the scene.
        if (!leaving) return;
        Hide();
        page.Admire(false);
        // Shown may be null, hence the comparison with true: no team means no bond page. The bond
        // is looked up by the ship's item ID, not by ShipID.
        if (page.Ship is { } ship && Player.FightTeamData.Shown?.IsContainsRelationID(ship.ID) == true)
            UIManager.Instance.OpenOverlapPage(PAGE_ID_FELLOW_RELATION_ACTIVE, new() { ["relationItemID"] = ship.ID });
    }
}
