namespace Velmora.Game;

/// <summary>The player's own guild, and the others of the harbour: the list, the search, joining and founding.</summary>
[Scripted]
public sealed partial class GuildData
{
    /// <summary>What scripts do with fresh data.</summary>
    public const int FRESH_AND_OPEN = 0, FRESH_DATA_AND_UI = 1, FRESH_DATA = 2;
    const double keeps = 10;

    readonly Gate gate = new(opensOnLoss: true);
    int pages;
    long greeted;

    /// <summary>At five the gifts and tasks of a new day lie there.</summary>
    public GuildData() => Listen(this, EID_SERVER_TIME_NOTIFY, e =>
    {
        if (e.Code == TimeInfo.GAME_RESET_HOUR && CurGuildItem is { } guild) GameMgr.Instance.Run(guild.Greet());
    });

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>Null without a guild, and after the login until somebody has asked for it.</summary>
    public GuildItem? CurGuildItem
    {
        get;
        set
        {
            field = value;
            (Player.GuildID, Player.GuildName) = (value?.Id ?? 0, value?.Name ?? "");
        }
    }
    /// <summary>A copy of its own, apart from the lists.</summary>
    public bool HasJoinedGuild() => CurGuildItem is not null;
    static LocalPlayerInfoData Player => GameMgr.Player;

    public List<GuildItem> AllGuilds { get; } = [];
    public List<GuildItem> SearchResult { get; } = [];
    public List<GuildItem> RankResult { get; } = [];
    /// <summary>The last page of the list that has come.</summary>
    public int GuildIndex { get; private set; }
    public long JoinID { get; private set; }
    /// <summary>There the door was open, and the player has a chair.</summary>
    internal bool HasSatDown { get; private set; }
    public bool IsGotGuildList => AllGuilds.Count > 0;
    public GuildItem? GetGuild(long id) => AllGuilds.Find(guild => guild.Id == id);

    /// <summary>Set to false, the next question goes to the server.</summary>
    public bool HasGotGuildInfo { get; set; }
    public double GetGuildInfoTime { get; private set; }
    public bool DataOutOfDate => TimeSync.ServerTimeSeconds - GetGuildInfoTime >= keeps;

    static readonly FromTables<(List<int> Emblems, List<int> Colours)> choices = new(tables =>
    {
        List<int> Of(int kind) => [.. tables.Rows<AllianceIconAndColorTable>().Where(row => row.EntryType == kind).Select(row => row.id)];
        return (Of(1), Of(2));
    });
    /// <summary>What a flag may be made of.</summary>
    public List<int> IconIdList => choices.Value.Emblems;
    public List<int> ColorIdList => choices.Value.Colours;

    /// <summary>The player has no guild any more, or another player has come.</summary>
    public void Clear()
    {
        CurGuildItem?.Clear();
        CurGuildItem = null;
        foreach (var list in (List<GuildItem>[])[AllGuilds, SearchResult, RankResult]) list.Clear();
        HasGotGuildInfo = false;
        greeted = GuildIndex = pages = 0;
        RedPointMgr.Changed(ERD_MAIN_CITY_BUILDING_GUILD);
    }

    /// <summary>After a login: who sits at the table.</summary>
    internal void Greet() { if (Player.GuildID != 0 && CurGuildItem is null) RequestGuildInfo(); }

    /// <returns>0 when the server was asked, 1 while it is busy, 2 when the answer is known.</returns>
    public int RequestGuildInfo()
    {
        if (gate.Busy)
        {
            if (CurGuildItem is null || !HasGotGuildInfo) gate.WhenOpen(() => RequestGuildInfo());
            else EventMgr.Raise(EID_Guild_Info, 0);
            return RPCCallRecord.Busy;
        }
        if (HasGotGuildInfo && !DataOutOfDate)
        {
            Gate.Known(EID_Guild_Info);
            return 2;
        }
        // What is announced from here on may be missing in the answer.
        HasGotGuildInfo = true;
        return gate.Send<GuildState>("alliance_info", null, Take, ended: code =>
        {
            GetGuildInfoTime = TimeSync.ServerTimeSeconds;
            if (code != 0) HasGotGuildInfo = false;
            if (code == GuildRules.NoGuild && CurGuildItem is not null) Clear();
            RedPointMgr.Changed(ERD_MAIN_CITY_BUILDING_GUILD);
            EventMgr.Raise(EID_Guild_Info, code);
            // Whatever lights a dot at the door of a guild that is new to the player.
            if (code == 0 && CurGuildItem is { } guild && greeted != guild.Id)
            {
                greeted = guild.Id;
                GameMgr.Instance.Run(guild.Greet());
            }
            if (code == 0 && !HasGotGuildInfo) RequestGuildInfo();
        });
    }

