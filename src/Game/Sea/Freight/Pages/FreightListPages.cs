namespace Velmora.Game;

/// <summary>Who has earned most with the Great Freight this week.</summary>
[Page(PAGE_ID_CROSS_SERVICE_RESOURCE_SCORE_RANK, "ui/resource:CrossServiceResourceScoreRankUIPage", Enter.Fade, IsTop = true)]
public sealed class UICrossServiceResourceScoreRankPage : ScoreListPage
{
    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;
    protected override string ScoreKey => "MSG_CROSS_SERVICE_RESOURCE_CURRENT_SCORE";
    protected override (string, string, string)? Best =>
        ("MSG_CROSS_SERVICE_RESOURCE_HIGHEST_SCORE", "res/atlas_shipments", "shipments_icon_sydk");
    protected override int Listed => EID_CROSS_SERVICE_RESOURCE_GET_RANK_LIST;
    protected override int Request(int first, int count) => Freight.RequestGetSailingRankList(first, count, isClear: first == 0);

    internal static PrizeBand[] Bands => [.. (DataTableMgr.Instance.GetFreightRankInfoTable(1)?.data ?? [])
        .Where(band => band.RankRange.Length > 0).Select(band => new PrizeBand(band.RankRange, band.RankRewards))];

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_TOP_SCORE_RANK, e => { if (e.Code == 0) FillAll(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillOwn(score: Freight.CurrentScore, best: Freight.HighestScore);
        Freight.WhenFree(() => { if (!IsDisposed) More(); });
        Show();
    }

    protected override void Begin() => Ask(Freight.RequestGetTopScoreRankInfo);

    protected override void FillAll()
    {
        FillOwn(Places.Told(Freight.CurrentSelfRank, Bands), Freight.CurrentScore, Freight.HighestScore);
        static Scored Of(ResourceEnemyItem captain) =>
            new(captain.Cid, captain.Name, captain.HeadID, captain.Level, captain.VipLevel, captain.Score);
        FillList(Freight.RankInfoList.Select(Of), Freight.SailingTopRankInfo is { } best ? Of(best) : default);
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
                : KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_YOUR_RANK").Fill(Places.Told(rank, bands))),
            (Own + "Rank/RewardRank", band.Prizes is null ? KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_RANK_NULL")
                : band.Told("MSG_CROSS_SERVICE_RESOURCE_RANK_REWARD_A", "MSG_CROSS_SERVICE_RESOURCE_RANK_REWARD_B")),
        }) FillText(Template, label, text);
        FillPrizes(Template.Find(Own.TrimEnd('/')), band.Prizes ?? []);
        FillBands(bands, one => one.Told("EXPEDITION_RANK_A", "EXPEDITION_RANK_B"));
        Show();
    }
}
