namespace Velmora.Game;

/// <summary>The draw of equipment.</summary>
public partial class EquipLotteryData
{
    [Awaits("the draws of equipment")] public void RequestLotteryStatus() { }
    [Awaits("the draws of equipment")] public bool CanStart() => false;
    [Awaits("the draws of equipment")] public int FreeDiamondCount => 0;
}
