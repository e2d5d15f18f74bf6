namespace Velmora.Game;

/// <summary>
/// The card puzzle: each evening in rounds, first some time to prepare, then some to pick. Of twelve cards
/// three belong together: each of their properties is the same on all three or different on each.
/// </summary>
[Scripted]
public sealed partial class UrsinaCard
{
    public const int card_count = PaperRules.Dealt, max_card_num = PaperRules.Kinds;
    const int usualPhase = 30;

    [Owned(46)] public static partial UrsinaCard Instance { get; }

    /// <summary>Values of each property.</summary>
    public static int[] dimesion_counts { get; set; } = [.. PaperRules.Properties];

    readonly Gate gate = new(opensOnLoss: true);
    int[] cards = [];
    // Day and round of the cards, and of the last answer.
    (DateTime Day, int Round) dealt, last = (default, -1);
    ProtoItemInfo[] rewards = [];
    (int Start, int Prepare, int Select)? forced;

    // A table that says nothing leaves the game closed.
    static UrsinaCardOpenTimeTable? Row => DataTableMgr.Instance.GetTursinaCardOpenTimeTable();
    public int DailyStartTime => forced?.Start ?? Row?.Begins ?? 0;
    public int DailyEndTime => Row?.Ends ?? 0;
    public int PrepareSeconds => forced?.Prepare ?? Row?.ready_time ?? usualPhase;
    public int SelectSeconds => forced?.Select ?? Row?.picking_time ?? usualPhase;
    public long PrepareTicks => PrepareSeconds * TimeSync.TICK_PER_SECOND;
    public long SelectTicks => SelectSeconds * TimeSync.TICK_PER_SECOND;
    public long RoundTicks => PrepareTicks + SelectTicks;
    public DateTime TodayStartTime => TimeSync.LocalToday.AddSeconds(DailyStartTime);
    public DateTime TodayEndTime => TimeSync.LocalToday.AddSeconds(DailyEndTime);

    /// <summary>Other times than those of the table, in seconds, to try it at any hour.</summary>
    public void ForceSetRoundTimes(int t0, int t1, int t2) => forced = (t0, t1, t2);
    /// <summary>Times are read whenever they are asked for; this tells those who wait that they have changed.</summary>
    public void Init() => UpdateToDayStartTime();
    public void UpdateToDayStartTime()
    {
        wasOpen = Round > 0;
        RedPointMgr.Changed(ERD_ACTIVITY_TOP);
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }

    bool wasOpen;
    /// <summary>The table opens and closes while somebody stands in the harbour.</summary>
    internal void Look() { if (wasOpen != Round > 0) UpdateToDayStartTime(); }

    /// <summary>0 before today's first, -1 after the last.</summary>
    public int Round
    {
        get
        {
            var (now, start) = (TimeSync.LocalDateTime, TodayStartTime);
            if (now < start) return 0;
            return now > TodayEndTime || RoundTicks <= 0 ? -1 : (int)((now - start).Ticks / RoundTicks) + 1;
        }
    }
    /// <summary>No more papers come this evening.</summary>
    internal bool IsLastRound => Round * RoundTicks >= (TodayEndTime - TodayStartTime).Ticks;
    DateTime SelectBegin => TodayStartTime.AddTicks((Round - 1) * RoundTicks + PrepareTicks);
    public int MsToSelectEnd => Round > 0 && TimeSync.LocalDateTime is var now && now >= SelectBegin
        ? (int)(SelectBegin.AddTicks(SelectTicks) - now).TotalMilliseconds : 0;
    public int MsToNextSelect =>
        Round > 0 && TimeSync.LocalDateTime is var now && now <= SelectBegin ? (int)(SelectBegin - now).TotalMilliseconds : 0;
    public bool IsInSelectingTime => Round > 0 && TimeSync.LocalDateTime is var now && SelectBegin < now
        && now < SelectBegin.AddTicks(SelectTicks);

