using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Ebb Street. Every captain has shelves of his own.</summary>
static class Shops
{
    // Supplies are counted by the item and not by the purchase.
    const int byItem = ShopRules.Supplies, laidOut = 8, perShop = 1000;
    const int free = 0, item = 1, money = 2;
    // Kept of a good: [row, bought, price in per cent].
    const int row = 0, bought = 1, discount = 2;

    /// <summary>{ "goods": [[row, bought, discount] …], "used": refreshes of today by kind, "day", "next": when new goods come }</summary>
    static JsonValue Shelf(Session session, int type)
    {
        if (session.Tables.GetShopTable(type) is null) throw new Refusal(Refusal.NotThere);
        if (!session.Role.Has("shops")) session.Role["shops"] = JsonValue.Map();
        var shops = session.Role["shops"];
        if (!shops.Has($"{type}")) shops[$"{type}"] = new() { ["next"] = 0, ["day"] = 0 };
        var shelf = shops[$"{type}"];
        if (shelf.Int("day") != ServerTime.Today)
            (shelf["day"], shelf["used"], shelf["next"]) =
                (ServerTime.Today, JsonValue.List(0, 0, 0), Math.Min(shelf.Long("next"), Next(session, type)));
        return shelf;
    }

    static long Next(Session session, int type) => ServerTime.At(
        ShopRules.NewGoods(session.Tables.GetShopTable(type)!.RefreshTime, ServerTime.Date) ?? DateTime.MaxValue.AddYears(-1));

    static void LayOut(Session session, int type, JsonValue shelf)
    {
        var all = session.Tables.Rows<ShopItemTable>().Where(good => good.id / perShop == type).Select(good => good.id).ToArray();
        var shown = ShopRules.SellsAll(type) ? all : [.. all.OrderBy(_ => Luck.Dice.Next()).Take(laidOut).Order()];
        static int Price() => Luck.Dice.Next(6) switch { 0 => 80, 1 => 90, _ => ShopRules.FullPrice };
        shelf["goods"] = JsonValue.ListOf(shown.Select(id => JsonValue.List(id, 0, Price())));
        shelf["next"] = Next(session, type);
    }

    [Method("get_shop_status", "number")]
    internal static JsonValue Status(Session session, JsonValue args)
    {
        var type = args.Int(0);
        var shelf = Shelf(session, type);
        // Only whoever looks gets new goods: nobody buys what he has not seen.
        if (shelf.Long("next") <= ServerTime.Now) LayOut(session, type, shelf);
        var used = shelf["used"];
        return [0, new ShopStatus
        {
            PaidRefreshes = used.Int(money), ItemRefreshes = used.Int(item), FreeRefreshes = used.Int(free), Now = ServerTime.Now,
            Goods = [.. shelf["goods"].Select(good => new ShopGood
            {
                Good = good.Int(row), Bought = good.Int(bought), Price = good.Int(discount),
            })],
        }];
    }

    [Method("refresh_shop_goods", "number number", Function = FunctionID.Shop)]
    internal static JsonValue Refresh(Session session, JsonValue args)
    {
        var (type, kind, owned) = (args.Int(0), args.Int(1), session.Belongings);
        if (kind > money) return Refusal.NotThere;
        var (shelf, tables) = (Shelf(session, type), session.Tables);
        var used = shelf["used"].Int(kind);
        if (kind == free) { if (used >= tables.GetShopTable(type)!.FreeRefreshNum) return Refusal.NotNow; }
        else
        {
            if (shelf["used"].Sum(count => count.Int()) >= ShopRules.Refreshes(type, session.Patron)) return Refusal.NotNow;
            if (tables.GetShopRefreshTable(type)?.data.Values.ToArray() is not { Length: > 0 } steps) return Refusal.NotNow;
            var step = steps[Math.Min(used, steps.Length - 1)];
            owned.Pay((kind == item ? step.FirstRefreshCost : step.SecondRefreshCost).Take(1));
        }
        shelf["used"][kind] = used + 1;
        LayOut(session, type, shelf);
        return [0, new ShopRefreshed
        {
            Used = used + 1, Changes = owned.Records,
            Goods = [.. shelf["goods"].Select(good => new ShopNewGood
            {
                Good = good.Int(row), Bought = good.Int(bought), Price = good.Int(discount),
            })],
        }];
    }

    [Method("buy_shop_goods", "number number count?", Function = FunctionID.Shop)]
    internal static JsonValue Buy(Session session, JsonValue args)
    {
        var (type, place, number) = (args.Int(0), args.Int(1), args.Int(2));
        var goods = Shelf(session, type)["goods"];
        if (goods.Count <= place
            || session.Tables.GetShopItemTable(goods[place].Int(row)) is not { } offer) return Refusal.NotThere;
        if (type == ShopRules.Charts && !Islands.Sells(session, offer.ItemID)) return Refusal.NotNow;
        var (good, several) = (goods[place], ShopRules.SellsAll(type));
        var times = type == byItem ? number / offer.ItemNum : several ? number : 1;
        if (several ? good.Int(bought) + (long)number > offer.BuyItemMaxNum : good.Int(bought) > 0) return Refusal.NotNow;
        if (type == byItem && number % offer.ItemNum != 0) return Refusal.NotNow;

        MayBuy(session, type, good.Int(row));
        var (purse, bag) = (session.Belongings, session.Belongings);
        purse.Pay(ShopRules.Price(offer.Cost, offer.ItemNum, good.Int(discount)), times);
        good[bought] = good.Int(bought) + number;
        bag.Give(offer.ItemType, offer.ItemID, (long)offer.ItemNum * times);
        Tasks.Did(session, TaskIDs.TASK_SHOP_TIMES, times: times);
        return [0, new ProtoBuyShopGoods { items = bag.Records, moneyItems = purse.Records }];
    }

    /// <summary>The guild's door sells to its own people, and some things only when it has come far enough.</summary>
    static void MayBuy(Session session, int shop, int good)
    {
        const int notYet = 264;
        if (shop is not (ShopRules.BackDoor or ShopRules.Honour or ShopRules.War)) return;
        var (guild, needs) = (session.Guild, session.Tables.GetAllianceShopItemConditionTable(good));
        if (needs is not null && (guild.LevelOf(Guild.Shop) < needs.ShopBuildLevel || guild.Kept.Int("fame") < needs.AchievementLevel))
            throw new Refusal(notYet);
    }

    /// <summary>What is sold singly has a number below those of the shops.</summary>
    [Method("buy_special_item", "number count")]
    internal static JsonValue BuySingle(Session session, JsonValue args)
    {
        var (id, count, owned) = (args.Int(0), args.Int(1), session.Belongings);
        if (id >= perShop || session.Tables.GetShopItemTable(id) is not { Cost: [var cost, ..] } offer)
            return Refusal.NotThere;
        owned.Pay(cost.Type, cost.ID, (long)cost.Count * count);
        owned.Give(offer.ItemType, offer.ItemID, (long)offer.ItemNum * count);
        Tasks.Did(session, TaskIDs.TASK_SHOP_TIMES, times: count);
        return [0, new ShopSold
        {
            Item = owned.Total(offer.ItemType, offer.ItemID),
            Money = cost.ID, Left = owned.Count(cost.Type, cost.ID),
        }];
    }
}
