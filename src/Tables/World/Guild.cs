namespace Velmora.Tables;

/// <summary>What a guild level allows and gives.</summary>
[Table("alliance_hall")]
public sealed partial class AllianceHallTable : TableBase
{
    [Column("max_member")] public int MaxMember;
    [Column("vice_number")] public int ViceNumber;
    [Column("manager_number")] public int ManagerNumber;
    [Column("week")] public int Week;
    [Column("chairman_weekly_rewards")] public ItemData[] ChairmanWeeklyRewards;
    [Column("vice_weekly_rewards")] public ItemData[] ViceWeeklyRewards;
    [Column("manager_weekly_rewards")] public ItemData[] ManagerWeeklyRewards;
}

[Table("alliance_level")]
public sealed partial class AllianceLevelTable : TableBase
{
    public int Exp, MaxDevote, MaxMemberNum;
    [Column(AnyText = true)] public string? Scene;
    public int[][] devotes;
}

/// <summary>A guild's building by level: 1 hall, 2 development, 3 training camp, 4 shop, 5 honour, 6 scene.</summary>
[Table("alliance_build_level")]
public sealed partial class AllianceBuildLevelTable : TableBase
{
    [Column(Whole = true)] public Keyed<AllianceBuildStruct> AllianceBuildData;

    public sealed partial class AllianceBuildStruct : TableRecord
    {
        [Column(AnyText = true)] public string? Description, Icon, Name;
        /// <summary>What all contributions must come to.</summary>
        public int NeedCostruction;
    }
}

/// <summary>What a member may do: 1 leader, 2 vice leader, 3 manager, 4 ordinary member.</summary>
[Table("alliance_authority_setting", Lookup = "GetAllianceAuthoritySetting", Complaint = "加载 AllianceAuthoritySettingTable 表格失败:{0}, {1}")]
public sealed partial class AllianceAuthoritySettingTable : TableBase
{
    /// <summary>Below 11 basic functions, above further ones.</summary>
    [Column(Optional = true)] public int[] AuthorityFunc;
    [Column(AnyText = true, Optional = true)] public string? AuthorityName;

    public override void Parse(JsonValue value)
    {
        ParseColumns(value);
        if (!value.Has("AuthorityName")) AuthorityName = null;
    }
}

/// <summary>A choice for the guild's flag: type 1 an icon, type 2 a colour such as "#F74737FF".</summary>
[Table("alliance_icon_and_color")]
public sealed partial class AllianceIconAndColorTable : TableBase
{
    [Column("entry_type")] public int EntryType;
    [Column("entry_value")] public string? EntryValue;
}

/// <summary>Parts of guild names.</summary>
[Table("rand_alliance_name", Listed = true, Lookup = "GetRandAlliNameTable")]
public sealed partial class RandAllianceNameTable : TableBase
{
    [Column(Whole = true)] public string?[] NameList;
}

/// <summary>A level of the guild's achievement, and the aims that lead to it.</summary>
[Table("alliance_achievement")]
public sealed partial class AllianceAchievementTable : TableBase
{
    [Column("name")] public string? Name;
    [Column("icon")] public string? Icon;
    [Column("bgicon")] public string? BgIcon;
    [Column("daily_rewards")] public ItemData[] DailyRewards;
    [Column("level_rewards")] public ItemData[] LevelRewards;
    [Column("aims")] public int[] Aims;
}

[Table("alliance_achievement_aim")]
public sealed partial class AllianceAchievementAimTable : TableBase
{
    [Column("aim_value")] public int AimValue;
    [Column("aim_description")] public string? AimDescription;
    [Column("aim_icon")] public string? AimIcon;
}

/// <summary>A donation.</summary>
[Table("alliance_alms")]
public sealed partial class AllianceAlmsTable : TableBase
{
    public int Construction, Honor, AlliCoin;
    public ItemData[] Cost;
}

/// <summary>What the guild must have reached before a good is sold.</summary>
[Table("alliance_shop_item_condition")]
public sealed partial class AllianceShopItemConditionTable : TableBase
{
    [Column("shop_build_level")] public int ShopBuildLevel;
    [Column("achievement_level")] public int AchievementLevel;
}

/// <summary>Standing among the members.</summary>
[Table("alliance_honor")]
public sealed partial class AllianceHonorTable : TableBase
{
    [Column("min_honor")] public int MinHonor;
    /// <summary>When the reward can be fetched: 1 Monday to 6 Saturday, 0 and 7 Sunday.</summary>
    [Column("week")] public int Week;
    [Column("icon")] public string? Icon;
    [Column("name")] public string? Name;
    [Column("weekly_rewards")] public ItemData[] WeeklyRewards;
}

[Table("alliance_honor_daily_task")]
public sealed partial class AllianceHonorDailyTaskTable : TableBase
{
    [Column("description")] public string? Description;
    [Column("honor_build_limit")] public int HonorBuildLimit;
    [Column("task_type")] public int TaskType;
    [Column("vip_limit")] public int VipLimit;
    [Column("honor")] public int Honor;
    [Column("rewards")] public ItemData[] Rewards;
    /// <summary>Argument and target.</summary>
    [Column("task_aim")] public int[] TaskAim;
}

[Table("alliance_honor_public_task", Lookup = "GetallianceHonorPublicTaskTable")]
public sealed partial class AllianceHonorPublicTaskTable : TableBase
{
    [Column("description")] public string? Description;
    [Column("score")] public int Score;
    [Column("task_type")] public int TaskType;
    [Column("rewards")] public ItemData[] Rewards;
    /// <summary>Argument and target.</summary>
    [Column("task_aim")] public int[] TaskAim;
}

/// <summary>A box that opens when the guild has this score.</summary>
[Table("alliance_honor_public_task_score_box")]
public sealed partial class AllianceHonorPublicTaskScoreBoxTable : TableBase
{
    [Column("score")] public int Score;
    [Column("rewards")] public ItemData[] Rewards;
}

/// <summary>Tasks in the guild's dungeon, under their type.</summary>
[Table("alliance_honor_scene_task")]
public sealed partial class AllianceHonorSceneTaskTable : TableBase
{
    [Column(Whole = true)] public Keyed<stAllianceHonorSceneTaskParam> data;

    public sealed partial class stAllianceHonorSceneTaskParam : TableRecord
    {
        [Column("description")] public string? Description;
        /// <summary>Argument and target.</summary>
        [Column("task_aim")] public int[] TaskAim;
        [Column("rewards")] public ItemData[] Rewards;
    }
}
