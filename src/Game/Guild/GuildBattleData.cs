namespace Velmora.Game;

/// <summary>The guild war.</summary>
public partial class GuildBattleData;
