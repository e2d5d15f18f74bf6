/*
 * Turns the item records it is opened with into items that can be shown, reveals them in turn and
 * keeps its button off until the reveal has ended. InitOpenParam builds the items, InitializePage
 * binds the cells that display them, and FillContent starts the coroutine that fills those cells.
 * The items belong to the page, which disposes them with itself.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>What a fight has brought that the player did not have to fight, one thing after the other.</summary>
[Page(PAGE_ID_SKIP_BATTLE_GET, "ui/treasure:SkipRewardUIPage", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIPopupSkipBattleGetPage : UIBasePage
{
    [Opened("proto_items")] readonly ProtoItemInfo[] records = [];
    [Opened("Des")] readonly string des = "";

    [Widget("BtnGo")] readonly Button btnGo = null!;
    [Widget("Hint")] readonly Node hint = null!;
    [Widget("Glory")] readonly Node glory = null!;
    Cells<VirtualItem> cells = null!;
    VirtualItem[] gains = [];

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        gains = [.. records.Select(record => VirtualItem.Creator(record.item_id, record.item_type, record.item_num))];
        if (gains.Length == 0) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("ImgFrame/GrpReward/List", item => item, (cell, item) => ItemCell.Fill(cell.Node, item));
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, "ImgFrame/LblContent", des);
        // Both stay off until ShowAll has run through, so a tap on the button can't close the page
        // halfway through the reveal.
        btnGo.Interactable = hint.Active = false;
        Show();
        Reveal.Shine(this, glory);
        Run(ShowAll());
    }

    IEnumerator ShowAll()
    {
        yield return Reveal.All(this, cells, gains, item => item);
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
        btnGo.Interactable = hint.Active = true;
    }

    [Click("BtnGo")]
    void OnBtnBack()
    {
        Player.TempInventory.Tell();
        Close();
        EventMgr.Raise(EID_GETREWARD_CLOSE, 0);
    }

    public override void Dispose()
    {
        // The array is emptied afterwards, so a second call finds no item to dispose twice.
        foreach (var gain in gains) gain.Dispose();
        gains = [];
        base.Dispose();
    }
}
