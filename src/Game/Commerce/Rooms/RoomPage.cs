/*
 * Runs the page of a room on top of DrawPage, with the subclass supplying the data, the featured
 * things and the way they are presented. Opening it asks for the room's state and the first rank;
 * the replies arrive as events that refill the page. A draw goes through Order, which checks the
 * time and the means, remembers count and payment, and hands the request to Draw. That memory then
 * serves the repeat button and the least gain. A repeated check refreshes the clock and closes the
 * page once the room is gone.
 */
namespace Velmora.Game;

/// <summary>A room that is open for a few days: what waits there, one draw, ten draws, and at the left who is most generous.</summary>
public abstract class RoomPage : DrawPage
{
    const string one = "GrpMid/GrpOneCost/GrpOneCost", ten = "GrpMid/GrpTenCost";
    /// <summary>
    /// Ways of paying: first is by voucher, second by glints. Free exists only on this page, and
    /// Order translates it before the server is asked.
    /// </summary>
    const int first = 1, second = 2, free = 0;

    [Widget("GrpTime/time")] readonly Label mLblEndTime = null!;
    [Widget("GrpTime/OpenFor")] readonly Node openFor = null!;
    [Widget("GrpTime")] readonly Node mTimeGo = null!;
    [Widget("GrpMid/GrpOneFree")] readonly Node mFreeGo = null!;
    [Widget("GrpMid/GrpOneCost")] readonly Node mNoFreeOneGo = null!;
    [Widget("GrpMid/LblChance")] readonly Label lblChance = null!;

    UIActivityRankDescPage mRankPage = null!;
    int mHotIndex;
    // What was drawn last, and how it was paid.
    int draws = 1, way;

    protected abstract RoomLotteryData Data { get; }
    /// <summary>The page with everything that can be drawn, and the one on which favour is spent.</summary>
    protected abstract (int Pool, int Choice) Beside { get; }
    protected abstract IReadOnlyList<VirtualItem> Featured { get; }
    /// <summary>What is told of the one that is shown now.</summary>
    protected abstract void FillGrpInfo(VirtualItem shown);
    /// <summary>Nobody is on show while the cards lie there.</summary>
    protected abstract void Present(VirtualItem? shown);

    /// <summary>
    /// An index beyond the list, or an empty list, falls through to Otherwise, so callers must
    /// expect null.
    /// </summary>
    protected VirtualItem? Shown => Featured.ElementAtOrDefault(mHotIndex) ?? Otherwise;
    /// <summary>Who or what is shown when nothing is featured.</summary>
    protected virtual VirtualItem? Otherwise => null;

    protected override int Favour => Data.TotalFavourableExp;
    protected override int Needed(int favour) => Data.GetCurrentFavourableMaxValue(favour);
    /// <summary>
    /// A free draw leaves way at 0 and therefore counts with Score2, like one paid with glints.
    /// Without a room it is 0.
    /// </summary>
    protected override int LeastGain => (way == first ? Data.Room?.Round.Score1 : Data.Room?.Round.Score2) ?? 0;
    private protected override bool IsOwn(DrawReply reply) => reply is ProtoActivityGetLotteryInfo;

