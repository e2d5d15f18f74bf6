namespace Velmora.Game;

// What the player has seen, and what is due.
partial class LocalPlayerInfoData
{
    static readonly Stored<bool> openVornPage = new("OpenVornPage_{id}", false), firstBomb = new("seaBattle_FirstBomb_{id}", false),
        fullOpen = new("seaBattle_FullOpen_{id}", false);
    static readonly Stored<string> doubleBackShown = new("preShowDoubleBack_{id}", "");

    /// <summary>The hero for the second day has been taken.</summary>
    public bool GotVorn { get; private set; }
    /// <summary>Seconds until he is due, at the beginning of the day after the registration; below 0 once he is.</summary>
    public long VornBackTime =>
        DateTimeUtil.toUTP(DateTimeUtil.fromUTP(PlayerRegisterTime).Date.AddDays(1)) - (long)TimeSync.ServerTimeSeconds;

    public bool HasOpenVornPage() => openVornPage.Value;
    public void SetOpenVornPage() => openVornPage.Value = true;
    public bool HasGuideSeaBattleFight() => firstBomb.Value;
    public void SetSeaBattleFinishGuideForFirstBomb() => firstBomb.Value = true;
    public bool HasGuideSeaBattleFightFullOpen() => fullOpen.Value;
    public void SetSeaBattleFinishGuideForFullOpen() => fullOpen.Value = true;

    public void SetShowDoubleBackTime() => doubleBackShown.Value = TimeSync.DeviceSeconds.ToString();
    public string GetShowDoubleBackTime() => doubleBackShown.Value;

    double lastCheckTime;

    /// <summary>
    /// Whether the daily reminder is due: on a new day of the month, or 16 hours after the last one. Asked at most every two hours.
    /// </summary>
    public bool AutoShowDoubleBackTime()
    {
        var game = GameMgr.Instance;
        var now = TimeSync.GameTime;
        if (game.IsDoingStory || game.DoingTutorial || lastCheckTime >= 0.0001f && now - lastCheckTime <= 7200) return false;
        lastCheckTime = now;
        if (!long.TryParse(GetShowDoubleBackTime(), out var shown) || TimeSync.DeviceSeconds - shown >= 57600) return true;
        var (before, today) = (DateTimeUtil.fromUTP(shown), DateTimeUtil.fromUTP(TimeSync.DeviceSeconds));
        return today.Month > before.Month || today.Day > before.Day;
    }

    public bool CheckSignActivated => SignIn.OpenData < TimeSync.LocalDateTime;
    public bool CheckPartyDayActivated => PartyDayActivityData.Instance.CheckOpened();
}
