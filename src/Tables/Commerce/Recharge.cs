/*
 * Holds the rows for offers and rewards tied to recharging: first-recharge offers, funds and their
 * gifts, points returned on a charge, and a ranking with its days and reward bands. The types are
 * mainly columns named by attributes. The only logic is a few index helpers on the point and
 * ranking rewards, which read the loaded arrays directly and answer -1 or null when the outer
 * index is past the end.
 */
namespace Velmora.Tables;

/// <summary>An offer for the first recharge.</summary>
[Table("recharge_activity")]
public sealed partial class NewShouChongTable : TableBase
{
    [Column("cost")] public int chargeNum;
    [Column("show_money")] public int valueNum;
    [Column("start_time")] public string? startTime;
    [Column("end_time")] public string? endTime;
    [Column("title_icon")] public string? iconTitle;
    [Column("reward")] public ItemData[] Items;
}

[Table("fund_activity")]
public sealed partial class FundActivityTable : TableBase
{
    public string? ActivityName, StartTime, EndTime;
    public int ActivityType, VipLevel, SubGroupId;
    public string? ActivityDescribe;
    public int Enable, ActivityCondition;
}

[Table("fund_activity_gift")]
public sealed partial class FundActivityGiftTable : TableBase
{
    [Column(Whole = true)] public stFundActivityGiftParam[] data;
}

public sealed partial class stFundActivityGiftParam : TableRecord
{
    public int ActivitySubId, ActivityCondition;
    public ItemData[] GiftList;
}

/// <summary>No table uses it.</summary>
[Table]
public sealed partial class NDayContinuousChargeActivityTable : TableBase
{
    [Column(Whole = true)] public Keyed<stNDayContinuousChargeActivityParam> data;
}

public sealed partial class stNDayContinuousChargeActivityParam : TableRecord
{
    public int ChargeAmountLimit;
    public ItemData[] Rewards;
}

/// <summary>No table uses it.</summary>
[Table]
public sealed partial class DailyConsumeActivityRewardTable : TableBase
{
    [Column(Whole = true)] public Keyed<stDailyConsumeActivityRewardParam> data;
}

public sealed partial class stDailyConsumeActivityRewardParam : TableRecord
{
    public int Credits;
    [Column("Image")] public string? BoxImage;
    public ItemData[] Rewards;
}

/// <summary>What comes back of a charge, by points.</summary>
[Table("recharge_point_reward")]
public sealed partial class RechargePointRewardTable : TableBase
{
    [Column("point_range")] public int[] PointRange;
    [Column("return_percent")] public int returnPercent;

    /// <summary>
    /// The cast turns a negative idx into a very large number, so one comparison covers both ends.
    /// With two entries, idx 1 gives the second, while 2 and -1 both give -1.
    /// </summary>
    public int GetPointRange(int idx) => (uint)idx < (uint)PointRange.Length ? PointRange[idx] : -1;
}

/// <summary>A day of the recharge ranking.</summary>
[Table("recharge_rank_config")]
public sealed partial class RechargeRankConfigTable : TableBase
{
    [Column("end_time")] public string? endTime;
    [Column("start_time")] public string? startTime;
    [Column("min_point")] public int minPoint;

    /// <summary>
    /// The row's id is the day itself, so a day's settings are found by looking up its number.
    /// </summary>
    public int dayNum => id;
}

/// <summary>Rewards of the recharge ranking by rank.</summary>
[Table("recharge_rank_reward")]
public sealed partial class RechargeRankRewardTable : TableBase
{
    /// <summary>
    /// A band's place in this list is the idx that the methods below take. It is a position, not a
    /// rank; the ranks stand in RankRange.
    /// </summary>
    [Column(Whole = true)] public stRechargeRankRewardParam[] RechargeRewardList;

    public sealed partial class stRechargeRankRewardParam : TableRecord
    {
        [Column("rank_range")] public int[] RankRange;
        [Column("reward")] public ItemData[] Items;
    }

    /// <summary>
    /// Null means that there is no such band; idx must be 0 or more.
    /// </summary>
    public ItemData[]? GetRewardByIndex(int idx) => idx < RechargeRewardList.Length ? RechargeRewardList[idx].Items : null;
    /// <summary>
    /// Only idx past the end gives null. The caller keeps jdx below GetRewardLengthByIndex(idx), or
    /// the array access throws.
    /// </summary>
    public ItemData? GetRewardByDoubleIndex(int idx, int jdx) =>
        idx < RechargeRewardList.Length ? RechargeRewardList[idx].Items[jdx] : null;
    /// <summary>
    /// Tells a missing band, -1, from a band without items, 0.
    /// </summary>
    public int GetRewardLengthByIndex(int idx) => idx < RechargeRewardList.Length ? RechargeRewardList[idx].Items.Length : -1;
    /// <summary>
    /// As above, -1 answers only for idx; jdx must be a place that exists in the band's RankRange.
    /// </summary>
    public int GetRankRangeByDoubleIndex(int idx, int jdx) =>
        idx < RechargeRewardList.Length ? RechargeRewardList[idx].RankRange[jdx] : -1;
    /// <summary>
    /// The number of bands, the same for every idx.
    /// </summary>
    public int GetLengthByIndex(int idx) => RechargeRewardList.Length;
}
