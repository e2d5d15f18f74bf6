namespace Velmora.Game;

// What is asked of the server on a voyage. It decides everything; a refusal that
// may mean that both sides differ asks for the whole state again.
partial class ShipTradeData
{
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>The state is known; from then on each answer keeps it.</summary>
    public bool GetState { get; private set; }

    public int RequestShipTradeState() => GetState ? Gate.Known(EID_SHIP_TRADE_BUY_GOODS)
        : gate.Send("shipping_trade_status", [], status =>
        {
            (TradeState, TradeRestTimes) = (status.Int(0), status.Int(1));
            TakeState(status[2]);
            GetState = true;
        }, done: EID_SHIP_TRADE_BUY_GOODS, ended: _ => { if (GetState && TradeState == Returned) RequestShipTradeBeginBuy(); });

    /// <summary>
    /// At five the day's voyages and robberies are there again, and only the
    /// server knows how many. What lies on the quay is laid out anew.
    /// </summary>
    internal void TurnDay()
    {
        if (!GetState) return;
        GetState = false;
        if (TradeState == AtHome) (CurrentGoods, CurrentWeight) = ([], 0);
        RequestShipTradeState();
    }

    void TakeState(JsonValue detail)
    {
        if (IsSailing)
        {
            TakeShip(detail.Int(1));
            CurrentGoods = [.. detail.Elements(2).Select(goods => new ShipGoodsItem(goods.Int(0)) { Count = goods.Int(1) })];
            (TempCoinCount, EnterTime, RestRobTimes) = (detail.Int(3), detail.Long(7), detail.Int(9));
            TakeActor(detail[8]);
            PutToSea();
            TakeSea(detail[0], detail[5], detail[6]);
            foreach (var _ in RobLogList.SelectMany(voyage => voyage).Where(robbery => !robbery.Read).Take(1)) Unread(ROB_POINT);
            foreach (var _ in LuckyLogList.SelectMany(voyage => voyage).Where(luck => !luck.Read).Take(1)) Unread(LUCKY_POINT);
        }
        else if (IsMoored)
        {
            TakeShip(detail.Int(3));
            TakeMarket(detail);
            TakeActor(detail[6]);
            RestRobTimes = detail.Int(7);
        }
        else if (TradeState == AtHome)
        {
            Offer(ShipGoodsItem.AllOfOffer(detail[0]), AtHome);
            (RefreshTimes, BestRefreshTimes) = (detail.Int(1), detail.Int(2));
        }
    }

    void TakeShip(int number) { if (Player.Ship.GetShipItemByShipID(number) is { } ship) TradeShip = ship; }

    /// <summary>[1 for a helper, player, name, power, level, portrait], or nothing.</summary>
    void TakeActor(JsonValue actor)
    {
        if (actor.Count > 0)
            CurrentTransportActor = new(actor.Int(1), actor.Text(2), actor.Int(3), actor.Int(4),
                actor.Int(5)) { IsHelper = actor.Int(0) != 0 };
    }

    /// <summary>[[on sale …], [in the hold …], chits]</summary>
    void TakeMarket(JsonValue market)
    {
        Offer(ShipGoodsItem.AllOfPort(market[0]).OrderByDescending(goods => goods.Quality), TradeState);
        Load(ShipGoodsItem.AllOfPort(market[1]));
        TempCoinCount = market.Int(2);
    }

    void TakeSea(JsonValue ships, JsonValue robberies, JsonValue luck)
    {
        ShipsInChannel = [.. ships.Elements().Select(TradeShipItemData.Of)];
        RobLogList = [.. robberies.Elements()
            .Select(voyage => voyage.Elements().Select(RobInfoData.Of).Where(robbery => robbery.Type != RobInfoData.RobFail).ToList())];
        LuckyLogList = [.. luck.Elements().Select(voyage => voyage.Elements().Select(LuckyEventData.Of).ToList())];
        foreach (var robbery in RobLogList.SelectMany(voyage => voyage))
            if (robbery.Type is RobInfoData.BeRobSuccess or RobInfoData.BeRobFail) RobMePeopleNameList.Add(robbery.AttackName);
    }

    public int RequestShipTradeBeginBuy() => gate.Send("shipping_trade_first_fresh_goods_list", [], offer =>
    {
        CurrentGoods = [];
        CurrentWeight = TempCoinCount = RefreshTimes = BestRefreshTimes = 0;
        Offer(ShipGoodsItem.AllOfOffer(offer), AtHome);
        TradeState = AtHome;
    }, done: EID_SHIP_TRADE_BUY_GOODS);

    public int RequestShipTradeHelperList() => gate.Send("shipping_trade_friends", [], people =>
    {
        static IEnumerable<PlayerParam> Read(JsonValue list, string kind) => list.Elements()
            .Select(one => new PlayerParam(one.Int(0), one.Text(1), one.Int(2), one.Int(3), one.Int(4))
            {
                RestTimes = one.Int(5), IsHelper = true, Type = KeywordsMgr.T(kind),
            })
            .OrderByDescending(helper => helper.Fighting);
        AllHelper = [.. Read(people[1], "MSG_SHIP_TRADE_FRIEND_HELP_TYPE_FREIND"),
            .. Read(people[0], "MSG_SHIP_TRADE_FRIEND_HELP_TYPE_GUILD")];
    }, done: EID_UI_SHIP_TRADE_GET_HELPER);

    public int RequestShipTradeRefreshGoods() =>
        Refresh("shipping_trade_refresh_goods", () => RefreshTimes++, EID_UI_SHIP_TRADE_REFRESH_GOODS);
    public int RequestShipTradeBestRefreshGoods() =>
        Refresh("shipping_trade_onekey_fresh_goods", () => BestRefreshTimes++, EID_UI_SHIP_TRADE_REFRESH_MID);

