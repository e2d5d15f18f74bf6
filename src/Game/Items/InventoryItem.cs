namespace Velmora.Game;

/// <summary>One place on the page of the bag: a stack, or a single piece with the server's number for it.</summary>
[Scripted]
public sealed class InventoryItem : VirtualItem
{
    public InventoryItem(int ItemID) : base(ItemID) { }
    public InventoryItem(int ItemID, int ItemType, int ItemCount, long EquipID, long GemID, bool IsNew) : base(ItemID,
        ItemType, ItemCount) =>
        (this.EquipID, this.GemID, this.IsNew) = (EquipID, GemID, IsNew);

    public long EquipID { get; }
    public long GemID { get; }
    public bool IsNew { get; set; }
    public int BadgeInstanceID { get; set; }
    /// <summary>By which the server knows it: the number of a piece, or else the item's id.</summary>
    internal long Number => EquipID != 0 ? EquipID : GemID != 0 ? GemID : BadgeInstanceID != 0 ? BadgeInstanceID : ID;
    public new string IconName { get => base.IconName; set => base.IconName = value; }
}
