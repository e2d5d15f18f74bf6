using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

partial class Session
{
    /// <summary>What the captain's patron level allows.</summary>
    internal RoleVipLevelTable? Patron => Tables.GetRoleVipLevelTable(Record.Int("vip_level"));
}

/// <summary>Patron levels: who keeps the Wick lit, and the chest that each level opens.</summary>
static class Patrons
{
    /// <summary>The level follows from what has been paid. It never falls.</summary>
    internal static void Rise(Session session)
    {
        var record = session.Record;
        var paid = record.Int("total_pay", 0) + record.Int("extra_vip_exp", 0);
        var level = session.Tables.Rows<RoleVipLevelTable>().Where(row => row.Credits <= paid).Select(row => row.id)
            .DefaultIfEmpty().Max();
        if (level > record.Int("vip_level")) record["vip_level"] = level;
    }

    /// <summary>What a captain of that level has paid for it by now.</summary>
    internal static void Grow(Session session, int level)
    {
        var (record, row) = (session.Record, session.Tables.GetRoleVipLevelTable(level));
        record["total_pay"] = Math.Max(record.Int("total_pay", 0), row?.Credits ?? 0);
        Rise(session);
    }

    /// <summary>The chest of a level, by its number alone; at half its price, once.</summary>
    [Method("buy_vip_package", "number")]
    internal static JsonValue Buy(Session session, JsonValue args)
    {
        var (id, record, tables) = (args.Int(0), session.Record, session.Tables);
        if (tables.Rows<RoleVipLevelTable>().FirstOrDefault(row => row.ChestID == id) is not { } level
            || tables.GetVipChargeTable(id) is not { } offer) return Refusal.NotThere;
        if (record.Int("vip_level") < level.id || record["package_list"].Holds(id)) return Refusal.NotNow;
        record["package_list"].Add(id);
        session.Belongings.Pay(Money.Glints, offer.ReducedPrice);
        var owned = session.Belongings;
        owned.GiveContents(id);
        return [0, new GoodsBought { Changes = owned.Records, Glints = owned.Count(Money.Glints) }];
    }
}
