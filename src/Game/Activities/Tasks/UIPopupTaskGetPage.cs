using System.Collections;

namespace Velmora.Game;

/// <summary>Things in a frame, one after another. New heroes come on stage.</summary>
[Page(PAGE_ID_TASK_POPUPGET, "ui/taskpage:TaskRewardUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIPopupTaskGetPage : UIBasePage
{
    [Opened("boxItemID{i}")] readonly int[] ids = [];
    [Opened("boxItemType{i}")] readonly int[] types = [];
    [Opened("boxItemNumber{i}")] readonly int[] numbers = [];

    const float next = 0.1f;

    Cells<VirtualItem> cells = null!;
    VirtualItem[] items = [];

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        items = [.. ids.Select((id, i) => VirtualItem.Creator(id, types[i], types[i] == (int)EItemType.FELLOW ? 1 : numbers[i]))];
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("Image/Mask/List", item => item, (cell, item) => ItemCell.Fill(cell.Node, item), "RewordItem");
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
        ShowEffect("fx_shenglichuxian_prefab", Template);
        Run(Reveal());
    }

    IEnumerator Reveal()
    {
        cells.Show(items);
        for (var i = 0; i < items.Length; i++) cells.CellOf(i)?.Active = false;
        for (var i = 0; i < items.Length; i++)
        {
            cells.CellOf(i)?.Active = true;
            if (items[i].Type == (int)EItemType.FELLOW)
            {
                var hero = Pages.OpenPageWithRet(PID_FELLOW_GET, new() { ["overlap"] = true, ["fellowID"] = items[i].ID });
                while (UIMessage.IsOpen(hero)) yield return null;
            }
            yield return Wait.Seconds(next);
        }
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
    }

    public override void Dispose()
    {
        foreach (var item in items) item.Dispose();
        items = [];
        base.Dispose();
    }
}
