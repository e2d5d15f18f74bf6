using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

// Requests of three features, written as a feature writes them.

sealed partial class Ship : IRecord
{
    [At(0)] public int ID;
    [At(1)] public int ItemID;
    [At(2)] public string Name = "";
    [At(3)] public bool IsAction;
    [At(4)] public int Level;
    [At(5, Lenient = true)] public Part[] Parts = [];
    [At(6)] public List<JsonValue>? Skills;

    public partial struct Part { [At(0)] public int ID; [At(1, 0)] public int Level; [At(1, 1)] public int Quality; }
}

sealed class Shipyard
{
    readonly Gate gate = new(opensOnLoss: true), levelUp = new();
    public Held<Ship> Ships { get; } = new();
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    public int RequestShipList() =>
        Ships.Holds ? Gate.Known(EID_SHIP_LIST_INFO) : gate.Send("test_ship_list", [], SyncShipList, done: EID_SHIP_LIST_INFO);

    public void SyncShipList(JsonValue data) =>
        Ships.Merge(Reading.List(data[0], Reading.Record<Ship>, lenient: true), key: ship => ship.ItemID,
            into: (held, sent) => (held.Level, held.Parts) = (sent.Level, sent.Parts));

    public int RequestShipLevelUp(Ship ship) => levelUp.Send("test_ship_levelup", [ship.ID, ship.Level, ship.Level + 1],
        reply => ship.Level = reply.Int(1), done: EID_SHIP_LEVEL_UP);

    public int RequestShipActive(int shipID) => gate.Send("test_ship_activate", shipID, _ =>
    {
        foreach (var ship in Ships) ship.IsAction = ship.ID == shipID;
    }, done: EID_SHIP_INFO_REFRESH);
}

sealed partial class ProtoTreasureLottery : ProtoBase
{
    [At(0)] public int[][] Items = [];
    [At(1, 0)] public int FreeCount;
    [At(1, 1)] public long LastFreeTime;
    [At(2)] public int Credits;
}

sealed class GemBox
{
    readonly Gate gate = new(opensOnLoss: true);
    public int FreeCount = 1, Credits;
    public JsonValue? Status;
    public List<int> Items = [];

    public int RequestBoxInfo() => Status is not null ? Gate.Known(EID_GEM_GOT_BOX_INFO) :
        gate.Send("treasure_lottery_status", null, reply => Status = reply, done: EID_GEM_GOT_BOX_INFO, mode: Wire.BodyMode.Xor);

    public int RequestOpenBox(int kind) => gate.Send<ProtoTreasureLottery>("treasure_lottery", [kind], reply =>
    {
        if (kind == 1) FreeCount = 0;
        Credits = reply.Credits;
        Items = [.. reply.Items.Select(item => item[1])];
    }, done: EID_GEM_OPEN_BOX);
}

sealed class Shop
{
    readonly Gate gate = new(opensOnLoss: true);
    public Dictionary<int, int> Bought = [];

    public int RequestSellItem(int shopType, int index, int count) => gate.Send("buy_shop_goods", [shopType, index, count],
        _ => Bought[index] = Bought.GetValueOrDefault(index) + count, done: EID_SHOP_LIST_INFO);

    public void RequestBuySpecialItem(int id, int count) =>
        gate.Send("buy_special_item", [id, count], _ => Bought[id] = count, done: EID_BUY_SPECIAL_ITEM, refused: 0);
}

// The server's side of the shipyard.
static class ShipRules
{
    [Method("test_ship_list")]
    internal static JsonValue List(Server.Session session, JsonValue args) =>
        [0, [[[7, 1007, "Gull", 1, 2, [[1, [3, 2]], [2, "torn"]]], [8, 1008, "Heron", 0, 1, [], [[5, 1]]], "no ship"], []]];

    [Method("test_ship_levelup"), Method("test_ship_activate")]
    internal static JsonValue LevelUp(Server.Session session, JsonValue args) => args.Count < 0 ? 0 : [0, [args[0], args[2], []]];
}
