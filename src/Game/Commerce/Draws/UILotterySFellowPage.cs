namespace Velmora.Game;

/// <summary>For enough favour the player chooses who joins.</summary>
[Page(PAGE_ID_LOTTERY_S_FELLOW_REWARD, "ui/pages:SFellowUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UILotterySFellowPage : UIBasePage
{
    [Widget("ImgFrame/Choose/Available")] readonly Node mAvailableImg = null!;
    [Widget("ImgFrame/Choose/NotAvailable")] readonly Label mUnAvailableImg = null!;
    [Widget("ImgFrame/GrpButton/BtnGet")] readonly Picture mBtnGet = null!;

    static LotteryData Tavern => Player.Lottery;
    Cells<PlayerActor> cells = null!;
    List<PlayerActor> mFellows = [];
    int mNeedFavourable;

    bool Enough => mNeedFavourable > 0 && Tavern.TotalFavourableExp >= mNeedFavourable;

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<PlayerActor>("ImgFrame/Global/GrpSFellow", hero => hero.ID, Fill);
        Listen(this, EID_LOTTERY_FAVOURABLE_REWARD, OnLotteryFavourableReward);
    }

    protected override void FillContent()
    {
        base.FillContent();
        mNeedFavourable = Tavern.GetCurrentFavourableMaxValue(Tavern.TotalFavourableExp);
        mFellows = Tavern.GetPlayerActorListByFavourable(Tavern.TotalFavourableExp);
        mAvailableImg.Active = Enough;
        mUnAvailableImg.Node.Active = !Enough;
        mUnAvailableImg.Text = Needed;
        mBtnGet.Grey = !Enough;
        cells.Show(mFellows, selected: mFellows.FirstOrDefault()?.ID);
        Show();
    }

    string Needed => KeywordsMgr.T("LOTTERY_FAVOURABLE_COUNT_GET_FELLOW").Fill(mNeedFavourable);

    void Fill(Cell cell, PlayerActor hero)
    {
        cell.Text("GrpFellow/Name", hero.Name);
        Looks.Put(cell["GrpFellow/HeroPaint"]?.Get<Picture>(), "res/heropaint", $"role-{hero.ID}");
        UIUtility.FillFellowMainType(hero, cell["GrpFellow/Kind"]?.Get<Picture>());
        Looks.Stars(cell["GrpFellow/GrpStar"], hero.Star);
        cell.Show("Select", cell.Chosen);
        cell.Tap(() => cells.Select(hero.ID));
    }

    [Click("ImgFrame/GrpButton/BtnView")] void OnBtnViewClick() { if (cells.Selected is int hero) UIMessage.Instance.ShowDetailInfoByID(hero, null); }

    [Click("ImgFrame/GrpButton/BtnGet")]
    void OnBtnGetClick()
    {
        if (cells.Selected is not int hero) return;
        if (!Enough) { Pages.MessagePopUp(Needed); return; }
        var souls = DataTableMgr.Instance.GetLotteryFavourableTable(mNeedFavourable)?.AddItemList is [{ Type: (int)EItemType.SOUL }, ..];
        Ask(() => Tavern.RequestLotteryFavourableReward(souls ? hero + PlayerActorUtil.SoulOffset : hero, mNeedFavourable));
    }

    void OnLotteryFavourableReward(CoreEvent e)
    {
        if (e.Code != 0) return;
        var reward = Tavern.FavourableReward;
        Close();
        RewardProcess.ShowReward(RewardFrom.Lottery, reward);
    }
}
