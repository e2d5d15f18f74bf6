namespace Velmora.Game;

/// <summary>A race of the evening.</summary>
public readonly record struct GroupInfo(GuildBattleItem? TeamA, GuildBattleItem? TeamB)
{
    public bool GameOvered => TeamA is { } one && TeamB is { } other && one.VictorytCount != other.VictorytCount;
    public bool HaveNullTeam() => TeamA is null || TeamB is null;
    public bool IsNull() => TeamA is null && TeamB is null;
}

/// <summary>The Regatta as the player sees it: sixteen guilds, four evenings, his bets, and the race of his own guild.</summary>
[Scripted]
public sealed partial class GuildBattleData : IDisposable
{
    public const int MaxGuildNum = RegattaRules.Guilds, LineDark = 1, LineDotted = 2, LineLight = 3;
    const int unknown = -1, rankLetters = 4, betLetters = 6, rules = 80001;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static DateTime Now => TimeSync.LocalDateTime;

    int startHour = unknown;

    public GuildBattleData()
    {
        ConfigReward();
        Listen(this, EID_GUILD_BATTLE_TIME_NOTIFY, _ => { got = null; SetStartTime(); });
        Listen(this, EID_CONNECTION_EVENT, _ => HasMissedNews = IsOnWater);
    }
    public void Dispose() => StopListening(this);

    public long ID => Player.GuildID;
    public DateTime StartTimeData { get; private set; }
    /// <summary>When the water opens, by the server's clock.</summary>
    public long StartTime
    {
        get;
        set
        {
            field = value;
            if (!HasGotData) StartTimeData = TimeSync.ToLocalDateTime(value + RegattaRules.Opens);
        }
    }
    /// <summary>From the start on, in seconds; below 0 before it.</summary>
    internal double SinceStart => (Now - StartTimeData).TotalSeconds;
    public bool BattleFighting => SinceStart is > 0 and < RegattaRules.Lasts;

    public GuildBattleMemberData MySelf { get { if (field is null) (field = new()).InitBySelf(); return field; } private set; }
    public GuildBattleItem? MyGuildData { get; private set; }
    public GuildBattleItem? EnemyGuildItem { get; private set; }
    public bool IsFightMember => MyGuildData is { Active: true };

    /// <summary>The bracket, slot by slot.</summary>
    public List<GuildBattleItem> GuildItems { get; private set; } = [];
    public List<GuildBattleItem> SortedGuilds { get; private set; } = [];
    public GroupInfo[] GroupedGuilds { get; private set; } = [];
    public List<GuildRankReward> Rewards { get; private set; } = [];

    /// <summary>Once an evening is over, everything is about the next one.</summary>
    public DayOfWeek Date =>
        Now.DayOfWeek is var today && today > DayOfWeek.Wednesday && BattleOveredToday() ? (DayOfWeek)(((int)today + 1) % 7) : today;

    /// <summary>Half an hour after the start, or when every race is decided.</summary>
    public bool BattleOveredToday() => SinceHour >= RegattaRules.Lasts || SinceHour > 0 && GuildItems.Count > 0 && IsDecidedToday;
    /// <summary>From today's start on, in seconds; below 0 also as long as nobody has told the hour.</summary>
    double SinceHour => startHour is >= 0 and <= 23 ? (Now - Now.Date.AddHours(startHour)).TotalSeconds : unknown;
    bool IsDecidedToday =>
        WarRound.Of(Now.DayOfWeek) is { } round && GuildItems.Chunk(round.Slots).All(race => IsDecided(race, round.Wins));

    /// <summary>Somebody has one victory more than was needed to come here, or there were no two to race.</summary>
    static bool IsDecided(GuildBattleItem[] race, int needed) => race.Any(guild => guild.VictorytCount > needed)
        || race.Count(guild => guild.ID != 0 && guild.VictorytCount >= needed) < 2;

    public void SetStartTime()
    {
        if (startHour is >= 0 and <= 23) StartTimeData = Now.Date.AddHours(startHour).AddDays(BattleOveredToday() ? 1 : 0);
    }

