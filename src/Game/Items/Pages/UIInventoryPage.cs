namespace Velmora.Game;

/// <summary>
/// The bag: everything that the player holds and nobody wears, on seven tabs, and beside it what the chosen thing is and is good for.
/// </summary>
[Page(PAGE_ID_INVENTORY, "ui/pages:InventoryUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIInventoryPage : UIBasePage
{
    const int columns = 6, leastRows = 5;
    const float secondTap = 0.5f;

    static readonly EInventoryType[][] tabs =
    [
        [EInventoryType.LEVEL_BOX, EInventoryType.GEM, EInventoryType.EQUIP, EInventoryType.BADGE, EInventoryType.SOUL,
            EInventoryType.CONSUMABLE, EInventoryType.SCROLL],
        [EInventoryType.LEVEL_BOX, EInventoryType.CONSUMABLE], [EInventoryType.SOUL], [EInventoryType.EQUIP], [EInventoryType.SCROLL],
        [EInventoryType.BADGE], [EInventoryType.GEM],
    ];
    // Something that lies on each tab, for whoever has nothing there and asks for the way.
    static readonly int[] usual = [200, 200, 19002, 17033, 801, 31101, 5001];
    // The tabs that tell of something to open or to combine.
    static readonly (int Tab, EInventoryType Kind)[] news = [(0, EInventoryType.LEVEL_BOX), (1, EInventoryType.LEVEL_BOX),
        (4, EInventoryType.SCROLL)];

    [Widget("TabAll/Tab{i}", Count = 7)] readonly Toggle[] mToggList = [];
    [Widget("InventoryContent")] readonly Node mInventoryContent = null!;
    [Widget("InventoryInfo")] readonly Node mInfoPanel = null!;
    [Widget("GrpNothing")] readonly Node mNoItem = null!;
    [Widget("GrpNothing/Tab{i}", Count = 7)] readonly Node[] nothing = [];

    // Places without an entry stay empty.
    Cells<InventoryItem?> cells = null!;
    List<InventoryItem> mCacheItems = [];
    InventoryItem? mCurItem;
    int mCurrentTabIndex, mCurrentSelectItemIndex;
    double tapped = double.NegativeInfinity;

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<InventoryItem?>("InventoryContent/Mask", item => item ?? (object)"", Fill);
        Refills(FreshItems, EID_ITEM_LIST_INFO, EID_EQUIP_MELT_SUCCESS, EID_GEM_MELT_SUCCESS, EID_EQUIP_RESET, EID_BADGE_LIST);
        Listen(this, EID_UI_INVENTORY_REFRESH, OnRefresh);
        Listen(this, EID_UI_FELLOW_GET, OnMsgFellowGet);
        Listen(this, EID_EQUIP_GET, OnMsgEquipGet);
        PreparePiece();
        PrepareNumber();
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => Player.Inventory.RequestItemList());
        BadgeManager.Instance.RequestBadgeList(false);
        FreshItems();
        Show();
    }

    [Click("TabAll/Tab{i}", Count = 7)]
    void OnToggleChanged(int tab)
    {
        if (tab == mCurrentTabIndex) return;
        (mCurrentTabIndex, mCurrentSelectItemIndex, mCurItem) = (tab, 0, null);
        FreshItems();
        if (mCacheItems.Count > 0) cells.ScrollTo(mCacheItems[0]);
    }

    /// <summary>
    /// Shows the tab as it is now. What was chosen stays so; when it has gone, what lies in its place is, or else the last thing.
    /// </summary>
    void FreshItems()
    {
        var before = mCurItem;
        mCacheItems = [.. tabs[mCurrentTabIndex].SelectMany(Player.Inventory.Entries)];
        var count = mCacheItems.Count;
        (mInventoryContent.Active, mInfoPanel.Active, mNoItem.Active) = (count > 0, count > 0, count == 0);
        foreach (var (tab, words) in nothing.Index()) words.Active = tab == mCurrentTabIndex;
        cells.Show([.. mCacheItems, .. new InventoryItem?[Places(count) - count]]);
        // A piece lies elsewhere among its like once it has been strengthened or set back.
        if (!IsChosen(mCacheItems.ElementAtOrDefault(mCurrentSelectItemIndex)) && mCacheItems.FindIndex(IsChosen) is >= 0 and var place)
            mCurrentSelectItemIndex = place;
        SelectItem(Math.Clamp(mCurrentSelectItemIndex, 0, Math.Max(count - 1, 0)));
        if (before is not null && (before.Type, before.ID) != (mCurItem?.Type, mCurItem?.ID))
            // The last of its kind has gone, and what has moved up was not meant by the next press.
            mInfoPanel.Find("GrpButton")!.Need<Group>().Rest(0.8);
        foreach (var (tab, kind) in news) RedPointMgr.Put(mToggList[tab].Node, ERD_INVENTORY_TAB, (long)kind);
    }

    bool IsChosen(InventoryItem? item) => item is not null && (item.Type, item.Number) == (mCurItem?.Type, mCurItem?.Number);

    [Click("GrpNothing/BtnWay")]
    void OnClickFindMore() => Pages.OpenOverlapPage(PID_METERIAL_PATH_FIND, new() { ["ID"] = usual[mCurrentTabIndex], ["NotHave"] = 1 });

    /// <summary>Whole rows, and always a free place below a full one.</summary>
    internal static int Places(int count) => count <= leastRows * columns ? leastRows * columns : count / columns * columns + columns;

    void SelectItem(int index)
    {
        mCurrentSelectItemIndex = index;
        mCurItem = mCacheItems.ElementAtOrDefault(index);
        cells.Select(mCurItem);
        if (mCurItem is null) return;
        FillInfo(mCurItem);
        mCurItem.IsNew = false;
    }

    void OnBtnItem(int index)
    {
        // Two taps in a row use it, or offer all of what is only there to be sold.
        var again = index == mCurrentSelectItemIndex && Clock.Now - tapped <= secondTap;
        tapped = again ? double.NegativeInfinity : Clock.Now;
        SelectItem(index);
        if (!again) return;
        if (mCurItem is { Type: (int)EItemType.GOLD_ITEM } wares) AskNumber(wares, open: false, all: true);
        else OnClickUse();
    }

    void Fill(Cell cell, InventoryItem? item)
    {
        var piece = item is null ? null : Player.Equip.GetEquipItemByEquipID(item.EquipID);
        var badge = item is null ? null : BadgeManager.Instance.GetBadgeItemByInstanceID(item.BadgeInstanceID);
        // A piece that has broken through looks better than its kind.
        ItemCell.Fill(cell.Node, piece ?? (VirtualItem?)item, tap: () => { if (item is not null) OnBtnItem(cell.Index); });
        cell.Show("ImgSelectMark", item is not null && cell.Chosen);
        cell.Show("New", item is { IsNew: true });
        cell.Show("Full", item?.IsCanCombine() == true);
        cell.Text("StrengthLevel", piece is { EquipLevel: > 1 } ? $"+{piece.EquipLevel}" : "");
        var stars = badge?.Star ?? piece?.EnchantData.EnchantStar ?? 0;
        cell.Show("GrpStar", stars > 0);
        Looks.Stars(cell["GrpStar"], stars);
    }
}
