using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Badges that are won by chance.</summary>
static class BadgePrizes
{
    /// <summary>Any badge with so many stars; none where the tables know none.</summary>
    internal static int? Any(Session session, int stars)
    {
        var fitting = session.Tables.Rows<BadgeTable>()
            .Where(badge => badge.Items is [var first, ..] && first.Star == stars).ToArray();
        return fitting.Length == 0 ? null : Luck.Dice.Pick(fitting).ID;
    }
}
