namespace Velmora.Game;

/// <summary>The draws of limited activities.</summary>
public partial class ActivityLotteryData
{
    [Awaits("the draws of activities")] public void RequestLotteryStatus() { }
    [Awaits("the draws of activities")] public bool CanStart() => false;
    [Awaits("the draws of activities")] public int FreeDiamondCount => 0;
}
