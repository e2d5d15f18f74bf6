namespace Velmora.Game;

/// <summary>A breakthrough: it lifts the piece above its quality, and others of its kind are used up for it.</summary>
[Template("ui/equipment:BreakthroughUIPart")]
sealed class BreakthroughPart(UIEquipDetailPage page) : UIBasePanel(page)
{
    [Widget("GrpUp/GrpBefore")] readonly Node grpBefore = null!;
    [Widget("GrpUp/GrpAfter")] readonly Node grpAfter = null!;
    [Widget("GrpUp/LblBefore")] readonly Label lblBefore = null!;
    [Widget("GrpUp/LblAfter")] readonly Label lblAfter = null!;
    [Widget("GrpLevelNomax")] readonly Node grpLevelNomax = null!;
    [Widget("GrpLevelMax")] readonly Node grpLevelMax = null!;
    [Widget("GrpLevelNomax/BtnGo/Text")] readonly Label lblGo = null!;

    Cells<int> attributes = null!;
    Cells<ItemData> price = null!;

    EquipItemNew Piece => page.Piece;
    int Level => Piece.BreakthroughLevel;
    EquipBreakThrouhtTable.stEquipBreakThrouhtParam? Next => Piece.Progress.Breakthroughs?[Level + 1];
    bool Ready => Piece.EquipRefineCount >= (Next?.EquipEnchantLevel ?? 0);

    protected override void Initialize()
    {
        attributes = Cells<int>("GrpProperty", id => id, (cell, id) =>
        {
            var gain = Piece.BreakthroughGain(id, Level + 1) - Piece.BreakthroughGain(id, Level);
            cell.Text("LblName", EquipAttributeDate.GetAttrName(id));
            cell.Text("LblNumber", Stat.Amount(id, Piece.GetCurAttrVal(id)).TrimStart('+'));
            cell.Text("LblUp", gain > 0 && Next is not null ? Stat.Amount(id, gain) : "");
        });
        price = Cells<ItemData>("GrpLevelNomax/GrpPotion", need => need.ID, (cell, need) =>
        {
            if (need.Type != (int)EItemType.EQUIP) { CostCell.Fill(cell.Node, need); return; }
            // Of pieces those count that the player has chosen.
            var chosen = Piece.EquipForConsume.Count;
            ItemCell.Fill(cell["Item"], VirtualItem.Creator(need.ID), "", ChooseCopies);
            cell.Text("LblNumber", $"<color={(chosen < need.Count ? ColorInfo.red : ColorInfo.green)}>{chosen}</color>/{need.Count}");
        });
    }

    protected override void Fill()
    {
        (grpLevelNomax.Active, grpLevelMax.Active) = (Next is not null, Next is null);
        GearCell.Fill(grpBefore, Piece);
        lblBefore.Text = Name(Level);
        GearCell.Fill(grpAfter, Piece);
        lblAfter.Text = Name(Level + (Next is null ? 0 : 1));
        Looks.Put(grpAfter.Find<Picture>("ImgFrame"), Looks.Frames, $"border_item_{Math.Min(Piece.Quality + 1, 6)}");
        attributes.Show(Piece.BreakthoughBaseAttr.Where(gain => gain.Length > 1).Select(gain => gain[0]).Distinct());
        if (Next is not { } next) return;
        price.Show([new ItemData(Piece.ID, (int)EItemType.EQUIP, next.EquipItemNum), .. next.ConsumeItems]);
        lblGo.Text = Ready ? KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH") : KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_NEED_REFINE_COUNT").Fill(next.EquipEnchantLevel);
    }
    string Name(int level) => ColorInfo.QualityString(level < 1 ? Piece.Name : KeywordsMgr.T("MSG_EQUIP_BREAKTHROUTH_LEVEL").Fill(level) + Piece.Name, Piece.Quality + Math.Min(level, 1));

    void ChooseCopies()
    {
        if (Next is not { } next) return;
        if (Player.Equip.GetCanUseEquipCount(Piece.EquipID, Piece.ID) < next.EquipItemNum) UITipsMgr.Instance.ShowFindPathDlg(Piece.ID, next.EquipItemNum, true);
        else UIManager.Instance.OpenPage(PAGE_ID_SELECT_CONSUME_EQUIP, new() { ["id"] = Piece.ID, ["equipid"] = Piece.EquipID, ["needCount"] = next.EquipItemNum, ["overlap"] = true });
    }

    [Click("GrpLevelNomax/BtnGo")]
    void OnBtnClickBreakthrough()
    {
        if (Next is not { } next) return;
        if (!Ready) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_NEED_REFINE_COUNT").Fill(next.EquipEnchantLevel));
        else if (Piece.EquipForConsume.Count < next.EquipItemNum || Costs.Missing(next.ConsumeItems) is not null) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_MATERIAL_NOT_ENOUGH"));
        else page.Improve(Piece.RequestEquipBreakthough);
    }
}
