namespace Velmora.Game;

/// <summary>A box of rewards as chapters, tasks and other features show it.</summary>
[Scripted]
public sealed class BoxData : VirtualItem
{
    public const int BoxNotHave = 0, BoxCanOpen = 1, BoxOpening = 2;

    public BoxData(int id) : base(id) => BoxContent = DataTableMgr.Instance.GetItemTable(id) is null ? null : Contents(this);

    public string Des => Description;
    /// <summary>As the table states it, even below 1.</summary>
    public new int Quality => StoredQuality;
    public int State { get; set; } = BoxNotHave;
    /// <summary>Null without a row for the box.</summary>
    public VirtualItem[]? BoxContent { get; private set; }

    internal static VirtualItem[] Contents(VirtualItem box) =>
        [.. (box.ChangeList ?? []).Where(entry => entry != default).Select(entry => Creator(entry.id, entry.type, entry.count))];

    protected override void Release()
    {
        foreach (var item in BoxContent ?? []) item.Dispose();
        BoxContent = null;
    }
}

[Scripted]
public sealed class ChestData : VirtualItem
{
    public ChestData(int ChestId) : base(ChestId) => ChestContent = [.. BoxData.Contents(this)];

    public List<VirtualItem> ChestContent { get; }
}
