namespace Velmora.Game;

// One panel for two questions: how many to sell, and how many boxes to open at once.
partial class UIInventoryPage
{
    const int MAX_USE_BOX_NUM = 50;

    [Widget("GrpSell")] readonly Node mCommonInfoGo = null!;
    [Widget("GrpSell/ImgFrame/ImgOperateInfoBG")] readonly Quantity quantity = null!;
    [Widget("GrpSell/ImgFrame/GrpCosts/GrpCost0")] readonly Node grpCost = null!;
    [Widget("LblAdd")] readonly Label lblAdd = null!;

    // The panel stays with what it was opened for, whatever is chosen or arrives behind it.
    InventoryItem? counted;
    bool opens;
    // What is to be told when the answer has come.
    string? success;
    long gain;

    void PrepareNumber()
    {
        mCommonInfoGo.Active = lblAdd.Node.Active = false;
        // Things are sold for gulls alone.
        mCommonInfoGo.Find("ImgFrame/GrpCosts/GrpCost1")?.Active = false;
        quantity.Changed.Add(number => FillText(grpCost, "Amount", ShortNumber.Money((counted?.SellPrice ?? 0L) * number)));
        quantity.Refused.Add(
            most => Pages.MessagePopUp(KeywordsMgr.T($"MSG_INVENTORY_{(opens ? "USE" : "SELL")}_{(most ? "MAX" : "MIN")}")));
    }

    void AskNumber(InventoryItem item, bool open, bool all = false)
    {
        (counted, opens) = (item, open);
        var frame = mCommonInfoGo.Find("ImgFrame")!;
        ItemCell.Fill(frame.Find("GrpItem/Item"), item, "");
        FillText(frame, "GrpItem/Name", infoName.Text);
        var (held, needed) = (Player.Inventory.GetItemQuantity(item.ID), Needed(item));
        FillText(frame, "GrpItem/Amount", item.BadgeInstanceID != 0 ? "" : KeywordsMgr.T("MSG_SHOP_HAVE")
            + (needed == 0 ? $"{held}" : Toned.Part(held, needed)));
        FillText(frame, "GrpItem/LblDescribe", open ? UIUtility.TransformTextColorTag(item.Description, item.Quality) : "");
        FillText(frame, "BtnBuy/Text", KeywordsMgr.T(open ? "MSG_INVENTORY_USE" : "MSG_INVENTORY_SELL"));
        grpCost.Active = !open;
        frame.Find("Most")?.Active = open;
        frame.Find("GrpOneCost")?.Active = !open;
        FillText(frame, "GrpOneCost/Amount", ShortNumber.Money(item.SellPrice));
        mCommonInfoGo.Active = true;
        quantity.Most = open ? Math.Min(MAX_USE_BOX_NUM, item.Count) : item.Count;
        quantity.Value = all ? item.Count : 1;
    }

    [Click("InventoryInfo/GrpButton/BtnBack")] void OnBtnOpenSell() { if (mCurItem is { } item) AskNumber(item, open: false); }
    [Click("GrpSell/ImgFrame/BtnClose")] void OnBtnExit() => mCommonInfoGo.Active = false;

    [Click("GrpSell/ImgFrame/BtnBuy")]
    void OnClickConfirm()
    {
        mCommonInfoGo.Active = false;
        if (counted is not { } item) return;
        var number = quantity.Value;
        if (opens) (success, gain) =
            (Ask(() => Player.Inventory.RequestUseChestItem(item.Type, item.ID, number)) == 0 ? "MSG_INVENTORY_USE_SUCCESS" : null, 0);
        else if (BadgeManager.Instance.GetBadgeItemByInstanceID(item.BadgeInstanceID) is { Level: > 0 } or { EnchantId: > 0 })
            Pages.Confirm(KeywordsMgr.T("MSG_BADGE_SELL"), () => Sell(item, number));
        else Sell(item, number);
    }

    void Sell(InventoryItem item, int number)
    {
        var sold = new ItemData((int)item.Number, item.Type, number);
        (success, gain) = (AskAndWait(() => Player.Inventory.RequestSellItem([sold])) == 0 ? "MSG_INVENTORY_SELL_SUCCESS" : null,
            (long)item.SellPrice * number);
    }

    /// <summary>Something was sold, used or opened, or could not be.</summary>
    void OnRefresh(CoreEvent e)
    {
        var told = success;
        success = null;
        if (e.Code != 0) return;
        if (told is not null)
        {
            Pages.MessagePopUp(KeywordsMgr.T(told));
            if (gain > 0)
            {
                MusicMgr.Instance?.PlayUISound("Audio_Coin");
                lblAdd.Text = $"+{gain}";
                lblAdd.Node.Active = false;
                lblAdd.Node.Active = true;
            }
        }
        Refill(this, FreshItems);
    }
}
