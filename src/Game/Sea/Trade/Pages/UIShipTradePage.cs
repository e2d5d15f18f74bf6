namespace Velmora.Game;

/// <summary>A trade voyage in port: at home goods are loaded from the quay, on an island they are bought and sold.</summary>
[Page(PID_SHIP_TRADE, "ui/ship:ShipSailUIPart", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIShipTradePage : UIBasePage
{
    const string quay = "Mid/Group1/", market = "Mid/Group2/", looks = quay + "GrpRefresh/";

    [Widget("Mid/Group1")] readonly Node mGroup1 = null!;
    [Widget("Mid/Group2")] readonly Node mGroup2 = null!;

    static ShipTradeData Trade => Player.Ship.ShipTrade;
    static int Room => Trade.TotalWeight - Trade.CurrentWeight;
    TradeHold hold = null!;

    /// <summary>Whoever comes while the ship is at sea finds her there.</summary>
    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (!Trade.GetState || !Trade.IsSailing) return;
        Close();
        Pages.OpenWhenIdle(PID_SHIP_TRADE_SEA, null);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        hold = new(this, Template, "Bottom", OnClickCancelChoose);
        hold.OnShip(OnClickAddShip);
        hold.OnHelper(OnClickAddFellow);
        PrepareMarket();
        Refills(FillAll, EID_SHIP_TRADE_BUY_GOODS, EID_UI_SHIP_TRADE_REFRESH_BOTTOM, EID_UI_SHIP_TRADE_REFRESH_MID,
            EID_UI_SHIP_TRADE_SELL_OR_BUY_SUCCESS, EID_UI_SHIP_TRADE_ROB_HAPPEN);
        Listen(this, EID_SHIP_TRADE_BUY_GOODS, e => { if (e.Code == 0) Learn(); });
        Listen(this, EID_UI_SHIP_TRADE_REFRESH_GOODS, e => { if (e.Code == 0) OnRefreshGoodsNoBest(); });
        Listen(this, EID_UI_SHIP_TRADE_CLOSE, _ => Close());
        Listen(this, EID_SHIP_OPEN_SEA, e =>
        {
            if (e.Code == 0) Pages.OpenPage(PID_SHIP_TRADE_SEA, null);
            else if (e.IsRefused && Trade.TradeState == ShipTradeData.AtHome) LoseHelper();
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (!Trade.CurrentTransportActor.IsHelper) Trade.SetCurrentTransportActor();
        knowsHelpers = false;
        // Whoever sails without stopping leaves at once; friends are asked for on the next quay.
        if (Trade.IsAutoSail && Trade.IsMoored) Trade.RequestShipTradeLevelIsland();
        else if (!Trade.GetState) Ask(Trade.RequestShipTradeState);
        else AskForHelpers();
        best = BestOffered();
        FillAll();
        Show();
        EventMgr.Raise(EID_UI_SHIP_TRADE_CLOSE_SEA, 0);
        awaitsNews = !Trade.GetState;
        FollowShip();
    }

    /// <summary>The state has come after the page was opened, or the quay is laid out only now.</summary>
    void Learn()
    {
        if (awaitsNews) FollowShip();
        if (!knowsHelpers) AskForHelpers();
    }

    void AskForHelpers()
    {
        if (Trade.TradeState == ShipTradeData.AtHome) knowsHelpers = Trade.RequestShipTradeHelperList() == RPCCallRecord.Sent;
    }
    bool knowsHelpers;

    /// <summary>Whoever was to come along may be no friend any more, and she would never leave with him.</summary>
    void LoseHelper()
    {
        Trade.SetCurrentTransportActor();
        AskForHelpers();
        FillAll();
    }

    /// <summary>Whoever comes while the ship is at sea finds her there.</summary>
    void FollowShip()
    {
        if (awaitsNews && !Trade.GetState) return;
        awaitsNews = false;
        if (Trade.IsSailing) Pages.OpenWhenIdle(PID_SHIP_TRADE_SEA, null);
    }
    bool awaitsNews;

    void FillAll()
    {
        // She has left; the port stays as it was until the sea covers it.
        if (Trade.IsSailing) return;
        (mGroup1.Active, mGroup2.Active) = (!Trade.IsMoored, Trade.IsMoored);
        if (Trade.IsMoored) FillMarket(); else FillQuay();
        hold.Fill();
        FillText(Template, "Bottom/GrpTimes/LblTimes", Trade.TradeRestTimes);
    }

    void FillQuay()
    {
        var full = Trade.ShopGoods.Count >= TradeRules.MostKinds;
        foreach (var (button, price) in new[] { ("BtnRefresh", Trade.RefreshPrice), ("BtnRefreshBest", Trade.BestRefreshPrice) })
        {
            Template.Find<Picture>(looks + button)?.Sprite = Sprites.Find(full ? "btn_grey" : "btn_normal");
            FillText(Template, looks + button + "/Price/LblNumber", Toned.Price(price, Player.Credit));
        }
        // The last kind is cheaper to look for.
        FindElementGo(Template, looks + "BtnRefreshBest")?.Active = Trade.ShopGoods.Count < TradeRules.MostKinds - 1;
        for (var place = 0; place < TradeRules.MostKinds; place++)
            if (FindElementGo(Template, $"{quay}List/Item{place}") is { } card)
                FillKind(card, Trade.AllShopGoods.ElementAtOrDefault(place));
    }

    void FillKind(Node card, ShipGoodsItem? kind)
    {
        card.Active = kind is not null;
        if (kind is null) return;
        var offered = Trade.GetShowGoodsByID(kind.ID);
        var locked = card.Find("ImgFellow/Lock");
        // One that has just been opened shines.
        card.Find("Effect")?.Active = offered is not null && locked?.Active == true;
        locked?.Active = offered is null;
        card.Find("Mask")?.Active = offered is { Count: < 1 };
        FillText(card, "LblName", kind.Name);
        FillText(card, "ImgFellow/Level", offered is null ? "" : offered.Count);
        FillText(card, "LblPrice", kind.Price);
        FillText(card, "LblWeight", Toned.Short($"{kind.Weight}", Room < kind.Weight));
        Looks.Icon(card.Find<Picture>("ImgFellow/ImgIcon"), kind);
        Looks.Frame(card.Find<Picture>("ImgFellow/ImgFrame"), kind);
        ItemCell.Tap(card, () =>
        {
            if (offered is null) Tell("MSG_SHIP_TRADE_GOODS_LOCK"); else OnClickChooseGoodsInBegin(offered);
        });
    }

    static void Tell(string key) => Pages.MessagePopUp(KeywordsMgr.T(key));
    static int BestOffered() => Trade.ShopGoods.Select(goods => goods.Quality).DefaultIfEmpty().Max();
    int best;

    [Click(looks + "BtnRefresh")] void OnClickRefreshGoods() => Look(Trade.RefreshPrice, Trade.RequestShipTradeRefreshGoods);
    [Click(looks + "BtnRefreshBest")] void OnClickRefreshBest() => Look(Trade.BestRefreshPrice, Trade.RequestShipTradeBestRefreshGoods);
    void Look(int price, Func<int> request)
    {
        if (Trade.ShopGoods.Count >= TradeRules.MostKinds) Tell("MSG_SHIP_TRADE_GOODS_TYPE_FULL");
        else if (Player.Credit < price) UITipsMgr.Instance.OfferGlints();
        else Ask(request);
    }

    void OnRefreshGoodsNoBest()
    {
        if (BestOffered() <= best) Tell("MSG_SHIP_TRADE_RERESH_BETTLE_FAIL");
        best = Math.Max(best, BestOffered());
        FillAll();
    }

    /// <summary>As many as there are and as the hold takes. It costs nothing: the harbour lends them.</summary>
    void OnClickChooseGoodsInBegin(ShipGoodsItem offered)
    {
        if (Trade.TradeShip is null) { Tell("MSG_SHIP_TRADE_NO_SHIP_TO_BUY"); return; }
        if (Room < offered.Weight) { Tell("MSG_SHIP_TRADE_NO_WEIGHT"); return; }
        var count = Math.Min(Fitting(offered), offered.Count);
        if (count < 1) { Pages.MessagePopUp(offered.Name + KeywordsMgr.T("MSG_SHIP_TRADE_NO_GOODS_TO_BUY")); return; }
        offered.Count -= count;
        if (Trade.GetCurrentGoodsByID(offered.ID) is { } held) held.Count += count;
        else Trade.CurrentGoods.Add(new(offered.ID) { Count = count });
        Trade.CurrentWeight += count * offered.Weight;
        FillAll();
    }
    static int Fitting(ShipGoodsItem goods) => goods.Weight < 1 ? int.MaxValue : Room / goods.Weight;

    void OnClickCancelChoose(ShipGoodsItem held)
    {
        Trade.GetShowGoodsByID(held.ID)?.Count += held.Count;
        Trade.CurrentWeight -= held.Weight * held.Count;
        Trade.CurrentGoods.Remove(held);
        FillAll();
    }

    void OnClickAddShip()
    {
        if (Trade.TradeState != ShipTradeData.AtHome) return;
        if (Trade.TradeShip is null) Tell("MSG_SHIP_TRADE_NO_SHIP");
        else if (Trade.CurrentGoods.Count > 0) Tell("MSG_SHIP_TRADE_CHANGE_SHIP");
        else Pages.OpenPage(PID_SHIP_TRADE_ADD_SHIP_LIST, new() { ["overlap"] = true });
    }
    void OnClickAddFellow()
    {
        if (Trade.TradeState == ShipTradeData.AtHome) Pages.OpenPage(PID_SHIP_TRADE_ADD_HELPER_LIST, new() { ["overlap"] = true });
    }

    [Click("Bottom/BtnGo")]
    void OnClickGoTrade()
    {
        var home = !Trade.IsMoored;
        if (home && Trade.TradeRestTimes <= 0) Tell("MSG_SHIP_TRADE_NO_TIMES");
        else if (Trade.TradeShip is null) Tell("MSG_SHIP_TRADE_NO_SHIP");
        else if (!home) LeaveIsland();
        else if (Trade is { CurrentGoods.Count: 0, TempCoinCount: <= 0 }) Tell("MSG_SHIP_TRADE_NO_GOODS");
        else if (Trade.ShopGoods.Exists(goods => goods.Count > 0 && goods.Weight <= Room))
            Confirm("MSG_SHIP_TRADE_CAN_BUY", Trade.RequestShipTradeBeginGo);
        else if (!Trade.CurrentTransportActor.IsHelper && Trade.AllHelper.Exists(helper => helper.RestTimes > 0))
            Confirm("MSG_SHIP_TRADE_NO_HELPER", Trade.RequestShipTradeBeginGo);
        else Ask(Trade.RequestShipTradeBeginGo);
    }

    void Confirm(string question, Func<int> request)
    {
        Pages.Confirm(KeywordsMgr.T(question), () => Ask(request));
    }
}
