/*
 * Holds the rows for festivals, their daily schedules, achievement scores and activity rewards,
 * and finds the festival that is current. Attributes on the fields say which column fills them.
 * Where a value exists only as a key or row id around an item, a By method or a Parse override
 * copies it into the item, so that the item can be used alone. The manager's part at the end
 * searches the loaded rows: GetCurrentFestivalEntry passes LocalTime to GetFestivalEntry, and both
 * achievement getters go through Target, which matches on the festival and type held in each item.
 */
namespace Velmora.Tables;

/// <summary>A festival: when it is announced, begins and ends. Times are local, of 14 digits.</summary>
[Table("festival_entry", Lookup = "", SoftRows = true, Complaint = "FestivalEntryTable convert error:{1}")]
public sealed partial class FestivalEntryTable : TableBase
{
    [Column("name")] public string? Name;
    /// <summary>
    /// From just after this moment GetFestivalEntry returns the row, even though the festival has
    /// not begun.
    /// </summary>
    [Column("announce_time")] public string? AnnounceTime;
    /// <summary>
    /// GetFestivalEntry does not look at it. A caller that needs the festival to have begun
    /// compares it itself, as MoreDrops does.
    /// </summary>
    [Column("start_time")] public string? StartTime;
    /// <summary>
    /// Exclusive: at this very moment the festival is already over.
    /// </summary>
    [Column("end_time")] public string? EndTime;
    [Column("announce_bg")] public string? AnnounceBg;
    [Column("entry_icon")] public string? EntryIcon;
    /// <summary>1 is on.</summary>
    [Column("enable")] public int Enable;
    [Column("frame", BundleOnly = true)] public string? Frame;
}

/// <summary>What a festival has on each day.</summary>
[Table("festival_shedule", SoftRows = true, Complaint = "FestivalSheduleTable convert error:{1}")]
public sealed partial class FestivalSheduleTable : TableBase
{
    /// <summary>
    /// The row's id is the festival's, which is how GetFestivalShedules finds the list.
    /// </summary>
    [Column(Whole = true)] public stFestivalSheduleItem[] sheduleItems;

    public sealed partial class stFestivalSheduleItem : TableRecord
    {
        public int activity_type, activity_groupid;
        [Column("activity_date")] public string? date;
        public string? start_time, end_time;
        [Column("activity_icon")] public string? icon;
        [Column("activity_desc")] public string? desc;
        [Column("activity_star")] public int star;
    }
}

/// <summary>No table uses it.</summary>
[Table(SoftRows = true, Complaint = "FestivalActivityEntryTable convert error:{1}")]
public sealed partial class FestivalActivityEntryTable : TableBase
{
    [Column(Whole = true)] public stFestivalActivityEntryItem[] activityEntryItems;

    public override void Parse(JsonValue value)
    {
        // Must come first, since it fills the array that the loop walks.
        ParseColumns(value);
        // The items are objects, so this writes into the array's own entries. Afterwards an item
        // names its festival without its row.
        foreach (var item in activityEntryItems) item.festival_id = id;
    }

    public sealed partial class stFestivalActivityEntryItem : TableRecord
    {
        public int activity_type, activity_groupid;
        public string? activity_name, activity_desc, activity_bg, activity_banner, activity_icon;
        [Column("annouce")] public int announce;
        /// <summary>
        /// Taken from the id of the enclosing row by Parse, not from the item's own JSON.
        /// </summary>
        [Column(FileOnly = true)] public int festival_id;
        public string? start_time, end_time;
        public int enable;
    }
}

[Table("festival_achievement_reward")]
public sealed partial class FestivalAchievementRewardTable : TableBase
{
    [Column(Whole = true)] public AchievementReward[] RewardData;
}

public sealed partial class AchievementReward : TableRecord
{
    public int AchievementType, Score;
    public ItemData[] RewardItemList;
}

/// <summary>The score of an item, by festival and achievement.</summary>
[Table("festival_achievement_score", BadRow = BadRow.EndsTable, Complaint = "解析 FestivalAchievementScoreTable 表格失败：{1}")]
public sealed partial class FestivalAchievementScoreTable : TableBase
{
    [Column(Whole = true, By = nameof(Scores))] public FestivalAchievementScoreItem[] itemScores;

    /// <summary>
    /// Flattens two levels of keys into one array. The outer key is the festival and the inner one
    /// the achievement type: an item under 5 and then 2 gets FestivalId 5 and AchievementType 2.
    /// </summary>
    static FestivalAchievementScoreItem[] Scores(Keyed<Keyed<FestivalAchievementScoreItem>> festivals)
    {
        // The keys have to be written into the items before the return below, which keeps only the
        // values and would lose them.
        foreach (var (festival, types) in festivals)
            foreach (var (type, item) in types) (item.FestivalId, item.AchievementType) = (festival, type);
        return [.. festivals.Values.SelectMany(types => types.Values)];
    }

