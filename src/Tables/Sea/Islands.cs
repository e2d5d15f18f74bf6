/*
 * Describes treasure islands and the dungeons fought on them. An island is read in two passes:
 * ParseColumns takes the named columns, then Parse looks through the remaining keys for the level
 * record and puts it into data. That record's SceneId leads on to the dungeon rows, which need no
 * parsing of their own here.
 */
namespace Velmora.Tables;

/// <summary>A treasure island. The bundle keeps its level record under the island's own id.</summary>
[Table("badge_game_island")]
public sealed partial class TreasureGameIslandTable : TableBase
{
    [Column("island_name", AnyText = true)] public string? IslandName;
    [Column("main_output")] public ItemData[] MainOutput;
    /// <summary>
    /// Filled by hand in Parse; an island whose row has no level record gets no entry, so a lookup
    /// must allow for that.
    /// </summary>
    [Column(FileOnly = true)] public Keyed<stTreasureGameIslandParam> data;

    /// <summary>
    /// The two names here, in the Column attributes and in the loop of Parse must stay the same.
    /// </summary>
    static readonly Shape shape = new(ShapeKind.Record, null,
        new Part("island_name", Shape.AnyText), new Part("main_output", Shape.List(Shape.One<ItemData>())),
        new Part("#", Shape.One<stTreasureGameIslandParam>(), Optional: true));
    public override Shape Shape => shape;

    public override void Parse(JsonValue value)
    {
        ParseColumns(value);
        foreach (var (key, level) in value.Pairs)
        {
            // ParseColumns has dealt with these. A new column must be named here too, or its name
            // would be taken for an island id.
            if (key is "island_name" or "main_output") continue;
            // On island 7 only the key 7 passes; a key of 8 stops the reading with an exception.
            if (Bundle.Id(key) != id) throw new TableException($"the record {key} belongs to another island");
            data.Add(id, Bundle.One<stTreasureGameIslandParam>(level));
        }
    }

    public sealed partial class stTreasureGameIslandParam : TableRecord
    {
        [Column("level_name")] public string? LevelName;
        [Column("unlock_level")] public int UnlockLevel;
        [Column("might")] public int Might;
        /// <summary>The island to pass first.</summary>
        [Column("pre_island_id")] public int PreIslandId;
        /// <summary>Its dungeons: rows of "badge_game_scene".</summary>
        [Column("scene_id")] public int[] SceneId;
        [Column("drop_item_list")] public ItemData[] DropItemList;
    }
}

/// <summary>A dungeon of a treasure island.</summary>
[Table("badge_game_scene")]
public sealed partial class TreasureGameSceneTable : TableBase
{
    [Column("duration")] public int Duration;
    /// <summary>The energy needed for a sweep, and what a battle takes.</summary>
    [Column("enter_cost")] public int EnterCost;
    [Column("enter_energy")] public int EnterEnergy;
    [Column("fight_scene")] public int FightScene;
    [Column("mystery_scene_appear_prob")] public int MysterySceneAppearProb;
    [Column("mystery_scene_id")] public int MysterySceneId;
    [Column("scene_drop")] public int SceneDrop;
    [Column("scene_name")] public string? SceneName;
    [Column("teamleader_id")] public int TeamLeaderId;
    [Column("opponent_effect_rate")] public int[] OpponentEffectRate;
    [Column("our_effect_rate")] public int[] OurEffectRate;
    /// <summary>
    /// The column names say badge where the fields say Treasure; the string is what must match the
    /// data.
    /// </summary>
    [Column("opponent_badge")] public ItemData[] OpponentTreasure;
    [Column("opponent")] public int[][] Opponent;
    [Column("opponent_badge_level")] public int[][] OpponentTreasureLevel;
}
