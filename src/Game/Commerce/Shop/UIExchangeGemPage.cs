namespace Velmora.Game;

/// <summary>The gem exchange: gems asleep on their pillows, and salt that wakes them.</summary>
[Page(PAGE_ID_EXCHANGE_GEM, "ui/treasure:TreasureChangeUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIExchangeGemPage : UIBasePage
{
    const int full = 10;
    const string asked = "GrpSell/ImgFrame/";

    [Widget("GrpSell")] readonly Node SellPage = null!;

    Cells<ShopItem> cells = null!;
    (int Good, int Place)? mCurShopItem;

    static ShopData Shop => Player.Shop;
    static List<ShopItem> Goods => Shop.GetShopItems(ShopData.TypeBox) ?? [];
    ShopItem? Chosen => Goods.Find(good => (good.ShopItemID, good.Index) == mCurShopItem);

    protected override void InitializePage()
    {
        base.InitializePage();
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
        if (Chosen is null) SellPage.Active = false;
        else FillText(Template, asked + "GrpItem/Amount", KeywordsMgr.T("MSG_SHOP_HAVE") + Player.GetItemCount(Chosen.ID));
    }

    /// <summary>With what is taken off.</summary>
    static ItemData Price(ShopItem good) => good.Prices.FirstOrDefault() ?? new(0, 0, 0);

    void Fill(Cell cell, ShopItem good)
    {
        var price = Price(good);
        cell.Text("item/LblItemName", Quality.Coloured(good));
        ItemCell.Fill(cell["item/item"], good);
        cell.Show("item/ImgSaleBar", good.IsReduced);
        cell.Text("item/ImgSaleBar/Text", $"-{100 - good.Discount * full:0}%");
        UIUtility.FillSpesialIcon(price.ID, cell["item/GrpCost/ImgCurrencyIcon"]?.Get<Picture>());
        cell.Text("item/GrpCost/LblPrice", Toned.Price(price.ID, price.Type, price.Count));
        cell.Tap("item", () => OnClickItem(good));
    }

    void OnClickItem(ShopItem good)
    {
        if (Costs.Missing([Price(good)]) is { } lack) { Tell(lack); return; }
        mCurShopItem = (good.ShopItemID, good.Index);
        var price = Price(good);
        ItemCell.Fill(Template.Find(asked + "GrpItem/Item"), good);
        FillText(Template, asked + "GrpItem/Name", Quality.Coloured(good));
        FillText(Template, asked + "GrpItem/LblDescribe", good.Description);
        UIUtility.FillSpesialIcon(price.ID, Template.Find<Picture>(asked + "GrpCost/Coin"));
        FillText(Template, asked + "GrpCost/Amount", price.Count);
        FillItemList();
        SellPage.Active = true;
    }

    static void Tell(Costs.Lack lack)
    {
        if (lack.ID == (int)EItemID.WAKE_DUST) UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.WAKE_DUST_NOT_ENOUGH);
        else if (!lack.Offer()) Pages.MessagePopUp(lack.Text);
    }

    [Click(asked + "BtnBuy")]
    void OnBtnBuy()
    {
        if (Chosen is not { } good) return;
        if (Costs.Missing([Price(good)]) is { } lack) Tell(lack);
        else Ask(() => Shop.SellItem(ShopData.TypeBox, good.ShopItemsIndex, good.Count));
    }

    [Click(asked + "BtnClose")] void OnClickCloseSellPageButton() => SellPage.Active = false;
    [Click("ContentPanel/BtnClose")] void OnClickCloseExchange() => Close();
}
