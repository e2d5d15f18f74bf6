using System.Collections;

namespace Velmora.Game;

/// <summary>
/// A page on which something is drawn. A round is ordered, people drink to it, and then the cards are turned, one after the other. However
/// it ends, the player
/// is back where he ordered or before his cards, with everything to be touched again.
/// </summary>
public abstract partial class DrawPage : UIBasePage
{
    const double longestToast = 4;
    const string turned = "UI_Equipment_jinglian", music = "Music_Pub";
    const float flash = 1, leaving = 0.6f;
    static readonly string[] chests = ["EFX_Chest_Low_UI_perfab", "EFX_Chest_High_UI_perfab"];

    [Widget("")] readonly Animator motion = null!;
    [Widget("GrpToast")] readonly Node toast = null!;
    [Widget("OutcomePanel")] readonly Node mOutcomePanel = null!;
    [Widget("OutcomePanel/ImgFrame/GrpTen/Top")] readonly Node gift = null!;
    [Widget("OutcomePanel/GrpButton")] readonly Node buttons = null!;
    [Widget("OutcomePanel/ImgBGPrice")] readonly Node price = null!;

    Cells<Draw> cards = null!;
    DrawReply? mCurLotteryResponse;
    Routine? round;
    string mPreBgMusic = "";

    /// <summary>A round is going on.</summary>
    protected internal bool Drawing { get; private set; }
    /// <summary>The small chest stands for what costs little.</summary>
    protected virtual bool IsCheap => false;
    /// <summary>Each piece of equipment is looked at before the next card is turned; heroes always are.</summary>
    protected virtual bool ShowsPieces => false;
    /// <summary>Prices and free rounds may have changed.</summary>
    protected abstract void SubFillFreeContent();
    /// <summary>What the same once more would cost.</summary>
    protected abstract void FillAgain(Label text, Label price, Picture? currency);
    /// <summary>Orders the same once more.</summary>
    protected abstract void Again();
    /// <summary>Whatever doesn't belong beside the cards.</summary>
    protected virtual void ShowCounter(bool on) { }

    protected override void InitializePage()
    {
        base.InitializePage();
        mPreBgMusic = MusicMgr.Instance?.CurrentMusicName ?? "";
        MusicMgr.Instance?.PlayBGMusic(music);
        // Whoever was short of something may come back with it.
        Refills(PriceAgain, EID_UI_INVENTORY_REFRESH);
        cards = Cells<Draw>("OutcomePanel/ImgFrame/GrpTen/GridContent", draw => draw.Item, (cell, draw) =>
        {
            FillFace(cell.Node, draw.Item);
            cell.Node.Get<Animator>()?.Play("Back");
        });
        SetButtonEventListener(backBtn, OnBtnBack);
        // Every draw raises it, whoever has asked.
        Listen(this, EID_LOTTERY_ITEM, e => { if (Drawing && e.Data is DrawReply reply && IsOwn(reply)) mCurLotteryResponse = reply; });
    }

