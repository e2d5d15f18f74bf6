namespace Velmora.Game;

/// <summary>Items under their ids, in the order in which they came.</summary>
[Scripted]
public abstract partial class ItemStore
{
    protected List<VirtualItem> items = [];

    /// <summary>The list itself.</summary>
    public List<VirtualItem> GetAllItems() => items;
    public VirtualItem? GetItem(int id) => items.Find(item => item.ID == id);
    public int GetItemQuantity(int id) => GetItem(id)?.Count ?? 0;
    public bool ContainsID(int id) => GetItemQuantity(id) > 0;

    /// <summary>So many more, up to a full stack; the server's next total corrects it.</summary>
    public void AddItem(int id, int type, int count)
    {
        if (type == (int)EItemType.FESTIVAL_SCORE) return;
        if (GetItem(id) is not { } held) { AddNew(id, type, count); return; }
        held.Count += count;
        Cap(held);
        Changed(held, type);
    }

    /// <summary>The item itself becomes part of the store when there is none of its kind.</summary>
    public virtual void AddItem(VirtualItem item)
    {
        if (item.Type == (int)EItemType.FESTIVAL_SCORE) return;
        if (GetItem(item.ID) is { } held) held.Count += item.Count;
        else if (item.Count > 0) items.Add(held = item);
        else return;
        Changed(held, item.Type);
    }

    /// <summary>The new total; with none left the item goes.</summary>
    public void SetItem(int id, int type, int count)
    {
        if (GetItem(id) is not { } held) { AddNew(id, type, count); return; }
        held.Count = count;
        if (count < 1) Drop(held);
        Changed(held, type);
    }
    public virtual void SetItem(VirtualItem item) => SetItem(item.ID, item.Type, item.Count);

    public void ClearAllItem() => items.Clear();

    void AddNew(int id, int type, int count)
    {
        if (count < 1) return;
        var item = VirtualItem.Creator(id, type, count);
        if (item.ID == id) AddItem(item);
        // Without a row all unknown items would pile up under id 0.
        else Log.SE("[{0}] no item has the id {1}", GetType().Name, id);
    }

    protected static void Cap(VirtualItem item) { if (item.MaxCount > 0) item.Count = Math.Min(item.Count, item.MaxCount); }
    protected virtual void Drop(VirtualItem item) => items.Remove(item);
    /// <summary>Called after every change.</summary>
    protected virtual void Changed(VirtualItem item, int type) { }
}
