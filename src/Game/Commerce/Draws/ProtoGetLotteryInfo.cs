namespace Velmora.Game;

/// <summary>What a round has brought: [[record …], one more, [spent …], [favour …], favour in all, box]</summary>
public sealed partial class ProtoGetLotteryInfo : ProtoBase, IDrawReply
{
    [At(0)] public ProtoItemInfo[] items = [];
    [At(1)] public ProtoItemInfo add;
    /// <summary>Their counts are what the player has left.</summary>
    [At(2)] public ProtoItemInfo[] consumes = [];
    /// <summary>For each draw.</summary>
    [At(3)] public int[] favourableExps = [];
    [At(4)] public int totalFavourableExps;
    [At(5)] public LotteryData.LotteryBox lotteryBox;

    /// <summary>Which of the four rounds it was.</summary>
    public int LotteryType { get; internal set; }
    public Draw[] Draws { get; internal set; } = [];
    ProtoItemInfo IDrawReply.Gift => add;
    int[] IDrawReply.Gains => favourableExps;
}
