namespace Velmora.Game;

/// <summary>
/// The player's bag: all that is neither a currency nor a hero, a piece of equipment, a gem or a badge.
/// </summary>
[Scripted]
public sealed partial class InventoryData : ItemStore, IDisposable
{
    const int firstCrystal = 302, lastCrystal = 333,
        firstShipMaterial = (int)EItemID.ShipMaterial, lastShipMaterial = (int)EItemID.ShipMaterial2;

    /// <summary>A full list has arrived: questions are answered from memory.</summary>
    public bool IsGotItemList { get; set; }

    /// <summary>Takes [[type, id, count] …] in place of everything. The type follows from the id; a bad entry is left out.</summary>
    public void SyncItemList(JsonValue list)
    {
        if (list.Kind != JsonKind.List) return;
        var sent = new Dictionary<int, VirtualItem>();
        foreach (var entry in Reading.List(list, entry => (ID: (int)entry.Long(1), Count: (int)entry.Long(2)), lenient: true))
        {
            if (entry.Count == 0) continue;
            if (sent.TryGetValue(entry.ID, out var known)) known.Count += entry.Count;
            else if (VirtualItem.Creator(entry.ID) is { } item)
            {
                item.Count = entry.Count;
                sent.Add(entry.ID, item);
            }
            else Log.SE("[InventoryData] OnRequestItemList: {0}", entry.ID);
        }
        items = [.. sent.Values];
        IsGotItemList = crystalsChanged = true;
    }

    /// <summary>Pays before the server has confirmed it; an entry stays even with nothing left. False when there is not enough.</summary>
    public bool SimulateCostItem(int id, int count)
    {
        if (GetItem(id) is not { } held || held.Count < count) return false;
        held.Count -= count;
        return true;
    }

    /// <summary>Currencies go to the player himself.</summary>
    public override void SetItem(VirtualItem item)
    {
        if (item.Type == (int)EItemType.BASE) GameMgr.Player.SetBaseData(item.ID, item.Count); else base.SetItem(item);
    }

    /// <summary>Marks and pages that depend on the bag hear of it.</summary>
    protected override void Changed(VirtualItem item, int type)
    {
        if (item.ID is >= firstCrystal and <= lastCrystal) crystalsChanged = true;
        switch ((EItemType)type)
        {
            case EItemType.CONSUMABLE or EItemType.FELLOW or EItemType.SOUL: Tell(ERD_FELLOW_TOP); break;
            case EItemType.EQUIP or EItemType.EQUIP_UP_MATERAIL: Tell(ERD_EQUIP_TOP); break;
            case EItemType.SHIP_PARTS: EventMgr.Raise(EID_SHIP_RED_POINT_REFRESH, 0); break;
            case EItemType.EQUIP_CONBINE_SCROLL: EventMgr.Raise(EID_UI_REFRESH, 0); break;
            default: if (item.ID is >= firstShipMaterial and <= lastShipMaterial) EventMgr.Raise(EID_SHIP_RED_POINT_REFRESH, 0); break;
        }

        static void Tell(int mark)
        {
            RedPointMgr.Changed(mark);
            EventMgr.Raise(EID_UI_REFRESH, 0);
        }
    }

    public List<VirtualItem> GetItemsByInventoryType(int type) => items.FindAll(item => item.InventoryType == type);

    /// <summary>The stacks of one tab of the bag, in their order.</summary>
    public List<InventoryItem> GetClassifiedItemsForShow(int invType)
    {
        var shown = GetItemsByInventoryType(invType);
        Common.ExchangeSort(shown, ComesBefore);
        return [.. shown.SelectMany(Stacks)];
    }

    /// <summary>What nobody wears of a kind: pieces one by one, everything else in stacks.</summary>
    public IEnumerable<InventoryItem> Entries(EInventoryType kind) => kind switch
    {
        EInventoryType.GEM => GameMgr.Player.GemMgr.SortGemItemForInventory(),
        EInventoryType.EQUIP => GameMgr.Player.Equip.SortEquipItemForInventory(),
        EInventoryType.BADGE => BadgeManager.Instance.SortAllBadgeItemsForInventory()
            .Select(badge => new InventoryItem(badge.ID, badge.Type, 1, 0, 0, false) { BadgeInstanceID = badge.InstanceId }),
        _ => GetClassifiedItemsForShow((int)kind),
    };

    /// <summary>
    /// What a tab of the bag shows: 0 everything, 5 badges, 7 gems and equipment, otherwise one <see cref="EInventoryType"/>.
    /// </summary>
    public List<InventoryItem> GetContents(int tab) => [.. (tab switch
    {
        0 => [EInventoryType.GEM, EInventoryType.EQUIP, EInventoryType.BADGE, EInventoryType.SOUL, EInventoryType.CONSUMABLE,
            EInventoryType.SCROLL],
        (int)EInventoryType.EQUIP => [EInventoryType.GEM, EInventoryType.EQUIP],
        _ => (EInventoryType[])[(EInventoryType)tab],
    }).SelectMany(Entries)];

    static IEnumerable<InventoryItem> Stacks(VirtualItem item)
    {
        for (var left = item.Count; left > 0;)
        {
            var stack = item.MaxCount > 0 ? Math.Min(left, item.MaxCount) : left;
            left -= stack;
            yield return new(item.ID) { Count = stack };
        }
    }

    /// <summary>Not a full order: what can be combined comes first only among scrolls.</summary>
    static bool ComesBefore(VirtualItem one, VirtualItem other)
    {
        if (one.SortVal != other.SortVal) return one.SortVal < other.SortVal;
        if (other.Type == (int)EItemType.EQUIP_CONBINE_SCROLL && Enough(one) is { } can && Enough(other) is { } otherCan
            && can != otherCan) return can;
        return one.Quality != other.Quality ? one.Quality > other.Quality : one.ID < other.ID;

        static bool? Enough(VirtualItem scroll) =>
            DataTableMgr.Instance.GetEquipCombineNewTable(scroll.ID) is { } row ? scroll.Count >= row.Cnt : null;
    }

    // Crystals by attack type and camp, as the equipment pages ask for them.
    readonly Dictionary<(int Attack, int Camp), List<CrystalItem>> crystals = [];
    bool crystalsChanged = true;

    /// <summary>The same list until the player's crystals change.</summary>
    public List<CrystalItem> GetCrystalItemListByCamp(int attackType, int campType)
    {
        if (crystalsChanged) crystals.Clear();
        crystalsChanged = false;
        if (crystals.TryGetValue((attackType, campType), out var known)) return known;
        var list = items.Where(item => item.ID is >= firstCrystal and <= lastCrystal)
            .Select(item => new CrystalItem(item.ID) { Count = item.Count })
            .Where(crystal => crystal.CampType == campType && crystal.AttackType == attackType).ToList();
        Common.ExchangeSort(list, (one, other) => one.Quality > other.Quality);
        return crystals[(attackType, campType)] = list;
    }

    public void Dispose()
    {
        foreach (var item in items) item.Dispose();
        items = [];
        crystals.Clear();
    }
}
