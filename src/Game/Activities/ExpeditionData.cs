namespace Velmora.Game;

/// <summary>The expedition.</summary>
public partial class ExpeditionData;
