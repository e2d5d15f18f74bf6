using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The same against the clock: who beats the boss within half a minute enters a list
/// of all harbours, and earns a prize for each limit that he undercuts.
/// </summary>
sealed class ClashFights(string name, int rules, int first, Func<Session, int, DayFights.Stage?> find,
    Func<DataTableMgr, int, ClashRewards?> prizes) : DayFights(name, rules, first, find)
{
    const int waiting = 0, ready = 1, taken = 2;
    /// <summary>In milliseconds. Nobody is quicker by honest means.</summary>
    const int shortest = 3000;
    const int shown = 50, company = 12;

    // Purchases count as tries that have not been used.
    public override JsonValue Count(Session session)
    {
        var tries = Tries(session);
        return [0, new TriesUsed { Used = tries.Used - tries.Bought, Bought = tries.Bought }];
    }
    public JsonValue Buy(Session session, JsonValue args)
    {
        var tries = Tries(session);
        var owned = tries.Buy(row => row.GlobalResBuyTimes, row => row.BuyGoldClashCost, args.Int(0));
        return [0, new ClashTriesBought
        {
            Used = tries.Used - tries.Bought, Bought = tries.Bought, Changes = [owned.Total(Money.Glints)],
        }];
    }

    Ranking List(Session session, int stage) => new(session.Store, $"{Name} {stage}", least: true);

    /// <summary>[stage, share, milliseconds]</summary>
    protected override void Beaten(Session session, int stage, JsonValue args, Fight fight)
    {
        var time = args.Int(2);
        if (time is < shortest or >= StageRules.LongestClash || !fight.IsBeatenWithin(time)) return;
        List(session, stage).Enter(session.Player, time);
        var own = Own(session, stage);
        own["best"] = own.Int("best") == 0 ? time : Math.Min(own.Int("best"), time);
    }

    /// <summary>
    /// What the captain has reached at a stage: { "best", "claimed": [place …] }. The list forgets whoever falls behind.
    /// </summary>
    JsonValue Own(Session session, int stage)
    {
        var (role, key) = (session.Role, $"{Name} {stage}");
        if (!role.Has("times")) role["times"] = new();
        if (!role["times"].Has(key)) role["times"][key] = new() { ["best"] = 0, ["claimed"] = JsonValue.List() };
        return role["times"][key];
    }

    int[] States(Session session, int stage)
    {
        var (rewards, best, claimed) = (prizes(session.Tables, stage), Own(session, stage).Int("best"),
            Own(session, stage)["claimed"]);
        return [.. Enumerable.Range(0, rewards?.GetRewardNum() ?? 0).Select(place => claimed.Holds(place) ? taken
            : best > 0 && best <= rewards!.GetTimeNodeByIndex(place) ? ready : waiting)];
    }

    /// <summary>How long a made-up captain needs: 20 seconds at the level at which the stage opens, 11 ten levels later.</summary>
    static long Time(int level, int needed, long player) =>
        7000 + (long)(13000 * Math.Pow(2, (needed - level) / 6.0)) + player * 7919 % 977;

    public JsonValue Ranks(Session session, JsonValue args)
    {
        var stage = args.Int(0);
        var needed = Find(session, stage).Opens.Where(wish => wish.param0 == 1).Select(wish => wish.param1[0]).FirstOrDefault();
        var others = session.Tables.Rows<ServerNameDesTable>()
            .SelectMany(harbour => MadeUp.In(session.Server, harbour.id).Take(company))
            .Select(player => (Player: player, Level: MadeUp.Level(session.Server, player))).Where(other => other.Level >= needed)
            .Select(other => (other.Player, Time(other.Level, needed, other.Player)));
        var ranks = List(session, stage).With(others);
        return [0, new ClashRanks
        {
            Captains = [.. ranks.Take(shown).Select(entry => Entry(session, entry.Player, entry.Score))],
            Place = Array.FindIndex(ranks, entry => entry.Player == session.Player) + 1,
            Prizes = States(session, stage), Best = Own(session, stage).Int("best"),
        }];
    }

    static ClashCaptain Entry(Session session, long player, long time)
    {
        var role = People.Role(session.Server, player);
        var (record, (captain, heroes)) = (role["record"], People.Crew(role));
        return new()
        {
            Harbour = (int)(player / Roles.Room), Player = player, Icon = record.Int("head_id"), Name = record.Text("nick_name"),
            Time = (int)time, Portrait = record.Int("head_id"), Power = record.Int("might"), Level = record.Int("level"),
            Guild = People.GuildOf(session.Server, role), Heroes = [.. heroes.Select(People.Short)], Captain = captain,
        };
    }

    public JsonValue Claim(Session session, JsonValue args)
    {
        var (stage, place, owned) = (args.Int(0), args.Int(1), session.Belongings);
        if (States(session, stage).ElementAtOrDefault(place) != ready) return Refusal.NotNow;
        Own(session, stage)["claimed"].Add(place);
        owned.Give(prizes(session.Tables, stage)!.GetRewardByIndex(place) ?? []);
        return [0, new ClashPrizeTaken { Prizes = States(session, stage), Changes = owned.Records }];
    }

    public override JsonValue Info(Session session)
    {
        if (Name != "sparks") return base.Info(session);
        return [0, new SparkStages
        {
            Won = [.. Ids(session)], Spared = [.. Enumerable.Range(First, 8).Select(stage => IsSpared(session, stage) ? 1 : 0)],
        }];
    }
}

