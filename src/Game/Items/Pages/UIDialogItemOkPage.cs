namespace Velmora.Game;

/// <summary>Shows one item and waits for a yes.</summary>
[Page(PAGE_ID_DIALOG_ITEM_OK, "ui/commprefab:PopupUnlock", Enter.Grow, Leave.Fade, IsAutoDispose = false)]
public sealed class UIDialogItemOkPage : UIDialogPage
{
    [Widget("GrpFrame/item")] readonly Node cell = null!;
    [Widget("GrpFrame/BtnOK/Text")] readonly Label m_labOk = null!;

    protected override void FillContent()
    {
        base.FillContent();
        // What is not said stays as it was at the last opening.
        if (OpenPara is { } wish && wish.Has("itemID")) ItemCell.Fill(cell, VirtualItem.Creator(wish.Int("itemID", 0)), "");
        if (OpenPara?.Text("Ok", "") is { Length: > 0 } ok) m_labOk.Text = ok;
        Show();
    }

    [Click("GrpFrame/BtnOK")] void OnClickBtnClose() => Answer(BUTTON_CANCEL);
    protected internal override void GoBack() => Answer(BUTTON_CANCEL);
}
