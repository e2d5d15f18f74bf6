/*
 * Holds, per shop, the prices of successive refreshes and the hours of automatic ones. The tables
 * are turned into one ShopCost per refresh row, and ShopData looks up prices there by kind and by
 * refreshes already used.
 */
namespace Velmora.Game;

/// <summary>What new goods cost in each shop, and at which hours they come by themselves.</summary>
public static class ShopCostInfo
{
    /// <summary>
    /// Each refresh row needs its own id, as ToDictionary throws on a duplicate.
    /// </summary>
    static readonly FromTables<Dictionary<int, ShopCost>> shops =
        new(tables => tables.Rows<ShopRefreshTable>().ToDictionary(row => row.id, row => new ShopCost(row, tables.GetShopTable(row.id))));
    public static Dictionary<int, ShopCost> Shop => shops.Value;

    public sealed class ShopCost
    {
        public const int REFRESH_TYPE_FREE = 0, REFRESH_TYPE_ITME = 1, REFRESH_TYPE_DIAMOND = 2;

        /// <summary>
        /// The place in a list is the number of refreshes already made. Costs of 10, 20 and 50 give
        /// 10 at count 0 and 50 from count 2 on.
        /// </summary>
        readonly Dictionary<int, List<ItemData>> mRefreshCost = [];

        internal ShopCost(ShopRefreshTable row, ShopTable? shop)
        {
            foreach (var step in row.data.Values)
            {
                // A step without a cost still adds an entry; skipping it would shift later prices
                // to the wrong count.
                SetCurrency(REFRESH_TYPE_ITME, step.FirstRefreshCost.FirstOrDefault(new ItemData(1, 1, 0)));
                SetCurrency(REFRESH_TYPE_DIAMOND, step.SecondRefreshCost.FirstOrDefault(new ItemData(1, 1, 0)));
            }
            RefreshTime = [.. shop?.RefreshTime ?? []];
        }

        public List<int> RefreshTime { get; }

        public void SetCurrency(int type, ItemData cost)
        {
            if (mRefreshCost.TryGetValue(type, out var costs)) costs.Add(cost); else mRefreshCost[type] = [cost];
        }
        /// <summary>The price after so many refreshes of this kind. The last one stays.</summary>
        public ItemData? GetCurrencyCost(int type, int refreshCount) =>
            mRefreshCost.TryGetValue(type, out var costs) ? costs[Math.Clamp(refreshCount, 0, costs.Count - 1)] : null;
    }
}
