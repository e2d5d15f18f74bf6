namespace Velmora.Game;

/// <summary>A breakthrough: it lifts the piece above its quality, and others of its kind are used up for it.</summary>
[Template("ui/equipment:BreakthroughUIPart")]
sealed class BreakthroughPart(UIEquipDetailPage page) : UIBasePanel(page)
{
    /// <summary>Stands for no attribute: the first breakthrough makes room for crystals.</summary>
    const int firstCrystal = -1;

    [Widget("GrpUp/Before")] readonly Node before = null!;
    [Widget("GrpUp/Arrow")] readonly Node arrow = null!;
    [Widget("GrpUp/After")] readonly Node after = null!;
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
            if (id == firstCrystal)
            {
                cell.Text("LblName", KeywordsMgr.T("MSG_EQUIP_UNLOCK_ENCHANT_SYSTEM"));
                cell.Text("LblNumber", "");
                cell.Text("LblUp", "");
                return;
            }
            var gain = Piece.BreakthroughGain(id, Level + 1) - Piece.BreakthroughGain(id, Level);
            cell.Text("LblName", EquipAttributeDate.GetAttrName(id));
            cell.Text("LblNumber", Stat.Amount(id, Piece.GetCurAttrVal(id)).TrimStart('+'));
            cell.Text("LblUp", gain > 0 && Next is not null ? Stat.Amount(id, gain) : "");
        });
        price = Cells<ItemData>("GrpLevelNomax/GrpPotion", need => need.ID, (cell, need) =>
        {
            if (need.Type != (int)EItemType.EQUIP) { CostCell.Fill(cell.Node, need); return; }
            // Of pieces those count that the player has chosen, as soon as there are enough to choose from.
            var count = Free < need.Count ? Free : Piece.EquipForConsume.Count;
            ItemCell.Fill(cell["Item"], VirtualItem.Creator(need.ID), "", ChooseCopies);
            cell.Text("LblNumber", $"<color={(count < need.Count ? ColorInfo.red : ColorInfo.green)}>{count}</color>/{need.Count}");
        });
    }

    protected override void Fill()
    {
        (grpLevelNomax.Active, grpLevelMax.Active) = (Next is not null, Next is null);
        Show(before.Find("Gear")!, before.Find<Label>("LblName")!, Piece, Level);
        Show(after.Find("Gear")!, after.Find<Label>("LblName")!, Piece, Level + 1);
        arrow.Active = after.Active = Next is not null;
        var raised = Piece.BreakthoughBaseAttr.Where(gain => gain.Length > 1).Select(gain => gain[0]).Distinct();
        attributes.Show(Level == 0 ? raised.Append(firstCrystal) : raised);
        if (Next is not { } next) return;
        price.Show([new ItemData(Piece.ID, (int)EItemType.EQUIP, next.EquipItemNum), .. next.ConsumeItems]);
        lblGo.Text = Ready ? KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH")
            : KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_NEED_REFINE_COUNT").Fill(next.EquipEnchantLevel);
    }

    /// <summary>A piece as it looks on a level: whatever has broken through is shown one quality higher.</summary>
    internal static void Show(Node cell, Label name, EquipItemNew piece, int level)
    {
        var quality = piece.Quality + Math.Min(level, 1);
        GearCell.Fill(cell, piece);
        Looks.Put(cell.Find<Picture>("ImgFrame"), Looks.Frames, Looks.PieceFrame(piece.ID, quality));
        name.Text = ColorInfo.QualityString(level < 1 ? piece.Name
            : KeywordsMgr.T("MSG_EQUIP_BREAKTHROUTH_LEVEL").Fill(level) + piece.Name, quality);
    }

    /// <summary>How many others of its kind may be used up.</summary>
    int Free => Player.Equip.GetCanUseEquipCount(Piece.EquipID, Piece.ID);

    void ChooseCopies()
    {
        if (Next is not { } next) return;
        if (Free < next.EquipItemNum) UITipsMgr.Instance.ShowWayTo(Piece);
        else UIManager.Instance.OpenPage(PAGE_ID_SELECT_CONSUME_EQUIP,
            new() { ["equipid"] = Piece.EquipID, ["needCount"] = next.EquipItemNum, ["overlap"] = true });
    }

    [Click("GrpLevelNomax/BtnGo")]
    void OnBtnClickBreakthrough()
    {
        if (Next is not { } next) return;
        if (!Ready) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_NEED_REFINE_COUNT").Fill(next.EquipEnchantLevel));
        else if (Free < next.EquipItemNum) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_MATERIAL_NOT_ENOUGH"));
        else if (Costs.Missing(next.ConsumeItems) is { } lack) UIManager.Instance.MessagePopUp(lack.Text);
        else if (Piece.EquipForConsume.Count < next.EquipItemNum) ChooseCopies();
        else page.Improve(Piece.RequestEquipBreakthough);
    }
}
