/*
 * Takes in what the server pushes during a voyage and writes it into the player's ShipTradeData. A
 * robbery goes into the log, the news mark and, through Lose, the hold, before the event is
 * raised. A change among the other ships alters ShipsInChannel and raises no event here.
 */
namespace Velmora.Game;

/// <summary>What happens to the player's trade ship, and who sails beside it.</summary>
static class TradeNews
{
    const int comes = 0, changes = 1, goes = 2;
    static ShipTradeData Trade => GameMgr.Player.Ship.ShipTrade;

    [Push("shipping_trade_sync_robbed")]
    internal static void ShipTradeRobSync(JsonValue data)
    {
        var told = Reading.Record<TradeRobbed>(data);
        var robbery = new RobInfoData
        {
            RobTime = told.When,
            AttackName = told.Robber,
            DefenseName = told.Victim,
            RobGoods = [.. ShipGoodsItem.AllOf(told.Lost)],
            Type = told.Succeeded ? RobInfoData.BeRobSuccess : RobInfoData.BeRobFail,
        };
        var trade = Trade;
        trade.RobMePeopleNameList.Add(robbery.AttackName);
        trade.RobEvent = robbery;
        ShipTradeData.Log(trade.RobLogList, robbery);
        // A robbery that failed takes nothing, and of what was lost the first entry is taken off.
        if (robbery is { Type: RobInfoData.BeRobSuccess, RobGoods: [var lost, ..] }) Lose(trade, lost);
        trade.Unread(ShipTradeData.ROB_POINT);
        EventMgr.Raise(EID_UI_SHIP_TRADE_ROB_HAPPEN, 0);
    }

    static void Lose(ShipTradeData trade, ShipGoodsItem lost)
    {
        if (lost.ID == (int)EItemID.SHIP_TRADE_GOLD) trade.TempCoinCount -= lost.Count;
        else if (trade.GetCurrentGoodsByID(lost.ID) is { } goods)
        {
            // Of five pieces weighing 3 each, two lost leave three and take 6 off the weight. With
            // none left the entry goes.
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
        var owner = ship.Int(0);
        switch (change)
        {
            case comes: ships.Add(TradeShipItemData.Of(Reading.Record<TradeShip>(ship))); break;
            // Known ships are changed in place, so they keep their course over the picture. An
            // owner who isn't listed changes nothing.
            case changes: foreach (var known in ships.FindAll(known => known.PlayerCid == owner)) known.Take(Reading.Record<TradeShip>(ship)); break;
            case goes: ships.RemoveAll(known => known.PlayerCid == owner); break;
        }
    }
}
