/*
 * Sells month cards and glint packs in one half and hands over to the levels in the other, under a
 * head that shows the way to the next level. The opening parameters choose half, tab and level;
 * after that mVipPart, mCurrentRechargePage and mShowVip hold the choice, and FillAll draws from
 * them. Order sends a purchase and holds the page through PurchaseLock, and OnBuyRechargeSuccess
 * frees it and refills. FillRechargePart and FillSpecialPart both switch the visible half
 * themselves, so a refill must first ask which half is open.
 */
namespace Velmora.Game;

/// <summary>Patrons of the Wick: what lights the lamps, and what the town gives back. One half sells, the other tells what each level
/// brings.</summary>
[Page(PAGE_ID_VIP_RECHARGE, "ui/vip:VIPUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIVIPRechargePage : UIBasePage
{
    /// <summary>
    /// The quoted names are the keys that openers pass, as PatronStops does; renaming a key breaks
    /// them without a compiler error. The values given here hold when a key is left out.
    /// </summary>
    [Opened("VIPPart")] readonly int vipPart = recharge;
    [Opened("RechargePage")] readonly int rechargePage = cardsTab;
    [Opened("showLevel")] readonly int? showLevel;

    /// <summary>
    /// The first four are values that openers may pass; the tab numbers also end the names of the
    /// toggles, Tag0 and Tag1. Copper and silver are the last levels that wear that ground in
    /// Crown.
    /// </summary>
    const int recharge = 1, special = 2, cardsTab = 0, packsTab = 1, copper = 6, silver = 9;
    const string head = "GrpVip/GrpVipDetail/", goods = "GrpVip/RechargePart/";

    [Widget("GrpVip/RechargePart")] readonly Node mRechargePart = null!;
    [Widget("GrpVip/SpecialPart")] readonly Node mSpecialPart = null!;
    [Widget("GrpVip/Tags")] readonly Node mTags = null!;
    [Widget(goods + "ScrollRectContent")] readonly Node mScrollRectContent = null!;
    [Widget(goods + "ScrollMonthCard")] readonly Node mScrollMonthCard = null!;

    Cells<VipChargeTable> cards = null!;
    PurchaseLock paying = null!;
    int mVipPart, mCurrentRechargePage, mShowVip;

    static VipData Vip => Player.VIP;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mVipPart = vipPart;
        mCurrentRechargePage = rechargePage;
        // Without showLevel the player's own level is shown. A level out of range is drawn to the
        // nearest end, so -3 becomes 0.
        mShowVip = Math.Clamp(showLevel ?? Player.VIPLv, 0, Vip.MaxVipLevel);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        // Covers everything under GrpVip, so a purchase stops the buttons of both halves, while
        // the way back in the top bar stays open.
        paying = new(this, Template.Find("GrpVip")!);
        cards = Cells<VipChargeTable>(goods + "ScrollMonthCard/GridContent", card => card.id, FillMonthCard);
        for (var tab = cardsTab; tab <= packsTab; tab++)
        {
            if (mTags.Find<Toggle>($"Tag{tab}") is not { } toggle) continue;
            // The listener needs its own copy: a for loop has a single variable, which stands at 2
            // once the loop is over, and both toggles would choose that.
            var chosen = tab;
            // Set before the listener is attached, so that choosing the first tab does not start a
            // fill of its own.
            toggle.IsOn = tab == mCurrentRechargePage;
            SetToggleEventListener(toggle, on =>
            {
                // The toggle that goes off reports too; only the one that comes on may choose the
                // tab.
                if (!on) return;
                mCurrentRechargePage = chosen;
                FillRechargePart();
            });
        }
        PrepareSpecial();
        if (ChannelsConfig.VantraSdk) GameMgr.Instance.vtSDKUpdateRole(false);
        else GameMgr.Instance.updateRoleInfo(updateRoleDataType.ROLE_PAY, "");
        SetButtonEventListener(backBtn, OnBtnBack);
        foreach (var news in (int[])[EID_BUY_VIP_RECHARGE, EID_MONTH_CARD_GET, EID_SDK_RECHARGE_SUCCESS])
            Listen(this, news, OnBuyRechargeSuccess);
        // FillRechargePart would pull the player out of the levels, so the news counts only while
        // the shop half is open. The refill of each minute below keeps to the same rule.
        Listen(this, EID_MONTH_CARD_INFO, _ => { if (mVipPart == recharge) Refill(this, FillRechargePart); }, When.Shown);
        Refills(FillAll, EID_BUY_VIP_BOX, EID_VIP_LEVEL_UP, EID_TOTAL_RECHARGE_CHANGE);
        EachMinute(() => { if (mVipPart == recharge) FillRechargePart(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Player.MonthCard.RequestMonthCardStatus);
        FillAll();
        Show();
    }

    void OnBtnBack()
    {
        // Whoever came from a chest that costs glints finds it as it is now.
        EventMgr.Raise(EID_SHOW_BOX_EFFECT, 0);
        Close();
    }

    /// <summary>More glints are had here and nowhere else.</summary>
    public override void FillMenu(Node? topMenu)
    {
        base.FillMenu(topMenu);
        topMenu.IfAlive()?.Find("GrpCurrency/GrpDiamond/ButAdd")?.Active = false;
    }

    void FillAll()
    {
        FillHead();
        if (mVipPart == special) FillSpecialPart(); else FillRechargePart();
    }

    void FillHead()
    {
        var (level, paid) = (Player.VIPLv, Player.TotalVipExp + Player.TotalRecharge);
        // No gift for the level above means that the top is reached: the next crown goes, the bar
        // is full and the texts say so.
        var (now, next) = (VipGift.Of(level), VipGift.Of(level + 1));
        Crown("VipNow", level);
        if (next is not null) Crown("VipNext", level + 1);
        foreach (var part in (string[])["VipNext", "VipNextBG"]) Template.Find(head + part)?.Active = next is not null;
        var (from, to) = (now?.Row.Credits ?? 0, next?.Row.Credits ?? 0);
        FillText(Template, head + "VipNeed", next is null ? KeywordsMgr.T("MSG_VIP_LEVEL_MAX")
            : KeywordsMgr.T("MSG_VIP_LEVELUP").Fill(to - paid));
        var bar = Template.Find<Slider>(head + "Progress");
        // With levels at 100 and 300 and 150 paid, 150 are still needed, the text says 50/200 and
        // the bar stands at 0.25. Max keeps two equal thresholds from dividing by zero, and Clamp
        // keeps the bar within its ends.
        bar?.Value = next is null ? 1 : Math.Clamp((paid - from) / (float)Math.Max(to - from, 1), 0, 1);
        FillText(bar?.Node, "Amount", next is null ? KeywordsMgr.T("MSG_VIP_LEVEL_MAX2") : $"{paid - from}/{to - from}");

        void Crown(string part, int of)
        {
            Looks.Put(Template.Find<Picture>(head + part), "res/atlas_vip", $"vip_{of}");
            // Levels up to 6 get the first ground, 7 to 9 the second, and 10 and above the third.
            Looks.Put(Template.Find<Picture>(head + part + "BG"), "res/atlas_vip", of <= copper ? "tong" : of <= silver ? "yin" : "jin");
        }
    }

    void ShowPart(int part)
    {
        mVipPart = part;
        // Going to the shop ends the New sign; coming back shows the level as seen.
        if (part == recharge) mNewVip = -1;
        (mRechargePart.Active, mTags.Active, mSpecialPart.Active) = (part == recharge, part == recharge, part == special);
        FillText(TopMenu, "ImgFlag/Title", KeywordsMgr.T(part == recharge ? "PATRONS_TITLE" : "PATRONS_LEVELS_TITLE"));
    }

    [Click("GrpVip/RechargePart/BtnSpecial")] void OnBtnSpecial() => FillSpecialPart();
    [Click("GrpVip/SpecialPart/BtnRecharge")] void OnBtnRecharge() => FillRechargePart();

    /// <summary>
    /// Also switches to the shop half, whichever was open. Only the chosen tab is filled; the other
    /// is filled when its toggle brings the player here again.
    /// </summary>
    void FillRechargePart()
    {
        ShowPart(recharge);
        RedPointMgr.Put(mRechargePart.Find("BtnSpecial"), ERD_FIRST_PAY_TOP);
        (mScrollMonthCard.Active, mScrollRectContent.Active) = (mCurrentRechargePage == cardsTab, mCurrentRechargePage != cardsTab);
        if (mCurrentRechargePage == cardsTab) { cards.Show(Player.VipChargeInfo.GetSortedMonthCardTables()); return; }
        var packs = Player.VipChargeInfo.GetSortedDoubleChargeTables();
        // The slots are fixed in the template. With 6 slots and 4 packs the last two are hidden,
        // and packs beyond the last slot are not shown.
        foreach (var (place, slot) in mScrollRectContent.Find("GridContent")!.Children.Index())
        {
            slot.Active = place < packs.Count;
            if (slot.Active) FillChargeItem(slot, packs[place]);
        }
    }

    static string Price(VipChargeTable offer) => KeywordsMgr.T("PRICE_PREFIX") + offer.Price;

    void FillChargeItem(Node slot, VipChargeTable pack)
    {
        // A pack not yet in VIPPayList shows its extra glints and is ordered by its own id.
        // Afterwards the id from GetChargeId is ordered instead, or the pack's own again if that
        // is not above 0.
        var isFirst = !Player.VIPPayList.Contains(pack.id);
        FillText(slot, "Name", pack.ItemName);
        FillText(slot, "Describe/LblAmount", pack.BaseCredits);
        FillText(slot, "List/LblAmount", pack.ExtraCredits);
        foreach (var part in (string[])["ImgBar", "List"]) slot.Find(part)?.Active = isFirst;
        FillText(slot, "BtnBuy/Text", Price(pack));
        // The second time the same is ordered without what came on top.
        SetButtonEventListener(slot.Find<Button>("BtnBuy"), () =>
            Order(isFirst || Player.VipChargeInfo.GetChargeId(pack.id) is not (> 0 and var instead) ? pack.id : instead));
    }

    void FillMonthCard(Cell cell, VipChargeTable card)
    {
        const int looks = 3;
        var (state, daily) = (Player.MonthCard.GetMonthCard(card.id),
            DataTableMgr.Instance.GetVipXiaowoRewardTable(card.id)?.Reward ?? []);
        // A card with no record fails the pattern as well, so it counts as not held and is offered
        // for sale.
        var held = state is { ShowMonthCardState: not MonthCardData.NotHave };
        // Three pictures take turns: cells 0, 1, 2 and 3 get pass_1, pass_2, pass_3 and pass_1.
        cell["ImgPass"]?.Get<Picture>()?.Sprite = Sprites.Find($"pass_{cell.Index % looks + 1}");
        cell.Text("ImgPass/Name", card.ItemName);
        cell.Text("List/LblAmount", card.BaseCredits);
        cell.Text("Describe/LblAmount", KeywordsMgr.T("CARD_A_DAY").Fill(card.MonthCredits));
        cell.Show("List", !held);
        GiftRow.Fill(cell["Mask/GridContent"], daily);
        cell.Text("Tip", held ? KeywordsMgr.T("MSG_VIP_MONTH_CARD_REST_DAY").Fill(state!.RestDays)
            : daily.Length > 0 ? KeywordsMgr.T("MSG_VIP_MONTH_GET_UP_REWORD_TEXT") : "");
        cell.Show("ImgFinishMark", state?.ShowMonthCardState == MonthCardData.GotMoney);
        cell.Show("BtnBuy", state?.ShowMonthCardState != MonthCardData.GotMoney);
        cell.Text("BtnBuy/Text", held ? KeywordsMgr.T("MSG_VIP_MONTH_GET_REWORD") : Price(card));
        // One button does both: it fetches the gift of a held card and orders a card that is not.
        // It is hidden once today's gift is taken.
        cell.Tap("BtnBuy", () => { if (held) Ask(state!.RequestMonthCardReceive); else Order(card.id); });
    }

    void Order(int offer)
    {
        // Holds only when the request really went out; otherwise no answer would come, and the
        // buttons would wait out the full time for nothing.
        if (Ask(() => Vip.RequestBuyRecharge(offer)) == RPCCallRecord.Sent) paying.Hold();
    }

    void OnBuyRechargeSuccess(CoreEvent e)
    {
        const int stopped = -10001, late = -10004;
        // Comes before every check, because a failed payment must give the buttons back too.
        paying.Free();
        // What the publisher's shop has to say of a payment that failed.
        if (e.EventID == EID_SDK_RECHARGE_SUCCESS)
        {
            // Only codes from -10001 down to -10004 have a text: -10002 looks up
            // MSG_VIP_RECHARGE_FAIL10002. Other codes and unreadable text pass in silence.
            if (GameMgr.Instance.ThirdSDKStatus == (int)SdkStatus.PaymentFailed && int.TryParse(e.Text, out var code)
                && code is <= stopped and >= late) Pages.MessageDialog(KeywordsMgr.T($"MSG_VIP_RECHARGE_FAIL{-code}"));
            return;
        }
        if (e.Code != 0) return;
        FillHead();
        FillRechargePart();
    }
}
