using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// What is done to gems, at the prices that the players see. A gem is [number,
/// item, _, level, [main blessing, fight blessing, blessings]].
/// </summary>
static class Gems
{
    const int item = 1, level = 3, blessed = 4, places = 6;

    static JsonValue Find(Session session, JsonValue number) =>
        session.Role["gems"].FirstOrDefault(one => one.Long(0) == number.Long()) ?? throw new Refusal(Refusal.NotThere);
    static GemProgress Progress(Session session, JsonValue one) =>
        new(session.Tables, one.Int(item), one.Int(level), one[blessed].Int(2));

    /// <summary>Gems that were just given, and whatever else.</summary>
    static GemMade[] Made(Belongings owned) => [.. owned.Records.Where(change => change.item_type == gem)
        .Select(change => new GemMade { Gem = change.UID, Item = change.item_id })];
    static ProtoItemInfo[] Stacks(Belongings owned) => [.. owned.Records.Where(change => change.item_type != gem)];

    [Method("treasure_list")]
    internal static JsonValue List(Session session, JsonValue _) => [0, session.Role["gems"]];

    [Method("treasure_up_star", "gem [gem…?]", Function = FunctionID.Gem)]
    internal static JsonValue Rise(Session session, JsonValue args)
    {
        var (one, given, owned) = (Find(session, args[0]), args.Elements(1), session.Belongings);
        if (Progress(session, one).NextPrice is not { } price
            || given.Count != price.Where(cost => cost.Type == gem).Sum(cost => cost.Count)) return Refusal.NotNow;
        owned.Pay(price.Where(cost => cost.Type != gem));
        foreach (var number in given)
        {
            if (number.Long() == one.Long(0) || Find(session, number).Int(item) != one.Int(item)) throw new Refusal(Refusal.NotNow);
            owned.PayPiece(gem, number.Int());
        }
        one[level] = one.Int(level) + 1;
        return [0, new GemRaised { Changes = owned.Records, Level = one.Int(level) }];
    }

    [Method("treasure_reborn", "gem number", Function = FunctionID.Gem)]
    internal static JsonValue Reset(Session session, JsonValue args)
    {
        var (one, kind, owned) = (Find(session, args[0]), args.Int(1), session.Belongings);
        var progress = Progress(session, one);
        if (progress is { Level: 0, Blessings: 0 } || progress.Reset(kind) is not { } price) return Refusal.NotNow;
        owned.Pay(price.ConsumeItem);
        // The gem itself stays.
        foreach (var back in progress.Returned(kind))
            owned.Give(back.Type, back.ID, back.ID == one.Int(item) ? back.Count - 1 : back.Count);
        (one[level], one[blessed]) = (0, JsonValue.List(0, 0, 0));
        Pending(session).Remove($"{one.Long(0)}");
        return [0, new GemReset { Changes = Stacks(owned), Gems = Made(owned) }];
    }

    /// <summary>Blessings that their players have not kept yet.</summary>
    static JsonValue Pending(Session session)
    {
        if (!session.Role.Has("blessings")) session.Role["blessings"] = JsonValue.Map();
        return session.Role["blessings"];
    }

    /// <summary>Each blessing moves both attributes, up more often than down.</summary>
    [Method("treasure_belessing", "gem count", Function = FunctionID.Gem)]
    internal static JsonValue Bless(Session session, JsonValue args)
    {
        var (one, times, owned) = (Find(session, args[0]), args.Int(1), session.Belongings);
        if (times > BagRules.MostBlessings) return Refusal.NotNow;
        var progress = Progress(session, one);
        owned.Pay(progress.BlessingPrice, times);
        var changes = new int[2];
        for (var kind = 0; kind < changes.Length; kind++)
        {
            var (now, limit) = (one[blessed].Int(kind), progress.BlessingLimit(progress.Attribute(kind + 1), session.Record.Int("level")));
            var step = Math.Max(limit / 40, 1);
            for (var time = 0; time < times; time++) changes[kind] += Luck.Dice.Next(-1, 4) * step;
            changes[kind] = Math.Clamp(now + changes[kind], 0, Math.Max(limit, now)) - now;
            // Nobody pays for a blessing that does nothing.
            if (changes[kind] == 0) changes[kind] = Math.Clamp(limit - now, 0, step);
        }
        one[blessed][2] = one[blessed].Int(2) + times;
        Pending(session)[$"{one.Long(0)}"] = JsonValue.List(changes[0], changes[1]);
        return [0, new GemBlessed
        {
            Changes = owned.Records, Main = changes[0], Fight = changes[1], Blessings = one[blessed].Int(2),
        }];
    }

