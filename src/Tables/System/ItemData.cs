namespace Velmora.Tables;

/// <summary>So many of one item, as costs, rewards and prices state it. The bundle gives the type first, the file the id.</summary>
[Scripted]
public sealed partial class ItemData : TableRecord
{
    public int ID, Type, Count;

    public ItemData() { }
    /// <summary>One of this item, with the type that its row gives.</summary>
    public ItemData(int id) : this(id, DataTableMgr.Instance.GetItemTable(id)?.ItemType ?? 0, 1) { }
    public ItemData(int id, int type, int count) => (ID, Type, Count) = (id, type, count);
    public static ItemData Creator(int id, int type, int count) => new(id, type, count);

    /// <summary>A list of fewer than three values changes nothing.</summary>
    public override void Parse(JsonValue value)
    {
        if (Bundle.Places(value).Count >= 3) (Type, ID, Count) = (Bundle.Int(value[0]), Bundle.Int(value[1]), Bundle.Int(value[2]));
    }

    static readonly Shape triple = Shape.List(Shape.Int);
    public override Shape Shape => triple;

    public static void SerializeArray(TableWriter stream, ItemData[] items) => stream.List(items);
    public static ItemData[] DeserializeArray(TableReader stream) => stream.List<ItemData>();
    public static ItemData[] ParseArray(JsonValue value) => Bundle.List<ItemData>(value);
}
