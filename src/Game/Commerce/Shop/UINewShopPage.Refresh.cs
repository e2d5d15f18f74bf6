using static Velmora.Game.ShopCostInfo.ShopCost;

namespace Velmora.Game;

// New goods: by themselves at their hour, or before it for a price.
partial class UINewShopPage
{
    const float patience = 2;

    [Widget("ImgRefreshBG/BtnRefresh")] readonly Button mBtnRefresh = null!;
    [Widget("ImgRefreshBG/LblHint")] readonly Node lblHint = null!;
    [Widget("ImgRefreshBG/LblRefreshTime")] readonly Label mLblRefreshTime = null!;
    [Widget("ImgRefreshBG/Times")] readonly Label lblTimes = null!;

    long shownSeconds = -1;
    float pause;

    void FillRefresh()
    {
        var most = Kind.MostRefreshes;
        mBtnRefresh.Node.Active = lblTimes.Node.Active = most > 0;
        if (most == 0) return;
        // How often he has had new goods today, the server tells together with these.
        var known = Shop.RefreshCount.ContainsKey(mShopType);
        var price = Shop.CanFreeFresh(mShopType) ? null : Shop.RefreshPrice(mShopType)?.Cost;
        var icon = mBtnRefresh.Node.Find<Picture>("Price/ImgIcon");
        icon?.Node.Active = price is not null;
        if (price is { } cost) UIUtility.FillSpesialIcon(cost.ID, icon);
        FillText(mBtnRefresh.Node, "Price/LblNumber",
            !known ? "" : price is { Count: > 0 } paid ? Toned.Price(paid.ID, paid.Type, paid.Count) : KeywordsMgr.T("DESCRIBE_FREE"));
        var left = Math.Max(most - Shop.GetTotalRefreshCount(mShopType), 0);
        lblTimes.Text = known ? $"({Toned.Short($"{left}", left < 1)}/{most})" : "";
    }

    [Click("ImgRefreshBG/BtnRefresh")]
    void OnBtnRefresh()
    {
        var kind = REFRESH_TYPE_FREE;
        if (!Shop.CanFreeFresh(mShopType))
        {
            // Nobody buys glints for what they can't bring today.
            if (Shop.GetTotalRefreshCount(mShopType) >= Kind.MostRefreshes)
            {
                Pages.MessagePopUp(KeywordsMgr.T("MSG_SHOP_NOT_COUNT_REFRESH"));
                return;
            }
            if (!Shop.CanRefresh(mShopType, out _, out var currency, true))
            {
                if (currency == (int)EItemID.DIAMOND) UITipsMgr.Instance.OfferGlints();
                else Pages.MessagePopUp(KeywordsMgr.T("MSG_SHOP_CANNOTREFRESH").Fill(VirtualItem.Creator(currency)?.Name ?? ""));
                return;
            }
            kind = Shop.RefreshPrice(mShopType)!.Value.Kind;
        }
        // The answer is about this shop, whatever is shown by then.
        var shop = mShopType;
        if (ShopMark.Best(GetCurrentShowList(), mActors) is not var (good, mark)) { Refresh(); return; }
        var name = Quality.Coloured(good);
        var question = mark.Type switch
        {
            ShopMark.TypeExclusive => KeywordsMgr.T("MSG_SHOP_EXCLUSIVE_CONFIRM").Fill(mark.Names, name),
            ShopMark.TypeGroup => KeywordsMgr.T("MSG_SHOP_GROUP_CONFIRM").Fill(mark.Names, name),
            ShopMark.TypeTeam => KeywordsMgr.T("MSG_SHOP_TEAM_CONFIRM").Fill(name),
            _ => KeywordsMgr.T("MSG_SHOP_RELATION_CONFIRM").Fill(mark.Names, name),
        };
        var start = Math.Max(question.IndexOf(name, StringComparison.Ordinal), 0);
        Pages.MessageDialog(question, KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_RETURN"), button =>
        {
            if (button == UIDialogPage.BUTTON_OK) Refresh();
        }, true, start, start + name.Length);

        void Refresh() => Ask(() => Shop.RequestShopRefresh(shop, kind));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        pause -= Clock.Delta;
        if (!IsShow) return;
        var left = Shop.SecondsLeft(mShopType);
        if (left != shownSeconds)
        {
            shownSeconds = left ?? -1;
            lblHint.Active = left is not null;
            mLblRefreshTime.Text = left is { } seconds ? TimeLeft.AsClock(seconds) : "";
        }
        if (left != 0 || pause > 0) return;
        pause = patience;
        panel.Close();
        // An empty shelf has been asked for, and whoever was refused has been told.
        if (wares.Items.Count > 0) FillItemList(); else Shop.RequestShopList(mShopType);
    }
}
