namespace Velmora.Game;

/// <summary>Who waits in the expedition's way. His crew is known as it stands there, so nothing more has to be asked.</summary>
[Page(PAGE_ID_SAILING_ENERMY, "ui/expedition:SailingEnemyInfo", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UISailingEnermyPage : RivalPage
{
    [Opened("enermyInfo")] readonly ExpeditonEnemyItem foe = null!;

    const string up = "ImgFrame/GrpUp/";

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, up + "Name", PlayerText.Defuse(foe.Name));
        FillText(Template, up + "Fight", foe.Power);
        Template.Find(up + "GrpGuild")?.Active = foe.GuildName.Length > 0;
        FillText(Template, up + "GrpGuild/Guild", foe.GuildName);
        Template.Find(up + "GameObject_Server")?.Active = foe.ServerID > 0;
        FillText(Template, up + "GameObject_Server/Text_ServerName", Harbour("MSG_GLOBAL_ARENA_PLAYER_SERVER_AREA", foe.Cid));
        UIUtility.FillPlayerIcon(foe.HeadID, Template.Find<Picture>(up + "Head"));
        FillCrew(foe.TeamFellows, foe.TeamData, foe.Name);
        Show();
    }
}
