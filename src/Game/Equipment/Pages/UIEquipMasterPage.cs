namespace Velmora.Game;

/// <summary>What a hero gains when all six pieces have reached a strength, and which of them is in the way of more.</summary>
[Page(PID_EQUIP_MASTER, "ui/equipment:MasterUIPageNew", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIEquipMasterPage : UIBasePage
{
    [Opened("fellowID")] readonly PlayerActor? hero;

    const int ofOneHero = 2;

    [Widget("ImgFrame/Title/Text")] readonly Label lblTitle = null!;
    [Widget("ImgFrame/LblBefore")] readonly Label lblBefore = null!;
    [Widget("ImgFrame/LblNext")] readonly Label lblNext = null!;

    FellowEquipNew worn = null!;
    Cells<(int Slot, EquipItemNew? Piece)> pieces = null!;
    Cells<(int ID, int Value)> before = null!, next = null!;

    /// <summary>The strength that a master level takes; the last one stays.</summary>
    internal static int Needed(int level) =>
        EquipDataNew.MasterLevels.ElementAtOrDefault(Math.Min(level, EquipDataNew.MasterLevels.Count) - 1);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (hero?.EquipmentNew is { } found) worn = found; else Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        pieces = Cells<(int Slot, EquipItemNew? Piece)>("ImgFrame/GrpEquip", entry => entry.Slot, (cell, entry) =>
        {
            var (level, needed) = (entry.Piece?.EquipLevel ?? 0, Needed(worn.CurrentMasterLevel + 1));
            GearCell.Fill(cell["ImgEquipment"], entry.Piece, () =>
            {
                if (entry.Piece is not { } piece) Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NO_HAVE"));
                else if (Pages.MayEnter(FunctionID.EquipUp))
                    Pages.OpenPage(PID_EQUIP_DETAIL, new() { ["equipID"] = piece.EquipID, ["openType"] = ofOneHero });
            });
            cell.Node.Find<Slider>("Slider")?.Value = needed == 0 ? 1 : Math.Min((float)level / needed, 1);
            cell.Text("Slider/Amount", $"{level}/{needed}");
        });
        Cells<(int ID, int Value)> Gains(string path) => Cells<(int ID, int Value)>(path, gain => gain.ID, (cell, gain) =>
        {
            cell.Text("LblName", EquipAttributeDate.GetAttrName(gain.ID));
            cell.Text("LblNumber", $"+{gain.Value}");
            cell.Text("LblUp", "");
        });
        (before, next) = (Gains("ImgFrame/Before"), Gains("ImgFrame/Next"));
        Refills(Fill);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Show();
    }

    void Fill()
    {
        var level = worn.CurrentMasterLevel;
        lblTitle.Text = KeywordsMgr.T("MSG_EQUIP_MASTER_LEVEL").Fill(level);
        pieces.Show(worn.CurEquipItem.Select((piece, slot) => (slot, piece)));
        Fill(before, lblBefore, level);
        Fill(next, lblNext, level + 1);
    }

    static void Fill(Cells<(int ID, int Value)> list, Label heading, int level)
    {
        var gains = EquipDataNew.EquipMasterAtt[level];
        heading.Text = gains is null ? KeywordsMgr.T(level == 0 ? "MSG_EQUIP_MASTER_NONE" : "MSG_EQUIP_MASTER_MAX")
            : KeywordsMgr.T("MSG_EQUIP_MASTER_NEED_LEVEL").Fill(Needed(level));
        list.Show(gains?.Select(gain => (gain.Key, gain.Value)) ?? []);
    }
}

/// <summary>All pieces of a hero have reached another strength: what that adds for him.</summary>
[Page(PAGE_ID_MASTER_LEVEL_UP, "ui/equipment:MasterUpUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIMasterLevelUpPage : UIBasePage
{
    [Opened("fellowID")] readonly PlayerActor? hero;
    [Opened("level_before")] readonly int levelBefore;
    [Opened("level_after")] readonly int levelAfter;

    protected override void FillContent()
    {
        base.FillContent();
        var (from, to) = (levelBefore, levelAfter);
        FillText(Template, "ImgFrame/Before/Level", from);
        FillText(Template, "ImgFrame/After/Level", to);
        // Two heroes may reach the same within a second.
        FillText(Template, "ImgFrame/Tip", (hero is null ? "" : hero.Name + ": ")
            + KeywordsMgr.T("MSG_EQUIP_MASTER_NEED_LEVEL").Fill(UIEquipMasterPage.Needed(to)));
        var (before, after) = (EquipDataNew.EquipMasterAtt[from], EquipDataNew.EquipMasterAtt[to]);
        Cells<(int ID, int Value)>("ImgFrame/GrpAttribute", gain => gain.ID, (cell, gain) =>
        {
            var old = before?[gain.ID] ?? 0;
            cell.Text("LblName", EquipAttributeDate.GetAttrName(gain.ID));
            cell.Text("LblValue", old);
            cell.Text("LblAdd", $"+{gain.Value - old}");
        }).Show(after?.Select(gain => (gain.Key, gain.Value)) ?? []);
        Show();
    }
}
