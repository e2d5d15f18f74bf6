/*
 * Holds the rows of the gold, experience and magic clash stages, and the reward tiers of the two
 * clashes. Both kinds of unlock condition in the stage rows are read by Conditions, which the
 * static using brings in from FunctionOpenTable together with stUnlockCondition. A gold or
 * experience row is one stage, while a magic clash row holds a list of them, reached by day
 * through Of or by position through At. The two reward tables add nothing to ClashRewards but
 * their table name.
 */
using static Velmora.Tables.FunctionOpenTable;

namespace Velmora.Tables;

/// <summary>A stage for gold. The clash between servers uses it as well.</summary>
[Table("gold_scene")]
public sealed partial class GoldSceneTable : TableBase
{
    [Column("description")] public string? Description;
    [Column("drop_group_id")] public int DropGroupId;
    [Column("max_gold")] public int MaxGold;
    [Column("fight_scene_id")] public int FightSceneID;
    [Column("might")] public int Might;
    /// <summary>
    /// ItemData.Parse reads type, id, count in that order: [2, 501, 10] becomes Type 2, ID 501,
    /// Count 10.
    /// </summary>
    [Column("items")] public ItemData[] Items;
    /// <summary>
    /// Conditions drops entries with fewer than two values, so [[1, 30], [7]] leaves one condition,
    /// param0 1 with param1 [30]. A missing, null or map value throws.
    /// </summary>
    [Column("scene_quickly_fight_unlock_conditions", By = nameof(Conditions))]
    public stUnlockCondition[] SceneQuicklyFightUnlockConditions;
    [Column("scene_unlock_conditions", By = nameof(Conditions))] public stUnlockCondition[] SceneUnlockConditions;
}

/// <summary>A stage for experience.</summary>
[Table("experience_scene")]
public sealed partial class ExperienceSceneTable : TableBase
{
    [Column("description")] public string? Description;
    [Column("drop_group_id")] public int DropGroupId;
    [Column("max_experience")] public int MaxExperience;
    [Column("fight_scene_id")] public int FightSceneID;
    [Column("might")] public int Might;
    [Column("items")] public ItemData[] Items;
    [Column("scene_quickly_fight_unlock_conditions", By = nameof(Conditions))]
    public stUnlockCondition[] SceneQuicklyFightUnlockConditions;
    [Column("scene_unlock_conditions", By = nameof(Conditions))] public stUnlockCondition[] SceneUnlockConditions;
}

/// <summary>A stage of the magic clash, which changes with the day.</summary>
[Table("global_res_scene")]
public sealed partial class MagicClashSceneTable : TableBase
{
    /// <summary>
    /// Order matters: Of takes the last stage that names the day, and the last of the list when
    /// none does, so the list must not be empty. With weekdays [1, 3] and [3, 5], day 3 gives the
    /// second.
    /// </summary>
    [Column(Whole = true)] public stMagicClashSceneParam[] MagicClashList;

    public sealed partial class stMagicClashSceneParam : TableRecord
    {
        [Column("description", AnyText = true)] public string? Description;
        [Column("drop_group_id")] public int DropGroupId;
        [Column("fight_scene_id")] public int FightSceneID;
        [Column("might")] public int Might;
        [Column("items")] public ItemData[] Items;
        [Column("scene_quickly_fight_unlock_conditions", By = nameof(Conditions))]
        public stUnlockCondition[] SceneQuicklyFightUnlockConditions;
        [Column("scene_unlock_conditions", By = nameof(Conditions))] public stUnlockCondition[] SceneUnlockConditions;
        /// <summary>1 Monday to 7 Sunday, each from 05:00 on.</summary>
        [Column("w_day")] public int[] weekday;
    }

    /// <summary>What it is on a day that is counted so; on one that nobody has named, the last of them.</summary>
    public stMagicClashSceneParam Of(int day) => MagicClashList.LastOrDefault(row => row.weekday.Contains(day)) ?? MagicClashList[^1];

    /// <summary>
    /// The index is a position from 0, not a weekday. With three stages, 2 gives the last and 3
    /// gives null, which the getters below pass on as null or -1.
    /// </summary>
    stMagicClashSceneParam? At(int idx) => idx < MagicClashList.Length ? MagicClashList[idx] : null;
    public ItemData[]? GetRewardByIndex(int idx) => At(idx)?.Items;
    public string? GetDescriptionByIndex(int idx) => At(idx)?.Description;
    public int GetDropGroupIdByIndex(int idx) => At(idx)?.DropGroupId ?? -1;
    public int GetFightSceneIDByIndex(int idx) => At(idx)?.FightSceneID ?? -1;
    public int GetMightByIndex(int idx) => At(idx)?.Might ?? -1;
    public stUnlockCondition[]? GetSceneQuicklyFightUnlockConditionsByIndex(int idx) =>
        At(idx)?.SceneQuicklyFightUnlockConditions;
    public stUnlockCondition[]? GetSceneUnlockConditionsByIndex(int idx) => At(idx)?.SceneUnlockConditions;
    public int[]? GetWeekdayByIndex(int idx) => At(idx)?.weekday;
}

/// <summary>What a clash stage gives for a quick victory. The tiers are keyed 0, 1, 2 and so on.</summary>
public abstract partial class ClashRewards : TableBase
{
    [Column(Whole = true)] public Keyed<stClashReward> data;

    /// <summary>
    /// Serves as the upper bound for the getters below only while the keys run from 0 without gaps.
    /// </summary>
    public int GetRewardNum() => data.Count;
    /// <summary>
    /// -1 marks a tier that does not exist, since 0 could be a real time.
    /// </summary>
    public int GetTimeNodeByIndex(int idx) => data[idx]?.time_node ?? -1;
    public ItemData[]? GetRewardByIndex(int idx) => data[idx]?.Items;
}

public sealed partial class stClashReward : TableRecord
{
    /// <summary>In milliseconds.</summary>
    public int time_node;
    [Column("reward")] public ItemData[] Items;
}

[Table("global_gold_achievement_reward")] public sealed partial class GoldClashRewardsTable : ClashRewards;
[Table("global_res_achievement_reward")] public sealed partial class MagicClashRewardsTable : ClashRewards;
