using System.Globalization;

namespace Velmora.Tables;

/// <summary>What the ranks of a stage's boss get, the first tier first. Here the bundle gives the id before the type.</summary>
[Table("adventure_rank_reward", SoftRows = true)]
public sealed partial class AdventureRankRewardTable : TableBase
{
    const int most = 1000;

    [Column(Whole = true, By = nameof(Tiers))] public ItemData[][] Items;

    /// <summary>Even a key that is no number costs only its row.</summary>
    public override IEnumerable<(int Id, JsonValue Row)> RowsOf(JsonValue table) =>
        Bundle.Record(table).Pairs
            .Select(entry => int.TryParse(entry.Key, CultureInfo.InvariantCulture, out var id) ? (id, entry.Value) : (0, entry.Key));

    static ItemData[][] Tiers(Keyed<AdventureRankTier> tiers)
    {
        var highest = tiers.Keys.DefaultIfEmpty().Max();
        if (highest > most) throw new TableException($"there is no tier {highest}");
        return [.. Enumerable.Range(1, Math.Max(0, highest)).Select(tier => tiers[tier]?.reward ?? [])];
    }

    public sealed partial class AdventureRankTier : TableRecord
    {
        [Column(By = nameof(Items))] public ItemData[] reward;

        static ItemData[] Items(int[][] items) =>
            [.. items.Select(item => item is [var id, var type, var count, ..] ? new ItemData(id, type, count)
                : throw new TableException("a reward needs three numbers"))];
    }
}

/// <summary>What is particular to the stages of an island.</summary>
[Table("adventure_scene_special", SoftRows = true)]
public sealed partial class AdventureSceneSpecialTable : TableBase
{
    [Column(Whole = true)] public Keyed<stAdventureSceneSpecialItem> Items;

    public sealed partial class stAdventureSceneSpecialItem : TableRecord
    {
        [Column(By = nameof(Ints))] public int[] BuyRandomInfo;
        [Column("RandomFreeNum")] public int FreeNum;
        public int TreasureDropRate;
        [Column(By = nameof(Treasure))] public ItemData[] TreasureRandomInfo;
        /// <summary>The captain whose model is shown.</summary>
        [Column(Optional = true)] public int ShowCaptainID;

        // Anything but a list counts as an empty one.
        static int[] Ints(JsonValue list) => Given(list) ? Bundle.Ints(list) : [];
        static ItemData[] Treasure(JsonValue list) => Given(list) ? Bundle.List<ItemData>(list) : [];
        static bool Given(JsonValue list) => list.Kind != JsonKind.None ? list.Kind == JsonKind.List : throw Bundle.Wrong(list, "a list");
    }
}

/// <summary>What the sweep of an island takes.</summary>
[Table("adventure_scene_sweep", SoftRows = true)]
public sealed partial class AdventureSceneSweepTable : TableBase
{
    public int CreditsValue, IntervalSecond;
}

/// <summary>The stage that must be passed before a good is sold; scene 0 asks for none.</summary>
[Table("adventure_shop_item_limit", SoftRows = true)]
public sealed partial class AdventureShopTable : TableBase
{
    public int SceneID, DungeonID;
}

/// <summary>A point of the exploration map. The ids run from 1 on.</summary>
[Table("explore_points")]
public sealed partial class ExplorePointTable : TableBase
{
    [Column("event_group")] public int[] EventGroup;
    [Column("flag")] public string? Flag;
    [Column("pos")] public int[] Pos;
    [Column("prob")] public int[] Prob;
}

/// <summary>Something that can happen at such a point; it is found by its name.</summary>
[Table("explore_event")]
public sealed partial class ExploreEventTable : TableBase
{
    [Column("args")] public int[] Args;
    [Column("award_trigger_once")] public int AwardTriggerOnce;
    [Column("display")] public int[] Display;
    [Column("event_name")] public string? EventName;
    [Column("inevitable")] public int Inevitable;
}

/// <summary>A team of enemies.</summary>
[Table("explore_fight_info", Lookup = "")]
public sealed partial class ExploreFightInfoTable : TableBase
{
    [Column("award")] public int[] Award;
    [Column("captain_id")] public int CaptainId;
    [Column("group_id")] public int GroupId;
    [Column("mini_group_id")] public int MiniGroupId;
    [Column("prob")] public int Prob;
    [Column("team_info")] public int[] TeamInfo;
}

/// <summary>How strong they are. Levels are drawn from the least up to below the highest.</summary>
[Table("explore_fight_group", Lookup = "")]
public sealed partial class ExploreFightGroupTable : TableBase
{
    public int Attack;
    [Column("Buff_1")] public int Buff1;
    [Column("Buff_2")] public int Buff2;
    public int Life, MagicAttack, MagicDefense, NpcQuality, NpcStar, PhysicsDefense;
    [Column("group_id")] public int GroupId;
    [Column("level_range", By = nameof(Last))] public int MaxLevel;
    [Column("level_range", By = nameof(First))] public int MinLevel;
    [Column("scene_id")] public int SceneId;

    static int First(int[] range) => Bundle.Range(range).First;
    static int Last(int[] range) => Bundle.Range(range).Last;
}

partial class DataTableMgr
{
    public ExploreFightGroupTable? GetExploreFightGroupTable(int groupid, int sceneid) =>
        Rows<ExploreFightGroupTable>().FirstOrDefault(row => row.GroupId == groupid && row.SceneId == sceneid);
    public ExploreFightInfoTable? GetExploreFightInfoTable(int groupid, int minigroupid) =>
        Rows<ExploreFightInfoTable>().FirstOrDefault(row => row.GroupId == groupid && row.MiniGroupId == minigroupid);
}
