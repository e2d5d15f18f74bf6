namespace Velmora.Game;

/// <summary>The tasks of the third week.</summary>
public partial class ThirdWeekActivityData;