    public override void Parse(JsonValue value)
    {
        // Runs Scores by way of the column's By, so festival and type are set once this returns.
        ParseColumns(value);
        // Scores is static and cannot see the row, so the third key, the row's id, is added here.
        foreach (var item in itemScores) item.ItemId = id;
    }
}

public sealed partial class FestivalAchievementScoreItem : TableRecord
{
    /// <summary>
    /// The three keys that lead to a score: the row's id, then the outer and the inner key within
    /// the row. Target searches by the last two and so finds the first.
    /// </summary>
    [Column(FileOnly = true)] public int ItemId, FestivalId, AchievementType;
    public int Score;
}

/// <summary>Rewards by rank, under the kind of action.</summary>
[Table("festival_action_reward", Lookup = "GetFestivalActionRewards", SoftRows = true)]
public sealed partial class FestivalActionRewardTable : TableBase
{
    [Column(Whole = true, Values = true)] public FestivalActionRewardItem[] rewards;
}

public sealed partial class FestivalActionRewardItem : TableRecord
{
    /// <summary>
    /// Both ends are read from the same RankRange column, one by First and one by Last.
    /// </summary>
    [Column("RankRange", By = nameof(First))] public int minRank;
    [Column("RankRange", By = nameof(Last))] public int maxRank;
    [Column("RewardItemList")] public ItemData[] items;

    static int First(int[] range) => Bundle.Range(range).First;
    static int Last(int[] range) => Bundle.Range(range).Last;
}

[Table("festival_activity_daily_charge", BadRow = BadRow.FailsTable)]
public sealed partial class FestivalDailyCharge : TableBase
{
    public int min_charge;
    public ItemData[] rewards;
}

[Table("festival_activity_limited_box", BadRow = BadRow.FailsTable)]
public sealed partial class FestivalLimitedBox : TableBase
{
    public int credits, max_buy_times;
    public ItemData[] rewards;
}

[Table("festival_activity_login_rewards", BadRow = BadRow.FailsTable)]
public sealed partial class FestivalLoginReward : TableBase
{
    public ItemData[] rewards;
}

[Table("festival_activity_reward_task", BadRow = BadRow.FailsTable)]
public sealed partial class FestivalRewardTask : TableBase
{
    public int task_type;
    public string? description;
    [Column(Lenient = true)] public int[] task_aim;
    public ItemData[] rewards;
}

[Table("festival_activity_turnplate", BadRow = BadRow.FailsTable)]
public sealed partial class FestivalTurnPlate : TableBase
{
    [Column("cost")] public ItemData[] costs;
    /// <summary>One list for each field of the plate.</summary>
    public ItemData[][] rewards;
    public ItemData[] ultimate_rewards, ultimate_rewards_cost;
}

partial class DataTableMgr
{
    /// <summary>The game knows the server's clock.</summary>
    public static Func<DateTime> LocalTime { get; set; } = () => DateTime.Now;

    /// <summary>The first festival that is on, announced and not over.</summary>
    public FestivalEntryTable? GetCurrentFestivalEntry() => GetFestivalEntry(LocalTime());
    /// <summary>
    /// Takes the first match in row order, so of two overlapping festivals the earlier row wins.
    /// Both bounds are strict: with an end of 20300110000000, a time of 23:59:59 on the 9th still
    /// matches and midnight on the 10th does not.
    /// </summary>
    public FestivalEntryTable? GetFestivalEntry(DateTime now) => Rows<FestivalEntryTable>().FirstOrDefault(row =>
        row.Enable == 1 && TableDate.Compare(now, row.AnnounceTime) > 0 && TableDate.Compare(now, row.EndTime) < 0);

    /// <summary>None without the table, empty for a festival without a row.</summary>
    public FestivalSheduleTable.stFestivalSheduleItem[]? GetFestivalShedules(int festivalId) =>
        GetTableByName(TableName.festival_shedule) is null ? null : GetFestivalSheduleTable(festivalId)?.sheduleItems ?? [];
    /// <summary>
    /// Null when the type has no row. Otherwise this is the row's own array, not a copy, so callers
    /// should not change it.
    /// </summary>
    public FestivalActionRewardItem[]? GetFestivalActionRewardInfo(int type) => GetFestivalActionRewards(type)?.rewards;

    /// <summary>0 when there is none.</summary>
    public int GetFestivalAchievementTargetItemId(int festivalId, int achievementType) => Target(festivalId, achievementType)?.ItemId ?? 0;
    /// <summary>
    /// An entry whose Score is 0 gives the same answer as no entry at all.
    /// </summary>
    public int GetFestivalAchievementTargetItemScore(int festivalId, int achievementType) =>
        Target(festivalId, achievementType)?.Score ?? 0;
    /// <summary>
    /// Walks the items of the rows in turn until one fits, so the cost grows with the table. If
    /// several items serve the same festival and type, only the first is found, and the id and
    /// score getters agree on it.
    /// </summary>
    FestivalAchievementScoreItem? Target(int festival, int type) =>
        Rows<FestivalAchievementScoreTable>().SelectMany(row => row.itemScores)
            .FirstOrDefault(item => item.FestivalId == festival && item.AchievementType == type);
}
