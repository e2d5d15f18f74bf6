using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's evening at the Long Table. The captain has to be a patron: somebody founds the guild.</summary>
static class GuildStops
{
    const int place = 1700, papers = 3480;
    static UIManager Pages => UIManager.Instance;

    static IEnumerator Shown(int page, JsonValue? param = null)
    {
        while (Pages.CurrentPage is { } top && top.PageID != PAGE_ID_GUILD) { top.Close(); yield return null; }
        param ??= new();
        param["overlap"] = page is PAGE_ID_GUILD_ACHIEVEMENT_INFO or PAGE_ID_GUILD_HONOR_INFO
            or PAGE_ID_GUILD_HONOR_LEVEL_UP or PAGE_ID_GUILD_AD;
        Pages.OpenPage(page, param);
        yield return Hand.See(page);
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place, "guild-join")]
    internal static IEnumerator Join()
    {
        yield return Hand.Home();
        yield return Shown(PAGE_ID_CREATE_GUILD);
    }

    [Stop(place + 1, "guild-found")]
    internal static IEnumerator Create()
    {
        yield return Hand.Tap("GuildUIPage/TabAll/Tab2");
        yield return Hand.Write("GuildCreate/GrpGuildName/ImgNameBG/Name", "Whelks");
        yield return Hand.Press(1.2f, "GrpGuildLogo/Color/Btn_ Right");
    }

    [Stop(place + 2, "guild-hall")]
    internal static IEnumerator Hall()
    {
        yield return Hand.Tap("GuildCreate/BtnFresh");
        while (Pages.CurrentPage is not UIDialogPage) yield return null;
        yield return Wait.Seconds(1);
        yield return Hand.Tap("BtnOK");
        yield return Hand.See("GuildHallUIPage/GrpBuildings");
        yield return Wait.Seconds(2);
    }

    [Stop(place + 3, "guild-badge")] internal static IEnumerator Badge() => Hand.Press(1.2f, "GuildInfoOn/BtnChange");
    [Stop(place + 4, "guild-notice")]
    internal static IEnumerator Notice()
    {
        yield return Hand.Press(1.2f, "GrpLogo/ImgFrame/BtnClose");
        yield return Hand.Tap("GrpNotice/BtnChangeNotice");
        yield return Hand.Write("GuildHallUIPage/GrpNotice/ImgNameBG/Name", "Cake on Sundays. Bring a spoon.");
        yield return Wait.Seconds(1.2f);
    }
    /// <summary>Nobody else has heard of a table that is so new. For the picture they have.</summary>
    static IEnumerator Seated()
    {
        yield return Hand.Company();
        var guild = GameMgr.Player.GuildMgr.CurGuildItem!;
        foreach (var (i, one) in Hand.Captains.Skip(3).Take(9).Index())
            if (guild.GetMember(one.Player) is null)
                guild.AddMember(new(new GuildMember
                {
                    Player = one.Player, Name = one.Name, Level = one.Level, Portrait = one.Portrait, Power = one.Power,
                    Chair = i == 0 ? 2 : i < 3 ? 3 : 4, Honour = 45 - i * 4, Given = 360 - i * 30, IsHere = i < 5,
                    Seen = (long)TimeSync.ServerTimeSeconds - i * 3600,
                }));
        EventMgr.Raise(EID_Guild_Info, 0);
        yield return Wait.Seconds(1);
    }
    [Stop(place + 5, "guild-members")]
    internal static IEnumerator Members()
    {
        yield return Hand.Press(1.2f, "GuildHallUIPage/GrpNotice/ImgFrame/BtnGO");
        yield return Shown(PAGE_ID_MANAGE_MEMBER);
        yield return Seated();
    }
    [Stop(place + 6, "guild-terms")] internal static IEnumerator Terms() => Hand.Press(1.2f, "GrpBottom/BtnLimit");
    [Stop(place + 7, "guild-flag")]
    internal static IEnumerator Flag()
    {
        yield return Hand.Press(1.2f, "GrpLimit/ImgFrame/BtnClose");
        yield return Hand.Press(1.2f, "GuildInfoOn/BtnChange");
    }
    [Stop(place + 8, "guild-buildings")] internal static IEnumerator Buildings() => Shown(PAGE_ID_GUILD_BUILDING);
    [Stop(place + 9, "guild-gifts")]
    internal static IEnumerator Gifts() => Hand.Press(1.2f, "Building0/GrpUnlock/ Not full level/BtnDonate");
    [Stop(place + 10, "guild-given")] internal static IEnumerator Given() => Hand.Press(1.2f, "List/item2/BtnDonate");
    [Stop(place + 11, "guild-fame")]
    internal static IEnumerator Fame()
    {
        yield return Shown(PAGE_ID_GUILD_HONOR_HALL, new() { ["tabType"] = 2 });
        yield return Seated();
        var guild = GameMgr.Player.GuildMgr.CurGuildItem!;
        guild.CurrentAchievementInfo!.NextConditions[0].CurrentValue = guild.MemberNum;
        EventMgr.Raise(EID_GUILD_ACHIEVEMENT_FRESH_STATUS, 0);
        yield return Wait.Seconds(1);
    }
    [Stop(place + 12, "guild-honour")]
    internal static IEnumerator Honour()
    {
        yield return Hand.Press(1.2f, "HonorHallUIPage/GrpTap/Tab1");
        yield return Seated();
    }
    [Stop(place + 13, "guild-steps")] internal static IEnumerator Steps() => Shown(PAGE_ID_GUILD_ACHIEVEMENT_INFO);
    [Stop(place + 14, "guild-honours")] internal static IEnumerator Honours() => Shown(PAGE_ID_GUILD_HONOR_INFO);
    [Stop(place + 15, "guild-honoured")]
    internal static IEnumerator Honoured()
    {
        GameMgr.Player.GuildMgr.CurGuildItem!.CurrentMember.Honour = 100;
        return Shown(PAGE_ID_GUILD_HONOR_LEVEL_UP);
    }
    [Stop(place + 16, "guild-papers")] internal static IEnumerator Papers() => Shown(PAGE_ID_UNION_SET);
    /// <summary>From here on for somebody who sits at a table already.</summary>
    [Stop(papers, "guild-papers-badge")]
    internal static IEnumerator Sitting()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        Pages.OpenPage(PAGE_ID_GUILD);
        if (GameMgr.Player.GuildID == 0) yield return Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest");
        yield return Hand.See(PAGE_ID_GUILD);
        yield return Wait.Seconds(1);
        // Only the head of the table finds the way there alone.
        yield return Shown(PAGE_ID_UNION_SET);
    }
    [Stop(papers + 1, "guild-badges")] internal static IEnumerator Badges() => Hand.Press(1.2f, "GrpLogoSet/ImgNowBG/ImgMask/Image");
    [Stop(papers + 2, "guild-colours")]
    internal static IEnumerator Colours()
    {
        yield return Hand.Press(1.2f, "GuildBadgeUIPage/ImgFrame/Mask/List/Item2");
        yield return Hand.Press(1.2f, "GrpLogoSet/ImgNowBG/ImgFrame");
    }
    [Stop(papers + 3, "guild-wears-it")]
    internal static IEnumerator Worn()
    {
        yield return Hand.Press(1.2f, "GuildBadgeUIPage/ImgFrame/Mask/List/Item4");
        yield return Hand.Press(1.2f, "GrpLogoSet/ImgNowBG/BtnOK");
        yield return Shown(PAGE_ID_UNION_SET);
    }
    [Stop(place + 17, "guild-door")] internal static IEnumerator Door() => Hand.Press(1.2f, "GuildSetUIPage/GrpFrame/TabAll/Tab1");
    [Stop(place + 18, "guild-poster")] internal static IEnumerator Poster() => Shown(PAGE_ID_GUILD_AD);
}
