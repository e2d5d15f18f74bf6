namespace Velmora.Tables;

/// <summary>A kind of hero draw: 1 and 2 for gold, 3 and 4 for diamonds, one or ten at once.</summary>
[Table("lottery_group")]
public sealed partial class LotteryGroupTable : TableBase
{
    /// <summary>By the least player level, then by the least VIP level.</summary>
    [Column(Whole = true)] public Keyed<Keyed<stLotteryGroupItem>> Items;

    /// <summary>What holds at these levels; null when nothing does.</summary>
    public stLotteryGroupItem? For(int level, int vip) => Reached(Reached(Items, level), vip);
    static T? Reached<T>(Keyed<T>? steps, int level) where T : class =>
        steps?[steps.Keys.Where(step => step <= level).DefaultIfEmpty(0).Max()];

    public sealed partial class stLotteryGroupItem : TableRecord
    {
        /// <summary>The share of the price that is asked, in percent.</summary>
        [Column(Optional = true)] public int Discount;
        /// <summary>Seconds between free draws.</summary>
        [Column(Optional = true)] public int FreeTime;
        /// <summary>A row of "lottery_item_group".</summary>
        [Column(Optional = true)] public int NormalGroupId;
        [Column(Optional = true, NullIsEmpty = true)] public ItemData[] ConsumeItemList;
        /// <summary>Number of draws, and the pool that they then come from.</summary>
        [Column(Optional = true, NullIsEmpty = true, By = nameof(Lists))] public int[][] SpecialGroup;
        /// <summary>Each begins with the favour that a draw may give.</summary>
        [Column(Optional = true, NullIsEmpty = true, By = nameof(Lists))] public int[][] Favourable;

        /// <summary>With the discount.</summary>
        public int Price => ConsumeItemList is [var cost, ..] ? (int)((long)cost.Count * Discount / 100) : 0;

        /// <summary>The pool of the draw with this number: every so many come from a better one.</summary>
        public int Pool(int number) =>
            SpecialGroup.Where(promise => number % promise[0] == 0).Select(promise => promise[1]).LastOrDefault(NormalGroupId);

        static int[][] Lists(JsonValue lists) => [.. Bundle.Places(lists).Where(list => !list.IsNone).Select(Bundle.Ints)];
    }
}

/// <summary>A pool: rows of "lottery_item".</summary>
[Table("lottery_item_group")]
public sealed partial class LotteryItemGroupTable : TableBase
{
    [Column(Whole = true, EachUnder = "SubGroupID")] public int[] SubGroupIdList;
}

[Table("lottery_item")]
public sealed partial class LotteryItemTable : TableBase
{
    [Column(Whole = true)] public stLItemParam[] data;

    public sealed partial class stLItemParam : TableRecord
    {
        public int ItemID, ItemNum, ItemType;
    }
}

/// <summary>The heroes to choose from once favour has reached the row's id.</summary>
[Table("lottery_favourable")]
public sealed partial class LotteryFavourableTable : TableBase
{
    [Column(Optional = true)] public ItemData[] AddItemList, ConsumeItemList;
}

/// <summary>A lottery that runs for a time, by activity group.</summary>
public abstract partial class LotteryRound : TableBase
{
    public int Discount, NormalGroupId, SpecialGroupId, Score1, Score2;
    public ItemData[] ConsueItemList1, ConsueItemList2, FixAward;
    [Column(Or = "20000101000000")] public string? StartTime;
    [Column(Or = "23000101000000")] public string? EndTime;
}

[Table("activity_lottery")] public sealed partial class ActivityLotteryTable : LotteryRound;
[Table("equip_lottery")] public sealed partial class EquipLotteryTable : LotteryRound;

/// <summary>The pools of such a lottery.</summary>
public abstract partial class LotteryPools : TableBase
{
    [Column(Whole = true)] public Keyed<stLotteryPool> data;
}

public sealed partial class stLotteryPool : TableRecord
{
    [Column(Whole = true, Values = true, EachUnder = "Item")] public ItemData[] Item;
}

[Table("activity_lottery_item")] public sealed partial class ActivityLotteryItemTable : LotteryPools;
[Table("equip_lottery_item")] public sealed partial class EquipLotteryItemTable : LotteryPools;

/// <summary>What may be chosen, by the favour that is needed.</summary>
public abstract partial class LotteryScores : TableBase
{
    [Column(Whole = true)] public Keyed<stLotteryScore> data;
}

public sealed partial class stLotteryScore : TableRecord
{
    public ItemData[] RewardItemList;
}

[Table("activity_lottery_score")] public sealed partial class ActivityLotteryScoreTable : LotteryScores;
[Table("equip_lottery_score")] public sealed partial class EquipLotteryScoreTable : LotteryScores;

/// <summary>Rewards by rank and by score.</summary>
public abstract partial class LotteryRanks : TableBase
{
    [Column("1", Optional = true, By = nameof(Bands))] public ActivityRankItem[] RankItems;
    [Column("2", Optional = true, By = nameof(Bands))] public ActivityRankItem[] ScoreItems;

    protected static ActivityRankItem[] Bands(JsonValue bands) =>
        bands.Kind == JsonKind.Map ? Bundle.Values(bands, Bundle.One<ActivityRankItem>) : [];

    /// <summary>By the first rank; bands without one come last.</summary>
    protected void Sort()
    {
        RankItems = [.. RankItems.OrderBy(First)];
        ScoreItems = [.. ScoreItems.OrderBy(First)];
        static long First(ActivityRankItem item) => item.RankRange is [var first, ..] ? first : long.MaxValue;
    }
}

public sealed partial class ActivityRankItem : TableRecord
{
    [Column(Optional = true, Lenient = true)] public int[] RankRange;
    [Column("RewardItemList", Optional = true)] public ItemData[] RewardList;
}

[Table("activity_lottery_rank", BadRow = BadRow.EndsTable, Complaint = "解析 ActivityLotteryRankTable 表格失败：{1}")]
public sealed partial class ActivityLotteryRankTable : LotteryRanks
{
    public override void Deserialize(TableReader stream) { ReadColumns(stream); Sort(); }
}

[Table("equip_lottery_rank", BadRow = BadRow.EndsTable, Complaint = "解析 EquipLotteryRankTable 表格失败：{1}")]
public sealed partial class EquipLotteryRankTable : LotteryRanks
{
    public override void Deserialize(TableReader stream) { ReadColumns(stream); Sort(); }
}

[Table("turn_table")]
public sealed partial class LuckyRouletteTable : TableBase
{
    [Column("point_cost")] public int MaxWish;
    [Column("refresh_cost")] public int RefreshCost;
}

/// <summary>What a turn costs, by how many were taken.</summary>
[Table("turn_table_play_cost", Lookup = "GetLuckyRouletteTable2")]
public sealed partial class LuckyRouletteTables : TableBase
{
    [Column("cost")] public int GoCost;
    [Column("play_times", By = nameof(First))] public int StartTimes;
    [Column("play_times", By = nameof(Last))] public int EndTimes;

    static int First(int[] range) => Bundle.Range(range).First;
    static int Last(int[] range) => Bundle.Range(range).Last;
}
