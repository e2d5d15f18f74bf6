namespace Velmora.Game;

/// <summary>
/// Another captain: name, power and the five who fight for him. "memberID" shows somebody of the
/// player's guild, whom "canKick" allows to send away; "hideChat" leaves out the letter. "data" is an answer to
/// "get_digest_of_some_user", for scripts that have asked themselves.
/// </summary>
[Page(PAGE_ID_RANK_FIGHT_DETAIL, "ui/rank:FightRankUIPage", Enter.Grow)]
[Page(PAGE_ID_USER_SUMMARY, "ui/rank:FightRankUIPage", Enter.Grow)]
public sealed class UIFightRankDetailPage : UIBasePage
{
    [Opened("memberID")] readonly long member;
    [Opened("canKick")] readonly bool canKick;
    [Opened("hideChat")] readonly bool hideChat;
    [Opened("data")] readonly JsonValue? data;

    const int places = 5, beside = 95;
    const string up = "GrpFrame/GrpUp/", down = "GrpFrame/GrpDown/GridContent/BtnFellow";

    [Widget("GrpFrame/BtnChat")] readonly Node write = null!;
    [Widget("GrpFrame/BtnKick")] readonly Node kick = null!;
    ProtoUserSummary? who;
    FightTeamPrefab? team;

    bool IsShort => PageID == PAGE_ID_USER_SUMMARY;
    static GuildItem? Guild => Player.GuildMgr.CurGuildItem;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        who = data is not null ? Read(data) : member == 0 ? FightRankDataMgr.Instance.SelectDetail : null;
        if (member == 0 ? who is null : Guild?.GetMember(member) is null) Close();
    }

    static ProtoUserSummary? Read(JsonValue answer)
    {
        var captain = new ProtoUserSummary();
        return captain.ParseFromJSON(answer) && captain.result == 0 ? captain : null;
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (who is not null) { Fill(who); Show(); }
        else Ask(() => FightRankDataMgr.Look(member, seen => { if (!IsDisposed) { Fill(who = seen); Show(); } }));
    }

    void Fill(ProtoUserSummary captain)
    {
        UIUtility.FillPlayerIcon(captain.head_id, Template.Find<Picture>(up + "Head"));
        FillText(Template, up + "Name", PlayerText.Defuse(captain.nick_name));
        FillText(Template, up + "LblLevel/Level", captain.level);
        FillText(Template, up + "LblGuild/Guild", PlayerText.Defuse(captain.alli_name));
        FillText(Template, up + "LblRank/Rank", captain.rank_of_history_max_might);
        FillText(Template, up + "Fight", captain.might);
        Template.Find(up + "LblGuild")?.Active = captain.alli_name.Length > 0;
        Template.Find(up + "LblRank")?.Active = captain.rank_of_history_max_might > 0 && !IsShort;
        team = FightTeamPrefab.Of(captain);
        for (var place = 0; place < places; place++)
        {
            var (at, hero) = (place, team.TeamActors[place]?.Actor);
            Template.Find($"{down}{place}/ImgNo")?.Active = hero is null;
            Template.Find($"{down}{place}/Hero0")?.Active = hero is not null;
            HeroCard.Fill(Template.Find($"{down}{place}/Hero0/SkinFellow"), hero, tap: () => OnClickPlayer(at));
            Template.Find($"{down}{place}/Hero0/ImgCaptain")?.Active = hero is { IsCaptain: true } && !IsShort;
        }
        // What they wear is seen on the page of the line-up.
        if (!IsShort) team.RequestTeamInfo(captain.cid);
        kick.Active = member != 0 && canKick;
        // Nobody is there to talk to below 0.
        write.Active = captain.cid > 0 && captain.cid != Player.ID && !IsShort && !hideChat;
        write.NeedBox().Place = new(kick.Active ? -beside : 0, write.NeedBox().Place.Y);
        FriendData.Offer(this, Template.Find("GrpFrame/BtnFriend"), write.Active ? captain.cid : 0);
        Template.Find("GrpFrame/BtnFriend")?.NeedBox().Place = new(write.NeedBox().Place.X - 2 * beside, write.NeedBox().Place.Y);
        kick.NeedBox().Place = new(write.Active ? beside : 0, kick.NeedBox().Place.Y);
    }

    void OnClickPlayer(int place)
    {
        if (IsShort || team is null) return;
        if (team.IsNpc) { Pages.MessagePopUp(KeywordsMgr.T("MSG_NO_SEE_NPC")); return; }
        Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM, new()
        {
            ["OtherPlayerTeam"] = JsonValue.Live(team), ["OtherPlayerName"] = who!.nick_name, ["openIndex"] = place, ["hideAll"] = true,
        });
    }

    [Click("GrpFrame/BtnChat")]
    void OnClickChat()
    {
        Pages.Whisper(who!.cid, who.nick_name, who.head_id);
        Close();
    }
    [Click("GrpFrame/BtnKick")] void OnClickKickOut() => Ask(() => Guild?.RequestKickMemberOut(who!.cid) ?? RPCCallRecord.Nothing);
}
