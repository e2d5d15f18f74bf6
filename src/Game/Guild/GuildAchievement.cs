namespace Velmora.Game;

/// <summary>Something that a guild has to reach for its next step.</summary>
[Scripted]
public sealed class GuildAchievementCondition
{
    public const int ConditionType_BuildingLevel = 1, ConditionType_MemberNumber = 2, ConditionType_Fighting = 3,
        ConditionType_BattleVictoryNumber = 4,
        ConditionType_TaskCompleteNumber = 5, ConditionType_Degree = 6;

    public GuildAchievementCondition(int id)
    {
        ID = id;
        if (DataTableMgr.Instance.GetAllianceAchievementAimTable(id) is { } row)
            (Target, Des, IconName) = (row.AimValue, row.AimDescription ?? "", row.AimIcon ?? "");
    }
    public int ID { get; }
    public int Target { get; }
    public string Des { get; } = "";
    public string IconName { get; } = "";
    public int CurrentValue { get; set; }
    public bool IsFinish => CurrentValue >= Target;
}

/// <summary>A step of a guild: how far its flag is known, what that brings, and what the next one asks for.</summary>
[Scripted]
public sealed class GuildAchievementData
{
    readonly Gate gate = new(opensOnLoss: true);
    readonly OrderedDictionary<int, GuildAchievementCondition> conditions = [];

    public GuildAchievementData(int level)
    {
        Level = level;
        var row = DataTableMgr.Instance.GetAllianceAchievementTable(level);
        if (row is not null)
            (Name, Icon, BgIcon, DailyRewards, LevelRewards) =
                (row.Name ?? "", row.Icon ?? "", row.BgIcon ?? "", row.DailyRewards, row.LevelRewards);
        foreach (var aim in (DataTableMgr.Instance.GetAllianceAchievementTable(level + 1) ?? row)?.Aims ?? []) conditions[aim] = new(aim);
    }

    public int Level { get; }
    public string Name { get; } = "";
    public string Icon { get; } = "";
    public string BgIcon { get; } = "";
    public ItemData[] DailyRewards { get; } = [];
    public ItemData[] LevelRewards { get; } = [];
    public List<GuildAchievementCondition> NextConditions => [.. conditions.Values];
    public bool IsFinish { get; set; }
    /// <summary>The server has told what of it is reached.</summary>
    internal bool IsKnown { get; private set; }
    /// <summary>One star, two, three, and one again with the next cut of the flag.</summary>
    public int Stars => StarsOf(Level);
    internal static int StarsOf(int level) => level % 3 is 0 ? 3 : level % 3;

    public int RequestGetAchievementConditionStatus() => gate.Send<GuildFame>("getAllianceAimsStatus", JsonValue.List(), told =>
    {
        if (GameMgr.Player.GuildMgr.CurGuildItem is not { } guild) return;
        guild.AchievementLevel = told.Fame;
        if (guild.CurrentAchievementInfo is not { } step) return;
        foreach (var aim in told.Aims) step.conditions.GetValueOrDefault(aim.Aim)?.CurrentValue = aim.Reached;
        step.IsKnown = true;
    }, done: EID_GUILD_ACHIEVEMENT_FRESH_STATUS);
}

partial class GuildItem
{
    OrderedDictionary<int, GuildAchievementData>? achievements;

    /// <summary>All steps, by their level.</summary>
    public OrderedDictionary<int, GuildAchievementData> AchievementDic
    {
        get
        {
            if (achievements is not null) return achievements;
            achievements = [];
            foreach (var row in DataTableMgr.Instance.Rows<AllianceAchievementTable>()) achievements[row.id] = new(row.id);
            return achievements;
        }
        set => achievements = value;
    }
    public int AchievementLevel { get; set; } = 1;
    public GuildAchievementData? CurrentAchievementInfo => AchievementDic.GetValueOrDefault(AchievementLevel);
    public GuildAchievementData? NextAchievementInfo => AchievementDic.GetValueOrDefault(AchievementLevel + 1);

    public List<VirtualItem> Alliance_reward { get; set; } = [];
    /// <summary>What all of them have done for the tasks of this week.</summary>
    public int EffortValue { get; internal set; }

    /// <summary>The gift of the day has been taken.</summary>
    public bool IsGetAchievementDailyReward { get; private set; }
    /// <summary>The gift of the week lies there: until midnight.</summary>
    public bool IsCanGetHonourWeeklyReward
    {
        get => gift == TimeSync.LocalToday;
        private set => gift = value ? TimeSync.LocalToday : default;
    }
    DateTime gift;

    public int RequestAllianceDailyRewardStatus() => Status("alliance_achievement_daily_rewards_status",
        taken => IsGetAchievementDailyReward = taken, EID_GUILD_ACHIEVEMENT_FRESH_STATUS);
    public int RequestAllianceWeeklyRewardStatus() =>
        Status("alliance_honor_weekly_rewards_status", there => IsCanGetHonourWeeklyReward = there, EID_GUILD_HONOR_FRESH_STATUS);
    int Status(string method, Action<bool> take, int done) => gate.Send(method, JsonValue.List(), reply =>
    {
        if (reply.Count > 0) take(reply.Int(0) == 1);
    }, ended: code => Changed(done, code));

    public int RequestAllianceReceiveDailyReward() =>
        Claim("alliance_achievement_receive_daily_rewards", () => IsGetAchievementDailyReward = true, EID_GUILD_ACHIEVEMENT_FRESH_STATUS);
    public int RequestAllianceReceiveWeeklyReward() =>
        Claim("alliance_honor_receive_weekly_rewards", () => IsCanGetHonourWeeklyReward = false, EID_GUILD_HONOR_FRESH_STATUS);
    int Claim(string method, Action taken, int done) => gate.Send<ProtoSimpleGetItem>(method, JsonValue.List(), reply =>
    {
        taken();
        Intake.Take(reply.items).Show();
    }, ended: code => Changed(done, code));

    /// <summary>One after the other, for a guild asks one thing at a time.</summary>
    internal System.Collections.IEnumerator Greet()
    {
        TrainingData.RequestTrainingState();
        foreach (var ask in (Func<int>[])[RequestAllianceDailyRewardStatus, RequestAllianceWeeklyRewardStatus,
            RequestAllianceHonourDailyTaskList, RequestAllianceHonourPublicTaskList, TrainingData.RequestTrainingAcceleratedState])
            while (ask() == RPCCallRecord.Busy) yield return null;
    }

    static void Changed(int type, int code)
    {
        foreach (var mark in (int[])[ERD_GUILD_HONOR_HALL_TAB, ERD_GUILD_HONOR_HALL_BUILDING, ERD_MAIN_CITY_BUILDING_GUILD])
            RedPointMgr.Changed(mark);
        EventMgr.Raise(type, code);
    }
}
