using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

// Who has come farthest today, and ever. Each morning a pelican brings what the day before was worth.
static partial class Expedition
{
    const string best = "expedition ever";
    const int daysKept = 8, company = 12, longestList = 100;

    static Ranking List(Session session, int day) =>
        Ranking.Of(session.Store, "expedition", "day", day, daysKept, longestList);

    static void Score(Session session, int points)
    {
        List(session, ServerTime.Today).Enter(session.Player, points);
        new Ranking(session.Store, best, 1).Enter(session.Player, points);
    }

    static (long Player, long Score)[] Ranks(Session session, int day) => List(session, day).With(Others(session, day));

    static IEnumerable<(long Player, long Score)> Others(Session session, int day) => session.Tables.Rows<ServerNameDesTable>()
        .SelectMany(harbour => MadeUp.In(session.Server, harbour.id).Take(company))
        .Select(player => (player, Points(MadeUp.Level(session.Server, player), player, day)));
    // Whoever clears one sea stands among them; two may be worth the top.
    // By a prime, or captains of many harbours would have sailed alike.
    static long Points(int level, long player, int day) => level * 60 + (player * 7919 + day * 104_729L) % 6007;

    static ExpeditionRank Row(Session session, long player, long score)
    {
        var role = People.Role(session.Server, player);
        var record = role["record"];
        return new()
        {
            Player = (int)player, Points = (int)score, Harbour = (int)(player / Roles.Room), Name = record.Text("nick_name"),
            Level = record.Int("level"), Patron = record.Int("vip_level"), GuildName = People.GuildOf(session.Server, role),
            Portrait = record.Int("head_id"),
        };
    }

    /// <summary>[first, count]</summary>
    [Method("get_yuanzheng_rank_list", "number number")]
    internal static JsonValue Farthest(Session session, JsonValue args)
    {
        var ranks = Ranks(session, ServerTime.Today);
        return [0, new ExpeditionRanks
        {
            Captains = [.. ranks.Part(args, longestList).Select(entry => Row(session, entry.Player, entry.Score))],
            Place = Ranking.PlaceOf(ranks, session.Player), Points = Kept(session).Int("points"),
        }];
    }

    /// <summary>The best day that anybody has ever had.</summary>
    [Method("get_yuanzheng_his_user_rank")]
    internal static JsonValue Best(Session session, JsonValue _)
    {
        var harbour = session.Tables.Rows<ServerNameDesTable>().Select(row => row.id).DefaultIfEmpty(session.Harbour).Last();
        // No day of those whom the server has made up is worth more.
        const int legend = 10_210;
        return new Ranking(session.Store, best, 1).With(MadeUp.In(session.Server, harbour).Take(1)
            .Select(player => (player, (long)legend))) is [var first, ..]
            ? [0, Row(session, first.Player, first.Score)] : [0, JsonValue.List()];
    }

    /// <summary>For the last day on which the captain was out: by place, or else by points.</summary>
    internal static void Pay(Session session)
    {
        Ranking.Close(session.Server, "expedition", "day", ServerTime.Today, daysKept, longestList, day => Others(session, day));
        if (!session.Role.Has("expedition") || session.Role["expedition"] is not { } kept || kept.Int("day") == ServerTime.Today
            || kept.Int("points") is not (> 0 and var points)) return;
        var (day, tables) = (kept.Int("day"), session.Tables);
        var place = Ranking.PlaceIn(session.Store, "expedition", day, session.Player);
        var bands = tables.GetAllYuanzhengRankRewardList();
        var prize = bands.FirstOrDefault(band => place > 0 && band.RankRange[0] < longestList && band.Holds(place))
            ?? bands.FirstOrDefault(band => band.RankRange[0] >= longestList && band.Holds(points));
        kept["points"] = 0;
        if (prize is not null) Mail.Send(session.Role, session.Design, letter, 1, prize.RankRewards);
    }
}
