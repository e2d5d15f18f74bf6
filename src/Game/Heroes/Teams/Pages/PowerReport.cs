namespace Velmora.Game;

/// <summary>How strong the line-up was when a page opened. At its end the server hears what has changed.</summary>
sealed class PowerReport
{
    static LocalPlayerInfoData Player => GameMgr.Player;

    readonly int power = Player.FightPower;
    readonly List<int[]> members = Player.FetchFellowFightPowers();

    public void Send()
    {
        if (!GameMgr.Instance.Logined) return;
        if (Player.FightPower != power)
        {
            Player.RequestUpdateFightPower();
            AchievementForApple.Instance.ReportLeaderboard(Player.FightPower);
        }
        var changed = Player.FetchFellowFightPowers().Where(now => !members.Exists(before => before.SequenceEqual(now))).ToList();
        if (changed.Count > 0) Player.RequestUpdateChangedFellowPower(changed);
    }
}
