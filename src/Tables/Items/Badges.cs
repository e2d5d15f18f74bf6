namespace Velmora.Tables;

/// <summary>A badge by level.</summary>
[Table("badge", Lookup = "", BadRow = BadRow.FailsTable)]
public sealed partial class BadgeTable : TableBase
{
    [Column(Whole = true, By = nameof(InOrder))] public BadgeTableItem[] Items;

    public int ID => id;

    static BadgeTableItem[] InOrder(Keyed<BadgeTableItem> entries) => [.. Bundle.Steps(entries, first: 0).Values];

    public override void Parse(JsonValue value)
    {
        ParseColumns(value);
        foreach (var item in Items) item.ID = id;
    }
}

public sealed partial class BadgeTableItem : TableRecord
{
    [Column(FileOnly = true)] public int ID;
    public int Star, Level;
    [Column("BufferId")] public int BuffID;
    /// <summary>Milliseconds that each level adds to the buff.</summary>
    public int TimeAdd;
    /// <summary>What it adds to the buff's values, in 1/10000.</summary>
    public int ValueAdd;
    [Column(Lenient = true)] public int[][] ConsumeItem;
    [Column("BadgeDescribe")] public string? Describe;
    /// <summary>In the package "res/bigbadge".</summary>
    public string? BigImage;
    public string? BadgeGameImage;
    public int BadgeType;
    [Column(Lenient = true)] public int[][] RebornConsumeItem;
}

/// <summary>A badge's combat power by star. The factors, in 1/10000, apply once for each star above 1 and for each level.</summary>
[Table("badge_attr")]
public sealed partial class BadgeAttrTable : TableBase
{
    public int BaseValue, QualityCoefficient, StarCoefficient;
}

/// <summary>Merging badges of one star into the next.</summary>
[Table("badge_merge", BadRow = BadRow.FailsTable)]
public sealed partial class BadgeMergeTable : TableBase
{
    public int TargetStar, ConsumeSelfNum;
    /// <summary>Costs are type, id and count.</summary>
    [Column(Lenient = true)] public int[][] MergeRate, ConsumeItem;

    public int ID => id;
}

/// <summary>An enchantment for badges. Those of one type are shown together, type 0 not at all.</summary>
[Table("enchants", BadRow = BadRow.FailsTable)]
public sealed partial class EnchantTable : TableBase
{
    [Column("BufferId")] public int BuffID;
    public int NeedBadgeStar;
    [Column("EnchantsDescribe")] public string? EnchantDescribe;
    [Column(Lenient = true)] public int[][] ConsumeItem;
    public string? PrefixName;
    public int EnchantType;

    public int ID => id;
}

partial class DataTableMgr
{
    /// <summary>The badge at a level; an empty record when there is none.</summary>
    public BadgeTableItem GetBadgeTableItem(int id, int level) =>
        Row<BadgeTable>(TableName.badge, id)?.Items.FirstOrDefault(item => item.Level == level) ?? new();
}
