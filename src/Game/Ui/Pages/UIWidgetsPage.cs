namespace Velmora.Game;

/// <summary>A page on which lists, cells, marks and popups can be tried, and an example of how pages are written.</summary>
[Bench(41, "Pieces of a page", "Lists, tabs, marks, cells and gains")]
[Page(PAGE_ID_WIDGETS, "ui/pages:WidgetsUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false, FillsOnce = true)]
public sealed class UIWidgetsPage : UIBasePage
{
    [Widget("GrpPieces/GrpTab/Tab{i}", Count = 3)] readonly Toggle[] tabs = [];
    [Widget("GrpPieces/LblChoice")] readonly Label lblChoice = null!;
    Cells<VirtualItem> items = null!;
    Cells<ItemData> costs = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        items = Cells<VirtualItem>("GrpItems/MaskItem", item => item.ID, (cell, item) => ItemCell.Fill(cell.Node, item));
        costs = Cells<ItemData>("GrpPieces/GrpCost", need => need.ID, (cell, need) => CostCell.Fill(cell.Node, need));
    }

    protected override void FillContent()
    {
        base.FillContent();
        items.Show(Some(60));
        costs.Show(Some(3).Select(item => new ItemData(item.ID, item.Type, 20)));
        foreach (var (i, tab) in tabs.Index()) RedPointMgr.Put(tab.Node, EID_TAB_CHAT, i);
        tabs[0].IsOn = true;
        Show();
    }

    static IEnumerable<VirtualItem> Some(int count) =>
        DataTableMgr.Instance.Rows<ItemTable>().Where(row => row.Quality > 1 && row.ItemType != (int)EItemType.BASE)
        .Take(count).Select((row, i) => VirtualItem.Creator(row.id, row.ItemType, i * i * 7 + 1));

    [Click("GrpPieces/GrpTab/Tab{i}", Count = 3)] void OnTab(int tab) => lblChoice.Text = $"The choice is {tab}.";
    [Click("GrpPieces/BtnToast")] void OnClickToast() => Pages.MessagePopUp("Fair winds!");
    [Click("GrpPieces/BtnGain")] void OnClickGain() => Pages.MessagePopupGet(Some(12));
}
