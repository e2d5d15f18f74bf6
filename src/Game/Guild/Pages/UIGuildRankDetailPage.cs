namespace Velmora.Game;

/// <summary>A guild of which one has heard, and its door.</summary>
[Page(PAGE_ID_RANK_GUILD_DETAIL, "ui/rank:GuildRankUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIGuildRankDetailPage : UIBasePage
{
    [Widget("GrpFrame")] readonly Node frame = null!;
    static ProtoGuildSummary? Detail => GuildRankDataMgr.Instance.SelectDetail;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (Detail is null) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_Join_Guild, OnJoinGuild);
    }

    protected override void FillContent()
    {
        base.FillContent();
        var guild = Detail!;
        FillText(frame, "GrpUp/GuildName", PlayerText.Defuse(guild.alli_name));
        FillText(frame, "GrpUp/Fight", guild.total_history_might);
        FillText(frame, "GrpUp/LblLevel/LblLevel", guild.level);
        FillText(frame, "GrpUp/LblGuildPeople/GuildPeople", $"{guild.len_member}/{guild.max_len}");
        FillText(frame, "GrpUp/LblActive/Active", guild.contribution);
        FillText(frame, "GrpUp/LblJoinLimit/JoinLimit",
            guild.min_level <= 1 ? KeywordsMgr.T("NSG_UNLIMITED") : KeywordsMgr.T("MSG_GUILD_LEVEL_LIMITE").Fill(guild.min_level));
        frame.Find("GrpUp/ImgLogo")?.Active = false;
        GuildCrest.Fill(frame.Find("GrpUp/GrpFlag"), new(UIUtility.GetAllianceFlagIcon(guild.icon_id),
            DataTableMgr.Instance.GetAllianceIconAndColorTable(guild.color_id)?.EntryValue ?? GuildFlagItem.UsualColour),
            new(guild.achievement_level));
        FillText(frame, "GrpDown/LblNotice",
            guild.anno.Length > 0 ? PlayerText.Defuse(guild.anno) : KeywordsMgr.T("MSG_GUILD_ANNO_DEFAULT"));
        Offer(Player.GuildID <= 0 && Player.FunctionOpen.CheckFunction(FunctionID.Guild) && Player.Level >= guild.min_level
            && guild.requestingFlag is null or 0 && !GameMgr.Instance.AppleCheck);
        Show();
    }
    void Offer(bool on)
    {
        const float high = 470, without = 400;
        frame.Find("BtnIn")?.Active = on;
        var box = frame.NeedBox();
        box.Grow(new(box.Width, on ? high : without));
    }

    [Click("GrpFrame/BtnIn")]
    void OnClickJoin()
    {
        if (Player.GuildID == 0 && Player.CanReqJoinGuild()) AskAndWait(() => Player.GuildMgr.RequestJionGuild(Detail!.aid));
    }

    void OnJoinGuild(CoreEvent e)
    {
        if (e.Code != 0) return;
        Offer(false);
        if (!Player.GuildMgr.HasSatDown) { Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_JOIN_SUCCESS_ASKED")); return; }
        Player.GuildMgr.HasGotGuildInfo = false;
        Close();
        Pages.OpenWhenIdle(PAGE_ID_GUILD, null);
    }
}
