namespace Velmora.Game;

/// <summary>The sorting table: twelve papers, three of which belong together, and all harbours look for them at once.</summary>
[Page(Id, "ui/activity:UrsinaCardUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UISortingTablePage : UIBasePage
{
    /// <summary>Beside the numbers of the system, as pages of the scripts have theirs.</summary>
    public const int Id = 5011;
    const int things = 3, picks = 3, rows = 50;
    const float patience = 2;

    [Widget("GrpClerk/GrpResult")] readonly Node grpResult = null!;
    [Widget("GrpClerk/GrpTime/LblPhase")] readonly Label lblPhase = null!;
    [Widget("GrpClerk/GrpTime/LblSeconds")] readonly Label lblSeconds = null!;
    [Widget("GrpClerk/GrpTime/Bar")] readonly Slider bar = null!;

    [Widget("GrpRanks")] readonly Node grpRanks = null!;
    [Widget("GrpCards")] readonly Node grpCards = null!;

    Cells<ProtoUrsinaCardRankItem> ranks = null!;
    readonly List<int> chosen = [];
    int round = int.MinValue;
    bool selecting;
    double asked;

    static UrsinaCard Game => UrsinaCard.Instance;
    Node Card(int place) => Template.Find($"GrpCards/Card{place}")!;

    protected override void InitializePage()
    {
        base.InitializePage();
        for (var place = 0; place < UrsinaCard.card_count; place++)
        {
            var card = place;
            SetButtonEventListener(Card(card).Get<Button>(), () => Pick(card));
        }
        PrepareRanks();
        Refills(Fill, EID_URSINA_CARD_GET_CARDS);
        Listen(this, EID_URSINA_CARD_VALIDATE_RESULT, e =>
        {
            // There may be a new record.
            if (e.Code == 0) Game.RequestGetCards();
            Refill(this, Fill);
        });
    }

    void PrepareRanks()
    {
        ranks = Cells<ProtoUrsinaCardRankItem>("GrpRanks/Mask", row => row.cid, (cell, row) =>
        {
            Places.Ground(cell.Node.Get<Picture>(), cell.Index + 1);
            Places.Fill(cell.Node, cell.Index + 1, last: Places.Medals);
            cell.Text("LblName", PlayerText.Defuse(row.nick_name ?? ""));
            cell.Text("LblTime", Seconds(row.cost_time));
            UIUtility.FillPlayerIcon(row.head_icon_id, cell["Head/ImgIcon"]?.Get<Picture>());
            // The last of a page come into sight, and there may be others behind them.
            if (cell.Index == Game.RankItems.Length - 1 && (cell.Index + 1) % rows == 0) Game.RequestGetRankList(cell.Index + 1, rows);
        });
        Listen(this, EID_URSINA_CARD_RANK_LIST, e => { if (e.Code == 0) Refill(this, () => { FillRanks(); Fill(); }); });
    }

    /// <summary>The list lies over the papers.</summary>
    void ShowRanks(bool shown) => (grpRanks.Active, grpCards.Active) = (shown, !shown);
    [Click("GrpRanks/BtnHide")] void OnClickHide() => ShowRanks(false);

    [Click("GrpBest/BtnRank")]
    void OnClickRank()
    {
        if (grpRanks.Active) { ShowRanks(false); return; }
        ShowRanks(true);
        FillRanks();
        Ask(() => Game.RequestRanksNow(rows));
    }

    void FillRanks()
    {
        ranks.Show(Game.RankItems);
        grpRanks.Find("LblNobody")!.Active = Game.AreRanksKnown && Game.RankItems.Length == 0;
    }

    protected override void FillContent()
    {
        base.FillContent();
        ShowRanks(false);
        Fill();
        // The clock is read with the next frame.
        (lblPhase.Text, lblSeconds.Text, bar.Node.Active) = ("", "", false);
        Game.RequestGetRankList(0, rows);
        Show();
    }

    public override int Close(JsonValue? parameter = null)
    {
        Game.TellRewards();
        return base.Close(parameter);
    }

    void Pick(int card)
    {
        if (!Game.IsInSelectingTime || Game.HasAnswered || !Game.IsDealt) return;
        if (!chosen.Remove(card)) chosen.Add(card);
        if (chosen.Count == picks) Ask(() => Game.RequestValidateResult(chosen[0], chosen[1], chosen[2]));
        Fill();
    }

    void Fill()
    {
        // The papers are turned when one may pick, and lie open until the next ones come.
        var open = Game.Round > 0 && Game.IsDealt && (Game.IsInSelectingTime || Game.HasAnswered);
        // Other papers may belong together too: whoever has found three sees those.
        var found = Game.IsLastRequestCheckCorrect && chosen.Count == picks;
        IList<int> marked = !open ? [] : Game.HasAnswered && !found ? Game.SelectValidIndices() ?? [] : chosen;
        for (var place = 0; place < UrsinaCard.card_count; place++) FillCard(place, open, marked);
        var (right, told) = (Game.IsLastRequestCheckCorrect, Game.IsLastRoundCorrect);
        grpResult.Active = Game.Round > 0 && Game.HasAnswered && (!right || told);
        FillText(grpResult, "LblTime", right ? Seconds(Game.MyLatestTimeMs) : $"<color=Shortage>{KeywordsMgr.T("SORT_WRONG")}</color>");
        FillText(grpResult, "LblPlace",
            right ? KeywordsMgr.T("SORT_PLACE").Fill(Game.MyLastRank, Game.MyBeatPercent)
                : KeywordsMgr.T(Game.IsLastRound ? "SORT_LAST" : "SORT_NEXT"));
        Template.Find("GrpBest/LblNoFame")?.Active = Game.AreRanksKnown && Game.FastestTimePlayer is not { Length: > 0 }
            && Game.MaxCorrectRoundPlayer is not { Length: > 0 };
        FillFame("GrpQuickest", Game.FastestTimePlayer, Game.FastestTimePlayerHead,
            Game.FastestTimeMs > 0 ? Seconds(Game.FastestTimeMs) : "");
        FillFame("GrpMost", Game.MaxCorrectRoundPlayer, Game.MaxCorrectRoundPlayerHead,
            KeywordsMgr.T("SORT_ROUNDS").Fill(Game.MaxCorrectRoundNum));
        FillText(Template, "GrpBest/LblRounds", Game.AreRoundsKnown ? KeywordsMgr.T("SORT_MINE").Fill(Game.MyCorrectRound) : "");
        FillText(Template, "GrpBest/LblFastest",
            Game is { AreRanksKnown: true, MyFastestTimeMs: > 0 } ? KeywordsMgr.T("SORT_BEST").Fill(Seconds(Game.MyFastestTimeMs)) : "");
    }

    static string Seconds(int ms) =>
        KeywordsMgr.T("SORT_SECONDS").Fill((ms / 1000f).ToString("0.00", System.Globalization.CultureInfo.InvariantCulture));

    void FillFame(string group, string who, int head, string value)
    {
        var node = Template.Find("GrpBest/" + group)!;
        node.Active = Game.AreRanksKnown && who.Length > 0;
        if (!node.Active) return;
        FillText(node, "LblName", who);
        FillText(node, "LblValue", value);
        UIUtility.FillPlayerIcon(head, node.Find<Picture>("Head/ImgIcon"));
    }

    /// <summary>Thing, colour, number and paper are the four properties of a card.</summary>
    void FillCard(int place, bool open, IList<int> marked)
    {
        var (node, num) = (Card(place), Game.GetNum(place));
        var group = node.Find("GrpThings")!;
        open &= num > 0;
        group.Active = open;
        node.Find("Chosen")!.Active = marked.Contains(place);
        var values = open ? Game.GetNumDimesionValues(num) : [];
        node.Get<Picture>()!.Sprite = Sprites.Find(open ? $"sort_paper_{values[3]}" : "card_back");
        if (!open) return;
        for (var thing = 0; thing < things; thing++)
        {
            var picture = group.Find<Picture>($"Thing{thing}")!;
            picture.Node.Active = thing < values[2];
            Looks.Put(picture, "res/atlas_sorting", $"sort_{values[0]}{values[1]}", null);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsShow) return;
        var (now, picking) = (Game.Round, Game.IsInSelectingTime);
        if (now != round)
        {
            chosen.Clear();
            (round, asked) = (now, float.MinValue);
            if (now <= 0 || !Game.HasAnswered) Game.ShowRewards();
            // Others have found theirs meanwhile. After the last round no papers tell who was the quickest.
            if (grpRanks.Active || now < 0) Game.RequestGetRankList(0, rows);
            Fill();
        }
        // The server's clock may be a moment behind, a reply may be lost, and with a new day others begin to be the best.
        if (Clock.Now - asked > patience)
        {
            asked = Clock.Now;
            if (now > 0 && !Game.IsDealt) Game.RequestGetCards();
            if (!Game.AreRanksKnown) Game.RequestGetRankList(0, rows);
        }
        if (picking != selecting) { selecting = picking; Fill(); }
        var left = picking ? Game.MsToSelectEnd : Game.MsToNextSelect;
        lblPhase.Text = KeywordsMgr.T(now <= 0 ? "SORT_CLOSED" : picking ? Game.HasAnswered ? "SORT_THOSE" : "SORT_WHICH" : "SORT_SOON");
        lblSeconds.Text = now <= 0 ? $"{Game.DailyStartTime / 3600:00}:{Game.DailyStartTime / 60 % 60:00}" : $"{(left + 999) / 1000}";
        bar.Node.Active = now > 0;
        bar.Value = left / 1000f / Math.Max(picking ? Game.SelectSeconds : Game.PrepareSeconds, 1);
    }
}
