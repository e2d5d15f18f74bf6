namespace Velmora.Game;

/// <summary>Gems and badges.</summary>
public partial class GemData;
