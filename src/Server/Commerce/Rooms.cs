using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The rooms behind the Dry Anchor, each open for a few days of the month. Both are asked by the same calls; the number of the month's row
/// tells which is meant.
/// </summary>
static class Rooms
{
    const int ten = 10, byGift = 2, free = 1, letter = 7, closed = 490;
    const int mostListed = 1000;

    sealed record Open(int Id, LotteryRoom Room, DateTime Start, DateTime End)
    {
        /// <summary>In server seconds; tells this year's month from last year's.</summary>
        public long Since => ServerTime.At(Start);
        /// <summary>How much of its time has passed.</summary>
        public double Passed => Math.Clamp((Now - Start) / (End - Start), 0, 1);
        public bool IsOver => Now >= End;
    }

    static DateTime Now => ServerTime.Date;

    /// <summary>Open now, or closed only just.</summary>
    static IEnumerable<Open> Shown(Session session)
    {
        var tables = session.Tables;
        return tables.Rows<ActivityLotteryTable>().Concat<LotteryRound>(tables.Rows<EquipLotteryTable>())
            .Where(round => round.IsShown(Now)).Select(round => (round.id, Times: round.Window(Now)))
            .Select(round => new Open(round.id, tables.GetLotteryRoom(round.id)!, round.Times.Start, round.Times.End));
    }
    static Open Find(Session session, int id) => Shown(session).FirstOrDefault(open => open.Id == id) ?? throw new Refusal(closed);
    static Open Enter(Session session, int id) => Find(session, id) is { IsOver: false } open ? open : throw new Refusal(closed);

    /// <summary>{ "since", "until": when the prizes are due, "day", "made": draws, "free", "freed", "points", "favour" }</summary>
    static JsonValue Kept(Session session, Open open)
    {
        var (role, id) = (session.Role, $"{open.Id}");
        if (!role.Has("rooms")) role["rooms"] = JsonValue.Map();
        if (!role["rooms"].Has(id) || role["rooms"][id].Long("since") != open.Since) role["rooms"][id] = new()
        {
            ["since"] = open.Since, ["until"] = ServerTime.At(open.End.AddHours(LotteryRoom.HoursShown)), ["day"] = 0, ["made"] = 0,
                ["free"] = 0, ["freed"] = 0, ["points"] = 0, ["favour"] = 0,
        };
        var kept = role["rooms"][id];
        if (kept.Int("day") != ServerTime.Today) (kept["day"], kept["free"]) = (ServerTime.Today, free);
        return kept;
    }

    static RoomState Told(JsonValue kept) => new()
    {
        Made = kept.Int("made"), Free = kept.Int("free"), Freed = kept.Long("freed"),
        Points = kept.Int("points"), Favour = kept.Int("favour"),
    };

    [Method("get_activity_lottery_info")]
    internal static JsonValue Info(Session session, JsonValue _)
    {
        Pay(session);
        var all = JsonValue.Map();
        foreach (var open in Shown(session)) all[$"{open.Id}"] = Told(Kept(session, open));
        return [0, all];
    }

    /// <summary>[room, 1 or 10, way of paying]; the free one comes as the second way.</summary>
    [Method("activity_lottery", "number count number", Function = FunctionID.Tavern)]
    internal static JsonValue Draw(Session session, JsonValue args)
    {
        var (open, count, way) = (Enter(session, args.Int(0)), args.Int(1), args.Int(2));
        if (count is not (1 or ten)) return Refusal.NotThere;
        var (kept, paid) = (Kept(session, open), session.Belongings);
        if (count == 1 && way == byGift && kept.Int("free") > 0) (kept["free"], kept["freed"]) = (kept.Int("free") - 1, ServerTime.Now);
        else if (open.Room.Price(way, count) is { } price) paid.Pay([price]);
        else return Refusal.NotThere;

        var (items, gains, each) = (new List<ProtoItemInfo>(), new List<int>(),
            way == byGift ? open.Room.Round.Score2 : open.Room.Round.Score1);
        for (var i = 0; i < count; i++)
        {
            items.Add(Tavern.Hand(session, Any(open.Room)));
            gains.Add(each);
        }
        (kept["made"], kept["points"], kept["favour"]) =
            (kept.Int("made") + count, kept.Int("points") + count, kept.Int("favour") + each * count);
        Ranks(session, open.Id, open.Since).Enter(session.Player, kept.Int("points"));
        var gift = session.Belongings;
        if (open.Room.Round.FixAward is [var more, ..]) gift.Give([more], count);
        return [0, new RoomDrawn
        {
            Items = [.. items], More = gift.Records.FirstOrDefault(), Paid = paid.Records, Favour = [.. gains], Room = Told(kept),
        }];
    }