/// <summary>Bell Clash and Spark Clash.</summary>
static class Clashes
{
    static readonly ClashFights bells = new("bells", 8, 9, (session, id) => DayFights.Gold(session, id, 9),
        (tables, stage) => tables.GetGoldClashRewardsTable(stage)),
        sparks = new("sparks", 10, 1, Spark, (tables, stage) => tables.GetMagicClashRewardsTable(stage));

    /// <summary>What a spark brings depends on the day.</summary>
    static DayFights.Stage? Spark(Session session, int id) =>
        session.Tables.GetMagicClashSceneTable(id) is { MagicClashList.Length: > 0 } row && row.Of(ServerTime.Weekday) is var today
        ? new(today.SceneUnlockConditions, today.SceneQuicklyFightUnlockConditions, 0, today.Items, today.FightSceneID) : null;

    [Grows] internal static void Grow(Session session, int _) { bells.Grow(session); sparks.Grow(session); }

    [Method("global_gold_scene_get_today_times")]
    internal static JsonValue BellCount(Session session, JsonValue _) => bells.Count(session);
    [Method("global_gold_scene_get_info")] internal static JsonValue BellInfo(Session session, JsonValue _) => bells.Info(session);
    [Method("global_gold_scene_fight", "number", Function = FunctionID.GOLDCLASH)]
    internal static JsonValue BellBegin(Session session, JsonValue args) => bells.Begin(session, args);
    [Method("global_gold_scene_fight_over", "number number number")]
    internal static JsonValue BellEnd(Session session, JsonValue args) => bells.End(session, args);
    [Method("global_gold_scene_quickly_fight", "number", Function = FunctionID.GOLDCLASH)]
    internal static JsonValue BellSweep(Session session, JsonValue args) => bells.Sweep(session, args);
    [Method("global_gold_scene_buy_times", "count", Function = FunctionID.GOLDCLASH)]
    internal static JsonValue BellBuy(Session session, JsonValue args) => bells.Buy(session, args);
    [Method("global_gold_scene_get_rank_data", "number")]
    internal static JsonValue BellRanks(Session session, JsonValue args) => bells.Ranks(session, args);
    [Method("global_gold_scene_receive_achivement_reward", "number number")]
    internal static JsonValue BellClaim(Session session, JsonValue args) => bells.Claim(session, args);

    [Method("global_res_scene_get_today_times")]
    internal static JsonValue SparkCount(Session session, JsonValue _) => sparks.Count(session);
    [Method("global_res_scene_get_info")] internal static JsonValue SparkInfo(Session session, JsonValue _) => sparks.Info(session);
    [Method("global_res_scene_fight", "number", Function = FunctionID.MAGICCLASH)]
    internal static JsonValue SparkBegin(Session session, JsonValue args) => sparks.Begin(session, args);
    [Method("global_res_scene_fight_over", "number number number")]
    internal static JsonValue SparkEnd(Session session, JsonValue args) => sparks.End(session, args);
    [Method("global_res_scene_quickly_fight", "number", Function = FunctionID.MAGICCLASH)]
    internal static JsonValue SparkSweep(Session session, JsonValue args) => sparks.Sweep(session, args);
    [Method("global_res_scene_buy_times", "count", Function = FunctionID.MAGICCLASH)]
    internal static JsonValue SparkBuy(Session session, JsonValue args) => sparks.Buy(session, args);
    [Method("global_res_scene_get_rank_data", "number")]
    internal static JsonValue SparkRanks(Session session, JsonValue args) => sparks.Ranks(session, args);
    [Method("global_res_scene_receive_achivement_reward", "number number")]
    internal static JsonValue SparkClaim(Session session, JsonValue args) => sparks.Claim(session, args);
}
