namespace Velmora.Game;

/// <summary>The player's trade voyage.</summary>
public partial class ShipTradeData
{
    /// <summary>At sea from 100 on: 100 bound for island 1, 101 for island 2.</summary>
    public int TradeState { get; set; }
    [Awaits("the ship trade")] public bool IsAutoInBackGround => false;

    public List<ShipGoodsItem> CurrentGoods { get; } = [];
    public int CurrentWeight { get; set; }
    public int TempCoinCount { get; set; }
    public List<string> RobMePeopleNameList { get; } = [];
    public RobInfoData? RobEvent { get; set; }
    /// <summary>One list for each voyage.</summary>
    public List<List<RobInfoData>> RobLogList { get; } = [];
    public int ShowRedPointIndex { get; set; }
    public List<TradeShipItemData> ShipsInChannel { get; } = [];

    public ShipGoodsItem? GetCurrentGoodsByID(int id) => CurrentGoods.Find(goods => goods.ID == id);
    [Awaits("the ship trade")] public void RequestShipTradeArrivedIsland(int islandID) { }
}

/// <summary>Goods in the hold.</summary>
public partial class ShipGoodsItem(int id)
{
    public int ID => id;
    public int Count { get; set; }
    [Awaits("the ship trade")] public int Weight => 0;
}

/// <summary>One attack on a trade ship.</summary>
public partial class RobInfoData
{
    public long RobTime { get; init; }
    public string AttackName { get; init; } = "";
    public string DefenseName { get; init; } = "";
    public List<ShipGoodsItem> RobGoods { get; init; } = [];
    /// <summary>1 when the robbers got away with it, otherwise 2.</summary>
    public int Type { get; init; }
}

/// <summary>Another player's trade ship in the same waters.</summary>
public partial class TradeShipItemData(int shipItemID, int shipLevel, bool isMine)
{
    public long PlayerCid { get; set; }
    public int ShipItemID { get; set; } = shipItemID;
    public int ShipLevel { get; set; } = shipLevel;
    public bool IsMine => isMine;
    public List<VirtualItem> MightGoods { get; set; } = [];
    public int Speed { get; set; }
    public long EnterTime { get; set; }
    public int RestBeRobTimes { get; set; }
    public int BeBobByMeTimes { get; set; }
    public bool PlayerIsHelper { get; set; }
    public int PlayerIconId { get; set; }
    public string PlayerName { get; set; } = "";
    public int PlayerFighting { get; set; }
    public int PlayerLevel { get; set; }
    public string PlayerGuildName { get; set; } = "";

    /// <summary>Becomes like another record of the same ship, while pages keep this one.</summary>
    internal void Take(TradeShipItemData news)
    {
        (ShipItemID, ShipLevel, MightGoods, Speed, EnterTime) = (news.ShipItemID, news.ShipLevel, news.MightGoods, news.Speed, news.EnterTime);
        (RestBeRobTimes, BeBobByMeTimes, PlayerIsHelper) = (news.RestBeRobTimes, news.BeBobByMeTimes, news.PlayerIsHelper);
        (PlayerIconId, PlayerName, PlayerFighting, PlayerLevel, PlayerGuildName) = (news.PlayerIconId, news.PlayerName, news.PlayerFighting, news.PlayerLevel, news.PlayerGuildName);
    }
}
