using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

// Who has earned most this week, and grudges.
static partial class Freight
{
    const int weeksKept = 3, longestList = 1000, letter = 6, days = 7;
    const string ever = "freight ever";

    static Ranking List(Session session, int week) =>
        Ranking.Of(session.Store, "freight", "week", week, weeksKept, longestList);

    /// <summary>A score counts for the week in which it is earned.</summary>
    internal static void Score(Session session, int points)
    {
        Pay(session);
        var kept = Kept(session.Role);
        kept["score"] = kept.Int("score") + points;
        kept["best"] = Math.Max(kept.Int("best"), kept.Int("score"));
        List(session, ServerTime.Week).Enter(session.Player, kept.Int("score"));
        new Ranking(session.Store, ever, 1).Enter(session.Player, kept.Int("score"));
    }

    /// <summary>Others earn something every day.</summary>
    static IEnumerable<(long Player, long Score)> Others(Session session, int week)
    {
        var day = week == ServerTime.Week ? ServerTime.Weekday : days;
        return session.Tables.Rows<ServerNameDesTable>().SelectMany(harbour => MadeUp.In(session.Server, harbour.id))
            .Select(player => (player, (MadeUp.Level(session.Server, player) * 6 + (player * 7919 + week * 131L) % 179) * day / days));
    }

    static (long Player, long Score)[] Ranks(Session session, int week) => List(session, week).With(Others(session, week));

    internal static (long Player, long Score) Best(Session session)
    {
        const int legend = 655;
        var harbour = session.Tables.Rows<ServerNameDesTable>().Select(row => row.id).DefaultIfEmpty(session.Harbour).First();
        return new Ranking(session.Store, ever, 1).With(MadeUp.In(session.Server, harbour).Skip(6).Take(1)
            .Select(player => (player, (long)legend))).FirstOrDefault();
    }

    static FreightRank Row(Session session, (long Player, long Score) entry)
    {
        var record = People.Role(session.Server, entry.Player)["record"];
        return new()
        {
            Captain = entry.Player, Harbour = (int)(entry.Player / Roles.Room), Name = record.Text("nick_name"),
            Portrait = record.Int("head_id"), Level = record.Int("level"), PatronLevel = record.Int("vip_level"), Score = (int)entry.Score,
        };
    }

    /// <summary>[first, count]</summary>
    [Method("freight_get_rank_list", "number number")]
    internal static JsonValue Places(Session session, JsonValue args)
    {
        const int most = 100;
        Pay(session);
        var ranks = Ranks(session, ServerTime.Week);
        var wanted = ranks.Part(args, most);
        return [0, new FreightRanks
        {
            Rows = [.. wanted.Select(entry => Row(session, entry))],
            // Whoever has earned something has a place, if only behind the list.
            Own = Ranking.PlaceOf(ranks, session.Player) is > 0 and var place ? place
                : Kept(session.Role).Int("score") > 0 ? ranks.Length + 1 : 0,
        }];
    }

    [Method("freight_history_max_score_info")]
    internal static JsonValue Legend(Session session, JsonValue _) => Best(session) is { Player: > 0 } best ? [0, Row(session, best)]
        : [0, JsonValue.List()];

    /// <summary>On Monday a letter comes for the place of the week before, and everybody begins anew.</summary>
    internal static void Pay(Session session)
    {
        Ranking.Close(session.Server, "freight", "week", ServerTime.Week, weeksKept, longestList, week => Others(session, week));
        if (!session.Role.Has("freight") || session.Role["freight"] is not { } kept || kept.Int("week") == ServerTime.Week) return;
        var (week, score) = (kept.Int("week"), kept.Int("score"));
        (kept["week"], kept["score"]) = (ServerTime.Week, 0);
        if (score < 1) return;
        var place = Ranking.PlaceIn(session.Store, "freight", week, session.Player);
        var prize = session.Tables.GetFreightRankInfoTable(1)?.data.FirstOrDefault(
            band => band.RankRange.Holds(place));
        if (prize is not null) Mail.Send(session.Role, session.Design, letter, 1, prize.RankRewards);
    }

    /// <summary>What a captain has taken and nobody has fetched back.</summary>
    /// <param name="when">0 for the last time.</param>
    internal static JsonValue? Grudge(Session session, long robber, long when) =>
        Kept(session.Role)["log"]
            .FirstOrDefault(entry => IsOpen(entry) && entry.Long(3) == robber && (when == 0 || entry.Long(1) == when));

    internal static void FetchBack(Session session, long robber, long when, Belongings owned)
    {
        if (Grudge(session, robber, when) is not { } entry) return;
        entry[5] = 1;
        // What counts twice at home was missing there twice.
        owned.Give(Money.Gulls, entry.Long(4) * (entry.Int(6, 0) + 1));
    }
}
