using System.Numerics;

namespace Velmora.Game;

/// <summary>The voyage itself: the own ship and others on the sea, which moves on below her.</summary>
[Page(PID_SHIP_TRADE_SEA, "ui/ship:ShipSeaUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIShipTradeSeaPage : UIBasePage
{
    const string news = "Mid/Group3/";
    const int finest = 5;
    /// <summary>Further ones would lie outside the picture.</summary>
    const int lanes = 6;
    /// <summary>How long one has to read a piece of news.</summary>
    const float readIn = 3.2f;

    [Widget("ImgBackground")] readonly Node background = null!;
    [Widget("GrpShip/Ship")] readonly Node mInstanceShip = null!;
    [Widget(news + "GrpRight/Auto")] readonly Node auto = null!;
    [Widget(news + "GrpRight/AutoOff")] readonly Node autoOff = null!;

    static ShipTradeData Trade => Player.Ship.ShipTrade;
    readonly List<TradeShipItemEvent> others = [];
    TradeShipItemEvent? own;
    /// <summary>Each waits until the one before has been read, and nothing lies over the sea.</summary>
    readonly Queue<Action> untold = new();
    float sinceNamed, sinceTold = readIn;
    TradeHold hold = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        hold = new(this, Template, "Bottom");
        PrepareLog();
        (Trade.IsAutoInBackGround, Trade.IsPause) = (false, false);
        Refills(FillBottom, EID_UI_SHIP_TRADE_REFRESH_BOTTOM);
        // While nobody looked they have sailed on.
        Refills(FillAll, EID_UI_SHIP_TRADE_REFRESH_SEA);
        Listen(this, EID_UI_SHIP_TRADE_LUCKY_HAPPEN, _ => ShowLucky());
        Listen(this, EID_UI_SHIP_TRADE_ROB_HAPPEN, e => { if (e.Code == 0) ShowRob(); });
        Listen(this, EID_UI_SHIP_TRADE_CLOSE_SEA, _ =>
        {
            Close();
            EventMgr.Raise(EID_UI_SHIP_TRADE_AGAIN, 0);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Without a helper it is the captain's own strength that others look at.
        if (!Trade.CurrentTransportActor.IsHelper) Trade.SetCurrentTransportActor();
        if (!Trade.GetState) Ask(Trade.RequestShipTradeState);
        FillAll();
        Show();
        EventMgr.Raise(EID_UI_SHIP_TRADE_CLOSE, 0);
    }

    void FillAll()
    {
        // The own ship says how far the sea has moved; the others follow.
        own = Trade.MyTradeShipItemData is { } mine ? Launch(mInstanceShip, mine, background) : null;
        foreach (var ship in others) ship.Node.Destroy();
        others.Clear();
        Meet();
        KeepClear(rounds: 40);
        Name();
        FillTime();
        FillSailing();
        FillBottom();
        FillRedPoint();
    }

    /// <summary>Others put to sea and land while she is on her way.</summary>
    void Meet()
    {
        foreach (var gone in others.FindAll(other => !Trade.ShipsInChannel.Contains(other.Ship)))
        {
            others.Remove(gone);
            gone.Node.Destroy();
        }
        foreach (var ship in Trade.ShipsInChannel.Except(others.Select(other => other.Ship)).ToArray())
            others.Add(Launch(mInstanceShip.Copy(mInstanceShip.Parent!), ship, null, others.Count % lanes + 1));
        mInstanceShip.MoveToLast();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if ((sinceTold += World.Clock.Delta) > readIn && IsOnTop && untold.TryDequeue(out var tell))
        {
            sinceTold = 0;
            tell();
        }
        KeepClear();
        if ((sinceNamed += World.Clock.Delta) <= 1) return;
        if (Trade.IsSailing && own is { IsFartherOn: true }) { FillAll(); return; }
        Meet();
        Name();
        FillTime();
    }

    void KeepClear(int rounds = 1) =>
        SeaRoom.KeepClear([.. others.Append(own).OfType<TradeShipItemEvent>().Where(ship => ship.Node.Active)], new(140, 150), rounds);

    void FillTime()
    {
        var key = TradeShipItemEvent.IsReturning ? "MSG_SHIP_TRADE_HOME_IN" : "MSG_SHIP_TRADE_PORT_IN";
        var left = own is null || !Trade.IsSailing ? "" : KeywordsMgr.T(key).Fill(TimeLeft.AsMinutes(own.SecondsLeft));
        FillText(Template, "Top/LblTime", left);
    }

    /// <summary>Where ships meet, only the names that can be read are shown.</summary>
    void Name()
    {
        const float wide = 120, high = 40;
        sinceNamed = 0;
        List<Vector2> taken = [];
        foreach (var marker in others.ConvertAll(ship => ship.Node).Prepend(mInstanceShip).Where(marker => marker.IsActive))
        {
            var place = marker.NeedBox().Place;
            var free = taken.TrueForAll(other => Math.Abs(other.X - place.X) > wide || Math.Abs(other.Y - place.Y) > high);
            marker.Find("Name")?.Active = free;
            if (free) taken.Add(place);
        }
    }

    TradeShipItemEvent Launch(Node marker, TradeShipItemData ship, Node? sea, int lane = 0)
    {
        marker.Active = true;
        marker.Find("Own")?.Active = ship.IsMine;
        Dress(marker, ship);
        var steering = marker.Get<TradeShipItemEvent>() ?? marker.Add<TradeShipItemEvent>();
        steering.Initialize(ship, sea, lane);
        ItemCell.Tap(marker, steering.Approach);
        return steering;
    }

    /// <summary>Whoever has robbed the player can be told by his name, fine goods by a star.</summary>
    void Dress(Node marker, TradeShipItemData ship)
    {
        var colour = ship.IsMine ? ColorInfo.white : Trade.RobMePeopleNameList.Contains(ship.PlayerName) ? ColorInfo.shipTradeRobMePeople
            : ColorInfo.shipTradeOtherPeople;
        FillText(marker, "Name", $"<color={colour}>{PlayerText.Defuse(ship.PlayerName)}</color>");
        marker.Find("Image/fx_uiship_perfab")?.Active = ship.BestGoodsQuailty >= finest;
    }

    void FillBottom()
    {
        // What came aboard or was taken may be her finest.
        if (Trade.MyTradeShipItemData is { } mine) Dress(mInstanceShip, mine);
        foreach (var other in others) Dress(other.Node, other.Ship);
        hold.Fill();
        FillText(Template, news + "GrpRight/BtnLog/lbl_rob", KeywordsMgr.T("MSG_SHIP_TRADE_ROB_REST_TIME").Fill(Trade.RestRobTimes));
    }

    void FillSailing() => (auto.Active, autoOff.Active) = (Trade.IsAutoSail, !Trade.IsAutoSail);
    [Click(news + "GrpRight/AutoOff")] void OnClickOpenAuto() { Trade.IsAutoSail = true; FillSailing(); }
    [Click(news + "GrpRight/Auto")] void OnClickCloseAuto() { Trade.IsAutoSail = false; FillSailing(); }

    [Click("Top/Image")]
    void OnClickClose()
    {
        Trade.IsAutoInBackGround = Trade.IsAutoSail;
        Close();
    }

    protected internal override void GoBack() { if (mGrpLog.Active) mGrpLog.Active = false; else OnClickClose(); }

    void ShowLucky()
    {
        if (Trade.LuckyEvent is not { } luck) return;
        Trade.LuckyEvent = null;
        ShipTradeData.Log(Trade.LuckyLogList, luck);
        Announce("MeetText", luck.Name, luck.GetItem);
    }

    void ShowRob()
    {
        Trade.IsPause = false;
        if (Trade.RobEvent is not { } robbery) return;
        Trade.RobEvent = null;
        var own = robbery.Type is RobInfoData.RobSuccess or RobInfoData.RobFail;
        var (key, other) = (robbery.Type switch
        {
            RobInfoData.RobSuccess => "MSG_SHIP_TRADE_ROB_SUCCESS_LOG",
            RobInfoData.RobFail => "MSG_SHIP_TRADE_ROB_FAIL_LOG",
            RobInfoData.BeRobSuccess => "MSG_SHIP_TRADE_BE_ROB_SUCCESS_LOG",
            _ => "MSG_SHIP_TRADE_BE_ROB_FAIL_LOG2",
        }, own ? robbery.DefenseName : robbery.AttackName);
        var success = robbery.Type is RobInfoData.RobSuccess or RobInfoData.BeRobSuccess;
        var goods = robbery.RobGoods.FirstOrDefault();
        // In port the sea is left before anybody could read it there.
        if (!Trade.IsSailing)
        {
            var gone = goods is null ? "" : " " + KeywordsMgr.T("TRADE_GONE").Fill(goods.Name, goods.Count);
            Pages.MessagePopUp(KeywordsMgr.T(key).Fill(other) + gone);
            return;
        }
        Announce(success ? "RobText" : "FailText", KeywordsMgr.T(key).Fill(other), goods, gains: own);
    }

    void Announce(string band, string what, VirtualItem? item, bool gains = true)
    {
        untold.Enqueue(() => Tell(band, what, item, gains));
        FillBottom();
        FillRedPoint();
        // He may be reading the log.
        if (mGrpLog.Active) ShowLog(mGrpRobLog.Active);
    }

    void Tell(string band, string what, VirtualItem? item, bool gains)
    {
        // They share one place.
        foreach (var other in (string[])["MeetText", "RobText", "FailText"]) FindElementGo(Template, news + other)?.Active = other == band;
        if (FindElementGo(Template, news + band) is not { } place) return;
        FillText(place, "Detail", what);
        FillText(place, "Amount", item is null ? "" : $"X{item.Count}");
        place.Find("ImgItem")?.Active = item is not null;
        place.Find("Get")?.Active = gains && item is not null;
        place.Find("Lose")?.Active = !gains && item is not null;
        if (item is not null) ItemCell.Fill(place.Find("ImgItem"), item, "");
        place.Get<Animator>()?.Trigger("play");
    }
}
