/*
 * Sorts the ships into those at home and those still missing, and turns a tap into a request to
 * sail, a look at where pieces come from, or a homecoming on the detail page. FillContent asks for
 * the list but draws at once from what Player.Ship already holds; EID_SHIP_LIST_INFO has Fill draw
 * it again. FillShip sets up a whole cell, tap handlers included, from one ship. The page closes
 * when EID_SHIP_INFO_REFRESH comes with code 0, or once it has handed a ship to the detail page.
 */
namespace Velmora.Game;

/// <summary>All ships by their pictures: which one to sail, and what brings the others home.</summary>
[Page(PID_SHIP_CHANGE_LIST, "ui/ship:ShipChangeUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIShipChangeListPage : UIBasePage
{
    const int lines = 4;

    [Widget("ImgFrame/ScrollRectContent")] readonly Node scroll = null!;
    static ShipData Ships => Player.Ship;
    Cells<ShipItem> list = null!;
    Node? have, haveNot;

    protected override void InitializePage()
    {
        base.InitializePage();
        (have, haveNot) = (scroll.Find("GridContent/TitleHave"), scroll.Find("GridContent/TitleNoHave"));
        list = Cells<ShipItem>("ImgFrame/ScrollRectContent", ship => ship.ID, FillShip);
        Refills(Fill, EID_SHIP_LIST_INFO);
        // The choice is made, here or anywhere else.
        Listen(this, EID_SHIP_INFO_REFRESH, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Ships.RequestShipList);
        Fill();
        Show();
    }

    void Fill() => list.Show((Ships.UnlockShips, have), (Ships.AllShips.FindAll(ship => !ship.IsUnLock), haveNot));

    void FillShip(Cell cell, ShipItem ship)
    {
        if (cell["ImgShip"]?.Get<Picture>() is { } picture)
        {
            Looks.Put(picture, "ui/icon/ship", ship.IconName);
            picture.Grey = !ship.IsUnLock;
        }
        // Only six glows are asked for: a quality of 0 takes glow_1, and 9 takes glow_6.
        cell["Light"]?.Get<Picture>()?.Sprite = Sprites.Find($"glow_{Math.Clamp(ship.Quality, 1, 6)}");
        cell.Text("LblName", Quality.Coloured(ship));
        cell.Show("GrpStar", ship.IsUnLock);
        ShipCell.Sky(cell["GrpStar"], ship.ShipLevel);
        cell.Text("GrpAttribute/Title",
            KeywordsMgr.T("MSG_SHIP_STAT_ATTRIBUTE_TOTAL").Fill(ShipCell.Told(ship.IsUnLock ? ship.ShipLevel : ShipItem.MaxLevel)));
        var gifts = ship.GetCurrentShipAttribute();
        // Runs over all four lines even if there are fewer gifts, so a line without one is blanked
        // instead of keeping older text.
        for (var i = 0; i < lines; i++) cell.Text($"GrpAttribute/Text0{i}", gifts.ElementAtOrDefault(i)?.GetShortDes() ?? "");

        cell.Show("GrpSkill", ship.IsUnLock && ship.ShipSkillList.Count > 0);
        if (ship.ShipSkillList is [var skill, ..])
        {
            Looks.Put(cell["GrpSkill"]?.Below<Picture>(inactive: true).FirstOrDefault(found => found.Node.Name == "ImgSkill"),
                "ui/comm/skilllib", skill.IconName);
            cell.Text("GrpSkill/LblSkill", skill.Name);
        }
        // What brings her home: pieces, or something that is still to be done.
        var pieces = ship.IsUnLock ? null : ship.ConditionItems.Select(item => (ConditionItemParam?)item).FirstOrDefault();
        cell.Show("BtnActive", ship is { IsUnLock: true, IsAction: false });
        cell.Show("ImgOnSail", ship.IsAction);
        cell.Show("BtnUnlock", !ship.IsUnLock && ship.CanUnLock);
        cell.Show("BtnWay", pieces is not null && !ship.CanUnLock);
        cell.Show("SliderFellowStone", pieces is not null);
        cell.Show("LblWait", !ship.IsUnLock && !ship.CanUnLock && pieces is null);
        cell.Text("LblWait", ship.UnLockConditon);
        if (pieces is { } wanted) ShipCell.Bar(cell["SliderFellowStone"], Player.Inventory.GetItemQuantity(wanted.itemId), wanted.itemNum);
        cell.Tap("BtnActive", () => Ask(() => Ships.RequestShipActive(ship.ShipID)));
        cell.Tap("BtnWay", () => { if (pieces is { } asked) UIShipPage.ShowPath(asked.itemId, asked.itemNum); });
        cell.Tap("BtnUnlock", () =>
        {
            // No unlock request is sent from here: isUnlock makes the detail page send it as soon
            // as its Fill has found this ship.
            Pages.OpenPage(PID_SHIP_DETAIL, new() { ["shipItemID"] = ship.ID, ["isUnlock"] = true });
            Close();
        });
    }
}
