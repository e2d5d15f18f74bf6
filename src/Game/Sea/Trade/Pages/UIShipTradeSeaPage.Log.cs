namespace Velmora.Game;

// The log: robberies and lucky events, voyage by voyage.
partial class UIShipTradeSeaPage
{
    const string log = news + "GrpLog/";

    [Widget(news + "GrpLog")] readonly Node mGrpLog = null!;
    [Widget(log + "RobLog")] readonly Node mGrpRobLog = null!;
    [Widget(log + "MeetLog")] readonly Node mGrpMeetLog = null!;

    Cells<List<RobInfoData>> robberies = null!;
    Cells<List<LuckyEventData>> luck = null!;

    void PrepareLog()
    {
        robberies = Cells<List<RobInfoData>>(log + "RobLog/Mask/List", voyage => voyage,
            (cell, voyage) => FillVoyage(cell, Trade.RobLogList, voyage, FillRobbery));
        luck = Cells<List<LuckyEventData>>(log + "MeetLog/Mask/List", voyage => voyage,
            (cell, voyage) => FillVoyage(cell, Trade.LuckyLogList, voyage, FillLuck));
    }

    void FillVoyage<T>(Cell cell, List<List<T>> voyages, List<T> entries, Action<Node, T> fill)
    {
        cell.Text("Title/Name", KeywordsMgr.T("MSG_SHIP_TRADE_LOG_TIMES").Fill(voyages.IndexOf(entries) + 1));
        var rows = cell["List"]!;
        for (var place = rows.Children.Count; place < entries.Count; place++) rows.Children[0].Copy(rows);
        for (var place = 0; place < rows.Children.Count; place++)
        {
            rows.Children[place].Active = place < entries.Count;
            if (place < entries.Count) fill(rows.Children[place], entries[place]);
        }
    }

    void FillRobbery(Node row, RobInfoData robbery)
    {
        var kind = robbery.Type switch { RobInfoData.BeRobSuccess => "Log1", RobInfoData.RobSuccess => "Log2", _ => "Log3" };
        foreach (var name in (string[])["Log1", "Log2", "Log3"]) row.Find(name)?.Active = name == kind;
        if (kind == "Log3")
        {
            FillText(row, "Log3/Lose/Name", KeywordsMgr.T("MSG_SHIP_TRADE_BE_ROB_FAIL_LOG").Fill(robbery.AttackName));
            return;
        }
        var (line, key, other) = kind == "Log1"
            ? (row.Find("Log1"), "MSG_SHIP_TRADE_BE_ROB_SUCCESS_LOG", robbery.AttackName)
            : (row.Find("Log2/Win"), "MSG_SHIP_TRADE_ROB_SUCCESS_LOG", robbery.DefenseName);
        FillText(line, "Detail", KeywordsMgr.T(key).Fill(other));
        FillGains(line, "", robbery.RobGoods.FirstOrDefault());
    }

    void FillLuck(Node row, LuckyEventData luck)
    {
        FillText(row, "Log/Info", luck.Des);
        FillText(row, "Log/Name", luck.Name);
        FillGains(row, "Log/", luck.GetItem);
    }

    void FillGains(Node? line, string path, VirtualItem? item)
    {
        FillText(line, path + "Amount", item is null ? "" : $"X{item.Count}");
        line?.Find(path + "ImgItem")?.Active = item is not null;
        if (item is not null) ItemCell.Fill(line?.Find(path + "ImgItem"), item, "");
    }

    [Click(news + "GrpRight/BtnLog")]
    void OnClickBtnLog()
    {
        mGrpLog.Active = !mGrpLog.Active;
        if (!mGrpLog.Active) return;
        var robbed = Trade.ShowRedPointIndex == ShipTradeData.ROB_POINT;
        Trade.ShowRedPointIndex = Trade.ShowRedPointIndex == ShipTradeData.ALL ? ShipTradeData.ROB_POINT : ShipTradeData.NONE;
        ShowLog(robbed);
        FillRedPoint();
    }
    [Click(log + "RobLog/BtnClose"), Click(log + "MeetLog/BtnClose")] void OnClickCloseLog() => mGrpLog.Active = false;

    [Click(log + "TabAll/Tab0")] void OnClickTabRobLog() => ShowLog(robbed: true);
    [Click(log + "TabAll/Tab1")] void OnClickTabLuckyLog() => ShowLog(robbed: false);

    void ShowLog(bool robbed)
    {
        (mGrpRobLog.Active, mGrpMeetLog.Active) = (robbed, !robbed);
        Template.Find<Toggle>($"{log}TabAll/{(robbed ? "Tab0" : "Tab1")}")?.IsOn = true;
        var eventful = robbed ? Tell(robberies, Trade.RobLogList) : Tell(luck, Trade.LuckyLogList);
        FindElementGo(Template, log + "Quiet")?.Active = !eventful;
    }

    /// <summary>Voyages on which nothing happened aren't told. False if all were like that.</summary>
    static bool Tell<T>(Cells<List<T>> told, List<List<T>> voyages)
    {
        told.Show(voyages.Where(voyage => voyage.Count > 0));
        return told.Items.Count > 0;
    }

    void FillRedPoint()
    {
        RedPointMgr.Put(FindElementGo(Template, news + "GrpRight/BtnLog"), ERD_SHIP_ADVENTURE_LOG);
        RedPointMgr.Changed(ERD_SHIP_ADVENTURE_LOG);
    }
}
