using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Trade voyages: goods are lent at home, sold and bought on two islands, and what is left pays at
/// home. A voyage runs on by the server's clock, whether its captain is there or not.
/// </summary>
static class Trade
{
    internal const int home = 0;
    const int first = 1, last = 2, returned = 3, sea = 100;
    const int openedKinds = 3;

    /// <summary>
    /// The captain's voyage. "hold" is [[goods, count, port where it was bought] …], and "below" what of that has no price just now;
    /// "offer" is [[goods, count] …].
    /// </summary>
    internal static JsonValue Voyage(Session session)
    {
        var role = session.Role;
        if (!role.Has("trade"))
            role["trade"] = new()
            {
                ["day"] = 0, ["left"] = 0, ["robs"] = 0, ["state"] = returned, ["since"] = 0, ["ship"] = 0, ["helper"] = JsonValue.List(),
                ["hold"] = JsonValue.List(), ["chits"] = 0,
                ["offer"] = JsonValue.List(), ["looks"] = 0, ["best looks"] = 0, ["robberies"] = JsonValue.List(),
                ["luck"] = JsonValue.List(), ["robbed"] = JsonValue.List(),
            };
        var voyage = role["trade"];
        ServerTime.Begun(voyage, "since");
        Sort(session.Tables, voyage);
        if (voyage.Int("day") != ServerTime.Today)
        {
            (voyage["day"], voyage["left"], voyage["robs"]) = (ServerTime.Today, TradeRules.Voyages, TradeRules.Robberies);
            // Of yesterday's voyages only the one that goes on is still told.
            var told = voyage.Int("state") is home or returned ? 0 : 1;
            foreach (var log in new[] { "robberies", "luck" }) voyage[log] = JsonValue.ListOf(voyage[log].TakeLast(told));
        }
        if (voyage.Int("helpers of", 0) != ServerTime.Today)
            (voyage["helpers of"], voyage["helped"]) = (ServerTime.Today, JsonValue.List());
        return voyage;
    }

    /// <summary>What makers have taken out would keep her at sea. What she carries of it is there again should it return.</summary>
    static void Sort(DataTableMgr tables, JsonValue voyage)
    {
        bool IsTraded(JsonValue goods) => TradeRules.IsTraded(tables, goods.Int(0));
        foreach (var lots in (string[])["offer", "stock"])
            if (!voyage[lots].All(IsTraded)) voyage[lots] = JsonValue.ListOf(voyage[lots].Where(IsTraded));
        if (voyage["hold"].All(IsTraded) && !voyage["below"].Any(IsTraded)) return;
        var aboard = voyage["hold"].Concat(voyage["below"]).ToLookup(IsTraded);
        (voyage["hold"], voyage["below"]) = (JsonValue.ListOf(aboard[true]), JsonValue.ListOf(aboard[false]));
    }

    [Method("shipping_trade_status")]
    internal static JsonValue Status(Session session, JsonValue _)
    {
        var voyage = Voyage(session);
        var state = voyage.Int("state");
        JsonValue detail = state switch
        {
            home => new TradeQuay { Offer = Told(voyage["offer"]), Looks = voyage.Int("looks"), BestLooks = voyage.Int("best looks") },
            first or last => Market(session, voyage, new TradePort
            {
                Ship = voyage.Int("ship"), Helper = Helper(voyage), RobberiesLeft = voyage.Int("robs"),
            }),
            >= sea => new TradeVoyage
            {
                Others = TradeSea.Others(session), Ship = voyage.Int("ship"), Hold = TradeSea.Hold(voyage), Chits = voyage.Int("chits"),
                Robberies = Robberies(voyage), Luck = Luck(voyage), Since = voyage.Long("since"), Helper = Helper(voyage),
                RobberiesLeft = voyage.Int("robs"),
            },
            _ => [],
        };
        // What happened while he was away is news once.
        voyage["robberies"] = JsonValue.ListOf(Robberies(voyage).Select(log => Writing.List(log.Select(Read))));
        return [0, new TradeStatus { State = state, VoyagesLeft = voyage.Int("left"), Detail = detail }];
    }

