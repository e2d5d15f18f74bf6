namespace Velmora.Tables;

/// <summary>What lies on the shelves of a shop.</summary>
public sealed partial class ShopStatus
{
    /// <summary>Refreshes of today: for glints, for an item, and for nothing.</summary>
    [At(0)] public int PaidRefreshes;
    [At(1)] public long Now;
    [At(2)] public int ItemRefreshes;
    [At(4)] public int FreeRefreshes;
    [At(6)] public ShopGood[] Goods = [];
}

/// <summary>One good of a shop. <see cref="Good"/> is its row of "shop_item".</summary>
public sealed partial class ShopGood
{
    [At(0)] public int Good;
    [At(1)] public int Bought;
    /// <summary>In per cent; 0 when nothing is said.</summary>
    [At(2, Optional = true)] public float Price;
    /// <summary>What is sold otherwise than the row says, as a map of its columns.</summary>
    [At(3)] public JsonValue? Other;
}

/// <summary>The shelves have been filled anew.</summary>
public sealed partial class ShopRefreshed
{
    [At(0)] public ShopNewGood[] Goods = [];
    /// <summary>Refreshes of this kind today.</summary>
    [At(1)] public int Used;
    [At(3)] public ProtoItemInfo[] Changes = [];
}

/// <summary>The same as <see cref="ShopGood"/>, two places further on.</summary>
public sealed partial class ShopNewGood
{
    [At(2)] public int Good;
    [At(3)] public int Bought;
    [At(4, Optional = true)] public float Price;
    [At(5)] public JsonValue? Other;
}

/// <summary>Something that is sold singly.</summary>
public sealed partial class ShopSold
{
    [At(0)] public ProtoItemInfo Item;
    /// <summary>The money that it cost, and what is left of it.</summary>
    [At(1, 0)] public int Money;
    [At(1, 1)] public int Left;
}
