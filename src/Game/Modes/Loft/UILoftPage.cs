namespace Velmora.Game;

/// <summary>
/// The Net Loft: a rope ladder with a thousand places. The player hangs on the lowest rung and picks somebody above him.
/// </summary>
[Page(PAGE_ID_ARENA_MAIN, "ui/arena:ArenaUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UILoftPage : UIBasePage
{
    [Opened("globalArena")] readonly int globalArena;
    [Opened("fromBattle")] readonly bool fromBattle;

    const string mid = "AnimeMidRect/", own = mid + "GrpLadder/GrpOwn/", today = mid + "GrpToday/", best = today + "GrpBest/",
        doors = mid + "GrpDoors/List/";
    const int great = 1, boxes = 1;

    Cells<LoftRung> rungs = null!;
    BuyTries? buying;
    bool hasShownBoxes, hasWatched;

    static LoftData Loft => Player.LoftMgr;
    internal static string Told(int band) => LoftRules.Bands[band] <= 3 ? KeywordsMgr.T("LOFT_PLACE").Fill(LoftRules.Bands[band])
        : KeywordsMgr.T("LOFT_PLACES").Fill(LoftRules.Bands[band - 1] + 1, LoftRules.Bands[band]);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // Whoever comes from a fight, or has watched one, is where he was.
        if (!fromBattle && !Loft.IsWatching) Player.IsInGreatLoft = globalArena == great;
        (hasWatched, Loft.IsWatching) = (Loft.IsWatching, false);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        rungs = Cells<LoftRung>(mid + "GrpLadder/List", rung => rung.Place, Fill);
        for (var chest = 0; chest < LoftRules.Chests.Count; chest++)
        {
            var place = chest;
            if (Template.Find($"{today}GrpChests/Box{chest}") is not { } box) continue;
            ItemCell.Tap(box, () => OpenChest(place));
            FillText(box, "LblNeed", KeywordsMgr.T("LOFT_CHEST_AT").Fill(LoftRules.Chests[chest]));
        }
        FillText(Template, today + "LblMail/Text", KeywordsMgr.T("LOFT_EVENING").Fill(LoftRules.Evening));
        foreach (var (button, act) in new (string, Action)[]
        {
            ("BtnOthers", () => Ask(Loft.RequestOthers)),
            (own + "BtnTeam", () => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM)), (today + "BtnBuyTries", Buy),
            (doors + "BtnLadder", () => Pages.OpenPage(PAGE_ID_ARENA_LADDER)),
            (doors + "BtnPrizes", () => Pages.OpenOverlapPage(PAGE_ID_ARENA_PRIZES)),
            (doors + "BtnRecord", () => Pages.OpenOverlapPage(PAGE_ID_ARENA_LOG)),
            (doors + "BtnShop", () => Pages.OpenPage(PAGE_ID_SHOP,
                new() { ["shopType"] = Loft.IsGreat ? ShopData.TypeCrossServiceArena : ShopData.TypeArena })),
        }) if (Template.Find<Button>(button) is { } found) SetButtonEventListener(found, act);
        Refills(FillAll);
        Listen(this, EID_LOFT_CHANGED, e => { if (e.Code == 0) Refill(this, FillAll); else if (e.IsRefused) Ask(Loft.RequestInfo); });
    }

    /// <summary>Each loft pays in its own.</summary>
    internal static void ShowMoney(UIBasePage page)
    {
        page.ChangeTopBtnState(EItemID.MEDAL_OF_HONOUR, !Loft.IsGreat, false);
        page.ChangeTopBtnState(EItemID.CrossServiceArenaLowCoin, Loft.IsGreat, true);
    }

    protected override void FillContent()
    {
        base.FillContent();
        foreach (var part in new[] { "AllHarbours", "GreatHost" }) Template.Find(part)?.Active = Loft.IsGreat;
        Template.Find("OwnHost")?.Active = !Loft.IsGreat;
        ShowMoney(this);
        Looks.Icon(Template.Find<Picture>(today + "GrpMail/Item1/ImgIcon"), Loft.Money);
        FillText(Template, "TopMenu/ImgFlag/Title", KeywordsMgr.T(Loft.IsGreat ? "LOFT_GREAT" : "LOFT_OWN"));
        Player.RequestUpdateFightPower();
        // Nobody shall see numbers that aren't his.
        Template.Find("AnimeMidRect")?.Active = Loft.Place > 0;
        FillAll();
        Ask(Loft.RequestInfo);
        Show();
        // There may be more visits to be watched.
        if (hasWatched && Loft.Log.Length > 0) Pages.OpenWhenIdle(PAGE_ID_ARENA_LOG, new() { ["overlap"] = true });
    }

    void OpenChest(int chest)
    {
        if (Loft.Chests.Contains(chest)) Pages.MessagePopUp(KeywordsMgr.T("LOFT_CHEST_HAD"));
        else if (Loft.Fights < LoftRules.Chests[chest])
            Pages.MessagePopUp(KeywordsMgr.T("LOFT_CHEST_LATER").Fill(LoftRules.Chests[chest] - Loft.Fights));
        else Ask(() => Loft.RequestChest(chest));
    }

    void ShowBoxes()
    {
        if (!Loft.HasBoxes) return;
        Loft.HasBoxes = false;
        // The server tells of them again until the first is open.
        if (hasShownBoxes) return;
        hasShownBoxes = true;
        Pages.OpenWhenIdle(PAGE_ID_RANDOM_BOX, new() { ["boxGroupID"] = boxes, ["overlap"] = true });
    }

    static int Host => Loft.IsGreat ? 1 : 0;

    void FillAll()
    {
        if (Loft.Place == 0) return;
        Template.Find("AnimeMidRect")?.Active = true;
        RedPointMgr.Put(Template.Find(doors + "BtnPrizes/ImgIcon"), ERD_ARENA_HOUNOUR, Host);
        rungs.Show(Loft.Shown);
        UIUtility.FillPlayerIcon(Player.PortraitIconID, Template.Find<Picture>(own + "ImgHead"));
        foreach (var (label, text) in new (string, object)[]
        {
            (own + "LblPlace", Loft.Place), (own + "LblName", Player.NickName), (own + "LblFight", Player.FightPower),
            (today + "LblTries", $"{Loft.Tries}/{LoftRules.Free + Loft.Bought}"),
            (today + "LblBand", KeywordsMgr.T("LOFT_FOR").Fill(Told(LoftRules.Band(Loft.Place)))),
            (today + "GrpMail/Item0/LblNumber", LoftRules.Glints(LoftRules.Band(Loft.Place), Loft.IsGreat)),
            (today + "GrpMail/Item1/LblNumber", LoftRules.Coins(LoftRules.Band(Loft.Place))),
            (best + "LblBest", Loft.Best),
        }) FillText(Template, label, text);
        var next = LoftRules.Band(Loft.Best) - 1;
        foreach (var part in new[] { "LblNext", "GrpNext" }) Template.Find(best + part)?.Active = next >= 0;
        if (next >= 0)
        {
            FillText(Template, best + "LblNext", KeywordsMgr.T("LOFT_REACH").Fill(LoftRules.Bands[next]));
            FillText(Template, best + "GrpNext/LblNextGift", $"+{LoftRules.Once(next)}");
        }
        for (var chest = 0; chest < LoftRules.Chests.Count; chest++)
        {
            var (box, taken) = (Template.Find($"{today}GrpChests/Box{chest}"), Loft.Chests.Contains(chest));
            var lid = box?.Find("ImgBox");
            var ready = !taken && Loft.Fights >= LoftRules.Chests[chest];
            box?.Find("ImgLight")?.Active = ready;
            RedPointMgr.Instance.AddRedPointByState(lid, lid, ERD_ARENA_BOX, ready);
            box?.Find("ImgDone")?.Active = taken;
        }
        Template.Find(doors + "BtnRecord/Dot")?.Active = RedPointMgr.Lit(ERD_ARENA_RECORD, Host);
        ShowBoxes();
    }

    void Fill(Cell cell, LoftRung rung)
    {
        cell.Show("Painted", Loft.IsGreat);
        Fill(cell, rung, "BtnHead/ImgHead");
        cell.Tap("BtnFight", () => Fight(rung));
        cell.Tap("BtnHead", () => UIViewPlayerPage.Visit(rung.Player));
    }

    /// <summary>Somebody on the ladder, wherever it is shown.</summary>
    internal static void Fill(Cell cell, LoftRung rung, string head)
    {
        cell.Show("LblHarbour", Loft.IsGreat);
        cell.Text("LblPlace", rung.Place);
        cell.Text("LblName", PlayerText.Defuse(rung.Name));
        cell.Text("LblLevel", KeywordsMgr.T("LOFT_LEVEL").Fill(rung.Level));
        cell.Text("LblFight", rung.Power);
        cell.Text("LblHarbour", DataTableMgr.Instance.GetServerNameDesTable(rung.Harbour)?.Name);
        UIUtility.FillPlayerIcon(rung.Portrait, cell.Node.Find<Picture>(head));
    }

    void Fight(LoftRung rung)
    {
        if (Loft.Tries > 0) Loft.RequestFight(rung); else Buy();
    }

    void Buy() => (buying ??= new(this, () => Player.VIP.CurVipItem is null ? 0
        : DataTableMgr.Instance.GetRoleVipLevelTable(Player.VIPLv)?.GlobalRankBuyTicketsTimes ?? 0, () => Loft.Bought,
        bought => DataTableMgr.Instance.Rows<ConsumeVipTable>().Select(row => row.GlobalRankBuyTickets).ToArray() is { Length: > 0 } steps
            ? steps[Math.Min(bought, steps.Length - 1)] : 0, Loft.RequestBuy)).Show(Template);
}

