namespace Velmora.Game;

/// <summary>The player's heroes.</summary>
public partial class FellowData;
