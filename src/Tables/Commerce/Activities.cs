namespace Velmora.Tables;

/// <summary>What runs when. The bundle keeps these by type and group; nobody asks for them by id.</summary>
[Table("activities_summary", Lookup = "", Grouped = true)]
public sealed partial class ActivitiesSummaryTable : TableBase
{
    public string? ActivityDescribe, ActivityName, ActivityTable;
    [Column(Optional = true, NullIsEmpty = true)] public string? ActivityIcon;
    [Column(FileOnly = true)] public int ActivityType, ActivityGroupId;
    /// <summary>Local times of 14 digits: year, month, day, hour, minute, second.</summary>
    public string? StartTime, EndTime;
    public int Level, VipLevel, ServerOpenInterval, Enable;
    [Column(Optional = true, NullIsEmpty = true)] public string? ActivityBG;
    /// <summary>Above 0: part of a festival.</summary>
    public int ActivityLabel;
    [Column("ContentBG")] public string? ActivityContentBG;
    public int Announce;

    public override void InGroup(int group, int key) => (ActivityType, ActivityGroupId) = (group, key);
}

[Table("time_limited_activity")]
public sealed partial class TimeLimitActivityTable : TableBase
{
    [Column("Name")] public string? ActivityName;
    public int ActivityType, Enable;
    public string? StartTime, EndTime;

    public int ActivityId => id;
}

/// <summary>An offer of such an activity. Two activities may use the same sub id.</summary>
[Table("time_limited_activity_detail", Lookup = "", Grouped = true, WithoutId = true)]
public sealed partial class TimeLimitActivityDetailTable : TableBase
{
    [Column(FileOnly = true)] public int ActivityId, ActivitySubId;
    public int ActivitySubType;
    [Column("CurrentPrice")] public int Price;
    [Column("OriginalPrice")] public int OrigPrice;
    public int Cost, Duration;
    public string? Icon;
    [Column(NullIsEmpty = true)] public ItemData[] Rewards;

    public override void InGroup(int group, int key) => (ActivityId, ActivitySubId) = (group, key);
}

/// <summary>All activities of one type and group.</summary>
[Table("vip_activity", Lookup = "", Grouped = true, BadRow = BadRow.EndsTable)]
public sealed partial class VipActivityTable : TableBase
{
    [Column(FileOnly = true)] public int ActivityType, ActivityGroupId;
    [Column(Whole = true, By = nameof(Activities))] public stVipActivityParam[] data;

    static stVipActivityParam[] Activities(Keyed<stVipActivityParam> activities)
    {
        foreach (var (id, activity) in activities) activity.ActivityId = id;
        return [.. activities.Values];
    }

    public override void InGroup(int group, int key) => (ActivityType, ActivityGroupId) = (group, key);

    public override void Parse(JsonValue value)
    {
        ParseColumns(value);
        foreach (var activity in data) (activity.ActivityType, activity.ActivityGroupId) = (ActivityType, ActivityGroupId);
    }
}

public sealed partial class stVipActivityParam : TableRecord
{
    [Column(FileOnly = true)] public int ActivityId;
    public int ActivityNum;
    [Column(FileOnly = true)] public int ActivityType, ActivityGroupId;
    [Column(NullIsEmpty = true)] public int[] ExtraArgs;
    public ItemData[] GiftList;
}

[Table("vip_activity_might_rank")]
public sealed partial class VipActivityMightRankTable : TableBase
{
    [Column(AnyText = true)] public string? ActivityDescribe, ActivityName;
    public int ActivityType, Enable;
    public string? EndTime;
    public int Groupid;
    public string? StartTime;
}

[Table("vip_activity_might_rank_reward")]
public sealed partial class VipActivityMightRankRewardTable : TableBase
{
    public int Groupid, ExtraMightLimit;
    public int[] Rankrange;
    public ItemData[] Rewards, ExtraRewards;
}

[Table("vip_activity_might_feedback_reward")]
public sealed partial class VipActivityMightFeedBackRewardTable : TableBase
{
    public int MightLimit;
    public ItemData[] Rewards;
}

public abstract partial class RouletteActivity : TableBase
{
    public string? ActivityName, StartTime, EndTime;
    public int ActivityType, ActivityNum, Groupid, Enable;
    public string? ActivityDescribe;
}

[Table("vip_activity_roulette")] public sealed partial class VipActivityRouletteTable : RouletteActivity;
[Table(BadRow = BadRow.FailsTable)] public sealed partial class ActivitiesRouletteTable : RouletteActivity;

public abstract partial class RouletteReward : TableBase
{
    public int Groupid, IIndex, Cost;
    /// <summary>The first number of each reward, under the cost.</summary>
    [Column("Rewards", By = nameof(Firsts))] public Keyed<int[]> CostRewards;

    protected static Keyed<int[]> Firsts(int[][] rewards) =>
        new() { { 0, [.. rewards.Select(reward => reward is [var first, ..] ? first : throw new TableException("a reward is empty"))] } };

    protected void UnderCost() => CostRewards = new() { { Cost, CostRewards[0]! } };
}

[Table("vip_activity_roulette_reward")]
public sealed partial class VipActivityRouletteRewardTable : RouletteReward
{
    public override void Parse(JsonValue value) { ParseColumns(value); UnderCost(); }
}

[Table(BadRow = BadRow.FailsTable)]
public sealed partial class ActivitiesRouletteRewardTable : RouletteReward
{
    public override void Parse(JsonValue value) { ParseColumns(value); UnderCost(); }
}

[Table("vip_level_activity", Complaint = "解析 VipLevelActivity 表格失败：{0}, {1}")]
public sealed partial class VipLevelActivityTable : TableBase
{
    public int ActivityCondition, ActivityType, SubGroupId, VipLevel;
    public string? ActivityDescribe, ActivityName, StartTime, EndTime;
    [Column("Enable", True = 1)] public bool Enabled;
}

