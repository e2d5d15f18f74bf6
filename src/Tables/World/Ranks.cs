namespace Velmora.Tables;

public abstract partial class RankRewards : TableBase
{
    public int RID;
    public ItemData[] RewardList;

    public ItemData? GetReward(int idx) => (uint)idx < (uint)RewardList.Length ? RewardList[idx] : null;
}

[Table("rank_reward", Listed = true), ByPlace] public sealed partial class RankRewardTable : RankRewards;
[Table("global_rank_reward", Listed = true), ByPlace] public sealed partial class GlobalRankRewardTable : RankRewards;

public abstract partial class RankHonours : TableBase
{
    [Column("id")] public int RHId;
    public ItemData[] Reward;

    public ItemData? GetReward(int idx) => (uint)idx < (uint)Reward.Length ? Reward[idx] : null;
}

[Table("rank_honour")] public sealed partial class RankHonourTable : RankHonours;
[Table("global_rank_honour")] public sealed partial class GlobalRankHonourTable : RankHonours;

public abstract partial class RankChallengeRewards : TableBase
{
    [Column("id")] public int RCRId;
    public ItemData[] Reward;

    public ItemData? GetReward(int idx) => (uint)idx < (uint)Reward.Length ? Reward[idx] : null;
}

[Table("rank_challenge_reward", Lookup = "GetRankChallRewardTable")]
public sealed partial class RankChallengeRewardTable : RankChallengeRewards;
[Table("global_rank_challenge_reward", Lookup = "GetGlobalRankChallRewardTable")]
public sealed partial class GlobalRankChallengeRewardTable : RankChallengeRewards;

/// <summary>Parts of opponents' names: entry 0 of one row goes before entry 1 of another.</summary>
[Table("rank_rand_name", Listed = true)]
public sealed partial class RankRandNameTable : TableBase
{
    [Column(Whole = true)] public string?[] NameList;
}

[Table("global_rank_common")]
public sealed partial class GlobalRankCommonTable : TableBase
{
    /// <summary>A row of "global_rank_box_group".</summary>
    [Column("box_group_id")] public int BoxGroupId;
    [Column("box_prob")] public int BoxProb;
    [Column("server_ids", Lenient = true, NotNull = true)] public int[] ServerIds;

    public bool ContainServerID(int id) => ServerIds.Contains(id);
    public int GetServerID(int idx) => (uint)idx < (uint)ServerIds.Length ? ServerIds[idx] : 0;
}

/// <summary>Boxes and what opening them costs. They are keyed 1, 2, 3 and so on.</summary>
[Table("global_rank_box_group")]
public sealed partial class GlobalRankBoxGroupTable : TableBase
{
    [Column(Whole = true)] public Keyed<stGlobalRankBoxGroupParam> data;

    public sealed partial class stGlobalRankBoxGroupParam : TableRecord
    {
        [Column("cost")] public ItemData[] Cost;
        [Column("box_id")] public int BoxId;
    }
}