    /// <summary>Times are in milliseconds.</summary>
    public int FastestTimeMs { get; private set; }
    public string FastestTimePlayer { get; private set; } = "";
    public int FastestTimePlayerHead { get; private set; }
    public int FastestTimePlayerServer { get; private set; }
    public int MaxCorrectRoundNum { get; private set; }
    public string MaxCorrectRoundPlayer { get; private set; } = "";
    public int MaxCorrectRoundPlayerHead { get; private set; }
    public int MaxCorrectRoundPlayerServer { get; private set; }
    public int MyLatestTimeMs { get; private set; }
    public int MyFastestTimeMs { get; private set; }
    public int MyLastRank { get; private set; }
    public int MyBeatPercent { get; private set; }
    public int MyCorrectRound { get; private set; }
    public int[] LastRequestCheckAnswer { get; private set; } = [];
    public bool IsLastRequestCheckCorrect { get; private set; }
    /// <summary>The server has confirmed the last answer.</summary>
    public bool IsLastRoundCorrect { get; private set; }
    /// <summary>An answer was given in the present round. Yesterday's don't count.</summary>
    public bool HasAnswered => last.Day == TimeInfo.GameDay && last.Round >= Round;
    /// <summary>The cards are those of the present round.</summary>
    internal bool IsDealt => dealt == (TimeInfo.GameDay, Round);
    /// <summary>The table is open, and the player hasn't been there today.</summary>
    public bool Waits => Round > 0 && last.Day != TimeInfo.GameDay;

    /// <summary>0 without a deal.</summary>
    public int GetNum(int idx) => cards.ElementAtOrDefault(idx);

    /// <summary>The value of each property, from 1 on.</summary>
    public int[] GetNumDimesionValues(int num)
    {
        var below = dimesion_counts.Aggregate(1, (all, count) => all * count);
        return [.. dimesion_counts.Select(count =>
        {
            below /= count;
            var value = (num + below - 1) / below;
            num = (num - 1) % below + 1;
            return value;
        })];
    }

    public bool CheckValidByNum(int num1, int num2, int num3) => PaperRules.Match(dimesion_counts, num1, num2, num3);
    public bool CheckValidByIndex(int idx1, int idx2, int idx3) => new[] { idx1, idx2, idx3 }.All(place => GetNum(place) > 0)
        && CheckValidByNum(GetNum(idx1), GetNum(idx2), GetNum(idx3));

    /// <summary>The first three that belong together; null without any.</summary>
    public int[]? SelectValidIndices()
    {
        for (var i = 0; i < cards.Length; i++)
            for (var j = i + 1; j < cards.Length; j++)
                for (var k = j + 1; k < cards.Length; k++)
                    if (CheckValidByIndex(i, j, k)) return [i, j, k];
        return null;
    }

    public int RequestGetCards() => gate.Send("ursinacard_get_cards", JsonValue.List(), OnProtoGetCards, done: EID_URSINA_CARD_GET_CARDS);

    /// <summary>Takes a <see cref="PapersDealt"/>.</summary>
    public void OnProtoGetCards(JsonValue reply)
    {
        var told = Reading.Record<PapersDealt>(reply);
        (cards, dealt) = (told.Papers, (TimeInfo.GameDay, told.Round));
        (MyCorrectRound, MyFastestTimeMs) = (told.Rounds, told.Best);
        if (told.Most is { } most)
            (MaxCorrectRoundPlayerServer, MaxCorrectRoundPlayer, MaxCorrectRoundPlayerHead, MaxCorrectRoundNum) =
                (most.Harbour, most.Name, most.Portrait, most.Value);
        if (told.Quickest is { } quickest)
            (FastestTimePlayerServer, FastestTimePlayer, FastestTimePlayerHead, FastestTimeMs) =
                (quickest.Harbour, quickest.Name, quickest.Portrait, quickest.Value);
    }

    /// <summary>One attempt a round. Only three that belong together are sent.</summary>
    public int RequestValidateResult(int idx1, int idx2, int idx3)
    {
        if (gate.Busy || HasAnswered) return RPCCallRecord.Busy;
        (last, LastRequestCheckAnswer) = ((TimeInfo.GameDay, Round), [idx1, idx2, idx3]);
        (rewards, IsLastRoundCorrect) = ([], false);
        if (!(IsLastRequestCheckCorrect = CheckValidByIndex(idx1, idx2, idx3)))
        {
            MyLatestTimeMs = MyLastRank = MyBeatPercent = 0;
            return 0;
        }
        return gate.Send<PapersFound>("ursinacard_validate_result", [GetNum(idx1), GetNum(idx2), GetNum(idx3)], OnProtoValidateResult,
            done: EID_URSINA_CARD_VALIDATE_RESULT);
    }

