namespace Velmora.Game;

/// <summary>The player's equipment.</summary>
public partial class EquipDataNew;
