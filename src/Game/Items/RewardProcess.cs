namespace Velmora.Game;

public enum RewardFrom { Unknown }

/// <summary>One item of a reward as the server states it.</summary>
public sealed record ProtoItemInfo(int id, int type, int num, int[]? ex = null);

/// <summary>Gives the player what he has won, and shows it.</summary>
[Awaits("the reward intake")]
public static partial class RewardProcess
{
    public static void ProcessReward(RewardFrom from, ProtoItemInfo[] rewards) { }
}
