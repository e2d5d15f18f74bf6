using Velmora.Tables;
using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// How often a captain has played a mode today, and how many tries he has bought. Both are forgotten at five.
/// <code>
/// var tries = session.Tries("rock");
/// tries.Use(free: 2);                                                                   // refuses who has none left
/// var owned = tries.Buy(row => row.GlobalResBuyTimes, row => row.BuyGoldClashCost);     // one more, at the prices of the tables
/// </code>
/// </summary>
sealed class Tries(Session session, string mode)
{
    const int day = 0, used = 1, bought = 2, returned = 3;

    JsonValue Kept
    {
        get
        {
            var role = session.Role;
            if (!role.Has("tries")) role["tries"] = new();
            if (!role["tries"].Has(mode) || role["tries"][mode].Int(day) != ServerTime.Today)
                role["tries"][mode] = JsonValue.List(ServerTime.Today, 0, 0);
            return role["tries"][mode];
        }
    }

    public int Used => Kept.Int(used);
    public int Bought => Kept.Int(bought);
    public int Left(int free) => Math.Max(free + Bought + Kept.Int(returned, 0) - Used, 0);

    public void Use(int free, int count = 1)
    {
        if (count < 1 || Left(free) < count) throw new Refusal(Refusal.NotNow);
        Kept[used] = Used + count;
    }

    /// <summary>One was for nothing, through no fault of his. It counts as played all the same.</summary>
    public void Return() => Kept[returned] = Kept.Int(returned, 0) + 1;

    /// <param name="most">How many the captain's patron level allows in a day.</param>
    /// <param name="price">Of each further one.</param>
    public Belongings Buy(Func<RoleVipLevelTable, int> most, Func<ConsumeVipTable, int> price, int count = 1) =>
        Purchases.Pay(session, Kept, bought, most, price, count);
}

partial class Session
{
    internal Tries Tries(string mode) => new(this, mode);
}
