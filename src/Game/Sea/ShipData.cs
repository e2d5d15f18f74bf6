namespace Velmora.Game;

/// <summary>The player's ships.</summary>
public partial class ShipData;