    protected override void InitializePage()
    {
        base.InitializePage();
        // Made before the listeners below, which use it.
        mRankPage = new(this, Data);
        Listen(this, EID_LOTTERY_INFO, e =>
        {
            Refill(this, FillAll);
            mRankPage.Refresh();
            if (e.Code == 0) EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
        });
        Refills(FillAll, EID_LOTTERY_FAVOURABLE_REWARD, EID_UI_REFRESH);
        Listen(this, EID_ACTIVITY_LOTTERY_GET_RANK_LIST, _ => mRankPage.Refresh());
        foreach (var arrow in (string[])["GrpMid/BtnLeft", "GrpMid/BtnRight"]) Template.Find(arrow)?.Active = Featured.Count > 1;
        Each(1, () =>
        {
            // Closing waits until this page is on top and no draw is running, so the player isn't
            // torn away from his cards. Until then only the time is filled.
            if (Data.CanShow() || !IsTopPage || Drawing) { FillTime(); return; }
            // Its prizes have been given, and there is nothing left in it.
            TellEnd();
            Close();
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Data.RequestLotteryStatus);
        Ask(() => Data.RequestLotteryRank(0, 1, true));
        FillAll();
        // A turn by 0 stays where it is, but fills the details, the chance and the figure for the
        // first time.
        Turn(0);
        mRankPage.Show(Template);
        Show();
    }

    public override int Close(JsonValue? parameter = null)
    {
        // Read before the base closes the page, as the event below is meant only for a page that
        // was open.
        var seen = IsOpened;
        var result = base.Close(parameter);
        if (seen) EventMgr.Raise(EID_UI_FELLOW_DETAIL_CLOSE, 0);
        return result;
    }

    void FillAll()
    {
        FillTime();
        FillFriendPart();
    }

    void FillTime()
    {
        // With no round on, EndTime is the default date, so the difference is negative and the
        // page says that the time is over.
        var left = Data.EndTime - TimeSync.LocalDateTime;
        openFor.Active = left > TimeSpan.Zero;
        mLblEndTime.Text = left > TimeSpan.Zero
            ? KeywordsMgr.T("MSG_SEVEN_DAY_DATA").Fill(left.Days, left.Hours, left.Minutes, left.Seconds)
            : KeywordsMgr.T("MSG_ACTIVITY_TIME_OUT");
        SubFillFreeContent();
    }

    void TellEnd() => Pages.MessagePopUp(KeywordsMgr.T("MSG_ACTIVITY_TIME_OUT_POPUP"));

    ItemData? Price(int of, int count) => Data.Room?.Price(of, count);
    /// <summary>
    /// The product is taken as a long, so that a large price times the count can't overflow. A
    /// missing price counts as not affordable.
    /// </summary>
    static bool Affords(ItemData? price, int times = 1) => price is { } cost && Costs.Held(cost.ID, cost.Type) >= (long)cost.Count * times;
    bool IsFree => Data.FreeDiamondCount > 0 && Data.CanStart();

    protected override void SubFillFreeContent()
    {
        mFreeGo.Active = IsFree;
        mNoFreeOneGo.Active = !IsFree;
        // Glints are asked for when there are too few vouchers.
        bool Pays(int of, int count) => (Affords(Price(first, count)) || Price(second, count) is null) == (of == first);
        // Of the two rows one is lit. If ten draws cost 10 vouchers and the player holds 7, the
        // voucher row goes dark and the glints row lights up; without a price in glints the
        // voucher row stays.
        for (var of = first; of <= second; of++)
        {
            var (single, all) = (Price(of, 1), Price(of, 10));
            Fill(Template.Find(one + of), single, "LblNum", Pays(of, 1));
            Fill(Template.Find(ten + of), all, "LblNumAfter", Pays(of, 10));
            // Ten single draws at full price, to compare with the real price of ten: 30 for one
            // gives 300 here.
            if (single is { } before) FillText(Template, $"{ten}{of}/LblNum", before.Count * 10);
        }

        void Fill(Node? row, ItemData? price, string label, bool on)
        {
            // Switched before the price is looked at, so a row without a price still follows the
            // choice.
            row?.Active = on;
            if (price is not { } cost) return;
            FillText(row, label, Toned.Price(cost.ID, cost.Type, cost.Count));
            UIUtility.FillSpesialIcon(cost.ID, row?.Find<Picture>("Image"));
        }
    }

    [Click("GrpMid/BtnBuyOne")] void OnBtnRBuyOne() => Order(1, true);
    [Click("GrpMid/BtnBuyTen")] void OnBtnRBuyTen() => Order(10, true);
    protected override void Again() => Order(draws, false);

    void Order(int count, bool drinks)
    {
        if (Drawing) return;
        // The room may still be shown after its end, when draws are no longer taken.
        if (!Data.CanStart()) { TellEnd(); return; }
        // Vouchers stand first, and the first affordable way is taken, so glints are spent only
        // when vouchers don't suffice.
        var canPay = new[] { first, second }.Where(way => Affords(Price(way, count))).ToArray();
        // A free draw goes before both, but only for a single one.
        if (count == 1 && IsFree) canPay = [free];
        if (canPay is not [var paid, ..]) { UITipsMgr.Instance.OfferGlints(); return; }
        (draws, way) = (count, paid);
        // The request knows only ways 1 and 2, and a free draw goes as 2; way keeps the 0.
        Draw(() => Data.RequestLotterty(paid == free ? second : paid, count), drinks);
    }

    protected override void FillAgain(Label text, Label price, Picture? currency)
    {
        text.Text = KeywordsMgr.T("MSG_DRAWCARD_BUYAGAIN").Fill(draws);
        var (voucher, glints) = (Price(first, draws), Price(second, draws));
        // Vouchers if they suffice, else glints, else the voucher price even though it can't be
        // paid. With neither the label stays as it was.
        if ((Affords(voucher) ? voucher : glints ?? voucher) is not { } cost) return;
        price.Text = Toned.Price(cost.ID, cost.Type, cost.Count);
        UIUtility.FillSpesialIcon(cost.ID, currency);
    }

    protected override void ShowCounter(bool on)
    {
        mTimeGo.Active = on;
        if (on) mRankPage.Show(Template); else mRankPage.Hide();
        Present(on ? Shown : null);
    }

    [Click("GrpMid/BtnLeft")] void OnClickArrowLeft() => Turn(-1);
    [Click("GrpMid/BtnRight")] void OnClickArrowRight() => Turn(1);
    void Turn(int by)
    {
        // Adding the count keeps the remainder from going negative: from 0 of 5 a step of -1 gives
        // 4. It also brings an index back into a list that has become shorter.
        if (Featured.Count > 0) mHotIndex = (mHotIndex + by + Featured.Count) % Featured.Count;
        if (Shown is not { } shown) return;
        FillGrpInfo(shown);
        var chance = Data.Room?.Chance(thing => thing.ID == shown.ID) ?? 0;
        lblChance.Text = chance > 0 ? KeywordsMgr.T("ROOM_CHANCE").Fill(PoolPage.Percent(chance), shown.Name) : "";
        // While cards lie there the figure stays away; ShowCounter presents it afterwards.
        if (!Drawing) Present(shown);
    }

    [Click("GrpMid/BtnView")] void OnClickBox() => Pages.OpenOverlapPage(Beside.Pool, new());

    [Click("GrpFriend/BtnS")]
    void OnClickBtnFellow()
    {
        if (Data.CanStart()) Pages.OpenOverlapPage(Beside.Choice, new());
        else TellEnd();
    }

    [Click("GrpMid/BtnInfo")]
    void OnClickInfo()
    {
        // Heroes have a page of their own; other things get the general description.
        if (Shown is PlayerActor hero) Pages.OpenOverlapPage(PAGE_ID_PUBLIC_FELLOW_INFO, new() { ["ID"] = hero.ID, ["hideArrow"] = true });
        else if (Shown is { } shown) UIMessage.Instance.ShowDetailInfoByID(shown.ID, null);
    }

    /// <summary>
    /// Name of the first fixed award, or empty when the room has none.
    /// </summary>
    protected string Gift => Data.Room?.Round.FixAward is [var gift, ..] ? VirtualItem.Creator(gift.ID)?.Name ?? "" : "";
}
