namespace Velmora.Game;

/// <summary>Shows one item and waits for a yes.</summary>
[Page(PAGE_ID_DIALOG_ITEM_OK, "ui/commprefab:PopupUnlock", Enter.Grow, Leave.Fade, IsAutoDispose = false)]
public sealed class UIDialogItemOkPage : UIDialogPage
{
    [Opened("itemID")] readonly int item;
    [Opened("Ok")] readonly string openedOk = "";

    [Widget("GrpFrame/item")] readonly Node cell = null!;
    [Widget("GrpFrame/BtnOK/Text")] readonly Label m_labOk = null!;

    protected override void FillContent()
    {
        base.FillContent();
        // What is not said stays as it was at the last opening.
        if (item != 0) ItemCell.Fill(cell, VirtualItem.Creator(item), "");
        if (openedOk is { Length: > 0 } ok) m_labOk.Text = ok;
        Show();
    }

    [Click("GrpFrame/BtnOK")] void OnClickBtnClose() => Answer(BUTTON_CANCEL);
    protected internal override void GoBack() => Answer(BUTTON_CANCEL);
}