    int Refresh(string method, Action counted, int done) => gate.Send(method, [], reply =>
    {
        Player.Credit = reply[1][0].Int(2);
        ShopGoods.AddRange(ShipGoodsItem.AllOfOffer(reply[0]).Where(goods => GetShowGoodsByID(goods.ID) is null).ToArray());
        counted();
    }, done: done);

    static JsonValue Pairs(IEnumerable<ShipGoodsItem> goods) => JsonValue.ListOf(goods.Select(one => JsonValue.List(one.ID, one.Count)));

    public int RequestShipTradeBeginGo()
    {
        var helper = CurrentTransportActor.IsHelper ? CurrentTransportActor.Cid : 0;
        return gate.Send("shipping_trade_go", [Pairs(CurrentGoods), helper, TradeShip?.ShipID ?? 0], reply => Leave(reply, AtSea),
            done: EID_SHIP_OPEN_SEA);
    }

    /// <summary>On from an island. Whoever sails without stopping sees the next sea at once.</summary>
    public int RequestShipTradeLevelIsland() =>
        gate.Send("shipping_trade_go_on", TradeState, reply => Leave(reply, TradeState + AtSea), ended: code =>
    {
        if (code != 0) { Doubt(code); return; }
        if (!IsAutoInBackGround) EventMgr.Raise(IsAutoSail ? EID_UI_SHIP_TRADE_REFRESH_SEA : EID_SHIP_OPEN_SEA, 0);
    });

    void Leave(JsonValue reply, int state)
    {
        BuyIDList.Clear();
        (IsPause, TradeState, EnterTime) = (false, state, (long)TimeSync.ServerTimeSeconds);
        LuckyEvent = reply[1].Count > 0 ? new(reply[1].Int(0)) : null;
        RestRobTimes = reply.Int(4);
        PutToSea();
        TakeSea(reply[0], reply[2], reply[3]);
        EventMgr.Raise(EID_SHIP_TRADE_BUY_GOODS, 0);
    }

    public int RequestShipTradeArrivedIsland(int islandID) =>
        gate.Send("shipping_trade_get_on_island", [IsAutoSail || IsAutoInBackGround ? 1 : 0, islandID], reply =>
    {
        (IsPause, TradeState) = (true, islandID);
        TakeMarket(reply);
        EventMgr.Raise(EID_SHIP_TRADE_BUY_GOODS, 0);
    }, ended: code =>
    {
        if (code != 0) return;
        if (IsAutoInBackGround || IsAutoSail) RequestShipTradeLevelIsland();
        else UIManager.Instance.OpenPage(PID_SHIP_TRADE, null);
    });

    public int RequestShipTradeBuyOrSell(IEnumerable<ShipGoodsItem> sellGoods, IEnumerable<ShipGoodsItem> buyGoods)
    {
        var (sold, bought) = (Pairs(sellGoods), Pairs(buyGoods));
        return gate.Send("shipping_trade_sell_and_buy", [sold, bought], reply =>
        {
            foreach (var goods in bought) BuyIDList.Add(goods.Int(0));
            TakeMarket(reply);
            foreach (var goods in CurrentGoods.Where(goods => BuyIDList.Contains(goods.ID))) goods.GoodsBuyIsland = TradeState;
        }, done: EID_UI_SHIP_TRADE_SELL_OR_BUY_SUCCESS);
    }

    public int RequestShipTradeRob()
    {
        if (SeeTradeShip is not { } target) return RPCCallRecord.Held;
        return gate.Send("shipping_trade_rob", target.PlayerCid, reply =>
        {
            IsPause = true;
            Load(reply[1].Elements().Select(goods => new ShipGoodsItem(goods.Int(0)) { Count = goods.Int(1) }));
            var robbery = RobInfoData.Of(reply[2]);
            RestRobTimes--;
            if (robbery.Type == RobInfoData.RobSuccess)
            {
                (target.BeBobByMeTimes, target.RestBeRobTimes) = (target.BeBobByMeTimes + 1, target.RestBeRobTimes - 1);
                Log(RobLogList, robbery);
            }
            RobEvent = robbery;
        }, done: EID_UI_SHIP_TRADE_ROB_HAPPEN);
    }

    /// <summary>Home again: what it was worth is the player's, and the next voyage can be loaded.</summary>
    public int RequestShipTradeEnd() => gate.Send("shipping_trade_return", Returned, reply =>
    {
        TradeState = Returned;
        TradeRestTimes--;
        var gains = Intake.Take(ProtoItemInfo.ParseArray(reply[1]), RewardFrom.ShippingTrade);
        (TempCoinCount, CurrentWeight, CurrentGoods, chosen, MyTradeShipItemData) = (0, 0, [], null, null);
        SetCurrentTransportActor();
        EventMgr.Raise(EID_SHIP_TRADE_BUY_GOODS, 0);
        UIManager.Instance.OpenPage(PID_SHIP_TRADE_REWARD,
            new() { ["overlap"] = true, ["proto_items"] = ProtoItemInfo.SummaryArrayToJson(gains.Items) });
    }, ended: code => { if (code == 0) RequestShipTradeBeginBuy(); });

    /// <summary>Both sides may see the voyage differently: it is asked for anew.</summary>
    void Doubt(int code)
    {
        GetState = false;
        EventMgr.Raise(EID_SHIP_OPEN_SEA, code);
        RequestShipTradeState();
    }
}
