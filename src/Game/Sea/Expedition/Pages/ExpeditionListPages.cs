namespace Velmora.Game;

/// <summary>Whose expeditions have come farthest today. The hundred best are all there are.</summary>
[Page(PAGE_ID_SAILING_RANK, "ui/expedition:SailingRankUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISailingRankPage : ScoreListPage
{
    internal const int Last = 100;

    static TheWorldOfAdventureData Lists => Player.TheWorldOfAdventureData;
    protected override string ScoreKey => "EXPEDITION_DAILY_SCORE";
    protected override (string, string, string)? Best => ("EXPEDITION_HIGHEST_SCORE", "res/atlas_common", "voyage_icon_jfw");
    protected override int Longest => Last;
    protected override int Listed => EID_EXPEDITION_RANK_LIST;
    protected override int Request(int first, int count) => Lists.RequestGetSailingRankList(first, count);

    /// <summary>Prizes for places, then those for points.</summary>
    internal static IEnumerable<PrizeBand> Bands(bool places) =>
        DataTableMgr.Instance.GetAllYuanzhengRankRewardList()
            .Where(band => band.RankRange is [var first, ..] && first is > 0 and < Last == places)
            .Select(band => new PrizeBand(band.RankRange, band.RankRewards));

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_EXPEDITION_TOP_SCORE_RANK, e => { if (e.Code == 0) FillAll(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillOwn();
        Lists.WhenFree(() => { if (!IsDisposed) More(); });
        Show();
    }

    protected override void Begin() => Lists.WhenFree(() => Ask(Lists.RequestGetTopScoreRankInfo));

    protected override void FillAll()
    {
        FillOwn(Places.Told(Lists.CurrentSelfRank, Bands(places: true)), Lists.CurrentScore);
        static Scored Of(AdventurePlayerRankInfo captain) =>
            new(captain.UserId, captain.NickName, captain.HeadIcon, captain.Level, captain.VipLevel, captain.Score);
        FillList(Lists.AdventureRankInfoList.Select(Of), Lists.SailingTopRankInfo is { } best ? Of(best) : default);
    }

    [Click("ImgFrame/Player/BtnInfo")]
    void OnClickRewardRule() => Pages.OpenPage(PAGE_ID_SAILING_RANK_REWARD_RULE,
        new() { ["overlap"] = true, ["myrank"] = Lists.CurrentSelfRank, ["myscore"] = Lists.CurrentScore });
}

/// <summary>What the day's places earn, and what points earn for all others.</summary>
[Page(PAGE_ID_SAILING_RANK_REWARD_RULE, "ui/expedition:SailingRankRewardRulePage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISailingRankRewardRulePage : PrizeRulesPage
{
    [Opened("myrank")] readonly int myrank;
    [Opened("myscore")] readonly int myscore;

    protected override void FillContent()
    {
        base.FillContent();
        var (rank, score) = (myrank, Math.Max(myscore, 0));
        var placed = rank is >= 1 and <= UISailingRankPage.Last;
        PrizeBand[] places = [.. UISailingRankPage.Bands(places: true)], points = [.. UISailingRankPage.Bands(places: false)];
        var highest = points.Select(band => band.First).DefaultIfEmpty().Max();
        var band = (placed ? places : points).FirstOrDefault(band => band.Holds(placed ? rank : score));

        string Points(string from, string between, PrizeBand band) =>
            band.First == highest ? KeywordsMgr.T(from).Fill(GetNumberText(band.First))
                : KeywordsMgr.T(between).Fill(GetNumberText(band.First), GetNumberText(band.Last));
        FillText(Template, Own + "Text", KeywordsMgr.T("EXPEDITION_REWARD_SEND_TIME").Fill(DayRules.Begins));
        Template.Find(Own + "Rank")?.Active = placed;
        Template.Find(Own + "RankScore")?.Active = !placed;
        var none = KeywordsMgr.T("EXPEDITION_NO_REWARD_SCORE");
        FillText(Template, Own + "Rank", KeywordsMgr.T("EXPEDITION_YOUR_RANK").Fill(Places.Told(rank, places)));
        FillText(Template, Own + "Rank/RewardRank",
            band.Prizes is null ? none : band.Told("EXPEDITION_REWARD_RANK_A", "EXPEDITION_REWARD_RANK_B"));
        FillText(Template, Own + "RankScore", KeywordsMgr.T("EXPEDITION_YOUR_SCORE").Fill(score));
        FillText(Template, Own + "RankScore/RewardScore",
            band.Prizes is null ? none : Points("EXPEDITION_REWARD_SCORE_A", "EXPEDITION_REWARD_SCORE_B", band));
        FillPrizes(Template.Find(Own.TrimEnd('/')), band.Prizes ?? []);
        FillBands([.. places, .. points], one => places.Contains(one) ? one.Told("EXPEDITION_RANK_A", "EXPEDITION_RANK_B")
            : Points("EXPEDITION_SCORE_A", "EXPEDITION_SCORE_B", one));
        Show();
    }
}
