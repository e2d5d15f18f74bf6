namespace Velmora.Game;

/// <summary>The tasks of the fourth week.</summary>
public partial class FourthWeekActivityData;
