namespace Velmora.Game;

partial class VirtualItem
{
    const int firstEquipment = 7001, lastEquipment = 7999, firstNpc = 22010001, lastNpc = 22029999;

    /// <summary>For pictures and popups that show an item without holding it.</summary>
    public static VirtualItem CreateForRewardShow(int id)
    {
        var item = new VirtualItem();
        item.ConfigForRewardShow(id);
        return item;
    }

    /// <summary>Null when no table knows the id. The caller sets the count.</summary>
    public static VirtualItem? Creator(int id)
    {
        switch (id)
        {
            case >= firstEquipment and <= lastEquipment: return new EquipItemNew(id, 1);
            case >= firstNpc and <= lastNpc: return PlayerActor.Npc(id);
        }
        return DataTableMgr.Instance.GetItemTable(id) switch
        {
            null => null,
            { ItemType: (int)EItemType.BADGE_ENCHANT_ITEM } => new EnchantItem(id),
            _ => new VirtualItem(id),
        };
    }

    public static VirtualItem Creator(ItemData rd) => Creator(rd.ID, rd.Type, rd.Count);

    /// <summary>Of what a table or a feature states. A hero is a plain item here; equipment is always a single piece.</summary>
    public static VirtualItem Creator(int id, int type, int count) => (EItemType)type switch
    {
        EItemType.BADGE_ENCHANT_ITEM => new EnchantItem(id) { Type = type, Count = count },
        EItemType.EQUIP => new EquipItemNew(id, 1),
        _ => new VirtualItem(id, type, count),
    };

    /// <summary>Of what the server has given, as the object that its type calls for.</summary>
    public static VirtualItem Creator(ProtoItemInfo info) => (EItemType)info.item_type switch
    {
        EItemType.GEM => new GemItem(info.item_id, info.GemLevel, info.GemID),
        EItemType.FELLOW => PlayerActor.CreatePlayerActor(info.item_id),
        EItemType.EQUIP => new EquipItemNew(info.item_id, info.UID, 1),
        EItemType.GEM_FRAGMENT => new FragmentItem(info.item_id) { Count = info.item_num },
        EItemType.BADGE_ITEM => new BadgeItem(info.item_id, info.UID, info.BadgeLevel),
        EItemType.BADGE_ENCHANT_ITEM => new EnchantItem(info.item_id) { Count = info.item_num },
        _ => new VirtualItem(info.item_id, info.item_type, info.item_num),
    };
}
