namespace Velmora.Game;

/// <summary>A captain on a list by score.</summary>
public readonly record struct Scored(long Player, string Name, int Portrait, int Level, int Patron, int Score);

/// <summary>
/// A list by score: the player above, the best ever where he is known, then the places. They come a hundred at a time, while one scrolls.
/// </summary>
public abstract class ScoreListPage : UIBasePage
{
    const string own = "ImgFrame/Player/";
    const int step = 100;

    Cells<(int Place, Scored Captain)> rows = null!;
    // How many places have been asked for and have come, and how many there were; the next hundred may be on its way.
    int asked, known;
    bool coming;

    /// <summary>How a score is told.</summary>
    protected abstract string ScoreKey { get; }
    /// <summary>How the best score ever is told, and its sign, where such a one stands above the others.</summary>
    protected virtual (string Key, string Package, string Sprite)? Best => null;
    protected virtual int Longest => 1000;
    /// <summary>The event that tells that places have come.</summary>
    protected abstract int Listed { get; }
    /// <summary>Asks for so many places after the first ones; 0 when it was sent.</summary>
    protected abstract int Request(int first, int count);
    protected abstract void FillAll();
    /// <summary>The first places are there; something may have to come with them.</summary>
    protected virtual void Begin() => FillAll();

    protected override void InitializePage()
    {
        base.InitializePage();
        rows = Cells<(int Place, Scored Captain)>("ImgFrame/Mask", row => row.Place, Fill);
        Refills(FillAll);
        Listen(this, Listed, e =>
        {
            // Somebody else may have been asking for the player's own place when this page opened.
            if (!coming) { if (asked == 0) More(); return; }
            coming = false;
            if (e.Code != 0) return;
            asked += step;
            if (asked == step) Begin(); else FillAll();
        });
        // At five another day or week begins, and with it another list.
        Listen(this, EID_SERVER_TIME_NOTIFY, _ =>
        {
            (asked, coming) = (0, false);
            FillContent();
        });
    }

    protected void More() => coming = Ask(() => Request(asked, step)) == 0;

    protected void FillList(IEnumerable<Scored> places, Scored best = default)
    {
        var all = places.Select((captain, place) => (place + 1, captain)).ToList();
        known = all.Count;
        rows.Show(Best is null ? all : all.Prepend((0, best)));
    }

    /// <param name="place">As the prizes count it; none before it is known, nor a score.</param>
    protected void FillOwn(string? place = null, int? score = null, int? best = null)
    {
        foreach (var (label, text) in new[]
        {
            ("MyRank", place is null ? "" : KeywordsMgr.T("MSG_GLOBAL_ARENA_MY_RANK") + place), ("Name", Player.NickName),
            ("Level", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PLAYER_LEVEL").Fill(Player.Level)),
            ("Score", score is null ? "" : KeywordsMgr.T(ScoreKey).Fill(score)),
            ("HistoryScore", best is null ? "" : KeywordsMgr.T(Best!.Value.Key).Fill(best)),
        }) FillText(Template, own + label, text);
        Looks.Patron(Template.Find<Picture>(own + "VipIcon"), Player.VIPLv);
    }

    void Fill(Cell cell, (int Place, Scored Captain) row)
    {
        var (place, captain) = row;
        // The last ones that are known come into sight, and there may be others behind them.
        if (!coming && place >= asked - step / 2 && known == asked && asked < Longest) More();
        // The best of all times stands above the first.
        Places.Ground(cell.Node.Get<Picture>(), Math.Max(place, 1));
        Places.Fill(cell["Image"], place, "Rank", "RankText");
        Looks.Patron(cell.Node.Find<Picture>("Image/VipIcon"), captain.Patron);
        UIUtility.FillPlayerIcon(captain.Portrait, cell.Node.Find<Picture>("Image/Head"));
        var harbour = KeywordsMgr.T("MSG_GLOBAL_ARENA_PLAYER_SERVER_AREA")
            .Fill(DataTableMgr.Instance.GetServerAreaIdByCid(captain.Player));
        cell.Text("Image/Name", captain is { Player: > 0, Name.Length: > 0 }
            ? $"{harbour}, {PlayerText.Defuse(captain.Name)}"
            : KeywordsMgr.T("ADVENTURE_SHOW_SELF_NOT_RANK"));
        cell.Text("Image/Level", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PLAYER_LEVEL").Fill(captain.Level));
        cell.Text("Image/Score", KeywordsMgr.T(place == 0 ? Best!.Value.Key : ScoreKey).Fill(captain.Score));
        cell.Show("Image/TopRank", place == 0);
        if (place == 0 && Best is var (_, package, sprite)) Looks.Put(cell.Node.Find<Picture>("Image/TopRank"), package, sprite);
    }
}

/// <summary>What a range of places or scores earns.</summary>
public readonly record struct PrizeBand(int[] Range, ItemData[] Prizes)
{
    public int First => Range.Min();
    public int Last => Range.Max();
    public bool Holds(int value) => Range.Holds(value);

    /// <param name="beyond">Where a second bound that is lower than the first stands for no end.</param>
    public string Told(string one, string several, string? beyond = null) =>
        beyond is not null && Range[0] > Range[^1] ? KeywordsMgr.T(beyond).Fill(Range[0])
        : First == Last ? KeywordsMgr.T(one).Fill(First) : KeywordsMgr.T(several).Fill(First, Last);
}

/// <summary>What each place earns, and what the player would get now.</summary>
public abstract class PrizeRulesPage : UIBasePage
{
    protected const string Own = "ImgFrame/Mask/List/YourRank/";
    const int slots = 4;

    protected void FillBands(IEnumerable<PrizeBand> bands, Func<PrizeBand, string> told)
    {
        var list = Cells<PrizeBand>("ImgFrame/Mask/List/GrpReward", band => band.First, (cell, band) =>
        {
            cell.Show("bg", cell.Index % 2 == 0);
            cell.Text("Rank", told(band));
            FillPrizes(cell.Node, band.Prizes);
        }, "Band");
        list.Show(bands);
    }

    protected static void FillPrizes(Node? row, ItemData[] prizes)
    {
        for (var slot = 0; row?.Find($"Prizes/Reward{slot}") is { } place && slot < slots; slot++)
        {
            place.Active = slot < prizes.Length;
            if (!place.Active) continue;
            var prize = prizes[slot];
            Looks.Icon(place.Get<Picture>(), prize.ID);
            place.Find<Label>("Amount")?.Text = $"{prize.Count}";
            ItemCell.Tap(place, () => UIMessage.Instance.ShowDetailInfoByID(prize.ID, place));
        }
    }
}