    /// <summary>Who meets whom; the loser of a race that is decided goes home.</summary>
    public void GroupGuilds()
    {
        var groups = new List<GroupInfo>();
        foreach (var slots in WarRound.Of(Date) is { } round ? GuildItems.Chunk(round.Slots) : [])
        {
            var sails = slots.Where(guild => guild.Active).ToArray();
            if (sails.Length == 0) continue;
            var group = new GroupInfo(sails[0], sails.ElementAtOrDefault(1));
            groups.Add(group);
            if (group.GameOvered) (group.TeamA!.VictorytCount < group.TeamB!.VictorytCount ? group.TeamA : group.TeamB).ActiveNow = false;
            if (group.HaveNullTeam() || !sails.Any(guild => guild.ID == ID)) continue;
            SetEnemyGuild(sails[0].ID == ID ? sails[1] : sails[0]);
        }
        GroupedGuilds = [.. groups];
    }
    public void SetEnemyGuild(GuildBattleItem? guild)
    {
        if (EnemyGuildItem != guild && guild is not null && !IsOnWater) MySelf.SetPos(guild.ID < ID);
        EnemyGuildItem = guild;
    }

    public GuildBattleItem? GetGuildByID(long id) => id == 0 ? null : GuildItems.Find(guild => guild.ID == id);
    public GuildBattleItem? ChampionGuild => GuildItems.Find(guild => guild.Active);
    public int ActiveGuildCount() => Math.Min(GuildItems.Count(guild => guild.Active), 3);

    /// <summary>The lines between the slots: 16 below them, then one for two, four and eight of them.</summary>
    public int GetLineState(int line)
    {
        if (line < MaxGuildNum) return GuildItems.ElementAtOrDefault(line) is { Active: true } ? LineLight : LineDotted;
        var (first, slots, from) = line switch
        {
            < 24 => (16, 2, DayOfWeek.Friday),
            < 28 => (24, 4, DayOfWeek.Saturday),
            _ => (28, 8, DayOfWeek.Sunday),
        };
        return Date == DayOfWeek.Sunday || from != DayOfWeek.Sunday && Date >= from ? GetState((line - first) * slots, slots) : LineDark;
    }
    int GetState(int index, int count) => GetGuildForGuess(count, index).Length switch { 0 => LineDotted, 1 => LineLight, _ => LineDark };

    public GuildBattleItem[] GetGuildForGuess(int count, int index) =>
        [.. GuildItems.Skip(index).Take(count).Where(guild => guild.Active)];
    public GuildBattleItem[] GetGuessGuild(int guessNum) =>
        WarRound.OfGuess(guessNum) is var round ? GetGuildForGuess(round.Slots, (guessNum - round.FirstGuess) * round.Slots) : [];
    /// <summary>0 no bet, 1 there is one, 2 whoever wants to may bet.</summary>
    public int GetGuessState(int guessNum) => WarRound.OfGuess(guessNum).Day == Date ? GuessState(GetGuessGuild(guessNum)) : 0;
    public int GetFinalGuessState() => GetGuessState(WarRound.Of(DayOfWeek.Sunday)!.FirstGuess);
    static int GuessState(GuildBattleItem[] guilds) => guilds.Length != 2 ? 0 : guilds.Any(guild => guild.Support) ? 1 : 2;

    readonly Queue<string> calls = new();

    public string BattleTitle => WarRound.Of(Date) is { } round ? KeywordsMgr.T("MSG_GUILD_BATTLE_TITLE_" + round.Title) : "";

    public void ConfigReward() => Rewards = [.. (DataTableMgr.Instance.GetEmailSettingTable(rankLetters)?.Items ?? [])
        .Where(letter => letter.Value.Reward is { Length: > 0 })
        .Select(letter => new GuildRankReward(letter.Key, letter.Value.Reward[0].ID)).Order()];
    public ItemData? GetGuessReward() =>
        WarRound.Of(Date) is { } round ? DataTableMgr.Instance.GetEmailReward(betLetters, round.Reward)?.FirstOrDefault() : null;
    /// <summary>One rule a line.</summary>
    public static string[] Rules =>
        (DataTableMgr.Instance.GetAllianceSceneSettingTable(1)?.Items[rules]?.description ?? "").Split("\\n");
}
