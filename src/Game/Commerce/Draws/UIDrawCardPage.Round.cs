/*
 * Runs one round from the button to the cards. Order checks the offer and the purse, sends the
 * request and starts Serve, which plays Drink, waits until OnLotterySuccess has put the answer
 * into mCurLotteryResponse, and lets Turn show it. The flag drawing is up while Serve runs: it
 * bars a second order and tells OnLotterySuccess that a reply is awaited. Serve's finally block
 * gives the controls back, and OnBtnOK leads to the counter, where the queued favour is replayed.
 */
using System.Collections;

namespace Velmora.Game;

// A round: it is ordered, people drink to it, and then the cards are turned, one after the other. However it ends, the player is back
// at the counter or before his cards, with everything to be touched again.
partial class UIDrawCardPage
{
    const double longestToast = 4;
    const string turned = "UI_Equipment_jinglian";

    [Widget("GrpToast")] readonly Node toast = null!;
    [Widget("OutcomePanel")] readonly Node mOutcomePanel = null!;
    [Widget("OutcomePanel/ImgFrame/GrpTen/Top")] readonly Node gift = null!;
    [Widget("OutcomePanel/GrpButton")] readonly Node buttons = null!;
    [Widget("OutcomePanel/GrpButton/BtnBuyAgain")] readonly Button mBuyAgain = null!;
    [Widget("OutcomePanel/ImgBGPrice")] readonly Node price = null!;

    Cells<Draw> cards = null!;
    int mCurrentLotteryType;
    ProtoGetLotteryInfo? mCurLotteryResponse;
    bool drawing;

    /// <summary>
    /// Each cell gets its face at once but plays "Back"; the method Turn later plays "Turn" on one
    /// card after the other.
    /// </summary>
    void PrepareOutcome() => cards = Cells<Draw>("OutcomePanel/ImgFrame/GrpTen/GridContent", draw => draw.Item, (cell, draw) =>
    {
        FillFace(cell.Node, draw.Item);
        cell.Node.Get<Animator>()?.Play("Back");
    });

    [Click(boxes + "GoldDrawPanel/Mask/GrpOff/GrpUp/BtnBuyOne")] void OnBtnLBuyOne() => Order(LotteryData.TypeGoldOne, true);
    [Click(boxes + "GoldDrawPanel/Mask/GrpOff/GrpDown/BtnBuyTen")] void OnBtnLBuyTen() => Order(LotteryData.TypeGoldTen, true);
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOff/GrpUp/BtnBuyOne")] void OnBtnRBuyOne() => Order(LotteryData.TypeDiamondOne, true);
    [Click(boxes + "DiamondDrawPanel/Mask/GrpOff/GrpDown/BtnBuyTen")] void OnBtnRBuyTen() => Order(LotteryData.TypeDiamondTen, true);
    [Click("OutcomePanel/GrpButton/BtnBuyAgain")] void OnBtnBuyAgain() => Order(mCurrentLotteryType, false);

    static bool IsGold(int type) => type is LotteryData.TypeGoldOne or LotteryData.TypeGoldTen;
    static int Count(int type) => type is LotteryData.TypeGoldTen or LotteryData.TypeDiamondTen ? 10 : 1;
    /// <summary>
    /// A single mug needs both a free draw left and its waiting time over; for a single bottle the
    /// count alone decides. Rounds of ten are not free.
    /// </summary>
    static bool IsFree(int type) => type switch { LotteryData.TypeGoldOne => Tavern.IsGoldFree, LotteryData.TypeDiamondOne => Tavern.FreeDiamondCount > 0, _ => false };

