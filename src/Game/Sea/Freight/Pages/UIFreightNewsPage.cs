namespace Velmora.Game;

/// <summary>What has become of the player's ship while he was away. It comes by itself as soon as he is back in the city.</summary>
[Page(PAGE_ID_FREIGHT_NEWS, "ui/resource:FreightNewsUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFreightNewsPage : UIBasePage
{
    [Opened("news")] readonly FreightNews? openedNews;

    const string frame = "ImgFrame/";
    const int most = 4, toRob = 0;

    Cells<FreightVisit> log = null!;
    Cells<ItemData> cargo = null!;

    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;
    FreightNews News => openedNews!;
    int Robbed => News.Visits.Count(visit => visit.Robbed);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // Without news there is nothing to read, and of a ship that was unloaded meanwhile there is none.
        if (openedNews is not { } news || news.IsHome && !Freight.IsOut) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        log = Cells<FreightVisit>(frame + "GrpLog", visit => visit, Fill);
        cargo = Cells<ItemData>(frame + "GrpCargo", item => item.ID, (cell, item) =>
        {
            var left = cell.Index == 0 ? FreightRules.Left(item.Count, News.Robbed) : item.Count;
            Prizes.Fill(cell, VirtualItem.Creator(item), "LblAmount", ShortNumber.Thousands(News.IsDouble ? left * 2 : left));
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        var (ship, out_) = (Freight.GetResourceShip(News.Ship), Freight.IsOut);
        var port = Freight.GetPortItem(News.Port)?.PortName ?? "";
        var visits = News.Visits.Length;
        Looks.Put(Template.Find<Picture>(frame + "ImgShip"), "ui/icon/ship", ship?.ImgName ?? "ink");
        FillText(Template, frame + "Title/Text", KeywordsMgr.T(News.IsHome ? "FREIGHT_NEWS_HOME" : "FREIGHT_NEWS_AT_SEA"));
        var what = News.IsHome ? "FREIGHT_NEWS_IS_HOME" : out_ ? "FREIGHT_NEWS_IS_OUT" : "FREIGHT_NEWS_WAS_OUT";
        FillText(Template, frame + "LblWhat", KeywordsMgr.T(what).Fill(ship?.Name, port));
        FillText(Template, frame + "LblHow", KeywordsMgr.T(visits == 0 ? "FREIGHT_NEWS_QUIET" : Robbed == 0 ? "FREIGHT_NEWS_KEPT"
            : "FREIGHT_NEWS_ROBBED").Fill(visits, Robbed));
        // The latest stand in the ship's log.
        log.Show(News.Visits.Take(most));
        Template.Find(frame + "LblNobody")?.Active = visits == 0;
        cargo.Show(out_ ? Freight.GetCurrentProfit() : []);
        Template.Find(frame + "LblLeft")?.Active = out_;
        Template.Find(frame + "BtnReport")?.Active = Robbed > 0;
        Template.Find(frame + "BtnUnload")?.Active = News.IsHome;
        Template.Find(frame + "BtnSee")?.Active = out_ && !News.IsHome;
        Show();
    }

    void Fill(Cell cell, FreightVisit visit)
    {
        cell.Show("ImgLost", visit.Robbed);
        cell.Show("ImgKept", !visit.Robbed);
        cell.Text("Time", $"{TimeSync.TIME_ZERO.AddSeconds(visit.When):HH:mm}");
        cell.Text("Text", Told(visit));
    }
    internal static string Told(FreightVisit visit) => KeywordsMgr.T(visit.Robbed ? "FREIGHT_NEWS_TAKEN" : "FREIGHT_NEWS_DRIVEN_OFF")
        .Fill(PlayerText.Defuse(visit.Name), ShortNumber.Thousands(visit.Taken));

    [Click(frame + "BtnUnload")]
    void OnClickUnload()
    {
        Freight.Unload();
        Close();
    }
    [Click(frame + "BtnSee")]
    void OnClickSee()
    {
        Close();
        SeaWorlds.Switch("SwitchFreightMap", toRob);
    }
    [Click(frame + "BtnReport")] void OnClickReport() => Pages.OpenOverlapPage(PAGE_ID_CROSS_SERVICE_RESOURCE_BATTLEFIELD_REPORT);
}

partial class CrossServiceResourceData
{
    /// <summary>When the ship came home of whom the player knows it.</summary>
    long welcomed;
    /// <summary>It found him behind another door, and waits until he is back.</summary>
    FreightNews? unread;

    /// <summary>For a player who looks at the sea while somebody comes for his cargo.</summary>
    internal void TellVisits()
    {
        if (!UIManager.Instance.HasOpenPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SEA)) return;
        gate.WhenOpen(() => gate.Send<FreightNews>("freight_news", [], news =>
        {
            // Of a ship that is home all visits are told once more.
            foreach (var visit in news.Visits.Take(news.IsHome ? 1 : news.Visits.Length))
                UIManager.Instance.MessagePopUp(UIFreightNewsPage.Told(visit));
        }));
    }

    /// <summary>For a player who comes home: first how things stand, then what is new.</summary>
    public void TellNews()
    {
        if (unread is not null) { ShowNews(); return; }
        if (!UIManager.Instance.CheckFunction(FunctionID.CrossServiceResource) || gate.Busy) return;
        RequestGetMyFreightInfo();
        gate.WhenOpen(() => gate.Send<FreightNews>("freight_news", [], news =>
        {
            if (news.IsHome && news.End == welcomed) return;
            if (news.IsHome) welcomed = news.End;
            unread = news;
            ShowNews();
        }));
    }

    void ShowNews()
    {
        var pages = UIManager.Instance;
        if (pages.ExistPage || pages.IsOpening) return;
        pages.OpenWhenIdle(PAGE_ID_FREIGHT_NEWS, new() { ["overlap"] = true, ["news"] = JsonValue.Live(unread!) });
        unread = null;
    }
}
