namespace Velmora.Game;

/// <summary>The pubs.</summary>
public partial class LotteryData
{
    [Awaits("the pubs")] public void RequestLotteryStatus() { }
}
