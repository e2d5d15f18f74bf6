namespace Velmora.Game;

/// <summary>How far a building of a guild is, as its information tells.</summary>
[Scripted]
public record struct BuildInfo(int ID, int ConstructionDegree);

/// <summary>A guild: the player's own with all that belongs to it, or one of a list, of which only the outside is known.</summary>
[Scripted]
public sealed partial class GuildItem
{
    public const int JoinTypeFree = 1, JoinTypeLimite = 2, JoinTypeForbiden = 3;
    public const int SET_TYPE_ICON = 1, SET_TYPE_LIMITE = 2;

    // All requests about this guild take turns.
    readonly Gate gate = new(opensOnLoss: true);
    readonly List<string[]> news = [];

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);
    static LocalPlayerInfoData Player => GameMgr.Player;
    static GuildData Guilds => Player.GuildMgr;

    public long Id { get; set; }
    public string Name { get; set; } = "";
    public int Type { get; set; }
    public int FrameId { get; set; }
    public int ChairmanId { get; set; }
    public int IconId { get; set; }
    public int ColorId { get; set; }
    public GuildFlagItem Flag => new(UIUtility.GetAllianceFlagIcon(IconId),
        DataTableMgr.Instance.GetAllianceIconAndColorTable(ColorId)?.EntryValue ?? GuildFlagItem.UsualColour);

    /// <summary>From which level on captains may join.</summary>
    public int MinLevel { get; set; }
    public int JoinType { get; set; }
    public bool HasSendJoinRequest { get; set; }
    public bool HasJoinRequest
    {
        get;
        set
        {
            field = value;
            RedPointMgr.Changed(ERD_MAIN_CITY_BUILDING_GUILD);
        }
    }
    /// <summary>Somebody is at the door, and the player may let him in.</summary>
    internal bool AwaitsAnswer =>
        HasJoinRequest && JoinType != JoinTypeFree && CurrentMember.Position <= GuildMemberData.Pos_Admin;
    public int Vigour { get; set; }
    public void AddVigour(int point) => Vigour += point;
    public int Contribution { get; set; }
    public int TodayContribution { get; set; }
    /// <summary>What stands on the board.</summary>
    public string Anno { get => Written is { Length: > 0 } ? Written : KeywordsMgr.T("MSG_GUILD_ANNO_DEFAULT"); set => Written = value; }
    /// <summary>The same, empty when nobody has written anything.</summary>
    internal string Written { get; private set; } = "";

    public int GuildLevel
    {
        get;
        set
        {
            field = value;
            InitGuildLevelInfo(value);
        }
    }
    public int MaxMemberNum { get; private set; }
    public int ViceNumber { get; private set; }
    public int ManagerNumber { get; private set; }
    public void InitGuildLevelInfo(int level)
    {
        if (DataTableMgr.Instance.GetAllianceHallTable(level) is { } row)
            (MaxMemberNum, ViceNumber, ManagerNumber) = (row.MaxMember, row.ViceNumber, row.ManagerNumber);
    }

    internal void SetGuildInfo(GuildRecord guild)
    {
        (Id, ChairmanId, Name, IconId, ColorId) = (guild.Guild, (int)guild.Leader, guild.Name, guild.Emblem, guild.Colour);
        (JoinType, Anno, MinLevel, GuildLevel, AchievementLevel) = (guild.Door, guild.Board, guild.From, guild.Level, guild.Fame);
    }
    /// <summary>As a list of guilds tells of it.</summary>
    internal GuildItem SetSummary(GuildLine line)
    {
        (Id, GuildLevel, Name, IconId, ColorId) = (line.Guild, line.Level, line.Name, line.Emblem, line.Colour);
        (MinLevel, JoinType, AchievementLevel, StickMemberNum, HasSendJoinRequest) =
            (line.From, line.Door, line.Fame, line.Members, line.IsAsked);
        return this;
    }
    internal void SetCommonInfo(GuildOutside guild)
    {
        (ChairmanId, Name, IconId, FrameId, Type, Anno) =
            ((int)guild.Leader, guild.Name, guild.Emblem, guild.Frame, guild.Type, guild.Board);
        (MinLevel, GuildLevel, Contribution, TodayContribution, StickMemberNum) =
            (guild.From, guild.Level, guild.Stores, guild.GivenToday, guild.Members);
    }
    internal void SetBuildInfo(GuildBuilding[] built) =>
        BuildingData = new([.. built.Select(building => new BuildInfo(building.Building, building.Built))], this);

    public string GetJoinLimiteDes(int type) =>
        type is >= JoinTypeFree and <= JoinTypeForbiden ? KeywordsMgr.T($"MSG_GUILD_JOINTYPE{type - 1}") : "";

    public void ClearDynamicInfo() => news.Clear();

    /// <summary>Nobody sits here any more, as far as this player knows.</summary>
    public void Clear()
    {
        ClearMember();
        ClearRequestJoinList();
        ClearDynamicInfo();
        achievements = null;
        Alliance_reward.Clear();
        GulidDungeons.Clear();
    }

    public int RequestSetNotice(string notice) => gate.Send("alliance_update_anno", [notice], _ => Anno = notice, done: EID_CHANGE_ANNO);

    public int RequestSetGuild(int type, int ID_Type, int ID_Level) => gate.Send("alliance_setting", [type, ID_Type, ID_Level], _ =>
    {
        if (type == SET_TYPE_LIMITE) (JoinType, MinLevel) = (ID_Type, ID_Level);
        if (type == SET_TYPE_ICON) (IconId, ColorId) = (ID_Type, ID_Level);
    }, done: EID_GUILD_SETTING);

    public int RequestSendEmail(string text) => gate.Send("alliance_send_email", [text], done: EID_SEND_GUILD_MAIL_SUCCESS);
}
