namespace Velmora.Game;

/// <summary>The player's ships, and those that could still come home.</summary>
[Scripted]
public sealed partial class ShipData
{
    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>In the order in which they are shown.</summary>
    public List<ShipItem> AllShips { get; set; } = [];
    /// <summary>Those that the player owns, as a new list.</summary>
    public List<ShipItem> UnlockShips => AllShips.FindAll(ship => ship.IsUnLock);
    /// <summary>The one that is sailed.</summary>
    public ShipItem? ActiveShip { get; private set; }
    public ShipTradeData ShipTrade { get; } = new();
    public ShipData() => Listen(this, EID_SERVER_TIME_NOTIFY, e => { if (e.Code == TimeInfo.GAME_RESET_HOUR) ShipTrade.TurnDay(); });
    /// <summary>A list has arrived. From then on only the answers to requests change it.</summary>
    public bool IsGetShipList { get; set; }
    public void Dispose() => StopListening(this);

    public ShipItem? GetShipItemByItemID(int itemID) => AllShips.Find(ship => ship.ID == itemID);
    public ShipItem? GetShipItemByShipID(int shipID) => AllShips.Find(ship => ship.IsUnLock && ship.ShipID == shipID);

    /// <summary>[[record …], [item of one that is not home …]]</summary>
    public void SyncShipList(JsonValue data) { if (!IsGetShipList) Take(data); }

    void Take(JsonValue data)
    {
        var ships = Reading.List(data[0], record => Ship(Reading.Record<ShipRecord>(record)), lenient: true);
        ships.AddRange(data.Elements(1).Select(item => new ShipItem(item.Int())));
        AllShips.Clear();
        AllShips.AddRange(ships);
        IsGetShipList = true;
        Settle();
    }

    static ShipItem Ship(ShipRecord record)
    {
        var ship = new ShipItem(record.Item, record.Number, record.Stars)
        {
            Name = record.Name, IsAction = record.Sails, ShipParts = Parts(record.Parts),
        };
        if (record.Skills is { } skills) ship.ShipSkillList = [.. skills.Select(skill => new ShipSkillData(skill.Skill, skill.Level))];
        ship.ConfigShip();
        return ship;
    }
    internal static List<ShipPartItem> Parts(ShipPartRecord[] parts) =>
        [.. parts.Select(part => new ShipPartItem(part.Part, part.Level, part.Quality))];

    /// <summary>Ships have come or changed: the order, the voyage and the heroes follow.</summary>
    void Settle()
    {
        SortAllShips();
        ActiveShip = AllShips.FindLast(ship => ship.IsAction) ?? ActiveShip;
        foreach (var ship in UnlockShips)
        {
            Player.ExpeditionMgr.AddExpeditonShip(ship);
            Player.CrossServiceResourceMgr.AddResourceShip(ship);
        }
        SetTradeAttAdd();
        ChangeAllFellowAddAtt();
        // Some heroes have bonds with ships.
        foreach (var hero in Player.FellowInventory.GetAllFellow())
            if (hero.FellowRelation is { } bonds) bonds.IsChangeShipRelation = true;
    }

    /// <summary>Owned ones first, then those that could come home; the best first. Without any ship, the nearest goal leads.</summary>
    public void SortAllShips()
    {
        var best = AllShips.Exists(ship => ship.IsUnLock) ? -1 : 1;
        var order = AllShips.OrderBy(ship => !ship.IsUnLock).ThenBy(ship => !ship.CheckUnLockCondition())
            .ThenBy(ship => ship.Grade, Comparer<string>.Create((one, other) => best * string.CompareOrdinal(one, other)))
            .ThenByDescending(ship => ship.ShipLevel).ThenBy(ship => ship.ID).ToArray();
        AllShips.Clear();
        AllShips.AddRange(order);
    }
}
