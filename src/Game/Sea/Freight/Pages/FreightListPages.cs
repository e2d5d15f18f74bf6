namespace Velmora.Game;

/// <summary>Who has earned most with the Great Freight this week. Places come a hundred at a time, while one scrolls.</summary>
[Page(PAGE_ID_CROSS_SERVICE_RESOURCE_SCORE_RANK, "ui/resource:CrossServiceResourceScoreRankUIPage", Enter.Fade, IsTop = true)]
public sealed class UICrossServiceResourceScoreRankPage : ScoreListPage
{
    const int mGetCount = 100, most = 1000;
    int mStartIndex;
    bool mIsAdd;

    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;
    protected override (string, string) Crown => ("res/atlas_shipments", "shipments_icon_sydk");
    protected override string BestKey => "MSG_CROSS_SERVICE_RESOURCE_HIGHEST_SCORE";
    protected override string ScoreKey => "MSG_CROSS_SERVICE_RESOURCE_CURRENT_SCORE";

    internal static PrizeBand[] Bands => [.. (DataTableMgr.Instance.GetFreightRankInfoTable(1)?.data ?? [])
        .Where(band => band.RankRange.Length > 0).Select(band => PrizeBand.Of(band.RankRange, band.RankRewards))];
    /// <summary>As the prizes group it.</summary>
    internal static string Fuzzy(int rank) =>
        rank < 1 ? "" : Bands.FirstOrDefault(band => band.Holds(rank)) is { Prizes: not null } band ? band.Places
        : KeywordsMgr.T("MSG_RANK_AFTER_MAX").Fill(Bands.Select(band => band.Last).DefaultIfEmpty().Max());

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_RANK_LIST, e =>
        {
            mIsAdd = false;
            if (e.Code != 0) return;
            mStartIndex += mGetCount;
            if (mStartIndex == mGetCount) Ask(Freight.RequestGetTopScoreRankInfo); else FillAll();
        });
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_TOP_SCORE_RANK, e => { if (e.Code == 0) FillAll(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        mStartIndex = 0;
        FillOwn("", Freight.CurrentScore, Freight.HighestScore);
        Freight.WhenFree(() => { if (!IsDisposed) Fetch(); });
        Show();
    }

    void Fetch() => mIsAdd = Ask(() => Freight.RequestGetSailingRankList(mStartIndex, mGetCount, isClear: mStartIndex == 0)) == 0;

    protected override void Seen(int place)
    {
        var all = Freight.RankInfoList.Count;
        if (!mIsAdd && place >= mStartIndex - mGetCount / 2 && all >= mStartIndex && all < most) Fetch();
    }

    void FillAll()
    {
        FillOwn(Fuzzy(Freight.CurrentSelfRank), Freight.CurrentScore, Freight.HighestScore);
        static Scored Of(ResourceEnemyItem captain) =>
            new(captain.Cid, captain.Name, captain.HeadID, captain.Level, captain.VipLevel, captain.Score);
        FillList(Freight.SailingTopRankInfo is { } best ? Of(best) : default, Freight.RankInfoList.Select(Of));
    }

    [Click("ImgFrame/Player/BtnInfo")] void OnClickRewardRule() => Pages.OpenOverlapPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SCORE_RANK_REWARD);
}

/// <summary>What places of the week earn on Monday.</summary>
[Page(PAGE_ID_CROSS_SERVICE_RESOURCE_SCORE_RANK_REWARD, "ui/resource:CrossServiceResourceScoreRankRewardUIPage", Enter.Fade, IsTop = true)]
public sealed class UICrossServiceResourceScoreRankRewardPage : PrizeRulesPage
{
    protected override void FillContent()
    {
        base.FillContent();
        var (rank, bands) = (Player.CrossServiceResourceMgr.CurrentSelfRank, UICrossServiceResourceScoreRankPage.Bands);
        var band = bands.FirstOrDefault(band => band.Holds(rank));
        var last = bands.Select(band => band.Last).DefaultIfEmpty().Max();
        foreach (var (label, text) in new[]
        {
            ("ImgFrame/Title", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_REWARD_TITLE")),
            ("ImgFrame/Mask/List/Title/Name", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_REWARD_TITLE2")),
            (Own + "Text", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_REWARD_SEND_TIME")),
            (Own + "Rank", rank > last ? KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_YOUR_RANK_AFTER_MAX").Fill(last)
                : rank < 1 ? KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_NO_RANK")
                : KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_YOUR_RANK").Fill(band.Places)),
            (Own + "Rank/RewardRank", band.Prizes is null ? KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_RANK_NULL")
                : Told("MSG_CROSS_SERVICE_RESOURCE_RANK_REWARD_A", "MSG_CROSS_SERVICE_RESOURCE_RANK_REWARD_B", band)),
        }) FillText(Template, label, text);
        FillPrizes(Template.Find(Own.TrimEnd('/')), band.Prizes ?? []);
        FillBands(bands, one => Told("EXPEDITION_RANK_A", "EXPEDITION_RANK_B", one));
        Show();
    }
}
