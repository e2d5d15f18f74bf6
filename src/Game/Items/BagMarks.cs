/*
 * Bag asks RedPointMgr for the marks of the scroll and level box tabs and counts those lit, so it
 * gives 0 to 2.
 */
namespace Velmora.Game;

/// <summary>Something in the bag can be combined or opened.</summary>
static class BagMarks
{
    [Mark(ERD_INVENTORY_TOP)]
    internal static int Bag() =>
        new[] { EInventoryType.SCROLL, EInventoryType.LEVEL_BOX }.Count(tab => RedPointMgr.Lit(ERD_INVENTORY_TAB, (int)tab));

    [Mark(ERD_INVENTORY_TAB)]
    internal static bool Tab(int tab) =>
        GameMgr.Player.Inventory.GetContents(tab).Exists(item => item.IsCanCombine() || item.IsCanUseLevelBox(GameMgr.Player.Level));
}
