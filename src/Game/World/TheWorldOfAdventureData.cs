namespace Velmora.Game;

/// <summary>The adventure world.</summary>
public partial class TheWorldOfAdventureData;
