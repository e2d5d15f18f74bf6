namespace Velmora.Game;

/// <summary>Somebody from the table with his line-up, and what the player may do with him.</summary>
[Page(PAGE_ID_GUILD_MEMBER_DETAILS, "ui/guild:GuildMemberDetailsUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIGuildMemberDetailsPage : GuildRoomPage
{
    [Opened("memberID")] readonly long memberId;

    const string frame = "ImgFrame/", list = frame + "BtnList/";
    const int places = 5;

    [Widget("ImgFrame")] readonly Node mRoot = null!;
    GuildItem? mCurGuild;
    GuildMemberData? mMember;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCurGuild = Player.GuildMgr.CurGuildItem;
        mMember = mCurGuild?.GetMember(memberId);
        if (mMember is null) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_Guild_Info, _ => Refill(this, Fill));
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Show();
        // He may have another name, face or crew since the list was read.
        Player.GuildMgr.HasGotGuildInfo = false;
        Player.GuildMgr.RequestGuildInfo();
    }

    void Fill()
    {
        if (mCurGuild?.GetMember(mMember!.ID) is not { } member) { Close(); return; }
        mMember = member;
        var own = mCurGuild.CurrentMember;
        var (may, below) = (own.PosFunc, own.Position < member.Position);
        void Offer(string path, int what, bool fits) => mRoot.Find(path)?.Active = may.Has(what) && below && fits;
        Offer("BtnList/Btn1", MemberFunctionData.FuncTypeSetBoss, true);
        Offer("BtnList/Btn2", MemberFunctionData.FuncTypeSetAdmin, member.Position != GuildMemberData.Pos_Admin);
        Offer("BtnList/Btn3", MemberFunctionData.FuncTypeSetViceBoss, member.Position != GuildMemberData.Pos_Vice_Boss);
        Offer("BtnList/Btn4", MemberFunctionData.FuncTypeSetNormal, member.Position != GuildMemberData.Pos_Normal);
        Offer("Btn4", MemberFunctionData.FuncTypeKickOut, true);
        mRoot.Find("LblChair")?.Active = mRoot.Find("BtnList")!.Children.Any(chair => chair.Active);

        FriendData.Offer(this, mRoot.Find("BtnFriend"), member.ID);
        FillText(mRoot, "GrpUp/Name", PlayerText.Defuse(member.Name));
        FillText(mRoot, "GrpUp/LvNum", member.Level);
        FillText(mRoot, "GrpUp/Fight", member.CombatPower);
        UIUtility.FillPortrait(member.IconId, mRoot.Find<Picture>("GrpUp/Head"));
        for (var i = 0; i < places; i++)
        {
            if (mRoot.Find($"GrpDown/GrpFellow/Item{i}") is not { } item) continue;
            var hero = member.TeamFellows.ElementAtOrDefault(i);
            item.Active = hero is not null;
            if (hero is null) continue;
            HeroCard.Fill(item.Find("GrpFellow"), hero);
            item.Find("ImgCaptain")?.Active = hero.IsCaptain;
        }
    }

    void Do(Func<GuildItem, GuildMemberData, int> request)
    {
        // The answer comes when this page has closed.
        if (mCurGuild is { } guild && mMember is { } member && Asking.Aloud(() => request(guild, member)) == RPCCallRecord.Sent) Close();
    }

    void Appoint(int what, int held, int most, string full)
    {
        if (held >= most) Pages.MessagePopUp(KeywordsMgr.T(full)); else Do((guild, member) => guild.RequestAssignPos(what, member.ID));
    }

    [Click(list + "Btn1")]
    void OnClickBoss() => Pages.Confirm(KeywordsMgr.T("MSG_GUILD_HAND_OVER").Fill(PlayerText.Defuse(mMember!.Name)),
        () => Do((guild, member) => guild.CurrentMember.RequestReplacePos(member.ID)));
    [Click(list + "Btn2")]
    void OnClickAdmin() => Appoint(MemberFunctionData.FuncTypeSetAdmin, mCurGuild!.CurrentManagerNumber, mCurGuild.ManagerNumber,
        "MSG_GUILD_MANAGER_FULL");
    [Click(list + "Btn3")]
    void OnClickVice() => Appoint(MemberFunctionData.FuncTypeSetViceBoss, mCurGuild!.CurrentViceNumber, mCurGuild.ViceNumber,
        "MSG_GUILD_VICE_PRESIDENT_FULL");
    [Click(list + "Btn4")]
    void OnClickNormal() => Do((guild, member) => guild.RequestAssignPos(MemberFunctionData.FuncTypeSetNormal, member.ID));
    [Click(frame + "Btn4")]
    void OnClickKick() => Pages.Confirm(KeywordsMgr.T("MSG_GUILD_SEND_AWAY").Fill(PlayerText.Defuse(mMember!.Name)),
        () => Do((guild, member) => guild.RequestKickMemberOut(member.ID)));

    [Click(frame + "BtnChat")] void OnClickChat() => Pages.Whisper((int)mMember!.ID, mMember.Name);
    [Click(frame + "GrpUp/Head")] void OnClickHead() => Pages.OpenOverlapPage(PAGE_ID_MEMBER_INFOR, new() { ["ID"] = $"{mMember!.ID}" });
}

