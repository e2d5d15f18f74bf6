using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>The sorting table: for half an hour a day all harbours look for the same three papers of twelve, once in each round.</summary>
static class Puzzle
{
    const int gullsForLevel = 100, glintsForFirst = 2, firstRounds = 5, rows = 100;

    /// <summary>
    /// Today's round, from 1 on, and the milliseconds since one may pick; below 0 before. Round 0 while the table is closed.
    /// </summary>
    /// <param name="ago">The round of so many seconds ago.</param>
    static (int Round, int Since) Clock(Session session, int ago = 0)
    {
        if (session.Tables.GetTursinaCardOpenTimeTable() is not { } row) return default;
        var (now, start, length) = (ServerTime.Date.TimeOfDay.TotalSeconds - ago, row.Begins, row.ready_time + row.picking_time);
        var passed = now - start;
        if (length <= 0 || passed < 0 || now >= row.Ends) return default;
        return ((int)(passed / length) + 1, (int)((passed % length + ago - row.ready_time) * 1000));
    }

    /// <summary>Rounds of today that are over, also when the table has closed.</summary>
    static int Over(Session session)
    {
        if (session.Tables.GetTursinaCardOpenTimeTable() is not { } row
            || row.ready_time + row.picking_time is not (> 0 and var length)) return 0;
        var (start, end, now) = (row.Begins, row.Ends,
            (ServerTime.Date - DateOnly.FromDayNumber(ServerTime.Today).ToDateTime(default)).TotalSeconds);
        return (int)Math.Max((Math.Min(now, end) - start) / length, 0);
    }

    /// <summary>The same papers for everybody, with three among them that belong together.</summary>
    internal static int[] Deal(int day, int round)
    {
        for (var seed = day * 1000 + round; ; seed += 500_000_000)
        {
            var dice = new Random(seed);
            var dealt = Enumerable.Range(1, PaperRules.Kinds).OrderBy(_ => dice.Next()).Take(PaperRules.Dealt).ToArray();
            if (dealt.Any(one => dealt.Any(two => two > one && dealt.Any(three => three > two && Match(one, two, three))))) return dealt;
        }
    }

    static bool Match(int one, int two, int three) => PaperRules.Match(PaperRules.Properties, one, two, three);

    /// <summary>Of today: { "day", "players": { number: [rounds, best time, last round] } }</summary>
    static JsonValue Board(Session session)
    {
        var board = session.Store.OrAnew("puzzle");
        if (board.Int("day", 0) != ServerTime.Today) (board["day"], board["players"]) = (ServerTime.Today, JsonValue.Map());
        return board["players"];
    }

    sealed record Found(long Player, int Rounds, int Best);

    /// <summary>
    /// Everybody who has found something today. Some of the made-up captains sit at the table too, and answer when a round is over.
    /// </summary>
    static Found[] Everybody(Session session)
    {
        const int oneIn = 5, right = 60, quickest = 3600, slowest = 30_000;
        var rounds = Over(session);
        Found Guess(long player)
        {
            var dice = new Random((int)(player + ServerTime.Today));
            var own = dice.Next(quickest, slowest / 2);
            var times = Enumerable.Range(0, rounds).Select(_ => dice.Next(100) < right ? dice.Next(own, slowest) : 0)
                .Where(time => time > 0).ToArray();
            return new(player, times.Length, times.DefaultIfEmpty().Min());
        }

        var real = Board(session).Pairs.Select(entry => new Found(long.Parse(entry.Key), entry.Value.Int(0), entry.Value.Int(1)));
        var madeUp = MadeUp.In(session.Server, session.Harbour).Where(player => (player + ServerTime.Today) % oneIn == 0).Select(Guess);
        return [.. real.Concat(madeUp.Where(one => one.Rounds > 0)).OrderBy(one => one.Best)];
    }

    /// <summary>What the player has found today: [rounds, best time, last round].</summary>
    static JsonValue Mine(Session session) =>
        Board(session) is var board && board.Has($"{session.Player}") ? board[$"{session.Player}"] : [0, int.MaxValue, 0];

    static JsonValue Record(Session session, long player) =>
        player == session.Player ? session.Record : People.Role(session.Server, player)["record"];

    static PaperLeader? Leader(Session session, Found? best, Func<Found, int> value)
    {
        if (best is null) return null;
        var record = Record(session, best.Player);
        return new()
        {
            Harbour = (int)(best.Player / Roles.Room), Name = record.Text("nick_name"), Portrait = record.Int("head_id"),
            Value = value(best),
        };
    }

    [Method("ursinacard_get_cards")]
    internal static JsonValue Cards(Session session, JsonValue _)
    {
        if (Clock(session) is not { Round: > 0 and var round }) return Refusal.NotNow;
        var (players, mine) = (Everybody(session), Mine(session));
        return [0, new PapersDealt
        {
            Round = round, Papers = Deal(ServerTime.Today, round),
            Most = Leader(session, players.MaxBy(one => one.Rounds), one => one.Rounds),
            Quickest = Leader(session, players.FirstOrDefault(), one => one.Best), Rounds = mine.Int(0),
            Best = mine.Int(0) > 0 ? mine.Int(1) : 0,
        }];
    }

    [Method("ursinacard_validate_result", "number number number")]
    internal static JsonValue Answer(Session session, JsonValue args)
    {
        var ((round, since), picked, mine) = (Clock(session), args.Take(3).Select(card => card.Int()).ToArray(), Mine(session));
        if (round == 0 || since < 0) (round, since) = Clock(session, ServerTime.OnItsWay);
        if (round == 0 || since < 0 || mine.Int(2) == round) return Refusal.NotNow;
        if (picked.Distinct().Count() != 3 || picked.Except(Deal(ServerTime.Today, round)).Any()
            || !Match(picked[0], picked[1], picked[2]))
            return Refusal.NotThere;
        Board(session)[$"{session.Player}"] = mine = JsonValue.List(mine.Int(0) + 1, Math.Min(mine.Int(1), since), round);
        var times = Everybody(session).Select(one => one.Best).ToArray();
        var (owned, gain, first) = (session.Belongings, session.Record.Int("level") * gullsForLevel, mine.Int(0) <= firstRounds);
        owned.Give(Money.Gulls, gain);
        if (first) owned.Give(Money.Glints, glintsForFirst);
        var won = new List<ProtoItemInfo> { new(gulls, currency, gain) };
        if (first) won.Add(new(glints, currency, glintsForFirst));
        var (rank, others) = (Array.IndexOf(times, mine.Int(1)) + 1, times.Length - 1);
        var beaten = others == 0 ? 100 : (times.Length - rank) * 100 / others;
        return [0, new PapersFound
        {
            Quickest = times[0], Time = since, Best = mine.Int(1), Place = rank, Beaten = beaten, Rounds = mine.Int(0),
            Won = [.. won], Changes = owned.Records,
        }];
    }

    /// <summary>[places before the first, how many]: the quickest, with the time of each.</summary>
    [Method("ursincard_get_rank_list", "number number")]
    internal static JsonValue Ranks(Session session, JsonValue args) =>
        [0, Writing.List(Everybody(session).Part(args, rows).Select(one =>
        {
            var record = Record(session, one.Player);
            return new ProtoUrsinaCardRankItem
            {
                cost_time = one.Best, server_id = (int)(one.Player / Roles.Room), cid = one.Player,
                head_icon_id = record.Int("head_id"), nick_name = record.Text("nick_name"),
            };
        }))];
}
