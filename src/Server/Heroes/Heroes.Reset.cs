using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

// What has been spent on a hero comes back: four fifths of it for nothing, all of it for glints.
partial class Heroes
{
    static List<ItemData> Spent(Session session, int id, int kind)
    {
        var (hero, role, tables) = (session.Crew[id], session.Crew.Role(id), session.Tables);
        var spent = new Dictionary<(int Id, int Type), long>();
        void Add(int item, int type, long count) { if (count > 0) spent[(item, type)] = spent.GetValueOrDefault((item, type)) + count; }
        switch (kind)
        {
            case 1:
                var qualities = tables.GetFellowQualityLevelTable(role.FellowABS)?.data[role.CharacterType];
                for (var quality = hero.Int(Crew.Quality); quality > 1; quality--)
                {
                    if (qualities?[quality] is not { } step) continue;
                    Add(step.MoneyCost.ID, step.MoneyCost.Type, step.MoneyCost.Count);
                    foreach (var cost in step.MaterialCost) Add(cost[0], consumable, cost[1]);
                }
                break;
            case 2:
                // In the smallest tales. Told again, they are enough for the same level.
                const int tale = 200;
                var (experience, worth) = (hero.Int(Crew.Exp)
                    + Enumerable.Range(1, hero.Int(Crew.Level) - 1).Sum(level => (long)(tables.GetRoleLevelTable(level)?.HeroExp ?? 0)),
                    Math.Max(tables.GetItemTable(tale)?.Value ?? 1, 1));
                Add(tale, consumable, (experience + worth - 1) / worth);
                break;
            case 3:
                foreach (var (place, times) in Stimulations(session, id).Index())
                    foreach (var cost in tables.GetPotInspireTypeTable(role.FellowABS)?.data[place + 1]?.InspireCostOnce ?? [])
                        Add(cost.ID, cost.Type, (long)cost.Count * times.Int());
                break;
            case 4:
                for (var seq = 0; seq < hero[Crew.Skills].Count; seq++)
                    for (var level = 1; level < hero[Crew.Skills].Int(seq); level++)
                        foreach (var cost in tables.GetSkillUpTable(role.FellowABS)?.data[seq]?[level]?.ConsumeItem ?? [])
                            Add(cost.ID, cost.Type, cost.Count);
                break;
        }
        return [.. spent.Select(cost => new ItemData(cost.Key.Id, cost.Key.Type, (int)Math.Min(cost.Value, int.MaxValue)))];
    }
    static IEnumerable<ItemData> Share(List<ItemData> spent) =>
        spent.Select(cost => new ItemData(cost.ID, cost.Type, (int)(cost.Count * 4L / 5))).Where(cost => cost.Count > 0);

    [Method("get_reset_fellow_award", "hero")]
    internal static JsonValue Refund(Session session, JsonValue args) => [0, Writing.List(Enumerable.Range(1, 4).Select(kind =>
    {
        var spent = Spent(session, args.Int(0), kind);
        return new HeroRefund { Share = Records(Share(spent)), All = Records(spent), Price = spent.Count > 0 ? resetPrice : 0 };
    }))];
    static ProtoItemInfo[] Records(IEnumerable<ItemData> items) =>
        [.. items.Select(item => new ProtoItemInfo(item.ID, item.Type, item.Count))];

    [Method("fellow_reset", "hero number number", Function = FunctionID.FellowReset)]
    internal static JsonValue Reset(Session session, JsonValue args)
    {
        var (id, kind, full) = (args.Int(0), args.Int(1), args.Int(2) == 2);
        var (hero, owned, spent) = (session.Crew[id], session.Belongings, Spent(session, id, kind));
        if (spent.Count == 0) return Refusal.NotNow;
        if (full) session.Belongings.Pay(Money.Glints, resetPrice);
        var left = owned.Count(Money.Glints);
        owned.Give(full ? spent : Share(spent));
        switch (kind)
        {
            case 1: hero[Crew.Quality] = 1; break;
            case 2: (hero[Crew.Level], hero[Crew.Exp]) = (1, 0); break;
            case 3:
                hero[Crew.Potential] = JsonValue.List();
                session.Role["stimulations"].Remove($"{id}");
                break;
            case 4: hero[Crew.Skills] = JsonValue.ListOf(hero[Crew.Skills].Select(level => (JsonValue)Math.Min(level.Int(), 1))); break;
        }
        return [0, new HeroReset { Changes = owned.Records, Glints = left }];
    }
}