[Table("vip_level_activity_gift", Complaint = "解析 VipLevelActivityGift 表格失败：{0}, {1}")]
public sealed partial class VipLevelActivityGiftTable : TableBase
{
    [Column(Whole = true)] public Keyed<stVLAGiftData> Gifts;
}

public sealed partial class stVLAGiftData : TableRecord
{
    public int ActivityCondition;
    [Column("ConsumeItem1", NullIsEmpty = true)] public ItemData[] LoginConsumeList;
    [Column("ConsumeItem2", NullIsEmpty = true)] public ItemData[] ShopConsumeList;
    [Column("GiftList1", NullIsEmpty = true)] public ItemData[] LoginGiftList;
    [Column("GiftList2", NullIsEmpty = true)] public ItemData[] ShopGiftList;
}

/// <summary>Rewards for charges that add up over weeks.</summary>
[Table("vip_activity_addupcharge")]
public sealed partial class ActivitiesAddupChargeTable : TableBase
{
    [Column("ActivityDescription")] public string? ActivityDescribe;
    public string? ActivityName;
    [Column(FileOnly = true)] public string? ActivityTable;
    [Column(Optional = true, NullIsEmpty = true)] public string? ActivityIcon;
    public int ActivityType;
    /// <summary>The row's id once more.</summary>
    [Column(FileOnly = true)] public int ActivityGroupId;
    [Column("isOpen", By = nameof(Open))] public int Enable;
    [Column("HowManyWeekLast")] public int Weeks;
    [Column("ActivityBanner", Optional = true, NullIsEmpty = true)] public string? ActivityBG;
    [Column(FileOnly = true)] public int ActivityLabel;
    [Column("ActivityRewardGroupId")] public int RewardGroupId;

    static int Open(int open) => open > 0 ? 1 : 0;

    public override void Parse(JsonValue value)
    {
        (ActivityGroupId, ActivityLabel) = (id, 2);
        ParseColumns(value);
    }
}

/// <summary>The id of a reward counts across all groups; the first of two stays.</summary>
[Table("vip_activity_addupcharge_reward", Grouped = true)]
public sealed partial class ActivitiesAddupChargeRewardTable : TableBase
{
    [Column(FileOnly = true)] public int RewardGroupId, ActivityRewardId;
    [Column("ActivityCondition")] public int Condition;
    public int ExtraArgs;
    [Column("WeekNumber")] public int Week;
    [Column("Reward")] public ItemData[] Rewards;

    public override void InGroup(int group, int key) => (RewardGroupId, ActivityRewardId, id) = (group, key, key);
}

public abstract partial class HoleActivity : TableBase
{
    [Column("name")] public string? ActivityName;
    [Column("start_time")] public string? StartTime;
    [Column("end_time")] public string? EndTime;
    [Column("type")] public int ActivityType;
    [Column("num")] public int ActivityNum;
    [Column("group_id")] public int Groupid;
    [Column("enable")] public int Enable;
    [Column("activity_desc")] public string? ActivityDescribe;
}

[Table("treasure_hole_activity")] public sealed partial class TreasureHoleActivityTable : HoleActivity;
[Table(BadRow = BadRow.FailsTable)] public sealed partial class ActivitiesHoleTable : HoleActivity;

public abstract partial class HoleLevel : TableBase
{
    [Column("group_id")] public int Groupid;
    [Column("level")] public int Level;
    [Column("credits_upper_limit")] public int CreditsUpperLimit;
    [Column("lucky_user_max_num")] public int LuckyPlayers;
    [Column("final_blow_award")] public int[] FinalAward;
    [Column("lucky_award")] public int[] LuckyAward;
}

[Table("treasure_hole_level")] public sealed partial class TreasureHoleLevelTable : HoleLevel;
[Table] public sealed partial class ActivitiesHoleRewardTable : HoleLevel;

partial class DataTableMgr
{
    public ActivitiesSummaryTable? GetActivitiesSummaryTable(int activityType, int activityGroupId) =>
        Rows<ActivitiesSummaryTable>().FirstOrDefault(row => row.ActivityType == activityType && row.ActivityGroupId == activityGroupId);
    /// <summary>None without the table.</summary>
    public ActivitiesSummaryTable[]? GetFestivalActivitiesSummarys() => Summaries(row => row.ActivityLabel > 0);
    /// <summary>All of them when the label is below 0.</summary>
    public ActivitiesSummaryTable[]? GetActivitiesSummaryTablesByLabel(int label) =>
        Summaries(row => label < 0 || row.ActivityLabel == label);
    ActivitiesSummaryTable[]? Summaries(Func<ActivitiesSummaryTable, bool> wanted) =>
        GetTableByName(TableName.activities_summary) is null ? null : [.. Rows<ActivitiesSummaryTable>().Where(wanted)];

    public TimeLimitActivityDetailTable? GetTimeLimitActivityDetailTable(int activityId, int activitySubId) =>
        Rows<TimeLimitActivityDetailTable>().FirstOrDefault(row => row.ActivityId == activityId && row.ActivitySubId == activitySubId);

    public VipActivityTable? GetVipActivityTable(int activityType, int activityGroupId) =>
        Rows<VipActivityTable>().FirstOrDefault(row => row.ActivityType == activityType && row.ActivityGroupId == activityGroupId);
    /// <summary>The row that holds this activity.</summary>
    public VipActivityTable? GetVipActivityTable(int id) =>
        Rows<VipActivityTable>().FirstOrDefault(row => row.data.Any(activity => activity.ActivityId == id));
}
