namespace Velmora.Game;

/// <summary>Which ship carries the goods.</summary>
[Page(PID_SHIP_TRADE_ADD_SHIP_LIST, "ui/ship:ShipListUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIShipTradeShipListPage : UIBasePage
{
    static ShipTradeData Trade => Player.Ship.ShipTrade;
    Cells<ShipItem> ships = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        ships = Cells<ShipItem>("ImgFrame/Mask", ship => ship.ShipID, (cell, ship) =>
        {
            cell.Text("Name", ship.Name);
            cell.Text("ImgInfo/Level", $"Lv{ship.ShipLevel}");
            cell.Text("GrpWeight/Amount", Trade.WeightOf(ship));
            cell.Text("GrpSpeed/Amount", ship.Speed);
            UIUtility.FillIcon(ship, cell["ImgShip"]?.Get<Picture>());
            cell.Tap("GrpShip", () => Choose(ship));
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        ships.Show(Player.Ship.UnlockShips.Where(ship => ship != Trade.TradeShip));
        Show();
    }

    void Choose(ShipItem ship)
    {
        Trade.TradeShip = ship;
        EventMgr.Raise(EID_UI_SHIP_TRADE_REFRESH_MID, 0);
        Close();
    }

    [Click("ImgFrame/BtnClose")] void OnClickClose() => Close();
}

/// <summary>Which friend comes along and meets the robbers.</summary>
[Page(PID_SHIP_TRADE_ADD_HELPER_LIST, "ui/ship:HelpListUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIShipTradeHelperListPage : UIBasePage
{
    [Widget("ImgFrame/NoHelp")] readonly Node nobody = null!;

    static ShipTradeData Trade => Player.Ship.ShipTrade;
    Cells<PlayerParam> helpers = null!;
    bool known;

    protected override void InitializePage()
    {
        base.InitializePage();
        helpers = Cells<PlayerParam>("ImgFrame/Mask", helper => helper.Cid, (cell, helper) =>
        {
            cell.Text("ImgInfo/Guild", helper.Type);
            cell.Text("Name", helper.Name);
            cell.Text("Level", KeywordsMgr.T("MSG_SHIP_TRADE_FRIEND_HELP_REST_TIMES") + helper.RestTimes);
            cell.Text("Fight/Amount", ShortNumber.Thousands(helper.Fighting));
            UIUtility.FillPlayerSpecialIcon(helper.IconId, cell["ImgFellow"]?.Get<Picture>());
            // The ship wouldn't leave with him.
            cell["GrpHelp"]?.Get<Button>()?.Interactable = helper.RestTimes > 0;
            cell.Tap("GrpHelp", () => Choose(helper));
        });
        Listen(this, EID_UI_SHIP_TRADE_GET_HELPER, e =>
        {
            if (e.Code != 0) return;
            known = true;
            Refill(this, FillHelperList);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        known = Trade.AllHelper.Count > 0;
        if (!known) Trade.WhenFree(() => { if (!IsDisposed) Ask(Trade.RequestShipTradeHelperList); });
        FillHelperList();
        Show();
    }

    void FillHelperList()
    {
        var chosen = Trade.CurrentTransportActor;
        helpers.Show(Trade.AllHelper.Where(helper => !chosen.IsHelper || helper.Cid != chosen.Cid));
        nobody.Active = known && helpers.Items.Count == 0;
    }

    void Choose(PlayerParam helper)
    {
        Trade.CurrentTransportActor = helper;
        EventMgr.Raise(EID_UI_SHIP_TRADE_REFRESH_BOTTOM, 0);
        Close();
    }

    [Click("ImgFrame/BtnClose")] void OnClickClose() => Close();
}

/// <summary>Somebody else's ship, within reach.</summary>
[Page(PID_SHIP_TRADE_ROB, "ui/ship:ShipRobUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIShipTradeRobPage : UIBasePage
{
    const string upper = "ImgFrame/GrpUp/";
    static ShipTradeData Trade => Player.Ship.ShipTrade;
    bool robbing;

    protected override void InitializePage()
    {
        base.InitializePage();
        // In port she is out of reach.
        Listen(this, EID_SHIP_TRADE_BUY_GOODS, _ => { if (!Trade.IsSailing) Close(); });
        Each(1, () => { if (!Trade.ShipsInChannel.Exists(ship => ship.PlayerCid == Trade.SeeTradeShip?.PlayerCid)) Close(); });
        // It also tells that others have come alongside.
        Listen(this, EID_UI_SHIP_TRADE_ROB_HAPPEN, e =>
        {
            if (!robbing || Trade.IsRequesting) return;
            robbing = false;
            if (e.Code == 0) Close();
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (Trade.SeeTradeShip is not { } target) { Close(); return; }
        FillText(Template, upper + "Name", target.PlayerName + (target.PlayerIsHelper ? KeywordsMgr.T("MSG_SHIP_TRADE_ASSIST") : ""));
        FillText(Template, upper + "Level", target.PlayerLevel);
        FillText(Template, upper + "Guild", target.PlayerGuildName);
        FillText(Template, upper + "Fight", ShortNumber.Thousands(target.PlayerFighting));
        UIUtility.FillPlayerIcon(target.PlayerIconId, Template.Find<Picture>(upper + "Head"));
        UIUtility.FillShipRobFlag(Flag(target.GetWinProbability(Trade.TotalFighting)), Template.Find<Picture>(upper + "ImgKind"));
        Looks.Put(Template.Find<Picture>("ImgFrame/ImgShip"), "ui/comm/ship",
            DataTableMgr.Instance.GetShipTable(target.ShipItemID)?.LeftImageName ?? "", null);
        Cells<VirtualItem>("ImgFrame/GrpDown/GrpReward", goods => goods.ID, (cell, goods) => ItemCell.Fill(cell["ImgItem"], goods, ""))
            .Show(target.MightGoods);
        Show();
    }

    /// <summary>From 0, hopeless, to 3, easy.</summary>
    static int Flag(float chance) => chance switch { >= 0.7f => 3, > 0.5f => 2, > 0.3f => 1, _ => 0 };

    [Click("ImgFrame/BtnGo")]
    void OnGoToRob()
    {
        // Nothing would come over, and the robbery would be spent.
        if (Trade.CurrentWeight >= Trade.TotalWeight) Pages.MessagePopUp(KeywordsMgr.T("MSG_SHIP_TRADE_NO_WEIGHT"));
        else robbing |= Ask(Trade.RequestShipTradeRob) == 0;
    }
    [Click("ImgFrame/BtnBack"), Click("ImgFrame/BtnClose")] void OnCancelRob() => Close();
}

/// <summary>A voyage has ended: what it was worth.</summary>
[Page(PID_SHIP_TRADE_REWARD, "ui/ship:ShipRewardUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIShipTradeRewardPage : UIBasePage
{
    [Opened("proto_items")] readonly ProtoItemInfo[] protoItems = [];

    [Widget("ImgFrame/BtnGo")] readonly Node again = null!;

    protected override void FillContent()
    {
        base.FillContent();
        Cells<ProtoItemInfo>("ImgFrame/Mask", record => record.item_id, (cell, record) =>
        {
            var item = VirtualItem.Creator(record.item_id, record.item_type, record.item_num);
            ItemCell.Fill(cell["ImgItem"], item, "");
            cell.Text("ImgItem/Level", ShortNumber.Thousands(record.item_num));
        }).Show(protoItems);
        again.Active = Player.Ship.ShipTrade.TradeRestTimes > 0;
        Show();
    }

    [Click("ImgFrame/BtnBack")]
    void OnClickGoMainCity()
    {
        Close();
        EventMgr.Raise(EID_UI_SHIP_TRADE_CLOSE_SEA, 0);
    }
    [Click("ImgFrame/BtnGo")] void OnClickGoReStart() => Pages.OpenPage(PID_SHIP_TRADE, new() { ["clean"] = true });
}
