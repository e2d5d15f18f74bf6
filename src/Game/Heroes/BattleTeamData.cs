namespace Velmora.Game;

/// <summary>The line-ups of every mode, kept on this machine.</summary>
public partial class BattleTeamData;
