/*
 * Lists players by lottery score for whichever room opened it, with the player's own row from the
 * rank text handed over at opening. ScoreListPage asks for rows through Request, and FillAll turns
 * those known into list entries.
 */
namespace Velmora.Game;

/// <summary>Who drew most while a room was open.</summary>
[Page(PAGE_ID_ACTIVITY_LOTTERY_SCORE_RANK, "ui/pages:MysteryPubScoreRankUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIMysteryPubScoreRankPage : ScoreListPage
{
    [Opened("openPageID")] readonly int openPageId;
    [Opened("rankStr")] readonly string rankStr = "";

    /// <summary>
    /// Any id other than the equipment room's, including an unset 0, selects the fellow lottery.
    /// </summary>
    RoomLotteryData Data => openPageId == PAGE_ID_EQUIP_LOTTERY_PAGE ? Player.EquipLottery : Player.ActivityLottery;
    protected override string ScoreKey => "MSG_SCORE";
    protected override int Listed => EID_ACTIVITY_LOTTERY_GET_RANK_LIST;
    /// <summary>
    /// A request from row 0 starts the list afresh; one from a later row asks for no clearing.
    /// </summary>
    protected override int Request(int first, int count) => Data.RequestLotteryRank(first, count, isClear: first == 0);

    protected override void FillContent()
    {
        base.FillContent();
        More();
        FillAll();
        Show();
    }

    protected override void FillAll()
    {
        FillOwn(rankStr, Data.TotalScore);
        FillList(Data.RankInfoList.Select(captain =>
            new Scored(captain.Cid, captain.Name, captain.HeadID, captain.Level, captain.VipLevel, captain.Score)));
    }

    // They stand beside the list, in the room below.
    [Click("ImgFrame/Player/BtnInfo")] void OnClickRewardRule() => Close();
}
