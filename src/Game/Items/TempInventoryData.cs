namespace Velmora.Game;

/// <summary>What did not fit into the bag.</summary>
public partial class TempInventoryData;
