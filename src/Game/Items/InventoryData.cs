namespace Velmora.Game;

/// <summary>The player's bag.</summary>
public partial class InventoryData;
