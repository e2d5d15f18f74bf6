namespace Velmora.Game;

// An island's market beside the hold. Each order goes to the server at once.
partial class UIShipTradePage
{
    Cells<ShipGoodsItem> cargo = null!;

    void PrepareMarket() => cargo = Cells<ShipGoodsItem>(market + "GrpItemR/Mask/List", goods => goods.ID, FillCargo);

    void FillMarket()
    {
        for (var place = 0; place < TradeRules.MostKinds; place++)
        {
            if (FindElementGo(Template, $"{market}GrpItemL/Mask/List/Item{place}") is not { } row) continue;
            var goods = Trade.ShopGoods.ElementAtOrDefault(place);
            row.Active = goods is not null;
            if (goods is not null) FillWare(row, goods);
        }
        cargo.Show(Trade.CurrentGoods);
    }

    void FillWare(Node row, ShipGoodsItem goods)
    {
        FillGoods(row, goods);
        FillText(row, "ImgItem/Level", Toned.Short($"{goods.Count}", goods.Count < 1));
        FillText(row, "LblPrice", Toned.Price(goods.Price, Trade.TempCoinCount));
        FillText(row, "LblWeight", Toned.Short($"{goods.Weight}", Room < goods.Weight));
        var colour = goods.Discount switch
        {
            > ShipGoodsItem.TablePrice => ColorInfo.red,
            < ShipGoodsItem.TablePrice => ColorInfo.green,
            _ => ColorInfo.white,
        };
        FillText(row, "LblDiscount", $"<color={colour}>{goods.Discount / 100}%</color>");
        if (row.Find("BtnSell") is { } button) ItemCell.Tap(button, () => Buy(goods));
    }

    void FillCargo(Cell cell, ShipGoodsItem goods)
    {
        FillGoods(cell.Node, goods);
        cell.Text("ImgItem/Level", goods.Count);
        cell.Text("LblPrice", goods.Price);
        cell.Text("LblWeight", goods.Weight);
        var (own, change) = (BoughtHere(goods), (goods.Discount - ShipGoodsItem.TablePrice) / 100.0);
        cell.Text("LblDiscount", own || change == 0 ? "-"
            : FormattableString.Invariant(
                $"<color={(change > 0 ? ColorInfo.green : ColorInfo.red)}>{(change > 0 ? "+" : "")}{change:0.##}%</color>"));
        cell.Show("BtnSell", !own);
        cell.Tap("BtnSell", () => Ask(() => Trade.RequestShipTradeBuyOrSell([goods], [])));
    }

    void FillGoods(Node row, ShipGoodsItem goods)
    {
        FillText(row, "LblName", goods.Name);
        Looks.Icon(row.Find<Picture>("ImgItem/ImgIcon"), goods);
        Looks.Frame(row.Find<Picture>("ImgItem/ImgFrame"), goods);
    }

    static bool BoughtHere(ShipGoodsItem goods) => goods.GoodsBuyIsland == Trade.TradeState;
    /// <summary>What the harbour has lent brings nothing at home.</summary>
    static bool IsLastChance(ShipGoodsItem goods) =>
        Trade.TradeState == ShipTradeData.LastIsland && goods.GoodsBuyIsland == ShipTradeData.AtHome;
    static bool Profitable(ShipGoodsItem goods) =>
        (goods.Discount > ShipGoodsItem.TablePrice || IsLastChance(goods)) && !BoughtHere(goods);

    void Buy(ShipGoodsItem goods)
    {
        var (room, coins) = (Fitting(goods), Affordable(goods, Trade.TempCoinCount));
        var count = new[] { room, goods.Count, coins }.Min();
        if (count > 0) Ask(() => Trade.RequestShipTradeBuyOrSell([], [new(goods.ID) { Count = count }]));
        else if (goods.Count < 1) Pages.MessagePopUp(goods.Name + KeywordsMgr.T("MSG_SHIP_TRADE_NO_GOODS_TO_BUY"));
        else Tell(room < 1 ? "MSG_SHIP_TRADE_NO_WEIGHT" : "MSG_SHIP_TRADE_NO_COIN");
    }
    static int Affordable(ShipGoodsItem goods, int coins) => goods.Price < 1 ? int.MaxValue : coins / goods.Price;

    [Click(market + "GrpItemR/BtnSell")]
    void OnClickSellAll()
    {
        var sold = Trade.CurrentGoods.FindAll(Profitable);
        if (sold.Count == 0) Tell("MSG_SHIP_TRADE_NO_ONE_KEY_SELL"); else Ask(() => Trade.RequestShipTradeBuyOrSell(sold, []));
    }

    [Click(market + "GrpItemL/BtnSell")]
    void OnClickBuyAll()
    {
        var bought = Bargains(Trade.TempCoinCount);
        if (bought.Count == 0) Tell("MSG_SHIP_TRADE_NO_ONE_KEY_BUY"); else Ask(() => Trade.RequestShipTradeBuyOrSell([], bought));
    }

    static List<ShipGoodsItem> Bargains(int coins) =>
        [.. TradeRules.Bargains(Trade.ShopGoods.Select(goods =>
                new TradeRules.Offer(goods.ID, goods.Count, goods.Price, goods.Weight, goods.Discount, goods.Quality)), Room, coins)
            .Select(bargain => new ShipGoodsItem(bargain.Goods) { Count = bargain.Count })];

    void LeaveIsland()
    {
        var done = Bargains(Trade.TempCoinCount - 1).Count == 0 && !Trade.CurrentGoods.Exists(Profitable);
        if (done) Ask(Trade.RequestShipTradeLevelIsland);
        else Confirm("MSG_SHIP_TRADE_CAN_SELL_OR_BUY", Trade.RequestShipTradeLevelIsland);
    }
}
