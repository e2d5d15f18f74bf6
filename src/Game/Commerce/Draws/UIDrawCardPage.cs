/*
 * Brings the tavern's own rules and texts to the rounds of DrawPage. Clicks go through Order,
 * which checks the offer and the purse and hands the request to Draw; the overrides supply favour,
 * button texts and toast pictures, by the round in mCurrentLotteryType where that matters. What is
 * shown comes from LotteryData: FillContent asks for its state and fills the page at once,
 * EID_LOTTERY_INFO fills it again, and a tick each second keeps countdowns and free draws current.
 */
namespace Velmora.Game;

/// <summary>The tavern: ale for vouchers, bottles for credits, and the favour that they earn.</summary>
[Page(PAGE_ID_DRAW_CARD, "ui/pages:DrawCardUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIDrawCardPage : DrawPage
{
    const string boxes = "DrawCardFrame/DrawCardPanel/", closed = "Mask/GrpOn/", opened = "Mask/GrpOff/";
    const float flash = 0.8f;
    const int voucher = (int)EItemID.DRAWCARDSUPPLY;

    [Widget(boxes + "GoldDrawPanel")] readonly Node mGrpLeft = null!;
    [Widget(boxes + "DiamondDrawPanel")] readonly Node mGrpRight = null!;
    [Widget(boxes + "Promise")] readonly Node promise = null!;
    [Widget("DrawCardFrame/fx_huoba_prefab")] readonly Node lamp = null!;

    static LotteryData Tavern => Player.Lottery;
    /// <summary>
    /// The round last ordered. Again, FillAgain and IsCheap go by it, and it starts with a valid
    /// type so that they have one before the first order.
    /// </summary>
    int mCurrentLotteryType = LotteryData.TypeGoldOne;

    /// <summary>
    /// A missing offer costs 0 and so looks affordable, which is why Order and OnBtnTakePhoto look
    /// for the offer first.
    /// </summary>
    static int Price(int type) => Tavern.GetLotteryGroupItemByType(type)?.Price ?? 0;
    static string Cost(int type) => IsGold(type) ? Toned.Part(Vouchers, Price(type)) : Toned.Price(Price(type), Player.Credit);
    static int Vouchers => Player.Inventory.GetItemQuantity(voucher);

    protected override void InitializePage()
    {
        base.InitializePage();
        mGrpRight.Find(opened + "GrpDown/BtnPhoto")?.Active = Pages.IsRegistered(PAGE_ID_PHOTO_DRAWCARD);
        // The table's waiting times replace those in TimeInfo, which IsGoldFree and the countdown
        // read; without a positive one the old value stays.
        if (Tavern.GetLotteryGroupItemByType(LotteryData.TypeGoldOne) is { FreeTime: > 0 and var ale }) TimeInfo.LOTTERY_GOLD = ale;
        if (Tavern.GetLotteryGroupItemByType(LotteryData.TypeDiamondOne) is { FreeTime: > 0 and var bottle })
            TimeInfo.LOTTERY_DIAMOND = bottle;

        // The page is refilled whatever the code, but only a code of 0 is passed on as
        // EID_PAGE_FILLCONTENT.
        Listen(this, EID_LOTTERY_INFO, e =>
        {
            Refill(this, FillAll);
            if (e.Code == 0) EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
        });
        Refills(FillAll, EID_LOTTERY_FAVOURABLE_REWARD);
        // Who comes back from buying glints is expected.
        Listen(this, EID_SHOW_BOX_EFFECT, e => lamp.Active |= e.Code == 0);
        Listen(this, EID_UI_REFRESH, _ => Refill(this, SubFillFreeContent), When.Shown);
        Each(1, () =>
        {
            SubFillFreeContent();
            // The next free one may have ripened.
            PriceAgain();
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        // The answer may come later, so the page is filled below with what is known, and again by
        // the listener for EID_LOTTERY_INFO.
        Ask(Tavern.RequestLotteryStatus);
        FillAll();
        Show();
        // Only in passing: they would hide the mug and the bottle.
        ShowEffect("EFX_DrawCardUIPage_1_prefab", mGrpLeft.Find(closed + "Light"), flash);
        foreach (var glow in (string[])["EFX_DrawCardUIPage_2_prefab", "EFX_DrawCardUIPage_3_prefab"])
            ShowEffect(glow, mGrpRight.Find(closed + "Light"), flash);
    }

    protected override int Favour => Tavern.TotalFavourableExp;
    protected override int Needed(int favour) => Tavern.GetCurrentFavourableMaxValue(favour);
    protected override int LeastGain => Tavern.GetBaseFavourableCount(LotteryData.TypeDiamondOne);
    protected override bool IsCheap => IsGold(mCurrentLotteryType);
    /// <summary>
    /// A DrawReply may come from a lottery elsewhere; the tavern's is told by its type.
    /// </summary>
    private protected override bool IsOwn(DrawReply reply) => reply is ProtoGetLotteryInfo;

    [Click(boxes + "GoldDrawPanel/Mask/GrpOn/GrpFree"), Click(boxes + "GoldDrawPanel/Mask/GrpOff/GrpUp/BtnBuyOne")]
    void OnBtnLBuyOne() => Order(LotteryData.TypeGoldOne, true);
    [Click(boxes + "GoldDrawPanel/Mask/GrpOff/GrpDown/BtnBuyTen")] void OnBtnLBuyTen() => Order(LotteryData.TypeGoldTen, true);
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOn/GrpFree"), Click(boxes + "DiamondDrawPanel/Mask/GrpOff/GrpUp/BtnBuyOne")]
    void OnBtnRBuyOne() => Order(LotteryData.TypeDiamondOne, true);
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOff/GrpDown/BtnBuyTen")] void OnBtnRBuyTen() => Order(LotteryData.TypeDiamondTen, true);
    /// <summary>Whoever adds a page for it gets the button that leads there.</summary>
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOff/GrpDown/BtnPhoto")]
    void OnBtnTakePhoto()
    {
        // Nothing is paid here: having the credits for ten bottles is only the condition for
        // opening the page.
        if (Tavern.GetLotteryGroupItemByType(LotteryData.TypeDiamondTen) is null)
            Pages.MessageDialog(KeywordsMgr.T("MSG_CONFIG_NOT_EXIST"));
        else if (Player.Credit >= Price(LotteryData.TypeDiamondTen)) Pages.OpenPage(PAGE_ID_PHOTO_DRAWCARD, new() { ["hideAll"] = 1 });
        else UITipsMgr.Instance.OfferGlints();
    }

    protected override void Again() => Order(mCurrentLotteryType, false);

    static bool IsGold(int type) => type is LotteryData.TypeGoldOne or LotteryData.TypeGoldTen;
    static int Count(int type) => type is LotteryData.TypeGoldTen or LotteryData.TypeDiamondTen ? 10 : 1;
    /// <summary>
    /// Decides both whether Order skips the purse and whether the price reads as free. Two free
    /// mugs with 100 of 600 seconds gone are not free yet, as IsGoldFree asks for the waiting time
    /// too.
    /// </summary>
    static bool IsFree(int type) =>
        type switch
        {
            LotteryData.TypeGoldOne => Tavern.IsGoldFree,
            LotteryData.TypeDiamondOne => Tavern.FreeDiamondCount > 0,
            _ => false,
        };

    void Order(int type, bool drinks)
    {
        if (Drawing) return;
        if (Tavern.GetLotteryGroupItemByType(type) is null) Pages.MessageDialog(KeywordsMgr.T("MSG_CONFIG_NOT_EXIST"));
        else if (!IsFree(type) && IsGold(type) && Vouchers < Price(type))
            new Costs.Lack(voucher, (int)EItemType.CONSUMABLE, Vouchers, Price(type)).Offer();
        else if (!IsFree(type) && !IsGold(type) && Player.Credit < Price(type)) UITipsMgr.Instance.OfferGlints();
        else
        {
            // Set before Draw, since PrepareToast and FillAgain read it for the round to come.
            mCurrentLotteryType = type;
            Draw(() => Tavern.RequestLotterty(type, Count(type)), drinks);
        }
    }

    /// <summary>
    /// A round moves TotalDiamondCount, so the promise is counted anew when the counter returns.
    /// </summary>
    protected override void ShowCounter(bool on) { if (on) FillRemainCountToGetFellow(); }

    protected override void Cheer() => ShowEffect("EFX_DrawCard_aixin_perfab", Template.Find("GrpFriend"), 1);

    protected override void PrepareToast(Node toast)
    {
        foreach (var mug in (string[])["Left", "Right"])
            toast.Find<Picture>(mug)?.Sprite = Sprites.Find(IsCheap ? "symbols:stamina" : "symbols:bottle");
    }

    protected override void FillAgain(Label text, Label price, Picture? currency)
    {
        var type = mCurrentLotteryType;
        text.Text = KeywordsMgr.T("MSG_DRAWCARD_BUYAGAIN").Fill(Count(type));
        price.Text = IsFree(type) ? KeywordsMgr.T("STR_FREE") : Cost(type);
        currency?.Sprite = Sprites.Find(IsGold(type) ? "symbols:ticket" : "symbols:diamond");
    }

    void FillAll()
    {
        SubFillFreeContent();
        FillRemainCountToGetFellow();
        FillFriendPart();
    }

    protected override void SubFillFreeContent()
    {
        var free = KeywordsMgr.T("STR_FREE");
        string After(string left) => left + KeywordsMgr.T("STR_FREE_AFTER");

        // A mug that is free now shows how many are left, none left says so, and otherwise the
        // minutes run until one ripens: with a last time of 1000 and a wait of 600, until 1600.
        Fill(mGrpLeft, Tavern.IsGoldFree, EID_DRAWCARD_GOLD, Cost(LotteryData.TypeGoldOne), Cost(LotteryData.TypeGoldTen),
            Tavern.IsGoldFree ? free + KeywordsMgr.T("MSG_DRAWCARD_COUNT").Fill(Tavern.FreeGoldCount, LotteryData.LOTTERY_FREE_NUM)
            : Tavern.FreeGoldCount == 0 ? KeywordsMgr.T("STR_FREE_OUT")
                : After(TimeLeft.Until(Tavern.FreeGoldLastTime + TimeInfo.LOTTERY_GOLD).Minutes));

        // Bottles come with the game day, not after a waiting time. The second added below counts
        // a last fraction as time left: 0.4 becomes 1.4.
        var day = Tavern.NextFreeDiamond - TimeSync.LocalDateTime;
        Fill(mGrpRight, Tavern.FreeDiamondCount > 0, EID_DRAWCARD_DIAMOND, Cost(LotteryData.TypeDiamondOne),
            Cost(LotteryData.TypeDiamondTen),
            Tavern.FreeDiamondCount > 0 ? free : After(TimeLeft.In(day.TotalSeconds + 1).Clock));
        // A full price of 2800 against 2520 is shown as the old one; equal prices, or no offer (0
        // against 0), leave the line empty.
        var full = Tavern.GetConsumeItemByType(LotteryData.TypeDiamondTen)?.Count ?? 0;
        FillText(mGrpRight, opened + "GrpDown/Before", full > Price(LotteryData.TypeDiamondTen)
            ? KeywordsMgr.T("MSG_DRAWCARD_BEFORE").Fill(full) : "");

        // Sets both faces of a box. The text in time doubles as the word for free: on the opened
        // face it then stands where the price would be, and the currency picture goes.
        void Fill(Node box, bool isFree, int mark, string one, string ten, string time)
        {
            box.Find(closed + "GrpFree")?.Active = isFree;
            box.Find(closed + "GrpNoFree")?.Active = !isFree;
            box.Find(opened + "GrpUp/GrpCost/Image")?.Active = !isFree;
            FillText(box, closed + "GrpFree/GrpTime", time);
            FillText(box, closed + "GrpNoFree/GrpTime/Time", time);
            FillText(box, closed + "GrpNoFree/GrpCost/LblNum", one);
            // The price says it already.
            FillText(box, opened + "GrpUp/GrpTime/Time", isFree ? "" : time);
            FillText(box, opened + "GrpUp/GrpCost/LblNum", isFree ? time : one);
            FillText(box, opened + "GrpDown/GrpCost/LblNum", ten);
            // Both faces carry the mark, so that it can be seen whichever is turned up.
            RedPointMgr.Put(box.Find(closed + "GrpFree"), mark);
            RedPointMgr.Put(box.Find(opened + "GrpUp/BtnBuyOne"), mark);
        }
    }

    /// <summary>So many bottles until somebody good is certain.</summary>
    void FillRemainCountToGetFellow()
    {
        // With a promise every 10 draws, 23 made leave 10 − 3 = 7, and 20 leave 10; before the
        // first draw it says 1. A value of −1 or 0 hides the line, and the check also keeps the
        // remainder from dividing by 0.
        var every = Tavern.GetDiamondNecessarilyFellowCount(LotteryData.TypeDiamondOne);
        promise.Active = every > 0;
        if (every > 0) FillText(promise, "Title/Times", Tavern.TotalDiamondCount == 0 ? 1 : every - Tavern.TotalDiamondCount % every);
    }

    /// <summary>
    /// The animation bears the name of the side that was clicked: GrpOn plays "On", the back button
    /// within GrpOff plays "Off".
    /// </summary>
    [Click(boxes + "GoldDrawPanel/Mask/GrpOn")] void OnClickGoldToOff() => Turn(mGrpLeft, "On");
    [Click(boxes + "GoldDrawPanel/Mask/GrpOff/BtnBack")] void OnClickGoldToOn() => Turn(mGrpLeft, "Off");
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOn")] void OnClickDiamondToOff() => Turn(mGrpRight, "On");
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOff/BtnBack")] void OnClickDiamondToOn() => Turn(mGrpRight, "Off");
    static void Turn(Node box, string face) => box.Get<Animator>()?.Play(face);

    [Click(boxes + "GoldDrawPanel/Mask/GrpOff/BtnView")] void OnClickGoldBox() => OnClickBox(LotteryData.TypeGoldTen);
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOff/BtnView")] void OnClickDiamondBox() => OnClickBox(LotteryData.TypeDiamondTen);
    static void OnClickBox(int boxType) => Pages.OpenOverlapPage(PAGE_ID_LOTTERY_BAR_VIEW, new() { ["boxType"] = boxType });

    [Click("GrpFriend/BtnS")] void OnClickBtnFellow() => Pages.OpenOverlapPage(PAGE_ID_LOTTERY_S_FELLOW_REWARD, new());
}
