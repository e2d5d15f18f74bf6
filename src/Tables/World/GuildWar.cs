namespace Velmora.Tables;

/// <summary>The day on which a stage of the guild war begins: 0 Sunday to 6 Saturday.</summary>
[Table("alliance_war_setting")]
public sealed partial class AllianceWarSettingTable : TableBase
{
    [Column("Day")] public int WeekDay;
}

/// <summary>A bet on the war. A mail pays it.</summary>
[Table("alliance_war_guess", Lookup = "")]
public sealed partial class AlliWarGuess : TableBase
{
    [Column("Reward_mail_type")] public int MailType;
    [Column("Reward_mail_id")] public int MailId;
    [Column("Consume_money")] public int ConsumeMoney;
}

/// <summary>What a band of ranks gets by mail.</summary>
[Table("alliance_reward")]
public sealed partial class AllianceRewardTable : TableBase
{
    public int groupid, rewardid, rewardtype;
    /// <summary>The list that it belongs to.</summary>
    public int style;
    /// <summary>First and last rank.</summary>
    public int[] rank;
}

/// <summary>A band of ranks with what its mail holds.</summary>
[Scripted]
public sealed class AllianceRewardInfo
{
    public int rewardType, rewardId, minRank, maxRank;
    public ItemData[] rewards = [];
}

/// <summary>A stage of the guild's scene. Only scripts may register a table of it.</summary>
[Table]
public sealed partial class SceneAllianceTable : TableBase
{
    [Column("SceneID")] public int SceneId;
    public int DungeonID;
    [Column(Lenient = true)] public int[][] BaseRewardList, KillRewardList, HurtRewardList;
    public int CoolingTime;
    [Column(Lenient = true)] public int[][] TargetBuffList;
    [Column(Lenient = true)] public string?[] DungeonDesc;
    [Column("NextOpenSceneId")] public int OpenHonorSceneID;
    [Column(Optional = true)] public int OpenBuildLevel;
}

/// <summary>No table uses it.</summary>
[Table]
public sealed partial class SceneAllianceTreasureTable : TableBase
{
    public int SceneID, DungeonID, Day;
    [Column("Reward1Num")] public int RewardNum1;
    [Column("Reward2Num")] public int RewardNum2;
    [Column("Reward3Num")] public int RewardNum3;
    [Column("Reward4Num")] public int RewardNum4;
    [Column("Reward5Num")] public int RewardNum5;
    [Column("Reward6Num")] public int RewardNum6;
    [Column(Lenient = true)] public int[][] Reward1, Reward2, Reward3, Reward4, Reward5, Reward6;
}

/// <summary>Settings of the guild's dungeons, under the id of their scene.</summary>
[Table("alliance_scene_setting")]
public sealed partial class AllianceSceneSettingTable : TableBase
{
    [Column(Whole = true)] public Keyed<allianceSceneSetting> Items;

    public sealed partial class allianceSceneSetting : TableRecord
    {
        /// <summary>In hours.</summary>
        public int ContinuedTime;
        public int DareNumber, LimitNumber;
        [Column(AnyText = true)] public string? description;
        public int reward;
    }
}

/// <summary>Challenges by guild level.</summary>
[Table("alliance_honor_scene_setting")]
public sealed partial class AllianceHonorSceneSettingTable : TableBase
{
    public int ChallengeNum;
}

/// <summary>What a challenge costs and gives, by how many came before.</summary>
[Table("alliance_honor_scene_consume")]
public sealed partial class AllianceHonorSceneConsumeTable : TableBase
{
    public ItemData[] CunsumeItemList, RewardItemList;
}

[Table("alli_scene_rank_drop", BadRow = BadRow.FailsTable)]
public sealed partial class AlliSceneRankDropTable : TableBase
{
    [Column(Whole = true)] public Keyed<AlliSceneRankDrop> AlliSceneRankDropData;

    /// <summary>An entry that stands there again costs only itself.</summary>
    public override void Deserialize(TableReader stream)
    {
        id = stream.Int();
        AlliSceneRankDropData = stream.Map(static from => from.One<AlliSceneRankDrop>(),
            twice: key => Journal.Write(Severity.Error, $"解析 AlliSceneRankDrop 表格失败：{id}, {key} stands there twice"));
    }

    public sealed partial class AlliSceneRankDrop : TableRecord
    {
        [Column(Whole = true)] public int[][] AlliSceneRankDropList;
    }
}

partial class DataTableMgr
{
    /// <summary>For each bet its id, its stake and the gold that it pays.</summary>
    public int[][] GetAllianceGuessInfo() => [.. Rows<AlliWarGuess>().Select(row =>
        new[] { row.id, row.ConsumeMoney, GetEmailReward(row.MailType, row.MailId)?.FirstOrDefault(item => item.ID == 1)?.Count ?? 0 })];

    /// <summary>One rank alone is both bounds.</summary>
    public AllianceRewardInfo[] GetAllianceRewards(int style)
    {
        var rows = Rows<AllianceRewardTable>().Where(row => row.style == style).ToArray();
        foreach (var row in rows.Where(row => row.rank.Length == 0)) Journal.WarnOnce($"alliance_reward: row {row.id} has no rank");
        return [.. rows.Where(row => row.rank.Length > 0).Select(row => new AllianceRewardInfo
        {
            rewardType = row.rewardtype, rewardId = row.rewardid, minRank = row.rank[0], maxRank = row.rank[row.rank.Length > 1 ? 1 : 0],
            rewards = GetEmailReward(row.rewardtype, row.rewardid) ?? [],
        })];
    }

    /// <summary>A stage in the table that the scripts may have registered.</summary>
    public SceneAllianceTable? GetSceneAllianceTable(int sceneID, int dungeonID) =>
        GetTableByName(TableName.scene_alliance)?.Values.OfType<SceneAllianceTable>()
            .FirstOrDefault(row => row.SceneId == sceneID && row.DungeonID == dungeonID);
}
