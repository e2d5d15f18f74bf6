namespace Velmora.Game;

/// <summary>The guild's cove: every door of it stands there as a house, and the Long Table in the middle.</summary>
[Page(PAGE_ID_GUILD, "ui/guild:GuildHallUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIGuildHallPage : UIBasePage
{
    const string houses = "GrpBuildings/", drawer = "GrpAnim/GuildInfoOn/";

    /// <summary>The houses that are buildings of the guild, from building 1 on.</summary>
    static readonly string[] places = ["MemberHall", "BuildHall", "TrainingCamp", "Shop", "Honor", "Scene"];

    /// <summary>Lamps, flowers and pennants: the levels from which on a house has them.</summary>
    static readonly int[] grown = [3, 5, 8];

    [Widget("GrpBuildings")] readonly Node GrpBuildings = null!;
    [Widget("GrpAnim")] readonly Node GrpAnim = null!;
    [Widget("GrpNotice")] readonly Node GrpNotice = null!;
    [Widget("GrpLogo")] readonly Node GrpLogo = null!;

    static GuildData Guilds => Player.GuildMgr;
    GuildLetter notice = null!;
    bool mbTheFirstCall;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mbTheFirstCall = true;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        notice = new(this, GrpNotice, GuildRules.LongestNotice, "MSG_GUILD_NOTICE_MUST_HAVE_CONYENT",
            text => Guilds.CurGuildItem?.RequestSetNotice(text) ?? RPCCallRecord.Busy);
        GrpLogo.Active = false;
        InitLogo();
        Listen(this, EID_Guild_Info, OnInfo);
        Refills(FillGuild, EID_CHANGE_ANNO, EID_GUILD_SETTING, EID_Get_Building_Info, EID_GUILD_REFRESH_SELF_COMMON_INFO,
            EID_GUILD_PERSONAL_TASK_FRESH, EID_GUILD_GUILD_TASK_FRESH, EID_Guild_Join_Request);
        Listen(this, EID_GUILD_REFRESH_MEMBER, _ => Guilds.RequestGuildInfo());
        Listen(this, EID_CLOSE_GUILD, e => { if (e.Code == 0) Later(0.1f, () => Close()); });
        Each(0.5f, FillPier);
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Shown at once with what is known, else when the answer is there.
        if (Guilds.CurGuildItem is not null) Present();
        Ask(Guilds.RequestGuildInfo);
        if (Guilds.GuildWarStage > 0) Player.GuildBattleData.RequestGuildBattleInfo(false);
    }

    void Present()
    {
        FillGuild();
        FillPier();
        Show();
        if (!mbTheFirstCall) return;
        mbTheFirstCall = false;
        EventMgr.Raise(EID_STORY_QUERY, new JsonValue { ["funcKey"] = "STORY_GUILDPAGE" });
    }

    void OnInfo(CoreEvent e)
    {
        if (e.Code == 0 && Guilds.CurGuildItem is not null) { if (IsOpened) Refill(this, FillGuild); else Present(); }
        else if (e.Code is GuildRules.NoGuild or GuildRules.Unreadable)
        {
            // The next page tells whoever has none, but nobody that his is damaged.
            if (e.Code == GuildRules.NoGuild) Refused.Say();
            Close();
            Pages.OpenWhenIdle(PAGE_ID_CREATE_GUILD, null);
        }
        else if (e.Code != 0 && !IsOpened) Close();
    }

    void FillGuild()
    {
        if (Guilds.CurGuildItem is not { } guild) return;
        FillText(GrpBuildings, "MemberHall/GrpTitle/Public notice/Text", PlayerText.Defuse(guild.Anno));
        // There lies only what whoever writes on the board needs.
        GrpAnim.Active = MayWrite;
        foreach (var building in guild.BuildingData.Buildings)
        {
            if (places.ElementAtOrDefault(building.ID - 1) is not { } place || GrpBuildings.Find(place) is not { } house) continue;
            Looks.Put(house.Get<Picture>(), GuildIconItem.Package, building.IconName, null);
            FillText(house, "GrpTitle/Image/Text", building.Level);
            foreach (var (gain, level) in grown.Index()) house.Find($"Grow{gain + 1}")?.Active = building.Level >= level;
        }
        GrpBuildings.Find("MemberHall/GrpTitle/redpoint")?.Active = guild.AwaitsAnswer;
        RedPointMgr.Put(GrpBuildings.Find("Honor/GrpTitle"), ERD_GUILD_HONOR_HALL_BUILDING);
        RedPointMgr.Put(GrpBuildings.Find("TrainingCamp/GrpTitle"), ERD_GUILD_TRAIN_BUILDING);
        var done = RedPointMgr.Lit(ERD_GUILD_TASK_BUILDING);
        GrpBuildings.Find("Mission/Completion")?.Active = done;
        GrpBuildings.Find("Mission/ Recovery")?.Active = !done && guild.HasOpenPersonalTask;
        foreach (var (place, door) in new[] { ("Scene", FunctionID.GuildCopy), ("Fight", FunctionID.GuildCopyPvP) })
            GrpBuildings.Find(place + "/Lock")?.Active = !Player.FunctionOpen.CheckFunction(door);
        FillFlag(guild);
    }

    void FillFlag(GuildItem guild)
    {
        if (TopMenu?.Find("ImgFlag") is not { } place) return;
        FillText(place, "GuildName", PlayerText.Defuse(guild.Name));
        GuildCrest.Fill(place.Find("Flag"), guild);
    }

    public override void FillMenu(Node? topMenu)
    {
        base.FillMenu(topMenu);
        if (Guilds.CurGuildItem is { } guild) FillFlag(guild);
    }

    [Click(houses + "MemberHall")] void OnClickMemberHall() => Pages.OpenPage(PAGE_ID_MANAGE_MEMBER);
    [Click(houses + "BuildHall")] void OnClickBuildHall() => Pages.OpenPage(PAGE_ID_GUILD_BUILDING);
    [Click(houses + "TrainingCamp")] void OnClickTrainingCamp() => Pages.OpenPage(PAGE_ID_GUILD_TRAIN_CAMP);
    [Click(houses + "Shop")] void OnClickShop() => Pages.OpenPage(PAGE_ID_SHOP, new() { ["shopType"] = ShopData.TypeGuild });
    [Click(houses + "Honor")] void OnClickHonor() => Pages.OpenPage(PAGE_ID_GUILD_HONOR_HALL, new() { ["tabType"] = 2 });
    /// <summary>Leads to what can be claimed, or to the tasks of all.</summary>
    [Click(houses + "Mission")]
    void OnClickMission()
    {
        const int own = 1, all = 2;
        Pages.OpenPage(PAGE_ID_GUILD_TASK, new() { ["tabType"] = RedPointMgr.Lit(ERD_GUILD_TASK_TAB, own) ? own : all });
    }

    static bool MayWrite => Guilds.CurGuildItem?.CurrentMember.PosFunc.Has(MemberFunctionData.FuncTypeBoard) == true;
    [Click(drawer + "GrpNotice/BtnChangeNotice")]
    void OnClickChangeNotice() => notice.Show(Guilds.CurGuildItem?.Written);
    [Click(drawer + "BtnPapers")] void OnClickPapers() => Pages.OpenPage(PAGE_ID_UNION_SET);

    [Click(drawer + "BtnOff")]
    void OnClickOff()
    {
        GrpAnim.Get<Animator>()?.Trigger("In");
        Later(0.5f, () => Fold(true));
    }
    [Click("GrpAnim/GuildInfoOff/BtnOn")]
    void OnClickOn()
    {
        Fold(false);
        GrpAnim.Get<Animator>()?.Trigger("Out");
    }
    void Fold(bool away) => (GrpAnim.Find("GuildInfoOn")!.Active, GrpAnim.Find("GuildInfoOff")!.Active) = (!away, away);
}
