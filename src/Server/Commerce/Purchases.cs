using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Wind, lamp oil and gulls for glints: so many times a day, and dearer each time.</summary>
static class Purchases
{
    const int luck = 10;

    /// <summary>A <see cref="PurchasesToday"/>.</summary>
    internal static JsonValue Today(Session session)
    {
        var role = session.Role;
        if (role.Int("bought on", 0) != ServerTime.Today)
            (role["bought on"], role["bought"]) = (ServerTime.Today, JsonValue.List(JsonValue.List(0, 0, 0), 0, 0));
        return role["bought"];
    }

    /// <summary>Takes the glints for so many more of these, each at its own price.</summary>
    internal static Belongings Pay(Session session, JsonValue counts, int place, Func<RoleVipLevelTable, int> most,
        Func<ConsumeVipTable, int> price, int count = 1)
    {
        var (used, owned) = (counts.Int(place), session.Belongings);
        if (count < 1 || session.Patron is not { } allowed || count > most(allowed) - used) throw new Refusal(Refusal.NotNow);
        var steps = session.Tables.Rows<ConsumeVipTable>().Select(price).ToArray();
        owned.Pay(Money.Glints, Enumerable.Range(used, count).Sum(bought => (long)steps[Math.Min(bought, steps.Length - 1)]));
        counts[place] = used + count;
        return owned;
    }

    [Method("buy_stamina")]
    internal static JsonValue Wind(Session session, JsonValue _)
    {
        session.Blow();
        var counts = Today(session)[0];
        var owned = Pay(session, counts, 1, row => row.BuyStaminaCnt, row => row.BuyStamina);
        owned.Give(Money.Wind, PurchaseRules.Wind);
        return [0, new WindBought { Wind = owned.Count(Money.Wind), Purchases = counts.Int(1), Glints = owned.Count(Money.Glints) }];
    }

    [Method("buy_energy")]
    internal static JsonValue Oil(Session session, JsonValue _)
    {
        var counts = Today(session);
        var owned = Pay(session, counts, 2, row => row.BuyEnergyCnt, row => row.BuyEnergy);
        owned.Give(Money.Oil, PurchaseRules.Oil);
        return [0, new MoneyBought
        {
            Purchases = counts.Int(2), Total = owned.Count(Money.Oil), Glints = owned.Count(Money.Glints), Times = 1,
        }];
    }

    [Method("buy_golds")]
    internal static JsonValue Gulls(Session session, JsonValue _)
    {
        var counts = Today(session);
        var gain = PurchaseRules.Gulls(session.Record.Int("level"), counts.Int(1));
        var owned = Pay(session, counts, 1, row => row.BuyGoldCnt, row => row.BuyGolds);
        var times = Luck.Dice.Next(luck) == 0 ? 2 : 1;
        owned.Give(Money.Gulls, (long)gain * times);
        return [0, new MoneyBought
        {
            Purchases = counts.Int(1), Total = owned.Count(Money.Gulls), Glints = owned.Count(Money.Glints), Times = times,
        }];
    }
}
