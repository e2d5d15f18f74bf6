namespace Velmora.Game;

/// <summary>For a captain without a guild: tables with a free chair, a name to look for, or a flag of one's own.</summary>
[Page(PAGE_ID_CREATE_GUILD, "ui/guild:GuildUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed class UICreateGuildPage : UIBasePage
{
    const int join = 0, find = 1, found = 2, longestSearch = 16, freeIcons = 5;

    [Widget("TabAll/Tab{i}", Count = 3)] readonly Toggle[] tabs = [];
    [Widget("ImgFrame/GuildJoin")] readonly Node GrpJoin = null!;
    [Widget("ImgFrame/GuildFind")] readonly Node GrpSearch = null!;
    [Widget("ImgFrame/GuildCreate")] readonly Node GrpCreate = null!;
    [Widget("Label")] readonly Node mNullGo = null!;
    [Widget("ImgFrame/GuildFind/ImgNameBG/Name")] readonly Field inpSearch = null!;
    [Widget("ImgFrame/GuildCreate/GrpGuildName/ImgNameBG/Name")] readonly Field inpName = null!;

    static GuildData Guilds => Player.GuildMgr;
    Cells<GuildItem> open = null!, results = null!;
    FlagChooser flag = null!;
    string sought = "";
    // Lists anew what was knocked at.
    Action? again;

    protected override void InitializePage()
    {
        base.InitializePage();
        open = Cells<GuildItem>("ImgFrame/GuildJoin/Mask", guild => guild.Id, FillGuild, "GuildInfo");
        results = Cells<GuildItem>("ImgFrame/GuildFind/Mask", guild => guild.Id, FillGuild, "GuildInfo");
        flag = new(this, GrpCreate.Find("GrpGuildLogo")!);
        UIUtility.LimitName(inpName, GuildRules.LongestName);
        inpSearch.Limit = longestSearch;
        FillText(GrpCreate, "LblNeeds", KeywordsMgr.T("MSG_GUILD_CREATE_VIP_LEVEL").Fill(GuildRules.Patron));
        for (var i = 0; i < freeIcons; i++)
        {
            if (GrpCreate.Find($"GrpGuildLogo/Mask/List/Item{i}") is not { } item) continue;
            var icon = PortraitData.Instance.GuildFreeIcons.ElementAtOrDefault(i);
            item.Active = icon is not null;
            UIUtility.FillGuildIcon(icon, item.Find<Picture>("ImgLogo"));
        }
        Listen(this, EID_Guild_Created, OnGuildCreated);
        Refills(FillJoin, EID_Get_Guild_List);
        Refills(FillPrice, EID_UI_REFRESH);
        Listen(this, EID_SEARCH_INFO_BACK, OnSearchEvt);
        Listen(this, EID_Join_Guild, OnJoinGuild);
        // A guild has said no.
        Listen(this, EID_Guild_Info, _ => LookAgain(), When.Shown);
        // Nobody tells who has taken a chair.
        EachMinute(LookAgain);
        Choose(join);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillPrice();
        List();
        FillJoin();
        Show();
    }

    void FillPrice() => FillText(GrpCreate, "BtnFresh/Amount", Toned.Price(GuildRules.Price, Player.Credit));

    [Click("TabAll/Tab{i}", Count = 3)] void OnTab(int tab) { if (tabs[tab].IsOn) Choose(tab); }
    void Choose(int chosen)
    {
        foreach (var (i, tab) in tabs.Index())
        {
            tab.Node.Find("ImgChecked")?.Active = i == chosen;
            tab.Node.Find("ImgUnchecked")?.Active = i != chosen;
        }
        (GrpJoin.Active, GrpSearch.Active, GrpCreate.Active) = (chosen == join, chosen == find, chosen == found);
        mNullGo.Active = chosen == join && Guilds.GuildIndex > 0 && !Guilds.IsGotGuildList;
    }

    void FillJoin()
    {
        open.Update(Guilds.AllGuilds);
        mNullGo.Active = GrpJoin.Active && Guilds.GuildIndex > 0 && !Guilds.IsGotGuildList;
    }

    void FillGuild(Cell cell, GuildItem guild)
    {
        GuildCrest.Fill(cell["GrpFlag"], guild);
        cell.Text("GuildName", PlayerText.Defuse(guild.Name));
        cell.Text("GuildID", $"ID:{guild.Id}");
        cell.Text("GuildLV", $"Lv.{guild.GuildLevel}");
        cell.Text("LblGuildPeople/GuildPeople", $"{guild.StickMemberNum}/{guild.MaxMemberNum}");
        cell.Text("LblJoinLimit/JoinLimit", KeywordsMgr.T("MSG_GUILD_LEVEL_LIMITE").Fill(guild.MinLevel));
        cell.Text("BtnRequest/Text", guild.JoinType == GuildItem.JoinTypeLimite ? KeywordsMgr.T("MSG_GUILD_JOINTYPE_APPLY")
            : guild.GetJoinLimiteDes(guild.JoinType));
        cell.Show("BtnRequest", !guild.HasSendJoinRequest);
        cell.Show("BtnRequesting", guild.HasSendJoinRequest);
        cell.Tap("BtnRequest", () => OnClickJoin(guild));
        cell.Tap("BtnRequesting", () => Toast("MSG_GUILD_HAVE_ASK"));
    }

    void LookAgain()
    {
        if (!GrpSearch.Active) Guilds.RequestGuildList(false);
        else if (Guilds.SearchResult.Count > 0) Guilds.RequestSearch(sought);
    }
    void List() => Ask(() => Guilds.RequestGuildList(false));
    void Find() => Ask(() => Guilds.RequestSearch(sought));

    static void Toast(string key, params object[] values) => Pages.MessagePopUp(KeywordsMgr.T(key).Fill(values));

    void OnClickJoin(GuildItem guild)
    {
        if (Player.Level < guild.MinLevel) Toast("MSG_LOW_LEVEL");
        else if (Player.CanReqJoinGuild() && AskAndWait(() => Guilds.RequestJionGuild(guild.Id)) == RPCCallRecord.Sent)
            again = GrpSearch.Active ? Find : List;
    }

    void OnGuildCreated(CoreEvent e)
    {
        if (e.Code == 0) OpenGuild();
        else if (e.Code == GuildRules.NameTaken) Pages.MessageDialog(KeywordsMgr.T("MSG_GUILD_NAME_EXIST"));
        else if (e.Code == GuildRules.LeftToday) Toast("MSG_GUILD_EXIT_BEFORE");
    }

    void OnJoinGuild(CoreEvent e)
    {
        switch (e.Code)
        {
            case 0 when Guilds.HasSatDown: case GuildRules.HasOne: Later(0.2f, OpenGuild); break;
            case 0: Toast("MSG_GUILD_JOIN_SUCCESS_ASKED"); break;
            case GuildRules.TooLow: Toast("MSG_GUILD_NOREACH_MINILEVEL"); break;
            case GuildRules.LeftToday: Toast("MSG_GUILD_EXIT_BEFORE_ENTER"); break;
            case GuildRules.Full: Toast("MSG_GUILD_FULL_MEMBER"); break;
        }
        // The guild has changed since it was listed, unless it's the captain who may not; once is enough for one knock.
        if (again is not null && e.IsRefused && e.Code is not (GuildRules.HasOne or GuildRules.LeftToday)) Guilds.WhenFree(again);
        again = null;
        open.Refresh();
        results.Refresh();
    }

    void OpenGuild()
    {
        Close();
        Guilds.HasGotGuildInfo = false;
        Pages.OpenPage(PAGE_ID_GUILD, new() { ["overlap"] = true });
    }

    static bool IsWritten(char sign) => char.IsAsciiLetter(sign) || sign is '.' or (>= '\u4e00' and <= '\u9fff');

    [Click("ImgFrame/GuildFind/BtnNameFind")] [Click("ImgFrame/GuildFind/ImgNameBG/Name")]
    void OnClickFind()
    {
        var wanted = inpSearch.Text.Trim();
        var fault = wanted.Length == 0 ? "MSG_GUILD_SEARCH_NULL"
            : !wanted.All(IsWritten) && !int.TryParse(wanted, out _) ? "MSG_GUILD_NAME_LETTERS"
            : Pages.CheckInputOverLength(wanted) ? "MSG_PLAYERINFO_INPUT_LIMIT"
            : FilterKeyWords.Contain(wanted) ? "MSG_PLAYERINFO_ILLEGAL_NAME" : null;
        if (fault is not null) { Toast(fault, CompanyRules.LongestName); return; }
        sought = wanted;
        Find();
    }

    void OnSearchEvt(CoreEvent e)
    {
        if (e.Code != 0) return;
        results.Show(Guilds.SearchResult);
        GrpSearch.Find("LblNothing")?.Active = Guilds.SearchResult.Count == 0;
        if (Guilds.SearchResult.Count == 0) Toast("MSG_GUILD_SEARCH_FIND_NULL");
    }

    [Click("ImgFrame/GuildCreate/GrpGuildName/BtnRandom")] void OnClickFreshName() => inpName.Text = RandNameData.GetRandGuildName();

    [Click("ImgFrame/GuildCreate/BtnFresh")] [Click("ImgFrame/GuildCreate/GrpGuildName/ImgNameBG/Name")]
    void OnClickCreate()
    {
        var name = inpName.Text.Trim();
        var fault = name.Length == 0 ? "MSG_GUILD_NAME_NULL" : !name.All(IsWritten) ? "MSG_GUILD_NAME_LETTERS"
            : FilterKeyWords.Contain(name) ? "MSG_PLAYERINFO_ILLEGAL_NAME" : null;
        if (fault is not null) { Toast(fault); return; }
        // Nobody is sent for glints before his time has come.
        if (!Player.CanReqJoinGuild()) return;
        if (Player.VIPLv < GuildRules.Patron) Toast("MSG_GUILD_CREATE_VIP_LEVEL", GuildRules.Patron);
        else if (Player.Credit < GuildRules.Price) UITipsMgr.Instance.OfferGlints();
        else if (flag.IsReady)
            Pages.MessageDialog(KeywordsMgr.T("MSG_GUILD_CREAT_NEED").Fill(GuildRules.Price),
                KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_CANCEL"),
            // The page is filled again when the dialog has gone, and asks for the list.
            button =>
            {
                if (button == 1) Guilds.WhenFree(() => AskAndWait(() => Guilds.RequestCreateGuild(name, flag.Emblem, flag.Colour)));
            }, true);
    }

    /// <summary>Somebody else's poster hangs beside her.</summary>
    [Click("GrpSay")] void OnClickSay() => Pages.OpenOverlapPage(PAGE_ID_GUILD_AD);
}

/// <summary>A poster on the door of the Dry Anchor.</summary>
[Page(PAGE_ID_GUILD_AD, "ui/union:GuildAd", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIGuildAdPage : UIBasePage
{
    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }
}
