using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class TradeTests : Aboard
{
    const int kettle = 6001;

    static readonly JsonValue role = JsonText.Read($$"""
        {
            "record": { "level": 40, "exp": 0, "golds": 100, "credits": 500, "stamina": 60, "energy": 100, "ship_coin": 0, "vip_level": 0, "nick_name": "Wren", "might": 1, "register_time": 1 },
            "items": [], "pieces": 0, "gems": [], "badges": [], "portraits": [], "heroes": [[9001, 0, 1, 2, 0, 1, [1, 0, 0, 1], [], []]], "equipment": [],
            "ships": [[[1, {{kettle}}, "Kettle", 1, 1, [], [[1, 1]]]], []]
        }
        """);
    public TradeTests() : base(role) { Player.Ship.SyncShipList(role["ships"]); }

    ShipTradeData Trade => Player.Ship.ShipTrade;
    /// <summary>They come now and then, and are told of behind the answer.</summary>
    void HearOfRobbers()
    {
        var robberies = Kept()["trade"]["robberies"].Sum(log => log.Count);
        Until(() => Trade.RobLogList.Sum(log => log.Count) == robberies);
    }
    static void Pass(int minutes) => ServerTime.Ahead += TimeSpan.FromMinutes(minutes);

    [Fact]
    public void AVoyageIsLoadedTradedAndPaidForAtHome()
    {
        Player.RegisterRemoteMethods();
        Assert.Equal(0, Ask(Trade.RequestShipTradeState, EID_SHIP_TRADE_BUY_GOODS));
        Until(() => Trade.TradeState == ShipTradeData.AtHome && !Trade.IsRequesting);
        Assert.Equal((3, 3, 5), (Trade.TradeRestTimes, Trade.ShopGoods.Count, Trade.AllShopGoods.Count));
        Assert.Equal(0, Ask(Trade.RequestShipTradeRefreshGoods, EID_UI_SHIP_TRADE_REFRESH_GOODS));
        Assert.Equal((4, 490, 20), (Trade.ShopGoods.Count, Player.Credit, Trade.RefreshPrice));

        // More than there is, or than the hold takes, stays on the quay.
        var best = Trade.ShopGoods[^1];
        Trade.CurrentGoods.Add(new(best.ID) { Count = best.Count + 1 });
        Assert.NotEqual(0, Ask(Trade.RequestShipTradeBeginGo, EID_SHIP_OPEN_SEA));
        Trade.CurrentGoods[0].Count = best.Count;
        Assert.Equal(0, Ask(Trade.RequestShipTradeBeginGo, EID_SHIP_OPEN_SEA));
        Assert.Equal(ShipTradeData.AtSea, Trade.TradeState);

        // Nobody crosses the sea in a moment.
        Trade.RequestShipTradeArrivedIsland(1);
        Until(() => !Trade.IsRequesting);
        Assert.Equal(ShipTradeData.AtSea, Trade.TradeState);

        for (var island = 1; island <= 2; island++)
        {
            Pass(minutes: 10);
            Trade.RequestShipTradeArrivedIsland(island);
            Until(() => Trade.TradeState == island && !Trade.IsRequesting);
            HearOfRobbers();
            var before = Trade.TempCoinCount;
            var (sold, worth) = (Trade.CurrentGoods.ToArray(), Trade.CurrentGoods.Sum(goods => goods.Price * goods.Count));
            Assert.Equal(0, Ask(() => Trade.RequestShipTradeBuyOrSell(sold, []), EID_UI_SHIP_TRADE_SELL_OR_BUY_SUCCESS));
            Assert.Equal((before + worth, 0), (Trade.TempCoinCount, Trade.CurrentWeight));
            var bargain = Trade.ShopGoods.MinBy(goods => goods.Price)!;
            Assert.Equal(0, Ask(() => Trade.RequestShipTradeBuyOrSell([], [new(bargain.ID) { Count = 2 }]),
                EID_UI_SHIP_TRADE_SELL_OR_BUY_SUCCESS));
            // What was bought here can't be sold here.
            Assert.NotEqual(0, Ask(() => Trade.RequestShipTradeBuyOrSell(Trade.CurrentGoods, []), EID_UI_SHIP_TRADE_SELL_OR_BUY_SUCCESS));
            Trade.RequestShipTradeLevelIsland();
            Until(() => Trade.TradeState == island + ShipTradeData.AtSea && !Trade.IsRequesting);
        }

        // Somebody who logs in now finds the ship where she is.
        var chits = Trade.TempCoinCount;
        Assert.True(chits > 0);
        Pass(minutes: 20);
        var gold = Player.Gold;
        Trade.RequestShipTradeEnd();
        Until(() => Trade.TradeState == ShipTradeData.AtHome && !Trade.IsRequesting);
        Assert.InRange(Player.Gold - gold, 1, 400 * 40);
        Assert.Equal((2, 10), (Trade.TradeRestTimes, Player.ShipFame));
        Assert.Equal((Kept()["record"].Int("golds"), Kept()["record"].Int("credits")), (Player.Gold, Player.Credit));
    }

    [Fact]
    public void WhatRobbersTookOnTheWayIsMissingOnce()
    {
        const int candles = 11101, many = 50;
        Player.RegisterRemoteMethods();
        Assert.Equal(0, Ask(Trade.RequestShipTradeState, EID_SHIP_TRADE_BUY_GOODS));
        Until(() => Trade.TradeState == ShipTradeData.AtHome && !Trade.IsRequesting);
        Trade.CurrentGoods.Add(new(candles) { Count = 1 });
        Assert.Equal(0, Ask(Trade.RequestShipTradeBeginGo, EID_SHIP_OPEN_SEA));
        // They come now and then.
        for (var voyage = 0; Trade.CurrentGoods is [{ Count: 1 or many }]; voyage++)
        {
            Assert.InRange(voyage, 0, 1000);
            Server.Run(sessions =>
            {
                var kept = sessions.Single().Role["trade"];
                (kept["state"], kept["since"], kept["hold"]) =
                    (ShipTradeData.AtSea, ServerTime.Now + 1, JsonValue.List(JsonValue.List(candles, many, 0)));
            });
            Pass(minutes: 10);
            Trade.RequestShipTradeArrivedIsland(1);
            Until(() => !Trade.IsRequesting);
            HearOfRobbers();
        }
        Assert.Equal(Kept()["trade"]["hold"][0].Int(1), Trade.CurrentGoods.Single().Count);
    }
}
