namespace Velmora.Game;

/// <summary>Who drew most while a room was open. More of them come while the player scrolls.</summary>
[Page(PAGE_ID_ACTIVITY_LOTTERY_SCORE_RANK, "ui/pages:MysteryPubScoreRankUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIMysteryPubScoreRankPage : UIBasePage
{
    const int step = 100, most = 1000;

    Cells<LotteryRankItem> cells = null!;
    // How many have been asked for and have come; the next hundred may be on its way.
    int asked;
    bool mIsAdd;

    RoomLotteryData Data => OpenPara?.Int("openPageID", 0) == PAGE_ID_EQUIP_LOTTERY_PAGE ? Player.EquipLottery : Player.ActivityLottery;

    protected override void InitializePage()
    {
        base.InitializePage();
        FillText(Template, "ImgFrame/ImgTitle/Title", KeywordsMgr.T("MSG_ACTIVITY_PUB_RANK_TITLE"));
        cells = Cells<LotteryRankItem>("ImgFrame/Mask", entry => entry.Rank, Fill);
        Listen(this, EID_ACTIVITY_LOTTERY_GET_RANK_LIST, e =>
        {
            // The room below may have been asking for the player's own place when this page opened.
            if (!mIsAdd) { if (asked == 0) More(); return; }
            mIsAdd = false;
            if (e.Code != 0) return;
            asked += step;
            Refill(this, FillList);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        More();
        FillList();
        Show();
    }

    void More() => mIsAdd = Ask(() => Data.RequestLotteryRank(asked, step, asked == 0)) == 0;

    void FillList()
    {
        FillText(Template, "ImgFrame/Player/MyRank", KeywordsMgr.T("MSG_GLOBAL_ARENA_MY_RANK") + (OpenPara?.Text("rankStr", "") ?? ""));
        FillText(Template, "ImgFrame/Player/Name", Player.NickName);
        FillText(Template, "ImgFrame/Player/Score", KeywordsMgr.T("MSG_SCORE").Fill(Data.TotalScore));
        Looks.Patron(Template.Find<Picture>("ImgFrame/Player/VipIcon"), Player.VIPLv);
        cells.Show(Data.RankInfoList);
    }

    // They stand beside the list, in the room below.
    [Click("ImgFrame/Player/BtnInfo")] void OnClickRewardRule() => Close();

    void Fill(Cell cell, LotteryRankItem entry)
    {
        // The last ones that are known come into sight, and there may be others behind them.
        if (!mIsAdd && cell.Index >= asked - step / 2 && Data.RankInfoList.Count == asked && asked < most) More();
        Places.Ground(cell.Node.Get<Picture>(), cell.Index + 1);
        Places.Fill(cell["Image"], cell.Index + 1, "Rank", "RankText");
        Looks.Patron(cell["Image/VipIcon"]?.Get<Picture>(), entry.VipLevel);
        UIUtility.FillPlayerIcon(entry.HeadID, cell["Image/Head/ImgIcon"]?.Get<Picture>());
        var harbour = KeywordsMgr.T("MSG_GLOBAL_ARENA_PLAYER_SERVER_AREA").Fill(DataTableMgr.Instance.GetServerAreaIdByCid(entry.Cid));
        cell.Text("Image/Name", $"{harbour}, {PlayerText.Defuse(entry.Name)}");
        cell.Text("Image/Score", KeywordsMgr.T("MSG_SCORE").Fill(entry.Score));
    }
}
