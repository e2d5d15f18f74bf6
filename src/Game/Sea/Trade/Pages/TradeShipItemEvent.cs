using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Steers one ship over the picture of the sea, by the server's clock. Once the own ship is in the middle,
/// the sea moves below her instead. Where her way ends, she calls at the island or comes home.
/// </summary>
public sealed class TradeShipItemEvent : Component, IGivesWay
{
    const float slowness = 30, outOfSight = -420, endOfSea = -2150, lowest = -12;
    const double askAgain = 5;
    const float fading = 30;
    /// <summary>Where the title and the log begin, less half a ship.</summary>
    static readonly Vector2 leftCorner = new(-306, 218), rightCorner = new(330, 156);

    static ShipTradeData Trade => GameMgr.Player.Ship.ShipTrade;
    /// <summary>How far the sea has moved down on this leg.</summary>
    static float scrolled;

    TradeShipItemData ship = null!;
    Node? sea;
    TradeCourse course, home;
    Vector2 place, beside;
    bool homewards, lucky, ended;
    double asked;

    internal TradeShipItemData Ship => ship;

    /// <param name="background">Only the own ship moves it.</param>
    /// <param name="lane">How far beside the course she sails: 0 on it, then to both sides in turn.</param>
    public void Initialize(TradeShipItemData data, Node? background, int lane = 0)
    {
        const float apart = 108;
        (ship, sea, course, home) = (data, background, data.Course, data.WayHome);
        (homewards, ended, asked) = (false, false, double.MinValue);
        var way = Vector2.Normalize(course.End - course.Start);
        beside = new Vector2(-way.Y, way.X) * (lane % 2 == 0 ? -1 : 1) * ((lane + 1) / 2) * apart;
        // Nobody sails under the bar below: she is farther on her way, and as far from the others.
        if (beside.Y < lowest) beside += way * ((lowest - beside.Y) / way.Y);
        var elapsed = Elapsed;
        if (IsReturning && elapsed > course.Seconds(ship.Speed))
        {
            elapsed -= course.Seconds(ship.Speed);
            Turn();
        }
        place = course.Start + (course.End - course.Start) * Math.Min(elapsed / course.Seconds(ship.Speed), 1);
        if (ship.IsMine) scrolled = Math.Max(place.Y, 0);
        // What she met in the middle has been met.
        lucky = place.Y > 0 && ship.IsMine && Trade.LuckyEvent is null;
        Face();
        Put();
    }

    public static bool IsReturning => Trade.TradeState == ShipTradeData.AtSea + ShipTradeData.LastIsland;
    float Elapsed => Math.Max((float)(TimeSync.ServerTimeSeconds - ship.EnterTime), 0);

    /// <summary>Until the next port, or until she is home.</summary>
    public int SecondsLeft => (int)(((course.End - place).Length() + (IsReturning && !homewards ? (home.End - home.Start).Length() : 0))
        * slowness / ship.Speed);

    /// <summary>The game has stood still, as on a computer that slept. She has not.</summary>
    public bool IsFartherOn
    {
        get
        {
            const int noticed = 3;
            var whole = ship.Course.Seconds(ship.Speed) + (IsReturning ? ship.WayHome.Seconds(ship.Speed) : 0);
            return SecondsLeft - Math.Max(whole - Elapsed, 0) > noticed;
        }
    }

    void Turn()
    {
        homewards = true;
        course = home;
        Face();
    }

    void Face()
    {
        var toRight = course.End.X > course.Start.X;
        var row = DataTableMgr.Instance.GetShipTable(ship.ShipItemID);
        Looks.Put(Node.Find<Picture>("Image"), "ui/comm/ship", (toRight ? row?.RightImageName : row?.LeftImageName) ?? "", null);
    }

    protected override void OnFrame()
    {
        if (ended || ship is null || Trade.IsPause || !Trade.IsSailing) return;
        var way = Vector2.Normalize(course.End - course.Start) * World.Clock.Delta * ship.Speed / slowness;
        place += way;
        // There she waits until the server agrees.
        var arrives = place.Y >= course.End.Y;
        if (arrives) place = course.End;
        if (ship.IsMine && place.Y > 0)
        {
            scrolled = place.Y;
            if (!lucky)
            {
                lucky = true;
                Trade.AddLuckyGoods();
            }
        }
        Put();
        if (arrives) Arrive();
    }

    public Vector2 Course => place + beside;
    /// <summary>The player's own keeps her course, and nobody sails under the bar below.</summary>
    public void GiveWay(Vector2 way)
    {
        if (ship.IsMine) return;
        beside += way;
        beside.Y = MathF.Max(beside.Y, lowest);
    }

    void Put()
    {
        var seen = Course - new Vector2(0, Math.Min(scrolled, ship.Course.Ground - endOfSea));
        Node.NeedBox().Place = seen;
        // The title and the log would lie across her.
        var highest = seen.X < leftCorner.X ? leftCorner.Y : seen.X > rightCorner.X ? rightCorner.Y : float.MaxValue;
        if (!ship.IsMine) Node.Need<Group>().Alpha = Math.Clamp((highest - seen.Y) / fading + 1, 0, 1);
        if (sea is not null) sea.NeedBox().Place = new(0, Math.Max(ship.Course.Ground - scrolled, endOfSea));
        if (!ship.IsMine && seen.Y < outOfSight) Node.Active = false;
    }

    void Arrive()
    {
        if (IsReturning && !homewards) { Turn(); return; }
        if (!ship.IsMine)
        {
            ended = true;
            Node.Active = false;
            return;
        }
        // Until the server agrees that she is there, she asks again.
        if (World.Clock.Real - asked < askAgain || Trade.IsRequesting) return;
        asked = World.Clock.Real;
        if (IsReturning) Trade.RequestShipTradeEnd();
        else Trade.RequestShipTradeArrivedIsland(Trade.TradeState - ShipTradeData.AtSea + 1);
    }

    /// <summary>Somebody has touched her: she may be worth a robbery.</summary>
    public void Approach()
    {
        var refusal = ship switch
        {
            { IsMine: true } => "MSG_SHIP_TRADE_MINE_SHIP",
            _ when Trade.RestRobTimes < 1 => "MSG_SHIP_TRADE_NO_ROB_TIMES",
            { BeBobByMeTimes: > 0 } => "MSG_SHIP_TRADE_BE_ROB_BY_ME",
            { RestBeRobTimes: <= 0 } => "MSG_SHIP_TRADE_NO_BE_ROB_TIMES",
            _ => null,
        };
        if (refusal is not null) { UIManager.Instance.MessagePopUp(KeywordsMgr.T(refusal)); return; }
        Trade.SeeTradeShip = ship;
        UIManager.Instance.OpenPage(PID_SHIP_TRADE_ROB, new() { ["overlap"] = true });
    }
}