    static TradeLot[] Told(IEnumerable<JsonValue> offer) =>
        [.. offer.Select(goods => new TradeLot { Goods = goods.Int(0), Count = goods.Int(1) })];
    // They are kept as they are told.
    static TradeHelper? Helper(JsonValue voyage) => voyage["helper"] is { Count: > 0 } helper ? Reading.Record<TradeHelper>(helper) : null;
    static TradeRobbery[][] Robberies(JsonValue voyage) => [.. voyage["robberies"].Select(Reading.Records<TradeRobbery>)];
    static TradeRobbery Read(TradeRobbery robbery) { robbery.IsRead = true; return robbery; }
    static TradeLuck[][] Luck(JsonValue voyage) => [.. voyage["luck"].Select(Reading.Records<TradeLuck>)];

    [Method("shipping_trade_first_fresh_goods_list")]
    internal static JsonValue Quay(Session session, JsonValue _)
    {
        var voyage = Voyage(session);
        if (voyage.Int("state") is not (home or returned)) return Refusal.NotNow;
        if (voyage.Int("state") == returned)
        {
            (voyage["state"], voyage["looks"], voyage["best looks"], voyage["chits"], voyage["hold"]) = (home, 0, 0, 0, JsonValue.List());
            voyage["offer"] = Laid(session, TradeRules.Kinds(session.Tables, home).Take(openedKinds));
        }
        return [0, Writing.List(Told(voyage["offer"]))];
    }
    static JsonValue Laid(Session session, IEnumerable<int> kinds) =>
        JsonValue.ListOf(kinds.Select(goods => JsonValue.List(goods, TradeMarket.Stock(session.Tables, goods))));

    [Method("shipping_trade_refresh_goods", Function = FunctionID.ShipPlay)]
    internal static JsonValue Look(Session session, JsonValue _) => Look(session, best: false, "looks", 1);
    [Method("shipping_trade_onekey_fresh_goods", Function = FunctionID.ShipPlay)]
    internal static JsonValue LookAtAll(Session session, JsonValue _) => Look(session, best: true, "best looks", TradeRules.MostKinds);

    /// <summary>Opens so many more kinds, the plainest first.</summary>
    static JsonValue Look(Session session, bool best, string counter, int more)
    {
        var (voyage, owned) = (Voyage(session), session.Belongings);
        var closed = TradeRules.Kinds(session.Tables, home).Where(goods => voyage["offer"].All(known => known.Int(0) != goods))
            .Take(more).ToArray();
        if (voyage.Int("state") != home || closed.Length == 0
            || TradeRules.LookPrice(session.Tables, best, voyage.Int(counter)) is not { Length: > 0 } price) return Refusal.NotNow;
        owned.Pay(price);
        voyage[counter] = voyage.Int(counter) + 1;
        foreach (var goods in Laid(session, closed)) voyage["offer"].Add(goods);
        return [0, new TradeLooked { Offer = Told(voyage["offer"]), Changes = [owned.Total(Money.Glints)] }];
    }

    [Method("shipping_trade_go", "[[number count]…] id? ship", Function = FunctionID.ShipPlay)]
    internal static JsonValue Go(Session session, JsonValue args)
    {
        var (voyage, tables) = (Voyage(session), session.Tables);
        if (voyage.Int("state") != home || voyage.Int("left") < 1) return Refusal.NotNow;
        var ship = Ships.Hold(session, args.Int(2)) ?? throw new Refusal(Refusal.NotThere);
        var (hold, weight) = (JsonValue.List(), 0L);
        foreach (var wish in args[0])
        {
            var (goods, count) = (wish.Int(0), wish.Int(1));
            if (voyage["offer"].FirstOrDefault(offered => offered.Int(0) == goods) is not { } offered
                || offered.Int(1) < count) throw new Refusal(Refusal.NotThere);
            offered[1] = offered.Int(1) - count;
            weight += (long)TradeMarket.Row(tables, goods).Weight * count;
            hold.Add(JsonValue.List(goods, count, home, count));
        }
        if (weight > ship) throw new Refusal(Refusal.NotNow);
        (voyage["hold"], voyage["ship"], voyage["helper"], voyage["robbed"]) =
            (hold, args[2].Copy(), TradeSea.Helper(session, args.Int(1)), JsonValue.List());
        (voyage["lost"], voyage["out"]) = (0, ServerTime.Today);
        if (args.Int(1) != 0) voyage["helped"].Add(args[1].Copy());
        voyage["robberies"].Add(JsonValue.List());
        voyage["luck"].Add(JsonValue.List());
        return Leave(session, voyage, sea);
    }

