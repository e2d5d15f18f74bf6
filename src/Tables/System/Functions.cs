namespace Velmora.Tables;

/// <summary>A gated function of the game: what unlocks it, and how it is announced while it is locked.</summary>
[Table("function_open")]
public sealed partial class FunctionOpenTable : TableBase
{
    /// <summary>With this code and the number of the function, the server refuses whoever has not opened it yet.</summary>
    public const int Closed = 20_000;

    public string? Description;
    /// <summary>Sprites of "res/atlas_maincity".</summary>
    public string? icon;
    public string? tips;
    public string? iconTxt;
    [Column(By = nameof(Conditions))] public stUnlockCondition[] UnlockRequirements;
    /// <summary>When the tip is shown although the function is locked.</summary>
    [Column(By = nameof(Conditions))] public stUnlockCondition[] conditions;
    [Column(True = 1)] public bool open;

    /// <summary>Entries of fewer than two values are skipped; a single value in place of the list means no condition.</summary>
    internal static stUnlockCondition[] Conditions(JsonValue entries) => entries.Kind switch
    {
        JsonKind.List => [.. entries.Where(entry => Bundle.Places(entry).Count >= 2).Select(Bundle.One<stUnlockCondition>)],
        JsonKind.None or JsonKind.Null or JsonKind.Map => throw Bundle.Wrong(entries, "a list"),
        _ => [],
    };

    public sealed partial class stUnlockCondition : TableRecord
    {
        /// <summary>One of <see cref="ConditionKind"/>.</summary>
        public int param0;
        public int[] param1;

        public override void Parse(JsonValue value)
        {
            param0 = Bundle.Int(value[0]);
            param1 = value[1].Kind == JsonKind.List ? Bundle.Ints(value[1]) : [Bundle.Int(value[1])];
        }
    }
}

partial class DataTableMgr
{
    /// <summary>None without the table, empty without the row.</summary>
    public string? GetFunctionOpenDescription(int id) => GetTableByName(TableName.function_open) is null ? null
        : GetFunctionOpenTable(id) is { } row ? row.Description : "";
}

/// <summary>Rows of "function_open" that the system names.</summary>
[Scripted]
public static class FunctionID
{
    public const int Shop = 101, Arena = 102, Ship = 103, ShipPlay = 104, Guild = 105, Tavern = 106, Gem = 107, Task = 108,
        Bag = 109, EquipUp = 110,
        EquipRefine = 111, FellowPotential = 112, EliteDungeon = 114, Challenge = 115, TheWorldOfAdventure = 115,
        TeamPos2 = 117, TeamPos3 = 118,
        TeamPos4 = 119, TeamPos5 = 120, CommonDungeon = 121, EquipResourceDungeon = 123, WorldExplore = 124,
        FellowReset = 125, BadgeSystem = 126,
        TreasurePlay = 127, SeaBattleActivity = 128, ExpResourceDungeon = 129, CoinResourceDungeon = 130, TreasureShipGame = 131,
        CrossServiceArena = 132,
        Adjutant = 133, Expedition = 135, CrossServiceResource = 136, GuildCopy = 137, GuildCopyPvP = 138, GOLDCLASH = 139,
        QuickBattle = 141, MAGICCLASH = 142, Tower = 143, FirstGifts = 144, SortingTable = 145;

    /// <summary>The function that gates a type of scene; 0 when none does.</summary>
    public static int OfScenes(int type) => type switch
    {
        1 => CommonDungeon,
        2 => EliteDungeon,
        3 => CoinResourceDungeon,
        7 => WorldExplore,
        9 => Arena,
        11 => ExpResourceDungeon,
        12 => TreasurePlay,
        13 or 14 => SeaBattleActivity,
        15 => TheWorldOfAdventure,
        18 => Expedition,
        19 => CrossServiceResource,
        20 => MAGICCLASH,
        21 => GOLDCLASH,
        _ => 0,
    };
}

/// <summary>An element of the world map and the scenes that belong to it; the first one stands for it.</summary>
[Table("function_jump")]
public sealed partial class FunctionJumpTable : TableBase
{
    public int ElementType;
    [Column(AnyText = true)] public string? ElementName;
    public int[] FunctionArgument;
}

/// <summary>A switch that the operators set: 1 is on.</summary>
[Table("ui_switch")]
public sealed partial class UISwitchTable : TableBase
{
    [Column("status")] public int Status;
}

/// <summary>What opens an area of the map, and what is needed to enter it.</summary>
[Table("unlock_required")]
public sealed partial class UnlockRequiredTable : TableBase
{
    public string? RequiredDesc;
    public ConditionParam[] AccessArgument, UnlockCondition;
}

/// <summary>What things may wait for before they open.</summary>
public static class ConditionKind
{
    public const int PlayerLevel = 1, Stars = 2, TowerFlags = 6, Vip = 7, ScenePassed = 12, StagePassed = 13, GuildLevel = 14;
}

/// <summary>A condition: its kind and what the kind asks for.</summary>
[ByPlace]
public sealed partial class ConditionParam : TableRecord
{
    public int type, argument;
    /// <summary>The stage of a chapter that has to be passed. These tables never ask for one.</summary>
    public int exArgument { get; set; }

    /// <summary>The same from a table that may ask for more.</summary>
    public static ConditionParam[] Of(FunctionOpenTable.stUnlockCondition[]? raw) => Array.ConvertAll(raw ?? [], one => new ConditionParam
    {
        type = one.param0, argument = one.param1.ElementAtOrDefault(0),
        exArgument = one.param0 == ConditionKind.StagePassed ? one.param1.ElementAtOrDefault(1) : 0,
    });
}

[Table("unlock_jump")]
public sealed partial class UnlockJumpTable : TableBase
{
    public string? ElementName, ModeArgument1, ModeArgument2, ModeArgument3;
}

/// <summary>Where a notification dot stands on its widget.</summary>
[Table("red_point")]
public sealed partial class RedPointTable : TableBase
{
    public string? ChildID, Path;
    public float[] Pos;
}