/// <summary>Two captains face each other while their fight is made ready.</summary>
[Page(PAGE_ID_ARENA_START, "ui/arena:ArenaStartUIPage", Enter.Fade, IsTop = true)]
public sealed class UILoftStartPage : UIBasePage
{
    const float seconds = 2.4f;

    protected override void FillContent()
    {
        base.FillContent();
        var (loft, team) = (Player.LoftMgr, Player.FightTeamData.CurrentActiveTeamPrefab?.Actors ?? []);
        if (loft.Rival is not { } rival) { Close(); return; }
        Fill("Left/GrpOwn/", loft.Place, Player.NickName, Player.FightPower, Player.PortraitIconID, team);
        Fill("Right/GrpRival/", rival.Place, rival.Name, rival.Power, rival.Portrait, loft.RivalTeam);
        FillText(Template, "Title/Text", KeywordsMgr.T(loft.IsGreat ? "LOFT_GREAT" : "LOFT_OWN"));
        Show();
        Later(seconds, Begin);
    }

    /// <summary>A touch leads on: whoever climbs every day has seen it.</summary>
    [Click("")]
    void Begin()
    {
        if (!IsOpened) return;
        Close();
        Player.LoftMgr.Enter();
    }

    void Fill(string side, int place, string name, int power, int face, PlayerActor[] team)
    {
        FillText(Template, side + "LblPlace", KeywordsMgr.T("LOFT_PLACE").Fill(place));
        FillText(Template, side + "LblName", PlayerText.Defuse(name));
        FillText(Template, side + "GrpFight/LblFight", power);
        Looks.Put(Template.Find<Picture>(side + "Frame/Host"), "res/heropaint", $"role-{face}", $"role-{team.FirstOrDefault()?.ID}");
        for (var at = 0; at < 5; at++)
        {
            if (Template.Find($"{side}GrpTeam/Item{at}") is not { } cell) continue;
            cell.Active = at < team.Length;
            if (at >= team.Length) continue;
            Looks.Frame(cell.Get<Picture>(), team[at]);
            Looks.Icon(cell.Find<Picture>("ImgIcon"), team[at]);
        }
    }
}
