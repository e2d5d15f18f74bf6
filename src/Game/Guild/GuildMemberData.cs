namespace Velmora.Game;

/// <summary>A captain at a guild's table, or one who waits at its door.</summary>
[Scripted]
public sealed class GuildMemberData : IComparable<GuildMemberData>
{
    public const int Pos_Boss = 1, Pos_Vice_Boss = 2, Pos_Admin = 3, Pos_Normal = 4;
    public const int SortTypeDefault = 0, SortTypeLevel = 1, SortTypeCombatPower = 2, SortTypeIdentity = 3,
        SortTypeContribute = 4, SortLastOnline = 5;

    public static int SortType { get; set; }
    public static bool ReversedOrder { get; set; }

    readonly Gate gate = new(opensOnLoss: true);
    readonly int captain;
    readonly UserSummaryFellowInfo[] team = [];
    int position = Pos_Normal;
    long lastOnline;

    public GuildMemberData() { }
    public GuildMemberData(long id) => ID = id;

    public GuildMemberData(GuildMember member)
    {
        (ID, Name, Level, VIPLevel, IconId) = (member.Player, member.Name, member.Level, member.Patron, member.Portrait);
        (FrameId, AreaCode, CombatPower, position, honour) = (member.Frame, member.Harbour, member.Power, member.Chair, member.Honour);
        (Contribution, OnLine, lastOnline, FellowNum) = (member.Given, member.IsHere, member.Seen, member.Heroes);
        (captain, team) = (member.Captain, member.Crew);
    }

    internal static GuildMemberData Asking(GuildAsker captain) => new(captain.Player)
    {
        Name = captain.Name, Level = captain.Level, IconId = captain.Portrait, FrameId = captain.Frame,
        AreaCode = captain.Harbour, CombatPower = captain.Power,
    };

    public void InitBySelf()
    {
        var player = GameMgr.Player;
        (ID, Name, IconId, Level, OnLine) = (player.ID, player.NickName, player.PortraitIconID, player.Level, true);
    }

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    public long ID { get; private set; }
    public string Name { get; private set; } = "";
    public int Level { get; private set; }
    public int IconId { get; private set; }
    public int FrameId { get; private set; }
    public int AreaCode { get; private set; }
    public int VIPLevel { get; private set; }
    public int CombatPower { get; private set; }
    public int FellowNum { get; private set; }
    public bool OnLine { get; private set; }
    public int Ranking => 0;
    public string? InvitationCode => null;
    public int Contribution { get; set; }
    public int HonourRank { get; set; }
    public long TrainEndTime { get; set; }
    public int BeAcceleratedCount { get; set; }

    public int Position
    {
        get => position is >= Pos_Boss and <= Pos_Admin ? position : Pos_Normal;
        set => position = value;
    }
    public MemberFunctionData PosFunc => new(Position);
    public string PositionName => KeywordsMgr.T("MSG_GUILD_POSITION_"
        + position switch { Pos_Boss => "BOSS", Pos_Vice_Boss => "VICE_BOSS", Pos_Admin => "ADMIN", _ => "NOEMAL" });

    public long LastOnLine => OnLine ? (long)TimeSync.ServerTimeSeconds : lastOnline;
    public string LastTimeOnLine
    {
        get
        {
            const int minute = 60, hour = 3600, day = 86400;
            var ago = Math.Max((long)TimeSync.ServerTimeSeconds - LastOnLine, 0);
            return ago switch
            {
                >= day => KeywordsMgr.T("MSG_GUILD_SEEN_DAYS").Fill(ago / day + 1),
                >= hour => KeywordsMgr.T("MSG_GUILD_SEEN_HOURS").Fill(ago / hour),
                _ => KeywordsMgr.T("MSG_GUILD_SEEN_MINUTES").Fill(ago / minute),
            };
        }
    }

    int honour, honourLevel;
    public int Honour
    {
        get => honour;
        set
        {
            honour = value;
            SetHonourLevel();
        }
    }
    /// <summary>All steps, by their level.</summary>
    public OrderedDictionary<int, GuildMemberHonourData> HonourDic => GuildMemberHonourData.All;
    public GuildMemberHonourData? CurrentHonourData
    {
        get
        {
            if (honourLevel == 0) SetHonourLevel();
            return HonourDic.GetValueOrDefault(honourLevel);
        }
    }

