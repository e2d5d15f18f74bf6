namespace Velmora.Tables;

/// <summary>A ship. Its id is also that of its item.</summary>
[Table("ship")]
public sealed partial class ShipTable : TableBase
{
    public string? BackgroundStory, InitialName;
    /// <summary>Pictures on the sea map, one for each way it faces.</summary>
    public string? LeftImageName;
    public string? Grade;
    public int Level;
    public string? RightImageName;
    /// <summary>A row of "ship_skill".</summary>
    public int ShipSkillFirst;
    public string? UnlockRequirementsDesc, UnlockRequiredItemsDesc;
    /// <summary>The third number is the ship's own value.</summary>
    public int[] AttrBaseCarryCapacity;
    public int[] AttrBaseLuckyRate, AttrBaseRobGotAddRate, AttrBaseRobbedLostDecreRate;
    /// <summary>As with <see cref="AttrBaseCarryCapacity"/>.</summary>
    public int[] AttrBaseSpeed;
    /// <summary>Item ids by slot; 0 is an empty one.</summary>
    public int[] ShipParts;
    /// <summary>Kind of condition and its argument.</summary>
    public int[][] UnlockRequirements;
    public ItemData[] UnlockRequiredItems;
    [Column(Optional = true)] public int SpecialBomb;
}

/// <summary>A ship by level: its model, its values, and what the level costs.</summary>
[Table("ship_levelup_consumption")]
public sealed partial class ShipLevelupConsumptionTable : TableBase
{
    [Column(Whole = true)] public Keyed<stShipLevelupConsumptionParam> data;

    public sealed partial class stShipLevelupConsumptionParam : TableRecord
    {
        public string? ShipModel;
        public int ShipPartLevelMax;
        /// <summary>The third number of a list is the value.</summary>
        public int[] AttrBaseCarryCapacity, AttrBaseEndChargeAddRate, AttrBaseLuckyRate, AttrBaseMightAddRate, AttrBaseRobGotAddRate,
            AttrBaseRobbedLostDecreRate, AttrBaseSpeed;
        public ItemData[] Cost;
    }
}

/// <summary>The bonuses that a ship's levels unlock.</summary>
[Table("ship_levelup_attr")]
public sealed partial class ShipLevelupAttrTable : TableBase
{
    [Column(Whole = true)] public Keyed<stShipLevelupAttrParam[]> data;

    public sealed partial class stShipLevelupAttrParam : TableRecord
    {
        public int SpecialFellow;
        public int[] SingleAttr;
        public string? Icon, PackName;
    }
}

/// <summary>A ship's part by level.</summary>
[Table("ship_part_levelup")]
public sealed partial class ShipPartLevelupTable : TableBase
{
    [Column(Whole = true)] public Keyed<stShipPartLevelupParam> data;

    public sealed partial class stShipPartLevelupParam : TableRecord
    {
        /// <summary>Only the first list counts.</summary>
        public int[][] AttrAdd;
        public ItemData[] Cost, ExtensionCost;
        public int NeedRoleLevel;
    }
}

/// <summary>How a part is seen on the ship's model.</summary>
[Table("ship_parts_camera_args")]
public sealed partial class ShipPartsCameraArgsTable : TableBase
{
    /// <summary>Three numbers each.</summary>
    [Column("position")] public float[] Position;
    [Column("rotation")] public float[] Rotation;
    [Column("fov")] public float Fov;
}

[Table("ship_skill")]
public sealed partial class ShipSkillTable : TableBase
{
    public int ShipSkillBaseLevel;
    public string? ShipSkillIcon, ShipSkillName;
    /// <summary>Kind of condition and its argument.</summary>
    public int[][] UnlockRequirements;
    public string? Description;
}

[Table("ship_skill_levelup")]
public sealed partial class ShipSkillLevelupTable : TableBase
{
    [Column(Whole = true)] public Keyed<stShipSkillLevelupParam> data;

    public sealed partial class stShipSkillLevelupParam : TableRecord
    {
        public int ShipLevelNeed;
        /// <summary>Kind of bonus, kind of value, value.</summary>
        public int[] AttrAdd;
        public ItemData[] Cost;
    }
}

/// <summary>A ship's special shot. The last two digits of its id tell the kind.</summary>
[Table("ship_special_bomb")]
public sealed partial class ShipSpecialBombTable : TableBase
{
    public string? Name, Description, Icon;
    [Column(Lenient = true, NotNull = true)] public int[] Param;

    public int GetParam(int idx) => (uint)idx < (uint)Param.Length ? Param[idx] : 0;
}
