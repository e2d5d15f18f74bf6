namespace Velmora.Game;

/// <summary>Questions that the scripts ask of features without reaching into them. The features answer by their events.</summary>
[Scripted]
public sealed partial class LuaMethodTrans
{
    public static LuaMethodTrans Instance { get; } = new();
    static LocalPlayerInfoData Player => GameMgr.Player;

    public void GetLotteryStatus() => Player.Lottery.RequestLotteryStatus();
    public void GetActivityLotteryStatus()
    {
        Player.ActivityLottery.RequestLotteryStatus();
        Player.EquipLottery.RequestLotteryStatus();
    }
    public void GetMonthCardStatus() => Player.MonthCard.RequestMonthCardStatus();
    public void GetXiaoWoStatus() => Player.LianTongPackage.RequestLianTongPackageStatus();

    /// <summary>The line-up of an opponent in the arena, with an empty member where there is no hero.</summary>
    public FightTeamPrefab? GetArenaEnemyTeamData(PlayerActor?[]? actors, int combat)
    {
        if (actors is null) return null;
        var team = new FightTeamPrefab { IsOtherPlayer = true, CombatPower = combat };
        for (var slot = 0; slot < team.TeamActors.Length; slot++)
        {
            var hero = actors.ElementAtOrDefault(slot);
            team.TeamActors[slot] = new(hero?.ID ?? 0) { Actor = hero, IsCaptain = hero is { IsCaptain: true } };
        }
        return team;
    }
}
