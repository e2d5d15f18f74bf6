namespace Velmora.Game;

/// <summary>A fight of the expedition is over: what is left of the ship, and what it has brought. A touch anywhere sails on.</summary>
[Page(PAGE_ID_SAILING_BATTLE_END, "ui/expedition:SailingBattleEndPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UISailingBattleEndPage : UIBasePage
{
    [Opened("isWin")] readonly int isWin;

    const int won = 1;
    const string list = "GrpItem/ScrollRectItemPanel/GridItemPanel";

    [Widget("WinPage")] readonly Node _winPage = null!;
    [Widget("LosePage")] readonly Node _losePage = null!;
    bool _closing;

    bool HasWon => isWin == won;

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_EXIT_BATTLE_OK, _ => Close());
    }

    protected override void FillContent()
    {
        base.FillContent();
        var page = HasWon ? _winPage : _losePage;
        (_winPage.Active, _losePage.Active) = (HasWon, !HasWon);
        if (Player.ExpeditionMgr.CurrentShip is { } ship) Fill(page.Find("ShipImage"), ship);
        var gains = Player.BattleResult.Rewards.Values.Select(item => (item.ID, item.Type, item.Count)).ToList();
        if (Player.ExpeditionScore > 0) gains.Add((ExpeditionData.Points, (int)EItemType.CONSUMABLE, Player.ExpeditionScore));
        new Cells<(int ID, int Type, int Count)>(this, page.Find(list)!, gain => gain.ID, Fill, null).Show(gains);
        page.Find("GrpItem")?.Active = gains.Count > 0;
        // Fingers are still busy with the skills.
        Template.Get<Button>()?.Interactable = false;
        Later(Reveal.Seen, () => Template.Get<Button>()?.Interactable = true);
        Show();
        UIBattleEndPage.Jingle(HasWon);
    }

    void Fill(Node? place, ExpeditionShipItem ship)
    {
        Looks.Put(place?.Get<Picture>(), "ui/icon/ship", ship.ImgName);
        FillText(place, "ShipDes", ship.Name);
        place?.Find("ShipDes2")?.Active = !HasWon || !ship.IsDead;
        place?.Find("ShipDes3")?.Active = HasWon && ship.IsDead;
        if (HasWon) FillText(place, "ShipDes2/Text", $"{UIExpeditionChooseShipPage.Rounded(ship.Endurance)}%");
    }

    void Fill(Cell cell, (int ID, int Type, int Count) gain)
    {
        var item = VirtualItem.Creator(gain.ID, gain.Type, gain.Count);
        ItemCell.Fill(cell.Node, item);
        Looks.Icon(cell.Node.Find<Picture>("ImgShadow/ImgIcon"), item);
        Looks.BadgeStars(cell["GrpStar"], item);
        Run(Reveal.Show(this, cell.Node, item));
    }

    [Click("")]
    void OnClickClose()
    {
        if (_closing) return;
        _closing = BattleShareData.QuitBattleByLua();
        if (!_closing) Close();
    }
    [Click("Btn")] void OnClickData() => Pages.OpenOverlapPage(PAGE_ID_BATTLE_DATA_PAGE);
}
