namespace Velmora.Game;

/// <summary>The freight between servers.</summary>
public partial class CrossServiceResourceData;
