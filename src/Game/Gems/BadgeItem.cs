namespace Velmora.Game;

/// <summary>A badge. It adds no attributes but buffs, and to the combat power.</summary>
[Scripted]
[Awaits("the badges")]
public partial class BadgeItem : VirtualItem
{
    public BadgeItem(int itemId, int instanceId, int level) : base(itemId) => (InstanceId, Level) = (instanceId, level);

    public int Level { get; private set; }
    public int Star => DataTableMgr.Instance.GetBadgeTableItem(ID, Level).Star;
    public string BigImage => DataTableMgr.Instance.GetBadgeTableItem(ID, Level).BigImage ?? "";
    public int EnchantId { get; private set; }
    /// <summary>The hero who wears it; 0 for none.</summary>
    public int FellowId { get; private set; }

    public void Update(int level, int fellowid, int enchantid) => (Level, FellowId, EnchantId) = (level, fellowid, enchantid);
}

/// <summary>Enchants badges.</summary>
[Scripted]
[Awaits("the badges")]
public partial class EnchantItem : VirtualItem
{
    public EnchantItem(int id) : base(id) => Count = 1;
}

/// <summary>The player's badges.</summary>
[Scripted]
[Awaits("the badges")]
public partial class BadgeManager
{
    public static BadgeManager Instance { get; } = new();

    public BadgeItem? GetEquipBadgeItemByFellowID(int heroId) => null;
    public List<BadgeItem> SortAllBadgeItemsForInventory() => [];
    public void ProcessItemInfo(ProtoItemInfo record) { }
    public void RemoveBadgeByInstanceId(int instanceId) { }
}
