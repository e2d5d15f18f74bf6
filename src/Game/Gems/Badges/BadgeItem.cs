namespace Velmora.Game;

/// <summary>A badge. Whoever wears it begins each fight with what it does; it adds to the combat power, but to no attribute.</summary>
[Scripted]
public sealed partial class BadgeItem : VirtualItem, IBattleBadge
{
    public const int max_level = BagRules.HighestBadge;
    public const string BIG_IMAGE_PACKAGE = "res/bigbadge";
    /// <summary>From this star on it can bear an enchantment.</summary>
    internal const int EnchantStar = 4;

    BadgeTableItem row = new();
    EnchantItem? enchantment;

    public BadgeItem(int itemId, int instanceId, int level) : base(itemId)
    {
        (Type, Count, InstanceId) = ((int)EItemType.BADGE_ITEM, 1, instanceId);
        Update(level, 0, 0);
    }

    public int Level { get; private set; }
    public int EnchantId { get; private set; }

    /// <summary>The hero who wears it; 0 for none.</summary>
    public int FellowId
    {
        get;
        set
        {
            var before = field;
            if (before == value) return;
            field = value;
            BadgeManager.Instance.OnBadgeFellowChanged(this, before, value);
        }
    }

    public void Update(int level, int fellowid, int enchantid)
    {
        (FellowId, Level, EnchantId) = (fellowid, level, enchantid);
        row = DataTableMgr.Instance.GetBadgeTableItem(ID, level);
        enchantment = enchantid == 0 ? null : new(enchantid);
    }

    public int Star => row.Star;
    public bool CanEnchant => Star >= EnchantStar;
    public EnchantItem? EnchantItem => enchantment;
    /// <summary>What coming apart costs: [[currency, type, count] …]</summary>
    public int[][] RebornConsumeItem => row.RebornConsumeItem ?? [];
    public string Describe => row.Describe ?? "";
    public string BigImage => row.BigImage ?? "";
    public string BadgeGameImage => row.BadgeGameImage ?? "";

    // What it does in a battle
    public int BuffID => row.BuffID;
    /// <summary>Milliseconds by which the buff lasts longer.</summary>
    public int TimeAdd => row.TimeAdd;
    /// <summary>By how much its values grow, in 1/10000.</summary>
    public int ValueAdd => row.ValueAdd;
    /// <summary>Only scripts change it.</summary>
    public float EffectRate { get; set; } = 1;

    public string FullName => GetFullNameWithLevel(Level);
    public string GetFullNameWithLevel(int level) => $"{enchantment?.PrefixName}{Name}{(level > 0 ? $"+{level}" : "")}";

    /// <summary>What it does now, one level higher, and at its best.</summary>
    public string DetailString => Detail(row);
    public string UpgradeDetailString =>
        Level >= max_level ? DetailString : Detail(DataTableMgr.Instance.GetBadgeTableItem(ID, Level + 1));
    public string MaxDetailString =>
        Level >= max_level ? DetailString : Detail(DataTableMgr.Instance.GetBadgeTableItem(ID, max_level));

    static string Detail(BadgeTableItem level)
    {
        var text = level.Describe ?? "";
        if (DataTableMgr.Instance.GetRoleBuffTable(level.BuffID) is not { } buff) return text;
        var values = (DataTableMgr.Instance.GetRoleBuffFunTable(level.BuffID)?.data ?? [])
            .Select(function => function.Value * (level.ValueAdd * 0.0001f * (function.AddPercent * 0.0001f) + 1)).ToArray();
        return QivHelper.FormatDescription(text, (buff.BuffTime + level.TimeAdd) * 0.001f, values, buff.Rate * 0.0001f, 0, 1, 0);
    }

    /// <summary>The one that is missed least comes first. Equal ones keep their places, whatever else has changed.</summary>
    public static int CompareBadgeItem(BadgeItem a, BadgeItem b) => Worth(a).CompareTo(Worth(b));
    static (bool, int, int, bool, int, int, long) Worth(BadgeItem badge) =>
        (badge.FellowId > 0, badge.Star, badge.Level, badge.EnchantId > 0, badge.Quality, badge.ID, badge.InstanceId);

    public static BadgeMergeTable[] MergeConfig => [.. DataTableMgr.Instance.Rows<BadgeMergeTable>()];
    public static BadgeMergeTable? GetMergeConfigByCurStar(int star) => Array.Find(MergeConfig, rule => rule.ID == star);
    public static BadgeMergeTable? GetMergeConfigByTargetStar(int star) => Array.Find(MergeConfig, rule => rule.TargetStar == star);
}

/// <summary>Enchants a badge: one more thing that it does.</summary>
[Scripted]
public sealed partial class EnchantItem : VirtualItem
{
    readonly EnchantTable? row;

    public EnchantItem(int id) : base(id) =>
        (Type, Count, row) = ((int)EItemType.BADGE_ENCHANT_ITEM, 1, DataTableMgr.Instance.GetEnchantTable(id));

    public int BuffID => row?.BuffID ?? 0;
    public string? EnchantDescribe => row?.EnchantDescribe;
    public int NeedBadgeStar => row?.NeedBadgeStar ?? 0;
    public int[][] ConsumeItem => row?.ConsumeItem ?? [];
    /// <summary>Comes before the name of the badge.</summary>
    public string PrefixName => row?.PrefixName ?? "";
}
