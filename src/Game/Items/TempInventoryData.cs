namespace Velmora.Game;

/// <summary>What did not fit into the bag.</summary>
[Awaits("the temporary bag")]
public partial class TempInventoryData
{
    public bool IsShowTempInventory { get; set; }
}
