/*
 * Sends the voyage's requests through one gate and writes the answers into the shared voyage
 * state. TradeState leads the way: 0 while loading at home, 100 once Leave has put to sea, the
 * island's number on landing, that number and 100 on leaving it, and Returned at the end, after
 * which a new quay is asked for. TakeState rebuilds it all when the state is unknown or doubted.
 * TradeState has to be set before TakeMarket, PutToSea and TakeSea run, because they work from it.
 */
namespace Velmora.Game;

// What is asked of the server on a voyage. It decides everything; a refusal that
// may mean that both sides differ asks for the whole state again.
partial class ShipTradeData
{
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>For what a page must know: asks as soon as nothing else is on its way.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);
    /// <summary>The state is known; from then on each answer keeps it.</summary>
    public bool GetState { get; private set; }

    /// <summary>
    /// Sends nothing while the state is known, so whoever wants it afresh has to clear GetState
    /// first, as TurnDay and Doubt do. If the answer says Returned, no quay has been read, and the
    /// ended step asks for one.
    /// </summary>
    public int RequestShipTradeState() => GetState ? Gate.Known(EID_SHIP_TRADE_BUY_GOODS)
        : gate.Send<TradeStatus>("shipping_trade_status", [], status =>
        {
            (TradeState, TradeRestTimes) = (status.State, status.VoyagesLeft);
            TakeState(status.Detail);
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
        // The chosen goods came from the old quay. In the other states the hold is left as it is
        // here.
        if (TradeState == AtHome) (CurrentGoods, CurrentWeight) = ([], 0);
        RequestShipTradeState();
    }

    /// <summary>
    /// Reads the detail by TradeState: 100 and more is a voyage, 1 or 2 a port, 0 the quay. With 3
    /// (Returned) the detail is not read.
    /// </summary>
    void TakeState(JsonValue detail)
    {
        if (IsSailing)
        {
            var voyage = Reading.Record<TradeVoyage>(detail);
            TakeShip(voyage.Ship);
            CurrentGoods = [.. ShipGoodsItem.AllOf(voyage.Hold)];
            (TempCoinCount, EnterTime, RestRobTimes) = (voyage.Chits, voyage.Since, voyage.RobberiesLeft);
            TakeActor(voyage.Helper);
            // What she has met is in the hold and in the log by now.
            LuckyEvent = null;
            PutToSea();
            TakeSea(voyage.Others, voyage.Robberies, voyage.Luck);
            // Take(1) lets the loop run once at most, as one unread robbery is enough for the
            // mark. It has to follow TakeSea, which fills the logs and may clear the mark.
            foreach (var _ in RobLogList.SelectMany(voyage => voyage).Where(robbery => !robbery.Read).Take(1)) Unread(ROB_POINT);
            foreach (var _ in LuckyLogList.SelectMany(voyage => voyage).Where(luck => !luck.Read).Take(1)) Unread(LUCKY_POINT);
        }
        else if (IsMoored)
        {
            var port = Reading.Record<TradePort>(detail);
            TakeShip(port.Ship);
            TakeMarket(port);
            TakeActor(port.Helper);
            RestRobTimes = port.RobberiesLeft;
        }
        else if (TradeState == AtHome)
        {
            var quay = Reading.Record<TradeQuay>(detail);
            Offer(ShipGoodsItem.AllOf(quay.Offer), AtHome);
            (RefreshTimes, BestRefreshTimes) = (quay.Looks, quay.BestLooks);
        }
    }

    void TakeShip(int number) { if (Player.Ship.GetShipItemByShipID(number) is { } ship) TradeShip = ship; }

    void TakeActor(TradeHelper? actor)
    {
        if (actor is not null)
            CurrentTransportActor = new(actor.Player, actor.Name, actor.Power, actor.Level, actor.Portrait) { IsHelper = actor.IsHelper };
    }

    void TakeMarket(TradeMarketInfo market)
    {
        // The port whose whole range is looked up is TradeState, so on landing it must already be
        // the island.
        Offer(market.OnSale.Select(ShipGoodsItem.Of).OrderByDescending(goods => goods.Quality), TradeState);
        Load(market.Hold.Select(ShipGoodsItem.Of));
        TempCoinCount = market.Chits;
    }

    void TakeSea(TradeShip[] ships, TradeRobbery[][] robberies, TradeLuck[][] luck)
    {
        ShipsInChannel = [.. ships.Select(TradeShipItemData.Of)];
        // The player's own failed robberies are left out, but their voyage keeps its place, if
        // need be with an empty list.
        RobLogList = [.. robberies
            .Select(voyage => voyage.Select(RobInfoData.Of).Where(robbery => robbery.Type != RobInfoData.RobFail).ToList())];
        LuckyLogList = [.. luck.Select(voyage => voyage.Select(LuckyEventData.Of).ToList())];
        foreach (var robbery in RobLogList.SelectMany(voyage => voyage))
            if (robbery.Type is RobInfoData.BeRobSuccess or RobInfoData.BeRobFail) RobMePeopleNameList.Add(robbery.AttackName);
        // Yesterday's voyages are no longer told, and whoever hasn't read of them finds nothing.
        if (RobLogList.TrueForAll(voyage => voyage.Count == 0)) ShowRedPointIndex &= ~ROB_POINT;
        // TrueForAll also holds for a log without voyages. With both marks set, 3 & ~2 leaves 1,
        // so news of robberies stays.
        if (LuckyLogList.TrueForAll(voyage => voyage.Count == 0)) ShowRedPointIndex &= ~LUCKY_POINT;
    }

    public int RequestShipTradeBeginBuy() => gate.Send("shipping_trade_first_fresh_goods_list", [], offer =>
    {
        CurrentGoods = [];
        CurrentWeight = TempCoinCount = RefreshTimes = BestRefreshTimes = 0;
        // AtHome is named outright, because TradeState may still be Returned at this point.
        Offer(ShipGoodsItem.AllOf(Reading.Records<TradeLot>(offer)), AtHome);
        TradeState = AtHome;
    }, done: EID_SHIP_TRADE_BUY_GOODS);

    public int RequestShipTradeHelperList() => gate.Send<TradeFriends>("shipping_trade_friends", [], people =>
    {
        static IEnumerable<PlayerParam> Read(TradeFriend[] list, string kind) => list
            .Select(one => new PlayerParam(one.Player, one.Name, one.Power, one.Level, one.Portrait)
            {
                RestTimes = one.Left, IsHelper = true, Type = KeywordsMgr.T(kind),
            });
        AllHelper = [.. Read(people.Others, "MSG_SHIP_TRADE_FRIEND_HELP_TYPE_FREIND"),
            .. Read(people.OfGuild, "MSG_SHIP_TRADE_FRIEND_HELP_TYPE_GUILD")];
    }, done: EID_UI_SHIP_TRADE_GET_HELPER);

    public int RequestShipTradeRefreshGoods() =>
        Refresh("shipping_trade_refresh_goods", () => RefreshTimes++, EID_UI_SHIP_TRADE_REFRESH_GOODS);
    public int RequestShipTradeBestRefreshGoods() =>
        Refresh("shipping_trade_onekey_fresh_goods", () => BestRefreshTimes++, EID_UI_SHIP_TRADE_REFRESH_MID);

    /// <summary>
    /// Both ways of looking share this. The counter rises with the answer, not on asking, and the
    /// next price is worked out from it.
    /// </summary>
    int Refresh(string method, Action counted, int done) => gate.Send<TradeLooked>(method, [], reply =>
    {
        Player.Credit = reply.Changes[0].Int(2);
        // Goods already on sale keep their entry, count included; new kinds are added behind them.
        // ToArray finishes the search before the list grows.
        ShopGoods.AddRange(ShipGoodsItem.AllOf(reply.Offer).Where(goods => GetShowGoodsByID(goods.ID) is null).ToArray());
        counted();
    }, done: done);

    /// <summary>
    /// Makes pairs of ID and count: three of goods 12 become [12, 3]. RequestShipTradeBuyOrSell
    /// reads the ID back from place 0.
    /// </summary>
    static JsonValue Pairs(IEnumerable<ShipGoodsItem> goods) => JsonValue.ListOf(goods.Select(one => JsonValue.List(one.ID, one.Count)));

    public int RequestShipTradeBeginGo()
    {
        var helper = CurrentTransportActor.IsHelper ? CurrentTransportActor.Cid : 0;
        return gate.Send<TradeLeft>("shipping_trade_go", [Pairs(CurrentGoods), helper, TradeShip?.ShipID ?? 0],
            reply => Leave(reply, AtSea), done: EID_SHIP_OPEN_SEA);
    }

    /// <summary>On from an island. Whoever sails without stopping sees the next sea at once.</summary>
    public int RequestShipTradeLevelIsland() =>
        gate.Send<TradeLeft>("shipping_trade_go_on", TradeState, reply => Leave(reply, TradeState + AtSea), ended: code =>
    {
        if (code != 0) { Doubt(code); return; }
        if (!IsAutoInBackGround) EventMgr.Raise(IsAutoSail ? EID_UI_SHIP_TRADE_REFRESH_SEA : EID_SHIP_OPEN_SEA, 0);
    });

    /// <summary>
    /// Shared by leaving home (0 becomes 100) and leaving an island (1 becomes 101), so the state
    /// at sea still tells which port lies behind.
    /// </summary>
    void Leave(TradeLeft reply, int state)
    {
        // She stays the ship of this voyage, whichever becomes the flagship.
        chosen = TradeShip;
        BuyIDList.Clear();
        (IsPause, TradeState, EnterTime) = (false, state, (long)TimeSync.ServerTimeSeconds);
        LuckyEvent = reply.Luck is [var luck, ..] ? new(luck) : null;
        // The gift of this leg isn't in the hold yet, so AddLuckyGoods may add it.
        // RequestShipTradeRob sets this to true, since its answer brings a hold with the gift
        // already in it, which would otherwise be counted twice.
        luckIsAboard = false;
        RestRobTimes = reply.RobberiesLeft;
        // The new ship copies EnterTime and picks her course by TradeState, so both must be set by
        // now.
        PutToSea();
        TakeSea(reply.Others, reply.Robberies, reply.Met);
        EventMgr.Raise(EID_SHIP_TRADE_BUY_GOODS, 0);
    }

    public int RequestShipTradeArrivedIsland(int islandID) =>
        gate.Send<TradeMarketInfo>("shipping_trade_get_on_island", [IsAutoSail || IsAutoInBackGround ? 1 : 0, islandID], reply =>
    {
        (IsPause, TradeState) = (true, islandID);
        TakeMarket(reply);
        EventMgr.Raise(EID_SHIP_TRADE_BUY_GOODS, 0);
    }, ended: code =>
    {
        if (code != 0) return;
        // Without stopping, landing leads straight to the next departure, and no trade is asked
        // for in between.
        if (IsAutoInBackGround || IsAutoSail) RequestShipTradeLevelIsland();
        else UIManager.Instance.OpenWhenIdle(PID_SHIP_TRADE, null);
    });

    public int RequestShipTradeBuyOrSell(IEnumerable<ShipGoodsItem> sellGoods, IEnumerable<ShipGoodsItem> buyGoods)
    {
        var (sold, bought) = (Pairs(sellGoods), Pairs(buyGoods));
        return gate.Send<TradeMarketInfo>("shipping_trade_sell_and_buy", [sold, bought], reply =>
        {
            // The IDs join what was bought here earlier. TakeMarket then makes new items for the
            // hold, so they can be marked only after it.
            foreach (var goods in bought) BuyIDList.Add(goods.Int(0));
            TakeMarket(reply);
            // The mark goes by ID: with two pieces aboard and three more bought, all five count as
            // bought here.
            foreach (var goods in CurrentGoods.Where(goods => BuyIDList.Contains(goods.ID))) goods.GoodsBuyIsland = TradeState;
        }, done: EID_UI_SHIP_TRADE_SELL_OR_BUY_SUCCESS);
    }

    public int RequestShipTradeRob()
    {
        // Without a target nothing is sent. The target is held on to, so a later change of
        // SeeTradeShip doesn't move the counts to another ship.
        if (SeeTradeShip is not { } target) return RPCCallRecord.Held;
        return gate.Send<TradeLoot>("shipping_trade_rob", target.PlayerCid, reply =>
        {
            (IsPause, luckIsAboard) = (true, true);
            Load(ShipGoodsItem.AllOf(reply.Hold));
            var robbery = RobInfoData.Of(reply.Robbery);
            // A failed attempt costs one too. It is told through RobEvent but not logged, just as
            // TakeSea leaves it out.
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
    public int RequestShipTradeEnd() => gate.Send<TradeHome>("shipping_trade_return", Returned, reply =>
    {
        TradeState = Returned;
        // If the answer names no number, one voyage is taken off: 3 become 2.
        TradeRestTimes = reply.VoyagesLeft ?? TradeRestTimes - 1;
        var gains = Intake.Take(ProtoItemInfo.ParseArray(reply.Gains), RewardFrom.ShippingTrade);
        (TempCoinCount, CurrentWeight, CurrentGoods, chosen, MyTradeShipItemData) = (0, 0, [], null, null);
        // What the last island sold doesn't lie on the quay.
        Offer([], Returned);
        SetCurrentTransportActor();
        EventMgr.Raise(EID_SHIP_TRADE_BUY_GOODS, 0);
        UIManager.Instance.OpenWhenIdle(PID_SHIP_TRADE_REWARD,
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
