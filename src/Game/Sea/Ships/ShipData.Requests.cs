/*
 * Sends the ship requests and writes the answers into the local ships, so that pages can redraw
 * from ShipData when the event named as done arrives. Listing, unlocking and activating share one
 * gate; stars, parts and skills have one each. What depends on the changed ships is brought up to
 * date in the same step, by Settle or by a narrower call.
 */
namespace Velmora.Game;

partial class ShipData
{
    /// <summary>
    /// Returned in place of the gate's result when a skill is at its top level and nothing is sent.
    /// </summary>
    const int noMoreLevels = 2;

    readonly Gate gate = new(opensOnLoss: true), level = new(opensOnLoss: true), part = new(opensOnLoss: true),
        skill = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    public void RequestShipList()
    {
        // Once the list is here the server is not asked again; the ships are sorted and the event
        // is reported as known.
        if (IsGetShipList)
        {
            SortAllShips();
            Gate.Known(EID_SHIP_LIST_INFO);
        }
        else gate.Send("get_ship_list", JsonValue.List(), Take, done: EID_SHIP_LIST_INFO);
    }

    /// <summary>Brings ships home, by their items.</summary>
    public int RequestShipUnlock(List<int> unlockShips) =>
        gate.Send<ShipsLaunched>("ship_unlock", JsonValue.ListOf(unlockShips.Select(id => (JsonValue)id)), reply =>
    {
        foreach (var ship in reply.Ships.Select(Ship).ToArray())
        {
            // The entry with the same item ID goes first, so the ship is not listed twice. Objects
            // held from before are stale afterwards and must be looked up again.
            AllShips.RemoveAll(known => known.ID == ship.ID);
            AllShips.Add(ship);
        }
        Intake.Apply(reply.Changes);
        Settle();
    }, done: EID_SHIP_GOT_SHIP);

    /// <summary>
    /// Sends the present star and the next one, but stores the count from the reply.
    /// </summary>
    public int RequestShipLevelUp(ShipItem ship) =>
        level.Send<ShipStar>("ship_levelup", [ship.ShipID, ship.ShipLevel, ship.ShipLevel + 1], reply =>
    {
        GetShipItemByShipID(reply.Ship)?.ShipLevel = reply.Stars;
        Intake.Apply(reply.Changes);
        Settle();
    }, done: EID_SHIP_LEVEL_UP);

    public int RequestShipActive(int shipID) => gate.Send("ship_activate", shipID, _ =>
    {
        // One pass marks the new ship and clears the one before; a ship that is not home stays
        // unmarked even if the number matches.
        foreach (var ship in AllShips) ship.IsAction = ship.IsUnLock && ship.ShipID == shipID;
        Settle();
    }, done: EID_SHIP_INFO_REFRESH);

    public int RequestShipPartLevelUp(int shipID, int flag, ShipPartItem shipPart) =>
        part.Send<ShipImproved>("ship_part_levelup",
            [shipID, flag, shipPart.ID, shipPart.ShipPartLevel, shipPart.ShipPartLevel + 1], reply =>
        {
            foreach (var news in reply.Parts)
                if (GetShipItemByShipID(shipID)?.FindShipPartByID(news.Part) is { } improved)
                    (improved.ShipPartLevel, improved.Quality) = (news.Level, news.Quality);
            Intake.Apply(reply.Changes);
            ChangeAllFellowAddAtt();
        }, done: EID_SHIP_PART_INFO);

    public int RequestShipSkillLevelUp(int shipID, ShipSkillData shipSkill) => shipSkill.Level >= ShipSkillData.MaxLevel ? noMoreLevels
        : skill.Send<ShipTrained>("ship_skill_levelup", [shipID, shipSkill.ID, shipSkill.Level + 1, 0], reply =>
        {
            if (GetShipItemByShipID(shipID) is { } ship)
            {
                // The whole list gives way to the one skill in the reply.
                ship.ShipSkillList = [new(reply.Skill, reply.Level)];
                ship.ConfigShip();
            }
            Intake.Apply(reply.Changes);
            // The trade bonuses are stored sums, so they would keep the old skill level until
            // summed again.
            SetTradeAttAdd();
        }, done: EID_SHIP_INFO_REFRESH);
}
