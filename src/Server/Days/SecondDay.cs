using Velmora.Engine;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>Whoever comes back on a second day finds somebody waiting on the quay.</summary>
static class SecondDay
{
    const int keeperOfKnots = 9024;
    const string taken = "second day";

    internal static bool IsTaken(Session session) => session.Role.Has(taken);

    [Method("get_reward_second_day")]
    internal static JsonValue Welcome(Session session, JsonValue _)
    {
        if (IsTaken(session) || session.DaysAboard < 1) return Refusal.NotNow;
        session.Role[taken] = 1;
        var owned = session.Belongings;
        owned.Give(hero, keeperOfKnots, 1);
        return [0, owned.Changes];
    }
}
