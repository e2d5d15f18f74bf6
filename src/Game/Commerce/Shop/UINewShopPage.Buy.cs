namespace Velmora.Game;

// How many, and whether the player can pay.
partial class UINewShopPage
{
    [Widget("GrpSell")] readonly Node grpSell = null!;

    HowMany panel = null!;

    void OnBtnItem(ShopItem good)
    {
        if (Kind.Counted ? good.Left == 0 : good.IsSold) return;
        if (!Kind.Counted) { Buy(good, 1); return; }
        var mark = ShopMark.Of(good, mActors);
        FillText(grpSell, "ImgFrame/LblDescribeSpecial", mark.Type switch
        {
            ShopMark.TypeExclusive => KeywordsMgr.T("MSG_SHOP_EXCLUSIVE") + mark.Names,
            ShopMark.TypeRelation_A or ShopMark.TypeRelation_S => KeywordsMgr.T("MSG_SHOP_RELATION") + mark.Names,
            _ => "",
        });
        panel.Ask(good);
    }

    void Buy(ShopItem good, int number)
    {
        if (Costs.Missing(good.Prices, number) is { } lack) { TellShort(lack); return; }
        panel.Close();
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
}
