namespace Velmora.Game;

/// <summary>Sells a single thing, "id", as often as wanted.</summary>
[Page(PAGE_ID_BUY_ITEM, "ui/commprefab:PopupBuy", Enter.Grow, Leave.Fade, IsTop = true)]
public sealed class UIBuyItemPage : UIBasePage
{
    [Opened("id")] readonly int? id;

    [Widget("PopupBuy/GrpBuy/ImgBG")] readonly Node ImgBG = null!;
    [Widget("PopupBuy/GrpBuy/GrpBuyAmount")] readonly Node GrpBuyAmount = null!;

    ShopItem? mMainItem;

    ItemData Cost => mMainItem?.Cost.FirstOrDefault() ?? new((int)EItemID.DIAMOND, (int)EItemType.BASE, 0);
    long Price => (long)Cost.Count * (mMainItem?.Count ?? 0);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (id is { } sold) mMainItem = new(sold, byItemId: true) { Count = 1 }; else Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_BUY_SPECIAL_ITEM, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        ItemCell.Fill(ImgBG.Find("GrpItem/item"), mMainItem, "");
        FillText(ImgBG, "GrpItem/LblName", mMainItem!.Name);
        FillText(ImgBG, "GrpItem/LblDescribe", mMainItem.Description);
        UIUtility.FillSpesialIcon(Cost.ID, ImgBG.Find<Picture>("ImgPriceBG/Coin"));
        FillPrice();
        Show();
    }

    void FillPrice()
    {
        FillText(ImgBG, "ImgPriceBG/LblPrice", Toned.Price(Cost.ID, Cost.Type, Price));
        FillText(GrpBuyAmount, "ImgAmountBG/LblAmount", mMainItem!.Count);
    }

    [Click("PopupBuy/GrpBuy/GrpBuyAmount/BtnPlus")] void OnClickPlus() => Change(1);
    [Click("PopupBuy/GrpBuy/GrpBuyAmount/BtnMinus")] void OnClickMinus() => Change(-1);
    void Change(int by)
    {
        mMainItem!.Count = Math.Max(mMainItem.Count + by, 1);
        FillPrice();
    }

    [Click("PopupBuy/GrpBuy/ImgBG/BtnCommit")]
    void OnClickCommit()
    {
        if (Costs.Missing([Cost], mMainItem!.Count) is { } lack) { if (!lack.Offer()) Pages.MessagePopUp(lack.Text); }
        else Ask(() => Player.Shop.RequestBuySpecialItem(mMainItem!.ShopItemID, mMainItem.Count));
    }
}
