namespace Velmora.Tables;

/// <summary>The stages of a battlefield of the expedition.</summary>
[Table("YuanzhengSceneInfo")]
public sealed partial class YuanZhengSceneInfoTable : TableBase
{
    [Column(Whole = true)] public Keyed<stYuanZhengSceneInfoParam> data;

    public sealed partial class stYuanZhengSceneInfoParam : TableRecord
    {
        [Column("baseScores")] public int BaseScores;
        /// <summary>A row of "yuanzheng_sceneRewardBox".</summary>
        [Column("boxID")] public int BoxID;
        [Column("finalScores")] public int FinalScores;
        [Column("sceneScores")] public int SceneScores;
        [Column("sceneId")] public int SceneID;
        [Column("rewards")] public ItemData[] Rewards;
        /// <summary>Buffs of the left and of the right side.</summary>
        [Column("targetBuffList")] public int[][] TargetBuffList;
    }
}

/// <summary>What a box holds, by battlefield and the player's level.</summary>
[Table("yuanzheng_sceneRewardBox")]
public sealed partial class YuanZhengSceneRewardBoxTable : TableBase
{
    [Column(Whole = true, Values = true)] public Keyed<stYuanZhengSceneRewardBoxParam[]> data;

    public sealed partial class stYuanZhengSceneRewardBoxParam : TableRecord
    {
        [Column("level_range")] public int[] LevelRange;
        [Column("daily_rewards")] public ItemData[] DailyRewards;
    }
}

/// <summary>The days on which a battlefield opens: 1 Monday to 7 Sunday, each from 05:00 on.</summary>
[Table("yuanzhengCalendarInfo")]
public sealed partial class YuanZhengCalendarInfoTable : TableBase
{
    [Column(Whole = true)] public Keyed<stYuanZhengCalendarInfoParam> data;

    public sealed partial class stYuanZhengCalendarInfoParam : TableRecord
    {
        [Column("buff_description")] public string? BuffDescription;
        [Column("scene_name")] public string? SceneName;
        [Column("drop_rewards")] public ItemData[] DropRewards;
    }
}

/// <summary>What is left of the rewards after so many resets, in 1/10000.</summary>
[Table("YuanzhengResetInfo")]
public sealed partial class YuanZhengResetInfoTable : TableBase
{
    [Column("rewards_percent")] public int RewardsPercent;
    [Column("targetBuffList")] public int[][] TargetBuffList;
}

/// <summary>A ship on the expedition, by level.</summary>
[Table("yuanzheng_ShipInfo")]
public sealed partial class YuanZhengShipInfoTable : TableBase
{
    [Column(Whole = true)] public Keyed<stYuanZhengShipInfoParam> data;

    public sealed partial class stYuanZhengShipInfoParam : TableRecord
    {
        [Column("buffDescription")] public string? BuffDescription;
        [Column("scene_type")] public int SceneType;
        [Column("buffIDList")] public int[] BuffIDList;
    }
}

/// <summary>Rewards by rank or score. The bundle gives the bands of a row; they are kept under its id.</summary>
[Table("YuanzhengRankInfo", Lookup = "")]
public sealed partial class YuanzhengRankInfoTable : TableBase
{
    [Column(FileOnly = true)] public Keyed<YuanzhengRankInfoStruct[]> data;

    static readonly Shape bands = Shape.Map(Shape.One<YuanzhengRankInfoStruct>());
    public override Shape Shape => bands;

    public override void Parse(JsonValue value) => data = new() { { id, [.. Bundle.Map<YuanzhengRankInfoStruct>(value).Values] } };

    public sealed partial class YuanzhengRankInfoStruct : TableRecord
    {
        /// <summary>One value, or two bounds in either order.</summary>
        [Column("rank_range")] public int[] RankRange;
        [Column("rank_rewards")] public ItemData[] RankRewards;

        public bool Holds(int rank) => RankRange.Holds(rank);
    }
}

/// <summary>Client and server count alike.</summary>
public static class ExpeditionRules
{
    /// <summary>A whole ship, and a fighter at full life.</summary>
    public const int Whole = 1_000_000;

    /// <summary>What a ship counts that still floats when her sea is won. S+ is an S, and nothing is above SS but more of it.</summary>
    /// <param name="life">In millionths.</param>
    public static int Worth(string? grade, int life) =>
        (int)((grade ?? "") switch { ['S', 'S', ..] => 1000, ['S', ..] => 750, _ => 500 } * (life / (float)Whole));
}

partial class DataTableMgr
{
    /// <summary>What a box of a battlefield holds for a captain of this level.</summary>
    public ItemData[] GetYuanZhengBoxRewards(int battlefield, int box, int level) =>
        GetYuanZhengSceneRewardBoxTable(box)?.data[battlefield]?.FirstOrDefault(
            band => band.LevelRange is [var from, var to, ..] && from <= level && level <= to)?.DailyRewards ?? [];
    /// <summary>What is left of it after so many new starts of the voyage.</summary>
    public ItemData[] ReduceYuanZhengBox(ItemData[] rewards, int starts)
    {
        const int whole = 10_000;
        var share = GetYuanZhengResetInfoTable(starts)?.RewardsPercent ?? whole;
        return [.. rewards.Select(gift => new ItemData(gift.ID, gift.Type, (int)((long)gift.Count * share / whole)))
            .Where(gift => gift.Count > 0)];
    }

    public int[]? GetYuanZhengShipBuff(int shipId, int shipLevel) => GetYuanZhengShipInfoTable(shipId)?.data[shipLevel]?.BuffIDList;
    /// <summary>The same in the waters of a battlefield: a ship helps where her own people live.</summary>
    public int[]? GetYuanZhengShipBuff(int shipId, int shipLevel, int sceneId) =>
        GetYuanZhengShipInfoTable(shipId)?.data[shipLevel]?.SceneType is { } camp
            && GetYuanZhengSceneInfoTable(camp)?.data.Values.FirstOrDefault()?.SceneID == sceneId
            ? GetYuanZhengShipBuff(shipId, shipLevel) : null;
    public int[][]? GetYuanZhengBuffDungeonId(int id) =>
        Rows<YuanZhengSceneInfoTable>().Select(row => row.data[id]).FirstOrDefault(stage => stage is not null)?.TargetBuffList;

    IEnumerable<YuanzhengRankInfoTable.YuanzhengRankInfoStruct> Bands =>
        Rows<YuanzhengRankInfoTable>().SelectMany(row => row.data.Values).SelectMany(bands => bands);
    public ItemData[] GetYuanzhengRankRewardList(int rank) => Bands.FirstOrDefault(band => band.Holds(rank))?.RankRewards ?? [];
    public int[] GetYuanzhengRankRangeLsit(int rank) =>
        [.. Bands.FirstOrDefault(band => band.Holds(rank))?.RankRange.Order() ?? Enumerable.Empty<int>()];
    /// <summary>All bands; their bounds are put in order.</summary>
    public YuanzhengRankInfoTable.YuanzhengRankInfoStruct[] GetAllYuanzhengRankRewardList()
    {
        var all = Bands.ToArray();
        foreach (var band in all) Array.Sort(band.RankRange);
        return all;
    }
}
