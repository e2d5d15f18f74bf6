namespace Velmora.Game;

/// <summary>Who sails a ship of the Great Freight.</summary>
[Page(PAGE_ID_PUBLIC_ENEMY_PAGE, "ui/commprefab:PublicEnemyInfo", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIPublicEnemyInfoPage : RivalPage
{
    [Opened("enemyInfo")] readonly ResourceShipItem ship = null!;

    const string up = "ImgFrame/GrpUp/";

    protected override void FillContent()
    {
        base.FillContent();
        var owner = ship.EnemyInfo;
        foreach (var (label, text) in new (string, object)[]
        {
            ("Name", PlayerText.Defuse(owner.Name)), ("LevelText", KeywordsMgr.T("MSG_PUBLIC_LEVLE")), ("Fight", owner.Combat),
            ("Rank", owner.Level), ("Guild", owner.GuildName),
            ("GameObject_Server/Text_ServerName", owner.ServerID != 0 ? Harbour("MSG_CROSS_SERVICE_RESOURCE_SERVER", owner.Cid)
                : KeywordsMgr.T("MSG_GLOBAL_ARENA_NPC_SERVER_NAME")),
        }) FillText(Template, up + label, text);
        UIUtility.FillPlayerIcon(owner.HeadID, Template.Find<Picture>(up + "Head"));
        // What each of them wears is shown closer by.
        if (owner.Cid != 0) ship.TeamData?.RequestTeamInfo(owner.Cid);
        FillCrew(ship.TeamFellows, ship.TeamData, owner.Name);
        Show();
    }
}
