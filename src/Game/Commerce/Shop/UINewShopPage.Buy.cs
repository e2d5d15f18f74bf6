namespace Velmora.Game;

// How many, and whether the player can pay.
partial class UINewShopPage
{
    [Widget("GrpSell")] readonly Node mCommonInfoGo = null!;
    [Widget("GrpSell/ImgFrame/ImgOperateInfoBG")] readonly Quantity quantity = null!;
    [Widget("GrpSell/ImgFrame/GrpCosts/GrpCost{i}", Count = 2)] readonly Node[] costs = [];
    [Widget("GrpSell/ImgFrame/BtnBuy")] readonly Button btnBuy = null!;

    ShopItem? mCurShopItem;

    void PreparePanel()
    {
        mCommonInfoGo.Active = false;
        quantity.Changed.Add(_ => FillCosts());
        quantity.Refused.Add(most => Pages.MessagePopUp(KeywordsMgr.T(most ? "MSG_SHOP_BUY_MAX" : "MSG_INVENTORY_SELL_MIN")));
    }

    void OnBtnItem(ShopItem good)
    {
        if (Kind.Counted ? good.Left == 0 : good.IsSold) return;
        if (!Kind.Counted) { Buy(good, 1); return; }
        mCurShopItem = good;
        var frame = mCommonInfoGo.Find("ImgFrame/GrpItem")!;
        var mark = ShopMark.Of(good, mActors);
        ItemCell.Fill(frame.Find("Item"), good, good.Count == 1 ? "" : null);
        FillText(frame, "Name", Quality.Coloured(good));
        FillText(frame, "Amount", KeywordsMgr.T("MSG_SHOP_HAVE")
            + (ShopMark.Pieces(good) is null ? $"{Player.GetItemCount(good.ID, good.Type)}" : ShopMark.Progress(good)));
        FillText(frame, "LblDescribe", UIUtility.TransformTextColorTag(good.Description, good.Quality));
        FillText(frame, "LblDescribeSpecial", mark.Type switch
        {
            ShopMark.TypeExclusive => KeywordsMgr.T("MSG_SHOP_EXCLUSIVE") + mark.Names,
            ShopMark.TypeRelation_A or ShopMark.TypeRelation_S => KeywordsMgr.T("MSG_SHOP_RELATION") + mark.Names,
            _ => "",
        });
        mCommonInfoGo.Active = true;
        FillInfoBottom();
        quantity.Value = 1;
    }

    void FillInfoBottom()
    {
        if (mCurShopItem is not { } good) return;
        quantity.Most = Math.Min(Costs.Most(good.Prices), good.Left / Step(good));
        FillCosts();
    }

    void FillCosts()
    {
        if (mCurShopItem is not { } good) return;
        foreach (var (place, node) in costs.Index())
        {
            node.Active = place < good.Prices.Length;
            if (!node.Active) continue;
            var price = good.Prices[place];
            UIUtility.FillSpesialIcon(price.ID, node.Find<Picture>("Coin"));
            FillText(node, "Amount", Toned.Price(price.ID, price.Type, (long)price.Count * quantity.Value));
        }
        btnBuy.Node.Get<Picture>()?.Grey = Costs.Missing(good.Prices) is not null;
    }

    [Click("GrpSell/ImgFrame/BtnClose")]
    void OnBtnExit()
    {
        mCommonInfoGo.Active = false;
        mCurShopItem = null;
    }

    [Click("GrpSell/ImgFrame/BtnBuy")] void OnBtnBuy() { if (mCurShopItem is { } good) Buy(good, quantity.Value); }

    void Buy(ShopItem good, int number)
    {
        if (Costs.Missing(good.Prices, number) is { } lack) { TellShort(lack); return; }
        OnBtnExit();
        if (Shop.SecondsLeft(mShopType) == 0)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_SHOP_CHANGED"));
            FillItemList();
            return;
        }
        MusicMgr.Instance?.PlayUISound("Audio_Coin");
        var bought = Kind.Counted ? number * Step(good) : good.Count;
        if (Ask(() => Shop.SellItem(mShopType, good.ShopItemsIndex, bought)) != RPCCallRecord.Sent
            || !mNeedItemDic.TryGetValue(good.ID, out var needed)) return;
        if (needed > bought) mNeedItemDic[good.ID] = needed - bought; else mNeedItemDic.Remove(good.ID);
    }

    static void TellShort(Costs.Lack lack) { if (!lack.Offer()) Pages.MessagePopUp(lack.Text); }

    /// <summary>The shelves were filled anew. The panel stays with what it was opened for, or goes with it.</summary>
    void KeepPanel()
    {
        if (mCurShopItem is not { } before) return;
        mCurShopItem = GetCurrentShowList()
            .FirstOrDefault(good => good.ShopItemID == before.ShopItemID && good.Index == before.Index && good.Left > 0);
        if (mCurShopItem is null) OnBtnExit(); else FillInfoBottom();
    }
}
