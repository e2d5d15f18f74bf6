using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

/// <summary>Slip Nine, with the client, the real tables and the server's rules.</summary>
public sealed class ShipTests() : Aboard(JsonText.Read("""
    {
      "record": {"level": 20, "golds": 9000, "credits": 50, "energy": 0, "stamina": 40, "ship_coin": 500, "vip_level": 0},
      "items": [[21, 11001, 50], [2, 41, 2]], "equipment": [], "gems": [], "scenes": {}, "ships": [[], []],
      "heroes": [[9001, 0, 20, 1, 0, 1, [1, 0, 0, 1], [], []], [9002, 0, 20, 1, 0, 1, [1, 0, 0, 1], [], []]],
      "teams": [[0, "1", 1, [[9001, 1, [], [], [], [], []], [9002, 0, [], [], [], [], []]]]]
    }
    """))
{
    const int kettle = 6001, coat = 6002, heron = 6003, hull = 6101;

    [Fact]
    public void ShipsComeHomeGrowAndHelpTheirCrew()
    {
        Player.ShipFame = 500;
        var ships = Player.Ship;
        Assert.Equal(0, Ask(() => { ships.RequestShipList(); return 0; }, EID_SHIP_LIST_INFO));
        Assert.Equal((10, 0, null), (ships.AllShips.Count, ships.UnlockShips.Count, ships.ActiveShip));
        // Heron waits for stars; nothing has changed, and the next wish is heard.
        Assert.Equal(22, Ask(() => ships.RequestShipUnlock([heron]), EID_SHIP_GOT_SHIP));

        var hero = Player.FellowInventory.GetFellow(9001)!;
        var life = hero.Life;
        Assert.Equal(0, Ask(() => ships.RequestShipUnlock([kettle]), EID_SHIP_GOT_SHIP));
        var ship = ships.ActiveShip!;
        Assert.Equal((kettle, 1, true, 4), (ship.ID, ship.ShipLevel, ship.IsUnLock, ship.ShipParts.Count));
        // The hull adds 40, and her first star 1 % of everything.
        Assert.Equal((int)Math.Round((life + 40) * 1.01), hero.Life, 2d);

        Assert.Equal(0, Ask(() => ships.RequestShipLevelUp(ship), EID_SHIP_LEVEL_UP));
        Assert.Equal((2, 10, 80), (ship.ShipLevel, Player.Inventory.GetItemQuantity(11001), ship.SoulMax!.Count));
        Assert.Equal(20, Ask(() => ships.RequestShipLevelUp(ship), EID_SHIP_LEVEL_UP));
        // Both sides agree on how much she carries.
        int? hold = null;
        Server.Run(sessions => hold = Velmora.Server.Ships.Hold(sessions.Single(), ship.ShipID));
        Assert.Equal(hold, ships.ShipTrade.WeightOf(ship));

        // Four levels cost renown, the fifth asks for planks too and makes a better hull.
        var part = ship.FindShipPartByID(hull)!;
        for (var level = 2; level <= 5; level++)
            Assert.Equal(0, Ask(() => ships.RequestShipPartLevelUp(ship.ShipID, 0, part), EID_SHIP_PART_INFO));
        Assert.Equal((5, 2, 500 - 140, 0, 200),
            (part.ShipPartLevel, part.Quality, Player.ShipFame, Player.Inventory.GetItemQuantity(41), part.mAttrValue));

        // Another flagship: parts of both count, gifts only of the one that is sailed.
        Assert.Equal(0, Ask(() => ships.RequestShipUnlock([coat]), EID_SHIP_GOT_SHIP));
        var second = ships.GetShipItemByItemID(coat)!;
        Assert.Equal(kettle, ships.ActiveShip!.ID);
        Assert.Equal(0, Ask(() => ships.RequestShipActive(second.ShipID), EID_SHIP_INFO_REFRESH));
        Assert.Equal((coat, false, 240f), (ships.ActiveShip!.ID, ship.IsAction, hero.ShipAdd!.GetAttValue(4)));
        // Others see the same ship.
        Assert.Equal(coat, Velmora.Server.Ships.Seen(Kept()).Int(0));
        var power = hero.CompareCombatPower;
        ships.CleanFellowAddAtt();
        Assert.True(hero.CompareCombatPower < power);
        ships.RevertFellowAddAtt();
        Assert.Equal(power, hero.CompareCombatPower);

        // What the server keeps is what the client has, in the form in which it comes at the next login.
        var again = new ShipData();
        Assert.Equal(0, Ask(() => { again.RequestShipList(); return 0; }, EID_SHIP_LIST_INFO));
        Assert.Equal(ships.AllShips.Select(Told), again.AllShips.Select(Told));
        static string Told(ShipItem ship) => $"{ship.ID} {ship.ShipID} {ship.ShipLevel} {ship.IsAction} {string.Join(' ', ship.ShipParts.Select(part => $"{part.ID}:{part.ShipPartLevel}:{part.Quality}"))}";
    }

    [Theory]
    [InlineData("ship_levelup", "[9,1,2]", 21)]          // not hers
    [InlineData("ship_unlock", "[501]", 21)]             // the strangers' own
    [InlineData("ship_unlock", "[6001,6003]", 22)]       // both or none
    [InlineData("ship_activate", "3", 21)]
    public void WrongWishesAreRefusedAndChangeNothing(string method, string args, int code)
    {
        var before = Kept().ToString();
        var answer = int.MinValue;
        Client.Instance.DesCall(method, JsonText.Read(args), reply => answer = reply.Int(0));
        Until(() => answer != int.MinValue);
        Assert.Equal((code, before), (answer, Kept().ToString()));
    }
}
