using System.Collections;

namespace Velmora.Game;

// What the player asks: the bracket, bets, and his way onto the water.
partial class GuildBattleData
{
    const double fresh = 120, supportersStay = 1800;

    readonly Gate gate = new(opensOnLoss: true);
    double? got, gotSupporters;
    // Whoever sits down elsewhere sees another race.
    long gotFor;

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    public bool HasGotData => gotFor == ID && TimeSync.ServerTimeSeconds - got <= fresh && !IsOutdated;
    /// <summary>Told in the last moment of a race, it doesn't know who has won.</summary>
    bool IsOutdated => SinceHour >= RegattaRules.Lasts && WarRound.Of(Now.DayOfWeek) is not null && !IsDecidedToday;
    public string LastChampionName { get; private set; } = "";
    public int ActivePoint { get; private set; }
    public int ActiveRank { get; private set; }
    public string EnterFieldErrorMsg { get; set; } = "";

    public void RequestBaseInfo() => gate.Send<RegattaStanding>("alliance_war_base_info", [ID],
        told => (LastChampionName, ActivePoint, ActiveRank) = (told.Champion, told.Honour, told.Place), done: EID_GUILD_BATTLE_BASE);

    public int RequestGuildBattleInfo(bool ForceRequest)
    {
        if (gate.Busy) return RPCCallRecord.Busy;
        if (!ForceRequest && HasGotData) return Gate.Known(EID_GUILD_BATTLE_INFO);
        return gate.Send("alliance_war_match_info", JsonValue.List(), Take, done: EID_GUILD_BATTLE_INFO);
    }

    void Take(JsonValue reply)
    {
        // On the water both guilds stay who they are, for their boats are drawn.
        GuildBattleItem Known(long id) =>
            IsOnWater ? new[] { MyGuildData, EnemyGuildItem }.FirstOrDefault(guild => guild?.ID == id && id != 0) ?? new() : new();
        List<GuildBattleItem> bracket = [.. reply.Skip(1).Select(slot => slot.Count == 0 ? new() : Reading.Record<RegattaGuild>(slot))
            .Select(guild => Known(guild.Guild).InitBattleInfo(guild))];
        (startHour, GuildItems, got, gotFor) = (reply.Int(0), bracket, TimeSync.ServerTimeSeconds, ID);
        SortedGuilds = [.. bracket.Where(guild => guild.ID != 0).Order()];
        if (!IsOnWater) (MyGuildData, EnemyGuildItem) = (GetGuildByID(ID), null);
        GroupGuilds();
        SetStartTime();
    }

    public int RequestFreshSupportInfo()
    {
        if (gate.Busy) return RPCCallRecord.Busy;
        if (TimeSync.ServerTimeSeconds - gotSupporters < supportersStay) return Gate.Known(EID_GUILD_BATTLE_FRESH_SUPPORTCOUNT);
        return gate.Send("alliance_war_get_supportNum", JsonValue.List(), reply =>
        {
            gotSupporters = TimeSync.ServerTimeSeconds;
            foreach (var told in Reading.Records<RegattaSupport>(reply)) GetGuildByID(told.Guild)?.SupportCount = told.Supporters;
            SortedGuilds.Sort();
        }, done: EID_GUILD_BATTLE_FRESH_SUPPORTCOUNT);
    }

    public int RequestGuess(long id) => gate.Send("alliance_war_guess", [id], reply =>
    {
        Intake.Apply(ProtoItemInfo.ParseArray(reply));
        if (GetGuildByID(id) is not { } guild) return;
        (guild.Support, guild.SupportCount) = (true, guild.SupportCount + 1);
        SortedGuilds.Sort();
    }, done: EID_GUILD_BATTLE_GUESS);

    /// <summary>Twenty minutes before the start; whoever was there may come back until the end.</summary>
    public bool CanEnterBattleField()
    {
        var key = SinceStart < -RegattaRules.Opens ? "REGATTA_TOO_EARLY" : SinceStart >= RegattaRules.Lasts ? "REGATTA_OVER"
            : EnemyGuildItem is null ? "REGATTA_NOBODY"
            : SinceStart >= 0 && MyGuildData is { Boarded: false } ? "REGATTA_LATE" : null;
        EnterFieldErrorMsg = key is null ? "" : KeywordsMgr.T(key).Fill(RegattaRules.Opens / 60);
        return key is null;
    }

    public int RequestQuiteBattleField() => gate.Send("alliance_war_quit", [MyGuildData?.ID ?? ID], _ => { }, ended: code =>
    {
        IsOnWater = false;
        got = null;
        EventMgr.Raise(EID_GUILD_BATTLE_LEAVE_FIELD, code);
    });

    /// <summary>Everybody who was there, the one who has sunk most in front; at the same number those who are still afloat.</summary>
    public List<GuildBattleMemberData> PrepareResultData() => MyGuildData is not { } own || EnemyGuildItem is not { } other ? []
        : [.. own.Members.Select(member => (member, own.ActiveNow)).Concat(other.Members.Select(member => (member, other.ActiveNow)))
            .OrderByDescending(entry => entry.member.Killed).ThenByDescending(entry => entry.Item2).Select(entry => entry.member)];
}