    void Take(GuildState state)
    {
        var guild = CurGuildItem ?? new GuildItem();
        guild.SetGuildInfo(state.Guild);
        guild.SetBuildInfo(state.Buildings);
        guild.HasJoinRequest = state.Asking > 0;
        guild.SetMembers(state.Members);
        CurGuildItem = guild;
    }

    /// <summary>The first page of the list, or the next one.</summary>
    public void RequestGuildList(bool NeedMore)
    {
        if (gate.Busy) return;
        var page = NeedMore ? GuildIndex + 1 : 1;
        if (NeedMore && GuildIndex >= pages) { EventMgr.Raise(EID_Get_Guild_List); return; }
        gate.Send<GuildPage>("alliance_list", [page], reply =>
        {
            if (page == 1) AllGuilds.Clear();
            AllGuilds.AddRange(Entries(reply.Guilds));
            (GuildIndex, pages) = (page, reply.Pages);
            Sort(AllGuilds);
        }, done: EID_Get_Guild_List);
    }
    static IEnumerable<GuildItem> Entries(GuildLine[] lines) => lines.Select(line => new GuildItem().SetSummary(line));

    public void RequestSearch(string name) => Search(name);
    public void RequestSearch(int id) => Search(id);
    void Search(JsonValue wanted) => gate.Send("alliance_search_by_name", [wanted], reply =>
    {
        var found = Reading.Records<GuildLine>(reply);
        SearchResult.Clear();
        SearchResult.AddRange(Entries(found));
        Sort(SearchResult);
    }, done: EID_SEARCH_INFO_BACK);

    public int RequestJionGuild(long id)
    {
        var result = gate.Send("alliance_req", id, reply =>
        {
            HasSatDown = reply.Int() == 1;
            // The door may have been another one when the list was made.
            foreach (var guild in AllGuilds.Concat(SearchResult))
                if (guild.Id == id)
                    (guild.HasSendJoinRequest, guild.JoinType) = (true, HasSatDown ? GuildItem.JoinTypeFree : GuildItem.JoinTypeLimite);
        }, done: EID_Join_Guild);
        if (result == RPCCallRecord.Sent) JoinID = id;
        return result;
    }

    /// <summary>For what must not be lost because a list is still being asked for.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);

    public int RequestCreateGuild(string name, int iconId, int colorId) =>
        gate.Send<GuildFounded>("alliance_create", [name, iconId, colorId, 2], founded =>
    {
        (Player.Gold, Player.Credit) = (founded.Gulls, founded.Glints);
        var guild = new GuildItem();
        guild.SetGuildInfo(founded.Guild);
        var self = new GuildMemberData { Position = GuildMemberData.Pos_Boss };
        self.InitBySelf();
        guild.AddMember(self);
        CurGuildItem = guild;
        // The rest of it is asked for by whoever shows it.
        HasGotGuildInfo = false;
    }, done: EID_Guild_Created);

    /// <returns>2 without a guild.</returns>
    public int RequestSelfAllianceCommonInfo()
    {
        if (Player.GuildID == 0) { EventMgr.Raise(EID_GUILD_REFRESH_SELF_COMMON_INFO); return 2; }
        return SendAllianceCommonInfoCmd(JsonValue.List(Player.GuildID));
    }

    public int SendAllianceCommonInfoCmd(JsonValue ids)
    {
        List<int> known = [];
        var own = ids is [var only] && only.Long() == Player.GuildID;
        return gate.Send("getAllianceCommonInfo", ids, reply =>
        {
            foreach (var record in Reading.Records<GuildOutside>(reply))
            {
                if ((record.Guild == Player.GuildID ? CurGuildItem : GetGuild(record.Guild)) is not { } guild) continue;
                guild.SetCommonInfo(record);
                known.Add((int)record.Guild);
            }
        }, ended: code =>
        {
            if (own) EventMgr.Raise(EID_GUILD_REFRESH_SELF_COMMON_INFO, code); else EventMgr.Raise(EID_GUILD_REFRESH_COMMON_INFO, known);
        });
    }

    /// <summary>The highest first, then the fullest.</summary>
    public void Sort(List<GuildItem>? guilds)
    {
        if (guilds is null) return;
        GuildItem[] sorted = [.. guilds.OrderByDescending(guild => guild.GuildLevel).ThenByDescending(guild => guild.StickMemberNum)];
        guilds.Clear();
        guilds.AddRange(sorted);
    }
}
