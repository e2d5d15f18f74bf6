namespace Velmora.Game;

/// <summary>The tasks of the first seven days.</summary>
public partial class SevenDaysActivityData;
