namespace Velmora.Game;

/// <summary>The line-up that the server knows.</summary>
public partial class FightTeamData;
