namespace Velmora.Game;

/// <summary>
/// More tries for glints, at prices that rise with each: <c>new BuyTries(this, most, bought, price, buy).Show(Template)</c>.
/// </summary>
/// <param name="most">How many the player may buy in a day.</param>
/// <param name="price">Of a further one, by how many were bought before.</param>
/// <param name="stays">Whoever buys may go on buying; the page refreshes it.</param>
[Template("ui/commprefab:PopupBuyTimes")]
public sealed class BuyTries(UIBasePage page, Func<int> most, Func<int> bought, Func<int, int> price, Func<int, int> buy,
    bool stays = false) : UIBasePanel(page)
{
    [Widget("GrpFrame/ImgOperateInfoBG/ImgSellNumBG")] readonly Field field = null!;
    [Widget("GrpFrame/ImgOperateInfoBG/BtnMinus")] readonly Button minus = null!;
    [Widget("GrpFrame/ImgOperateInfoBG/BtnAdd")] readonly Button add = null!;
    int count = 1;

    int Left => Math.Max(most() - bought(), 0);
    int Cost => Enumerable.Range(bought(), count).Sum(price);

    protected override void Initialize()
    {
        // It lies over everything that the page shows.
        var surface = Body!.Need<Surface>();
        (surface.Override, surface.SortOrder) = (true, Page.SortingOrder + 3);
        Body!.Need<GraphicRaycaster>();
        field.Interactable = false;
        // Whoever was short comes back with more glints, and as a patron of a higher level, who may buy more.
        Listen(this, EID_UI_REFRESH, _ => Set(count));
        // A new day brings some for nothing.
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Hide());
    }

    protected override void Fill() => Set(1);

    void Set(int wanted)
    {
        count = Math.Clamp(wanted, 1, Math.Max(Left, 1));
        (minus.Interactable, add.Interactable) = (count > 1, count < Left);
        field.Text = $"{count}";
        Page.FillText(Body, "GrpFrame/LblTimeHint", Toned.Short($"{Left}/{most()}", Left < 1));
        Page.FillText(Body, "GrpFrame/ImgCurrency0/LblNum", Toned.Price(Cost, Player.Credit));
    }

    [Click("GrpFrame/ImgOperateInfoBG/BtnMinus")] void OnClickMinusBuyCnt() => Set(count - 1);
    [Click("GrpFrame/ImgOperateInfoBG/BtnAdd")] void OnClickAddBuyCnt() => Set(count + 1);
    [Click("GrpFrame/BtnClose")] void OnClickCloseBuyCntPart() => Hide();

    [Click("GrpFrame/BtnBuy")]
    void OnClickBuyCnt()
    {
        if (Left < count) { UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_MAX_BUY_TIME")); return; }
        if (Player.Credit < Cost) { UITipsMgr.Instance.OfferGlints(); return; }
        // A busy server has taken no order yet.
        if (Page.AskAndWait(() => buy(count)) == 0 && !stays) Hide();
    }
}