    /// <summary>The player hears of it when he has risen.</summary>
    public void SetHonourLevel()
    {
        var before = honourLevel;
        honourLevel = Math.Max(HonourDic.Values.Where(step => step.MinHonor <= honour).Select(step => step.Level)
            .DefaultIfEmpty(1).Max(), 1);
        if (before != 0 && before < honourLevel && ID == GameMgr.Player.ID && GameMgr.Player.GuildMgr.HasJoinedGuild())
            UIManager.Instance.OpenPage(PAGE_ID_GUILD_HONOR_LEVEL_UP, new() { ["overlap"] = true });
    }
    /// <summary>A newer record of the same captain.</summary>
    internal void Rise(GuildMemberData before)
    {
        honourLevel = before.honourLevel;
        if (honourLevel != 0) SetHonourLevel();
    }

    /// <summary>The heroes of his line-up.</summary>
    public List<PlayerActor> TeamFellows
    {
        get => fellows ??= [.. team.Select(hero =>
        {
            var actor = PlayerActor.CreatePlayerActor(hero.fellow_id, hero.fellow_level);
            (actor.Star, actor.Quality, actor.IsCaptain) = (hero.star, hero.quality, hero.fellow_id == captain);
            return actor;
        })];
        set => fellows = value;
    }
    List<PlayerActor>? fellows;

    public void Dispose()
    {
        fellows?.ForEach(hero => hero.Dispose());
        fellows = [];
    }

    public int CompareTo(GuildMemberData? other)
    {
        if (other is null) return -1;
        var order = SortType switch
        {
            SortTypeLevel => other.Level.CompareTo(Level),
            SortTypeCombatPower => other.CombatPower.CompareTo(CombatPower),
            SortTypeIdentity => other.Position.CompareTo(Position),
            SortTypeContribute => other.Contribution.CompareTo(Contribution),
            SortLastOnline => other.LastOnLine.CompareTo(LastOnLine),
            _ => other.OnLine.CompareTo(OnLine) is not 0 and var here ? here : Position.CompareTo(other.Position),
        };
        return ReversedOrder && SortType is >= SortTypeLevel and <= SortLastOnline ? -order : order;
    }

    public int RequestLeaveGuild() => End("alliance_leave");
    public int RequestDisMissGuild() => End("alliance_dissolve");
    int End(string method) => gate.Send(method, null, _ =>
    {
        GameMgr.Player.GuildMgr.Clear();
        GameMgr.Player.GuildLeaveTime = (long)TimeSync.ServerTimeSeconds;
    }, done: EID_CLOSE_GUILD);
    /// <summary>Hands the head of the table over.</summary>
    public int RequestReplacePos(long id) => gate.Send("alliance_transfer", id,
        _ => GameMgr.Player.GuildMgr.CurGuildItem?.Seat(MemberFunctionData.FuncTypeSetBoss, id), done: EID_ASSIGN_POS);
}

/// <summary>What a chair at the table may do.</summary>
[Scripted]
public sealed partial class MemberFunctionData
{
    public const int FuncTypeSetPos = 3, FuncTypeKickOut = 5, FuncTypeBoard = 8, FuncTypeOpenHall = 9, FuncTypeSetBoss = 11,
        FuncTypeSetViceBoss = 12, FuncTypeSetAdmin = 13, FuncTypeSetNormal = 14;
    const int extended = 11;

    public MemberFunctionData(int position)
    {
        var all = DataTableMgr.Instance.GetAllianceAuthoritySetting(position)?.AuthorityFunc ?? [];
        (BaseFuncIDs, ExtendFuncIDs) = ([.. all.Where(id => id < extended)], [.. all.Where(id => id >= extended)]);
    }

    public List<int> BaseFuncIDs { get; }
    public List<int> ExtendFuncIDs { get; }
    public bool Has(int id) => BaseFuncIDs.Contains(id) || ExtendFuncIDs.Contains(id);
}

/// <summary>A step of honour, and what it brings each week.</summary>
[Scripted]
public sealed class GuildMemberHonourData
{
    static readonly FromTables<OrderedDictionary<int, GuildMemberHonourData>> all = new(tables =>
    {
        var steps = new OrderedDictionary<int, GuildMemberHonourData>();
        foreach (var row in tables.Rows<AllianceHonorTable>()) steps[row.id] = new(row.id);
        return steps;
    });
    internal static OrderedDictionary<int, GuildMemberHonourData> All => all.Value;

    public GuildMemberHonourData(int level)
    {
        Level = level;
        if (DataTableMgr.Instance.GetAllianceHonorTable(level) is { } row)
            (Name, Icon, MinHonor, Week, WeeklyRewards) = (row.Name ?? "", row.Icon ?? "", row.MinHonor, row.Week, row.WeeklyRewards);
    }

    public int Level { get; }
    public string Name { get; } = "";
    public string Icon { get; } = "";
    public int MinHonor { get; }
    public int Week { get; }
    public ItemData[] WeeklyRewards { get; } = [];
}
