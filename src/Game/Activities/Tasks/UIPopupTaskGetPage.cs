using System.Collections;

namespace Velmora.Game;

/// <summary>Things in a frame, one after another. New heroes come on stage.</summary>
[Page(PAGE_ID_TASK_POPUPGET, "ui/taskpage:TaskRewardUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIPopupTaskGetPage : UIBasePage
{
    const float next = 0.1f;

    Cells<VirtualItem> cells = null!;
    VirtualItem[] items = [];

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        items = [.. Given(OpenPara ?? new())];
    }

    static IEnumerable<VirtualItem> Given(JsonValue para)
    {
        for (var i = 0; para.Has("boxItemID" + i); i++)
        {
            var type = para.Int("boxItemType" + i);
            yield return VirtualItem.Creator(para.Int("boxItemID" + i), type,
                type == (int)EItemType.FELLOW ? 1 : para.Int("boxItemNumber" + i));
        }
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
