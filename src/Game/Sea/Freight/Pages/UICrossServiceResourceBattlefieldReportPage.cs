namespace Velmora.Game;

/// <summary>The ship's log: who came for the cargo, and how it went. What was lost can be fetched back.</summary>
[Page(PAGE_ID_CROSS_SERVICE_RESOURCE_BATTLEFIELD_REPORT, "ui/resource:CrossServiceResourceBattlefieldReportUIPage",
    Enter.Fade, IsTop = true)]
public sealed class UICrossServiceResourceBattlefieldReportPage : UIBasePage
{
    Cells<ResourceBattlefieldReportItem> reports = null!;
    ResourceBattlefieldReportItem? mChooseReport;

    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        reports = Cells<ResourceBattlefieldReportItem>("ImgFrame/Mask", report => report, Fill, "reportItem");
        Refills(FillReports, EID_CROSS_SERVICE_RESOURCE_GET_REPORT_LIST);
        Listen(this, EID_BATTLE_START_DUNGEON, e => OnEnterBattle(e.Code));
        // Somebody else comes alongside meanwhile, and what wasn't fetched back still can be.
        foreach (var news in new[] { EID_CROSS_SERVICE_RESOURCE_GET_SHIP_INFO, EID_BATTLE_END_DUNGEON })
            Listen(this, news, _ => Freight.WhenFree(() => { if (!IsDisposed) Freight.RequestGetReportInfo(); }));
    }

    protected override void FillContent()
    {
        base.FillContent();
        Freight.WhenFree(() => { if (!IsDisposed) Ask(Freight.RequestGetReportInfo); });
        Show();
    }

    void FillReports()
    {
        reports.Show(Freight.ReportList);
        Template.Find("ImgFrame/LblNothing")?.Active = Freight.ReportList.Count == 0;
    }

    void Fill(Cell cell, ResourceBattlefieldReportItem report)
    {
        var robber = report.ShipInfo.EnemyInfo;
        Looks.Put(cell.Node.Find<Picture>("RankImgBg"), "res/atlas_shipments", report.IsWon ? "shipments_icon_yan" : "shipments_icon_shu");
        cell.Text("Time", $"{TimeSync.TIME_ZERO.AddSeconds(report.Time):MM-dd HH:mm}");
        var harbour = robber.ServerID == 0 ? KeywordsMgr.T("MSG_GLOBAL_ARENA_NPC_SERVER_NAME")
            : KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_SERVER").Fill(DataTableMgr.Instance.GetServerAreaIdByCid(robber.Cid));
        cell.Text("Name", $"{PlayerText.Defuse(robber.Name)} ({harbour})");
        var ship = Player.Ship.GetShipItemByItemID(report.BeRobbedShipItemID);
        cell.Text("Des", ship is null ? ""
            : KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_REPORT_DES").Fill(ship.ShipLevel, ship.Name, report.IsWon ? "#2F7A4A" : "#B02A1A",
            KeywordsMgr.T(report.IsWon ? "MSG_CROSS_SERVICE_RESOURCE_REPORT_SUCCESS" : "MSG_CROSS_SERVICE_RESOURCE_REPORT_FAIL")));
        cell.Show("BtnGo", !report.IsWon);
        cell.Tap("BtnGo", () => OnRob(report));
        cell.Tap("ImgWay", () => Pages.OpenPage(PAGE_ID_PUBLIC_ENEMY_PAGE,
            new() { ["overlap"] = true, ["enemyInfo"] = JsonValue.Live(report.ShipInfo) }));
    }

    void OnRob(ResourceBattlefieldReportItem report)
    {
        if (Freight.RestRobNumber < 1) { Pages.MessagePopUp(KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_NO_ROB_NUM")); return; }
        mChooseReport = report;
        Freight.StartBattle(report.ShipInfo, report);
    }

    /// <summary>Only the start that was asked for here counts.</summary>
    void OnEnterBattle(int code)
    {
        if (mChooseReport is not { } report) return;
        mChooseReport = null;
        if (code != 0) return;
        Freight.ReportList.Remove(report);
        FillReports();
    }
}
