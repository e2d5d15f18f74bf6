namespace Velmora.Game;

/// <summary>Questions that the scripts ask of features without reaching into them. The features answer by their events.</summary>
[Scripted]
public sealed class LuaMethodTrans
{
    public static LuaMethodTrans Instance { get; } = new();

    [Awaits("the pubs")] public void GetLotteryStatus() { }
    [Awaits("the guild's training")] public void GetTrainingState() { }
    [Awaits("the draws of activities")] public void GetActivityLotteryStatus() { }
    [Awaits("the month cards")] public void GetMonthCardStatus() { }
    [Awaits("the carrier package")] public void GetXiaoWoStatus() { }
    /// <summary>The line-up of an opponent in the arena; none without heroes.</summary>
    [Awaits("the line-ups")] public FightTeamPrefab? GetArenaEnemyTeamData(PlayerActor?[]? actors, int combat) => null;
}
