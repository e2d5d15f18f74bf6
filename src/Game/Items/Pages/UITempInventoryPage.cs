namespace Velmora.Game;

/// <summary>What did not fit into the bag, and waits to be fetched.</summary>
[Page(PAGE_ID_TEMP_INVENTORY, "ui/pages:TempBagPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UITempInventoryPage : UIBasePage
{
    const int mostStacks = 100;

    static TempInventoryData Waiting => Player.TempInventory;
    Cells<VirtualItem> cells = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("ImgFrame/Mask", item => item,
            (cell, item) => ItemCell.Fill(cell.Node, item, tap: () => OnBtnItem(cell.Index)));
        Refills(FillList, EID_ITEM_LIST_INFO);
        Listen(this, EID_TEMP_BAG_GET, OnRefresh);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => Waiting.RequestItemList());
        FillList();
        Show();
    }

    void FillList() => cells.Show(Waiting.GetAllItems());

    void OnBtnItem(int index)
    {
        if (HasRoom(Waiting.GetAllItems()[index])) Ask(() => Waiting.RequestGetTempItem(index, 0)); else Full();
    }

    [Click("ImgFrame/BtnAllGet")]
    void OnBtnGetAll()
    {
        // The server sees what fits.
        if (Waiting.GetAllItems().DistinctBy(item => item.InventoryType).Any(HasRoom))
            Ask(() => Waiting.RequestGetTempItem(0, 1));
        else Full();
    }

    static void Full() => Pages.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_FULL"));

    static bool HasRoom(VirtualItem item)
    {
        if (item.InventoryType == (int)EInventoryType.EQUIP)
        {
            var gem = item.Type == (int)EItemType.GEM;
            var held = gem ? Player.GemMgr.SortGemItemForInventory().Count : Player.Equip.SortEquipItemForInventory().Count;
            if (held > 0) return held < (gem ? BagRules.MostGems : BagRules.MostEquipment);
        }
        return Player.Inventory.GetClassifiedItemsForShow(item.InventoryType).Count < mostStacks;
    }

    void OnRefresh(CoreEvent e)
    {
        if (e.Code != 0) return;
        FillList();
        if (Waiting.GetAllItems().Count == 0)
        {
            Waiting.IsShowTempInventory = false;
            EventMgr.Raise(EID_UI_REFRESH, 0);
            Close();
        }
        Pages.MessagePopUp(KeywordsMgr.T("MSG_INVENTORY_GET_FROM"));
    }
}