    [Method("shipping_trade_go_on", "number")]
    internal static JsonValue GoOn(Session session, JsonValue args)
    {
        var (voyage, island) = (Voyage(session), args.Int(0));
        return voyage.Int("state") is first or last && voyage.Int("state") == island
            ? Leave(session, voyage, island + sea) : Refusal.NotNow;
    }

    static JsonValue Leave(Session session, JsonValue voyage, int state)
    {
        (voyage["state"], voyage["since"]) = (state, ServerTime.Now);
        // She writes down what she meets when she meets it.
        var met = Luck(voyage);
        var luck = TradeSea.Fortune(session, voyage);
        OtherShip.Tell(session.Server, session.Player, OtherShip.Comes);
        return [0, new TradeLeft
        {
            Luck = luck is null ? [] : [luck.Value], Met = met, Robberies = Robberies(voyage),
            Others = TradeSea.Others(session), RobberiesLeft = voyage.Int("robs"),
        }];
    }

    /// <summary>She can't be there sooner than her sails allow.</summary>
    static bool HasArrived(Session session, JsonValue voyage, int leg) =>
        ServerTime.Passed(voyage.Long("since")) >= TradeRules.Seconds(leg, Ships.Speed(session, voyage.Int("ship")));

    [Method("shipping_trade_get_on_island", "number number")]
    internal static JsonValue Land(Session session, JsonValue args)
    {
        var (voyage, island) = (Voyage(session), args.Int(1));
        if (island is not (first or last) || voyage.Int("state") != sea + island - 1 || !HasArrived(session, voyage, TradeRules.ToIsland))
            return Refusal.NotNow;
        voyage["state"] = island;
        OtherShip.Tell(session.Server, session.Player, OtherShip.Goes);
        (voyage["stock"], voyage["priced"]) = (Laid(session, TradeRules.Kinds(session.Tables, island)), ServerTime.Today);
        var sailsByHerself = args.Int(0) != 0;
        if (sailsByHerself) Barter(session, voyage);
        JsonValue told = Market(session, voyage, new TradeMarketInfo());
        // What they take is told behind the answer, and comes off the hold that stands in it.
        TradeSea.MeetRobbers(session, voyage);
        return [0, told];
    }

    /// <summary>The prices of the day on which she landed hold until she leaves: nobody pays others than he reads.</summary>
    static int Prices(JsonValue voyage) => voyage.Int("priced", ServerTime.Today);

    /// <summary>Without her captain the mate sells what is dear here, and buys what is cheap.</summary>
    static void Barter(Session session, JsonValue voyage)
    {
        var (tables, port) = (session.Tables, voyage.Int("state"));
        int Factor(JsonValue goods) => TradeMarket.Factor(tables, Prices(voyage), port, goods.Int(0));
        // What was lent brings nothing at home.
        var dear = voyage["hold"].Where(goods => Factor(goods) > TradeRules.UsualFactor || port == last && TradeSea.Lent(goods) > 0);
        Deal(session, [JsonValue.ListOf(dear.Select(goods => JsonValue.List(goods[0].Copy(), goods[1].Copy()))), JsonValue.List()]);
        TradeRules.Offer Offer(JsonValue goods)
        {
            var (id, count) = (goods.Int(0), goods.Int(1));
            var (row, price) = (TradeMarket.Row(tables, id), (int)TradeMarket.Price(tables, Prices(voyage), port, id));
            return new(id, count, price, row.Weight, Factor(goods), row.Quality);
        }
        var room = (Ships.Hold(session, voyage.Int("ship")) ?? 0) - TradeSea.Weight(tables, voyage);
        var cheap = TradeRules.Bargains(voyage["stock"].Select(Offer), (int)Math.Max(room, 0), voyage.Int("chits"));
        Deal(session, [JsonValue.List(), JsonValue.ListOf(cheap.Select(bargain => JsonValue.List(bargain.Goods, bargain.Count)))]);
    }

