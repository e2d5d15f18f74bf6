namespace Velmora.Game;

/// <summary>Six parts have become a gem.</summary>
[Page(PAGE_ID_GET_GEM, "ui/treasure:MakeTreasureUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIGetGemPage : UIBasePage
{
    [Opened("id")] readonly int id;

    const string frame = "ImgOBJList/";

    [Widget(frame + "GrpInfo/GrpName/Text")] readonly Label lblName = null!;
    [Widget(frame + "Image")] readonly Picture picture = null!;
    [Widget(frame + "LblProperty0")] readonly Label lblMain = null!;
    [Widget(frame + "LblProperty1")] readonly Label lblFight = null!;

    protected override void FillContent()
    {
        base.FillContent();
        var gem = new GemItem(id, 0, 0);
        lblName.Text = Quality.Coloured(gem);
        Looks.Put(picture, "ui/treasure", gem.LargeIconName);
        (lblMain.Text, lblFight.Text) = (PlayerActorUtil.GetAttrName(gem.MainAttrType), PlayerActorUtil.GetAttrName(gem.FightAttrType));
        FillText(lblMain.Node, "LblNow", PlayerActorUtil.GetAttrValueDes(gem.MainAttrType, gem.MainAttr, 0));
        FillText(lblFight.Node, "LblNow", PlayerActorUtil.GetAttrValueDes(gem.FightAttrType, gem.FightAttr, 0));
        Show();
        foreach (var effect in (string[])["fx_TreasureWakeUp_2_prefab", "UI_MakeTreasureUI_prefab"])
            ShowEffect(effect, Template.Find("ImgOBJList"));
        EventMgr.Raise(EID_STORY_QUERY, new JsonValue { ["funcKey"] = "STORY_GET_GEM_PAGE" });
    }

    [Click("BtnClose")] void OnClickClose() => Close();
}

/// <summary>The gem box, and what it may hold.</summary>
[Page(PAGE_ID_TREASURE_VIEW, "ui/treasure:TreasureViewUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UITreasureViewPart : UIBasePage
{
    [Widget("ImgFrame/BtnOne")] readonly Node one = null!;
    [Widget("ImgFrame/BtnTen")] readonly Node ten = null!;

    static GemData Store => Player.GemMgr;
    Cells<VirtualItem>[] lists = [];

    protected override void InitializePage()
    {
        base.InitializePage();
        lists = [.. Enumerable.Range(0, 3).Select(list => Cells<VirtualItem>($"ImgFrame/Mask/List/List{list}", item => item,
            (cell, item) => ItemCell.Fill(cell.Node, item, "")))];
        Refills(FillPrices, EID_GEM_GOT_BOX_INFO, EID_UI_REFRESH);
        Listen(this, EID_GEM_OPEN_BOX, OnOpened);
    }

    protected override void FillContent()
    {
        base.FillContent();
        var found = (Player.GemMgr.PreView ?? [])
            .ToLookup(item => (EItemType)item.Type switch { EItemType.GEM_FRAGMENT => 0, EItemType.GEM_QUALITY_UP_MATERIAL => 1, _ => 2 });
        foreach (var (i, list) in lists.Index()) list.Show(found[i]);
        FillPrices();
        Show();
    }

    void FillPrices()
    {
        one.Find("Price/ImgIcon")?.Active = Store.BoxFreeCnt == 0;
        FillText(one, "Price/LblNumber", Store.BoxFreeCnt > 0 ? KeywordsMgr.T("MSG_GEM_BOX_FREE")
            : Toned.Price(Store.BuyOneBoxPrice, Player.Credit));
        FillText(ten, "Price/LblNumber", Toned.Price(Store.BuyTenBoxPrice, Player.Credit));
        RedPointMgr.Put(one, ERD_SHOP_GEM_BOX);
    }

    void Open(int kind, int price)
    {
        if (Player.Credit < price) UITipsMgr.Instance.OfferGlints(); else AskAndWait(() => Store.RequestOpenBox(kind));
    }
    [Click("ImgFrame/BtnOne")] void OnClickOne() => Open(GemData.OpenOneBox, Store.BoxFreeCnt > 0 ? 0 : Store.BuyOneBoxPrice);
    [Click("ImgFrame/BtnTen")] void OnClickTen() => Open(GemData.OpenTenBox, Store.BuyTenBoxPrice);

    void OnOpened(CoreEvent e)
    {
        if (e.Code != 0) return;
        FillPrices();
        Pages.MessagePopupGet(Store.BoxReward);
    }

    [Click("ImgFrame/BtnClose")] void OnClickClose() => Close();
}
