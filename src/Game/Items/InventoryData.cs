namespace Velmora.Game;

/// <summary>The player's bag.</summary>
[Awaits("the bag")]
public partial class InventoryData
{
    public int GetItemQuantity(int id) => 0;
    /// <summary>Takes away a cost before the server has confirmed it. False when there is not enough.</summary>
    public bool SimulateCostItem(int id, int count) => false;
    public void SetItem(int id, int type, int count) { }
    public void SyncItemList(JsonValue list) { }
}
