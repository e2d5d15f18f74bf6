namespace Velmora.Tables;

/// <summary>A piece of equipment, beside its row in "item".</summary>
[Table("equip")]
public sealed partial class EquipTable : TableBase
{
    public string? BigImage;
    /// <summary>The set that it belongs to.</summary>
    public int EquipGroupId;
    public int GemstoneSocketCnt, GemstoneSocketMaxCnt, Pos, Quality;
    /// <summary>The one hero who gains by <see cref="ExclusiveAttr"/>.</summary>
    [Column(Optional = true)] public int ExclusiveId;
    [Column("crystal_level", Optional = true)] public int CrystalLevel;
    [Column("preName", Optional = true)] public string? PreName;
    [Column("camp_quality", Optional = true)] public int CampQuality;
    [Column("crystal_attr_type")] public int[] CrystalAttrType;
    /// <summary>Attribute, value, gain for each level, gain for each refine (may be left out).</summary>
    public int[][] BaseAttr;
    /// <summary>Attribute, value, gain for each refine, the refine count that opens it.</summary>
    public int[][] HiddenAttr;
    /// <summary>Attribute, 0 flat or else a scale, value.</summary>
    [Column(Optional = true)] public int[][] ExclusiveAttr;
    /// <summary>Attribute and value of the first breakthrough, and what each further one adds.</summary>
    [Column("base_break_attributes", Optional = true)] public int[][] BaseBreakAttributes;
    [Column("delta_break_attributes", Optional = true)] public int[][] DeltaBreakAttributes;
}

/// <summary>What reaching a strengthen level costs, by quality of the piece.</summary>
[Table("equip_levelup_consumption")]
public sealed partial class EquipLevelupConsumptionTable : TableBase
{
    [Column(Whole = true)] public Keyed<stEquipECParam> data;
}

/// <summary>What reaching a refine count costs, by quality of the piece.</summary>
[Table("equip_enchant_consumption")]
public sealed partial class EquipEnchantConsumptionTable : TableBase
{
    [Column(Whole = true)] public Keyed<stEquipECParam> data;
}

/// <summary>Type, id and count of a material and of money; an empty list costs nothing.</summary>
public sealed partial class stEquipECParam : TableRecord
{
    public int[] MaterialCost, MoneyCost;
}

/// <summary>The refine count allowed from a strengthen level on.</summary>
[Table("equip_enchant_open")]
public sealed partial class EquipEnchantOpenTable : TableBase
{
    public int EquipEnchantLevel;
}

/// <summary>A bonus for all pieces having reached a strengthen level.</summary>
[Table("equip_levelup_master")]
public sealed partial class EquipLevelupMasterTable : TableBase
{
    public int EquipAllLevel;
    /// <summary>Attribute and value.</summary>
    public int[][] EquipMasterResult;
}

/// <summary>What a breakthrough level needs, costs and allows, by camp quality.</summary>
[Table("equip_break_throuht")]
public sealed partial class EquipBreakThrouhtTable : TableBase
{
    [Column(Whole = true)] public Keyed<stEquipBreakThrouhtParam> data;

    public sealed partial class stEquipBreakThrouhtParam : TableRecord
    {
        /// <summary>How many copies of the piece itself it takes.</summary>
        [Column("equip_item_num")] public int EquipItemNum;
        [Column("equip_enchant_level")] public int EquipEnchantLevel;
        /// <summary>The crystals that may be imbued.</summary>
        [Column("imbue_times")] public int ImbueTimes;
        [Column("consume_items")] public ItemData[] ConsumeItems;
    }
}

/// <summary>How many of a fragment make which piece.</summary>
[Table("equip_combine_new")]
public sealed partial class EquipCombineNewTable : TableBase
{
    public int Cnt, CombineTargetID;
}

/// <summary>What melting gives back, by quality.</summary>
[Table("equip_melting")]
public sealed partial class EquipMeltingTable : TableBase
{
    /// <summary>The share of the materials spent, in 1/10000.</summary>
    public int MeltingCE;
    public ItemData[] MeltingGetItem;
}

[Table("equip_reset")]
public sealed partial class EquipResetTable : TableBase
{
    [Column("cost")] public ItemData[] Cost;
}

/// <summary>What each refine and each level add to the price of a sale.</summary>
[Table("equip_sell")]
public sealed partial class EquipSellTable : TableBase
{
    public int EnchantPrice, LevelPrice;
}

/// <summary>A set and its pieces.</summary>
[Table("equip_group")]
public sealed partial class EquipGroupTable : TableBase
{
    public string? EquipGroupName;
    public int[] EquipGroupContain;
}

/// <summary>What a set gives from a number of worn pieces on. The steps add up.</summary>
[Table("equip_group_result")]
public sealed partial class EquipGroupResultTable : TableBase
{
    [Column(Whole = true, By = nameof(Lists))] public Keyed<stEquipGroupResultParam[]> data;

    static Keyed<stEquipGroupResultParam[]> Lists(Keyed<Keyed<stEquipGroupResultParam>> steps)
    {
        var lists = new Keyed<stEquipGroupResultParam[]>(steps.Count);
        foreach (var (pieces, results) in steps) lists.Add(pieces, [.. Bundle.Steps(results).Values]);
        return lists;
    }

    public sealed partial class stEquipGroupResultParam : TableRecord
    {
        /// <summary>Whom it serves; 0 is anyone.</summary>
        public int FellowCampID, FellowID;
        /// <summary>Attribute, 0 flat or else in 1/10000, value.</summary>
        public int[] EquipGroupOnResult;
    }
}

/// <summary>A crystal that can be imbued into equipment.</summary>
[Table("crystal_item")]
public sealed partial class CrystalItemTable : TableBase
{
    [Column("attr_type")] public int AttrType;
    [Column("buffID")] public int BuffID;
    [Column("camp_type")] public int CampType;
    [Column("exp")] public int Exp;
    [Column("level")] public int Level;
    /// <summary>Buff levels of one crystal.</summary>
    [Column("addition")] public int Addition;
    [Column("description")] public string? Description;
    [Column("name")] public string? Name;
}

/// <summary>The price of each imbue, by camp quality.</summary>
[Table("imbue_srystal")]
public sealed partial class ImbueSrystalTable : TableBase
{
    [Column(Whole = true)] public Keyed<stImbueSrystalParam> data;

    public sealed partial class stImbueSrystalParam : TableRecord
    {
        [Column("consume_items_list")] public ItemData[] ConsumeVIList;
    }
}

/// <summary>What combining a crystal costs and makes.</summary>
[Table("compound_crystal")]
public sealed partial class CompoundCrystalTable : TableBase
{
    /// <summary>Two crystals, then the price.</summary>
    [Column("consume_items_list")] public ItemData[] ConsumeVIList;
    [Column("new_crystal_items")] public ItemData[] NewCrystalItems;
}