/// <summary>A captain's papers, to read.</summary>
[Page(PAGE_ID_MEMBER_INFOR, "ui/commprefab:PopupPlayerInfo", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIMemberInfoPage : UIBasePage
{
    [Opened("ID")] readonly long member;

    const string card = "ImgPlayerInfoBG/";
    [Widget("ImgPlayerInfoBG")] readonly Node GrpMemberInfo = null!;
    GuildMemberData? curMember;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        curMember = Player.GuildMgr.CurGuildItem?.GetMember(member);
        if (curMember is null) Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        var member = curMember!;
        foreach (var name in (string[])["BtnAddFriends", "BtnViewWhisper", "BtnFight"]) GrpMemberInfo.Find(name)?.Active = false;
        UIUtility.FillPortrait(member.IconId, GrpMemberInfo.Find<Picture>("ImgBasisInfoBG/ImgMask/Image"));
        Looks.Put(GrpMemberInfo.Find<Picture>("ImgBasisInfoBG/ImgFrame"), Looks.Frames, $"pframe-{member.FrameId}", "pframe-101");
        FillText(GrpMemberInfo, "ImgBasisInfoBG/LblVIPLv", member.VIPLevel > 0
            ? KeywordsMgr.T("VIP{0}").Fill(member.VIPLevel) : KeywordsMgr.T("MSG_GUILD_CAPTAIN"));
        FillText(GrpMemberInfo, "ImgBasisInfoBG/ImgNameBG/Name", PlayerText.Defuse(member.Name));
        FillText(GrpMemberInfo, "ImgBasisInfoBG/LblPlayerID/PlayerID", member.ID);
        FillText(GrpMemberInfo, "ImgMinuteInfoBG/LblPlayerLv/PlayerLv", member.Level);
        FillText(GrpMemberInfo, "ImgMinuteInfoBG/LblPlayerGuild/PlayerGuild", PlayerText.Defuse(Player.GuildMgr.CurGuildItem!.Name));
        FillText(GrpMemberInfo, "ImgMinuteInfoBG/LblPlayerHeroNum/PlayerHeroNum", member.FellowNum);
        // Nobody hands out codes yet, and an empty line says nothing.
        GrpMemberInfo.Find("ImgMinuteInfoBG/LblPlayerInvite")?.Active = member.InvitationCode is not null;
        FillText(GrpMemberInfo, "ImgMinuteInfoBG/LblPlayerInvite/PlayerInvite", member.InvitationCode);
        FillText(GrpMemberInfo, "ImgMinuteInfoBG/LblPlayerLoginTime/PlayerLoginTime",
            member.OnLine ? KeywordsMgr.T("MSG_GUILD_MEMBER_ONLINE") : member.LastTimeOnLine);
        Show();
    }
}
