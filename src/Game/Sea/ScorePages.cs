namespace Velmora.Game;

/// <summary>A captain on a list by score.</summary>
public readonly record struct Scored(long Player, string Name, int Portrait, int Level, int Patron, int Score);

/// <summary>A list by score: the player above, then the best ever, then the places.</summary>
public abstract class ScoreListPage : UIBasePage
{
    const string own = "ImgFrame/Player/";

    Cells<(int Place, Scored Captain)> rows = null!;

    /// <summary>Where the sign of the best ever lies, and how a score is told.</summary>
    protected abstract (string Package, string Sprite) Crown { get; }
    protected abstract string BestKey { get; }
    protected abstract string ScoreKey { get; }
    /// <summary>A row comes into sight.</summary>
    protected virtual void Seen(int place) { }

    protected override void InitializePage()
    {
        base.InitializePage();
        rows = Cells<(int Place, Scored Captain)>("ImgFrame/Mask", row => row.Place, Fill);
    }

    protected void FillList(Scored best, IEnumerable<Scored> places) =>
        rows.Show(places.Prepend(best).Select((captain, place) => (place, captain)));

    /// <param name="place">As the prizes count it; nothing for who has none.</param>
    protected void FillOwn(string place, int score, int? best)
    {
        foreach (var (label, text) in new[]
        {
            ("MyRank", KeywordsMgr.T("MSG_GLOBAL_ARENA_MY_RANK")
                + (place.Length > 0 ? place : KeywordsMgr.T("ADVENTURE_SHOW_SELF_NOT_RANK"))), ("Name", Player.NickName),
            ("Level", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PLAYER_LEVEL").Fill(Player.Level)),
            ("Score", KeywordsMgr.T(ScoreKey).Fill(score)), ("HistoryScore", best is null ? "" : KeywordsMgr.T(BestKey).Fill(best)),
        }) FillText(Template, own + label, text);
        Looks.Patron(Template.Find<Picture>(own + "VipIcon"), Player.VIPLv);
    }

    void Fill(Cell cell, (int Place, Scored Captain) row)
    {
        var (place, captain) = row;
        Seen(place);
        // The best of all times stands above the first.
        Places.Ground(cell.Node.Get<Picture>(), Math.Max(place, 1));
        Places.Fill(cell["Image"], place, "Rank", "RankText");
        Looks.Patron(cell.Node.Find<Picture>("Image/VipIcon"), captain.Patron);
        UIUtility.FillPlayerIcon(captain.Portrait, cell.Node.Find<Picture>("Image/Head"));
        cell.Text("Image/Name", captain is { Player: > 0, Name.Length: > 0 }
            ? $"{DataTableMgr.Instance.GetServerAreaIdByCid(captain.Player)}, {PlayerText.Defuse(captain.Name)}"
            : KeywordsMgr.T("ADVENTURE_SHOW_SELF_NOT_RANK"));
        cell.Text("Image/Level", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PLAYER_LEVEL").Fill(captain.Level));
        cell.Text("Image/Score", KeywordsMgr.T(place == 0 ? BestKey : ScoreKey).Fill(captain.Score));
        cell.Show("Image/TopRank", place == 0);
        if (place == 0) Looks.Put(cell.Node.Find<Picture>("Image/TopRank"), Crown.Package, Crown.Sprite);
    }
}

/// <summary>A band of a list, and what it earns: one place or score, or the first and the last.</summary>
public readonly record struct PrizeBand(int First, int Last, ItemData[] Prizes)
{
    internal static PrizeBand Of(int[] range, ItemData[] prizes) => new(range.Min(), range.Max(), prizes);
    public bool Holds(int value) => First <= value && value <= Last;
    /// <summary>"4-10", or "2".</summary>
    public string Places => First == Last ? $"{First}" : $"{First}-{Last}";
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
        for (var slot = 0; row?.Find($"Reward{slot}") is { } place && slot < slots; slot++)
        {
            place.Active = slot < prizes.Length;
            if (!place.Active) continue;
            var prize = prizes[slot];
            Looks.Icon(place.Get<Picture>(), prize.ID);
            place.Find<Label>("Amount")?.Text = $"{prize.Count}";
            ItemCell.Tap(place, () => UIMessage.Instance.ShowDetailInfoByID(prize.ID, place));
        }
    }

    protected static string Told(string one, string several, PrizeBand band) =>
        band.First == band.Last ? KeywordsMgr.T(one).Fill(band.First) : KeywordsMgr.T(several).Fill(band.First, band.Last);
}
