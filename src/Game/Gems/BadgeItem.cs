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

    // What it does in a battle
    public int BuffID => DataTableMgr.Instance.GetBadgeTableItem(ID, Level).BuffID;
    /// <summary>Milliseconds by which the buff lasts longer.</summary>
    public int TimeAdd => DataTableMgr.Instance.GetBadgeTableItem(ID, Level).TimeAdd;
    /// <summary>By how much its values grow, in 1/10000.</summary>
    public int ValueAdd => DataTableMgr.Instance.GetBadgeTableItem(ID, Level).ValueAdd;
    /// <summary>Only scripts change it.</summary>
    public float EffectRate { get; set; } = 1;
    public EnchantItem? EnchantItem => EnchantId > 0 ? new(EnchantId) : null;

    public void Update(int level, int fellowid, int enchantid) => (Level, FellowId, EnchantId) = (level, fellowid, enchantid);
}

/// <summary>Enchants badges.</summary>
[Scripted]
[Awaits("the badges")]
public partial class EnchantItem : VirtualItem
{
    public EnchantItem(int id) : base(id) => Count = 1;

    public int BuffID => DataTableMgr.Instance.GetEnchantTable(ID)?.BuffID ?? 0;
}

/// <summary>The player's badges.</summary>
[Scripted]
[Awaits("the badges")]
public partial class BadgeManager
{
    public static BadgeManager Instance { get; } = new();

    public List<BadgeItem> BadgeItems { get; } = [];
    public BadgeItem? GetEquipBadgeItemByFellowID(int heroId) => null;
    public BadgeItem? GetBadgeItemByInstanceID(int instanceId) => null;
    public List<BadgeItem> SortAllBadgeItemsForInventory() => [];
    public void ProcessItemInfo(ProtoItemInfo record) { }
    public void RemoveBadgeByInstanceId(int instanceId) { }
}
