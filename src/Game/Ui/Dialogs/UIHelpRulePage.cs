namespace Velmora.Game;

/// <summary>The rules of another page.</summary>
[Page(PAGE_ID_HELP_RULE, "ui/commprefab:PopupRules", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIHelpRulePage : UIBasePage
{
    [Opened("pageID")] readonly int mOpenPageID;

    [Widget("GrpFrame/LblName")] readonly Label lblName = null!;
    [Widget("GrpFrame/Mask/List/LblRules")] readonly Label lblRules = null!;

    protected override void FillContent()
    {
        base.FillContent();
        var row = DataTableMgr.Instance.GetHelpInfoTable(mOpenPageID);
        lblName.Text = row?.Description ?? "";
        lblRules.Text = (row?.Content ?? KeywordsMgr.T("MSG_HELP_RULE").Fill(mOpenPageID)).Replace("\\n", "\n");
        Show();
    }
}
