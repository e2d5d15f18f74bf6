namespace Velmora.Game;

public enum RewardFrom { Unknown }

/// <summary>Gives the player what he has won, and shows it.</summary>
[Awaits("the reward intake")]
public static partial class RewardProcess
{
    public static void ProcessReward(RewardFrom from, ProtoItemInfo[] rewards) { }
}
