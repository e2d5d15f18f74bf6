using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What things wait for before they open: [kind, number], as the players' game knows it.</summary>
static class Conditions
{
    const int level = 1, stars = 2, flags = 6, patron = 7, chapter = 12, stage = 13, guild = 14;

    internal static bool Met(Session session, int[] wish) => wish.Length < 2 || wish[0] switch
    {
        level => session.Record.Int("level") >= wish[1],
        stars => Stages.Stars(session) >= wish[1],
        flags => session.Role["tower"].Int("flags", 0) >= wish[1],
        patron => session.Record.Int("vip_level") >= wish[1],
        chapter => Stages.Passed(session, wish[1]),
        stage => Stages.Passed(session, wish[1], wish.ElementAtOrDefault(2)),
        guild => Guilds.Of(session)?.Level >= wish[1],
        _ => false,
    };
    internal static bool Met(Session session, FunctionOpenTable.stUnlockCondition wish) =>
        Met(session, [wish.param0, .. wish.param1]);

    /// <summary>Refuses whoever has not come far enough for a function of the game. His client tells him when it opens.</summary>
    internal static void Need(Session session, int function)
    {
        if (session.Tables.GetFunctionOpenTable(function)?.UnlockRequirements.All(wish => Met(session, wish)) == false)
            throw new Refusal(FunctionOpenTable.Closed + function);
    }
}
