namespace Velmora.Tables;

/// <summary>A hero's bonds by the item that makes them: another hero, a gem or a ship.</summary>
[Table("hero_relation")]
public sealed partial class HeroRelationTable : TableBase
{
    [Column(Whole = true)] public Keyed<stHeroRelationParam> data;

    public sealed partial class stHeroRelationParam : TableRecord
    {
        /// <summary>1 A, 2 S.</summary>
        [Column("relative_asss")] public int RelativeAsss;
        [Column("priority")] public int Priority;
        [Column("relation_name", AnyText = true)] public string? RelationName;
        [Column("unlock_description", AnyText = true)] public string? UnlockDescription;
        /// <summary>
        /// One list for each step: attribute, 0 flat or 1 in 1/10000, value. A shorter one keeps its place and gives nothing.
        /// </summary>
        [Column("attribute")] public int[][] Attribute;
    }
}

/// <summary>Bonuses that a hero earns by the number of its bonds.</summary>
[Table("hero_relation_extra_attr")]
public sealed partial class HeroRelationExtraAttrTable : TableBase
{
    [Column(Whole = true)] public Keyed<HeroRelationExtraAttr> heroRelationExtraAttrData;

    /// <summary>An entry that stands there again costs only itself.</summary>
    public override void Deserialize(TableReader stream)
    {
        id = stream.Int();
        heroRelationExtraAttrData = stream.Map(static from => from.One<HeroRelationExtraAttr>(),
            twice: key => Journal.Write(Severity.Error, $"解析 HeroRelationExtraAttr 表格失败：{id}, {key} stands there twice"));
    }

    public sealed partial class HeroRelationExtraAttr : TableRecord
    {
        /// <summary>Only the first list counts: attribute, 0 flat or 1 in 1/10000, value.</summary>
        [Column(Whole = true)] public int[][] HeroRelationExtraAttrList;
    }
}

/// <summary>A cabin by level. Another hero works in it as adjutant.</summary>
[Table("adjutant_cabin")]
public sealed partial class AdjutantCabinTable : TableBase
{
    [Column(Whole = true)] public Keyed<stAdjutantCabinParam> data;

    public sealed partial class stAdjutantCabinParam : TableRecord
    {
        [Column("name")] public string? Name;
        [Column("level_name")] public string? LevelName;
        [Column("frame_name")] public string? FrameName;
        /// <summary>The player's level that this level needs.</summary>
        [Column("open_level")] public int OpenLevel;
        [Column("quality")] public int Quality;
        [Column("lv_up_cost")] public ItemData[] LvUpCost;
        /// <summary>
        /// Attribute, model, value; only the first list counts. Model 1 is a share of the adjutant's own value in 1/10000.
        /// </summary>
        [Column("attr")] public int[][] Attr;
    }
}

/// <summary>Bonuses for the lowest of all cabins: row 1 by cabin level, row 2 by the adjutants' stars.</summary>
[Table("adjutant_cabin_master")]
public sealed partial class AdjutantCabinMasterTable : TableBase
{
    [Column(Whole = true)] public Keyed<stAdjutantCabinMasterParam> data;

    public sealed partial class stAdjutantCabinMasterParam : TableRecord
    {
        [Column("name")] public string? Name;
        [Column("description")] public string? Description;
        [Column("conditions")] public int Conditions;
        [Column("fellow_count")] public int FellowCount;
        [Column("attr")] public int[][] Attr;
    }
}
