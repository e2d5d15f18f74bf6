namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class GuildContrabuteData
{
    public int GetBuildingLevel(BuildInfo info) => GuildBuildingItem.LevelOf(info.ID, info.ConstructionDegree);
}

partial class GuildData
{
    public long RefreshLastTime { get; set; }
    public GuildItem? GetSearchGuild(long id) => SearchResult.Find(guild => guild.Id == id);

    public void RequestGetAllianceCommonInfo(List<int>? ids)
    {
        if (ids is { Count: > 0 }) SendAllianceCommonInfoCmd(JsonValue.ListOf(ids.Select(id => (JsonValue)id)));
    }

    /// <summary>On the Wednesday two weeks after that of the week in which the harbour was opened.</summary>
    public void InitGuildBattleTime(int serverOpenTime)
    {
        const int wednesday = 3, sunday = 7, twoWeeks = 14;
        var opened = DateTimeUtil.fromUTP(serverOpenTime);
        var weekday = opened.DayOfWeek == DayOfWeek.Sunday ? sunday : (int)opened.DayOfWeek;
        GuildBattleOpenTime = opened.Date.AddDays(wednesday - weekday + twoWeeks).AddHours(TimeInfo.GAME_RESET_HOUR);
    }
}

partial class GuildItem
{
    // Lines of news that the scripts keep: the third part begins with a member's number of nine digits.
    public string[][] DynamicInfo => [.. news];

    public void AddDynamicInfo(string[] line) => news.Add(line);

    public void SetDynamicInfo()
    {
        const int digits = 9;
        foreach (var line in news)
            if (line is [_, _, { Length: >= digits } text, ..] && long.TryParse(text.AsSpan(0, digits), out var id)
                && GetMember(id) is { } member) line[2] = member.Name + text[digits..];
    }

    public void RequestDissolve() => gate.Send("alliance_dissolve", JsonValue.List(), _ => Guilds.Clear(), done: EID_CLOSE_GUILD);
    public VirtualItem[] BattleReword => [];
}

partial class GuildRankDataMgr
{
    public void OnRankTableEnd() => end = true;
}

partial class GuildTrainingData
{
    public int HaveAccelerateTimesNum => TrainingMember.Count(member => member.BeAcceleratedCount < GuildRules.MostHelp);
}

partial class MemberFunctionData
{
    public static string GetFuncName(int id) => KeywordsMgr.T($"MSG_GUILD_MEMBER_FUNCNAME{id}");
}
