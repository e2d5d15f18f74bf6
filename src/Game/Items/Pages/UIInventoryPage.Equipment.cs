namespace Velmora.Game;

// Equipment that nobody wears: what it is worth, and what the smith can do with it.
partial class UIInventoryPage
{
    const int strengthenPart = 0, refinePart = 1, firstShown = 4;

    [Widget("InventoryInfo/GrpEquipment")] readonly Node grpEquipment = null!;
    [Widget("InventoryInfo/GrpEquipment/LblLevel")] readonly Label lblLevel = null!;
    [Widget("InventoryInfo/GrpEquipment/Reward/Item{i}", Count = 4)] readonly Node[] returned = [];

    Cells<(int ID, string Value)> attributes = null!;

    void PreparePiece() => attributes = Cells<(int ID, string Value)>("InventoryInfo/GrpEquipment/Mask", line => line.ID, (cell, line) =>
    {
        cell.Text("LblName", EquipAttributeDate.GetAttrName(line.ID));
        cell.Text("LblNumber", line.Value);
        cell.Text("LblUp", "");
    });

    /// <summary>False for everything else.</summary>
    bool FillPiece(InventoryItem item)
    {
        var piece = Player.Equip.GetEquipItemByEquipID(item.EquipID);
        grpEquipment.Active = piece is not null;
        // The places of other things.
        foreach (var name in (string[])["GrpHold", "SliderFellowStone", "Mask", "LblNeed", "GrpWay", "GrpSellPrice", "GrpButton"]) mInfoPanel.Find(name)?.Active = piece is null;
        if (piece is null) return false;

        ItemCell.Fill(infoItem, piece, "");
        infoName.Text = piece.FullName;
        lblLevel.Text = KeywordsMgr.T("MSG_EQUIP_LEVEL_POWER").Fill(piece.EquipLevel, piece.EquipFight);
        attributes.Show(piece.Attributes.Where(id => piece.GetCurAttrVal(id) > 0).Select(id => (id, Stat.Amount(id, piece.GetCurAttrVal(id)))));
        var returns = Player.Equip.GetMeltMeterials(piece);
        for (var i = 0; i < returned.Length; i++)
        {
            returned[i].Active = i < returns.Count;
            if (i >= returns.Count) continue;
            ItemCell.Fill(returned[i].Find("Item"), returns[i], "");
            FillText(returned[i], "Amount", ShortNumber.Thousands(returns[i].Count));
        }
        return true;
    }

    EquipItemNew? Chosen => mCurItem is { } item ? Player.Equip.GetEquipItemByEquipID(item.EquipID) : null;

    [Click("InventoryInfo/GrpEquipment/BtnStrength")] void OnClickStrength() { if (Chosen is { } piece) OpenSmith(piece, strengthenPart); }
    static void OpenSmith(EquipItemNew piece, int part) => Pages.OpenPage(PID_EQUIP_DETAIL, new() { ["equipID"] = piece.EquipID, ["openType"] = 1, ["openPart"] = part });

    [Click("InventoryInfo/GrpEquipment/BtnResolveMore")] void OnClickMeltAll() => Pages.OpenPage(PID_EQUIP_LIST);
    [Click("InventoryInfo/GrpEquipment/BtnReset")] void OnClickResetEquip() { if (Chosen is { } piece) Pages.OpenPage(PID_EQUIP_RESET, new() { ["equipid"] = piece.EquipID }); }

    [Click("InventoryInfo/GrpEquipment/BtnResolve")]
    void OnClickMelt()
    {
        if (Chosen is not { } piece) return;
        if (piece.LockState) { Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_LOCKED_MELT")); return; }
        var returns = Player.Equip.GetMeltMeterials(piece);
        var told = string.Join("、", returns.Select(item => $"{item.Name}*{item.Count}"));
        Pages.MessageDialog(KeywordsMgr.T("MSG_EQUIP_IN_BAG_MELT").Fill(piece.Name, told, ColorInfo.rank[Math.Clamp(piece.Quality, 1, ColorInfo.rank.Length) - 1]), KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_CANCEL"),
            button => { if (button == 1) Ask(() => Player.Equip.RequestEquipItemMelt([piece], returns)); }, true);
    }

    /// <summary>Opens the smith at the first piece that needs the material, or else at the first one at all.</summary>
    static void SpendOnEquipment(VirtualItem material, int part)
    {
        var pieces = Player.Equip.AllEquipItem;
        var piece = pieces.Find(piece => (part == refinePart ? piece.RefineMaterials : piece.StrengthMaterials).Exists(need => need.ID == material.ID)) ?? pieces.FirstOrDefault();
        if (part == strengthenPart && piece is not null || piece?.EquipQuality >= EquipItemNew.FirstRefinedQuality && Player.FunctionOpen.CheckFunction(FunctionID.EquipRefine)) OpenSmith(piece!, part);
        else Pages.MessagePopUp(KeywordsMgr.T(part == refinePart ? "MSG_INVENTORY_EQUIP_NOT_REFINE_GO" : "MSG_INVENTORY_EQUIP_NOT_GO"));
    }

    /// <summary>Makes a piece of its patterns.</summary>
    void Combine(InventoryItem item)
    {
        if (Pages.FindPage(PAGE_ID_EQUIP_GET) || DataTableMgr.Instance.GetEquipCombineNewTable(item.ID) is not { } row) return;
        if (item.Count < row.Cnt) Pages.MessagePopUp(KeywordsMgr.T("MSG_SOUL_NOT_ENOUGH"));
        else if (Ask(() => Player.Equip.RequestEquipCombine(item.ID)) == 0) mCombineEquipID = row.CombineTargetID;
    }

    void OnMsgEquipGet(CoreEvent e)
    {
        var made = mCombineEquipID;
        mCombineEquipID = 0;
        if (e.Code != 0) return;
        // The new piece stands before the scrolls, and what was chosen stays so.
        if (mCurrentTabIndex == 0) mCurrentSelectItemIndex++;
        Refill(this, FreshItems);
        if (DataTableMgr.Instance.GetEquipTable(made) is not { } row) return;
        if (row.Quality >= firstShown) Pages.OpenPage(PAGE_ID_EQUIP_GET, new() { ["equipId"] = made, ["overlap"] = true });
        else if (VirtualItem.Creator(made) is { } piece) UIMessage.Instance.MessagePopUp(piece);
    }
}
