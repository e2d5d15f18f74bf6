namespace Velmora.Game;

/// <summary>The draw of equipment.</summary>
public partial class EquipLotteryData
{
    [Awaits("the draws of equipment")] public void RequestLotteryStatus() { }
}
