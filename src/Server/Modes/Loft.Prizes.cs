using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

// What fights and places earn.
static partial class Loft
{
    const int letterOfOwn = 2, letterOfGreat = 3, skillPage = (int)EItemID.SkillPotionIdMin;

    /// <summary>[great, chest]: for 1, 3 and 5 fights a day.</summary>
    [Method("loft_chest", "number number")]
    internal static JsonValue Chest(Session session, JsonValue args)
    {
        var (great, place, owned) = (args.Int(0) == 1, args.Int(1), session.Belongings);
        var boxes = Own(session.Role, great)["boxes"];
        if (place < 0 || place >= LoftRules.Chests.Count || session.Tries(Name(great)).Used < LoftRules.Chests[place]
            || boxes.Holds(place)) return Refusal.NotNow;
        boxes.Add(place);
        owned.Give([InChest(session, place)]);
        return [0, new LoftGift { State = State(session, great), Changes = owned.Records }];
    }

    static ItemData InChest(Session session, int place) => place switch
    {
        0 => new(gulls, currency, 100 * session.Record.Int("level")),
        1 => new(skillPage, consumable, 2),
        _ => new(glints, currency, 10),
    };

    /// <summary>Those of a new victory take the place of the last ones. The free one follows by letter if he hasn't opened it.</summary>
    static void BringBoxes(Session session)
    {
        const int group = 1, free = 1;
        var own = Own(session.Role, great: true);
        if (own.Int("next box", 0) == free && session.Tables.GetGlobalRankBoxGroupTable(group)?.data[free] is { } left)
            Mail.SendOn(session.Role, session.Design, Belongings.Contents(session.Tables, left.BoxId));
        own["next box"] = free;
    }

    /// <summary>[group, box]: after a win in the Great Net Loft, one after the other.</summary>
    [Method("global_ranksvc_open_box", "number number")]
    internal static JsonValue OpenBox(Session session, JsonValue args)
    {
        var (own, box, tables) = (Own(session.Role, great: true), args.Int(1), session.Tables);
        if (own.Int("next box", 0) != box || tables.GetGlobalRankBoxGroupTable(args.Int(0))?.data[box] is not { } row)
            return Refusal.NotNow;
        var (paid, owned) = (session.Belongings, session.Belongings);
        paid.Pay(row.Cost);
        owned.GiveContents(row.BoxId);
        own["next box"] = box + 1;
        // What was paid may also lie in the box.
        return [0, new CrossServerArenaOpenBox
        {
            items = owned.Records,
            moneyItems = [.. row.Cost.Select(cost => new ProtoItemInfo(cost.ID, cost.Type, owned.Count(cost.Type, cost.ID)))],
        }];
    }

    /// <summary>[great, band]: once, for getting there.</summary>
    [Method("loft_band", "number number")]
    internal static JsonValue Claim(Session session, JsonValue args)
    {
        var (great, band, owned) = (args.Int(0) == 1, args.Int(1), session.Belongings);
        var own = Own(session.Role, great);
        if (band < 0 || band >= LoftRules.Bands.Count || own.Int("best") > LoftRules.Bands[band]
            || own["claimed"].Holds(band))
            return Refusal.NotNow;
        own["claimed"].Add(band);
        owned.Give(Money.Glints, LoftRules.Once(band));
        return [0, new LoftGift { State = State(session, great), Changes = owned.Records }];
    }

    /// <summary>Letters for the evenings that have passed, and with chests that the captain left.</summary>
    internal static void Pay(Session session)
    {
        foreach (var great in new[] { false, true })
        {
            if (!session.Role.Has(Name(great))) continue;
            var own = Own(session.Role, great);
            Mail.SendOn(session.Role, session.Design, own["owed"].Select(chest => InChest(session, chest.Int())));
            own.Remove("owed");
            PayEvenings(session, great, session.Player);
        }
    }

    /// <summary>
    /// For the place that a captain holds, real and perhaps away. Whoever moves him asks for this first: what was due is worth what his
    /// place was worth then.
    /// </summary>
    static void PayEvenings(Session session, bool great, long player)
    {
        var role = People.Role(session.Server, player);
        var place = session.Server.Upkeep.Do(LadderOf(session, great), () => PlaceOf(Ladder(session, great), player), otherwise: 0);
        var own = Own(role, great);
        if (own.Int("paid") == Evening || place == 0) return;
        var band = LoftRules.Band(place);
        // A clock that was behind has skipped no evenings on its way back.
        var latest = Math.Max(own.Int("paid"), own.Int("latest", 0));
        for (var due = Math.Min(Evening - (latest <= Evening ? latest : own.Int("paid")), 7); due > 0; due--)
            Mail.Send(role, session.Design, great ? letterOfGreat : letterOfOwn, 1,
                JsonValue.List(JsonValue.List(currency, glints, LoftRules.Glints(band, great)),
                    JsonValue.List(great ? consumable : currency, great ? laurels : ribbons, LoftRules.Coins(band))));
        (own["paid"], own["latest"]) = (Evening, latest);
    }
}
