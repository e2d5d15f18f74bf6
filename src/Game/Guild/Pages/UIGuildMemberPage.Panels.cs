namespace Velmora.Game;

// What lies over the list: who is at the door, who may join, the board, the flag, a letter.
partial class UIGuildMemberPage
{
    const int levelStep = 5, comesIn = 1;

    [Widget("GrpApply")] readonly Node mGrpApply = null!;
    [Widget("GrpLimit")] readonly Node mGrpLimit = null!;
    [Widget("GrpMail")] readonly Node mGrpMail = null!;
    [Widget("GrpNotice")] readonly Node mGrpNotice = null!;
    [Widget("GrpLogo")] readonly Node mGrpLogo = null!;

    Cells<GuildMemberData> asking = null!;
    GuildLetter notice = null!, letter = null!;
    FlagChooser flag = null!;
    int JoinType, JoinLevel;
    bool mAgreeJoin, opensDoor;

    void InitPanels()
    {
        asking = Cells<GuildMemberData>("GrpApply/ImgFrame/Mask", member => member.ID, FillAsking, "member");
        notice = new(this, mGrpNotice, GuildRules.LongestNotice, "MSG_GUILD_NOTICE_MUST_HAVE_CONYENT",
            text => Guild?.RequestSetNotice(text) ?? RPCCallRecord.Busy);
        letter = new(this, mGrpMail, GuildRules.LongestLetter, "MSG_GUILD_MAIL_NULL",
            text => Guild?.RequestSendEmail(text) ?? RPCCallRecord.Busy);
        flag = new(this, mGrpLogo.Find("ImgFrame")!);
        if (Guild is { } guild) flag.Begin(guild.IconId, guild.ColorId);
        foreach (var panel in (Node[])[mGrpApply, mGrpLimit, mGrpLogo])
        {
            panel.Active = false;
            SetButtonEventListener(panel.Find<Button>("ImgFrame/BtnClose"), () => panel.Active = false);
        }
        Listen(this, EID_Join_List_Guild, e => { if (e.Code == 0 && (opensDoor || mGrpApply.Active)) FillApplyPart(); });
        // Somebody else may have answered.
        Listen(this, EID_Guild_Info, e => { if (e.Code == 0 && mGrpApply.Active) Guild?.RequestJoinList(); }, When.Shown);
        Listen(this, EID_Guild_Audit_Member, OnAuditEvt);
        Listen(this, EID_CHANGE_ANNO, _ => Refill(this, FillGuildInfo));
        Listen(this, EID_GUILD_SETTING, _ => Refill(this, FillGuildInfo));
        Listen(this, EID_SEND_GUILD_MAIL_SUCCESS, e =>
        {
            if (e.Code == 0) { Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_MAIL_SEND_SUCCESS")); return; }
            Answered(e);
            // What was written still lies there.
            if (e.Code != GuildRules.NoAccess) letter.Show();
        });
    }

    [Click(bar + "BtnApply")]
    void OnClickShowApplyMember()
    {
        opensDoor = true;
        Ask(() => Guild?.RequestJoinList());
    }

    void FillApplyPart()
    {
        var all = Guild?.GetRequestMemberList() ?? [];
        (mGrpApply.Active, opensDoor) = (true, false);
        mGrpApply.Find("ImgFrame/LblNothing")?.Active = all.Length == 0;
        asking.Show(all);
        FillGuildInfo();
    }

    void FillAsking(Cell cell, GuildMemberData member)
    {
        cell.Text("Name", PlayerText.Defuse(member.Name));
        cell.Text("Level/Amount", member.Level);
        cell.Text("Fight/Amount", member.CombatPower);
        UIUtility.FillPortrait(member.IconId, cell["Mask/ImgFellow"]?.Get<Picture>());
        UIUtility.FillPortraitFrame(member.FrameId, cell["ImgFrame"]?.Get<Picture>());
        cell.Tap("BtnNo", () => Answer(member, 0));
        cell.Tap("BtnYes", () => Answer(member, comesIn));
    }
    void Answer(GuildMemberData member, int result)
    {
        if (Ask(() => Guild?.RequestAudit(member.ID, result)) == RPCCallRecord.Sent) mAgreeJoin = result == comesIn;
    }

    void OnAuditEvt(CoreEvent e)
    {
        if (mGrpApply.Active) FillApplyPart();
        Answered(e);
        var words = e.Code switch
        {
            0 when mAgreeJoin => "MSG_GUILD_REQUEST_PASSED",
            GuildRules.HasOne => "MSG_GUILD_ASK_HAVE_JOIN_ANOTHER",
            GuildRules.SitsHere => "MSG_GUILD_ASK_HAVE_JOIN",
            GuildRules.NoAccess => "MSG_GUILD_NO_ACCESS",
            _ => null,
        };
        if (words is not null) Pages.MessagePopUp(KeywordsMgr.T(words));
    }

    [Click(bar + "BtnLimit")]
    void OnClickSetLimite()
    {
        if (Guild is not { } guild) return;
        (JoinType, JoinLevel) = (guild.JoinType, guild.MinLevel);
        mGrpLimit.Active = true;
        FillLimitePart();
    }
    void FillLimitePart()
    {
        FillText(mGrpLimit, "ImgFrame/GrpWay/Way", Guild?.GetJoinLimiteDes(JoinType));
        FillText(mGrpLimit, "ImgFrame/GrpLevel/Level", JoinLevel);
    }

    [Click("GrpLimit/ImgFrame/GrpWay/BtnLeft")] void OnClickWayBack() => Way(-1);
    [Click("GrpLimit/ImgFrame/GrpWay/BtnRight")] void OnClickWayOn() => Way(1);
    void Way(int step)
    {
        const int ways = GuildItem.JoinTypeForbiden;
        JoinType = (JoinType - 1 + step + ways) % ways + 1;
        FillLimitePart();
    }

    [Click("GrpLimit/ImgFrame/GrpLevel/BtnLeft")] void OnClickLevelLess() => Level(-levelStep);
    [Click("GrpLimit/ImgFrame/GrpLevel/BtnRight")] void OnClickLevelMore() => Level(levelStep);
    void Level(int step)
    {
        if (step > 0 ? JoinLevel < Player.MaxLevel : JoinLevel > GuildRules.LowestLevel) JoinLevel += step;
        FillLimitePart();
    }

    [Click("GrpLimit/ImgFrame/BtnGO")]
    void OnClickSaveLimite()
    {
        if (Ask(() => Guild?.RequestSetGuild(GuildItem.SET_TYPE_LIMITE, JoinType, JoinLevel)) == RPCCallRecord.Sent)
            mGrpLimit.Active = false;
    }

    [Click(summary + "GrpNotice/BtnChangeNotice")] void OnClickChangeNotice() => notice.Show(Guild?.Written);
    [Click(bar + "BtnMail")] void OnClickMail() => letter.Show();

    [Click(summary + "BtnChange")]
    void OnClickChangeIcon()
    {
        mGrpLogo.Active = true;
    }
    [Click("GrpLogo/ImgFrame/BtnGO")]
    void OnClickSaveLogo()
    {
        if (flag.Emblem != Guild?.IconId
            && PortraitData.Instance.GuildIcons.FirstOrDefault(icon => icon.ID == flag.Emblem && !icon.IsUnLocked()) is { } locked)
        {
            Pages.MessagePopUp(locked.UnLockDes);
            return;
        }
        if (flag.IsReady && Ask(() => Guild?.RequestSetGuild(GuildItem.SET_TYPE_ICON, flag.Emblem, flag.Colour)) == RPCCallRecord.Sent)
            mGrpLogo.Active = false;
    }
}
