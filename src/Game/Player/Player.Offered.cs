namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LocalPlayerInfoData
{
    public int GetStaminaReword(int level) => Row(level)?.Reward ?? 0;
    public int GetMaxLevel() => levels.Value;

    /// <summary>Whether one of these hours has come on one of these weekdays.</summary>
    /// <param name="weekList">From Monday 1 to Sunday 7.</param>
    /// <param name="timeRange">Each from an hour to below another.</param>
    public bool CheckMultiGetActivityTime(int[] weekList, int[][]? timeRange) =>
        stMultipleProfitDropInfoParam.IsOn(TimeSync.LocalDateTime, weekList, timeRange);

    /// <summary>Tells the server how strong the strongest hero of the line-up is.</summary>
    public void SynStrongestHeroCombat()
    {
        if (FetchFellowFightPowers().MaxBy(pair => pair[1]) is { } strongest) RequestUpdateChangedFellowPower([strongest]);
    }

    /// <summary>0 at the highest level; may fall below 0 until the server has raised the level.</summary>
    public int GetLeftRechargeToNextVip() =>
        DataTableMgr.Instance.GetRoleVipLevelTable(VIPLv + 1) is { } next ? next.Credits - TotalRecharge - TotalVipExp : 0;

    public bool CheckDiamondVIPActivated() => DataTableMgr.Instance.Rows<SVIPConfigTable>().FirstOrDefault() is { enable: 1 } row
        && VIPLv >= row.vipLevel;

    public bool IsSkipTutorial { get => tutorialSkipped ?? skipTutorial.Value == 1; set => tutorialSkipped = value; }
    public int TreasureCoin { get => money[treasureCoin]; set => money[treasureCoin] = value; }
    public int BlackMarketCoin { get => blackMarketCoin; set { blackMarketCoin = value; EventMgr.Raise(EID_UI_REFRESH, 0); } }
    public void ReSetGuildBattleState() => GuildBattleFighting = false;
}
