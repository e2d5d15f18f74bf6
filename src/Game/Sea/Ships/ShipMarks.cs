namespace Velmora.Game;

/// <summary>What could be done at the shipyard now.</summary>
static class ShipMarks
{
    static LocalPlayerInfoData Player => GameMgr.Player;
    static ShipData Ships => Player.Ship;

    static ShipItem? Sailed(int id) => Ships.GetShipItemByShipID(id) is { IsAction: true } ship ? ship : null;

    [Mark(ERD_SHIP_LEVEL_UP)]
    internal static bool Star(int id) => Sailed(id) is { ShipLevel: < ShipItem.MaxLevel, SoulMax: { } price }
        && Player.Inventory.GetItemQuantity(price.ID) >= price.Count;

    [Mark(ERD_SHIP_PART_STRENGTH)]
    internal static int Parts(int id) => Sailed(id) is { } ship ? ship.ShipParts.Count(
        part => part.ShipPartLevel < ship.PartLevelMax && part.mNeedRoleLevel <= Player.Level && part.ItemEnoughForLevelUp()) : 0;

    [Mark(ERD_SHIP_ITEM)]
    internal static int Ship(int id) => new[] { ERD_SHIP_LEVEL_UP, ERD_SHIP_PART_STRENGTH }.Count(mark => RedPointMgr.Lit(mark, id));

    /// <summary>By the item of a ship that is not home.</summary>
    [Mark(ERD_SHIP_UNLOCK)]
    internal static bool ComesHome(int item) => Ships.GetShipItemByItemID(item) is { IsUnLock: false } ship && ship.CheckUnLockCondition();

    [Mark(ERD_MAIN_CITY_BUILDING_SHIPYARD)]
    internal static int Yard() => !Player.FunctionOpen.CheckFunction(FunctionID.Ship) ? 0
        : Ships.AllShips.Count(
            ship => ship.IsUnLock ? RedPointMgr.Lit(ERD_SHIP_ITEM, ship.ShipID) : RedPointMgr.Lit(ERD_SHIP_UNLOCK, ship.ID));

    [Mark(ERD_SHIP_ADVENTURE_LOG)]
    internal static bool Log() => Ships.ShipTrade.ShowRedPointIndex > 0;
}
