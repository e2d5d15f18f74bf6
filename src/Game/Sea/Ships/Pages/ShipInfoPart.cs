namespace Velmora.Game;

/// <summary>Her stars: what the next one takes, or what brings her home, and the gifts that come with each.</summary>
[Template("ui/ship:ShipInfoUIPage")]
sealed class ShipInfoPart(UIShipPage page) : UIBasePanel(page)
{
    const string inside = "ImgFrameRight/", timber = "SliderFellowStone";
    const float pause = 0.5f;

    [Widget(inside + "GrpStar")] readonly Node stars = null!;
    [Widget(inside + "UnLock")] readonly Node away = null!;
    [Widget(inside + "LevelUp")] readonly Node grows = null!;
    [Widget(inside + "Max")] readonly Node finished = null!;

    Cells<ShipAttributeData> gifts = null!;
    NewGiftPart? news;
    Routine? telling;
    int powerBefore;
    double tapped = double.MinValue;

    ShipItem? Ship => page.Ship;

    protected override void Initialize()
    {
        gifts = Cells<ShipAttributeData>(inside + "GrpSkill/Scroll", gift => gift.ShipLevel, (cell, gift) =>
        {
            if (cell["Skill/Mask/ImgSkill"]?.Get<Picture>() is { } icon)
            {
                Looks.Put(icon, gift.PackName, gift.Icon);
                icon.Grey = !gift.IsUnLock;
            }
            cell.Show("Unlock", gift.IsUnLock);
            cell.Show("Lock", !gift.IsUnLock);
            cell.Text("Unlock/LblAttribute", gift.Des);
            cell.Text("Lock/LblAttribute", gift.Des);
            cell.Text("Lock/Star", KeywordsMgr.T("SHIP_OPENS_WITH").Fill(ShipCell.Told(gift.ShipLevel)));
        });
        page.Raises(grows.Find("BtnUp"), OnClickLevelUp);
        Listen(this, EID_SHIP_LEVEL_UP, e => { if (e.Code == 0) OnGrown(); });
    }

    protected override void Fill()
    {
        if (Ship is not { } ship) { Body!.Active = false; return; }
        ShipCell.Sky(stars, ship.ShipLevel);
        gifts.Show(ship.ShipAttList);
        (away.Active, finished.Active) = (!ship.IsUnLock, ship is { IsUnLock: true, SoulMax: null });
        grows.Active = ship.IsUnLock && !finished.Active;
        if (ship.SoulMax is { } price && grows.Active)
        {
            var held = Player.Inventory.GetItemQuantity(price.ID);
            ShipCell.Bar(grows.Find(timber), held, price.Count);
            grows.Find("BtnUp")?.Active = held >= price.Count;
            grows.Find("BtnGet")?.Active = held < price.Count;
        }
        if (ship.IsUnLock) return;
        var asks = ship.ConditionItems.Select(item => (ConditionItemParam?)item).FirstOrDefault();
        away.Find(timber)?.Active = asks is not null;
        away.Find("Text")?.Active = asks is null;
        if (asks is { } wanted) ShipCell.Bar(away.Find(timber), Player.Inventory.GetItemQuantity(wanted.itemId), wanted.itemNum);
        page.FillText(away, "Text", ship.UnLockConditon);
        var home = away.Find("BtnRefine")!;
        page.FillText(home, "Text", KeywordsMgr.T(ship.CanUnLock || asks is null ? "SHIP_BRING_HOME" : "MSG_GET_FRAGMENT"));
        home.Get<Button>()!.Interactable = ship.CanUnLock || asks is not null;
    }

    void ShowPath() { if (Ship?.SoulMax is { } price) UIShipPage.ShowPath(price.ID, price.Count); }

    [Click(inside + "UnLock/BtnRefine")]
    void OnClickUnLockButton()
    {
        if (Ship is not { } ship) return;
        if (ship.CanUnLock) page.Launch();
        else ShowWay();
    }
    [Click(inside + "UnLock/SliderFellowStone/BtnPlus")]
    void ShowWay() { if (Ship?.ConditionItems is [var item, ..]) UIShipPage.ShowPath(item.itemId, item.itemNum); }
    [Click(inside + "LevelUp/SliderFellowStone/BtnPlus")] void OnClickPlus() => ShowPath();
    [Click(inside + "LevelUp/BtnGet")] void OnClickGet() => ShowPath();

    bool OnClickLevelUp()
    {
        if (Ship is not { SoulMax: { } price } ship) return false;
        // Each star tells what it has brought.
        if (telling is { Ended: false } || World.Current.Clock.Real - tapped < pause) return true;
        if (Player.Inventory.GetItemQuantity(price.ID) < price.Count)
        {
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_SHIP_SOUL_NO_ENOUGH"));
            return false;
        }
        (tapped, powerBefore) = (World.Current.Clock.Real, Player.FightPower);
        return page.AskAndWait(() => UIShipPage.Ships.RequestShipLevelUp(ship)) == 0;
    }

    void OnGrown()
    {
        page.Fill();
        page.ShowEffect("fx_Ship_qianghua_prefab", page.FindElementGo("ShipDetailUIPage"), 1.5f);
        if (Ship?.ShipAttList.FindLast(gift => gift.IsUnLock) is not { } gift) return;
        page.ShowGrowth(powerBefore, gift.AttributeName, gift.AttributeValue);
        page.ShowEffect("EFX_Nunres_open_saoguang_prefab", gifts.CellOf(gift.ShipLevel - 1), 1);
        // It would cover what shines.
        telling = page.Celebrate(1, () => (news ??= new(page)).Tell(gift));
    }
}

/// <summary>What a new star has brought.</summary>
[Template("ui/ship:ShipStimulateUIPage")]
sealed class NewGiftPart(UIShipPage page) : UIBasePanel(page)
{
    ShipAttributeData? gift;

    public void Tell(ShipAttributeData news)
    {
        gift = news;
        Show(page.PageBody!);
    }

    protected override void Fill()
    {
        page.FillText(Body, "ImgFrame/Skill/LblAttribute", gift!.Des);
        Looks.Put(Body!.Find<Picture>("ImgFrame/Skill/Mask/ImgSkill"), gift.PackName, gift.Icon);
    }

    [Click("BtnBack")] void OnClickBack() => Hide();
}
