namespace Velmora.Game;

// What the chosen thing is, and the buttons for what can be done with it.
partial class UIInventoryPage
{
    const int bestCrystal = 5;

    [Widget("InventoryInfo/Item")] readonly Node infoItem = null!;
    [Widget("InventoryInfo/ImgTint")] readonly Picture infoTint = null!;
    [Widget("InventoryInfo/LblName")] readonly Label infoName = null!;
    [Widget("InventoryInfo/LblKind")] readonly Label infoKind = null!;
    [Widget("InventoryInfo/GrpHold/LblHoldNum")] readonly Label infoHeld = null!;
    [Widget("InventoryInfo/Mask/List/LblDescribe")] readonly Label infoText = null!;
    [Widget("InventoryInfo/LblNeed")] readonly Label infoNeed = null!;
    [Widget("InventoryInfo/SliderFellowStone")] readonly Slider infoParts = null!;
    [Widget("InventoryInfo/GrpSellPrice")] readonly Node infoPrice = null!;
    [Widget("InventoryInfo/GrpButton/BtnFront")] readonly Button btnFront = null!;
    [Widget("InventoryInfo/GrpButton/BtnBack")] readonly Button btnBack = null!;
    [Widget("InventoryInfo/GrpWay/BtnWay")] readonly Button btnWay = null!;
    [Widget("InventoryInfo/GrpWay/BtnCrystalCombine")] readonly Button btnCrystalCombine = null!;

    void FillInfo(InventoryItem item)
    {
        var kind = (EItemType)item.Type;
        ItemCell.Fill(infoItem, item, "");
        infoItem.Find<Label>("StrengthLevel")?.Text = "";
        infoTint.Sprite = Sprites.Find($"tint_{item.Quality}");
        var badge = BadgeManager.Instance.GetBadgeItemByInstanceID(item.BadgeInstanceID);
        infoName.Text = badge is null ? Quality.Coloured(item) : Quality.Coloured(badge.FullName, item.Quality);
        Looks.Stars(infoItem.Find("GrpStar"), badge?.Star ?? 0);
        infoKind.Text = item.ItemShowTypeName;
        infoHeld.Text = $"{item.Count}";
        // What a badge does comes before what is told of it.
        string?[] told = [badge?.DetailString, badge?.EnchantItem?.Description,
            UIUtility.TransformTextColorTag(item.Description, item.Quality)];
        infoText.Text = string.Join("\n\n", told.Where(text => !string.IsNullOrEmpty(text)));
        if (FillPiece(item)) return;

        var needed = Needed(item);
        infoParts.Node.Active = needed > 0;
        if (needed > 0)
        {
            infoParts.Value = (float)item.Count / needed;
            FillText(infoParts.Node, "Amount", $"{item.Count}/{needed}");
        }

        var word = UseWord(item);
        var low = kind == EItemType.LEVEL_BOX && Player.Level < item.UseLevel;
        btnFront.Node.Active = word is not null;
        if (word is not null) FillText(btnFront.Node, "Text", KeywordsMgr.T(word));
        btnFront.Interactable = !low;
        btnFront.Node.Get<Picture>()?.Grey = low;
        // Chests are opened one after the other as fast as one taps; what lies behind them isn't used up by that.
        btnFront.Node.Need<Takes>().Enabled =
            kind is not (EItemType.CHEST or EItemType.BOX or EItemType.GROW_BOX or EItemType.LEVEL_BOX);
        infoNeed.Text = kind == EItemType.SOUL && HasAllStars(Hero(item)) ? KeywordsMgr.T("MSG_INVENTORY_FELLOW_STAR_FULL")
            : low ? KeywordsMgr.T("OPEN_NEED_TEAM_LEVEL").Fill(item.UseLevel) : "";

        var sells = item.SellPrice != 0 && !(kind == EItemType.PORTRAIT_ITEM && !HasPortrait(item)) && kind != EItemType.LEVEL_BOX;
        (btnBack.Node.Active, infoPrice.Active) = (sells, sells);
        FillText(infoPrice, "LblCurrencyNum", ShortNumber.Money((long)item.SellPrice * item.Count));
        btnWay.Node.Active = item.HasLocation;
        btnCrystalCombine.Node.Active = kind == EItemType.CRYSTAL && item.Quality < bestCrystal;
    }

    static bool HasAllStars(int hero) => Player.FellowInventory.GetFellow(hero) is { } owned && owned.Star >= owned.MaxStar;
    static bool HasPortrait(InventoryItem item) => Player.HasHead(PortraitData.Instance.GetPortraitIdByItemId(item.ID));

    /// <summary>How many make a whole thing; 0 for what is whole already.</summary>
    static int Needed(VirtualItem item) => (EItemType)item.Type switch
    {
        EItemType.EQUIP_CONBINE_SCROLL => DataTableMgr.Instance.GetEquipCombineNewTable(item.ID)?.Cnt ?? 1,
        EItemType.SOUL when Player.FellowInventory.GetFellow(Hero(item)) is null => PlayerActorUtil.GetSoulToFellow(Hero(item)),
        _ => 0,
    };
    static int Hero(VirtualItem soul) => soul.ID - PlayerActorUtil.SoulOffset;

    /// <summary>What the first button says; null for what cannot be used.</summary>
    string? UseWord(InventoryItem item) => Use(item) is null ? null : (EItemType)item.Type != EItemType.SOUL ? "MSG_INVENTORY_USE"
        : Player.FellowInventory.GetFellow(Hero(item)) is null ? "MSG_INVENTORY_COMPOSE" : "MSG_INVENTORY_STARUP";

    [Click("InventoryInfo/GrpWay/BtnWay")]
    void OnClickFindWay()
    {
        if (mCurItem is not { } item) return;
        if (Needed(item) is > 0 and var needed) UITipsMgr.Instance.ShowFindPathDlg(item.ID, needed, true);
        else UITipsMgr.Instance.ShowFindPathDlg(item.ID, true);
    }

    [Click("InventoryInfo/GrpWay/BtnCrystalCombine")]
    void OnClickCrystalCombine()
    {
        if (mCurItem is { } item) Pages.OpenPage(PAGE_ID_EQUIP_CRYSTAL_COMBINE, new() { ["crystalID"] = item.ID });
    }
}
