using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>The Dry Anchor: free rounds, chances and promises, and what favour is good for.</summary>
static class Tavern
{
    const int ten = 10, rare = 5, shortTale = 200;

    // Kept of a box: [draws made, free ones left, since when the next one ripens, two unused, favour].
    const int made = 0, free = 1, since = 2, favour = 5;
    const int bottles = 1;
    static readonly int[] freeOnes = [PurchaseRules.FreeAle, PurchaseRules.FreeBottles, 0];

    static JsonValue Kept(Session session)
    {
        var role = session.Role;
        if (!role.Has("tavern")) role["tavern"] = new()
        {
            ["day"] = 0, ["favour"] = 0, ["boxes"] = JsonValue.ListOf(freeOnes.Select(_ => JsonValue.List(0, 0, 0, 0, 0, 0))),
        };
        var kept = role["tavern"];
        if (kept.Int("day") == ServerTime.Today) return kept;
        kept["day"] = ServerTime.Today;
        foreach (var (place, count) in freeOnes.Index())
            (kept["boxes"][place][free], kept["boxes"][place][since]) = (count, Math.Min(kept["boxes"][place].Long(since), ServerTime.Now));
        return kept;
    }

    /// <summary>He has stood a round before.</summary>
    [Grows] internal static void Grow(Session session, int level) => Kept(session)["favour"] = Math.Min(level, 42);

    [Method("get_lottery_status")]
    internal static JsonValue Status(Session session, JsonValue _)
    {
        var kept = Kept(session);
        var boxes = kept["boxes"];
        return [0, new TavernState
        {
            Mugs = Told(boxes[0]), Bottles = Told(boxes[bottles]), Pictures = Told(boxes[2]), Favour = kept.Int("favour"),
        }];
    }

    static TavernBox Told(JsonValue box) =>
        new() { Made = box.Int(made), Free = box.Int(free), Since = box.Long(since), Favour = box.Int(favour) };

    [Method("get_lottery_info", "number count", Function = FunctionID.Tavern)]
    internal static JsonValue Draw(Session session, JsonValue args)
    {
        var (type, count, record) = (args.Int(0), args.Int(1), session.Record);
        if (count != (type % 2 == 0 ? ten : 1)
            || session.Tables.GetLotteryGroupTable(type)?.For(record.Int("level"), record.Int("vip_level")) is not { } offer)
            return Refusal.NotThere;
        var (kept, paid, place) = (Kept(session), session.Belongings, (type - 1) / 2);
        var box = kept["boxes"][place];
        if (count == 1 && box.Int(free) > 0 && (box.Int(free) == freeOnes[place] || ServerTime.Now - box.Long(since) >= offer.FreeTime))
            (box[free], box[since]) = (box.Int(free) - 1, ServerTime.Now);
        else paid.Pay(offer.ConsumeItemList[0].Type, offer.ConsumeItemList[0].ID, offer.Price);

        var (items, gains, gift) = (new List<ProtoItemInfo>(), new List<int>(), session.Belongings);
        for (var i = 0; i < count; i++)
        {
            var number = box.Int(made) + 1;
            box[made] = number;
            // The first good bottle always finds a friend: it keeps the promise of a later one.
            var thing = place == bottles && number == 1 ? Stranger(session, offer.Pool(0))
                : Any(session.Tables, offer.Pool(number));
            items.Add(Hand(session, thing));
            if (thing.Type == hero && session.Tables.GetItemTable(thing.ID)?.Quality >= rare)
                News.Tell(session, News.Guest, thing.ID, rare);
            gains.Add(offer.Favourable.Length == 0 ? 0 : Luck.Dice.Pick(offer.Favourable)[0]);
        }
        var earned = gains.Sum();
        (box[favour], kept["favour"]) = (box.Int(favour) + earned, kept.Int("favour") + earned);
        gift.Give(consumable, shortTale, count);
        return [0, new TavernDrawn
        {
            Items = [.. items], More = gift.Records[0], Paid = paid.Records, Favour = [.. gains],
            TotalFavour = kept.Int("favour"), Box = Told(box),
        }];
    }

    /// <summary>
    /// Somebody who isn't aboard and doesn't come by himself: the story would introduce a hero who has long been there, and a week of
    /// gifts end with nothing new.
    /// </summary>
    static ItemData Stranger(Session session, int pool)
    {
        var tables = session.Tables;
        var expected = tables.Rows<FirstDropTable>().SelectMany(row => row.FirstDrop)
            .Concat(tables.Rows<QuestSevenDaysTable>().SelectMany(week => week.sevenDaysInfo.Values).SelectMany(day => day.DialyRewards))
            .Where(gift => gift.Type == hero).Select(gift => gift.ID).ToHashSet();
        var strangers = tables.GetLotteryItemGroupTable(pool)!.SubGroupIdList
            .Select(group => tables.GetLotteryItemTable(group)!.data
                .Where(one => !expected.Contains(one.ItemID) && !session.Crew.Has(one.ItemID)).ToArray())
            .Where(group => group.Length > 0).ToArray();
        if (strangers.Length == 0) return Any(tables, pool);
        var found = Luck.Dice.Pick(Luck.Dice.Pick(strangers));
        return new(found.ItemID, found.ItemType, found.ItemNum);
    }

    /// <summary>One draw from a pool.</summary>
    internal static ItemData Any(DataTableMgr tables, int pool)
    {
        var group = Luck.Dice.Pick(tables.GetLotteryItemGroupTable(pool)!.SubGroupIdList);
        var thing = Luck.Dice.Pick(tables.GetLotteryItemTable(group)!.data);
        return new(thing.ItemID, thing.ItemType, thing.ItemNum);
    }

    /// <summary>
    /// Gives what was drawn or chosen, as the client has to hear it: of somebody who is aboard already it makes souls itself.
    /// </summary>
    internal static ProtoItemInfo Hand(Session session, ItemData thing)
    {
        var owned = new Belongings(session) { MakesRoom = true };
        owned.Give([thing]);
        return owned.Records.Last();
    }

    [Method("lottery_favourable_reward", "_ number number", Function = FunctionID.Tavern)]
    internal static JsonValue Choose(Session session, JsonValue args)
    {
        var (id, needed, kept, owned) = (args.Int(1), args.Int(2), Kept(session), session.Belongings);
        if (session.Tables.GetLotteryFavourableTable(needed)?.AddItemList.FirstOrDefault(
            choice => choice.ID == id) is not { } choice) return Refusal.NotThere;
        if (kept.Int("favour") < needed) return Refusal.NotNow;
        kept["favour"] = kept.Int("favour") - needed;
        owned.Give(choice.Type, id, choice.Count);
        return [0, new FavourSpent { Items = [owned.Records.Last()], Favour = kept.Int("favour") }];
    }
}