    /// <summary>What is on sale, what is in the hold, and the chits.</summary>
    static T Market<T>(Session session, JsonValue voyage, T market) where T : TradeMarketInfo
    {
        var (tables, port) = (session.Tables, voyage.Int("state"));
        TradeGoods Priced(JsonValue goods, int bought) => new()
        {
            Goods = goods.Int(0), Count = goods.Int(1), Bought = bought,
            Factor = TradeMarket.Factor(tables, Prices(voyage), port, goods.Int(0)),
        };
        market.OnSale = [.. voyage["stock"].Select(goods => Priced(goods, 0))];
        market.Hold = [.. voyage["hold"].Select(goods => Priced(goods, goods.Int(2)))];
        market.Chits = voyage.Int("chits");
        return market;
    }

    [Method("shipping_trade_sell_and_buy", "[[number count]…?] [[number count]…?]")]
    internal static JsonValue Deal(Session session, JsonValue args)
    {
        var (voyage, tables) = (Voyage(session), session.Tables);
        var port = voyage.Int("state");
        if (port is not (first or last)) return Refusal.NotNow;
        foreach (var order in args[0])
        {
            var held = TradeSea.Held(voyage, order.Int(0));
            // Nobody takes back what was bought here on this voyage.
            if (held is null || held.Int(1) < order.Int(1) || held.Int(2) == port) throw new Refusal(Refusal.NotThere);
            voyage["chits"] = Sum(voyage.Int("chits") + TradeMarket.Price(tables, Prices(voyage), port, order.Int(0)) * order.Int(1));
            TradeSea.TakeOut(voyage, held, order.Int(1));
        }
        foreach (var order in args[1])
        {
            var (goods, count) = (order.Int(0), order.Int(1));
            var price = TradeMarket.Price(tables, Prices(voyage), port, goods) * count;
            if (voyage["stock"].FirstOrDefault(offered => offered.Int(0) == goods) is not { } stock || stock.Int(1) < count)
                throw new Refusal(Refusal.NotThere);
            if (price > voyage.Int("chits")) throw new Refusal(Refusal.TooPoor);
            (stock[1], voyage["chits"]) = (stock.Int(1) - count, voyage.Int("chits") - (int)price);
            TradeSea.Stow(voyage, goods, count, port);
        }
        // Good luck may have loaded more than fits: selling some of it is always right.
        if (args[1].Count > 0 && TradeSea.Weight(tables, voyage) > Ships.Hold(session, voyage.Int("ship")))
            throw new Refusal(Refusal.NotNow);
        return [0, Market(session, voyage, new TradeMarketInfo())];
    }
    static int Sum(long value) => (int)Math.Min(value, int.MaxValue);

    /// <summary>The rest of the hold is sold at home; chits become gulls, up to a limit.</summary>
    [Method("shipping_trade_return")]
    internal static JsonValue Return(Session session, JsonValue _)
    {
        const int forChits = 200, chitsOfLevel = 5000, fame = 10;
        var (voyage, owned, tables) = (Voyage(session), session.Belongings, session.Tables);
        if (voyage.Int("state") != sea + last || !HasArrived(session, voyage, TradeRules.Homewards)) return Refusal.NotNow;
        TradeSea.MeetRobbers(session, voyage);
        var before = voyage.Int("chits");
        // What was lent at home goes back without a price.
        var sum = before + voyage["hold"]
            .Sum(goods => TradeMarket.Price(tables, ServerTime.Today, home, goods.Int(0)) * (goods.Int(1) - TradeSea.Lent(goods)));
        var level = session.Record.Int("level");
        var worth = forChits * level * Math.Min(sum, TradeRules.MostChits) / chitsOfLevel;
        if (worth > 0) owned.Give(Money.Gulls, Ships.Skilled(session, TradeRules.Profit, (int)worth));
        owned.Give(Money.Renown, fame);
        // A ship that set out yesterday has used up nothing of today.
        if (voyage.Int("out", ServerTime.Today) == ServerTime.Today) voyage["left"] = voyage.Int("left") - 1;
        (voyage["state"], voyage["hold"], voyage["chits"]) = (returned, JsonValue.List(), 0);
        voyage.Remove("below");
        OtherShip.Tell(session.Server, session.Player, OtherShip.Goes);
        return [0, new TradeHome { Chits = before, Gains = owned.Changes, VoyagesLeft = voyage.Int("left") }];
    }
}
