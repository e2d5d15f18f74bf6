using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// A short fight of the day against a boss whom nobody has to beat. It brings the share of the stage's
/// gifts that the team has taken of his life; without a fight it brings the best share so far.
/// </summary>
/// <param name="name">Under which tries and wins are kept.</param>
/// <param name="rules">Its row in "challenge_game_info".</param>
/// <param name="first">Its first stage.</param>
class DayFights(string name, int rules, int first, Func<Session, int, DayFights.Stage?> find)
{
    /// <param name="Gulls">Counted apart, for the client shows how many fall.</param>
    /// <param name="Fight">The stage of the scene where it takes place.</param>
    internal sealed record Stage(FunctionOpenTable.stUnlockCondition[] Opens, FunctionOpenTable.stUnlockCondition[] Spares, int Gulls,
        ItemData[] Gifts, int Fight);

    protected const int whole = 100;
    const int rooms = 100;

    protected string Name => name;
    protected int First => first;
    protected Tries Tries(Session session) => session.Tries(name);
    protected int Free(Session session) => session.Tables.GetChallengeGameInfoTable(rules)?.MaxEnterTimes ?? 0;
    protected Stage Find(Session session, int stage) => find(session, stage) ?? throw new Refusal(Refusal.NotThere);
    public int Left(Session session) => Tries(session).Left(Free(session));
    /// <summary>The stages that there are, by their number, and where each is fought.</summary>
    public IEnumerable<(int Number, int Fight, bool Won)> Stages(Session session)
    {
        for (var stage = first; find(session, stage) is { } row; stage++) yield return (stage, row.Fight, Won(session).Has($"{stage}"));
    }

    /// <summary>The best share of each stage, by its number.</summary>
    protected JsonValue Won(Session session)
    {
        var role = session.Role;
        if (!role.Has("won")) role["won"] = new();
        if (!role["won"].Has(name)) role["won"][name] = new();
        return role["won"][name];
    }

    public virtual JsonValue Count(Session session) => [0, new TriesUsed { Used = Tries(session).Used }];
    public virtual JsonValue Info(Session session) => [0, JsonValue.ListOf(Ids(session).Select(stage => (JsonValue)stage))];
    protected IEnumerable<int> Ids(Session session) => Won(session).Pairs.Select(stage => int.Parse(stage.Key));

    public JsonValue Begin(Session session, JsonValue args)
    {
        var stage = args.Int(0);
        // A stage is open to whoever has won the one before.
        if (!Find(session, stage).Opens.All(wish => Conditions.Met(session, wish)) || stage > first && !Won(session).Has($"{stage - 1}")
            || Tries(session).Left(Free(session)) < 1) return Refusal.NotNow;
        var place = Find(session, stage).Fight;
        Fight.Begin(session, name, stage, new(place / rooms, place, People.Muster(session.Role)));
        return 0;
    }

    /// <summary>[stage, share of the boss in percent, …]</summary>
    public JsonValue End(Session session, JsonValue args)
    {
        var (stage, won, fight) = (args.Int(0), Won(session), Fight.End(session, name, args.Int(0)));
        var share = fight.Share(args.Int(1));
        if (share == whole) Beaten(session, stage, args, fight);
        // Whoever has only looked on has opened no further stage.
        if (share > 0) won[$"{stage}"] = Math.Max(won.Int($"{stage}", 0), share);
        if (fight.IsOfToday) Tries(session).Use(Free(session));
        return Give(session, stage, share);
    }

    protected virtual void Beaten(Session session, int stage, JsonValue args, Fight fight) { }

    public bool IsSpared(Session session, int stage) => Won(session).Has($"{stage}")
        && find(session, stage) is { } row && Conditions.Any(session, row.Spares);
    public JsonValue Sweep(Session session, JsonValue args)
    {
        if (!IsSpared(session, args.Int(0))) return Refusal.NotNow;
        Tries(session).Use(Free(session));
        return Give(session, args.Int(0), Won(session).Int($"{args.Int(0)}"));
    }

    JsonValue Give(Session session, int id, int share)
    {
        var (stage, purse, owned) = (Find(session, id), session.Belongings, session.Belongings);
        purse.Give(Money.Gulls, (long)stage.Gulls * share / whole);
        owned.Give(stage.Gifts.Select(gift => new ItemData(gift.ID, gift.Type, (gift.Count * share + whole - 1) / whole))
            .Where(gift => gift.Count > 0));
        return [0, stage.Gulls > 0 ? new DayFightGains { First = purse.Records, Second = owned.Records }
            : new DayFightGains { First = owned.Records }];
    }

    /// <summary>A grown captain has won all stages but the last that are open to him.</summary>
    public void Grow(Session session)
    {
        for (var stage = first; find(session, stage + 1) is { } next && next.Opens.All(wish => Conditions.Met(session, wish)); stage++)
            Won(session)[$"{stage}"] = whole;
    }

    /// <summary>Of a stage for gulls.</summary>
    internal static Stage? Gold(Session session, int id, int from) =>
        id >= from && id < from + 8 && session.Tables.GetGoldSceneTable(id) is { } row
        ? new(row.SceneUnlockConditions, row.SceneQuicklyFightUnlockConditions, row.MaxGold,
            [.. row.Items.Where(item => (item.Type, item.ID) != (currency, gulls))], row.FightSceneID) : null;
}

/// <summary>Gull Rock and Story Cove.</summary>
static class ResourceFights
{
    internal static readonly DayFights rock = new("rock", 2, 1, (session, id) => DayFights.Gold(session, id, 1)),
        cove = new("cove", 3, 1, (session, id) =>
        session.Tables.GetExperienceSceneTable(id) is { } row
            ? new(row.SceneUnlockConditions, row.SceneQuicklyFightUnlockConditions, 0, row.Items, row.FightSceneID) : null);

    [Grows] internal static void Grow(Session session, int _) { rock.Grow(session); cove.Grow(session); }

    [Method("gold_scene_get_today_times")] internal static JsonValue RockCount(Session session, JsonValue _) => rock.Count(session);
    [Method("gold_scene_get_info")] internal static JsonValue RockInfo(Session session, JsonValue _) => rock.Info(session);
    [Method("gold_scene_fight", "number", Function = FunctionID.CoinResourceDungeon)]
    internal static JsonValue RockBegin(Session session, JsonValue args) => rock.Begin(session, args);
    [Method("gold_scene_fight_over", "number number")]
    internal static JsonValue RockEnd(Session session, JsonValue args) => rock.End(session, args);
    [Method("gold_scene_quickly_fight", "number", Function = FunctionID.CoinResourceDungeon)]
    internal static JsonValue RockSweep(Session session, JsonValue args) => rock.Sweep(session, args);

    [Method("experience_scene_get_today_times")] internal static JsonValue CoveCount(Session session, JsonValue _) => cove.Count(session);
    [Method("experience_scene_get_info")] internal static JsonValue CoveInfo(Session session, JsonValue _) => cove.Info(session);
    [Method("experience_scene_fight", "number", Function = FunctionID.ExpResourceDungeon)]
    internal static JsonValue CoveBegin(Session session, JsonValue args) => cove.Begin(session, args);
    [Method("experience_scene_fight_over", "number number")]
    internal static JsonValue CoveEnd(Session session, JsonValue args) => cove.End(session, args);
    [Method("experience_scene_quickly_fight", "number", Function = FunctionID.ExpResourceDungeon)]
    internal static JsonValue CoveSweep(Session session, JsonValue args) => cove.Sweep(session, args);
}
