namespace Velmora.Game;

/// <summary>The player's guild.</summary>
public partial class GuildData;