    void Order(int type, bool toast)
    {
        if (drawing) return;
        if (Tavern.GetLotteryGroupItemByType(type) is null) Pages.MessageDialog(KeywordsMgr.T("MSG_CONFIG_NOT_EXIST"));
        else if (!IsFree(type) && IsGold(type) && Vouchers < Price(type)) UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.DRAW_CARD_NOT_ENOUGH);
        else if (!IsFree(type) && !IsGold(type) && Player.Credit < Price(type)) UITipsMgr.Instance.ShowPayDlg(1, -1, 1);
        else
        {
            // Serve waits for this to be set, so the last round's reply has to go first, or its
            // cards would be turned again.
            mCurLotteryResponse = null;
            // Anything but 0 means that nothing was sent, as when another request is under way.
            // The type then stays that of the last round, which buying again and its price go by.
            if (Ask(() => Tavern.RequestLotterty(type, Count(type))) != 0) return;
            mCurrentLotteryType = type;
            Run(Serve(toast));
        }
    }

    void OnLotterySuccess(CoreEvent e)
    {
        // Other lotteries raise it too.
        if (!drawing || e.Data is not ProtoGetLotteryInfo reply) return;
        // A failed reply is kept as well, since Serve would otherwise go on waiting for it.
        mCurLotteryResponse = reply;
        SubFillFreeContent();
    }

    IEnumerator Serve(bool drinks)
    {
        drawing = true;
        friends.Active = buttons.Active = price.Active = false;
        try
        {
            // The request is already on its way during the toast, so a quick answer waits for the
            // drinkers, and a slow one is waited for after them.
            if (drinks) yield return Drink();
            while (mCurLotteryResponse is null) yield return null;
            if (mCurLotteryResponse is { Result: 0 } reply)
            {
                mFavourableQueue.Clear();
                foreach (var gain in reply.favourableExps.Where(gain => gain > 0)) mFavourableQueue.Enqueue(gain);
                yield return Turn(reply);
            }
        }
        finally
        {
            // Has to fall before OnBtnOK is called below, because ShowCritEffect does nothing
            // while it is up.
            drawing = false;
            if (!IsDisposed)
            {
                TopMenu.IfAlive()?.Active = true;
                toast.Active = false;
                buttons.Active = price.Active = true;
                FillPrice();
                // Without cards on show the player goes back to the counter. When buying again
                // fails, the panel is still open from the round before and stays.
                if (!mOutcomePanel.Active) OnBtnOK();
                EventMgr.Raise(EID_DRAWCARD_RESP, 0);
            }
        }
    }

    IEnumerator Drink()
    {
        TopMenu.IfAlive()?.Active = false;
        toast.Active = true;
        foreach (var (mug, mirrored) in new[] { ("Left", true), ("Right", false) })
            toast.Find<Picture>(mug)?.Sprite = Sprites.Find(IsGold(mCurrentLotteryType) ? "symbols:stamina" : "symbols:bottle");
        motion.Play("DrawCard");
        yield return null;
        // longestToast bounds the wait, so the round goes on even if the animation does not get to
        // 1.
        yield return Wait.Until(() => motion.Current.Time >= 1, longestToast);
        toast.Active = false;
    }

    public override bool ActiveAnimEffect(string effectName)
    {
        ShowEffect(IsGold(mCurrentLotteryType) ? "EFX_Chest_Low_UI_perfab" : "EFX_Chest_High_UI_perfab", toast);
        return true;
    }
    public override bool DisActiveAnimEffect(string effectName)
    {
        foreach (var light in (string[])["EFX_Chest_Low_UI_perfab", "EFX_Chest_High_UI_perfab"]) toast.Find(light)?.Active = false;
        return true;
    }

    IEnumerator Turn(ProtoGetLotteryInfo reply)
    {
        var count = reply.Draws.Length;
        var more = VirtualItem.Creator(reply.add.item_id, reply.add.item_type, count);
        ItemCell.Fill(gift.Find("Item"), more, "");
        FillText(gift, "Text", KeywordsMgr.T("MSG_DRAWCARD_BUY_NUM_GET").Fill(count));
        FillText(gift, "Text_Num", KeywordsMgr.T("MSG_DRAWCARD_ADD_EXP_ITEM").Fill(Quality.Coloured(more), count));
        mOutcomePanel.Active = true;
        cards.Show(reply.Draws);
        yield return Wait.Seconds(0.5f);
        foreach (var (place, draw) in reply.Draws.Index())
        {
            if (cards.CellOf(place) is not { } card) continue;
            card.Get<Animator>()?.Play("Turn");
            MusicMgr.Instance?.PlayUISound(turned);
            var isHero = draw.Item.Type == (int)EItemType.FELLOW;
            // Heroes shine at any quality, other things only above 4: a hero of 4 gets the s
            // effect, an item of 4 none, and either at 5 the ss one.
            if (isHero || draw.Item.Quality > 4) ShowEffect(draw.Item.Quality > 4 ? "EFX_taskreward_huode_ss_prefab" : "EFX_taskreward_huode_s_prefab", card, 1);
            // Ten plain items take 0.5 + 10 × 0.16 + 0.3 = 2.4 seconds in all; a hero holds the
            // row up for longer, and for his reveal besides.
            yield return Wait.Seconds(isHero ? 0.9f : 0.16f);
            if (!isHero) continue;
            yield return Reveal.Hero(this, draw.Item.ID, draw.Known);
            if (!draw.Known) continue;
            yield return Wait.Seconds(0.2f);
            // The card of a hero already known shows him first and then his souls, whose ID is his
            // own plus SoulOffset.
            FillFace(card, VirtualItem.Creator(draw.Item.ID + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, Intake.Stones(draw.Item.ID)));
        }
        yield return Wait.Seconds(0.3f);
    }

    static void FillFace(Node card, VirtualItem item)
    {
        // Quality 0 borrows the border and halo of 1, and 8 those of 6.
        var (face, quality) = (card.Find("Face")!, Math.Clamp(item.Quality, 1, 6));
        ItemCell.Fill(face, item, item.Type == (int)EItemType.FELLOW ? "" : null);
        Looks.Put(face.Find<Picture>("ImgFrame"), Looks.Frames, $"border_hero_{quality}");
        card.Find<Picture>("Light")?.Sprite = Sprites.Find($"halo_{quality}");
        card.Find("Light")?.Active = quality > 2;
    }

    /// <summary>What the same once more would cost.</summary>
    void FillPrice()
    {
        // Serve asks for this after the round, so a free draw just used up now shows its price: 5
        // vouchers against a price of 1 read "5/1".
        var type = mCurrentLotteryType;
        FillText(mBuyAgain.Node, "LblCheck", KeywordsMgr.T("MSG_DRAWCARD_BUYAGAIN").Fill(Count(type)));
        FillText(price, "LblPrice", IsFree(type) ? KeywordsMgr.T("STR_FREE") : IsGold(type) ? $"{Vouchers}/{Price(type)}" : $"{Price(type)}");
        price.Find<Picture>("ImgCurrency")?.Sprite = Sprites.Find(IsGold(type) ? "symbols:ticket" : "symbols:diamond");
    }

    [Click("OutcomePanel/GrpButton/BtnOK")]
    void OnBtnOK()
    {
        mOutcomePanel.Active = false;
        friends.Active = true;
        motion.Play("DrawCardEnd");
        SubFillFreeContent();
        FillRemainCountToGetFellow();
        Run(ShowCritEffect());
    }
}
