using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What things wait for before they open: [kind, number], as the players' game knows it.</summary>
static class Conditions
{
    internal static bool Met(Session session, int[] wish) => wish.Length < 2 || wish[0] switch
    {
        ConditionKind.PlayerLevel => session.Record.Int("level") >= wish[1],
        ConditionKind.Stars => Stages.Stars(session) >= wish[1],
        ConditionKind.TowerFlags => session.Role["tower"].Int("flags", 0) >= wish[1],
        ConditionKind.Vip => session.Record.Int("vip_level") >= wish[1],
        ConditionKind.ScenePassed => Stages.Passed(session, wish[1]),
        ConditionKind.StagePassed => Stages.Passed(session, wish[1], wish.ElementAtOrDefault(2)),
        ConditionKind.GuildLevel => Guilds.Of(session)?.Level >= wish[1],
        _ => false,
    };
    internal static bool Met(Session session, FunctionOpenTable.stUnlockCondition wish) =>
        Met(session, [wish.param0, .. wish.param1]);

    /// <summary>One of the ways is enough.</summary>
    internal static bool Any(Session session, FunctionOpenTable.stUnlockCondition[] ways) =>
        ways.Length == 0 || ways.Any(wish => Met(session, wish));

    internal static bool Open(Session session, int function) =>
        session.Tables.GetFunctionOpenTable(function)?.UnlockRequirements.All(wish => Met(session, wish)) != false;

    /// <summary>Refuses whoever has not come far enough for a function of the game. His client tells him when it opens.</summary>
    internal static void Need(Session session, int function)
    {
        if (!Open(session, function)) throw new Refusal(FunctionOpenTable.Closed + function);
    }
}
