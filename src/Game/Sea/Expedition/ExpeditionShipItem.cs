namespace Velmora.Game;

/// <summary>A ship of the player on the expedition.</summary>
public sealed class ExpeditionShipItem(ShipItem ship)
{
    const int notOwned = 2;

    readonly Gate gate = new(opensOnLoss: true);
    readonly FromTables<Keyed<YuanZhengShipInfoTable.stYuanZhengShipInfoParam>?> levels =
        new(tables => tables.GetYuanZhengShipInfoTable(ship.ID)?.data);
    static ExpeditionData Expedition => GameMgr.Player.ExpeditionMgr;

    public int ID { get; } = ship.ID;
    public string Name { get; } = ship.Name;
    public string Grade { get; } = ship.Grade;
    public int Star { get; set; } = ship.ShipLevel;
    public string ImgName { get; } = ship.IconName;
    /// <summary>Whose waters are her home: 1 Selvane, 2 navy, 3 Humfolk, 4 Strays.</summary>
    public int Camp => levels.Value?.Values.LastOrDefault()?.SceneType ?? 0;
    /// <summary>In millionths.</summary>
    public int Endurance { get; set => field = Math.Max(value, 0); } = ExpeditionData.Whole;
    public bool IsDead => Endurance < 1;
    /// <summary>{ hero: life } of those who have been hurt aboard.</summary>
    internal JsonValue Crew { private get; set; } = JsonValue.Map();
    internal int Life(int hero) => Crew.Int($"{hero}", ExpeditionData.Whole);
    public bool IsActive { get; set; }
    /// <summary>What she does with so many stars.</summary>
    public string GetShipStarAddDes(int star) => levels.Value?[star]?.BuffDescription ?? "";

    /// <summary>By the server's number of her.</summary>
    int Ask(string method, Action done) => GameMgr.Player.Ship.GetShipItemByItemID(ID) is { IsUnLock: true } owned
        ? gate.Send(method, [owned.ShipID], _ => done(), done: EID_EXPEDITION_SHIP_INFO_REFRESH) : notOwned;

    public int RequestActivateShip() => Ask("get_yuanzheng_ship_activate", () =>
    {
        foreach (var other in Expedition.ShipList) other.IsActive = other == this;
        Expedition.CurrentShip = this;
    });
    public int RequestRepairShip() => Ask("get_yuanzheng_ship_relive", () =>
    {
        (Endurance, Crew) = (ExpeditionData.Whole, JsonValue.Map());
        Expedition.RepairNumber++;
    });
}
