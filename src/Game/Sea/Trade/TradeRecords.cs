using System.Numerics;

namespace Velmora.Game;

/// <summary>One kind of goods, and how many of it.</summary>
[Scripted]
public sealed class ShipGoodsItem : VirtualItem
{
    public const int TablePrice = TradeRules.UsualFactor;

    readonly ShippingTradeItemsTable? row;

    public ShipGoodsItem(int id) : base(id) => row = DataTableMgr.Instance.GetShippingTradeItemsTable(id);

    /// <summary>Of one piece.</summary>
    public int Weight => row?.Weight ?? 0;
    /// <summary>What this port thinks of it, in 1/10000 of the usual price.</summary>
    public int Discount { get; init; } = TablePrice;
    /// <summary>The port where it was bought.</summary>
    public int GoodsBuyIsland { get; set; }
    /// <summary>Of one piece in this port, in chits.</summary>
    public int Price => row is null ? 0 : TradeRules.Price(row, Discount);

    internal static ShipGoodsItem Of(TradeGoods goods) =>
        new(goods.Goods) { Count = goods.Count, Discount = goods.Factor, GoodsBuyIsland = goods.Bought };
    internal static IEnumerable<ShipGoodsItem> AllOf(TradeLot[] lots) =>
        lots.Select(lot => new ShipGoodsItem(lot.Goods) { Count = lot.Count });
    internal static IEnumerable<ShipGoodsItem> AllOf(TradeCargo[] hold) =>
        hold.Select(goods => new ShipGoodsItem(goods.Goods) { Count = goods.Count });
}

/// <summary>One attack on a trade ship.</summary>
[Scripted]
public sealed class RobInfoData
{
    public const int BeRobSuccess = 1, BeRobFail = 2, RobSuccess = 3, RobFail = 4;

    public long RobTime { get; init; }
    public string AttackName { get; init; } = "";
    public string DefenseName { get; init; } = "";
    public List<ShipGoodsItem> RobGoods { get; init; } = [];
    public int Type { get; init; }
    public bool Read { get; init; }

    internal static RobInfoData Of(TradeRobbery robbery)
    {
        var (own, success) = (robbery.IsOwn, robbery.Succeeded);
        return new()
        {
            RobTime = robbery.When, AttackName = robbery.Robber, DefenseName = robbery.Victim, Read = robbery.IsRead,
            Type = own ? success ? RobSuccess : RobFail : success ? BeRobSuccess : BeRobFail,
            RobGoods = [.. ShipGoodsItem.AllOf(own || !success ? robbery.Won : robbery.Lost)],
        };
    }
}

/// <summary>Something pleasant on the way.</summary>
[Scripted]
public sealed class LuckyEventData
{
    public LuckyEventData(int id)
    {
        if (DataTableMgr.Instance.GetShippingTradeLadyluckTable(id) is not { } row) return;
        (Name, Des) = (row.LadyluckName ?? "", row.LadyluckDesc ?? "");
        if (row.LadyluckGot is [var gift, ..]) GetItem = VirtualItem.Creator(gift.ID, gift.Type, gift.Count);
    }

    public long LuckyEventTime { get; init; }
    public string Name { get; } = "";
    public string Des { get; } = "";
    public VirtualItem? GetItem { get; }
    public bool Read { get; init; }

    internal static LuckyEventData Of(TradeLuck luck) => new(luck.Event) { LuckyEventTime = luck.When, Read = luck.IsRead };
}

