/*
 * Runs the shop page for one ShopData type, its goods divided among three tabs. FillContent
 * requests the list and meanwhile draws what ShopData already holds; the list event and the tabs
 * draw it again through FillItemList. A purchase goes from a cell's button through OnClickItem to
 * the quantity panel, which was given Buy as its callback. Other code learns of opening and
 * closing through an event that carries here or gone.
 */
namespace Velmora.Game;

/// <summary>Emeric's chart shop: good things for old charts.</summary>
[Page(PID_ADVENTURE_SHOP, "ui/adventure:AdventureShopUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIAdventureShopPage : UIBasePage
{
    const int type = ShopData.TypeAdventure, here = 1, gone = 2, tabs = 3;
    const string main = "ImgFrame/";

    [Widget("GrpTap/Tab{i}", Count = tabs)] readonly Toggle[] toggles = [];
    [Widget(main + "GrpSell")] readonly Node sell = null!;
    [Widget(main + "LblNothing")] readonly Node nothing = null!;
    Cells<ShopItem> wares = null!;
    HowMany panel = null!;
    /// <summary>
    /// Index of the chosen tab, compared with IslandGoods.TabOf. It starts at 0, in step with the
    /// toggle switched on in InitializePage.
    /// </summary>
    int tab;

    static ShopData Shop => Player.Shop;
    static int MostRefreshes => ShopKind.Of(type).MostRefreshes;
    static int Refreshes => Shop.GetTotalRefreshCount(type);

    protected override void InitializePage()
    {
        base.InitializePage();
        wares = Cells<ShopItem>(main + "ScrollRectContent", good => good, Fill, "ItemTemplate");
        panel = new(this, sell, Buy);
        foreach (var (place, toggle) in toggles.Index())
        {
            // Set before the listener is attached, so that the first state does not count as a
            // turn.
            toggle.IsOn = place == 0;
            // Being switched off, or on for the tab already shown, is ignored; otherwise the list
            // would be filled and scrolled for nothing.
            SetToggleEventListener(toggle, on => { if (on && place != tab) Turn(place); });
        }
        // A new list has to be sorted into tabs again. The events of the next line redraw the same
        // goods, as their locks, prices and held amounts may look different now.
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
        // Back to the top after a turn; an empty tab has no first item to scroll to.
        if (wares.Items.Count > 0) wares.ScrollTo(wares.Items[0]);
    }

    void FillItemList()
    {
        wares.Show((Shop.GetShopItems(type) ?? []).Where(good => IslandGoods.TabOf(good) == tab));
        // An empty tab is not enough: while GetShopListState is false the notice stays away.
        nothing.Active = wares.Items.Count == 0 && Shop.GetShopListState(type);
        FillRefreshCost();
        // Gets the goods of all tabs, not just those shown.
        panel.Keep(Shop.GetShopItems(type) ?? []);
    }

    void Fill(Cell cell, ShopItem good)
    {
        // locked is the text of the reason, or null if the good is open to the player.
        var (locked, sold) = (IslandGoods.Lock(good), good.Left == 0);
        ItemCell.Fill(cell["Item"], good, good.Count == 1 ? "" : null);
        cell.Text("LblName", Quality.Coloured(good));
        cell.Node.Find<Picture>("Light")?.Sprite = Sprites.Find($"glow_{good.Quality}");
        cell.Text("LblLeft", KeywordsMgr.T("MSG_SHOP_HAVE") + ShortNumber.Thousands(Costs.Held(good.ID, good.Type)));
        cell.Show("ImgSaleBar", good.BuyItemMaxNum != ShopItem.Unlimited && !sold);
        cell.Text("ImgSaleBar/Text", KeywordsMgr.T("MSG_SHOP_ITEM_REST").Fill(good.Left));
        cell.Show("GrpNeed", locked is not null);
        cell.Text("GrpNeed/Text", locked ?? "");
        // A lock goes before a sale: a good that is both locked and sold out shows only its lock.
        cell.Show("GrpAnims", sold && locked is null);
        // Only the first price is drawn, while OnClickItem and Buy hand the whole list to
        // Costs.Missing.
        if (good.Prices is [var price, ..])
        {
            UIUtility.FillSpesialIcon(price.ID, cell.Node.Find<Picture>("BtnBuy/Price/ImgIcon"));
            cell.Text("BtnBuy/Price/LblNumber", sold ? price.Count : Toned.Price(price.ID, price.Type, price.Count));
        }
        cell.Node.Find<Button>("BtnBuy")?.Interactable = locked is null && !sold;
        cell.Tap("BtnBuy", () => OnClickItem(good));
    }

    void OnClickItem(ShopItem good)
    {
        if (Costs.Missing(good.Prices) is { } lack) { Pages.MessagePopUp(lack.Text); return; }
        FillText(sell, "ImgFrame/Amount_left", good.BuyItemMaxNum == ShopItem.Unlimited ? ""
            : KeywordsMgr.T("ADVENTURE_SHOP_ITEM_REMAIN_COUNT").Fill(good.Left));
        panel.Ask(good);
    }

    void Buy(ShopItem good, int count)
    {
        // Asked again with the chosen count, since means that suffice in OnClickItem may not cover
        // several pieces.
        if (Costs.Missing(good.Prices, count) is { } lack) { Pages.MessagePopUp(lack.Text); return; }
        panel.Close();
        Ask(() => Shop.SellItem(type, good.ShopItemsIndex, count));
    }

    void FillRefreshCost()
    {
        // How often he has had new goods today, the server tells together with these.
        FillText(Template, main + "ImgRefreshBG/Times", Shop.RefreshCount.ContainsKey(type)
            ? KeywordsMgr.T("MSG_SHOP_ITEM_REST").Fill(Math.Max(MostRefreshes - Refreshes, 0)) : "");
        var price = Shop.RefreshPrice(type, items: false)?.Cost;
        foreach (var part in (string[])["ImgIcon", "LblNumber"])
            Template.Find($"{main}ImgRefreshBG/BtnRefresh/Price/{part}")?.Active = price is not null;
        // Without a price the icon and number were hidden above, and there is nothing to fill in.
        if (price is not { } cost) return;
        UIUtility.FillSpesialIcon(cost.ID, Template.Find<Picture>(main + "ImgRefreshBG/BtnRefresh/Price/ImgIcon"));
        FillText(Template, main + "ImgRefreshBG/BtnRefresh/Price/LblNumber", Toned.Price(cost.ID, cost.Type, cost.Count));
    }

    [Click(main + "ImgRefreshBG/BtnRefresh")]
    void OnClickRefresh()
    {
        // A used-up limit and a missing price end in the same message.
        if (Refreshes >= MostRefreshes || Shop.RefreshPrice(type, items: false) is not { } price)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_SHOP_NOT_COUNT_REFRESH"));
            return;
        }
        if (Costs.Missing([price.Cost]) is { } lack) { lack.Offer(); return; }
        // Nothing is sent before the player agrees. The request carries the kind of the price he
        // was shown.
        Pages.Confirm(KeywordsMgr.T("MSG_SHOP_REFRESH").Fill(price.Cost.Count, Quality.Coloured(VirtualItem.Creator(price.Cost))),
            () => Ask(() => Shop.RequestShopRefresh(type, price.Kind)), "BTN_OK", "BTN_RETURN");
    }

    public override int Close(JsonValue? parameter = null)
    {
        // Checked before base.Close runs; a page that is not open reports nothing.
        if (IsOpened) EventMgr.Raise(EID_ADVENTURE_SHOP_OPEN_OR_CLOSE, gone);
        return base.Close(parameter);
    }
}
