using Velmora.Wire;

namespace Velmora.Game;

/// <summary>What did not fit into the bag. The server keeps it, and the player fetches it entry by entry or all at once.</summary>
[Scripted]
public sealed class TempInventoryData : ItemStore, IDisposable
{
    readonly Gate gate = new(opensOnLoss: true);
    // The server's place of each entry: what it lists twice is one entry here.
    readonly Dictionary<VirtualItem, int> places = [];

    /// <summary>Something waits here.</summary>
    public bool IsShowTempInventory { get; set; }
    /// <summary>Some of it has just been left, and the player hasn't heard of it.</summary>
    internal bool IsNews { get; set; }

    /// <summary>Whoever has shown all gains says what is missing among them.</summary>
    internal void Tell()
    {
        if (IsNews) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_OVERFLOW"));
        IsNews = false;
    }
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    public override void AddItem(VirtualItem item)
    {
        base.AddItem(item);
        if (GetItem(item.ID) is { } held && held != item) Cap(held);
    }
    protected override void Drop(VirtualItem item)
    {
        base.Drop(item);
        places.Remove(item);
        item.Dispose();
    }

    /// <summary>0 sent, 1 while another request is on its way.</summary>
    public int RequestItemList() => gate.Send("temp_bag", null, Take, done: EID_ITEM_LIST_INFO, mode: BodyMode.Xor);

    void Take(JsonValue list)
    {
        var waiting = new List<VirtualItem>();
        var entries = list.Elements();
        places.Clear();
        for (var place = 0; place < entries.Count; place++)
        {
            if (Reading.List(JsonValue.List(entries[place]), ProtoItemInfo.CreateFromJson,
                lenient: true) is not [{ item_num: > 0 } entry]) continue;
            if (!Goods.IsPiece(entry.item_type) && waiting.Find(known => known.ID == entry.item_id) is { } same)
            {
                same.Count += entry.item_num;
                continue;
            }
            if (VirtualItem.Creator(entry.item_id) is not { } item) continue;
            item.Count = entry.item_num;
            waiting.Add(item);
            places[item] = place;
        }
        items = waiting;
    }

    /// <param name="index">The entry's place in the list.</param>
    /// <param name="kind">0 for this entry, 1 for everything.</param>
    public int RequestGetTempItem(int index, int kind)
    {
        var full = false;
        if (kind == 0 && (uint)index < (uint)items.Count) index = places.GetValueOrDefault(items[index], index);
        return gate.Send<ProtoSimpleGetItem>("temp_bag_receive", [index, kind], reply =>
        {
            if (full = reply.items.Length == 0)
            {
                UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_FULL"));
                return;
            }
            foreach (var record in reply.items) TakeOut(record);
            Intake.Apply(reply.items);
        }, ended: code =>
        {
            if (full) return;
            EventMgr.Raise(EID_TEMP_BAG_GET, code);
            // What is left has moved up.
            if (code == 0) RequestItemList();
        });
    }

    void TakeOut(ProtoItemInfo record)
    {
        if (GetItem(record.item_id) is not { } entry) return;
        var moved = Goods.IsPiece(record.item_type) ? entry.Count
            : record.item_num - GameMgr.Player.Inventory.GetItemQuantity(record.item_id);
        entry.Count -= moved;
        if (entry.Count <= 0) Drop(entry);
    }

    public void Dispose()
    {
        foreach (var item in items) item.Dispose();
        items = [];
    }
}