    [Method("treasure_belessing_success", "gem")]
    internal static JsonValue Keep(Session session, JsonValue args)
    {
        var (one, pending) = (Find(session, args[0]), Pending(session));
        if (!pending.Has($"{one.Long(0)}")) return Refusal.NotNow;
        var changes = pending[$"{one.Long(0)}"];
        for (var kind = 0; kind < 2; kind++) one[blessed][kind] = one[blessed].Int(kind) + changes.Int(kind);
        pending.Remove($"{one.Long(0)}");
        return [0, new GemBlessings { Main = one[blessed].Int(0), Fight = one[blessed].Int(1) }];
    }

    [Method("treasure_split", "gem…", Function = FunctionID.Gem)]
    internal static JsonValue Melt(Session session, JsonValue args)
    {
        var owned = session.Belongings;
        foreach (var number in args)
        {
            var gains = Progress(session, Find(session, number)).Melted;
            owned.PayPiece(gem, number.Int());
            owned.Give(gains);
        }
        return [0, owned.Changes];
    }

    [Method("treasure_fragment_info")]
    internal static JsonValue Parts(Session session, JsonValue _) => [0, Writing.List(Parts(session))];
    static GemPart[] Parts(Session session) =>
        [.. session.Belongings.Parts.Select(held => new GemPart { Part = held.Int(1), Count = held.Int(2) })];

    /// <summary>One of each part.</summary>
    [Method("snatch_treasure_combine", "number", Function = FunctionID.Gem)]
    internal static JsonValue Combine(Session session, JsonValue args)
    {
        if (session.Tables.GetTreasureFragmentArrayTable(args.Int(0))?.Fragments is not { Length: places } parts)
            return Refusal.NotThere;
        var owned = new Belongings(session) { MakesRoom = true };
        foreach (var part in parts) owned.Pay(Belongings.Part, part, 1);
        owned.Give(gem, args.Int(0), 1);
        return [0, new GemCombined { Parts = Parts(session), Gems = Made(owned) }];
    }

    /// <summary>A <see cref="GemBox"/>.</summary>
    static JsonValue Box(Session session)
    {
        var role = session.Role;
        if (!role.Has("gem box")) role["gem box"] = new() { ["day"] = 0, ["state"] = JsonValue.List(0, 0, 0) };
        var kept = role["gem box"];
        if (kept.Int("day") != ServerTime.Today) (kept["day"], kept["state"][1]) = (ServerTime.Today, 1);
        return kept["state"];
    }

    [Method("treasure_lottery_status")]
    internal static JsonValue Status(Session session, JsonValue _) => [0, Box(session)];

    [Method("treasure_lottery", "number", Function = FunctionID.Gem)]
    internal static JsonValue Open(Session session, JsonValue args)
    {
        var (kind, box, owned, tables) = (args.Int(0), Box(session), session.Belongings, session.Tables);
        if (tables.GetTreasureGroupTable(kind) is not { } offer || tables.GetTreasureItemTable(1)?.data is not { Length: > 0 } finds)
            return Refusal.NotThere;
        var count = kind == 1 ? 1 : 10;
        if (count == 1 && box.Int(1) > 0) (box[1], box[2]) = (0, ServerTime.Now);
        else session.Belongings.Pay(Money.Glints, offer.Price);
        for (var i = 0; i < count; i++)
        {
            var found = Luck.Dice.Pick(finds, find => find.Rate);
            owned.Give(found.ItemType, found.ItemID, found.ItemNum);
        }
        box[0] = box.Int(0) + count;
        return [0, new ProtoTreasureLottery
        {
            items = owned.Records, freeLeft = box.Int(1), lastFreeTime = box.Long(2),
            credits = owned.Count(Money.Glints), treasureCoin = owned.Count(currency, salt),
        }];
    }
}
