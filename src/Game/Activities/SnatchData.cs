namespace Velmora.Game;

/// <summary>The fights over gem fragments.</summary>
public partial class SnatchData;
