using Velmora.Engine;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>The bag.</summary>
static class Items
{
    const int stamina = (int)EItemType.STAMINA_ITEM, energy = (int)EItemType.ENEGY_ITEM, portrait = (int)EItemType.PORTRAIT_ITEM,
        levelBox = (int)EItemType.LEVEL_BOX;

    [Method("item_list")]
    internal static JsonValue List(Session session, JsonValue _) => [0, session.Role["items"]];

    [Method("item_use", "number number count hero?")]
    internal static JsonValue Use(Session session, JsonValue args)
    {
        var (type, id, count, hero, owned) = (args.Int(0), args.Int(1), args.Int(2), args.Int(3), session.Belongings);
        if (session.Tables.GetItemTable(id) is not { IsUsed: true } row || row.ItemType != type
            || session.Record.Int("level") < row.UseLevel) return Refusal.NotNow;
        owned.Pay(type, id, count);
        var (used, news) = (owned.Total(type, id), JsonValue.List());
        if (hero != 0) news = session.Crew.Learn(hero, (long)row.Value * count);
        else if (type == portrait) session.Role["portraits"].Add(row.Value);
        else if (type is stamina or energy)
        {
            var refilled = type == stamina ? wind : oil;
            owned.Give(currency, refilled, (long)row.Value * count);
            news = JsonValue.List(0, owned.Count(currency, refilled));
        }
        return [0, new ItemUsed { Item = used, News = news }];
    }

    /// <summary>At the prices of the table. What is counted by the piece is named by its number.</summary>
    [Method("sell", "[[number number count]…]")]
    internal static JsonValue Sell(Session session, JsonValue args)
    {
        var (owned, price) = (session.Belongings, 0L);
        foreach (var item in args.Elements(0))
        {
            var (type, id, count) = (item.Int(0), item.Int(1), item.Int(2));
            if (IsPiece(type)) (id, count) = (owned.PayPiece(type, id), 1);
            else owned.Pay(type, id, count);
            if (session.Tables.GetItemTable(id) is not { Price: > 0 } row) return Refused();
            price += (long)row.Price * count;
        }
        var sold = owned.Records;
        owned.Give(Money.Gulls, price);
        return [0, new ProtoSellItem { items = sold, gold = owned.Count(Money.Gulls) }];

        static JsonValue Refused() => throw new Refusal(Refusal.NotNow);
    }

    [Method("use_chest_item", "number number count")]
    internal static JsonValue Open(Session session, JsonValue args)
    {
        var boxes = args.Int(2);
        return Open(session, args.Int(0), args.Int(1), boxes,
            contents => contents.Select(entry => (entry[0], entry[1], (long)entry[2] * boxes)));
    }

    [Method("use_level_box", "number")]
    internal static JsonValue OpenLevelBox(Session session, JsonValue args) =>
        Open(session, levelBox, args.Int(0), 1,
            contents => contents.Select(entry => (entry[0], entry[1], (long)entry[2]))) is { Kind: JsonKind.List } opened
            ? [0, new LevelBoxOpened
            {
                Box = ProtoItemInfo.CreateFromJson(opened[1][1][0]), Contents = ProtoItemInfo.ParseArray(opened[1][0]),
            }] : Refusal.NotNow;

    /// <summary>For each box the player takes one of the things that it holds.</summary>
    [Method("choose_chest_item", "number number [[number number count]…]")]
    internal static JsonValue Choose(Session session, JsonValue args)
    {
        var wishes = args.Elements(2).Select(wish => (Type: wish.Int(0), Id: wish.Int(1), Count: wish.Int(2))).ToArray();
        var (type, id) = (args.Int(0), args.Int(1));
        var contents = session.Tables.GetItemTable(id)?.ChangeList ?? [];
        return Open(session, type, id, wishes.Sum(wish => BoxesFor(wish, contents)),
            _ => wishes.Select(wish => (wish.Type, wish.Id, (long)wish.Count)));
    }

    /// <summary>How many boxes it takes, each of which holds so many of the thing; what they don't hold can't be had.</summary>
    static int BoxesFor((int Type, int Id, int Count) wish, int[][] contents)
    {
        var held = contents.FirstOrDefault(entry => entry[0] == wish.Type && entry[1] == wish.Id);
        if (held is not [_, _, > 0 and var each, ..] || wish.Count % each != 0) throw new Refusal(Refusal.NotThere);
        return wish.Count / each;
    }

    static JsonValue Open(Session session, int type, int id, int boxes, Func<int[][], IEnumerable<(int Type, int Id, long Count)>> won)
    {
        if (session.Tables.GetItemTable(id) is not { ChangeList.Length: > 0 } row || row.ItemType != type
            || session.Record.Int("level") < row.UseLevel) return Refusal.NotNow;
        var (box, contents) = (session.Belongings, session.Belongings);
        box.Pay(type, id, boxes);
        foreach (var thing in won(row.ChangeList)) contents.Give(thing.Type, thing.Id, thing.Count);
        Tasks.Did(session, TaskIDs.TYPE_DAILY_QUEST_50, times: boxes);
        return [0, new ProtoUseChestItem { items = contents.Records, chestItem = [new(id, type, box.Count(type, id))] }];
    }
}
