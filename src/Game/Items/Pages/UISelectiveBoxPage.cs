namespace Velmora.Game;

/// <summary>A box from which the player takes one of the things that it holds.</summary>
[Page(PAGE_ID_SELECTIVE_BOX, "ui/commprefab:SelectiveBoxUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, FillsOnce = true)]
public sealed class UISelectiveBoxPage : UIBasePage
{
    [Opened("boxID")] readonly int boxId;
    [Opened("title")] readonly string title = "";

    [Widget("ImgFrame/Title/Text")] readonly Label lblTitle = null!;
    [Widget("ImgFrame/GrpItem/bgTitle/Text")] readonly Label lblHint = null!;
    [Widget("ImgFrame/GrpItem/bgTitle/Name")] readonly Label mItemNameLbl = null!;

    Cells<(int Index, ChangeObject Thing)> things = null!;
    VirtualItem? box;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        box = VirtualItem.Creator(boxId);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        things = Cells<(int Index, ChangeObject Thing)>("ImgFrame/GrpItem/Mask/grpRewards", entry => entry.Index, (cell, entry) =>
        {
            ItemCell.Fill(cell.Node, VirtualItem.Creator(entry.Thing.id, entry.Thing.type, entry.Thing.count),
                ShortNumber.TenThousands(entry.Thing.count), () => OnClickChooseItem(entry.Index));
            cell.Show("Effect", cell.Chosen);
            var hold = cell.Node.Need<LongPressButton>();
            hold.onLongPress.Set(() => UIMessage.Instance.ShowDetailInfoByID(entry.Thing.id, cell.Node));
        }, "reward");
        Listen(this, EID_UI_INVENTORY_REFRESH, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        lblTitle.Text = title;
        lblHint.Text = KeywordsMgr.T("MSG_INVENTORY_SELECTIVE_DES");
        mItemNameLbl.Text = "";
        things.Show((box?.ChangeList ?? []).Where(thing => thing != default).Select((thing, i) => (i, thing)));
        Show();
    }

    void OnClickChooseItem(int index)
    {
        things.Select(index);
        mItemNameLbl.Text = DataTableMgr.Instance.GetItemTable(things.Items[index].Thing.id)?.Name ?? mItemNameLbl.Text;
    }

    [Click("ImgFrame/BtnGo")]
    void OnClickOpenSelectiveBox()
    {
        if (things.Selected is not int index) Pages.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_USE_SELECTIVE_BOX"));
        else if (things.Items[index].Thing is var thing)
            Ask(() => Player.Inventory.RequestSelectiveChestItem(box!.Type, box.ID,
                JsonValue.List(JsonValue.List(thing.type, thing.id, thing.count))));
    }
}
