using System.Globalization;

namespace Velmora.Tables;

/// <summary>Everything that a player can own or be shown.</summary>
[Table("item")]
public sealed partial class ItemTable : TableBase
{
    /// <summary>The bag that holds it.</summary>
    public int BagType;
    public string? Description;
    public int EnchantValue;
    public string? Icon;
    public bool IsUsed;
    public int ItemType;
    /// <summary>The size of a stack.</summary>
    public int MaxCount;
    public string? Name;
    [Column("Path", By = nameof(AtLeastOne))] public bool IsFragment;
    public int Price, Quality;
    /// <summary>A second picture, in the package "ui/comm/herolib".</summary>
    public string? Resource;
    public int SortVal, UseLevel, Value;
    [Column(Optional = true)] public string? DropWays, ItemShowTypeName;
    /// <summary>Rows of "item_path": the ways of getting it.</summary>
    [Column(Optional = true)] public int[] Location;
    /// <summary>What a box holds: type, id and count.</summary>
    public int[][] ChangeList;

    static bool AtLeastOne(string? path) => double.TryParse(path, CultureInfo.InvariantCulture, out var number) && number >= 1;
}

/// <summary>A way of getting an item.</summary>
[Table("item_path")]
public sealed partial class ItemPathTable : TableBase
{
    public string? Description;
    /// <summary>Kind of way, id and argument, separated by colons.</summary>
    public string? Location;
}

[Table("snatch_group")]
public sealed partial class SnatchGroupTable : TableBase
{
    [Column(Whole = true, By = nameof(Ids))] public Keyed<Keyed<int>> Groups;

    static Keyed<Keyed<int>> Ids(Keyed<Keyed<stSnatchGroupEntry>> groups)
    {
        var all = new Keyed<Keyed<int>>(groups.Count);
        foreach (var (group, entries) in groups)
        {
            var ids = new Keyed<int>(entries.Count);
            foreach (var (key, entry) in entries) ids.Add(key, entry.id);
            all.Add(group, ids);
        }
        return all;
    }

    public sealed partial class stSnatchGroupEntry : TableRecord
    {
        public int id;
    }
}

[Table("snatch_item")]
public sealed partial class SnatchItemTable : TableBase
{
    [Column(Whole = true)] public stSnatchItem[] items;

    public sealed partial class stSnatchItem : TableRecord
    {
        public int ItemID, ItemNum, ItemType, Rate;
    }
}

[Table("snatch_treasure_rate")]
public sealed partial class SnatchTreasureRateTable : TableBase
{
    public int AddLuckyVal, Rate;
}
