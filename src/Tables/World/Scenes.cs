namespace Velmora.Tables;

/// <summary>A scene: its looks, and what leads to it. Its stages are in "scene".</summary>
[Table("scene_setting")]
public sealed partial class SceneSettingTable : TableBase
{
    public string? Name, Path, AssetPath;
    /// <summary>Told to scripts only. What plays in a fight is said by its map.</summary>
    [Column(Optional = true)] public string? BGMusic;
    public string? Description;
    public int ConsumeMoney, LowLevel, PreposeSceneID, SceneDiff, StarNum;
    [Column("Type")] public int type;
    /// <summary>The boxes of the scene's chests.</summary>
    [Column(NullIsEmpty = true)] public int[] Chest;
}

/// <summary>The stages of a scene.</summary>
[Table("scene")]
public sealed partial class SceneTable : TableBase
{
    [Column(Whole = true)] public Keyed<stSceneItem> Items;

    stSceneItem[]? inOrder;
    public stSceneItem[] ArrItems => inOrder ??= [.. Items.Values];
}

/// <summary>A stage.</summary>
public sealed partial class stSceneItem : TableRecord
{
    public int ActiveOpenLevel;
    /// <summary>1 for a boss.</summary>
    public int BossFlag;
    public int DropID, DungeonID, Energy, HeroExp, Money, MonsterBox, PosX, PosY, PreDungeonID, RushMax, ShipCoin, TeamExp, Turn, Type;
    public string? Name, Dialog, Description;
    [Column(Optional = true)] public string? Path;
    [Column(Optional = true)] public int DungeonType;
    public string? UnlockDescription;
    [Column(NullIsEmpty = true)] public int[] DropList, ShowMonster, StarJudgement;
    [Column(AnyText = true, By = nameof(Numbers))] public int[] SweepExp;
    [Column(NullIsEmpty = true)] public int[] Waves, ShowEnemyMonster, ShowEnemyBoss, ShowEnemyBossIntro;
    [Column(Optional = true)] public int CheckLevel;

    static int[] Numbers(string text) => Bundle.Split(text);
}

[Table("scene_star_judgement")]
public sealed partial class SceneStarJudgementTable : TableBase
{
    public int[] Judgement;
}

/// <summary>What scenes of a type that opens for a time allow, by scene.</summary>
[Table("active_scene")]
public sealed partial class ActiveSceneTable : TableBase
{
    [Column(Whole = true)] public Keyed<ActiveSceneData> ActiveData;

    public sealed partial class ActiveSceneData : TableRecord
    {
        public int ActiveCD, EnterCnt, SuperChallengeCredits;
        public int[] DropStarDel;
    }
}

/// <summary>Entries a day, by scene type.</summary>
[Table("challenge_game_info")]
public sealed partial class ChallengeGameInfoTable : TableBase
{
    [Column("max_enter_times")] public int MaxEnterTimes;
}

/// <summary>Who fights in a stage.</summary>
[Table("scene_monster")]
public sealed partial class SceneMonsterTable : TableBase
{
    [Column(Whole = true)] public stSceneMonsterItem[] Items;
}

/// <summary>One side of a wave.</summary>
public sealed partial class stSceneMonsterItem : TableRecord
{
    public int Wave;
    /// <summary>0 is the left side.</summary>
    public int Team;
    public int MonstersCaptain;
    [Column(NullIsEmpty = true)] public int[] Monsters;
}

[Table("scene_monster_drop")]
public sealed partial class SceneMonsterDropTable : TableBase
{
    [Column(Whole = true)] public Keyed<stSceneMonsterDropItem> Items;

    public sealed partial class stSceneMonsterDropItem : TableRecord
    {
        [Column(Optional = true)] public int AddRate, ItemID, ItemNum, ItemType, MaxRate, Rate;
    }
}

/// <summary>What a stage gives when it is first passed.</summary>
[Table("first_drop")]
public sealed partial class FirstDropTable : TableBase
{
    public ItemData[] FirstDrop;
}

[Table("festival_drop")]
public sealed partial class ExDropTable : TableBase
{
    [Column(Lenient = true, NotNull = true)] public int[] WeekLoopList;
    [Column(Lenient = true)] public int[][] DropTimeRange;
    [Column(True = 1)] public bool Enable;
}

/// <summary>Drops of a festival by scene type.</summary>
[Table("festival_drop_info")]
public sealed partial class ExDropInfoTable : TableBase
{
    [Column(Whole = true, By = nameof(ByScene))] public Keyed<stDropInfo> data;

    public stDropInfo[] GetDropInfos() => [.. data.Values];

    static Keyed<stDropInfo> ByScene(stDropInfo[] drops)
    {
        var map = new Keyed<stDropInfo>(drops.Length);
        foreach (var drop in drops) map.Add(drop.SceneType, drop);
        return map;
    }
}

public sealed partial class stDropInfo : TableRecord
{
    [Column(Lenient = true)] public int[][] DropItemList;
    public int DropPercent, SceneType, SweepValid;
}

/// <summary>Times at which a function gives more, by activity group.</summary>
[Table("multiple_profit_drop_info")]
public sealed partial class MultipleProfitDropInfoTable : TableBase
{
    [Column(Whole = true, By = nameof(Functions))] public stMultipleProfitDropInfoParam[] data;

    static stMultipleProfitDropInfoParam[] Functions(Keyed<stMultipleProfitDropInfoParam> functions)
    {
        foreach (var (id, function) in functions) function.FunctionID = id;
        return [.. functions.Values];
    }
}

public sealed partial class stMultipleProfitDropInfoParam : TableRecord
{
    [Column(FileOnly = true)] public int FunctionID;
    public string? DropDesc;
    /// <summary>What comes on top: 1 doubles.</summary>
    public float Profit;
    public int SweepValid;
    /// <summary>1 Monday to 7 Sunday.</summary>
    public int[] WeekList;
    /// <summary>The first hour, and the one that is too late.</summary>
    public int[][] TimeRange;
}
