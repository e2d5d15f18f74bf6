namespace Velmora.Tables;

/// <summary>A shop, under its type.</summary>
[Table("shop")]
public sealed partial class ShopTable : TableBase
{
    public int FreeRefreshNum;
    [Column(Optional = true)] public int ShowGroupId, ShopIndex, FunctionId;
    [Column(Optional = true)] public string? ShopName;
    public int[] RefreshTime;
}

/// <summary>What a shop sells in one of its places.</summary>
[Table("shop_item")]
public sealed partial class ShopItemTable : TableBase
{
    public int ItemID, ItemNum, ItemType, BuyItemMaxNum;
    public ItemData[] Cost;
}

/// <summary>The price of each paid refresh in turn. Beyond the last one it stays.</summary>
[Table("shop_refresh")]
public sealed partial class ShopRefreshTable : TableBase
{
    [Column(Whole = true)] public Keyed<stShopRefreshParam> data;

    public sealed partial class stShopRefreshParam : TableRecord
    {
        [Column(Optional = true)] public int[] RefreshTime;
        /// <summary>Paid with items, and with diamonds; the first item counts.</summary>
        [Column("ConsumeList1")] public ItemData[] FirstRefreshCost;
        [Column("ConsumeList2")] public ItemData[] SecondRefreshCost;
    }
}

/// <summary>A store of the mall.</summary>
[Table("mall", BadRow = BadRow.EndsTable)]
public sealed partial class VipMallTable : TableBase
{
    /// <summary>The row's id once more.</summary>
    [Column(FileOnly = true)] public int StoreId;
    public string? ShowTime, StartTime, EndTime;
    [Column("Enable", True = 1)] public bool Enabled;
    public string? Title;
    [Column("Description")] public string? Desc;

    /// <summary>1 is on.</summary>
    public int Enable => Enabled ? 1 : 0;

    public override void Parse(JsonValue value)
    {
        StoreId = id;
        ParseColumns(value);
    }
}

/// <summary>Goods of the mall, and who is offered them.</summary>
[Table("shopping_mall", BadRow = BadRow.EndsTable)]
public sealed partial class VipMallTypeItemTable : TableBase
{
    public int StoreId;
    [Column("VipLevelRange", By = nameof(Least))] public int VipLevelMin;
    [Column("VipLevelRange", By = nameof(Most))] public int VipLevelMax;
    [Column("LevelRange", By = nameof(Least))] public int LevelMin;
    [Column("LevelRange", By = nameof(Most))] public int LevelMax;
    [Column("DiscountPrice")] public int Price;
    [Column("CostPrice")] public int OrigPrice;
    public string? Title;
    [Column("Description")] public string? Desc;

    public int ShopId => id;

    static int Least(int[] range) => Bundle.Range(range).First;
    static int Most(int[] range) => Bundle.Range(range).Last;
}

/// <summary>A size or colour of such goods.</summary>
[Table("shopping_mall_detail", WithoutId = true, BadRow = BadRow.EndsTable)]
public sealed partial class VipMallItemTable : TableBase
{
    public int ShopId;
    /// <summary>The row's id.</summary>
    [Column(FileOnly = true)] public int ShopSubId;
    public string? ShopSize;
    [Column("ShopColour")] public string? ShopColor;
    public string?[] PictureList, IconList;
    public int OrderIndex;

    public int Num => 0;

    public override void Deserialize(TableReader stream)
    {
        ReadColumns(stream);
        id = ShopSubId;
    }

    public override void Parse(JsonValue value)
    {
        ShopSubId = id;
        ParseColumns(value);
    }
}

/// <summary>When and for whom the black market opens.</summary>
[Table("black_market", Lookup = "GetBlackMarketOpenTable")]
public sealed partial class ActivityBlackMarketOpenTable : TableBase
{
    [Column("MarketType")] public int ActivityType;
    public string? ShowTime, StartTime, EndTime;
    public int[] VipLevelRange, LevelRange;
    public int Enable;
    public string?[] IconList;
    [Column("MarketName")] public string? ActivityName;
    [Column("MarketContent")] public string? ActivityDescribe;
}

/// <summary>What the black market exchanges.</summary>
[Table("black_market_items", Lookup = "GetBlackMarketTable")]
public sealed partial class ActivityBlackMarketTable : TableBase
{
    [Column(Whole = true, By = nameof(Items))] public BlackMartetItem[] BlackMarketData;

    static BlackMartetItem[] Items(Keyed<BlackMartetItem> items)
    {
        foreach (var (id, item) in items) item.ItemId = id;
        return [.. items.Values];
    }

    public override void Deserialize(TableReader stream) { ReadColumns(stream); Own(); }
    public override void Parse(JsonValue value) { ParseColumns(value); Own(); }
    void Own() { foreach (var item in BlackMarketData) item.ActivityId = id; }
}

public sealed partial class BlackMartetItem : TableRecord
{
    [Column(FileOnly = true)] public int ItemId;
    public int ChangeNum;
    [Column(NullIsEmpty = true)] public int ShowType;
    public ItemData[] ConsumeItemList, ExchangeItemList;
    public int[] WeekLoopList;

    public int ActivityId { get; set; }
    /// <summary>Exchanges already made; the scripts keep it.</summary>
    public int HasChangeNum { get; set; }
}
