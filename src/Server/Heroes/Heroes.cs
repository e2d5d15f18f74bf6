using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>Growing heroes, at the prices that the players see.</summary>
static partial class Heroes
{
    const int mostQualities = 24, fullPotential = 5;
    const int resetPrice = 50;

    [Method("get_fellow_list")]
    internal static JsonValue List(Session session, JsonValue _) => [0, session.Role["heroes"]];

    /// <summary>Of souls: all that lead to the star with which the hero comes.</summary>
    [Method("add_fellow", "number")]
    internal static JsonValue Recruit(Session session, JsonValue args)
    {
        var (id, crew, owned) = (args.Int(0), session.Crew, session.Belongings);
        if (crew.Has(id)) return Refusal.NotNow;
        owned.Pay(soul, id + keepsake, HeroRules.Souls(session.Tables, id, Math.Max(crew.Role(id).Star, 1)));
        var hero = crew.Add(id);
        return [0, new HeroJoined
        {
            Level = hero.Int(Crew.Level), Exp = hero.Int(Crew.Exp), Star = hero.Int(Crew.Star), Quality = hero.Int(Crew.Quality),
            Skills = Levels(hero), Changes = owned.Records,
        }];
    }

    static int[] Levels(JsonValue hero) => [.. hero[Crew.Skills].Select(level => level.Int())];
    static ItemData[] Step(Session session, int id, int star) =>
        session.Tables.GetRoleStarUpAttrTable(id)?.data[star]?.ConsumeList ?? throw new Refusal(Refusal.NotNow);

    [Method("up_fellow_star", "hero number")]
    internal static JsonValue Star(Session session, JsonValue args)
    {
        var (hero, owned) = (session.Crew[args.Int(0)], session.Belongings);
        var star = hero.Int(Crew.Star) + 1;
        if (args.Int(1) != star || star > session.Crew.Role(args.Int(0)).StarLimit) return Refusal.NotNow;
        owned.Pay(Step(session, args.Int(0), star));
        hero[Crew.Star] = star;
        var souls = args.Int(0) + keepsake;
        return [0, new HeroStar { Souls = new(souls, soul, owned.Count(soul, souls)), Star = star, Gulls = owned.Count(Money.Gulls) }];
    }

    [Method("grow_fellow", "hero number")]
    internal static JsonValue Quality(Session session, JsonValue args)
    {
        var (hero, owned, role) = (session.Crew[args.Int(0)], session.Belongings, session.Crew.Role(args.Int(0)));
        var quality = hero.Int(Crew.Quality);
        var steps = session.Tables.GetFellowQualityLevelTable(role.FellowABS)?.data[role.CharacterType];
        if (args.Int(1) != quality + 1 || quality >= mostQualities || steps?[quality] is not { } now || steps[quality + 1] is not { } next
            || hero.Int(Crew.Level) < now.NeedLevel) return Refusal.NotNow;
        owned.Pay([next.MoneyCost]);
        foreach (var cost in next.MaterialCost) owned.Pay(consumable, cost[0], cost[1]);
        hero[Crew.Quality] = ++quality;
        for (var skill = 0; skill < hero[Crew.Skills].Count; skill++)
            if (HeroRules.IsAwake(skill, quality)) hero[Crew.Skills][skill] = Math.Max(hero[Crew.Skills].Int(skill), 1);
        return [0, new HeroQuality { Quality = quality, Changes = owned.Records }];
    }

    [Method("up_fellow_exp_more", "hero [[number count]…]")]
    internal static JsonValue Tell(Session session, JsonValue args)
    {
        var (level, exp, used) = Tell(session, args.Int(0), args[1]);
        return [0, new HeroLearned { Level = level, Exp = exp, Changes = used }];
    }
    [Method("auto_fellow_level", "hero _ _ [[number count]…]")]
    internal static JsonValue TellMany(Session session, JsonValue args)
    {
        var (level, exp, used) = Tell(session, args.Int(0), args[3]);
        return [0, new HeroLearnedMuch { Level = level, Exp = exp, Changes = used }];
    }

    static (int Level, int Exp, ProtoItemInfo[] Used) Tell(Session session, int hero, JsonValue tales)
    {
        var (owned, experience) = (session.Belongings, 0L);
        foreach (var tale in tales.Elements())
        {
            var (id, count) = (tale.Int(0), tale.Int(1));
            if (session.Tables.GetItemTable(id) is not { Value: > 0, ItemType: consumable } row)
                throw new Refusal(Refusal.NotNow);
            owned.Pay(consumable, id, count);
            experience += (long)row.Value * count;
        }
        var news = session.Crew.Learn(hero, experience);
        return (news.Int(0), news.Int(1), owned.Records);
    }

    /// <summary>Heroes whose experience was full rise with their captain.</summary>
    [Method("auto_up_fellow_list_lv", "[hero…?]")]
    internal static JsonValue Rise(Session session, JsonValue args) => [0, Writing.List(args.Elements(0).Select(id =>
    {
        var news = session.Crew.Learn(id.Int(), 0);
        return new ProtoFellowInfo { fellow_id = id.Int(), lv = news.Int(0), exp = news.Int(1) };
    }))];

    /// <summary>A <see cref="SkillPointState"/>.</summary>
    static JsonValue Points(Session session)
    {
        var role = session.Role;
        if (!role.Has("skill points")) role["skill points"] = JsonValue.List(0, 0, 0, Most(session));
        var points = role["skill points"];
        var (since, now, most) = (Math.Min(points.Long(0), ServerTime.Now), ServerTime.Now, Most(session));
        var have = (int)Math.Min(points.Int(3) + (now - since) / PurchaseRules.SkillPointTime, Math.Max(most, points.Int(3)));
        (points[0], points[3]) = (have >= most ? now : now - (now - since) % PurchaseRules.SkillPointTime, have);
        return points;
    }
    static int Most(Session session) => session.Patron?.SkillRecovery ?? 10;

