using System.Numerics;

namespace Velmora.Game;

// The open sea: ships of all harbours on eight lanes.
partial class UICrossServiceResourceSeaPage
{
    const float mX_MIN = -940, mX_MAX = -505, mY_MIN = -158, mY_MAX = 58;

    readonly List<Node> others = [];
    float sinceNamed;
    long told = -1;

    /// <param name="rests">Then the lookout needs a moment.</param>
    void Look(bool rests = true) => Freight.WhenFree(() =>
    {
        if (IsDisposed || Ask(Freight.RequestGetSeaInfo) != 0 || !rests) return;
        sinceLook = 0;
        LookAgain(false);
    });
    void LookAgain(bool can) =>
        Looks.Put(mSailingGo.Find<Picture>("BtnRefresh"), "res/atlas_newcommon", can ? "btn_normal" : "btn_grey", null);

    [Click("GrpSailing/BtnRefresh")]
    void OnClickRefreshSea()
    {
        if (sinceLook < pausing) Pages.MessagePopUp(KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_REFRESH_SEA_CD")); else Look();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mSailingGo.Active) TellTime();
        if (mSailingGo.Active && (sinceNamed += World.Clock.Delta) > 1) Name();
        if (sinceLook >= pausing || (sinceLook += World.Clock.Delta) < pausing) return;
        LookAgain(true);
    }

    /// <summary>The player's own ship keeps her name, then those in front.</summary>
    void Name()
    {
        const int hull = 130;
        var size = new Vector2(146, 34) * SailingShipItemEvent.Size;
        sinceNamed = 0;
        SeaRoom.KeepClear(AtSea(), SailingShipItemEvent.Room);
        if (!SailingShipItemEvent.CanRead) return;
        var own = mSailingGo.Find("GrpShipList/ship") is { IsActive: true } ship
            ? NamePlates.OfUppermost(Steering(ship).Course, ship.Find("NameGo"), size, hull) : [];
        NamePlates.Show(own.Concat(others.Where(marker => marker.IsActive).OrderBy(marker => Steering(marker).Course.Y)
            .Select(marker => new NamePlates.At(Steering(marker).Course, marker.Find("shipInfo")))), size);
    }

    void FillSea()
    {
        mPortGo.Active = false;
        mSailingGo.Active = true;
        FillTries();
        FillPanel();
        FillAllSailingShip();
    }

    internal void FillAllSailingShip()
    {
        var own = mSailingGo.Find("GrpShipList/ship")!;
        while (others.Count < Freight.EnemyShipList.Count) others.Add(own.Copy(own.Parent!, active: false));
        SailingShipItemEvent.Crowd = Freight.EnemyShipList.Count;
        foreach (var (place, marker) in others.Index())
        {
            marker.Active = place < Freight.EnemyShipList.Count;
            if (marker.Active) Launch(marker, place, Freight.EnemyShipList[place]);
        }
        own.Active = false;
        // Also one that was hurried home: at the end of her lane she is unloaded.
        if (Freight.CurrentShip is { EndSailingTime: > 0 } ship)
        {
            Dress(own, ship, mine: true, Freight.CurrentDifficulty?.QualityName);
            sinceNamed = 1;
            Steering(own).Initialize(ship, new(mX_MIN, mY_MAX), new(mX_MAX, mY_MIN), ship.TotalSailingMinute * 60L, Arrive);
        }
        SeaRoom.KeepClear(AtSea(), SailingShipItemEvent.Room, rounds: 40);
        // Whoever is further down lies in front. So no sail covers a name.
        foreach (var marker in others.Where(marker => marker.Active).OrderByDescending(marker => Steering(marker).Course.Y))
        {
            // The first picture shows her where she has found room.
            Steering(marker).Sail();
            marker.MoveToLast();
        }
        own.MoveToLast();
    }

    IGivesWay[] AtSea()
    {
        var own = mSailingGo.Find("GrpShipList/ship")!;
        IGivesWay[] away = [.. coasts, .. others.Where(marker => marker.Active).Select(Steering)];
        return own.Active ? [.. away, Steering(own), new OwnPlate(Steering(own))] : away;
    }
    /// <summary>Where land reaches into the sea, nobody lies.</summary>
    static readonly Coast[] coasts = [new(new(-1005, 268)), new(new(125, -202))];
    sealed record Coast(Vector2 Course) : IGivesWay { public void GiveWay(Vector2 way) { } }
    /// <summary>The words above the player's own ship need room too.</summary>
    sealed class OwnPlate(SailingShipItemEvent own) : IGivesWay
    {
        public Vector2 Course => own.Course + new Vector2(0, 90);
        public void GiveWay(Vector2 way) { }
    }
    static SailingShipItemEvent Steering(Node marker) => marker.Get<SailingShipItemEvent>() ?? marker.Add<SailingShipItemEvent>();

    void Launch(Node marker, int place, ResourceShipItem ship)
    {
        marker.Name = $"ship{place}";
        marker.LocalScale = new(SailingShipItemEvent.Size, SailingShipItemEvent.Size, 1);
        Dress(marker, ship, mine: false, DataTableMgr.Instance.GetFreightPortInfoTable(ship.PortID)?.data[ship.DiffID]?.QuestQuality);
        var (from, to) = SailingShipItemEvent.Lane(place);
        Steering(marker).Initialize(ship, from, to, ship.TotalSailingMinute * 60L);
    }

    void Dress(Node marker, ResourceShipItem ship, bool mine, string? crate)
    {
        var plate = mine ? "NameGo" : "shipInfo";
        marker.Find("NameGo")?.Active = mine;
        marker.Find("shipInfo")?.Active = !mine && SailingShipItemEvent.CanRead;
        if (!mine) FillText(marker, "shipInfo/Name", PlayerText.Defuse(ship.EnemyInfo.Name));
        if (crate is { Length: > 0 }) Looks.Put(marker.Find<Picture>(plate + "/ImgQuality"), "res/atlas_shipments", crate);
        marker.Find(plate + "/Best")?.Active = ship.IsHighestScoreShip;
        Looks.Put(marker.Find<Picture>("shipImg"), "res/atlas_shipments", $"shipments_icon_{ship.ImgName}");
        if (marker.Find("shipImg") is { } image) ItemCell.Tap(image, () => See(ship, mine));
        if (SailingShipItemEvent.CanRead) ShowWake(marker, ship, "");
    }

    /// <summary>Small ships leave less foam behind them.</summary>
    void ShowWake(Node marker, ResourceShipItem ship, string place)
    {
        if (marker.Find("shipImg") is not { } hull) return;
        var size = ship.Grade == "A" ? "small" : "big";
        foreach (var wake in new[] { "small", "big" })
            if (wake == size) ShowEffect($"EFX_CrossServiceResource_{wake}{place}_prefab", hull);
            else hull.Find($"EFX_CrossServiceResource_{wake}{place}_prefab")?.Active = false;
    }

    static void See(ResourceShipItem ship, bool mine)
    {
        if (Player.BattleStartEndMgr.IsStarting) return;
        if (!mine) Freight.EnemyShip = ship;
        Pages.OpenPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SHIP_INFO, new() { ["overlap"] = true, ["isMyShip"] = mine });
    }

