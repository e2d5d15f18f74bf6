namespace Velmora.Game;

/// <summary>What has become of the player's ship while he was away. It comes by itself as soon as he is back in the city.</summary>
[Page(PAGE_ID_FREIGHT_NEWS, "ui/resource:FreightNewsUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFreightNewsPage : UIBasePage
{
    const string frame = "ImgFrame/";
    const int most = 4, toRob = 0;

    Cells<JsonValue> log = null!;
    Cells<ItemData> cargo = null!;

    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;
    JsonValue News => OpenPara!;
    bool IsHome => News.Int("home") == 1;
    int Robbed => News["log"].Count(entry => entry.Int(0) == 1);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // Without news there is nothing to read, and of a ship that was unloaded meanwhile there is none.
        if (OpenPara?["log"] is not { Kind: JsonKind.List } || IsHome && !Freight.IsOut) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        log = Cells<JsonValue>(frame + "GrpLog", entry => entry, Fill);
        cargo = Cells<ItemData>(frame + "GrpCargo", item => item.ID, (cell, item) =>
            Prizes.Fill(cell, VirtualItem.Creator(item), "LblAmount",
                ShortNumber.Thousands(cell.Index == 0 ? FreightRules.Left(item.Count, News.Int("lost")) : item.Count)));
    }

    protected override void FillContent()
    {
        base.FillContent();
        var (ship, out_) = (Freight.GetResourceShip(News.Int("ship")), Freight.IsOut);
        var port = Freight.GetPortItem(News.Int("port"))?.PortName ?? "";
        var visits = News["log"].Count;
        Looks.Put(Template.Find<Picture>(frame + "ImgShip"), "ui/icon/ship", ship?.ImgName ?? "ink");
        FillText(Template, frame + "Title/Text", KeywordsMgr.T(IsHome ? "FREIGHT_NEWS_HOME" : "FREIGHT_NEWS_AT_SEA"));
        FillText(Template, frame + "LblWhat",
            KeywordsMgr.T(IsHome ? "FREIGHT_NEWS_IS_HOME" : out_ ? "FREIGHT_NEWS_IS_OUT" : "FREIGHT_NEWS_WAS_OUT").Fill(ship?.Name, port));
        FillText(Template, frame + "LblHow", KeywordsMgr.T(visits == 0 ? "FREIGHT_NEWS_QUIET" : Robbed == 0 ? "FREIGHT_NEWS_KEPT"
            : "FREIGHT_NEWS_ROBBED").Fill(visits, Robbed));
        // The latest stand in the ship's log.
        log.Show(News["log"].Take(most));
        Template.Find(frame + "LblNobody")?.Active = visits == 0;
        cargo.Show(out_ ? Freight.GetCurrentProfit() : []);
        Template.Find(frame + "LblLeft")?.Active = out_;
        Template.Find(frame + "BtnReport")?.Active = Robbed > 0;
        Template.Find(frame + "BtnUnload")?.Active = IsHome;
        Template.Find(frame + "BtnSee")?.Active = !IsHome;
        Show();
    }

    /// <summary>[1 when robbed, when, name, taken]</summary>
    void Fill(Cell cell, JsonValue entry)
    {
        var robbed = entry.Int(0) == 1;
        cell.Show("ImgLost", robbed);
        cell.Show("ImgKept", !robbed);
        cell.Text("Time", $"{TimeSync.TIME_ZERO.AddSeconds(entry.Long(1)):HH:mm}");
        cell.Text("Text", KeywordsMgr.T(robbed ? "FREIGHT_NEWS_TAKEN" : "FREIGHT_NEWS_DRIVEN_OFF").Fill(PlayerText.Defuse(entry.Text(2)),
            ShortNumber.Thousands(entry.Int(3))));
    }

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

    /// <summary>For a player who comes home: first how things stand, then what is new.</summary>
    public void TellNews()
    {
        if (!UIManager.Instance.CheckFunction(FunctionID.CrossServiceResource) || gate.Busy) return;
        RequestGetMyFreightInfo();
        gate.WhenOpen(() => gate.Send("freight_news", [], news =>
        {
            if (news.Count == 0 || news.Int(0) == 1 && news.Long(4) == welcomed) return;
            if (news.Int(0) == 1) welcomed = news.Long(4);
            UIManager.Instance.OpenWhenIdle(PAGE_ID_FREIGHT_NEWS, new()
            {
                ["overlap"] = true, ["home"] = news[0].Copy(), ["port"] = news[1].Copy(), ["ship"] = news[3].Copy(),
                ["lost"] = news[5].Copy(), ["log"] = news[6].Copy(),
            });
        }));
    }
}
