namespace Velmora.Game;

// Who sits at the table, and who waits at the door.
partial class GuildItem
{
    const int comesIn = 1;

    List<GuildMemberData> members = [];
    readonly List<GuildMemberData> asking = [];

    public GuildMemberData[] AllMember => [.. members];
    public int MemberNum => members.Count;
    /// <summary>As the server tells it of guilds whose members are not known here.</summary>
    public int StickMemberNum { get => members.Count > 0 ? members.Count : field; set; }
    public int OnLineMemberCount => members.Count(member => member.OnLine);
    public int CurrentViceNumber => members.Count(member => member.Position == GuildMemberData.Pos_Vice_Boss);
    public int CurrentManagerNumber => members.Count(member => member.Position == GuildMemberData.Pos_Admin);
    public GuildMemberData? GetMember(long id) => members.Find(member => member.ID == id);
    public void AddMember(GuildMemberData member) => members.Add(member);
    public void DeleteMember(long id) { if (GetMember(id) is { } gone) { members.Remove(gone); gone.Dispose(); } }
    public void ClearMember() { members.ForEach(member => member.Dispose()); members = []; }

    /// <summary>The player's own record. Without one he is somebody who has only just sat down.</summary>
    public GuildMemberData CurrentMember
    {
        get
        {
            var own = GetMember(Player.ID) ?? lone;
            own.InitBySelf();
            return own;
        }
    }
    readonly GuildMemberData lone = new() { Position = GuildMemberData.Pos_Normal };

    internal void SetMembers(GuildMember[] records)
    {
        // Only a rise that has been seen is worth telling.
        var before = GetMember(Player.ID);
        ClearMember();
        members = [.. records.Select(record => new GuildMemberData(record))];
        if (before is not null && GetMember(Player.ID) is { } now) now.Rise(before);
        SortGuildMember();
    }

    public void SortMember(int type, bool order)
    {
        (GuildMemberData.SortType, GuildMemberData.ReversedOrder) = (type, order);
        members = [.. members.Order()];
    }

    /// <summary>The player first, then whoever is here by power, then the others as they left.</summary>
    public void SortGuildMember() =>
        members = [.. members.OrderByDescending(member => member.ID == Player.ID).ThenByDescending(member => member.OnLine)
        .ThenByDescending(member => member.OnLine ? member.CombatPower : member.LastOnLine)];

    public void SortByHonor()
    {
        members = [.. members.OrderByDescending(member => member.Honour)];
        for (var i = 0; i < members.Count; i++) members[i].HonourRank = i + 1;
    }

    public GuildMemberData[] GetRequestMemberList() => [.. asking];
    public GuildMemberData? GetRequestMember(long id) => asking.Find(member => member.ID == id);
    public void ClearRequestJoinList() => asking.Clear();
    public void RemoveJoinListMember(long id)
    {
        asking.RemoveAll(member => member.ID == id);
        if (asking.Count == 0) HasJoinRequest = false;
    }

    public int RequestJoinList() => gate.Send("alliance_request_list", null, reply =>
    {
        var all = Reading.Records<GuildAsker>(reply);
        asking.Clear();
        asking.AddRange(all.Select(GuildMemberData.Asking));
        HasJoinRequest = asking.Count > 0;
    }, done: EID_Join_List_Guild);

    /// <param name="result">1 lets him in.</param>
    public int RequestAudit(long id, int result) => gate.Send<GuildMember>("alliance_join_audit", [id, result], member =>
    {
        if (result == comesIn && GetMember(id) is null) AddMember(new(member));
    }, ended: code =>
    {
        // Whoever finds every chair taken still waits.
        if (code != GuildRules.Full) RemoveJoinListMember(id);
        EventMgr.Raise(EID_Guild_Audit_Member, code);
    });

    public int RequestKickMemberOut(long id) => gate.Send("alliance_clean", [id], _ => DeleteMember(id), done: EID_KICK_MEMBER);

    /// <param name="setType">11 to 14, as the functions of a chair.</param>
    public int RequestAssignPos(int setType, long id) =>
        gate.Send("alliance_manager", [setType, id], _ => Seat(setType, id), done: EID_ASSIGN_POS);

    internal void Seat(int setType, long id)
    {
        if (setType == MemberFunctionData.FuncTypeSetBoss) CurrentMember.Position = GuildMemberData.Pos_Normal;
        GetMember(id)?.Position = setType - MemberFunctionData.FuncTypeSetBoss + GuildMemberData.Pos_Boss;
    }
}
