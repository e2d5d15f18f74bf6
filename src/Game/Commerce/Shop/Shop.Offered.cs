using static Velmora.Game.ShopCostInfo.ShopCost;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class ShopData
{
    /// <summary>The open shops of the street on which this one stands.</summary>
    public List<int> GetShopTypesByShopType(int shopType) =>
        DataTableMgr.Instance.GetShopTable(shopType) is { } row ? GetShopTypesByGroupType(row.ShowGroupId) : [];
}
