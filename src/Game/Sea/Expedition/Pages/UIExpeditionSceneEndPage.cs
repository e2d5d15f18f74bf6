namespace Velmora.Game;

/// <summary>A sea is behind us: each ship that still floats has brought her points.</summary>
[Page(PAGE_ID_EXPEDITION_END_SCENE, "ui/expedition:ExpeditionSceneEndPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIExpeditionSceneEndPage : UIBasePage
{
    const int pointsItem = 61;

    Cells<ExpeditionShipItem> ships = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        ships = Cells<ExpeditionShipItem>("Mask", ship => ship.ID, Fill);
        Refills(FillShips, EID_EXPEDITION_SHIP_INFO_GET);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillShips();
        // After a fight only the ship that fought it is known.
        Player.ExpeditionMgr.WhenFree(() => { if (!IsDisposed) Ask(Player.ExpeditionMgr.RequestGetShipInfo); });
        Show();
    }

    void FillShips()
    {
        var afloat = Player.ExpeditionMgr.ShipList.Where(ship => ship.Endurance > 0).ToArray();
        Template.Find("NoShip")?.Active = afloat.Length == 0;
        FillText(Template, "NoShip/Endurance/Text", KeywordsMgr.T("EXPEDITION_NO_SHIP_SCOER"));
        ships.Show(afloat);
    }

    void Fill(Cell cell, ExpeditionShipItem ship)
    {
        cell.Text("ShipName", ship.Name);
        cell.Text("Endurance/Endurance", $"{UIExpeditionChooseShipPage.Rounded(ship.Endurance)}%");
        Looks.Put(cell.Node.Find<Picture>("ImgShip"), "ui/icon/ship", ship.ImgName);
        ItemCell.Fill(cell["ImgItem"], VirtualItem.Creator(pointsItem, (int)EItemType.CONSUMABLE, 1),
            $"{ExpeditionRules.Worth(ship.Grade, ship.Endurance)}");
    }
}
