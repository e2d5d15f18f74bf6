namespace Velmora.Game;

/// <summary>The draws of limited activities.</summary>
public partial class ActivityLotteryData;