    void Arrive()
    {
        Freight.IsSailing = false;
        mCurrentShip = null;
        FillPanel();
        Ask(Freight.Unload);
    }

    /// <summary>The own ship, and what robbers have left aboard.</summary>
    void FillPanel()
    {
        if (mSailingGo.Find("GrpSailingShipInfo") is not { } panel) return;
        var ship = Freight.IsSailing ? Freight.CurrentShip : null;
        var title = ship is null ? "MSG_CROSS_SERVICE_RESOURCE_NO_HAVE_SHIP_IN_SEA_TITEL_"
            : "MSG_CROSS_SERVICE_RESOURCE_HAVE_SHIP_IN_SEA_TITEL_";
        FillText(panel, "GrpShip/Text", KeywordsMgr.T(title + "1"));
        FillText(panel, "GrpReward/Text", KeywordsMgr.T(title + "2"));
        FillText(panel, "GrpShip/Name",
            ship switch { null => "", { Star: 0 } => ship.Name, _ => $"{ShipCell.Told(ship.Star)}, {ship.Name}" });
        panel.Find("GrpShip/ImgWay")?.Active = ship is not null;
        var cargo = ship is null ? [] : Freight.GetCurrentProfit();
        Amount(panel.Find("GrpReward/GrpReward1"), cargo.FirstOrDefault(),
            count: cargo is [var first, ..] ? FreightRules.Left(first.Count, ship!.BeRobbedSuccessNum) : null);
        Amount(panel.Find("GrpReward/GrpReward2"), Special(cargo));
        TellTime();
    }
    void TellTime()
    {
        var left = Freight is { IsSailing: true, CurrentShip: { } ship } ? Math.Max(ship.RestSeconds, 0) : 0;
        if (left == told) return;
        told = left;
        FillText(mSailingGo, "GrpSailingShipInfo/LblHome", left > 0 ? KeywordsMgr.T("FREIGHT_HOME_IN").Fill(TimeLeft.AsClock(left)) : "");
    }
    [Click("GrpSailing/GrpSailingShipInfo/GrpShip/ImgWay")]
    void OnClickOwnShip() { if (Freight.CurrentShip is { } ship) See(ship, mine: true); }

    static int Most => Player.VIP.CurVipItem.CrossServiceResourceBuyRobTimes;
    void FillTries()
    {
        FillText(mSailingGo, "GrpTimes/Times", Freight.RestRobNumber);
        mSailingGo.Find("GrpTimes/BtnPlus")?.Active = Most > Freight.BuyRobNumber;
        mSailingGo.Find("BtnSkipBattle/Checkmark")?.Active = Freight.IsSkipBattle;
    }

    [Click("GrpSailing/GrpTimes/BtnPlus")]
    void OnClickBuyRobTime() => (buying ??= new(this, () => Most, () => Freight.BuyRobNumber, Player.VIP.GetBuyFreightRobCost,
        Freight.RequestBuyRobNum, stays: true)).Show(Template);

    [Click("GrpSailing/BtnSkipBattle")]
    void OnClickSkipBattle()
    {
        if (!Pages.MayEnter(FunctionID.QuickBattle)) return;
        Freight.IsSkipBattle = !Freight.IsSkipBattle;
        FillTries();
    }
}
