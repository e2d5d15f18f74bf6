namespace Velmora.Game;

/// <summary>Which pieces of the same kind a breakthrough uses up.</summary>
[Page(PAGE_ID_SELECT_CONSUME_EQUIP, "ui/equipment:TreasureSelectUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UISelectConsumeEquipPage : UIBasePage
{
    static EquipDataNew Store => Player.Equip;
    EquipItemNew target = null!;
    int mNeedCount;
    Cells<EquipItemNew?> chosen = null!;
    Cells<EquipItemNew> free = null!;
    List<EquipItemNew> mEquips = [], mChooseEquips = [];

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mNeedCount = OpenPara?.Int("needCount", 0) ?? 0;
        if (Store.GetEquipItemByEquipID(OpenPara?["equipid"] is { IsNone: false } id ? id.Long() : 0) is not { } piece) { Close(); return; }
        target = piece;
        mChooseEquips = [.. piece.EquipForConsume.Select(Store.GetEquipItemByEquipID).OfType<EquipItemNew>()];
        mEquips = [.. Store.GetCanUseEquips(piece.EquipID, piece.ID).Except(mChooseEquips).OrderByDescending(copy => (copy.EquipLevel, copy.EquipRefineCount, copy.BreakthroughLevel))];
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        chosen = Cells<EquipItemNew?>("ImgFrame/GrpResolve", piece => piece ?? (object)"", (cell, piece) => GearCell.Fill(cell.Node, piece, () => { if (piece is not null) Move(piece, mChooseEquips, mEquips); }));
        free = Cells<EquipItemNew>("ImgFrame/GrpOutput", piece => piece.EquipID, (cell, piece) => GearCell.Fill(cell.Node, piece, () =>
        {
            if (mChooseEquips.Count < mNeedCount) Move(piece, mEquips, mChooseEquips); else Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_CHOOSE_MAX"));
        }));
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillLists();
        Show();
    }

    void Move(EquipItemNew piece, List<EquipItemNew> from, List<EquipItemNew> to)
    {
        from.Remove(piece);
        to.Add(piece);
        FillLists();
    }

    void FillLists()
    {
        chosen.Show([.. mChooseEquips, .. new EquipItemNew?[Math.Max(mNeedCount - mChooseEquips.Count, 0)]]);
        free.Show(mEquips);
    }

    /// <summary>Nothing that was improved is used up unasked.</summary>
    [Click("ImgFrame/BtnGo")]
    void OnClickConfirmChooseEquips()
    {
        var improved = mChooseEquips.Where(piece => piece.EquipLevel > 1 || piece.EquipRefineCount > 0).Select(piece => piece.FullName).ToArray();
        if (improved.Length == 0) Take(mChooseEquips);
        else Pages.MessageDialog(KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_CONFIRM_EQUIP") + string.Join("、", improved), KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_CANCEL"), button => { if (button == 1) Take(mChooseEquips); }, true);
    }
    [Click("ImgFrame/BtnClose")] void OnClickClose() => Take([]);

    void Take(List<EquipItemNew> pieces)
    {
        target.EquipForConsume = pieces.ConvertAll(piece => piece.EquipID);
        EventMgr.Raise(EID_EQUIP_BREAKTHROUGH_CONSUME_CHANGE, 0);
        Close();
    }
}
