namespace Velmora.Game;

/// <summary>The Great Freight begins: a port that is open today, and a crate that one dares to load.</summary>
[Page(PAGE_ID_CROSS_SERVICE_RESOURCE_CHOOSE_DIFFICULTY, "ui/resource:CrossServiceResourceDifficultyUIPage", Enter.Fade, IsTop = true,
    IsShow3DBackground = false)]
public sealed class UICrossServiceResourceDifficultyPage : UIBasePage
{
    const string tabs = "Mid/Masktab/GrpTab/";
    const int toSail = 1, toRob = 0;

    Cells<ResourceDifficultyItem> crates = null!;
    ResourcePortItem? port;
    bool setting;

    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        crates = Cells<ResourceDifficultyItem>("Mid/Mask", crate => crate.DifficultyID, Fill);
        foreach (var (place, one) in Freight.Ports.Index())
        {
            var tab = Template.Find($"{tabs}tab{place}") ?? Template.Find(tabs + "tab0")!.Copy(Template.Find(tabs.TrimEnd('/'))!);
            tab.Name = $"tab{place}";
            tab.Active = true;
            SetToggleEventListener(tab.Get<Toggle>(), on => { if (on && !setting) Choose(one); });
        }
        Template.Find(tabs + "tabEnd")?.MoveToLast();
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_INFO, e => { if (e.Code == 0) Known(); }, When.Waiting);
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => FindPort());
        Refills(FillPortTasks, EID_CROSS_SERVICE_RESOURCE_GET_INFO, EID_CROSS_SERVICE_RESOURCE_GET_REWARD);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FindPort();
        Show();
        Freight.WhenFree(() => { if (!IsDisposed) Ask(Freight.RequestGetMyFreightInfo); });
    }

    /// <summary>Whoever comes back from the sea has nothing to load while his ship is out there.</summary>
    protected internal override void SeenAgain()
    {
        if (Freight.IsSailing) Close(); else base.SeenAgain();
    }

    /// <summary>Whoever has a ship out looks after her first; one that is home is unloaded at once.</summary>
    void Known()
    {
        if (Freight.IsSailing) { Close(); SeaWorlds.Switch("SwitchFreightMap", toRob); }
        else if (Freight.CurrentShip is { EndSailingTime: > 0 }) Ask(Freight.RequestGetReward);
    }

    void FindPort()
    {
        FillTabs();
        Choose(Array.Find(Freight.Ports, one => one.IsOpen));
    }

    void FillTabs()
    {
        foreach (var (place, one) in Freight.Ports.Index())
        {
            if (Template.Find($"{tabs}tab{place}") is not { } tab) continue;
            foreach (var label in new[] { "Checkmark/LblUp", "LblDown" }) FillText(tab, label, one.PortName);
            foreach (var image in new[] { "Image", "Checkmark/Image" }) Looks.Put(tab.Find<Picture>(image), Looks.Heroes, one.PortIcon);
            FillText(tab, "LblOpenTime",
                one is { IsOpen: true, OpenDay.Count: < 7 } ? KeywordsMgr.T("FREIGHT_OPEN_TODAY") : SeaWorlds.OpenOn(one.OpenDay));
            Looks.Put(tab.Find<Picture>("Background"), "res/atlas_newcommon", one.IsOpen ? "Activity_btn_off" : "Activity_btn_hui", null);
            tab.Find<Picture>("Image")?.Grey = !one.IsOpen;
        }
    }

    /// <summary>A port that is closed says when it opens, and the one before stays.</summary>
    void Choose(ResourcePortItem? wanted)
    {
        if (wanted is { IsOpen: false }) Pages.MessagePopUp(SeaWorlds.OpenOn(wanted.OpenDay) + KeywordsMgr.T("MSG_RESOURCE_OPEN"));
        else port = wanted;
        setting = true;
        foreach (var (place, one) in Freight.Ports.Index()) Template.Find<Toggle>($"{tabs}tab{place}")?.IsOn = one == port;
        setting = false;
        FillPortTasks();
    }

    void FillPortTasks()
    {
        var there = Freight.ArePortsKnown ? port : null;
        FillText(Template, "Bottom/LblSailingTime",
            there is null ? "" : KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PORT_SAILING_TIMES").Fill(there.PortName, there.SailingNum));
        FillText(Template, "Bottom/LblNextSailingTime", there is { HasNext: true }
            ? KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PORT_NEXT_SAILING_TIMES").Fill(there.NextSailingNum) : "");
        crates.Show(port?.DifficultList ?? []);
    }

    void Fill(Cell cell, ResourceDifficultyItem crate)
    {
        cell.Text("LblName", crate.Name);
        Looks.Put(cell.Node.Find<Picture>("ImgQuality"), "res/atlas_shipments", crate.QualityName);
        var pay = cell["GrpDaily/GridContent"]!;
        for (var place = 0; place < Math.Max(crate.BaseReward.Length, pay.Children.Count); place++)
            Pay(pay, place, crate.BaseReward.ElementAtOrDefault(place));
        var open = port!.SailingNum >= crate.OpenNeedSailingNum;
        cell.Text("LblUnlockCondition", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_OPEN_CONDITION").Fill(crate.OpenNeedSailingNum));
        cell.Show("LblUnlockCondition", Freight.ArePortsKnown && !open);
        cell.Show("BtnGo", open);
        cell.Tap("BtnGo", () => OnGoToSailing(crate));
    }

    void Pay(Node list, int place, ItemData? item)
    {
        var thing = list.Find($"item{place}") ?? list.Find("item0")!.Copy(list);
        (thing.Name, thing.Active) = ($"item{place}", item is not null);
        if (item is null) return;
        Looks.Icon(thing.Find<Picture>("ImgReward"), item.ID);
        FillText(thing, "LblReward", $"x{ShortNumber.Thousands(item.Count)}");
        if (thing.Find("ImgReward") is { } icon) ItemCell.Tap(icon, () => UIMessage.Instance.ShowDetailInfoByID(item.ID, icon));
    }

    void OnGoToSailing(ResourceDifficultyItem crate)
    {
        // Another day may have begun meanwhile.
        if (port is { IsOpen: true }) { Freight.CurrentDifficulty = crate; SeaWorlds.Switch("SwitchFreightMap", toSail); return; }
        Pages.MessagePopUp(KeywordsMgr.T("EXPEDITION_BATTLEFIELD_NO_OPEN"));
        FindPort();
    }

    [Click("Mid/BtnRob")] void OnClickGoRob() => SeaWorlds.Switch("SwitchFreightMap", toRob);
    [Click("Bottom/BtnTeam")] void OnClickTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM);
    [Click("Bottom/BtnRank")] void OnClickRank() => Pages.OpenOverlapPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SCORE_RANK);
    [Click("Bottom/BtnReport")] void OnClickReport() => Pages.OpenOverlapPage(PAGE_ID_CROSS_SERVICE_RESOURCE_BATTLEFIELD_REPORT);
}