    private protected abstract bool IsOwn(DrawReply reply);

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => Player.Inventory.RequestItemList());
        Ask(Player.FellowInventory.RequestFellowList);
    }

    public override void Dispose()
    {
        if (IsDisposed) return;
        // Whoever is led to the login hears its music already.
        if (mPreBgMusic.Length > 0 && MusicMgr.Instance is { CurrentMusicName: music } sounds) sounds.PlayBGMusic(mPreBgMusic);
        base.Dispose();
    }

    /// <param name="drinks">Not when the cards of the last round still lie there.</param>
    protected void Draw(Func<int> request, bool drinks)
    {
        if (Drawing) return;
        mCurLotteryResponse = null;
        var favour = Favour;
        if (AskAndWait(request) != RPCCallRecord.Sent) return;
        ForgetGains(favour);
        round = Run(Serve(drinks));
    }

    IEnumerator Serve(bool drinks)
    {
        Drawing = true;
        friends.Active = buttons.Active = price.Active = false;
        // Whoever taps on from card to card, and once too often, neither opens the book of somebody new nor buys ten more.
        var touch = mOutcomePanel.Need<Group>();
        touch.Interactable = false;
        ShowCounter(false);
        EventMgr.Raise(EID_UI_REFRESH, 0);
        try
        {
            if (drinks) yield return Drink();
            while (mCurLotteryResponse is null) yield return null;
            SubFillFreeContent();
            if (mCurLotteryResponse is { Result: 0 } reply)
            {
                mFavourableQueue.Clear();
                foreach (var gain in reply.Favour.Where(gain => gain > 0)) mFavourableQueue.Enqueue(gain);
                yield return Turn(reply);
            }
        }
        finally
        {
            Drawing = false;
            if (!IsDisposed)
            {
                TopMenu.IfAlive()?.Active = true;
                toast.Active = false;
                buttons.Active = price.Active = touch.Interactable = true;
                touch.Rest(1);
                FillAgain();
                if (!mOutcomePanel.Active) OnBtnOK();
                EventMgr.Raise(EID_DRAWCARD_RESP, 0);
            }
        }
    }

    /// <summary>While the cards lie there it may change.</summary>
    protected void PriceAgain() { if (!Drawing && mOutcomePanel.Active) FillAgain(); }
    void FillAgain() =>
        FillAgain(buttons.Find<Label>("BtnBuyAgain/LblCheck")!, price.Find<Label>("LblPrice")!, price.Find<Picture>("ImgCurrency"));

    protected virtual void PrepareToast(Node toast) { }

    IEnumerator Drink()
    {
        TopMenu.IfAlive()?.Active = false;
        toast.Active = true;
        Template.Find("ImgBG")?.Active = true;
        PrepareToast(toast);
        motion.Play("DrawCard");
        yield return null;
        yield return Wait.Until(() => motion.Current.Time >= 1, longestToast);
        toast.Active = false;
    }

    public override bool ActiveAnimEffect(string effectName)
    {
        ShowEffect(chests[IsCheap ? 0 : 1], toast);
        return true;
    }
    public override bool DisActiveAnimEffect(string effectName)
    {
        foreach (var light in chests) toast.Find(light)?.Active = false;
        return true;
    }

    IEnumerator Turn(DrawReply reply)
    {
        var count = reply.Draws.Length;
        var more = VirtualItem.Creator(reply.More.item_id, reply.More.item_type, count);
        ItemCell.Fill(gift.Find("Item"), more, "");
        FillText(gift, "Text", KeywordsMgr.T("MSG_DRAWCARD_BUY_NUM_GET").Fill(count));
        FillText(gift, "Text_Num", KeywordsMgr.T("MSG_DRAWCARD_ADD_EXP_ITEM").Fill(Quality.Coloured(more), count));
        mOutcomePanel.Active = true;
        var around = mOutcomePanel.Find("ImgFrame");
        ShowEffect("fx_shenglichuxian_prefab", around, flash);
        ShowEffect("fx_TreasureWakeUp_2_prefab", around, flash);
        cards.Show(reply.Draws);
        yield return Wait.Seconds(0.5f);
        foreach (var (place, draw) in reply.Draws.Index())
        {
            if (cards.CellOf(place) is not { } card) continue;
            card.Get<Animator>()?.Play("Turn");
            MusicMgr.Instance?.PlayUISound(turned);
            var (isHero, isPiece) = (draw.Item.Type == (int)EItemType.FELLOW, ShowsPieces && draw.Item.Type == (int)EItemType.EQUIP);
            Shine(card, draw.Item);
            yield return Wait.Seconds(isHero || isPiece ? 0.9f : 0.1f);
            if (isPiece) yield return Reveal.Piece(draw.Item.ID);
            if (!isHero) continue;
            yield return Reveal.Hero(draw.Item.ID, draw.Known);
            if (!draw.Known) continue;
            yield return Wait.Seconds(0.2f);
            var souls = VirtualItem.Creator(draw.Item.ID + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, Intake.Stones(draw.Item.ID));
            FillFace(card, souls);
            Shine(card, souls);
        }
        yield return Wait.Seconds(0.3f);
    }

    /// <summary>Only in passing, or the light would hide what it falls on.</summary>
    void Shine(Node card, VirtualItem item)
    {
        EffectUtility.Instance.ShowEffectByVirtualItem(card, item, EffectCfg, Reveal.BattleGlows, Surface.Of(card)?.Order ?? 0,
            addCanvas: false);
        foreach (var name in Reveal.BattleGlows) if (card.Find(name) is { Active: true } light) ReActiveGoForTime(light, flash);
    }

    static void FillFace(Node card, VirtualItem item)
    {
        var (face, quality) = (card.Find("Face")!, Math.Clamp(item.Quality, 1, 6));
        ItemCell.Fill(face, item, item.Type is (int)EItemType.FELLOW or (int)EItemType.EQUIP ? "" : null);
        Looks.Put(face.Find<Picture>("ImgFrame"), Looks.Frames, $"border_hero_{quality}");
        card.Find<Picture>("Light")?.Sprite = Sprites.Find($"halo_{quality}");
        card.Find("Light")?.Active = quality > 2;
    }

    /// <summary>From the cards to the counter, and from there out.</summary>
    void OnBtnBack()
    {
        if (mOutcomePanel.Active && !Drawing) { OnBtnOK(); return; }
        // Whoever was still to come forward would do so in the harbour.
        round?.Stop();
        DisableGroupInteraction();
        motion.Play("DrawCardClose");
        Later(leaving, () => Close());
    }

    [Click("OutcomePanel/GrpButton/BtnBuyAgain")] void OnBtnBuyAgain() => Again();

    [Click("OutcomePanel/GrpButton/BtnOK")]
    void OnBtnOK()
    {
        mOutcomePanel.Active = false;
        Template.Find("ImgBG")?.Active = false;
        friends.Active = true;
        ShowCounter(true);
        motion.Play("DrawCardEnd");
        SubFillFreeContent();
        Run(ShowCritEffect());
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }
}
