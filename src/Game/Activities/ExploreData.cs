namespace Velmora.Game;

/// <summary>The exploration of unknown waters.</summary>
public partial class ExploreData;
