namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(1, Eager = true)] public partial InventoryData Inventory { get; }
    [Owned(2, Eager = true)] public partial TempInventoryData TempInventory { get; }
}
