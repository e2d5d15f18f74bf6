namespace Velmora.Game;

/// <summary>Begins and ends fights with the server.</summary>
public partial class BattleStartEndMgr;
