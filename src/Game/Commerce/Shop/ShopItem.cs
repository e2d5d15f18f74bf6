namespace Velmora.Game;

/// <summary>Something for sale. <see cref="VirtualItem.Count"/> is what one purchase gives.</summary>
public sealed class ShopItem : VirtualItem
{
    public const int Unlimited = 9999;
    const int firstTale = 200, lastTale = 204, firstTaleGoods = 362, otherGoods = 200;

    public ShopItem(int shopItemID)
    {
        if (DataTableMgr.Instance.GetShopItemTable(shopItemID) is not { } row) return;
        ShopItemID = shopItemID;
        ConfigVirtualItem(row.ItemID);
        (Count, Cost, BuyItemMaxNum) = (row.ItemNum, [.. row.Cost], row.BuyItemMaxNum);
        IsValid = row.ItemNum > 0 && DataTableMgr.Instance.GetItemTable(row.ItemID) is not null;
    }
    /// <param name="byItemId">The id is that of an item which is sold singly.</param>
    public ShopItem(int itemId, bool byItemId) : this(byItemId ? SwitchID(itemId) : itemId) { }
    public static int SwitchID(int id) => id is >= firstTale and <= lastTale ? id - firstTale + firstTaleGoods : otherGoods;

    /// <summary>Whoever runs out of it can buy it on the spot.</summary>
    public static bool IsSoldSingly(int itemId) => DataTableMgr.Instance.GetShopItemTable(SwitchID(itemId)) is { } row
        && row.ItemID == itemId;

    public int ShopItemID { get; }
    /// <summary>The tables know what it is.</summary>
    public bool IsValid { get; }
    public List<ItemData> Cost { get; private set; } = [];
    public bool IsSold { get; set; }
    /// <summary>Tenths of the full price; 0 when the server said nothing about it.</summary>
    public float Discount { get; set; }
    /// <summary>Its place with the server.</summary>
    public int Index { get; set; }
    /// <summary>Its place in the list of the shop.</summary>
    public int ShopItemsIndex { get; set; }
    public int BuyItemMaxNum { get; private set; }
    public int HasBuyNum { get; private set; }

    /// <summary>Purchases until new goods come.</summary>
    public int Left => BuyItemMaxNum == Unlimited ? Unlimited : Math.Max(BuyItemMaxNum - HasBuyNum, 0);
    public bool IsReduced => Percent < ShopRules.FullPrice;
    public string Reduction => $"-{ShopRules.FullPrice - Percent}%";
    /// <summary>What one purchase takes.</summary>
    public ItemData[] Prices => ShopRules.Price(Cost, Count, Percent);
    int Percent => Discount > 0 ? (int)MathF.Round(Discount * 10) : ShopRules.FullPrice;

    /// <summary>The server may sell something else, or otherwise than the table says.</summary>
    internal void Change(JsonValue other)
    {
        if (other.Kind != JsonKind.Map) return;
        if (other.Has("ItemID")) ConfigVirtualItem(other.Int("ItemID"));
        Count = other.Int("ItemNum", Count);
        BuyItemMaxNum = other.Int("BuyItemMaxNum", BuyItemMaxNum);
        if (other.Has("Cost")) Cost = [.. other["Cost"].Select(cost => new ItemData(cost.Int(1), cost.Int(0), cost.Int(2)))];
    }

    internal void Bought(int number, bool counted)
    {
        if (counted) HasBuyNum = Math.Min(HasBuyNum + number, BuyItemMaxNum);
        IsSold = counted ? HasBuyNum >= BuyItemMaxNum : IsSold || number != 0;
    }

    protected override void Release() => Cost = [];
}
