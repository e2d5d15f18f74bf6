namespace Velmora.Game;

/// <summary>The result of the last fight.</summary>
public partial class BattleResultData;
