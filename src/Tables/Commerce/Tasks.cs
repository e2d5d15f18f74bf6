namespace Velmora.Tables;

[Table("task_info")]
public sealed partial class TaskInfoTable : TableBase
{
    public string? Des, Icon;
    public int Level;
    public string? Name;
    public int QuestType, TaskSeq, TaskType, VipLevel, TaskScore;
    /// <summary>Condition and target.</summary>
    public int[] TaskValue;
    public ItemData[] TaskReward;
    /// <summary>The first is a row of "item_path": where to go for it.</summary>
    [Column(Optional = true)] public int[] Location;
}

/// <summary>A chest, under the score that opens it; the second number is the box.</summary>
[Table("task_score")]
public sealed partial class TaskScoreTable : TableBase
{
    public int[] AddChestItem;
}

/// <summary>Quests by day, under their type.</summary>
[Table("quest_7days", Lookup = "GetQuest7DaysTable")]
public sealed partial class QuestSevenDaysTable : TableBase
{
    [Column(Whole = true)] public Keyed<QuestSevenDaysItem> sevenDaysInfo;

    public QuestSevenDaysItem? GetItem(int day) => sevenDaysInfo[day];
}

public sealed partial class QuestSevenDaysItem : TableRecord
{
    [Column("quest_ids", NullIsEmpty = true)] public int[] QuestIds;
    [Column("daily_rewards", NullIsEmpty = true)] public ItemData[] DialyRewards;
    /// <summary>Discounted goods: type, id, count and two prices.</summary>
    [Column("shop_items")] public int[][] ShopItems;

    /// <summary>A bad value ends the day where it stands and costs no more.</summary>
    public override void Parse(JsonValue value)
    {
        try
        {
            var day = Bundle.Record(value);
            if (day["quest_ids"].Kind != JsonKind.Null) QuestIds = Bundle.Ints(day["quest_ids"]);
            ShopItems = Bundle.List(day["shop_items"], Bundle.Ints);
            if (day["daily_rewards"].Kind != JsonKind.Null) DialyRewards = Bundle.List<ItemData>(day["daily_rewards"]);
        }
        catch (TableException problem) { Journal.Write(Severity.Error, problem.Message, problem.StackTrace ?? ""); }
    }
}

/// <summary>When a quest type begins.</summary>
[Table("quest_open_info")]
public sealed partial class QuestOpenInfoTable : TableBase
{
    [Column(True = 1)] public bool Enable;
    public int Days;
}

/// <summary>The daily hours of the card game; only the first row counts. 1830 is half past six.</summary>
[Table("ursincard_open_time", Lookup = "", SoftRows = true, Complaint = "UrsinaCardOpenTimeTable convert error:{1}")]
public sealed partial class UrsinaCardOpenTimeTable : TableBase
{
    public string? begin_time, end_time;
    public int ready_time, picking_time;

    /// <summary>In seconds after midnight.</summary>
    public int Begins => Seconds(begin_time);
    public int Ends => Seconds(end_time);
    static int Seconds(string? time) => int.TryParse(time, out var told) ? told / 100 * 3600 + told % 100 * 60 : 0;
}

/// <summary>The days of a month's sign-in.</summary>
[Table("activity_sign")]
public sealed partial class ActivitySignTable : TableBase
{
    [Column(Whole = true)] public Keyed<ActivitySignData> ActivityData;

    public int ID => id;

    public sealed partial class ActivitySignData : TableRecord
    {
        public int Cnt, DoubleNum;
        /// <summary>The second and third number are item and count.</summary>
        public int[] Reward;
        public int Vip;
    }
}

/// <summary>A month's chests, by the days signed in.</summary>
[Table("activity_sign_reward")]
public sealed partial class ActivitySignRewardTable : TableBase
{
    [Column(Whole = true)] public Keyed<int> ActivitySignData;
}

/// <summary>Mails that the server names by kind and number.</summary>
[Table("email_setting")]
public sealed partial class EmailSettingTable : TableBase
{
    [Column(Whole = true)] public Keyed<stEmailSerttingItem> Items;

    public sealed partial class stEmailSerttingItem : TableRecord
    {
        public string? Content, Icon, Sender, Subject;
        public int Destory;
        /// <summary>In hours.</summary>
        public int EndTime;
        [Column(FileOnly = true)] public int SendTime;
        [Column(NullIsEmpty = true)] public ItemData[] Reward;
    }
}

/// <summary>The text of a broadcast with places for its arguments.</summary>
[Table("broadcast")]
public sealed partial class BroadcastTable : TableBase
{
    [Column(Whole = true, AnyText = true)] public string? Content;
}

/// <summary>What a comment across the screen costs; only the first row counts.</summary>
[Table("danmu_cost", Lookup = "", WithoutId = true, SoftRows = true, Complaint = "DanmuCostTable convert error:{1}")]
public sealed partial class DanmuCostTable : TableBase
{
    [Column("cost", By = nameof(Items))] public ItemData[] CostItems;

    static ItemData[] Items(JsonValue items) => items.Kind switch
    {
        JsonKind.List => Bundle.List(items, item => item.Kind != JsonKind.List ? new() : item.Count >= 3 ? Bundle.One<ItemData>(item)
            : throw Bundle.Wrong(item, "type, id and count")),
        JsonKind.None => throw Bundle.Wrong(items, "a list"),
        _ => [],
    };
}

partial class DataTableMgr
{
    public QuestSevenDaysItem? GetQuest7DaysItem(int type, int day) => GetQuest7DaysTable(type)?.GetItem(day);
    public ItemData[]? GetEmailReward(int rwType, int rwId) => GetEmailSettingTable(rwType)?.Items[rwId]?.Reward;
    public UrsinaCardOpenTimeTable? GetTursinaCardOpenTimeTable() => Rows<UrsinaCardOpenTimeTable>().FirstOrDefault();
}
