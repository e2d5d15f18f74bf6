namespace Velmora.Game;

/// <summary>
/// The Great Freight at sea. At the quay the player chooses who sails; out there
/// he watches his ship among those of all harbours, or lies in wait.
/// </summary>
[Page(PAGE_ID_CROSS_SERVICE_RESOURCE_SEA, "ui/resource:CrossServiceResourceUISeaPage", Enter.Fade, IsTop = true,
    IsShow3DBackground = false)]
public sealed partial class UICrossServiceResourceSeaPage : UIBasePage
{
    [Opened("isAtPort")] readonly bool isAtPort;

    const int toHarbour = 95, pausing = 10, mostStars = 5;

    [Widget("GrpPort")] readonly Node mPortGo = null!;
    [Widget("GrpSailing")] readonly Node mSailingGo = null!;
    BuyTries? buying;
    float sinceLook = pausing;

    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;
    /// <summary>Whom the player has chosen to sail.</summary>
    ResourceShipItem? mCurrentShip;

    bool BeginsInPort => isAtPort && !Freight.IsSailing && Freight.CurrentDifficulty is not null;

    public override void OnAssetsLoaded(Node?[]? objects)
    {
        // The chart that will be seen is read while the page is still being prepared.
        objects?[0]?.Find("GrpPort")?.Active = BeginsInPort;
        objects?[0]?.Find("GrpSailing")?.Active = !BeginsInPort;
        base.OnAssetsLoaded(objects);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO, e => { if (e.Code == 0) FillSea(); });
        Listen(this, EID_VIP_LEVEL_UP, _ => Refill(this, FillTries));
        Listen(this, EID_CROSS_SERVICE_RESOURCE_ROB_NUM_REFRESH, e =>
        {
            if (e.Code != 0) return;
            FillTries();
            buying?.Refresh();
        });
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_INFO, e =>
        {
            if (e.Code != 0) return;
            FillTries();
            buying?.Refresh();
            FillMenu(TopMenu);
            if (!mPortGo.Active) return;
            FillAllShip();
            FillShipInfo();
        });
        Refills(() =>
        {
            FillTries();
            FillPanel();
            FillWind();
        }, EID_BATTLE_END_DUNGEON, EID_CROSS_SERVICE_RESOURCE_GET_SHIP_INFO, EID_CROSS_SERVICE_RESOURCE_GET_REWARD);
        // Ships arrive, and others set sail.
        EachMinute(() => { if (mSailingGo.Active) Look(rests: false); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, "Double/Text", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_REWARD_DOUBLE"));
        mCurrentShip = Freight.IsSailing ? Freight.CurrentShip : null;
        Player.RequestUpdateFightPower();
        if (BeginsInPort) FillPort();
        else
        {
            mPortGo.Active = false;
            mSailingGo.Active = true;
            FillTries();
            FillPanel();
            Look(rests: false);
        }
        Show();
    }

    public override void FillMenu(Node? topMenu)
    {
        base.FillMenu(topMenu);
        if (Freight.CurrentPort is { } port) FillText(topMenu, "ImgFlag/Title", port.PortName);
        Template.Find("Double")?.Active = Freight.IsDoubleDay;
        if (backBtn is { } back) SetButtonEventListener(back, OnClickClose);
    }

    /// <summary>From an ambush the way leads back to the quay first, if there is something to load.</summary>
    void OnClickClose()
    {
        if (!Freight.IsSailing && mSailingGo.Active && Freight is { CurrentDifficulty: not null, CurrentPort.IsOpen: true })
        {
            FillPort();
            return;
        }
        if (!Freight.IsSailing)
            (Freight.CurrentDifficulty, Freight.CurrentShip) =
                (null, Freight.CurrentShip is { RestSeconds: <= 0, EndSailingTime: > 0 } home ? home : null);
        Close();
        SeaWorlds.Switch("SwitchScene", toHarbour);
    }

    // At the quay
    void FillPort()
    {
        mSailingGo.Active = false;
        mPortGo.Active = true;
        mCurrentShip = null;
        Freight.SortResourceShipLit();
        var crate = Freight.CurrentDifficulty!;
        FillText(mPortGo, "GrpPortInfo/GrpPortName/Name", crate.Name);
        Pay("GrpReward", crate.BaseReward.FirstOrDefault(), "MSG_BASE");
        Pay("GrpReward2", Special(crate.BaseReward), "MSG_SPECIAL");
        if (Freight.CurrentPort is { } port)
        {
            FillText(mPortGo, "LblSailingTime",
                KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PORT_SAILING_TIMES").Fill(port.PortName, port.SailingNum));
            FillText(mPortGo, "LblNextSailingTime",
                port.HasNext ? KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_PORT_NEXT_SAILING_TIMES").Fill(port.NextSailingNum) : "");
        }
        FillAllShip();
        FillShipInfo();

        void Pay(string group, ItemData? item, string text)
        {
            if (mPortGo.Find($"GrpPortInfo/{group}") is not { } place) return;
            FillText(place, "Text", KeywordsMgr.T(text));
            Amount(place, item, "x");
        }
    }

    /// <summary>The rarest thing beside the first.</summary>
    static ItemData? Special(ItemData[] items) =>
        items.Skip(2).LastOrDefault(item => item.ID != (int)EItemID.LEAGUE_EXP) ?? items.ElementAtOrDefault(1);

    void Amount(Node? place, ItemData? item, string before = "", int? count = null)
    {
        place?.Active = item is not null;
        if (place is null || item is null) return;
        FillText(place, "Count", before + ShortNumber.Thousands(count ?? item.Count));
        Looks.Icon(place.Find<Picture>("CostImg"), item.ID);
        if (place.Find("CostImg") is { } icon) ItemCell.Tap(icon, () => UIMessage.Instance.ShowDetailInfoByID(item.ID, icon));
    }

    void FillAllShip()
    {
        for (var place = 0; mPortGo.Find($"GrpShipChoose/ship{place}") is { } berth; place++)
        {
            var ship = Freight.ResourceShipList.ElementAtOrDefault(place);
            berth.Active = ship is not null;
            if (ship is null) continue;
            var chosen = ship == mCurrentShip;
            Looks.Put(berth.Find<Picture>("shipImg"), "res/atlas_shipments", $"shipments_icon_{ship.ImgName}{(chosen ? "-1" : "")}");
            var size = (ship.Grade switch { "SS" => 1.1f, "A" => 0.9f, _ => 1 }) * (chosen ? 1.15f : 1);
            berth.Find("shipImg")?.LocalScale = new(size, size, 1);
            FillText(berth, "Name", ship.Name);
            Stars(berth, ship.Star);
            berth.Find("UseImg")?.Active = Freight.UseShipIDs.Contains(ship.ID);
            FillText(berth, "UseImg/Text", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_SHIP_IN_REST"));
            Looks.Icon(berth.Find<Picture>("Item0/ImgItem"), ship.GetCurrentStarAttribute().RewardPlusID);
            if (berth.Find("shipImg") is { } image) ItemCell.Tap(image, () => OnClickShip(ship));
            ShowWake(berth, ship, "_1");
        }
    }
    static void Stars(Node place, int stars)
    {
        for (var star = 0; star < mostStars; star++) place.Find($"GrpStar/Star{star}")?.Active = star < stars;
    }

    void OnClickShip(ResourceShipItem ship)
    {
        // Another one has just cast off.
        if (Freight.IsSailing) return;
        if (Freight.UseShipIDs.Contains(ship.ID))
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_SHIP_HAVE_USE"));
            return;
        }
        mCurrentShip = Freight.CurrentShip = ship;
        FillAllShip();
        FillShipInfo();
    }

    void FillShipInfo()
    {
        const int row = 5, besideThem = 8, upper = 270, lower = 492;
        var fleet = Freight.ResourceShipList;
        var (box, index) = (mPortGo.Find("BG"), mCurrentShip is null ? -1 : fleet.IndexOf(mCurrentShip));
        box?.Active = mPortGo.Find("BtnGo")!.Active = mCurrentShip is not null;
        mPortGo.Find("LblChoose")?.Active = mCurrentShip is null;
        FillText(mPortGo, "LblChoose", KeywordsMgr.T(Player.Ship.ActiveShip is null ? "MSG_NO_ACTIVE_SHIP"
            : fleet.All(one => Freight.UseShipIDs.Contains(one.ID)) ? "FREIGHT_ALL_OUT" : "FREIGHT_CHOOSE"));
        if (mCurrentShip is not { } ship || box is null) return;
        // Above the foam. On open water, so that all can be compared; a whole fleet leaves none, but she stays in sight.
        UIUtility.SetGameObjectCanvasOrder(box, SortingOrder + 2);
        box.NeedBox().Place = box.NeedBox().Place with { Y = -(fleet.Count > besideThem && index >= row ? upper : lower) };
        var info = box.Find("GrpShipInfo")!;
        Looks.Put(info.Find<Picture>("Logo"), "ui/comm/ship", $"mission-{ship.ImgName}");
        UIUtility.FillShipMark(ship.Grade, info.Find<Picture>("Level"));
        FillText(info, "Name", ship.Name);
        Stars(info, ship.Star);
        var (hours, minutes) = (ship.TotalSailingMinute / 60, ship.TotalSailingMinute % 60);
        FillText(info, "GrpTime/Time",
            (hours > 0 ? $"{hours}{KeywordsMgr.T("MSG_HOUR")}" : "") + (minutes > 0 ? $"{minutes}{KeywordsMgr.T("MSG_MINUTE")}" : ""));
        FillText(info, "GrpCurrentRewardAdd/Text",
            KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_SHIP_CURRENT_STAR").Fill(ShipCell.Told(ship.Star)));
        FillText(info, "GrpCurrentRewardAdd/Add", Bonus(ship.GetCurrentStarAttribute()));
        FillText(info, "GrpNextRewardAdd/Text", KeywordsMgr.T("MSG_NEXT_STAR"));
        FillText(info, "GrpNextRewardAdd/Add", Bonus(ship.GetNextStarAttribute()));
        info.Find("GrpNextRewardAdd")?.Active = ship.Star < mostStars;
        Looks.Icon(mPortGo.Find<Picture>("BtnGo/GrpCost/CostImg"), (int)EItemID.STAMINA);
        FillWind();
    }
    void FillWind()
    {
        if (mCurrentShip is { } ship) FillText(mPortGo, "BtnGo/GrpCost/Count", Toned.Price(ship.CostStamina, Player.CurrentStamina));
    }
    static string Bonus(ResourceShipStarAttributeStruct bonus) =>
        DataTableMgr.Instance.GetItemTable(bonus.RewardPlusID) is { } item ? $"{item.Name} +{bonus.RewardPlusValue / 100}%" : "";

    [Click("GrpPort/BG/GrpShipInfo/BtnClose")] void OnClickCloseShipInfo() => mPortGo.Find("BG")?.Active = false;

    [Click("GrpPort/BtnGo")]
    void OnClickGoSailing()
    {
        if (mCurrentShip is not { } ship) { Pages.MessagePopUp(KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_SHIP_IS_NULL")); return; }
        if (Player.CurrentStamina >= ship.CostStamina) Freight.WhenFree(() =>
        {
            if (!IsDisposed && !Freight.IsSailing) AskAndWait(Freight.RequestGoSailing);
        });
        else UITipsMgr.Instance.OfferWind(ship.CostStamina);
    }

    [Click("GrpPort/BtnRob")]
    void OnClickGoRob()
    {
        mCurrentShip = Freight.CurrentShip = null;
        Look();
    }

    [Click("Bottom/BtnTeam")] void OnClickTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM);
    [Click("Bottom/BtnRank")] void OnClickRank() => Pages.OpenOverlapPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SCORE_RANK);
    [Click("Bottom/BtnReport")] void OnClickReport() => Pages.OpenOverlapPage(PAGE_ID_CROSS_SERVICE_RESOURCE_BATTLEFIELD_REPORT);
}
