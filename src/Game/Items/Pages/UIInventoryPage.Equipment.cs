namespace Velmora.Game;

// Equipment and gems that nobody wears: what they are worth, what can be done with them, and what the fire would leave of them.
partial class UIInventoryPage
{
    const int strengthenPart = 0, refinePart = 1, firstShown = 4;
    const string pieceButtons = "InventoryInfo/GrpEquipment/";

    [Widget("InventoryInfo/GrpEquipment")] readonly Node grpEquipment = null!;
    [Widget(pieceButtons + "LblLevel")] readonly Label lblLevel = null!;
    [Widget(pieceButtons + "LblDescribe")] readonly Label lblDescribe = null!;
    [Widget(pieceButtons + "BtnStrength/Text")] readonly Label lblStrength = null!;
    [Widget(pieceButtons + "BtnReset")] readonly Node btnReset = null!;
    [Widget(pieceButtons + "Reward/Item{i}", Count = 4)] readonly Node[] returned = [];

    Cells<(string Name, string Value)> attributes = null!;

    void PreparePiece()
    {
        attributes = Cells<(string Name, string Value)>(pieceButtons + "Mask", line => line.Name, (cell, line) =>
        {
            cell.Text("LblName", line.Name);
            cell.Text("LblNumber", line.Value);
            cell.Text("LblUp", "");
        });
    }

    EquipItemNew? Piece => mCurItem is { } item ? Player.Equip.GetEquipItemByEquipID(item.EquipID) : null;
    GemItem? Gem => mCurItem is { } item ? Player.GemMgr.GetGem(item.GemID) : null;

    /// <summary>False for everything else.</summary>
    bool FillPiece(InventoryItem item)
    {
        var (piece, gem) = (Piece, Gem);
        var shown = piece is not null || gem is not null;
        grpEquipment.Active = shown;
        // The places of other things.
        foreach (var name in (string[])["GrpHold", "SliderFellowStone", "Mask", "LblNeed", "GrpWay", "GrpSellPrice", "GrpButton"])
            mInfoPanel.Find(name)?.Active = !shown;
        // Now it has been seen.
        piece?.IsNew = false;
        gem?.IsNew = false;
        if (piece is not null) FillGear(piece);
        if (gem is not null) FillGem(gem);
        if (!shown) return false;
        lblDescribe.Text = UIUtility.TransformTextColorTag(item.Description, item.Quality) ?? "";
        btnReset.Active = piece is not null;
        UIUtility.SetGreyMaterial(btnReset.Get<Picture>(), piece is not null && Player.Equip.GetResetMaterials([piece]).Count > 0);
        mInfoPanel.Find("GrpEquipment/BtnStrength/Lock")?.Active =
            !Player.FunctionOpen.CheckFunction(piece is null ? FunctionID.Gem : FunctionID.EquipUp);
        lblStrength.Text = KeywordsMgr.T(piece is null ? "MSG_INVENTORY_GEMN_STRENGTH" : "MSG_INVENTORY_STRENGTH");
        return true;
    }

    void FillGear(EquipItemNew piece)
    {
        GearCell.Fill(infoItem, piece);
        infoName.Text = piece.FullName;
        lblLevel.Text = KeywordsMgr.T("MSG_EQUIP_LEVEL_POWER").Fill(piece.EquipLevel, piece.EquipFight);
        attributes.Show(piece.Attributes.Where(id => piece.GetCurAttrVal(id) > 0)
            .Select(id => (EquipAttributeDate.GetAttrName(id), Stat.Amount(id, piece.GetCurAttrVal(id)))));
        FillReturns(Player.Equip.GetMeltMeterials(piece));
    }

    void FillGem(GemItem gem)
    {
        infoName.Text = Quality.Coloured(gem);
        lblLevel.Text = KeywordsMgr.T("MSG_EQUIP_LEVEL_POWER").Fill(gem.Level, gem.FightPower);
        attributes.Show(((int[])[gem.MainAttrType, gem.FightAttrType])
            .Select(id => (PlayerActorUtil.GetAttrName(id), "+" + PlayerActorUtil.GetAttrValueDes(id, gem.GetAttr(id), 0))));
        FillReturns(Player.GemMgr.GetMeltMeterials([gem]));
    }

    void FillReturns(List<VirtualItem> returns)
    {
        for (var i = 0; i < returned.Length; i++)
        {
            returned[i].Active = i < returns.Count;
            if (i >= returns.Count) continue;
            ItemCell.Fill(returned[i].Find("Item"), returns[i], "");
            FillText(returned[i], "Amount", ShortNumber.Thousands(returns[i].Count));
        }
    }