/// <summary>A trade ship on the sea that all captains share.</summary>
[Scripted]
public sealed class TradeShipItemData(int shipItemID, int shipLevel, bool isMine)
{
    public int PlayerCid { get; private set; }
    public int ShipItemID { get; private set; } = shipItemID;
    public int ShipLevel { get; private set; } = shipLevel;
    public bool IsMine => isMine;
    /// <summary>Shown without numbers to who thinks of robbing it.</summary>
    public List<VirtualItem> MightGoods { get; private set; } = [];
    public int BestGoodsQuailty { get; set; }
    public int Speed { get; set; } = 1;
    public long EnterTime { get; set; }
    public int RestBeRobTimes { get; set; }
    public int BeBobByMeTimes { get; set; }
    public bool PlayerIsHelper { get; private set; }
    public int PlayerIconId { get; private set; }
    public string PlayerName { get; set; } = "";
    public int PlayerFighting { get; private set; }
    public int PlayerLevel { get; private set; }
    public string PlayerGuildName { get; private set; } = "";
    /// <summary>Her way over the picture of the sea.</summary>
    public TradeCourse Course { get; set; } = TradeCourse.Any(GameMgr.Player.Ship.ShipTrade.TradeState);
    /// <summary>The second half of her way home. She keeps it, and with it the time at which she is there.</summary>
    public TradeCourse WayHome => home ??= Course.Homewards();
    TradeCourse? home;
    /// <summary>How much of the way to the next port lies behind her, from 0 to 1.</summary>
    public float Sailed => Math.Clamp((float)(TimeSync.ServerTimeSeconds - EnterTime)
        / (Course.Seconds(Speed) + (TradeShipItemEvent.IsReturning ? WayHome.Seconds(Speed) : 0)), 0, 1);

    internal static TradeShipItemData Of(TradeShip told)
    {
        var ship = new TradeShipItemData(told.Ship, told.Level, false);
        ship.Take(told);
        return ship;
    }

    /// <summary>The same ship has news. Where she is seen stays as it was.</summary>
    internal void Take(TradeShip ship)
    {
        (PlayerCid, ShipItemID, ShipLevel) = (ship.Player, ship.Ship, ship.Level);
        MightGoods = [.. ship.Cargo.Select(goods => VirtualItem.Creator(goods.Goods, (int)EItemType.CONSUMABLE, goods.Count))];
        BestGoodsQuailty = MightGoods.Select(goods => goods.Quality).DefaultIfEmpty().Max();
        (Speed, EnterTime, RestBeRobTimes, BeBobByMeTimes) = (Math.Max(ship.Speed, 1), ship.Since, ship.RobberiesLeft, ship.RobbedByYou);
        (PlayerIsHelper, PlayerIconId, PlayerName) = (ship.HasHelper, ship.Portrait, ship.Name);
        (PlayerFighting, PlayerLevel, PlayerGuildName) = (ship.Power, ship.PlayerLevel, ship.Guild);
    }

    /// <summary>How likely it is that somebody with this power gets away with it.</summary>
    public float GetWinProbability(int myFighting) => (float)TradeRules.Odds(myFighting, PlayerFighting);
}

/// <summary>A ship's way over the picture: she crosses it from one side to the other.</summary>
/// <param name="Ground">Where the picture itself begins on this leg.</param>
public readonly record struct TradeCourse(Vector2 Start, Vector2 End, float Ground)
{
    public static TradeCourse Any(int state)
    {
        var toLeft = RandUtils.Rand(0, 2) == 1;
        var side = toLeft ? 1 : -1;
        Vector2 At(int least, int most, int height) => new(side * RandUtils.Rand(least, most + 1), height);
        return state switch
        {
            ShipTradeData.FirstIsland or ShipTradeData.AtSea + 1 => new(At(0, 400, -100), At(-300, 0, 250), -700),
            ShipTradeData.LastIsland or ShipTradeData.AtSea + 2 =>
                new(At(0, 200, -120), toLeft ? At(-400, -200, 330) : At(-400, -250, 330), -1470),
            _ => new(At(0, 450, -35), At(-300, 0, 275), 120),
        };
    }

    /// <summary>The second half of the way home.</summary>
    public TradeCourse Homewards() => this with { Start = End, End = new(-Math.Sign(End.X) * RandUtils.Rand(0, 451), 770) };

    /// <summary>Whole seconds that it takes.</summary>
    public int Seconds(int speed) => Math.Max((int)((End - Start).Length() * 30 / Math.Max(speed, 1)), 1);
}
