using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The shipyard. Each ship is a <see cref="ShipRecord"/>; the first that comes home is sailed at once.
/// </summary>
static class Ships
{
    const int number = 0, item = 1, sailed = 3, level = 4, parts = 5, skills = 6;
    const int mostStars = 5, levelsForBetter = 5, mostSkill = 5;

    static JsonValue Owned(Session session) => session.Role["ships"][0];

    static JsonValue Find(Session session, int id) =>
        Owned(session).FirstOrDefault(ship => ship.Int(number) == id) ?? throw new Refusal(Refusal.NotThere);
    /// <summary>The one that is sailed, if there is one: [item, level].</summary>
    internal static (int Item, int Level)? Sailed(JsonValue role) =>
        role["ships"][0].FirstOrDefault(ship => ship.Int(sailed) != 0) is { } ship ? (ship.Int(item), ship.Int(level)) : null;
    /// <summary>The one with this number, if he still has it.</summary>
    internal static (int Item, int Level)? Of(JsonValue role, int id) =>
        role["ships"][0].FirstOrDefault(ship => ship.Int(number) == id) is { } ship ? (ship.Int(item), ship.Int(level)) : null;
    /// <summary>The items of all ships that the player owns.</summary>
    internal static int[] Items(Session session) => [.. Owned(session).Select(ship => ship.Int(item))];
    internal static IEnumerable<(int Number, int Item, int Stars, bool Sails)> Fleet(Session session) =>
        Owned(session).Select(ship => (ship.Int(number), ship.Int(item), ship.Int(level), ship.Int(sailed) != 0));

    /// <summary>What a ship takes on trade voyages, with the skills of all ships; null for one that isn't there.</summary>
    internal static int? Hold(Session session, int ship)
    {
        const int amount = 2;
        if (Owned(session).FirstOrDefault(owned => owned.Int(number) == ship) is not { } chosen) return null;
        var room = session.Tables.GetShipLevelupConsumptionTable(
            chosen.Int(item))?.data[chosen.Int(level)]?.AttrBaseCarryCapacity.ElementAtOrDefault(amount) ?? 0;
        return Skilled(session, TradeRules.Cargo, room);
    }

    /// <summary>A value of trade voyages with what the skills of all ships add to it.</summary>
    /// <param name="kind">Of skill, as in <see cref="TradeRules"/>.</param>
    internal static int Skilled(Session session, int kind, int value) => Skilled(session.Tables, session.Role, kind, value);
    internal static int Skilled(DataTableMgr tables, JsonValue role, int kind, int value)
    {
        const int amount = 2;
        var gifts = role["ships"][0].SelectMany(owned => owned[skills])
            .Select(skill => tables.GetShipSkillLevelupTable(skill.Int(0))?.data[skill.Int(1)]?.AttrAdd ?? [])
            .Where(gift => gift.Length > amount && gift[0] == kind).ToArray();
        var (flat, share) = (gifts.Where(gift => gift[1] == 0).Sum(gift => gift[amount]),
            gifts.Where(gift => gift[1] != 0).Sum(gift => gift[amount]));
        return TradeRules.Raised(value, flat, share);
    }

    internal static int Speed(Session session, int ship)
    {
        const int amount = 2, usual = 1;
        if (Owned(session).FirstOrDefault(owned => owned.Int(number) == ship) is not { } chosen) return usual;
        var stars = session.Tables.GetShipLevelupConsumptionTable(chosen.Int(item))?.data;
        return stars?[chosen.Int(level)]?.AttrBaseSpeed.ElementAtOrDefault(amount) ?? usual;
    }

    /// <summary>As others see it: [item, level, parts]; empty without one.</summary>
    internal static JsonValue Seen(JsonValue role) =>
        role["ships"][0].FirstOrDefault(ship => ship.Int(sailed) != 0) is { } ship
            ? JsonValue.List(ship[item].Copy(), ship[level].Copy(), ship[parts].Copy()) : JsonValue.List();

    /// <summary>
    /// What all ships are to the crew in a fight: [item of the one that is sailed, [[item, level, [[part, level] …]] …]]
    /// </summary>
    internal static JsonValue InFight(JsonValue role)
    {
        static JsonValue Part(JsonValue part) => JsonValue.List(part[0].Copy(), part[1][0].Copy());
        static JsonValue Ship(JsonValue ship) =>
            JsonValue.List(ship[item].Copy(), ship[level].Copy(), JsonValue.ListOf(ship[parts].Select(Part)));
        return JsonValue.List(Sailed(role)?.Item ?? 0, JsonValue.ListOf(role["ships"][0].Select(Ship)));
    }

    /// <summary>[[owned …], [item of one that could come home …]]</summary>
    internal static JsonValue All(Session session)
    {
        var owned = Items(session);
        // The ship of strangers belongs to nobody.
        return [Owned(session).Copy(), JsonValue.ListOf(session.Tables.Rows<ShipTable>()
            .Where(row => row.ShipParts.Length > 0 && !owned.Contains(row.id)).Select(row => (JsonValue)row.id))];
    }

    [Method("get_ship_list")]
    internal static JsonValue List(Session session, JsonValue _) => [0, All(session)];