    static void OpenSmith(EquipItemNew piece, int part)
    {
        if (Pages.MayEnter(FunctionID.EquipUp))
            Pages.OpenPage(PID_EQUIP_DETAIL, new() { ["equipID"] = piece.EquipID, ["openType"] = 1, ["openPart"] = part });
    }

    [Click(pieceButtons + "BtnStrength")]
    void OnClickStrength()
    {
        if (Piece is { } piece) OpenSmith(piece, strengthenPart);
        else if (Gem is { } gem && Pages.MayEnter(FunctionID.Gem))
            Pages.OpenPage(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = gem.GemID, ["opentype"] = UIGemDetailInfo.TypeQualityUp });
    }

    [Click(pieceButtons + "BtnResolveMore")]
    void OnClickMeltAll()
    {
        if (Piece is not null) Pages.OpenPage(PID_EQUIP_LIST);
        else if (Pages.MayEnter(FunctionID.Gem)) Pages.OpenPage(PAGE_ID_GEMLIST, new() { ["fromInventory"] = true, ["openPart"] = 1 });
    }

    [Click(pieceButtons + "BtnReset")]
    void OnClickResetEquip()
    {
        if (Piece is not { } piece) return;
        if (Player.Equip.GetResetMaterials([piece]).Count == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NOT_NEED_RESET"));
        else Pages.OpenPage(PID_EQUIP_RESET, new() { ["equipid"] = piece.EquipID });
    }

    [Click(pieceButtons + "BtnResolve")]
    void OnClickMelt()
    {
        if (Piece is { LockState: true }) Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_LOCKED_MELT"));
        else if (Piece is { } piece)
        {
            var returns = Player.Equip.GetMeltMeterials(piece);
            AskMelt(piece, returns, () => Player.Equip.RequestEquipItemMelt([piece], returns));
        }
        else if (Gem is { } gem && Pages.MayEnter(FunctionID.Gem))
            AskMelt(gem, Player.GemMgr.GetMeltMeterials([gem]), () => Player.GemMgr.RequestGemItemMelt([gem.GemID]),
                gem.Progress.Copies is > 0 and var others ? ". " + KeywordsMgr.T("MSG_GEM_MELT_OTHERS").Fill(others) : "");
    }

    void AskMelt(VirtualItem thing, List<VirtualItem> returns, Func<int> melt, string warning = "")
    {
        var told = string.Join($"<color={ColorInfo.red}>, </color>",
            returns.Select(item => $"<color={ColorInfo.red}>{item.Name}*{item.Count}</color>"));
        var colour = ColorInfo.rank[Math.Clamp(thing.Quality, 1, ColorInfo.rank.Length) - 1];
        Pages.Confirm(KeywordsMgr.T("MSG_EQUIP_IN_BAG_MELT").Fill(thing.Name, told, colour) + warning,
            () => Player.FightTeamData.LetGo([thing], () => Ask(melt)));
    }

    /// <summary>Opens the smith at the first piece that needs the material, or else at the first one at all.</summary>
    static void SpendOnEquipment(VirtualItem material, int part)
    {
        var pieces = Player.Equip.AllEquipItem;
        var piece = pieces.Find(piece => (part == refinePart ? piece.RefineMaterials : piece.StrengthMaterials)
            .Exists(need => need.ID == material.ID)) ?? pieces.FirstOrDefault();
        if (part == strengthenPart && piece is not null || piece?.EquipQuality >= EquipItemNew.FirstRefinedQuality)
            OpenSmith(piece!, part);
        else Pages.MessagePopUp(KeywordsMgr.T(part == refinePart ? "MSG_INVENTORY_EQUIP_NOT_REFINE_GO" : "MSG_INVENTORY_EQUIP_NOT_GO"));
    }

    /// <summary>Makes a piece of its patterns.</summary>
    void Combine(InventoryItem item)
    {
        if (Pages.FindPage(PAGE_ID_EQUIP_GET) || DataTableMgr.Instance.GetEquipCombineNewTable(item.ID) is not { } row) return;
        if (item.Count < row.Cnt) Pages.MessagePopUp(KeywordsMgr.T("PATTERNS_NEEDED").Fill(row.Cnt, item.Count));
        else if (AskAndWait(() => Player.Equip.RequestEquipCombine(item.ID)) == 0) mCombineEquipID = row.CombineTargetID;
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
