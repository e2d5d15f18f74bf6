namespace Velmora.Game;

/// <summary>So many of one item inside another.</summary>
[Scripted]
public record struct ChangeObject(int id, int type, int count);

/// <summary>A way of getting an item: what it says, and what the pages open.</summary>
[Scripted]
public record struct PathFinding(string Description, string Path);

/// <summary>Anything that the player can own or be shown: an id, a type, a count, and the looks that the table "item" gives it.</summary>
[Scripted]
public partial class VirtualItem : IDisposable
{
    static readonly string[] positions = ["", "头部", "衣服", "武器", "裤子", "鞋子", "饰品"];

    public VirtualItem() { }
    public VirtualItem(int id) => ConfigVirtualItem(id);
    public VirtualItem(int id, int type, int count) : this(id) => (Type, Count) = (type, count);

    public int ID { get; set; }
    public virtual string Name { get; set; } = "";
    /// <summary>An <see cref="EItemType"/>.</summary>
    public int Type { get; set; }
    /// <summary>An <see cref="EInventoryType"/>.</summary>
    public int InventoryType { get; private set; }
    public string Instruction { get; } = "";
    public string Description { get; protected set; } = "";
    public int IconID { get; }
    public string IconName { get; protected set; } = "";
    public string Resource { get; private set; } = "";
    /// <summary>As stored; <see cref="Quality"/> is at least 1.</summary>
    protected int StoredQuality { get; set; } = 1;
    public int Quality { get => Math.Max(StoredQuality, 1); set => StoredQuality = value; }
    public int Count { get; set; }
    /// <summary>The largest stack; 1 never stacks.</summary>
    public int MaxCount { get; private set; }
    /// <summary>In gold.</summary>
    public int SellPrice { get; private set; }
    public bool IsUsable { get; set; }
    public int UseValue { get; private set; }
    /// <summary>The player's level that using it takes.</summary>
    public int UseLevel { get; set; }
    public int EnchantValue { get; private set; }
    /// <summary>What it holds; entries that the table states badly stay empty at the end.</summary>
    public ChangeObject[]? ChangeList { get; private set; }
    public bool IsFragment { get; private set; }
    public bool IsPlayerActor { get; protected set; }
    public PathFinding[]? Location { get; private set; }
    public bool HasLocation => Location is { Length: > 0 };
    public int SortVal { get; set; }
    /// <summary>Where it is found, in words: its own, or else the names of its ways.</summary>
    public string DropWays { get => field.Length > 0 ? field : WaysInWords(); private set; } = "";
    /// <summary>The shops of a street share its name.</summary>
    string WaysInWords()
    {
        const int most = 4;
        var told = (Location ?? []).Select(way => way.Description ?? "").Where(way => way.Length > 0).Distinct().Take(most);
        return string.Join("; ", told.GroupBy(way => way.Split(", ", 2)[0]).Select(place => place.ToArray() is [var only] ? only
            : $"{place.Key}: {string.Join(", ", place.Select(way => way.Split(", ", 2)[^1]))}"));
    }
    /// <summary>What kind of thing it is, in a word.</summary>
    public string ItemShowTypeName { get => field.Length > 0 ? field : KeywordsMgr.T($"ITEM_KIND_{Type}", ""); private set; } = "";
    public int InstanceId { get; set; }
    public bool IsDisposed { get; private set; }

    /// <summary>Takes everything from the item's row. Without one it stays as it is.</summary>
    public void ConfigVirtualItem(int id)
    {
        if (DataTableMgr.Instance.GetItemTable(id) is not { } row) return;
        Config(id, row);
        Location = new PathFinding[row.Location.Length];
        var free = 0;
        foreach (var path in row.Location)
            if (DataTableMgr.Instance.GetItemPathTable(path) is { } way) Location[free++] = new(way.Description ?? "", way.Location ?? "");
        ChangeList = new ChangeObject[row.ChangeList.Length];
        free = 0;
        foreach (var entry in row.ChangeList)
            if (entry is [var type, var content, var count, ..]) ChangeList[free++] = new(content, type, count);
    }

    /// <summary>The same without contents and ways, for what is only shown.</summary>
    public void ConfigForRewardShow(int id) { if (DataTableMgr.Instance.GetItemTable(id) is { } row) Config(id, row); }

    void Config(int id, ItemTable row)
    {
        (ID, InventoryType, Type, StoredQuality, SortVal) = (id, row.BagType, row.ItemType, row.Quality, row.SortVal);
        (Name, Description, IconName, Resource) = (row.Name ?? "", row.Description ?? "", row.Icon ?? "", row.Resource ?? "");
        (DropWays, ItemShowTypeName) = (row.DropWays ?? "", row.ItemShowTypeName ?? "");
        (EnchantValue, UseLevel, SellPrice, MaxCount, UseValue) = (row.EnchantValue, row.UseLevel, row.Price, row.MaxCount, row.Value);
        (IsUsable, IsFragment) = (row.IsUsed, row.IsFragment);
    }

    public bool IsCanUseLevelBox(int playerLevel) => Type == (int)EItemType.LEVEL_BOX && playerLevel >= UseLevel;
    public bool IsCanCombine() =>
        Type == (int)EItemType.EQUIP_CONBINE_SCROLL && DataTableMgr.Instance.GetEquipCombineNewTable(ID) is { } row && Count >= row.Cnt;
    /// <summary>The price of all that is held, whatever the count says.</summary>
    public int SellItem(int count) => SellPrice * Count;

    public static int GetItemType(int id) => DataTableMgr.Instance.GetItemTable(id)?.ItemType ?? 0;

    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        Release();
        (ChangeList, Location) = (null, null);
        GC.SuppressFinalize(this);
    }

    /// <summary>Called once: lets go of what the item owns.</summary>
    protected virtual void Release() { }
}