    public void OnProtoValidateResult(PapersFound found)
    {
        (FastestTimeMs, MyLatestTimeMs, MyFastestTimeMs) = (found.Quickest, found.Time, found.Best);
        (MyLastRank, MyBeatPercent, MyCorrectRound) = (found.Place, found.Beaten, found.Rounds);
        (rewards, IsLastRoundCorrect) = (found.Won, true);
        RewardProcess.ProcessReward(RewardFrom.Unknown, found.Changes, autoShow: false);
        // He has picked in the last second, and the next papers are there.
        if (Round != last.Round) ShowRewards();
    }

    /// <summary>
    /// What the last answer has won is shown in the round after it, when nobody has to look at cards; that of the evening's last
    /// round when the table has closed.
    /// </summary>
    public void ShowRewards()
    {
        var now = Round < 0 && RoundTicks > 0 ? (int)((TodayEndTime - TodayStartTime).Ticks / RoundTicks) + 1 : Round;
        if (rewards.Length > 0 && last.Round >= 0 && now == last.Round + 1) UIManager.Instance.MessagePopupItemInfos(rewards, 0);
        rewards = [];
    }
    /// <summary>Whoever leaves before that sees it in passing.</summary>
    internal void TellRewards()
    {
        if (rewards.Length > 0) new Gains(RewardFrom.Unknown, rewards).Toast();
        rewards = [];
    }

    // Of its own, so that nobody who reads a list misses a round.
    readonly Gate lists = new(opensOnLoss: true);
    readonly List<ProtoUrsinaCardRankItem> ranks = [];
    DateTime listed;
    /// <summary>The first places of today have come, with somebody on them or not.</summary>
    internal bool AreRanksKnown => listed == TimeInfo.GameDay;
    /// <summary>What the player has found today is told with the cards, which a closed table doesn't deal.</summary>
    internal bool AreRoundsKnown =>
        AreRanksKnown && (Round == 0 && TimeInfo.GameDay == TimeSync.LocalToday || dealt.Day == TimeInfo.GameDay);
    /// <summary>What has come of the list so far, from its first place on. That of yesterday is nobody's.</summary>
    public ProtoUrsinaCardRankItem[] RankItems => AreRanksKnown ? [.. ranks] : [];

    /// <summary>A page of those who found three today, the quickest first. It follows what is there up to its start.</summary>
    public int RequestGetRankList(int start, int num) => lists.Send("ursincard_get_rank_list", [start, num],
        reply => OnProtoGetRankList(start, reply));

    /// <summary>For whoever waits for it, and sees that he does, even if it has been asked for without a word.</summary>
    internal int RequestRanksNow(int num)
    {
        lists.Busy = false;
        return RequestGetRankList(0, num);
    }

    public void OnProtoGetRankList(int start, JsonValue reply)
    {
        ProtoUrsinaCardRankItem[] page = [.. reply.Select(Reading.Record<ProtoUrsinaCardRankItem>)];
        if (ranks.Count > start) ranks.RemoveRange(start, ranks.Count - start);
        while (ranks.Count < start) ranks.Add(new());
        ranks.AddRange(page);
        if (start == 0) listed = TimeInfo.GameDay;
        // Cards tell it too, but only while the table is open.
        if (start == 0)
            (FastestTimePlayerServer, FastestTimePlayer, FastestTimePlayerHead, FastestTimeMs) = page is [var first, ..]
                ? (first.server_id, first.nick_name ?? "", first.head_icon_id, first.cost_time) : (0, "", 0, 0);
        if (dealt.Day != TimeInfo.GameDay) (MaxCorrectRoundPlayer, MaxCorrectRoundNum, MyCorrectRound, MyFastestTimeMs) = ("", 0, 0, 0);
        EventMgr.Raise(EID_URSINA_CARD_RANK_LIST, page);
    }
}
