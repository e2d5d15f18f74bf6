namespace Velmora.Game;

/// <summary>The Wall of Fame: what the guild has done hangs there as a flag in a frame, and beside it the captain's own face.</summary>
[Page(PAGE_ID_GUILD_HONOR_HALL, "ui/guild:HonorHallUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIGuildHonorHallPage : GuildRoomPage
{
    [Opened("tabType")] readonly int tabType;

    const int TabHonor = 1, TabAchievement = 2;

    [Widget("ImgFrame/GrpGuild")] readonly Node GrpGuild = null!;
    [Widget("ImgFrame/GrpMe")] readonly Node GrpMe = null!;
    [Widget("GrpTap/Tab{i}", Count = 2, First = 1)] readonly Toggle[] tabs = [];

    Cells<GuildAchievementCondition> aims = null!;
    Cells<GuildMemberData> members = null!;
    int mTabType;
    DateTime? mCanGetRewardTime;
    // The day on which the page has asked what lies there.
    DateTime asked;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mTabType = tabType == TabAchievement ? TabAchievement : TabHonor;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        aims = Cells<GuildAchievementCondition>("ImgFrame/GrpGuild/GrpRank/Mask", aim => aim.ID, FillAim, "Item");
        members = Cells<GuildMemberData>("ImgFrame/GrpMe/GrpRank/Mask", member => member.ID, FillMember, "member");
        Refills(Fill, EID_GUILD_ACHIEVEMENT_FRESH_STATUS, EID_GUILD_HONOR_FRESH_STATUS, EID_Guild_Info);
        // Somebody has sat down or built something, and the guild may have risen a step.
        Listen(this, EID_Guild_Info, e =>
        {
            if (e.Code == 0) Guild?.CurrentAchievementInfo?.RequestGetAchievementConditionStatus();
        }, When.Shown);
        foreach (var tab in (int[])[TabHonor, TabAchievement]) RedPointMgr.Put(tabs[tab - 1].Node, ERD_GUILD_HONOR_HALL_TAB, tab);
        Each(2, Countdown);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Silently(() => tabs[mTabType - 1].IsOn = true);
        AskForState();
        Fill();
        Show();
    }

    // One after the other: the guild takes one question at a time.
    void AskForState() => Ask(() =>
    {
        asked = TimeSync.LocalToday;
        Guild!.CurrentAchievementInfo?.RequestGetAchievementConditionStatus();
        return mTabType == TabHonor ? Guild.RequestAllianceWeeklyRewardStatus() : Guild.RequestAllianceDailyRewardStatus();
    });

    [Click("GrpTap/Tab{i}", Count = 2, First = 1)]
    void OnTab(int tab)
    {
        if (tab == mTabType || !tabs[tab - 1].IsOn) return;
        mTabType = tab;
        AskForState();
        Fill();
    }

    void Fill()
    {
        if (Guild is not { } guild) return;
        (GrpMe.Active, GrpGuild.Active) = (mTabType == TabHonor, mTabType == TabAchievement);
        mCanGetRewardTime = null;
        if (mTabType == TabHonor) FillHonour(guild); else FillAchievement(guild);
    }

    void FillAchievement(GuildItem guild)
    {
        if (guild.CurrentAchievementInfo is not { } step) return;
        FillText(GrpGuild, "GrpLeft/Name", step.Name);
        GuildCrest.Fill(GrpGuild.Find("GrpLeft/GrpFlag"), guild.Flag, step);
        Gift(GrpGuild.Find("GrpLeft/BtnReward"), step.DailyRewards);
        GrpGuild.Find("GrpLeft/BtnGo")?.Active = !guild.IsGetAchievementDailyReward;
        GrpGuild.Find("GrpLeft/Tips")?.Active = guild.IsGetAchievementDailyReward;

        var next = guild.NextAchievementInfo;
        GrpGuild.Find("GrpUp/Fulfillment")?.Active = next is null;
        var upper = GrpGuild.Find("GrpUp/NotFulfillment")!;
        upper.Active = next is not null;
        if (next is not null)
        {
            GuildCrest.Fill(upper.Find("GrpFlag"), guild.Flag, next);
            FillText(upper, "Level", next.Name);
            FillText(upper, "MyRank", KeywordsMgr.T("MSG_GUILD_ACHIEVEMENT_NO_MAX"));
            Gift(upper.Find("BtnReward"), next.LevelRewards);
        }
        aims.Show(step.IsKnown ? step.NextConditions : []);
    }

    void FillAim(Cell cell, GuildAchievementCondition aim)
    {
        cell.Text("GrpRank/Text", aim.Des);
        cell.Text("GrpRank/Amount", $"{aim.CurrentValue}/{aim.Target}");
        FillSlider(cell["GrpRank/SliderFellowStone"]?.Get<Slider>(),
            aim.Target > 0 ? Math.Min((float)aim.CurrentValue / aim.Target, 1) : 1);
        Looks.Put(cell["GrpRank/ImgLogo"]?.Get<Picture>(), "res/atlas_guildachievement", aim.IconName);
        cell.Show("GrpRank/ImgFinish", aim.IsFinish);
    }

    [Click("ImgFrame/GrpGuild/GrpLeft/BtnGo")] void OnClickDailyGift() => Ask(() => Guild?.RequestAllianceReceiveDailyReward());
    [Click("ImgFrame/GrpMe/GrpLeft/BtnGo")] void OnClickWeeklyGift() => Ask(() => Guild?.RequestAllianceReceiveWeeklyReward());
    [Click("ImgFrame/GrpGuild/GrpUp/BtnChange")] void OnClickAllSteps() => Pages.OpenOverlapPage(PAGE_ID_GUILD_ACHIEVEMENT_INFO);
    [Click("ImgFrame/GrpMe/GrpUp/BtnChange")] void OnClickAllHonours() => Pages.OpenOverlapPage(PAGE_ID_GUILD_HONOR_INFO);
    [Click("ImgFrame/GrpMe/GrpUp/BtnGet")] void OnClickTasks() => Pages.OpenPage(PAGE_ID_GUILD_TASK, new() { ["tabType"] = 1 });

    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened) EventMgr.Raise(EID_Guild_Info, 0);
        return base.Close(parameter);
    }
}