    internal static ItemData Any(LotteryRoom room) => Luck.Dice.Pick(room.Things);

    /// <summary>[room, what is wanted, favour that it takes]</summary>
    [Method("activity_lottery_favourable_reward", "number number number", Function = FunctionID.Tavern)]
    internal static JsonValue Choose(Session session, JsonValue args)
    {
        var (open, id, needed) = (Enter(session, args.Int(0)), args.Int(1), args.Int(2));
        if (open.Room.Choices[needed]?.RewardItemList.FirstOrDefault(choice => choice.ID == id) is not { } choice) return Refusal.NotThere;
        var kept = Kept(session, open);
        if (kept.Int("favour") < needed) return Refusal.NotNow;
        kept["favour"] = kept.Int("favour") - needed;
        return [0, new RoomFavourSpent { Items = [Tavern.Hand(session, choice)], Favour = kept.Int("favour") }];
    }

    static Ranking Ranks(Session session, int id, long since) => new(session.Store, $"room {session.Harbour} {id} {since}", mostListed);

    /// <summary>Others draw too, most of them little.</summary>
    static IEnumerable<(long Player, long Points)> Others(Session session, double passed)
    {
        const int most = 160, step = 37;
        return MadeUp.In(session.Server, session.Harbour)
            .Select(player => (player, (long)(passed * most * Math.Pow(player * step % MadeUp.Captains / (double)MadeUp.Captains, 4))))
            .Where(entry => entry.Item2 > 0);
    }

    /// <summary>[room, places before the first, how many]</summary>
    [Method("get_activity_lottery_rank_list", "number number number")]
    internal static JsonValue List(Session session, JsonValue args)
    {
        const int longest = 100;
        var open = Find(session, args.Int(0));
        var all = Ranks(session, open.Id, open.Since).With(Others(session, open.Passed));
        var asked = all.Skip(Math.Max(args.Int(1), 0)).Take(Math.Clamp(args.Int(2), 0, longest)).Select(entry =>
        {
            var record = entry.Player == session.Player ? session.Record : People.Role(session.Server, entry.Player)["record"];
            return new LotteryRankItem
            {
                Cid = entry.Player, Score = (int)entry.Score, ServerID = (int)(entry.Player / Roles.Room), Name = record.Text("nick_name"),
                Level = record.Int("level"), VipLevel = record.Int("vip_level"), HeadID = record.Int("head_id"),
            };
        });
        return [0, new RoomRanks
        {
            Captains = [.. asked], Place = Ranking.PlaceOf(all, session.Player), Points = Kept(session, open).Int("points"),
        }];
    }

    /// <summary>Sends the prizes of rooms that have been closed for long enough. Whoever was still owed a choice gets what the month was
    /// about.</summary>
    internal static void Pay(Session session)
    {
        if (!session.Role.Has("rooms")) return;
        foreach (var (id, kept) in session.Role["rooms"].Pairs.Where(room => room.Value.Long("until") <= ServerTime.Now).ToArray())
        {
            if (kept.Int("points") == 0 || session.Tables.GetLotteryRoom(int.Parse(id)) is not { } room) continue;
            var place = session.Server.Upkeep.Do($"lists/room {session.Harbour} {id}", () => Ranking.PlaceOf(
                Ranks(session, int.Parse(id), kept.Long("since")).With(Others(session, passed: 1)), session.Player), otherwise: 0);
            var prizes = Prizes(room.Ranks?.RankItems, place, Ranges.Holds)
                .Concat(Prizes(room.Ranks?.ScoreItems, kept.Int("points"), (range, points) => points >= range[0])).ToList();
            if (room.Threshold(0) is > 0 and var needed)
                for (var favour = kept.Int("favour"); favour >= needed; favour -= needed)
                    prizes.Add(room.Choices[needed]!.RewardItemList[0]);
            // The rest of it stays, or its free draw would come back with a clock that is set back.
            (kept["points"], kept["favour"]) = (0, 0);
            // Free rounds alone earn no share, so no letter speaks of one.
            if (prizes.Count > 0) Mail.Send(session.Role, session.Design, letter, room.Round is ActivityLotteryTable ? 1 : 2, prizes);
        }
    }

    /// <summary>The best of the bands that are reached.</summary>
    static IEnumerable<ItemData> Prizes(ActivityRankItem[]? bands, int reached, Func<int[], int, bool> fits) =>
        bands?.Where(band => band.RankRange.Length > 0 && fits(band.RankRange, reached))
            .MaxBy(band => band.RankRange[0])?.RewardList ?? [];
}
