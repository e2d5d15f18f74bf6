namespace Velmora.Game;

/// <summary>The gem exchange: gems asleep on their pillows, and salt that wakes them.</summary>
[Page(PAGE_ID_EXCHANGE_GEM, "ui/treasure:TreasureChangeUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIExchangeGemPage : UIBasePage
{
    [Widget("GrpSell")] readonly Node grpSell = null!;

    Cells<ShopItem> cells = null!;
    HowMany panel = null!;

    static ShopData Shop => Player.Shop;
    static List<ShopItem> Goods => Shop.GetShopItems(ShopData.TypeBox) ?? [];

    protected override void InitializePage()
    {
        base.InitializePage();
        panel = new(this, grpSell, (good, _) => Buy(good));
        cells = Cells<ShopItem>("ContentPanel/ScrollRectContent", good => good.Index, Fill);
        if (Template.Find("ContentPanel/GrpCurrency/ImgCurrency") is { } salt)
            SetButtonEventListener(salt, () => UIMessage.Instance.ShowDetailInfoByID((int)EItemID.WAKE_DUST, salt));
        Listen(this, EID_SHOP_LIST_INFO, _ =>
        {
            Refill(this, FillItemList);
            EventMgr.Raise(EID_GEM_CONSUME_CHANGE, 0);
        });
        Refills(FillItemList, EID_UI_REFRESH);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => Shop.RequestShopList(ShopData.TypeBox));
        FillItemList();
        Show();
    }

    void FillItemList()
    {
        cells.Show(Goods);
        FillText(Template, "ContentPanel/GrpCurrency/LblCurrencyNum", Player.WakeDust);
        panel.Keep(Goods);
    }

    void Fill(Cell cell, ShopItem good)
    {
        var price = good.Prices.FirstOrDefault() ?? new(0, 0, 0);
        cell.Text("item/LblItemName", Quality.Coloured(good));
        ItemCell.Fill(cell["item/item"], good);
        cell.Show("item/ImgSaleBar", good.IsReduced);
        cell.Text("item/ImgSaleBar/Text", good.Reduction);
        UIUtility.FillSpesialIcon(price.ID, cell["item/GrpCost/ImgCurrencyIcon"]?.Get<Picture>());
        cell.Text("item/GrpCost/LblPrice", Toned.Price(price.ID, price.Type, price.Count));
        cell.Tap("item", () => OnClickItem(good));
    }

    void OnClickItem(ShopItem good)
    {
        if (good.Left == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_SHOP_SOLD_OUT"));
        else if (Costs.Missing(good.Prices) is { } lack) Tell(lack);
        else panel.Ask(good);
    }

    static void Tell(Costs.Lack lack)
    {
        if (lack.ID == (int)EItemID.WAKE_DUST) UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.WAKE_DUST_NOT_ENOUGH);
        else if (!lack.Offer()) Pages.MessagePopUp(lack.Text);
    }

    void Buy(ShopItem good)
    {
        if (Costs.Missing(good.Prices) is { } lack) Tell(lack);
        else Ask(() => Shop.SellItem(ShopData.TypeBox, good.ShopItemsIndex, good.Count));
    }

    [Click("ContentPanel/BtnClose")] void OnClickCloseExchange() => Close();
}