    [Method("ship_unlock", "number…", Function = FunctionID.Ship)]
    internal static JsonValue Launch(Session session, JsonValue args)
    {
        var (ships, owned, launched) = (Owned(session), session.Belongings, new List<ShipRecord>());
        foreach (var id in args.Select(one => one.Int()))
        {
            if (session.Tables.GetShipTable(id) is not { ShipParts.Length: > 0 } row) throw new Refusal(Refusal.NotThere);
            if (Items(session).Contains(id) || !row.UnlockRequirements.All(wish => Conditions.Met(session, wish)))
                throw new Refusal(Refusal.NotNow);
            owned.Pay(row.UnlockRequiredItems);
            launched.Add(Add(ships, row));
        }
        return [0, new ShipsLaunched { Ships = [.. launched], Changes = owned.Records }];
    }

    static ShipRecord Add(JsonValue ships, ShipTable row)
    {
        var ship = new ShipRecord
        {
            Number = ships.Count + 1, Item = row.id, Name = row.InitialName ?? "", Sails = ships.Count == 0, Stars = 1,
            Parts = [.. row.ShipParts.Where(part => part != 0).Select(part => new ShipPartRecord { Part = part, Level = 1 })],
            Skills = [new() { Skill = row.ShipSkillFirst, Level = 1 }],
        };
        ships.Add(ship);
        return ship;
    }

    /// <summary>A grown captain has fetched every ship that he may have, but for the last one.</summary>
    [Grows]
    internal static void Grow(Session session, int captain)
    {
        const int opens = 17;
        if (captain < opens) return;
        var ships = session.Tables.Rows<ShipTable>()
            .Where(row => row.ShipParts.Length > 0 && row.UnlockRequirements.All(wish => Conditions.Met(session, wish))).ToArray();
        foreach (var row in ships.SkipLast(1)) if (!Items(session).Contains(row.id)) Add(Owned(session), row);
    }

    [Method("ship_activate", "ship", Function = FunctionID.Ship)]
    internal static JsonValue Sail(Session session, JsonValue args)
    {
        var chosen = Find(session, args.Int(0));
        foreach (var ship in Owned(session)) ship[sailed] = ship == chosen ? 1 : 0;
        return 0;
    }

    [Method("ship_levelup", "ship _ number", Function = FunctionID.Ship)]
    internal static JsonValue Star(Session session, JsonValue args)
    {
        var (ship, owned) = (Find(session, args.Int(0)), session.Belongings);
        var next = ship.Int(level) + 1;
        // A request that was sent twice asks for a star that is there already.
        if (args.Int(2) != next || next > mostStars
            || session.Tables.GetShipLevelupConsumptionTable(ship.Int(item))?.data[next] is not { } row) return Refusal.NotNow;
        owned.Pay(row.Cost);
        ship[level] = next;
        // One that is out with freight brings home as much as her captain reads from now on.
        if (FreightSea.Find(session, session.Player) is { } freighter && freighter.Int("ship") == ship.Int(item)) freighter["star"] = next;
        return [0, new ShipStar { Ship = ship.Int(number), Stars = next, Changes = owned.Records }];
    }

    [Method("ship_part_levelup", "ship _ number _ number", Function = FunctionID.Ship)]
    internal static JsonValue Improve(Session session, JsonValue args)
    {
        var (ship, owned) = (Find(session, args.Int(0)), session.Belongings);
        var part = ship[parts].FirstOrDefault(part => part.Int(0) == args.Int(2)) ?? throw new Refusal(Refusal.NotThere);
        var next = part[1].Int(0) + 1;
        var most = session.Tables.GetShipLevelupConsumptionTable(ship.Int(item))?.data[ship.Int(level)]?.ShipPartLevelMax ?? 0;
        if (args.Int(4) != next || session.Tables.GetShipPartLevelupTable(part.Int(0))?.data[next] is not { } row
            || session.Record.Int("level") < row.NeedRoleLevel) return Refusal.NotNow;
        if (next > most) return needsStar;
        owned.Pay(row.ExtensionCost.Length > 0 ? row.ExtensionCost : row.Cost);
        part[1] = JsonValue.List(next, 1 + next / levelsForBetter);
        return [0, new ShipImproved
        {
            Parts = [new ShipPartNews { Part = part.Int(0), Level = part[1].Int(0), Quality = part[1].Int(1) }], Changes = owned.Records,
        }];
    }
    const int needsStar = 130;

    [Method("ship_skill_levelup", "ship number number", Function = FunctionID.Ship)]
    internal static JsonValue Train(Session session, JsonValue args)
    {
        var (ship, owned) = (Find(session, args.Int(0)), session.Belongings);
        var skill = ship[skills].FirstOrDefault(skill => skill.Int(0) == args.Int(1)) ?? throw new Refusal(Refusal.NotThere);
        var next = skill.Int(1) + 1;
        if (args.Int(2) != next || next > mostSkill || session.Tables.GetShipSkillLevelupTable(skill.Int(0))?.data[next] is not { } row
            || ship.Int(level) < row.ShipLevelNeed) return Refusal.NotNow;
        owned.Pay(row.Cost);
        skill[1] = next;
        return [0, new ShipTrained { Ship = ship.Int(number), Skill = skill.Int(0), Level = next, Changes = owned.Records }];
    }
}
