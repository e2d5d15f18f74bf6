namespace Velmora.Game;

/// <summary>What a round has brought, then the favour in all and the box.</summary>
public sealed partial class ProtoGetLotteryInfo : DrawReply
{
    [At(4)] public int totalFavourableExps;
    [At(5)] public LotteryData.LotteryBox lotteryBox;

    /// <summary>Which of the four rounds it was.</summary>
    public int LotteryType { get; internal set; }
}
