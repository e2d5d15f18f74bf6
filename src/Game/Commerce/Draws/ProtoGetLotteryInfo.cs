namespace Velmora.Game;

/// <summary>A round in the tavern.</summary>
public sealed class ProtoGetLotteryInfo : DrawReply
{
    /// <summary>Which of the four rounds it was.</summary>
    public int LotteryType { get; internal set; }
}
