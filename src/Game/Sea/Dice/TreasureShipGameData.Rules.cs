/*
 * Checks and words the conditions for calling the captain and for throwing ten times, and works
 * out when free dice are due. Conditions are alternatives: one that is met suffices, and an empty
 * list lets everybody through. GetFreeDiceInfo feeds FreeDiceAt from the table, the synchronised
 * clock and gameInfo, so its result is only as recent as the last state taken from the server.
 */
using static Velmora.Game.Conditions;
using static Velmora.Tables.ConditionKind;

namespace Velmora.Game;

// Who may call the captain or throw ten times, and when dice are free.
partial class TreasureShipGameData
{
    const int chaptersOfType = 100;
    /// <summary>So long after its time a free throw is there for certain.</summary>
    const int grace = 3;

    /// <summary>
    /// Filled once, when the instance is created; later checks don't read the table again.
    /// </summary>
    readonly ConditionParam[] callCaptain = ConditionParam.Of(Rules?.CallCaptainConditions),
        playTenTimes = ConditionParam.Of(Rules?.PlayTenTimesConditions);

    /// <summary>
    /// A guild level never counts as met, so a list of nothing else stays locked.
    /// </summary>
    public static bool CheckCondition(ConditionParam param) => param.type != GuildLevel && Met(param);
    public bool CheckCallCaptainConditions() => Any(callCaptain);
    public bool CheckPlayTenTimesConditions() => Any(playTenTimes);
    static bool Any(ConditionParam[] conditions) => conditions.Length == 0 || conditions.Any(CheckCondition);

    public static string GetDes(ConditionParam param)
    {
        // An argument of 1203 gives chapter 3; a multiple of 100 gives 0, and ScenePassed then
        // falls through to the empty text.
        var chapter = param.argument % chaptersOfType;
        return param.type switch
        {
            PlayerLevel => KeywordsMgr.T("LV{0}").Fill(param.argument),
            Stars => Player.SceneMgr.GetStar() + KeywordsMgr.T("NOTICE_STAR"),
            TowerFlags => $"{Player.TowerMgr.FlageCount}",
            Vip => KeywordsMgr.T("VIP{0}").Fill(param.argument),
            ScenePassed when chapter > 0 => KeywordsMgr.T("MSG_WORLDMAP_PASS_SCENE").Fill(KeywordsMgr.T($"MSG_NUMBER_{chapter}")),
            StagePassed => KeywordsMgr.T("NOTICE_PASS") + new DungeonItem(param.argument, param.exArgument, true).Name,
            _ => "",
        };
    }
    public string GetCallCaptainConditionsDes() => Describe(callCaptain);
    public string GetPlayTenTimesConditionsDes() => Describe(playTenTimes);
    static string Describe(ConditionParam[] conditions) =>
        string.Join(KeywordsMgr.T("MSG_RESOURCE_OR"), conditions.Select(GetDes)) + KeywordsMgr.T("NOTICE_LOCK");

    public int GetCallCaptainRemainTimes()
    {
        var most = DataTableMgr.Instance.GetRoleVipLevelTable(Player.VIPLv)?.TreasureShipGameCallCaptainMaxTimes ?? 0;
        return Math.Max(most - gameInfo.todayCallCaptainTimes, 0);
    }

    /// <summary>When dice can be collected: now, or in so many seconds.</summary>
    /// <param name="Next">The time of the next ones; none when there never are any.</param>
    public readonly record struct FreeDice(long RemainingSeconds, bool NextDay, DateTime? Next, int RemainingTimes, int MaxTimes)
    {
        /// <summary>
        /// Without any times of day MaxTimes is 0, and the 0 seconds of the default value must not
        /// pass for dice that are ready.
        /// </summary>
        public bool Waits => MaxTimes > 0 && RemainingSeconds == 0;
    }

    public FreeDice GetFreeDiceInfo() =>
        FreeDiceAt(Rules?.FreeDiceTimeList ?? [], TimeSync.LocalDateTime, TimeSync.ToLocalDateTime(gameInfo.freeDiceTimeStamp));

    /// <param name="minutes">The times of the day, in minutes after midnight.</param>
    internal static FreeDice FreeDiceAt(int[] minutes, DateTime now, DateTime last)
    {
        if (minutes.Length == 0) return default;
        var slots = minutes.Order().Select(minute => now.Date.AddMinutes(minute)).ToArray();
        // Slots are today's, so a collection before today counts as none taken. With slots at
        // 12:00 and 18:00, now 19:00 and last 12:30, passed is 2 and taken 1: dice wait, and one
        // time remains. Missed slots don't add up.
        var (passed, taken) = (slots.Count(slot => slot <= now), slots.Count(slot => slot <= last));
        if (taken < passed) return new(0, false, slots[passed - 1], slots.Length - passed + 1, slots.Length);
        var tomorrow = passed == slots.Length;
        var next = tomorrow ? slots[0].AddDays(1) : slots[passed];
        // The added seconds keep the result above 0 even when less than a second is left, so Waits
        // stays false here.
        return new((long)(next - now).TotalSeconds + grace, tomorrow, next, 0, slots.Length);
    }
}
