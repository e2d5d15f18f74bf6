namespace Velmora.Game;

/// <summary>Everybody at the table below the guild's flag. Whoever has a say finds the tools for it in the lower bar.</summary>
[Page(PAGE_ID_MANAGE_MEMBER, "ui/guild:GuildMemberUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIGuildMemberPage : GuildRoomPage
{
    const string summary = "GrpMember/GuildInfoOn/", bar = "GrpMember/GrpBottom/";

    [Widget("GrpMember/GuildInfoOn")] readonly Node mGrpLeft = null!;
    [Widget("GrpMember/GrpBottom")] readonly Node mGrpBottom = null!;
    [Widget("GrpMember/Mask/List/Room")] readonly Node chairs = null!;

    static int Position => Guild?.CurrentMember.Position ?? GuildMemberData.Pos_Normal;
    Cells<GuildMemberData> members = null!;
    bool Reverse;
    // As the player wants the list, also when somebody has come or been looked at.
    Action<GuildItem> sort = guild => guild.SortGuildMember();

    protected override void InitializePage()
    {
        base.InitializePage();
        members = Cells<GuildMemberData>("GrpMember/Mask", member => member.ID, FillMember, "member");
        InitPanels();
        Refills(FillData, EID_Guild_Info, EID_GUILD_REFRESH_MEMBER);
        Listen(this, EID_KICK_MEMBER, Answered);
        Listen(this, EID_ASSIGN_POS, Answered);
        Listen(this, EID_Guild_Join_Request, _ =>
        {
            Refill(this, FillGuildInfo);
            if (mGrpApply.Active) Guild?.RequestJoinList();
        });
        Listen(this, EID_GUILD_REFRESH_SELF_COMMON_INFO, _ => Refill(this, FillGuildInfo));
        // Nobody tells who comes on deck and who goes.
        EachMinute(LookAgain);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Player.GuildMgr.RequestGuildInfo();
        FillData();
        Show();
    }

    // Somebody else was quicker: what is shown is old.
    void Answered(CoreEvent e)
    {
        if (e.Code is 0) { Refill(this, FillData); return; }
        if (e.Code == GuildRules.NoAccess) LookAgain();
    }
    static void LookAgain()
    {
        Player.GuildMgr.HasGotGuildInfo = false;
        Player.GuildMgr.RequestGuildInfo();
    }

    void FillData()
    {
        if (Guild is not { } guild) return;
        sort(guild);
        members.Update(guild.AllMember);
        // Those that are taken would shine through whoever comes to sit on them.
        foreach (var (place, chair) in chairs.Children.Index()) chair.Active = place >= guild.AllMember.Length;
        FillGuildInfo();
    }

    void FillMember(Cell cell, GuildMemberData member)
    {
        var own = member.ID == Player.ID;
        cell.Show("Item/Online", member.OnLine);
        cell.Show("Item/Offline", !member.OnLine);
        cell.Text("Item/Offline", member.LastTimeOnLine);
        foreach (var (path, on) in (ReadOnlySpan<(string, bool)>)[("Item/Image/NameMe", own), ("Item/Image/Name", !own)])
        {
            cell.Show(path, on);
            cell.Text(path, PlayerText.Defuse(member.Name));
        }
        cell.Text("Item/Image/Level", $"Lv.{member.Level}");
        cell.Text("Item/Fight", own ? Player.FightPower : member.CombatPower);
        cell.Text("Item/Rank", member.PositionName);
        cell.Text("Item/Donate", member.Contribution);
        UIUtility.FillPortrait(member.IconId, cell["Item/Image/FellowBG/ImgFellow"]?.Get<Picture>());
        UIUtility.FillGuildHonourNameIcon(cell["Item/Image/FellowBG/Honor"]?.Get<Picture>(), member.CurrentHonourData?.Icon ?? "");
        cell.Node.Get<Picture>()?.Colour = cell.Chosen ? new Colour(1, 0.9f, 0.6f, 1) : Colour.White;
        cell.Tap("Item", () => OnClickMember(member));
    }

    void OnClickMember(GuildMemberData member)
    {
        members.Select(member.ID);
        if (member.ID != Player.ID)
            Pages.OpenOverlapPage(PAGE_ID_GUILD_MEMBER_DETAILS, new() { ["memberID"] = member.ID });
    }

    void FillGuildInfo()
    {
        if (Guild is not { } guild) return;
        var position = Position;
        FillText(mGrpBottom, "Online/Text", $"{guild.OnLineMemberCount}/{guild.MemberNum}");
        FillText(mGrpBottom, "Limit/Text", $"{guild.MemberNum}/{guild.MaxMemberNum}");
        mGrpBottom.Find("BtnLimit")?.Active = position == GuildMemberData.Pos_Boss;
        mGrpBottom.Find("BtnMail")?.Active = position <= GuildMemberData.Pos_Vice_Boss;
        mGrpBottom.Find("BtnApply")?.Active = position <= GuildMemberData.Pos_Admin;
        // Whoever has lost that chair has nothing to say at the door any more.
        if (position > GuildMemberData.Pos_Admin) mGrpApply.Active = false;
        mGrpBottom.Find("BtnApply/redpoint")?.Active = guild.AwaitsAnswer;
        FillText(mGrpBottom, "BtnLeave/Text",
            KeywordsMgr.T(position == GuildMemberData.Pos_Boss ? "MSG_GUILD_DISMISS" : "MSG_GUILD_LEAVE"));
        FillLeftGuildInfo(guild, position == GuildMemberData.Pos_Boss);
    }

    void FillLeftGuildInfo(GuildItem guild, bool leads)
    {
        GuildCrest.Fill(mGrpLeft.Find("GrpFlag"), guild);
        FillText(mGrpLeft, "GuildName", PlayerText.Defuse(guild.Name));
        FillText(mGrpLeft, "LblGuildID/GuildID", guild.Id);
        FillText(mGrpLeft, "LblGuildLevel/GuildLevel", guild.GuildLevel);
        FillText(mGrpLeft, "LblGuildPeople/GuildPeople", $"{guild.MemberNum}/{guild.MaxMemberNum}");
        FillText(mGrpLeft, "LblGuildBuild/GuildBuild", guild.CurrentAchievementInfo?.Name ?? "");
        FillText(mGrpLeft, "GrpNotice/LblNotice", PlayerText.Defuse(guild.Anno));
        mGrpLeft.Find("GrpNotice/BtnChangeNotice")?.Active = leads;
        mGrpLeft.Find("BtnChange")?.Active = leads;
    }

    /// <summary>The last one sorts as the list comes: who is here, and the head of the table first.</summary>
    [Click("GrpMember/ImgTitle/Text{i}", First = 2, Count = 5)]
    void OnClickSort(int column)
    {
        var key = column - 1;
        if (Guild is not { } guild) return;
        var (type, reversed) = key < GuildMemberData.SortLastOnline ? (key, Reverse = !Reverse) : (GuildMemberData.SortTypeDefault, true);
        sort = guild => guild.SortMember(type, reversed);
        sort(guild);
        members.Show(guild.AllMember);
    }

    [Click(bar + "BtnLeave")]
    void OnClickLeave()
    {
        if (Guild is not { } guild) return;
        var leads = Position == GuildMemberData.Pos_Boss;
        if (leads && guild.MemberNum > 1) { Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_CAN_NOT_LEAVE")); return; }
        Pages.Confirm(KeywordsMgr.T("MSG_GUILD_EXIT") + (leads ? "\n" + KeywordsMgr.T("MSG_GUILD_EXIT_LAST") : ""),
            () => Ask(() => leads ? guild.CurrentMember.RequestDisMissGuild() : guild.CurrentMember.RequestLeaveGuild()));
    }
}
