/*
 * Offers scripted scenes of the harbour, each a coroutine marked with a number and a name. Most go
 * through Watch, which calls Hand.Home, waits for open pages to go and then lets time pass; Call
 * adds a summons for a captain in between. The stops for the trade ship, the weak machine and the
 * market also change the state of the game before or after they wait.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour stands on the quay for a while and watches who comes by.</summary>
static class WalkStops
{
    /// <summary>
    /// Stops add their offset to one of these. The order in the code isn't that of the numbers: the
    /// houses stand last but have 3752, before the market with 3753.
    /// </summary>
    const int place = 1900, again = 3750;

    static IEnumerator Watch(float seconds)
    {
        yield return Hand.Home();
        yield return Wait.Until(() => !UIManager.Instance.ExistPage, 5);
        yield return Wait.Seconds(seconds);
    }

    [Stop(place, "quay", limit: 60)] internal static IEnumerator First() => Watch(16);
    [Stop(place + 1, "quay-later")] internal static IEnumerator Later() => Watch(7);
    [Stop(place + 2, "quay-later-still")] internal static IEnumerator LaterStill() => Watch(7);
    [Stop(place + 3, "quay-at-last")] internal static IEnumerator AtLast() => Watch(7);

    static IEnumerator Call(int part, float seconds)
    {
        // Comes first so that the captain is called once the pages have had their chance to close,
        // not behind one.
        yield return Watch(1);
        HarbourWalkers.Call(part);
        yield return Wait.Seconds(seconds);
    }

    [Stop(again, "captain-on-his-way")] internal static IEnumerator OnHisWay() => Call(2, 4);
    /// <summary>
    /// Calls nobody, so what it shows depends on where the captain already is.
    /// </summary>
    [Stop(again + 1, "captain-at-his-ship")] internal static IEnumerator AtHisShip() => Watch(6);
    [Stop(again + 4, "trade-ship-at-sea")]
    internal static IEnumerator AtSea()
    {
        yield return Hand.Home();
        var trade = GameMgr.Player.Ship.ShipTrade;
        trade.RequestShipTradeState();
        // The last of the goods is taken below, which would throw on an empty list.
        yield return Wait.Until(() => trade.ShopGoods.Count > 0, 5);
        trade.SetCurrentTransportActor();
        trade.CurrentGoods.Add(new(trade.ShopGoods[^1].ID) { Count = 1 });
        trade.RequestShipTradeBeginGo();
        yield return Wait.Until(() => trade.IsSailing, 10);
        yield return Watch(12);
    }

    [Stop(again + 5, "harbour-on-a-weak-machine")]
    internal static IEnumerator Weak()
    {
        // Read before it is lowered, as Back needs it to restore the player's setting.
        var level = UIUtility.GetGameGraphicQuality();
        UIUtility.SetGameGraphicQuality(GameSettings.GraphicLevelLow);
        yield return Watch(3);
        // The picture is taken after this frame.
        World.Current.Run(Back());
        // Run by the world and not awaited, so the stop ends while the quality is still low, and
        // the old level returns a second later.
        IEnumerator Back()
        {
            yield return Wait.RealSeconds(1);
            UIUtility.SetGameGraphicQuality(level);
        }
    }

    [Stop(again + 3, "fight-at-the-market", 60)]
    internal static IEnumerator Market()
    {
        const int market = 4;
        yield return Hand.Home();
        var fight = FightStop.FiveAgainstFive();
        BattleShareData.LoadAndStart(new LogicBattleStartInfo(null, new DungeonItem(market), offline: true)
        {
            overrideLeftFighters = fight.overrideLeftFighters, overrideRightFighters = fight.overrideRightFighters,
        });
        // A constant because the pattern below accepts nothing else. A missing system or battle
        // fails to match as well, so the loop simply waits on while they load.
        const LogicBattleFieldStateType fighting = LogicBattleFieldStateType.Fighting;
        while (BattleSystemNew.Instance?.Battle is not { CurrentBattleField.CurrentState: fighting }) yield return null;
        yield return Wait.Seconds(1.5f);
    }

    [Stop(again + 2, "captain-at-the-houses")] internal static IEnumerator AtTheHouses() => Call(1, 14);
}
