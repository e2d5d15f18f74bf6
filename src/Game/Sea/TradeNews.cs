namespace Velmora.Game;

/// <summary>What happens to the player's trade ship, and who sails beside it.</summary>
static class TradeNews
{
    const int coin = 35, won = 1;
    static ShipTradeData Trade => GameMgr.Player.Ship.ShipTrade;

    /// <summary>[time, _, 1 when it succeeded, attacker, [[_, goods, count] …], defender]</summary>
    [Push("shipping_trade_sync_robbed")]
    internal static void ShipTradeRobSync(JsonValue data)
    {
        var robbery = new RobInfoData
        {
            RobTime = data.Long(0),
            AttackName = data.Text(3),
            DefenseName = data.Text(5),
            RobGoods = [.. data.Elements(4).Select(goods => new ShipGoodsItem(goods.Int(1)) { Count = goods.Int(2) })],
            Type = data.Int(2) == won ? 1 : 2,
        };
        var trade = Trade;
        if (!trade.RobMePeopleNameList.Contains(robbery.AttackName)) trade.RobMePeopleNameList.Add(robbery.AttackName);
        trade.RobEvent = robbery;
        if (trade.RobLogList.Count == 0) trade.RobLogList.Add([]);
        trade.RobLogList[^1].Add(robbery);
        if (robbery is { Type: 1, RobGoods: [var lost, ..] }) Lose(trade, lost);
        trade.ShowRedPointIndex = trade.ShowRedPointIndex switch { 2 => 3, 0 => 1, var other => other };
        EventMgr.Raise(EID_UI_SHIP_TRADE_ROB_HAPPEN, 0);
    }

    static void Lose(ShipTradeData trade, ShipGoodsItem lost)
    {
        if (lost.ID == coin) trade.TempCoinCount -= lost.Count;
        else if (trade.GetCurrentGoodsByID(lost.ID) is { } goods)
        {
            goods.Count -= lost.Count;
            trade.CurrentWeight -= goods.Weight * lost.Count;
            if (goods.Count < 1) trade.CurrentGoods.Remove(goods);
        }
    }

    /// <summary>[0 comes, 1 changes or 2 goes, ship]; a ship is known by its player.</summary>
    [Push("shipping_trade_sync_ship_list_change")]
    internal static void ShipTradeShipListSync(JsonValue data)
    {
        var (change, ship) = (data.Int(0), data[1]);
        var ships = Trade.ShipsInChannel;
        var owner = ship.Long(0);
        if (change == 2) { ships.RemoveAll(known => known.PlayerCid == owner); return; }
        if (change is not (0 or 1)) return;
        var news = Read(ship);
        if (change == 0) ships.Add(news);
        else foreach (var known in ships.FindAll(known => known.PlayerCid == owner)) known.Take(news);
    }

    static TradeShipItemData Read(JsonValue ship) => new(ship.Int(1), ship.Int(2), false)
    {
        PlayerCid = ship.Long(0),
        MightGoods = [.. ship.Elements(3).Select(Goods).OfType<VirtualItem>()],
        Speed = ship.Int(4),
        EnterTime = ship.Long(5),
        RestBeRobTimes = ship.Int(6),
        BeBobByMeTimes = ship.Int(7),
        PlayerIsHelper = ship.Int(8) == 1,
        PlayerIconId = ship.Int(9),
        PlayerName = ship.Text(10),
        PlayerFighting = ship.Int(11),
        PlayerLevel = ship.Int(12),
        PlayerGuildName = ship.Text(13),
    };

    static VirtualItem? Goods(JsonValue goods)
    {
        var (id, count) = (goods.Int(0), goods.Int(1));
        if (VirtualItem.Creator(id) is not { } item) return null;
        item.Count = count;
        return item;
    }
}
