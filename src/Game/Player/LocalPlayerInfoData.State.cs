namespace Velmora.Game;

// Plain values that pages, features and scripts leave for each other.
partial class LocalPlayerInfoData
{
    /// <summary>The power that the server knows of.</summary>
    public int Might { get; private set; }
    public int ExpeditionScore { get; set; }
    public int DailyConsume { get; set; }

    public int StaminaBuyCnt { get; set; }
    public int GoldBuyCnt { get; set; }
    public int EnergyBuyCnt { get; set; }
    public bool IsStaminaStatusGot { get; private set; }
    /// <summary>Regains one stamina at the end of each period.</summary>
    public TimeSync StaminaTimeClock { get; } = new() { IntervalSec = TimeInfo.STAMINA };
    /// <summary>A reward has lifted stamina over the limit; the next reward page says so.</summary>
    public bool IsShowStaminaOverflow { get; set; }

    public bool IsShowPlot { get; set; } = true;
    public bool IsShowDailyTaskTip { get; set; }
    /// <summary>The page that is opened after a battle, 0 for none, and what it is opened with.</summary>
    public int EndBattlePopPage { get; set; }
    public JsonValue? EndBattlePopPageParam { get; set; }
    public float LeftHeroTotalHarm { get; set; }

    // Task lists that have changed since they were fetched.
    public bool IsChangeTaskState { get; set; }
    public bool IsChangeGuildTask { get; set; }
    public bool IsChangeGuildPersonalTask { get; set; }
    public bool IsChangeGuildDungeonTask { get; set; }
    public bool IsChangeSevenDayTaskState { get; set; }
    public bool IsChangeThirdWeekTaskState { get; set; }
    public bool IsChangeFourthWeekTaskState { get; set; }
    public bool IsChangePartyDayTaskState { get; set; }

    /// <summary>News for the player when the main screen is next shown.</summary>
    public bool HasUnNoticedNewMail { get; set; }
    public string HasUnNoticedGuildInfo { get; set; } = "";

    public bool GuildBattleFighting { get; private set; }

    /// <summary>Another role has its own.</summary>
    void ForgetState()
    {
        ExpeditionScore = DailyConsume = StaminaBuyCnt = GoldBuyCnt = EnergyBuyCnt = EndBattlePopPage = 0;
        IsStaminaStatusGot = IsShowDailyTaskTip = HasUnNoticedNewMail = GuildBattleFighting = IsChangeTaskState = IsChangeGuildTask =
            IsChangeGuildPersonalTask
            = IsChangeGuildDungeonTask = IsChangeSevenDayTaskState = IsChangeThirdWeekTaskState = IsChangeFourthWeekTaskState =
                IsChangePartyDayTaskState = IsInGreatLoft = false;
        (IsShowPlot, EndBattlePopPageParam, LeftHeroTotalHarm, HasUnNoticedGuildInfo, risen) = (true, null, 0, "", null);
    }
}
