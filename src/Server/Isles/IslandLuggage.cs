using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// Where the crew has swept, somebody's luggage washes up. It is dragged ashore and then opened; each shovel makes it likelier that
/// everything is still inside. Kept is { stage: <see cref="Luggage"/> }, beside the islands.
/// </summary>
static class IslandLuggage
{
    const int state = 1, chance = 2, shovels = 3, inside = 5, afloat = 0, ashore = 1, opened = 2;
    const int chart = (int)EItemID.AdventureMap, page = (int)EItemID.SkillPotionIdMin;
    const int mostKept = 10;

    static JsonValue Kept(Session session)
    {
        var isles = Islands.Kept(session);
        if (!isles.Has("luggage")) isles["luggage"] = JsonValue.Map();
        return isles["luggage"];
    }

    /// <summary>One piece for each sweep, at one of its stages where none lies yet.</summary>
    internal static void WashUp(Session session, int[] stages)
    {
        var kept = Kept(session);
        var waiting = kept.Pairs.Where(luggage => luggage.Value.Int(state) != opened).Select(luggage => int.Parse(luggage.Key)).ToArray();
        int[] free = [.. stages.Except(waiting)];
        if (free.Length == 0 || waiting.Length >= mostKept) return;
        kept[$"{Luck.Dice.Pick(free)}"] = new Luggage
        {
            Turn = 1, State = afloat, Chance = LuggageRules.Chance(0), Since = ServerTime.Now,
            Inside = [new(chart, consumable, 2), new(page, consumable, 1)],
        };
    }

    static JsonValue Find(Session session, int stage, params ReadOnlySpan<int> states) =>
        Kept(session)[$"{stage}"] is { Kind: JsonKind.List } luggage && states.Contains(luggage.Int(state)) ? luggage
            : throw new Refusal(Refusal.NotThere);

    [Method("get_adventure_treasure_list")]
    internal static JsonValue List(Session session, JsonValue _) =>
        [0, Writing.List(Kept(session).Pairs.GroupBy(luggage => int.Parse(luggage.Key) / 100).Select(island => new LuggageIsland
        {
            Island = island.Key,
            Stages = [.. island.Select(luggage => new LuggageStage
            {
                Stage = int.Parse(luggage.Key), Pieces = [Reading.Record<Luggage>(luggage.Value)],
            })],
        }))];

    /// <summary>[type, island, stage]. Whoever comes back another day finds it ashore.</summary>
    [Method("open_adventure_treasure_box", "_ _ number")]
    internal static JsonValue Drag(Session session, JsonValue args)
    {
        Find(session, args.Int(2), afloat, ashore)[state] = ashore;
        return 0;
    }

    /// <summary>[island, stage]</summary>
    [Method("buy_big_treasure_num", "_ number")]
    internal static JsonValue Dig(Session session, JsonValue args)
    {
        var (luggage, owned) = (Find(session, args.Int(1), ashore), session.Belongings);
        if (luggage.Int(chance) >= LuggageRules.Certain) return Refusal.NotNow;
        owned.Pay(Money.Glints, LuggageRules.Price);
        luggage[shovels] = luggage.Int(shovels) + 1;
        luggage[chance] = LuggageRules.Chance(luggage.Int(shovels));
        return [0, new LuggageDug { Shovels = luggage.Int(shovels), Left = owned.Total(Money.Glints) }];
    }

    /// <summary>[type, island, stage, [place of a thing …], 0]: what was chosen, as far as it is still there.</summary>
    [Method("get_adventure_treasure_reward", "_ _ number [number…?]")]
    internal static JsonValue Unpack(Session session, JsonValue args)
    {
        var (luggage, owned) = (Find(session, args.Int(2), ashore), session.Belongings);
        luggage[state] = opened;
        foreach (var (place, thing) in luggage[inside].Index())
            if (args[3].Holds(place) && Luck.Dice.Next(LuggageRules.Certain) < luggage.Int(chance))
                owned.Give(thing.Int(0), thing.Int(1), thing.Int(2));
        return [0, owned.Changes];
    }
}
