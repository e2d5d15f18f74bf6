namespace Velmora.Game;

/// <summary>The lower edge of port and sea: the ship, who comes along, and what is in the hold.</summary>
sealed class TradeHold
{
    readonly UIBasePage page;
    readonly Node root;
    readonly Cells<ShipGoodsItem> goods;

    static ShipTradeData Trade => GameMgr.Player.Ship.ShipTrade;

    /// <param name="path">Of the panel, below the template.</param>
    /// <param name="takeOut">Called for goods that are put back on the quay; null where nothing can be.</param>
    public TradeHold(UIBasePage page, Node template, string path, Action<ShipGoodsItem>? takeOut = null)
    {
        this.page = page;
        root = template.Find(path) ?? throw new InvalidOperationException($"{page} has no hold at \"{path}\"");
        goods = page.Cells<ShipGoodsItem>(path + "/GrpItem/Mask/List", one => one.ID, (cell, one) =>
        {
            ItemCell.Fill(cell["ImgItem"], one);
            cell.Text("ImgItem/Level", one.Count);
            var movable = takeOut is not null && Trade.TradeState == ShipTradeData.AtHome;
            cell.Show("ImgItem/BtnMinus", movable);
            if (movable) cell.Tap("ImgItem/BtnMinus", () => takeOut!(one));
        });
    }

    public void Fill()
    {
        var (trade, home) = (Trade, Trade.TradeState == ShipTradeData.AtHome);
        var ship = trade.TradeShip;
        Either("GrpShip", "GrpShipNo", ship is not null);
        if (ship is not null)
        {
            UIUtility.FillIcon(ship, Picture("GrpShip/ImgShip"));
            Text("GrpShip/ImgShip/Level", ship.ShipLevel);
            var colour = trade.CurrentWeight > trade.TotalWeight ? ColorInfo.red : ColorInfo.yellow;
            Text("GrpShip/GrpWeight/Amount", $"<color={colour}>{trade.CurrentWeight}</color>/{trade.TotalWeight}");
            Text("GrpShip/GrpSpeed/Amount", ship.Speed);
        }

        var helper = trade.CurrentTransportActor;
        Either("GrpFellow", "GrpFellowNo", helper.IsHelper);
        if (helper.IsHelper)
        {
            Text("GrpFellow/GrpInfo/Level", $"Lv.{helper.Level}");
            Text("GrpFellow/GrpInfo/Name", helper.Name);
            UIUtility.FillPlayerSpecialIcon(helper.IconId, Picture("GrpFellow/Mask/ImgFellow"));
            Text("GrpFellow/GrpFight/Fight", ShortNumber.Thousands(trade.TotalFighting));
        }
        else
        {
            root.Find("GrpFellowNo/ImgNo/Plus")?.Active = home;
            Text("GrpFellowNo/Image/Text", KeywordsMgr.T(home ? "MSG_SHIP_TRADE_CHOOSE_HELPER" : "MSG_SHIP_TRADE_NO_CHOOSE_HELPER"));
        }
        Text("GrpItem/Amount", trade.TempCoinCount);
        goods.Show(trade.CurrentGoods);
    }

    public void OnShip(Action choose) { foreach (var part in (string[])["GrpShip", "GrpShipNo"]) Tap(part, choose); }
    public void OnHelper(Action choose) { foreach (var part in (string[])["GrpFellow", "GrpFellowNo"]) Tap(part, choose); }
    void Tap(string part, Action choose) { if (root.Find(part) is { } place) ItemCell.Tap(place, choose); }

    void Either(string one, string other, bool first)
    {
        root.Find(one)?.Active = first;
        root.Find(other)?.Active = !first;
    }
    void Text(string path, object value) => page.FillText(root, path, value);
    Picture? Picture(string path) => root.Find<Picture>(path);
}
