namespace Velmora.Game;

/// <summary>What the head of the table decides: badge, door, board, letters.</summary>
[Page(PAGE_ID_UNION_SET, "ui/union:GuildSetUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false, FillsOnce = true)]
public sealed class UIUnionSetPage : GuildRoomPage
{
    /// <summary>The scripts let the player choose there, and tell what he has chosen.</summary>
    const int choices = 654;
    const int LIMIT1 = 30, LIMIT2 = 30, levelStep = 5;
    const string root = "GrpFrame/GuildSetUI/", badge = root + "GrpLogoSet/", door = root + "GrpCriteriaSet/",
        board = root + "GrpBulletinSet/", letter = root + "GrpEmailWhole/";

    [Widget("GrpFrame/TabAll/Tab{i}", Count = 4)] readonly Toggle[] tabs = [];
    [Widget(root + "GrpLogoSet")] readonly Node mGrpLogo = null!;
    [Widget(root + "GrpCriteriaSet")] readonly Node mGrpCriteria = null!;
    [Widget(root + "GrpBulletinSet")] readonly Node mGrpBulletin = null!;
    [Widget(root + "GrpEmailWhole")] readonly Node mGrpEmai = null!;
    [Widget(board + "ImgBulletinBG")] readonly Field LblNotice1 = null!;
    [Widget(letter + "ImgEmailBG")] readonly Field LblNotice2 = null!;
    [Widget(board + "LblWordsLimit")] readonly Label LblLeftCnt1 = null!;
    [Widget(letter + "LblWordsLimit")] readonly Label LblLeftCnt2 = null!;

    Cells<GuildIconItem> icons = null!;
    int CurType, MinLevel, IconId, IconFramId;

    protected override void InitializePage()
    {
        base.InitializePage();
        icons = Cells<GuildIconItem>(badge + "ImgSelectBG/Mask/List", icon => icon.ID, FillIcon, "Item");
        (LblNotice1.Limit, LblNotice2.Limit) = (LIMIT1, LIMIT2);
        Follow(LblNotice1, LblLeftCnt1);
        Follow(LblNotice2, LblLeftCnt2);
        Listen(this, EID_CHANGE_LOGO, e => { if (e.Code > 0) { IconId = e.Code; FillIcons(); } });
        Listen(this, EID_CHANGE_FRAME, e => { if (e.Code > 0) { IconFramId = e.Code; FillIcons(); } });
        Listen(this, EID_GUILD_SETTING, _ => Close());
        Listen(this, EID_CHANGE_ANNO, OnNotice);
        Listen(this, EID_SEND_GUILD_MAIL_SUCCESS, e =>
        {
            if (e.Code == 0) LblNotice2.Text = "";
            // Another try helps only tomorrow.
            if (e.Code == GuildRules.NoMoreLetters) return;
            Pages.MessagePopUp(KeywordsMgr.T(e.Code == 0 ? "MSG_GUILD_MAIL_SEND_SUCCESS" : "MSG_GUILD_MAIL_SEND_FAIL"));
        });
    }

    void OnNotice(CoreEvent e)
    {
        Pages.MessagePopUp(KeywordsMgr.T(e.Code == 0 ? "MSG_GUILD_ANNO_SAVE_SUCCESS" : "MSG_GUILD_ANNO_SAVE_FAIL"));
        if (e.Code == 0) { ResetNotice(); return; }
        Pages.ServerErrorMessage(e.Code, out var why, out _);
        Pages.MessageDialog($"{KeywordsMgr.T("MSG_GUILD_ANNO_WRONG")}\n{why}".TrimEnd());
    }

    /// <summary>What was written in the hall may be longer, and isn't cut by looking at it.</summary>
    void ResetNotice()
    {
        var written = Guild?.Written ?? "";
        LblNotice1.Limit = Math.Max(LIMIT1, written.Length);
        LblNotice1.Text = written;
    }

    static void Follow(Field field, Label left)
    {
        void Count() => left.Text = KeywordsMgr.T("MSG_GUILD_CAN_INPUT_COUNT").Fill(field.Limit - field.Text.Length);
        field.Changed.Add(_ => Count());
        Count();
    }

    protected override void FillContent()
    {
        base.FillContent();
        (IconId, IconFramId) = (Guild!.IconId, Guild.ColorId);
        ResetNotice();
        Choose(0);
        Show();
    }

    [Click("GrpFrame/TabAll/Tab{i}", Count = 4)] void OnTab(int tab) { if (tabs[tab].IsOn) Choose(tab); }
    void Choose(int chosen)
    {
        foreach (var (i, tab) in tabs.Index())
            foreach (var (mark, on) in (ReadOnlySpan<(string, bool)>)[("Checked", true), ("Unchecked", false)])
                tab.Node.Find("Img" + mark)!.Active = tab.Node.Find("Lbl" + mark)!.Active = i == chosen == on;
        (mGrpLogo.Active, mGrpCriteria.Active, mGrpBulletin.Active, mGrpEmai.Active) =
            (chosen == 0, chosen == 1, chosen == 2, chosen == 3);
        // What was begun and not sent is gone with its tab.
        if (chosen != 2) ResetNotice();
        if (chosen != 3) LblNotice2.Text = "";
        if (chosen == 0) FillIcons();
        if (chosen != 1 || Guild is not { } guild) return;
        (CurType, MinLevel) = (guild.JoinType, guild.MinLevel);
        FillCriteria();
    }

    void FillIcons()
    {
        UIUtility.FillGuildIcon(IconId, mGrpLogo.Find<Picture>("ImgNowBG/ImgMask/Image"));
        UIUtility.FillGuildFlag(null, mGrpLogo.Find<Picture>("ImgNowBG/ImgFrame/Dye"), IconId, IconFramId);
        icons.Show(PortraitData.Instance.GuildIcons, IconId);
    }

    void FillIcon(Cell cell, GuildIconItem icon)
    {
        var (own, open) = (icon.ID == Guild?.IconId, icon.IsUnLocked());
        UIUtility.FillGuildIcon(icon, cell["ImgLogo"]?.Get<Picture>());
        cell.Show("LblInUseMark", own);
        cell.Show("LblCanUseMark", !own && open);
        cell.Show("LblUnlockway", !own && !open && icon.OpenRequire == GuildIconItem.TypeLevel);
        cell.Text("LblUnlockway", $"Lv.{icon.OpenParam}");
        cell.Show("GrpBuy", !own && !open && icon.OpenRequire != GuildIconItem.TypeLevel);
        cell.Show("ImgCheckMark", cell.Chosen);
        if (cell.Node.Get<Toggle>() is not { } toggle) return;
        toggle.Changed.Clear();
        toggle.IsOn = cell.Chosen;
        SetToggleEventListener(toggle, on =>
        {
            if (!on || IconId == icon.ID) return;
            IconId = icon.ID;
            FillIcons();
        });
    }

    [Click(badge + "ImgNowBG/BtnOK")]
    void OnClickBadge()
    {
        if (Guild is not { } guild) return;
        if ((guild.IconId, guild.ColorId) == (IconId, IconFramId)) Close();
        // Its own badge may be dyed, even if the guild could not change to it yet.
        else if (IconId != guild.IconId && PortraitData.Instance.GetGuildIconItem(IconId) is { } icon && !icon.IsUnLocked())
            Pages.MessagePopUp(icon.OpenRequire == GuildIconItem.TypeLevel ? KeywordsMgr.T("MSG_GUILD_GUILD_NOT_ENOUGH") : icon.UnLockDes);
        else Ask(() => guild.RequestSetGuild(GuildItem.SET_TYPE_ICON, IconId, IconFramId));
    }
    [Click(badge + "ImgNowBG/ImgMask/Image")] void OnClickIcon() => Browse(1);
    [Click(badge + "ImgNowBG/ImgFrame")] void OnClickFrame() => Browse(2);
    static void Browse(int type) => Pages.OpenPage(choices, new() { ["overlap"] = true, ["type"] = type });

    void FillCriteria()
    {
        FillText(mGrpCriteria, "ImgCriteriaBG/ImgJoinLimitBG/JoinLimit", Guild?.GetJoinLimiteDes(CurType));
        FillText(mGrpCriteria, "ImgCriteriaBG/ImgLvLimitBG/LvLimit", MinLevel);
    }
    void Change(int type, int level)
    {
        (CurType, MinLevel) = (CurType + type, MinLevel + level);
        FillCriteria();
    }
    [Click(door + "ImgCriteriaBG/BtngLeft")] void OnClickDoorBack() { if (CurType > GuildItem.JoinTypeFree) Change(-1, 0); }
    [Click(door + "ImgCriteriaBG/BtnRight")] void OnClickDoorOn() { if (CurType < GuildItem.JoinTypeForbiden) Change(1, 0); }
    [Click(door + "ImgCriteriaBG/BtngMinus")] void OnClickLevelLess() { if (MinLevel > GuildRules.LowestLevel) Change(0, -levelStep); }
    [Click(door + "ImgCriteriaBG/BtnAdd")] void OnClickLevelMore() { if (MinLevel < Player.MaxLevel) Change(0, levelStep); }
    [Click(door + "BtnOK")]
    void OnClickDoor()
    {
        if (Guild is not { } guild) return;
        if ((guild.JoinType, guild.MinLevel) == (CurType, MinLevel))
            Close();
        else Ask(() => guild.RequestSetGuild(GuildItem.SET_TYPE_LIMITE, CurType, MinLevel));
    }

    [Click(board + "BtnSave")]
    void OnClickSave()
    {
        if (Fits(LblNotice1.Text, "MSG_GUILD_ANNO_NULL") && LblNotice1.Text != Guild?.Written)
            Ask(() => Guild?.RequestSetNotice(LblNotice1.Text));
    }
    [Click(letter + "BtnSend")]
    void OnClickSend() { if (Fits(LblNotice2.Text, "MSG_GUILD_MAIL_NULL")) Ask(() => Guild?.RequestSendEmail(LblNotice2.Text)); }
    static bool Fits(string text, string empty)
    {
        var fault = text.Trim().Length == 0 ? empty : FilterKeyWords.Contain(text) ? "MSG_PLAYERINFO_ILLEGAL_NAME" : null;
        if (fault is not null) Pages.MessageDialog(KeywordsMgr.T(fault));
        return fault is null;
    }
}
