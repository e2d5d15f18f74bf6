/*
 * Sells gold, stamina and energy for credits through one shared dialog. A MoneyOffer describes
 * what differs as functions and event ids, and BuyMoneyPage shows it, checks the daily limit and
 * the player's credit, and sends the request. The result arrives separately, as the offer's Done
 * event, which leads to Bought in the page of that currency. Each of these pages then tells the
 * player and calls FillInfo, so that count and price move on.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>Sells one kind of money for credits, some times a day.</summary>
sealed class MoneyOffer
{
    public required EItemID Item;
    /// <summary>
    /// These are functions because the offers are static and outlive a dialog: each call reads the
    /// counters and limits of that moment.
    /// </summary>
    public required Func<int> Used, Allowed, Gain;
    public required Func<VipData, int, int> Price;
    public required Action<VipData> Request;
    public required int Done;
    public required string NoMore;
    /// <summary>Tells whoever comes for lack of it how much it takes, and how much he has.</summary>
    public string Short = "";

    static LocalPlayerInfoData Player => GameMgr.Player;

    public static readonly MoneyOffer
        Gold = new()
        {
            Item = EItemID.GOLD, Used = () => Player.GoldBuyCnt, Allowed = () => Player.VIP.CurVipItem.BuyGoldCnt,
            Gain = () => PurchaseRules.Gulls(Player.Level, Player.GoldBuyCnt),
            Price = (vip, used) => vip.GetBuyGoldCCost(used), Request = vip => vip.RequestBuyGold(), Done = EID_BUY_GOLD_SUCCESS,
            NoMore = "MSG_MAX_GOLD_TIME", Short = "MSG_GULLS_NEEDED",
        },
        Stamina = new()
        {
            Item = EItemID.STAMINA, Used = () => Player.StaminaBuyCnt,
            Allowed = () => Player.VIP.CurVipItem.BuyStaminaCnt, Gain = () => PurchaseRules.Wind,
            Price = (vip, used) => vip.GetStaminaCost(used), Request = vip => vip.RequestBuyStamina(), Done = EID_BUY_STAMINA_SUCCESS,
            NoMore = "MSG_MAX_STAMINA_TIME", Short = "MSG_WIND_NEEDED",
        },
        Energy = new()
        {
            Item = EItemID.ENEGY, Used = () => Player.EnergyBuyCnt, Allowed = () => Player.VIP.CurVipItem.BuyEnergyCnt,
            Gain = () => PurchaseRules.Oil,
            Price = (vip, used) => vip.GetBuyEnergyCost(used), Request = vip => vip.RequestBuyEnergy(), Done = EID_BUY_ENERGY_SUCCESS,
            NoMore = "MSG_MAX_ENERGY_TIME", Short = "MSG_OIL_NEEDED",
        };
}

/// <summary>The look and the buttons that all of them share.</summary>
public abstract class BuyMoneyPage : UIDialogPage
{
    /// <summary>
    /// Stays 0 when the opener passes nothing, and then no shortage is shown.
    /// </summary>
    [Opened("needed")] readonly int needed;

    Node frame = null!;
    private protected abstract MoneyOffer Offer { get; }
    protected static VipData Vip => Player.VIP;
    /// <summary>
    /// Worked out at each read from the purchases already made, so the check on a click uses the
    /// current price and not the one last drawn.
    /// </summary>
    int Price => Offer.Price(Vip, Offer.Used());

    protected Node Frame => frame;

    protected override void InitializePage()
    {
        base.InitializePage();
        // Searches hidden nodes too, and throws if the template has no GrpFrame. The lines below
        // and FillInfo rely on it.
        frame = Template.Tree(inactive: true).First(node => node.Name == "GrpFrame");
        SetButtonEventListener(frame.Find<Button>("BtnBuy"), OnClickBtnOK);
        // Code 0 alone counts as a purchase; for other codes Bought is not called.
        Listen(this, Offer.Done, e => { if (e.Code == 0) Bought(); });
        Listen(this, EID_UI_REFRESH, e => { if (e.Code == 0) Refill(this, FillInfo); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillInfo();
        Show();
    }

    protected virtual void FillInfo()
    {
        // With 5 allowed and 2 used the hint reads "3/5"; at 5 used it reads "0/5" and is marked
        // as short.
        var (used, allowed, price) = (Offer.Used(), Offer.Allowed(), Price);
        FillText(frame, "LblTimeHint", Toned.Short($"{allowed - used}/{allowed}", used >= allowed));
        FillText(frame, "ImgCurrency0/LblNum", Toned.Price(price, Player.Credit));
        FillText(frame, "ImgCurrency1/LblNum", Offer.Gain());
        var held = Currency.Held((int)Offer.Item);
        // For 500 needed and 300 held the text names both numbers. Once enough is held it is
        // emptied, so an old hint does not linger after a purchase.
        FillText(frame, "Needed", needed > held ? KeywordsMgr.T(Offer.Short).Fill(needed, held) : "");
        if (frame.Find("Image/ImgItem") is { } item)
            SetButtonEventListener(item, () => UIMessage.Instance.ShowDetailInfoByID((int)Offer.Item, item));
    }

    void OnClickBtnOK()
    {
        // Credit equal to the price is enough. The two checks are separate, so a player who lacks
        // both purchases and credit is told of both.
        var (left, rich) = (Offer.Used() < Offer.Allowed(), Player.Credit >= Price);
        if (left && rich) { Buy(); return; }
        if (!left) Pages.MessagePopUp(KeywordsMgr.T(Offer.NoMore));
        if (!rich) TellPoor();
    }

    /// <summary>
    /// Sending is not success: the reply is not read here but comes back through the Done event.
    /// </summary>
    protected virtual void Buy() => AskAndWait(() => { Offer.Request(Vip); return true; });
    protected virtual void TellPoor() => UITipsMgr.Instance.OfferGlints();
    protected abstract void Bought();
}

[Page(PAGE_ID_BUY_GOLD, "ui/commprefab:PopupBuyGold", Enter.Grow, Leave.Fade)]
public sealed class UIBuyGoldPage : BuyMoneyPage
{
    private protected override MoneyOffer Offer => MoneyOffer.Gold;

    protected override void Bought() => Run(PopUp());
    IEnumerator PopUp()
    {
        // A factor of 1 is the plain case and gets no message of its own. Any other is announced
        // first, 3 as "3" followed by the text, and the usual message comes half a second later.
        if (Vip.GoldCritical != 1) Pages.MessagePopUp(Vip.GoldCritical + KeywordsMgr.T("MSG_SHOP_BUY_GOLD"));
        yield return Wait.Seconds(0.5f);
        Pages.MessagePopUp(KeywordsMgr.T("MSG_BUY_GOLD_GET"));
        FillInfo();
    }
}

[Page(PAGE_ID_BUY_ENERGY, "ui/commprefab:PopupBuyEnergy", Enter.Grow, Leave.Fade)]
public sealed class UIBuyEnegyPage : BuyMoneyPage
{
    private protected override MoneyOffer Offer => MoneyOffer.Energy;

    protected override void Bought()
    {
        Pages.MessagePopUp(KeywordsMgr.T("MSG_BUY_ENERGY_GET"));
        FillInfo();
    }
}

[Page(PAGE_ID_BUY_STAMINA, "ui/commprefab:PopupBuyPhysical", Enter.Grow, Leave.Fade)]
public sealed class UIBuyStaminaPage : BuyMoneyPage
{
    private protected override MoneyOffer Offer => MoneyOffer.Stamina;

    protected override void FillInfo()
    {
        base.FillInfo();
        // At the maximum the buy button gives way to the notice. Both are set each time, so the
        // button returns once stamina has been spent.
        var full = Player.CurrentStamina >= LocalPlayerInfoData.MAX_STAMINA;
        Frame.Find(" UpperLimit")?.Active = full;
        Frame.Find("BtnBuy")?.Active = !full;
    }

    // Nothing is poured away unasked.
    protected override void Buy()
    {
        // Reaching the maximum exactly needs no question. If it were 200, buying 10 at 190 would
        // go straight through, while buying 20 would ask first and send the request from the
        // confirmation's callback.
        if (Player.CurrentStamina + Offer.Gain() <= LocalPlayerInfoData.MAX_STAMINA) base.Buy();
        else Pages.Confirm(KeywordsMgr.T("MSG_BUY_STAMINA_WILL_OVERFLOW"), () => base.Buy());
    }
    protected override void TellPoor() => UITipsMgr.Instance.OfferGlints();

    protected override void Bought()
    {
        Pages.MessagePopUp(KeywordsMgr.T("MSG_BUY_STAMINA_GET"));
        FillInfo();
    }
}
