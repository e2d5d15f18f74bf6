namespace Velmora.Tables;

/// <summary>What a gem box may hold; only row 1 is shown.</summary>
[Table("treasure_item")]
public sealed partial class TreasureItemTable : TableBase
{
    [Column(Whole = true)] public stLItemParam[] data;

    public sealed partial class stLItemParam : TableRecord
    {
        public int ItemID, ItemNum, ItemType, Rate;
    }
}

/// <summary>A gem's attributes by level.</summary>
[Table("treasure_attr_fellow")]
public sealed partial class TreasureAttrFellowTable : TableBase
{
    [Column(Whole = true)] public Keyed<stAttrFellowParam[]> data;

    public sealed partial class stAttrFellowParam : TableRecord
    {
        /// <summary>1 the main attribute, 2 the fight attribute, else a further one.</summary>
        public int AttrType;
        public string? EffectName;
        /// <summary>The heroes it serves; none means all.</summary>
        public int[] ActingOnFellow;
        /// <summary>Kind, id and value. Kind 0 is flat, 1 a buff, else a share in 1/10000.</summary>
        public int[] Attribute;
    }
}

/// <summary>How far blessing can raise a gem's attributes, by steps of ten player levels.</summary>
[Table("treasure_attr_limit")]
public sealed partial class TreasureAttrLimitTable : TableBase
{
    [Column(Whole = true)] public Keyed<stAttrLimitParam> data;

    public sealed partial class stAttrLimitParam : TableRecord
    {
        /// <summary>Attribute and cap.</summary>
        public int[][] Attr;
    }
}

/// <summary>The combat power that a gem level adds.</summary>
[Table("treasure_base_attr")]
public sealed partial class TreasureBaseAttrTable : TableBase
{
    public int BaseValue;
}

/// <summary>The gem that a fragment belongs to, and its place there from 1 to 6.</summary>
[Table("treasure_fragment")]
public sealed partial class TreasureFragmentTable : TableBase
{
    public int ItemID, Position;
}

[Table("treasure_fragment_array")]
public sealed partial class TreasureFragmentArrayTable : TableBase
{
    public int[] Fragments;
}

/// <summary>What one blessing costs, by gem level.</summary>
[Table("treasure_belessing")]
public sealed partial class TreasureBelessingTable : TableBase
{
    public ItemData[] ReqData;
}

/// <summary>The price of one gem box (row 1) and of ten (row 2).</summary>
[Table("treasure_group")]
public sealed partial class TreasureGroupTable : TableBase
{
    public int Discount, Price, SpeCnt, SpeID;
    public ItemData[] Integral;
}

/// <summary>Resetting a gem, by its level: 1 without loss, 2 with loss.</summary>
[Table("treasure_reborn_consume")]
public sealed partial class TreasureRebornConsumeTable : TableBase
{
    [Column(Whole = true)] public Keyed<stTreasureRebornConsumeParam> data;

    public sealed partial class stTreasureRebornConsumeParam : TableRecord
    {
        /// <summary>In 1/10000.</summary>
        public int ReturnPercent;
        public ItemData[] ConsumeItem;
    }
}

/// <summary>What melting a gem gives, by quality.</summary>
[Table("treasure_split")]
public sealed partial class TreasureSplitTable : TableBase
{
    public ItemData[] ReqData;
}

/// <summary>A gem by level: its looks, and what reaching the level costs.</summary>
[Table("role_treasure")]
public sealed partial class RoleTreasureTable : TableBase
{
    [Column(Whole = true)] public Keyed<stRoleTreasureParam> data;

    public sealed partial class stRoleTreasureParam : TableRecord
    {
        public int Quality;
        public string? BigIcon;
        /// <summary>The further attribute that this level opens; empty for none.</summary>
        public string? Description;
        public string? Icon;
        public ItemData[] ReqData;
    }
}
