using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// Badges are sewn together, strengthened, enchanted and taken apart. A badge is [28, item, 1, number, wearer, star, level, enchantment],
/// which is also how the players get it.
/// </summary>
static class Badges
{
    const int item = 1, number = 3, wearer = 4, star = 5, level = 6, enchant = 7;

    static JsonValue All(Session session)
    {
        if (!session.Role.Has("badges")) session.Role["badges"] = JsonValue.List();
        return session.Role["badges"];
    }
    static JsonValue Find(Session session, JsonValue id) =>
        All(session).FirstOrDefault(one => one.Int(number) == id.Int()) ?? throw new Refusal(Refusal.NotThere);
    static ProtoItemInfo Told(JsonValue one) => ProtoItemInfo.CreateFromJson(one);
    static BadgeTableItem Row(Session session, JsonValue one) => session.Tables.GetBadgeTableItem(one.Int(item), one.Int(level));

    /// <summary>No answer has room for more than these. The simplest of thousands wait until he has sewn some of them together.</summary>
    [Method("badge_list")]
    internal static JsonValue List(Session session, JsonValue _)
    {
        const int most = 6500;
        static bool IsPlain(JsonValue one) => one.Int(wearer) == 0 && one.Int(level) == 0 && one.Int(enchant) == 0;
        var all = All(session);
        return [0, all.Count <= most ? all : JsonValue.ListOf(all.OrderBy(IsPlain).ThenByDescending(one => one.Int(star)).Take(most))];
    }

    /// <summary>Four of one star become one of the next. It is of the kind of one of them.</summary>
    [Method("badge_merge_star", "badge…", Function = FunctionID.BadgeSystem)]
    internal static JsonValue Merge(Session session, JsonValue args)
    {
        var (given, paid, made) = (args.Select(id => Find(session, id)).ToArray(), session.Belongings, session.Belongings);
        if (session.Tables.Rows<BadgeMergeTable>().FirstOrDefault(row => row.ID == Row(session, given[0]).Star) is not { } rule)
            return Refusal.NotNow;
        if (given.Length != rule.ConsumeSelfNum || given.Any(one => Row(session, one).Star != rule.ID))
            return Refusal.NotNow;
        foreach (var cost in rule.ConsumeItem) paid.Pay(cost[0], cost[1], cost[2]);
        foreach (var one in given) paid.PayPiece(badge, one.Int(number));
        var kind = Luck.Dice.Pick(given).Int(item);
        made.Give(badge, kind + rule.TargetStar - rule.ID, 1);
        return [0, new ProtoBadgeChange { target_badge = made.Records[0], modify_items = paid.Records }];
    }

    /// <summary>One more of the same kind is sewn on.</summary>
    [Method("badge_level_up", "badge badge", Function = FunctionID.BadgeSystem)]
    internal static JsonValue Strengthen(Session session, JsonValue args)
    {
        var (one, given, owned) = (Find(session, args[0]), Find(session, args[1]), session.Belongings);
        if (one == given || one.Int(item) != given.Int(item) || one.Int(level) >= BagRules.HighestBadge) return Refusal.NotNow;
        owned.PayPiece(badge, given.Int(number));
        one[level] = one.Int(level) + 1;
        return [0, new ProtoBadgeChange { target_badge = Told(one), modify_items = owned.Records }];
    }

    [Method("badge_add_enchants", "badge number", Function = FunctionID.BadgeSystem)]
    internal static JsonValue Enchant(Session session, JsonValue args)
    {
        var (one, id, owned) = (Find(session, args[0]), args.Int(1), session.Belongings);
        if (session.Tables.GetEnchantTable(id) is not { } row) return Refusal.NotThere;
        if (Row(session, one).Star < row.NeedBadgeStar || one.Int(enchant) == id) return Refusal.NotNow;
        owned.Pay(enchantment, id, 1);
        foreach (var cost in row.ConsumeItem) owned.Pay(cost[0], cost[1], cost[2]);
        one[enchant] = id;
        return [0, new ProtoBadgeChange { target_badge = Told(one), modify_items = owned.Records }];
    }

    /// <summary>It comes apart into all of which it was sewn. What it was enchanted with stays on it.</summary>
    [Method("badge_reborn", "badge", Function = FunctionID.BadgeSystem)]
    internal static JsonValue Reborn(Session session, JsonValue args)
    {
        var (one, paid, back) = (Find(session, args[0]), session.Belongings, session.Belongings);
        if (one.Int(level) == 0) return Refusal.NotNow;
        // Written as currency, type, count.
        foreach (var cost in Row(session, one).RebornConsumeItem) paid.Pay(currency, cost[0], cost[2]);
        back.Give(badge, one.Int(item), one.Int(level));
        one[level] = 0;
        return [0, new ProtoBadgeReborn { items = [Told(one), .. back.Records], consume_items = paid.Records }];
    }

    /// <summary>A hero puts one on, takes one off, or both. Whoever wore it before goes without.</summary>
    [Method("fellow_badge_change", "hero badge? badge?", Function = FunctionID.BadgeSystem)]
    internal static JsonValue Wear(Session session, JsonValue args)
    {
        var (hero, old, next) = (args.Int(0), args.Int(1), args.Int(2));
        if (!session.Crew.Has(hero)) return Refusal.NotThere;
        var wanted = next == 0 ? null : Find(session, args[2]);
        if (old != 0 && Find(session, args[1]).Int(wearer) != hero) return Refusal.NotNow;
        foreach (var worn in All(session)) if (worn.Int(wearer) == hero) worn[wearer] = 0;
        if (wanted is null) return [0, new BadgeWorn()];
        wanted[wearer] = hero;
        return [0, new BadgeWorn
        {
            Badge = wanted.Int(number), Hero = hero, Star = wanted.Int(star), Level = wanted.Int(level), Enchantment = wanted.Int(enchant),
        }];
    }

    /// <summary>Two of each simple kind, some great ones, the best of them worn, and a few enchantments.</summary>
    [Grows(30)]
    internal static void Collect(Session session, int captain)
    {
        const int from = 25, kinds = 8, first = 31000, words = 32000;
        if (captain < from) return;
        var owned = session.Belongings;
        for (var kind = 1; kind <= kinds; kind++)
        {
            owned.Give(badge, first + kind * 100 + 1, 2);
            owned.Give(badge, first + kind * 100 + Math.Clamp(captain / 15, 1, 5), 1);
        }
        for (var place = 1; place <= 12; place += 2) owned.Give(enchantment, words + place, 1);
        var best = All(session).OrderByDescending(one => one.Int(star)).ToArray();
        foreach (var (place, spot) in Teams.All(session)[0][3].Where(spot => spot.Int(0) != 0).Take(3).Index())
            best[place][wearer] = spot.Int(0);
    }
}
