namespace Velmora.Tables;

/// <summary>A lottery that runs for a time, with everything that the tables say of it.</summary>
/// <param name="Things">What a draw may bring. Each entry is as likely as any other.</param>
public sealed record LotteryRoom(LotteryRound Round, ItemData[] Things, ItemData[] Featured, Keyed<stLotteryScore> Choices,
    LotteryRanks? Ranks)
{
    /// <summary>Its prizes have been given then.</summary>
    public const int HoursShown = 12;

    /// <summary>Of all draws the share that brings this.</summary>
    public double Chance(Func<ItemData, bool> of) => Things.Length == 0 ? 0 : Things.Count(of) / (double)Things.Length;

    /// <summary>The highest threshold that is reached, or the first one on the way to it; 0 without any.</summary>
    public int Threshold(int favour) => Threshold(Choices.Keys, favour);
    /// <summary>The same for the tavern, whose choices stand in a table of their own.</summary>
    public static int Threshold(IEnumerable<int> steps, int favour) =>
        steps.Where(step => step <= favour).DefaultIfEmpty(steps.DefaultIfEmpty().Min()).Max();

    /// <summary>What a draw costs in the first way or in the second; null when there is no such way.</summary>
    public ItemData? Price(int way, int draws)
    {
        const int ten = 10, hundred = 100;
        if ((way == 1 ? Round.ConsueItemList1 : Round.ConsueItemList2) is not [var one, ..]) return null;
        return draws < ten ? one : new(one.ID, one.Type, one.Count * Round.Discount * ten / hundred);
    }
}

partial class LotteryRound
{
    const int dated = 14;

    /// <summary>When it runs: now, or the next time. Dates that begin with the month hold for every year.</summary>
    public (DateTime Start, DateTime End) Window(DateTime now)
    {
        for (var year = now.Year; ; year++)
        {
            var (start, end) = (Read(StartTime, year), Read(EndTime, year));
            if (StartTime?.Length >= dated || end == default || end.AddHours(LotteryRoom.HoursShown) >= now) return (start, end);
        }
    }

    /// <summary>It is open, or has closed only just.</summary>
    public bool IsShown(DateTime now) => Window(now) is var (start, end) && start < now && now < end.AddHours(LotteryRoom.HoursShown);

    static DateTime Read(string? text, int year) => TableDate.Find(text, year) ?? default;
}

partial class DataTableMgr
{
    /// <summary>By the number of a row in "activity_lottery" or "equip_lottery"; the two share their numbers out.</summary>
    public LotteryRoom? GetLotteryRoom(int id) => GetActivityLotteryTable(id) is { } heroes
        ? Room(heroes, GetActivityLotteryItemTable(id), GetActivityLotteryScoreTable(id), GetActivityLotteryRankTable(id))
        : GetEquipLotteryTable(id) is { } pieces
            ? Room(pieces, GetEquipLotteryItemTable(id), GetEquipLotteryScoreTable(id), GetEquipLotteryRankTable(id)) : null;

    /// <summary>The share of all draws that brings each thing, promised ones included.</summary>
    public Dictionary<int, double> Odds(LotteryGroupTable.stLotteryGroupItem offer)
    {
        var (odds, cycle) = (new Dictionary<int, double>(), offer.SpecialGroup.Aggregate(1, (all, promise) => all * promise[0]));
        foreach (var pool in Enumerable.Range(1, cycle).Select(offer.Pool))
        {
            var parts = GetLotteryItemGroupTable(pool)?.SubGroupIdList ?? [];
            foreach (var things in parts.Select(part => GetLotteryItemTable(part)?.data ?? []))
                foreach (var thing in things) odds[thing.ItemID] = odds.GetValueOrDefault(thing.ItemID)
                    + 1d / cycle / parts.Length / things.Length;
        }
        return odds;
    }

    static LotteryRoom Room(LotteryRound round, LotteryPools? pools, LotteryScores? scores, LotteryRanks? ranks)
    {
        ItemData[] Pool(int id) => pools?.data[id]?.Item ?? [];
        return new(round, [.. new[] { round.NormalGroupId, round.SpecialGroupId }.Distinct().SelectMany(Pool)],
            Pool(round.SpecialGroupId), scores?.data ?? [], ranks);
    }
}
