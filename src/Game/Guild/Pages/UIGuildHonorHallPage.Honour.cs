namespace Velmora.Game;

// How honoured the player is among the others.
partial class UIGuildHonorHallPage
{
    const int sunday = 7;

    void FillHonour(GuildItem guild)
    {
        guild.SortByHonor();
        var own = guild.CurrentMember;
        var (step, there) = (own.CurrentHonourData, guild.IsCanGetHonourWeeklyReward);
        UIUtility.FillPortrait(own.IconId, GrpMe.Find<Picture>("GrpLeft/FellowBG/ImgFellow"));
        UIUtility.FillGuildHonourNameIcon(GrpMe.Find<Picture>("GrpLeft/FellowBG/Honor"), step?.Icon ?? "");
        Gift(GrpMe.Find("GrpLeft/BtnReward"), step?.WeeklyRewards ?? []);
        GrpMe.Find("GrpLeft/BtnGo")?.Active = there;
        GrpMe.Find("GrpLeft/Tips")?.Active = !there;
        if (!there && step is not null)
        {
            var (today, due) = ((int)TimeSync.LocalDateTime.DayOfWeek, step.Week % sunday);
            if (today == due) FillText(GrpMe, "GrpLeft/Tips", KeywordsMgr.T("MSG_VIP_MONTH_HAVE_GET"));
            else
            {
                mCanGetRewardTime = TimeSync.LocalDateTime.Date.AddDays((due - today + sunday) % sunday);
                Countdown();
            }
        }
        FillText(GrpMe, "GrpUp/Rank", own.HonourRank);
        FillText(GrpMe, "GrpUp/Fight", own.Honour);
        members.Show(guild.AllMember);
    }

    void FillMember(Cell cell, GuildMemberData member)
    {
        var (rank, own) = (member.HonourRank, member.ID == Player.ID);
        Places.Ground(cell["GrpRank"]?.Get<Picture>(), rank);
        Places.Fill(cell["GrpRank"], rank, last: Places.Medals);
        var name = PlayerText.Defuse(member.Name);
        // On the metal of a medal gold can't be read.
        cell.Text("GrpRank/Name", own && rank > Places.Medals ? $"<color=#f3c41f>{name}</color>" : name);
        cell.Text("GrpRank/Honor", KeywordsMgr.T("MSG_GUILD_HONOR") + member.Honour);
        UIUtility.FillGuildHonourNameIcon(cell["GrpRank/Level"]?.Get<Picture>(), member.CurrentHonourData?.Icon ?? "");
    }

    void Countdown()
    {
        // At midnight the gift of the week comes, or goes.
        if (asked != TimeSync.LocalToday) { AskForState(); return; }
        if (mCanGetRewardTime is not { } due) return;
        var left = due - TimeSync.LocalDateTime;
        FillText(GrpMe, "GrpLeft/Tips", left switch
        {
            { Days: >= 1 } => KeywordsMgr.T("MSG_GUILD_HONOR_REWARD_DAY").Fill(left.Days),
            { Hours: >= 1 } => KeywordsMgr.T("MSG_GUILD_HONOR_REWARD_HOUR").Fill(left.Hours),
            _ => KeywordsMgr.T("MSG_GUILD_HONOR_REWARD_MINUTE").Fill(Math.Max(left.Minutes, 1)),
        });
    }
}
