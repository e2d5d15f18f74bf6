namespace Velmora.Game;

/// <summary>The tower and its floors.</summary>
public partial class TowerManager;
