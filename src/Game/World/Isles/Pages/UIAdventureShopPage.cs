namespace Velmora.Game;

/// <summary>Emeric's chart shop: good things for old charts.</summary>
[Page(PID_ADVENTURE_SHOP, "ui/adventure:AdventureShopUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIAdventureShopPage : UIBasePage
{
    const int type = ShopData.TypeAdventure, here = 1, gone = 2, tabs = 3, confirmed = 1;
    const string main = "ImgFrame/", panel = main + "GrpSell/ImgFrame/";

    [Widget("GrpTap/Tab{i}", Count = tabs)] readonly Toggle[] toggles = [];
    [Widget(main + "GrpSell")] readonly Node sell = null!;
    [Widget(panel + "ImgOperateInfoBG")] readonly Quantity quantity = null!;
    [Widget(main + "LblNothing")] readonly Node nothing = null!;
    Cells<ShopItem> wares = null!;
    ShopItem? chosen;
    int tab;

    static ShopData Shop => Player.Shop;
    static int MostRefreshes => ShopKind.Of(type).MostRefreshes;
    static int Refreshes => Shop.GetTotalRefreshCount(type);

    protected override void InitializePage()
    {
        base.InitializePage();
        wares = Cells<ShopItem>(main + "ScrollRectContent", good => good, Fill, "ItemTemplate");
        sell.Active = false;
        quantity.Changed.Add(_ => FillTotal());
        quantity.Refused.Add(most => Pages.MessagePopUp(KeywordsMgr.T(most ? "MSG_INVENTORY_SELL_MAX" : "MSG_INVENTORY_SELL_MIN")));
        foreach (var (place, toggle) in toggles.Index())
        {
            toggle.IsOn = place == 0;
            SetToggleEventListener(toggle, on => { if (on && place != tab) Turn(place); });
        }
        Listen(this, EID_SHOP_LIST_INFO, _ => Refill(this, FillItemList));
        Refills(() => { wares.Refresh(); FillRefreshCost(); }, EID_UI_REFRESH, EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_LIST);
        EventMgr.Raise(EID_ADVENTURE_SHOP_OPEN_OR_CLOSE, here);
    }

    protected override void FillContent()
    {
        base.FillContent();
        IslandGoods.Learn();
        Ask(() => Shop.RequestShopList(type));
        FillItemList();
        Show();
    }

    void Turn(int to)
    {
        tab = to;
        FillItemList();
        if (wares.Items.Count > 0) wares.ScrollTo(wares.Items[0]);
    }

    void FillItemList()
    {
        wares.Show((Shop.GetShopItems(type) ?? []).Where(good => IslandGoods.TabOf(good) == tab));
        nothing.Active = wares.Items.Count == 0 && Shop.GetShopListState(type);
        FillRefreshCost();
        // The panel stays with what it was opened for, as long as there is any of it.
        if (chosen is not { } before) return;
        chosen = Shop.GetShopItems(type)?.Find(good => good.ShopItemID == before.ShopItemID && good.Left > 0);
        if (chosen is null) sell.Active = false; else FillPanel(chosen);
    }

    void Fill(Cell cell, ShopItem good)
    {
        var (locked, sold) = (IslandGoods.Lock(good), good.Left == 0);
        ItemCell.Fill(cell["Item"], good, good.Count == 1 ? "" : null);
        cell.Text("LblName", Quality.Coloured(good));
        cell.Node.Find<Picture>("Light")?.Sprite = Sprites.Find($"glow_{good.Quality}");
        cell.Text("LblLeft", KeywordsMgr.T("MSG_SHOP_HAVE") + ShortNumber.Thousands(Costs.Held(good.ID, good.Type)));
        cell.Show("ImgSaleBar", good.BuyItemMaxNum != ShopItem.Unlimited && !sold);
        cell.Text("ImgSaleBar/Text", KeywordsMgr.T("MSG_SHOP_ITEM_REST").Fill(good.Left));
        cell.Show("GrpNeed", locked is not null);
        cell.Text("GrpNeed/Text", locked ?? "");
        cell.Show("GrpAnims", sold && locked is null);
        if (good.Prices is [var price, ..])
        {
            UIUtility.FillSpesialIcon(price.ID, cell.Node.Find<Picture>("BtnBuy/Price/ImgIcon"));
            cell.Text("BtnBuy/Price/LblNumber", price.Count);
        }
        cell.Node.Find<Button>("BtnBuy")?.Interactable = locked is null && !sold;
        cell.Tap("BtnBuy", () => OnClickItem(good));
    }

    void OnClickItem(ShopItem good)
    {
        if (Costs.Missing(good.Prices) is { } lack) { Pages.MessagePopUp(lack.Text); return; }
        chosen = good;
        sell.Active = true;
        FillPanel(good);
        quantity.Value = 1;
    }

    void FillPanel(ShopItem good)
    {
        ItemCell.Fill(Template.Find(panel + "GrpItem/Item"), good, good.Count == 1 ? "" : null);
        FillText(Template, panel + "GrpItem/Name", Quality.Coloured(good));
        FillText(Template, panel + "GrpItem/Amount", KeywordsMgr.T("MSG_SHOP_HAVE") + Costs.Held(good.ID, good.Type));
        FillText(Template, panel + "Amount_left", good.BuyItemMaxNum == ShopItem.Unlimited ? ""
            : KeywordsMgr.T("ADVENTURE_SHOP_ITEM_REMAIN_COUNT").Fill(good.Left));
        FillText(Template, panel + "GrpItem/LblDescribe", UIUtility.TransformTextColorTag(good.Description, good.Quality));
        quantity.Most = Math.Min(Costs.Most(good.Prices), good.Left);
        FillTotal();
    }

    void FillTotal()
    {
        if (chosen?.Prices is not [var price, ..]) return;
        UIUtility.FillSpesialIcon(price.ID, Template.Find<Picture>(panel + "GrpCost/Coin"));
        FillText(Template, panel + "GrpCost/Amount", price.Count * quantity.Value);
    }

    [Click(panel + "BtnClose")]
    void OnClickCloseSellPageButton()
    {
        sell.Active = false;
        chosen = null;
    }

    [Click(panel + "BtnBuy")]
    void OnClickBuyButton()
    {
        if (chosen is not { } good) return;
        if (Costs.Missing(good.Prices, quantity.Value) is { } lack) { Pages.MessagePopUp(lack.Text); return; }
        var count = quantity.Value;
        OnClickCloseSellPageButton();
        Ask(() => Shop.SellItem(type, good.ShopItemsIndex, count));
    }

    void FillRefreshCost()
    {
        FillText(Template, main + "ImgRefreshBG/Times", KeywordsMgr.T("MSG_SHOP_ITEM_REST").Fill(Math.Max(MostRefreshes - Refreshes, 0)));
        if (Shop.RefreshPrice(type, items: false) is not { Cost: var cost }) return;
        UIUtility.FillSpesialIcon(cost.ID, Template.Find<Picture>(main + "ImgRefreshBG/BtnRefresh/Price/ImgIcon"));
        FillText(Template, main + "ImgRefreshBG/BtnRefresh/Price/LblNumber", cost.Count);
    }

    [Click(main + "ImgRefreshBG/BtnRefresh")]
    void OnClickRefresh()
    {
        if (Refreshes >= MostRefreshes || Shop.RefreshPrice(type, items: false) is not { } price)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_SHOP_NOT_COUNT_REFRESH"));
            return;
        }
        if (Costs.Missing([price.Cost]) is { } lack) { lack.Offer(); return; }
        Pages.MessageDialog(KeywordsMgr.T("MSG_SHOP_REFRESH").Fill(price.Cost.Count, Quality.Coloured(VirtualItem.Creator(price.Cost))),
            KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_RETURN"), button =>
        {
            if (button == confirmed) Ask(() => Shop.RequestShopRefresh(type, price.Kind));
        }, true);
    }

    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened) EventMgr.Raise(EID_ADVENTURE_SHOP_OPEN_OR_CLOSE, gone);
        return base.Close(parameter);
    }
}
