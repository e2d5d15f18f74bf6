namespace Velmora.Tables;

// Each tells new totals, and how often something has been bought today.

public sealed partial class WindBought
{
    [At(0)] public int Wind;
    [At(1)] public int Purchases;
    [At(2)] public int Glints;
}

/// <summary>Gulls or lamp oil.</summary>
public sealed partial class MoneyBought
{
    [At(0)] public int Purchases;
    [At(1)] public int Total;
    [At(2)] public int Glints;
    /// <summary>2 when somebody was lucky.</summary>
    [At(3)] public int Times;
}

public sealed partial class TriesBought
{
    [At(0)] public int Purchases;
    [At(1)] public int Glints;
}

/// <summary>Something was bought for glints.</summary>
public sealed partial class GoodsBought
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Glints;
}

public sealed partial class LevelBoxOpened
{
    [At(0)] public ProtoItemInfo Box;
    [At(1)] public ProtoItemInfo[] Contents = [];
}

/// <summary>What somebody has chosen for his favour.</summary>
public sealed partial class FavourSpent
{
    [At(0)] public ProtoItemInfo[] Items = [];
    [At(2)] public int Favour;
}

/// <summary>The same in the rooms behind the tavern.</summary>
public sealed partial class RoomFavourSpent
{
    [At(0)] public ProtoItemInfo[] Items = [];
    [At(1)] public int Favour;
}

/// <summary>An order for something that money buys, sealed by the server.</summary>
public sealed partial class OrderMade
{
    [At(0)] public string Number = "";
    [At(1)] public int Price;
    [At(2)] public string Seal = "";
}

/// <summary>A card or package that brings something each day.</summary>
public sealed partial class CardState
{
    [At(0, 1)] public long Until;
    /// <summary>When its last gift was taken.</summary>
    [At(4)] public long Claimed;
    [At(5, 0)] public int Offer;
}

/// <summary>How often something was bought today.</summary>
public sealed partial class PurchasesToday
{
    [At(0, 1)] public int Wind;
    [At(1)] public int Gulls;
    [At(2)] public int Oil;
}
