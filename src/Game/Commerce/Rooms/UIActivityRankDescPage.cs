/*
 * Fills a panel inside a room page with reward bands and the player's own rank and score.
 * Initialize sets up how a band is drawn, and Fill then supplies the bands from the lottery data
 * and may run again when that data changes. The rank button hands the finished rank text and the
 * room's page id to the score list page, which reads them by the same keys.
 */
namespace Velmora.Game;

/// <summary>Stands at the left of a room: what places and points bring, and the player's own.</summary>
[Template("ui/pages:ActivityRankDescUIPage")]
public sealed class UIActivityRankDescPage(UIBasePage page, RoomLotteryData data) : UIBasePanel(page)
{
    const int precious = 5;

    Cells<(string Title, ItemData[] Rewards)> bands = null!;

    protected override void Initialize()
    {
        Page.FillText(Body!, "grpContent/bg/txtDesc", KeywordsMgr.T("MSG_ACTIVITY_PUB_REWARD_TITLE"));
        bands = Cells<(string Title, ItemData[] Rewards)>("grpContent/grpItems", band => band.Title, (cell, band) =>
        {
            cell.Text("bgTitle/Text", band.Title);
            // The template's nodes set the limit: with three rewards, nodes 0 to 2 are filled and
            // the rest hidden, while rewards beyond the last node are not shown.
            foreach (var (place, node) in cell["grpRewards"]!.Children.Index())
            {
                node.Active = place < band.Rewards.Length;
                if (!node.Active) continue;
                var reward = VirtualItem.Creator(band.Rewards[place]);
                ItemCell.Fill(node.Find("Item"), reward);
                node.Find("Effect")?.Active = reward?.Quality == precious;
            }
        });
    }

    protected override void Fill()
    {
        // Rank bands come first, by rising lower bound. Score bands are turned round, so bounds of
        // 100, 500 and 1000 are listed as 1000, 500, 100.
        bands.Show([
            .. Prized.Select(band =>
                (band.Told("MSG_ARENA_RANK_RULE_CA", "MSG_ARENA_RANK_RULE_CB", "MSG_ARENA_RANK_RULE_CC"), band.Prizes)),
            .. Sorted(data.Room?.Ranks?.ScoreItems).Reverse().Select(band =>
                (band.Told("EXPEDITION_SCORE_A", "EXPEDITION_SCORE_B", "EXPEDITION_SCORE_A"), band.Prizes))]);
        Page.FillText(Body!, "grpContent/grpTips/txtRank",
            data.CurrentSelfRank < 0 ? "" : KeywordsMgr.T("MSG_GLOBAL_ARENA_MY_RANK_RICH").Fill(Place));
        Page.FillText(Body!, "grpContent/grpTips/txtScore", KeywordsMgr.T("MSG_GLOBAL_ARENA_MY_SCORE_RICH").Fill(data.TotalScore));
    }

    /// <summary>
    /// Missing data gives no bands, and a band without a range is dropped before its first bound is
    /// read for sorting.
    /// </summary>
    static IEnumerable<PrizeBand> Sorted(ActivityRankItem[]? bands) => (bands ?? []).Where(band => band.RankRange.Length > 0)
        .OrderBy(band => band.RankRange[0]).Select(band => new PrizeBand(band.RankRange, band.RewardList));
    IEnumerable<PrizeBand> Prized => Sorted(data.Room?.Ranks?.RankItems);
    string Place => Places.Told(data.CurrentSelfRank, Prized);

    [Click("grpContent/grpTips/btnRank")]
    void OnClickRank() =>
        UIManager.Instance.OpenOverlapPage(PAGE_ID_ACTIVITY_LOTTERY_SCORE_RANK,
        new() { ["rankStr"] = Place, ["openPageID"] = Page.PageID });
}
