namespace Velmora.Game;

/// <summary>Who answers for the cargo: the captain himself, or a friend who has come along.</summary>
public sealed record PlayerParam(int Cid, string Name, int Fighting, int Level, int IconId)
{
    public bool IsHelper { get; init; }
    /// <summary>What he is to the captain, in words.</summary>
    public string Type { get; init; } = "";
    public string GuildName { get; init; } = "";
    public int RestTimes { get; init; }
}

/// <summary>The player's trade voyage: where the ship is, what she carries, and who sails beside her.</summary>
[Scripted]
public sealed partial class ShipTradeData
{
    /// <summary>States of a voyage: home, moored at one of two islands, back home. At sea it is the port that was left and 100.</summary>
    public const int AtHome = 0, FirstIsland = 1, LastIsland = 2, Returned = 3, AtSea = 100;
    /// <summary>What the log has that nobody has read.</summary>
    public const int NONE = 0, ROB_POINT = 1, LUCKY_POINT = 2, ALL = 3;

    static LocalPlayerInfoData Player => GameMgr.Player;

    public int TradeState { get; set; }
    public bool IsSailing => TradeState >= AtSea;
    public bool IsMoored => TradeState is FirstIsland or LastIsland;
    /// <summary>Since when she is on her way, in server seconds.</summary>
    public long EnterTime { get; private set; }

    /// <summary>The server lets nobody land sooner than the sails allow.</summary>
    internal bool CanBeThere =>
        TimeSync.ServerTimeSeconds - EnterTime
            > TradeRules.Seconds(TradeState == AtSea + LastIsland ? TradeRules.Homewards : TradeRules.ToIsland, TradeShip?.Speed ?? 0);
    /// <summary>Also when nobody has gone ashore yet.</summary>
    public bool IsInPort => IsMoored || IsSailing && MyTradeShipItemData is { Sailed: >= 1 };

    public int TempCoinCount { get; set; }
    public int TradeRestTimes { get; private set; }
    public int RestRobTimes { get; private set; }
    /// <summary>The best goods first.</summary>
    public List<ShipGoodsItem> CurrentGoods { get; private set; } = [];
    public int CurrentWeight { get; set; }
    /// <summary>On sale here and now.</summary>
    public List<ShipGoodsItem> ShopGoods { get; private set; } = [];
    /// <summary>All that this port ever sells.</summary>
    public List<ShipGoodsItem> AllShopGoods { get; private set; } = [];
    /// <summary>Bought in this port, where nobody takes it back.</summary>
    public HashSet<int> BuyIDList { get; } = [];

    public int RefreshTimes { get; set; }
    public int BestRefreshTimes { get; set; }
    public int RefreshPrice => Price(best: false, RefreshTimes);
    public int BestRefreshPrice => Price(best: true, BestRefreshTimes);

    public List<PlayerParam> AllHelper { get; private set; } = [];
    public PlayerParam CurrentTransportActor { get; set; } = new(0, "", 0, 0, 0);
    public int TotalFighting => TradeRules.Raised(CurrentTransportActor.Fighting, FightAddValue, FightAddScale);

    ShipItem? chosen;
    /// <summary>The ship that carries the goods; the one that is sailed, if no other is chosen.</summary>
    public ShipItem? TradeShip { get => chosen ?? Player.Ship.ActiveShip; set => chosen = value; }
    public int TotalWeight => TradeShip is { } ship ? WeightOf(ship) : 0;

    /// <summary>The own ship as others see her; null without one.</summary>
    public TradeShipItemData? MyTradeShipItemData { get; private set; }
    public List<TradeShipItemData> ShipsInChannel { get; private set; } = [];
    /// <summary>The one that is about to be robbed.</summary>
    public TradeShipItemData? SeeTradeShip { get; set; }

    public bool IsAutoSail { get; set; }
    /// <summary>She sails by herself while nobody watches.</summary>
    public bool IsAutoInBackGround { get; set; }
    /// <summary>The sea stands still while something is being told.</summary>
    public bool IsPause { get; set; }

    /// <summary>One list for each voyage of the day.</summary>
    public List<List<RobInfoData>> RobLogList { get; private set; } = [];
    public List<List<LuckyEventData>> LuckyLogList { get; private set; } = [];
    public HashSet<string> RobMePeopleNameList { get; } = [];
    /// <summary>Met on this leg and not told yet.</summary>
    public LuckyEventData? LuckyEvent { get; set; }
    public RobInfoData? RobEvent { get; set; }
    /// <summary>Kept, because the server tells news once, and the captain may leave again before he looks.</summary>
    public int ShowRedPointIndex { get => unread.Value; set => unread.Value = value; }
    static readonly Stored<int> unread = new("trade_unread_{id}", NONE);

    public ShipGoodsItem? GetCurrentGoodsByID(int id) => CurrentGoods.Find(goods => goods.ID == id);
    public ShipGoodsItem? GetShowGoodsByID(int id) => ShopGoods.Find(goods => goods.ID == id);

    /// <summary>The captain carries his goods himself.</summary>
    public void SetCurrentTransportActor() =>
        CurrentTransportActor = new(Player.Cid, Player.NickName, Player.FightPower, Player.Level,
            Player.PortraitIconID) { GuildName = Player.GuildName };

    static int Price(bool best, int looks) =>
        TradeRules.LookPrice(DataTableMgr.Instance, best, looks) is [var cost, ..] ? cost.Count : 0;

    internal void Unread(int point) => ShowRedPointIndex |= point;

    /// <summary>Takes the hold as it is now; the rest of it follows.</summary>
    void Load(IEnumerable<ShipGoodsItem> goods)
    {
        CurrentGoods = [.. goods.OrderByDescending(one => one.Quality)];
        CurrentWeight = CurrentGoods.Sum(one => one.Weight * one.Count);
        MyTradeShipItemData?.BestGoodsQuailty = CurrentGoods.Select(one => one.Quality).DefaultIfEmpty().Max();
    }

    void Offer(IEnumerable<ShipGoodsItem> goods, int port)
    {
        ShopGoods = [.. goods];
        AllShopGoods = [.. TradeRules.Kinds(DataTableMgr.Instance, port).Select(id => new ShipGoodsItem(id))];
    }

    void PutToSea()
    {
        if (TradeShip is not { } ship) return;
        MyTradeShipItemData = new(ship.ID, ship.ShipLevel, isMine: true)
        {
            Speed = ship.Speed, PlayerName = Player.NickName, EnterTime = EnterTime,
        };
        Load(CurrentGoods);
    }

    /// <summary>The server has told the hold since she left, and gifts of this leg lie there from the beginning.</summary>
    bool luckIsAboard;

    /// <summary>What the leg had in store comes aboard.</summary>
    public void AddLuckyGoods()
    {
        if (LuckyEvent is not { } luck) return;
        if (luck.GetItem is { ID: (int)EItemID.SHIP_TRADE_GOLD } chits) TempCoinCount += chits.Count;
        else if (luck.GetItem is { } gift && !luckIsAboard)
        {
            if (GetCurrentGoodsByID(gift.ID) is { } held) held.Count += gift.Count;
            else CurrentGoods.Add(new(gift.ID) { Count = gift.Count });
            Load(CurrentGoods);
        }
        Unread(LUCKY_POINT);
        EventMgr.Raise(EID_UI_SHIP_TRADE_LUCKY_HAPPEN, 0);
    }

    /// <summary>Tells what has happened in the log of this voyage.</summary>
    internal static void Log<T>(List<List<T>> log, T entry)
    {
        if (log.Count == 0) log.Add([]);
        log[^1].Add(entry);
    }
}
