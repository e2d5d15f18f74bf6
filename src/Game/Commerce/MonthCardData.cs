namespace Velmora.Game;

/// <summary>The month cards.</summary>
public partial class MonthCardData;