    [Method("skill_status")]
    internal static JsonValue SkillPoints(Session session, JsonValue _) => [0, Points(session)];

    [Method("buy_skill_point")]
    internal static JsonValue BuySkillPoints(Session session, JsonValue _)
    {
        var (points, owned) = (Points(session), session.Belongings);
        if (points.Int(3) > 0 || session.Patron is not { BuySkillCnt: > 0 }) return Refusal.NotNow;
        owned.Pay(Money.Glints, PurchaseRules.SkillPointsPrice);
        (points[1], points[2], points[3]) = (points.Int(1) + 1, ServerTime.Now, PurchaseRules.SkillPoints);
        return [0, new SkillPointsBought { Points = PurchaseRules.SkillPoints, Glints = owned.Count(Money.Glints) }];
    }

    [Method("up_fellow_skill", "hero [number number number number]")]
    internal static JsonValue Skill(Session session, JsonValue args)
    {
        var (hero, role, owned, points) = (session.Crew[args.Int(0)], session.Crew.Role(args.Int(0)), session.Belongings, Points(session));
        var (levels, wanted) = (hero[Crew.Skills], args.Elements(1));
        for (var seq = 0; seq < levels.Count; seq++)
        {
            var steps = session.Tables.GetSkillUpTable(role.FellowABS)?.data[seq];
            for (var more = wanted[seq].Int(); more > 0; more--)
            {
                var level = levels.Int(seq);
                if (steps?[level + 1] is not { } next || next.FellowLevel > hero.Int(Crew.Level)
                    || !HeroRules.IsAwake(seq, hero.Int(Crew.Quality)))
                    throw new Refusal(Refusal.NotNow);
                if (points.Int(3) < 1) throw new Refusal(Refusal.TooPoor);
                owned.Pay(steps[level]?.ConsumeItem ?? []);
                (levels[seq], points[3]) = (level + 1, points.Int(3) - 1);
            }
        }
        return [0, new HeroSkills { Levels = Levels(hero), Changes = owned.Records, Points = points.Int(3), Since = points.Long(0) }];
    }
    /// <summary>Each time one of the five grows, now and then twice as much.</summary>
    [Method("potential_inspire", "hero number count", Function = FunctionID.FellowPotential)]
    internal static JsonValue Inspire(Session session, JsonValue args)
    {
        var (id, kind, times, owned, tables) = (args.Int(0), args.Int(1), args.Int(2), session.Belongings, session.Tables);
        var (hero, role) = (session.Crew[id], session.Crew.Role(id));
        if (tables.GetPotInspireTypeTable(role.FellowABS)?.data[kind] is not { } price) return Refusal.NotNow;
        var band = hero.Int(Crew.Level) is var level ? level - (level - 1) % 5 + 4 : 0;
        var ratio = (tables.GetPotMaxAdditionRatioTable(role.FellowABS)?.data[hero.Int(Crew.Quality)]?.AdditionRatio ?? 10000) / 10000f;
        var caps = (tables.GetPotMaxBaseTable(role.FellowABS)?.data[band]?.PotentialMax ?? []).ToDictionary(cap => cap[0],
            cap => (int)(cap[1] * ratio));
        var values = hero[Crew.Potential].ToDictionary(entry => entry.Int(0), entry => entry.Int(1));
        var changes = new SortedDictionary<int, int>();
        var (done, used) = (0, Stimulations(session, id));
        for (; done < times; done++)
        {
            if (caps.Keys.Where(stat => values.GetValueOrDefault(stat) < caps[stat]).ToArray() is not { Length: > 0 } open) break;
            owned.Pay(price.InspireCostOnce);
            var (stat, lucky) = (Luck.Dice.Pick(open), Luck.Dice.Next(10) == 0);
            var step = PotentialRules.Step(caps[stat], kind) * (lucky ? 2 : 1);
            values[stat] = Math.Min(values.GetValueOrDefault(stat) + step, caps[stat]);
            changes[stat] = lucky || changes.GetValueOrDefault(stat) == 1 ? 1 : 0;
        }
        if (done == 0) return Refusal.NotNow;
        used[kind - 1] = used.Int(kind - 1) + done;
        hero[Crew.Potential] = JsonValue.ListOf(values.Select(value => JsonValue.List(value.Key, value.Value)));
        return [0, new HeroInspired
        {
            Grown = [.. changes.Take(fullPotential).Select(
                change => new HeroPotential { Attribute = change.Key, Value = values[change.Key], Lucky = change.Value })],
            Changes = owned.Records,
        }];
    }

    [Method("set_fellow_hero_relation", "hero number")]
    internal static JsonValue Bond(Session session, JsonValue args)
    {
        var (hero, partner) = (session.Crew[args.Int(0)], args.Int(1));
        if (session.Tables.GetHeroRelationTable(args.Int(0))?.data[partner] is null) return Refusal.NotThere;
        if (session.Tables.GetItemTable(partner) is { ItemType: 5 } && !session.Crew.Has(partner)) return Refusal.NotNow;
        if (!hero[Crew.Bonds].Holds(partner)) hero[Crew.Bonds].Add(partner);
        return 0;
    }

    /// <summary>How often a hero was stimulated, by the three levels.</summary>
    static JsonValue Stimulations(Session session, int id)
    {
        if (!session.Role.Has("stimulations")) session.Role["stimulations"] = JsonValue.Map();
        var all = session.Role["stimulations"];
        if (!all.Has($"{id}")) all[$"{id}"] = JsonValue.List(0, 0, 0);
        return all[$"{id}"];
    }
}
