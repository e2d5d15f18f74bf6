using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Gull Rock and Story Cove as scenes with stages, for scripts that ask for them so. The rules are those of the days' fights.
/// </summary>
static class DayScenes
{
    const int rooms = 100, whole = 100;
    const int rock = SceneTypes.SCENE_TYPE_RESOURCE_GOLD, cove = SceneTypes.SCENE_TYPE_RESOURCE_EXP;

    static DayFights Mode(int type) => type switch
    {
        rock => ResourceFights.rock,
        cove => ResourceFights.cove,
        _ => throw new Refusal(Refusal.NotThere),
    };
    static int Number(Session session, JsonValue args) =>
        Mode(args.Int(0)).Stages(session).FirstOrDefault(stage => stage.Fight == args.Int(2)) is { Number: > 0 and var number } ? number
            : throw new Refusal(Refusal.NotThere);

    [Method("get_active_scene_info", "number")]
    internal static JsonValue List(Session session, JsonValue args) => args.Int(0) is not (rock or cove) ? [0, JsonValue.List()]
        : [0, Writing.List(Mode(args.Int(0)).Stages(session).GroupBy(stage => stage.Fight / rooms).Select(scene => new DayScene
        {
            Scene = scene.Key,
            Stages = [.. scene.Where(stage => stage.Won)
                .Select(stage => new DayStage { Stage = stage.Fight, Stars = StageRules.FullStars })],
        }))];

    /// <summary>[type, scene]: they open by themselves.</summary>
    [Method("open_new_active_scene", "number")]
    internal static JsonValue Open(Session session, JsonValue args) => Mode(args.Int(0)) is not null ? 0 : Refusal.NotThere;

    /// <summary>[type, scene, stage, heroes]</summary>
    [Method("start_active_scene", "number _ number")]
    internal static JsonValue Begin(Session session, JsonValue args)
    {
        Conditions.Need(session, FunctionID.OfScenes(args.Int(0)));
        var answer = Mode(args.Int(0)).Begin(session, [Number(session, args)]);
        return answer.Int() != 0 ? answer : [0, new StageBegun { Token = session.Role["fight"].Text("token") }];
    }

    /// <summary>[type, scene, stage, stars, 1 when won, share of the boss, what the start has given, heroes]</summary>
    [Method("balance_active_scene", "number _ number _ number number text")]
    internal static JsonValue End(Session session, JsonValue args)
    {
        if (!session.Role.Has("fight") || session.Role["fight"].Text("token") != args.Text(6)) return Refusal.NotNow;
        var won = Mode(args.Int(0)).End(session, [Number(session, args), args.Int(4) == 1 ? whole : args.Int(5)]);
        var total = Stages.Totals(session);
        return [0, new ProtoBalanceActiveScene
        {
            lv = total.Level, exp = total.Exp, golds = total.Gulls, stamina = total.Wind, stamina_time = total.Since, items = Gains(won),
        }];
    }

    /// <summary>[type, scene, stage, how many]: all tries that are left, without a fight.</summary>
    [Method("active_super_challenge", "number number number")]
    internal static JsonValue Spare(Session session, JsonValue args)
    {
        var (mode, number, owned, gains) = (Mode(args.Int(0)), Number(session, args), session.Belongings, new List<ProtoItemInfo>());
        if (!mode.IsSpared(session, number) || mode.Left(session) < 1) return Refusal.NotNow;
        owned.Pay(Money.Glints,
            session.Tables.GetActiveSceneTable(args.Int(0))?.ActiveData[args.Int(1)]?.SuperChallengeCredits ?? 0);
        while (mode.Left(session) > 0) gains.AddRange(Gains(mode.Sweep(session, [number])));
        var total = Stages.Totals(session);
        return [0, new ProtoActiveSuperChallenge
        {
            items = [.. gains], lv = total.Level, exp = total.Exp, golds = total.Gulls, credits = owned.Count(Money.Glints),
            stamina = total.Wind, stamina_time = total.Since,
        }];
    }

    /// <summary>Gulls and all else in one list.</summary>
    static ProtoItemInfo[] Gains(JsonValue given)
    {
        var gains = Reading.Record<DayFightGains>(given[1]);
        return [.. gains.First, .. gains.Second];
    }
}
