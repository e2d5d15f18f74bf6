namespace Velmora.Game;

/// <summary>
/// The ladder of a loft: a thousand places, the first three on a landing of their own, and the player's own at the foot.
/// </summary>
[Page(PAGE_ID_ARENA_LADDER, "ui/arena:ArenaRankUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UILoftLadderPage : UIBasePage
{
    const string own = "ImgFrame/GrpOwn/";
    const int apart = 3, most = 1000;

    Cells<LoftRung> rungs = null!;
    static LoftData Loft => Player.LoftMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        rungs = Cells<LoftRung>("ImgFrame/Mask", rung => rung.Place, Fill);
        Template.Find<CellList>("ImgFrame/Mask")?.Changed.Add(at =>
        {
            if (at.Y >= 1 && Loft.Ladder.Count is > 0 and < most) Loft.RequestLadder(Loft.Ladder[^1].Place + 1);
        });
        Refills(FillAll, EID_LOFT_CHANGED);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Template.Find("AllHarbours")?.Active = Loft.IsGreat;
        UILoftPage.ShowMoney(this);
        Ask(() => Loft.RequestLadder(1));
        FillAll();
        Show();
    }

    void FillAll()
    {
        Template.Find("GrpTop")?.Active = Loft.Ladder.Count > 0;
        foreach (var rung in Loft.Ladder.Where(rung => rung.Place <= apart))
        {
            if (Template.Find($"GrpTop/Top{rung.Place - 1}") is not { } step) continue;
            UIUtility.FillPlayerIcon(rung.Portrait, step.Find<Picture>("ImgHead"));
            FillText(step, "LblName", PlayerText.Defuse(rung.Name));
            FillText(step, "LblFight", rung.Power);
            ItemCell.Tap(step, () => UIViewPlayerPage.Visit(rung.Player));
        }
        rungs.Show(Loft.Ladder.Where(rung => rung.Place > apart), Loft.Place);
        FillText(Template, own + "LblPlace", Loft.Place);
    }

    void Fill(Cell cell, LoftRung rung)
    {
        cell.Show("Select", cell.Chosen);
        UILoftPage.Fill(cell, rung, "ImgHead");
        cell.Tap(() => UIViewPlayerPage.Visit(rung.Player));
    }

    /// <summary>From a little above the player's place on.</summary>
    [Click(own + "BtnFind")]
    void OnClickFind()
    {
        const int above = 4;
        Loft.Ladder.RemoveAll(rung => rung.Place > apart);
        Ask(() => Loft.RequestLadder(Math.Max(Loft.Place - above, apart + 1)));
    }
}

/// <summary>What a place earns: something every evening, and something once for whoever gets so high.</summary>
[Page(PAGE_ID_ARENA_PRIZES, "ui/arena:ArenaRewardUIPage", Enter.Grow)]
public sealed class UILoftPrizesPage : UIBasePage
{
    Cells<int> bands = null!;
    static LoftData Loft => Player.LoftMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        bands = Cells<int>("ImgFrame/Mask", band => band, Fill);
        Refills(bands.Refresh, EID_LOFT_CHANGED);
    }

    protected override void FillContent()
    {
        base.FillContent();
        bands.Show(Enumerable.Range(0, LoftRules.Bands.Count));
        bands.ScrollTo(Enumerable.Range(0, LoftRules.Bands.Count).FirstOrDefault(IsReady, LoftRules.Band(Loft.Place)));
        Show();
    }

    static bool IsReached(int band) => Loft.Best <= LoftRules.Bands[band];
    static bool IsReady(int band) => IsReached(band) && !Loft.Claimed.Contains(band);

    void Fill(Cell cell, int band)
    {
        cell.Text("LblText", UILoftPage.Told(band));
        cell.Text("LblGlints", LoftRules.Glints(band, Player.LoftMgr.IsGreat));
        Looks.Icon(cell.Node.Find<Picture>("ImgRibbons"), Loft.Money);
        cell.Text("LblRibbons", LoftRules.Coins(band));
        cell.Text("LblOnce", LoftRules.Once(band));
        cell.Show("ImgOwn", LoftRules.Band(Loft.Place) == band);
        cell.Show("BtnGet", IsReady(band));
        cell.Show("ImgDone", Loft.Claimed.Contains(band));
        cell.Show("LblNotYet", !IsReached(band));
        cell.Tap("BtnGet", () => Ask(() => Loft.RequestBand(band)));
    }
}

/// <summary>Who came while the player was away, and how his own climbs went.</summary>
[Page(PAGE_ID_ARENA_LOG, "ui/arena:ArenaRecordUIPage", Enter.Grow)]
public sealed class UILoftLogPage : UIBasePage
{
    Cells<LoftNews> log = null!;
    static LoftData Loft => Player.LoftMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        log = Cells<LoftNews>("ImgFrame/Mask", news => news, Fill);
        Refills(FillAll);
        // Somebody may come while he reads.
        Listen(this, EID_LOFT_CHANGED, e =>
        {
            if (e.Code == LoftRules.Moved || e.Code == 0 && Loft.Visits > 0) Loft.RequestLog(); else Refill(this, FillAll);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Loft.RequestLog);
        Show();
    }

    void FillAll()
    {
        log.Show(Loft.Log);
        Template.Find("ImgFrame/GrpNothing")?.Active = Loft.Log.Length == 0;
    }

    void Fill(Cell cell, LoftNews news)
    {
        cell.Text("LblResult", KeywordsMgr.T(news.Won ? news.Visit ? "LOFT_HELD" : "LOFT_WON" : "LOFT_LOST"));
        cell.Node.Find<Label>("LblResult")?.Colour = news.Won ? new(0.2f, 0.35f, 0.3f) : new(0.66f, 0.2f, 0.16f);
        cell.Text("LblMove",
            news.From == news.To ? KeywordsMgr.T("LOFT_STAYED").Fill(news.To) : KeywordsMgr.T("LOFT_FROM_TO").Fill(news.From, news.To));
        cell.Text("Head/LblName", PlayerText.Defuse(news.Name));
        cell.Text("Head/LblTime",
            TimeSync.ToLocalDateTime(news.When).ToString("d MMM HH:mm", System.Globalization.CultureInfo.InvariantCulture));
        cell.Text("LblText",
            KeywordsMgr.T(news.Visit ? news.Won ? "LOFT_SAID_HELD" : "LOFT_SAID_TAKEN" : news.Won ? "LOFT_SAID_WON" : "LOFT_SAID_LOST"));
        UIUtility.FillPlayerIcon(news.Portrait, cell.Node.Find<Picture>("ImgHead"));
        cell.Show("BtnReplay", news.Fight > 0);
        cell.Show("BtnFight", news.Rival != 0);
        cell.Tap("BtnReplay", () => Ask(() => Loft.RequestReplay(news)));
        cell.Tap("BtnFight", () => GetEven(news.Rival));
    }

    void GetEven(long rival)
    {
        if (Loft.Tries < 1) UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.ENTER_COUNT_NOT_ENOUGH);
        else Loft.RequestEven(rival);
    }
}
