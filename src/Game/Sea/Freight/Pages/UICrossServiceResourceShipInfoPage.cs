namespace Velmora.Game;

/// <summary>A ship under way: the own one can be hurried, another one robbed. It closes when she has arrived.</summary>
[Page(PAGE_ID_CROSS_SERVICE_RESOURCE_SHIP_INFO, "ui/resource:CrossServiceResourceShipInfoUIPage", Enter.Fade, IsTop = true)]
public sealed class UICrossServiceResourceShipInfoPage : UIBasePage
{
    [Opened("isMyShip")] readonly bool mIsMyShip;

    const string frame = "ImgFrame/", up = frame + "GrpUp/", hurry = frame + "GrpAccelerate/";
    const int ownHeight = 580, otherHeight = 540;

    Cells<ItemData> cargo = null!;
    ResourceShipItem? mCurShipInfo;
    bool robbing;
    long shown = -1;

    static CrossServiceResourceData Freight => Player.CrossServiceResourceMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        cargo = Cells<ItemData>(up + "Mask/GridContent", item => item.ID, Fill, "Item");
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_SHIP_INFO, e =>
        {
            // A line that breaks while he looks says nothing about the ship.
            if (e.Code == 0) FillShip(); else if (e.Code > 0 || mCurShipInfo is null) Close();
        });
        Listen(this, EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO, e => { if (e.Code == 0 && mIsMyShip) FillShip(); });
        Refills(() => { if (mCurShipInfo is not null) FillShip(); });
        Listen(this, EID_BATTLE_START_DUNGEON, e => { if (robbing) Close(); });
        // Others come alongside meanwhile, and her captain may hurry.
        Each(10, () => { if (!mIsMyShip) Freight.RequestGetShipInfo(isMe: false); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Template.Find(frame.TrimEnd('/'))!.NeedBox().Height = mIsMyShip ? ownHeight : otherHeight;
        Template.Find(frame + "BtnRob")?.Active = !mIsMyShip;
        foreach (var part in new[] { up, hurry }) Template.Find(part.TrimEnd('/'))?.Active = false;
        Freight.WhenFree(() => { if (!IsDisposed) Ask(() => Freight.RequestGetShipInfo(mIsMyShip)); });
        Show();
    }

    void FillShip()
    {
        if ((mIsMyShip ? Freight.CurrentShip : Freight.EnemyShip) is not { } ship) { Close(); return; }
        mCurShipInfo = ship;
        Template.Find(up.TrimEnd('/'))?.Active = true;
        Template.Find(hurry.TrimEnd('/'))?.Active = mIsMyShip;
        Looks.Put(Template.Find<Picture>(up + "shipImg"), "ui/icon/ship", ship.ImgName);
        var (owner, robbed) = (ship.EnemyInfo, ship.BeRobbedSuccessNum);
        cargo.Show(mIsMyShip ? Freight.GetCurrentProfit() : Freight.GetEnemyCurrentProfit());
        foreach (var (label, text) in new (string, object)[]
        {
            (up + "GrpFight/Fight", owner.Combat), (up + "GrpPlayer/Level", $"Lv.{owner.Level}"),
            (up + "GrpPlayer/Name", PlayerText.Defuse(owner.Name)),
            (up + "GrpRobCount/Count", mIsMyShip ? KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_BE_ROBBED_ITEM").Fill(ship.BeRobbedNum)
                : $"{ship.RestBeRobbedNum}/{CrossServiceResourceData.RESOURCE_SHIP_CAN_BE_ROBBED_NUM}"),
            (up + "GrpRobCount/Text",
                KeywordsMgr.T(mIsMyShip ? "MSG_CROSS_SERVICE_RESOURCE_HAVE_BE_ROBBED" : "MSG_CROSS_SERVICE_RESOURCE_CAN_BE_ROBBED")),
            (up + "GrpTitle/Text",
                KeywordsMgr.T(mIsMyShip ? "MSG_CROSS_SERVICE_RESOURCE_ROB_TITLE_BY_ME" : "MSG_CROSS_SERVICE_RESOURCE_ROB_TITLE_BY_OTHER")),
            (up + "GrpRobCount_2/Text", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_LOSS")),
            (hurry + "BG/Text", KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_ACCELERATE")
                .Fill(CrossServiceResourceData.RESOURCE_ROB_ACCELERATE_MINUTE)),
            (hurry + "BtnBtnAccelerate/Cost",
                Toned.Price(Player.VIP.GetBuyFreightAccelerateCost(Freight.AccelerateNumber), Player.Credit)),
        }) FillText(Template, label, text);
        Template.Find(up + "GrpRobCount_2")?.Active = mIsMyShip;
        if (mIsMyShip && cargo.Items is [var first, ..])
            FillText(Template, up + "GrpRobCount_2/Count", DataTableMgr.Instance.GetItemTable(first.ID)?.Name
                + $" {ShortNumber.Thousands(first.Count - FreightRules.Left(first.Count, robbed))}");
        Tick();
    }

    /// <summary>Of the own ship what is left, of another one what a robbery would bring.</summary>
    void Fill(Cell cell, ItemData item)
    {
        var robbed = mCurShipInfo!.BeRobbedSuccessNum;
        var count = !mIsMyShip ? FreightRules.Loot(item.Count, robbed)
            : cell.Index == 0 ? FreightRules.Left(item.Count, robbed) : item.Count;
        Prizes.Fill(cell, VirtualItem.Creator(item), "LblAmount", ShortNumber.Thousands(count));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mCurShipInfo is not null && Left != shown) Tick();
    }

    /// <summary>Without the second that runs.</summary>
    long Left => mCurShipInfo!.RestSeconds - 1;
    void Tick()
    {
        shown = Left;
        if (shown < 0) Close();
        else FillText(Template, up + "GrpRestTime/Time", TimeLeft.AsClock(shown));
    }

    [Click(up + "ImgWay")]
    void OnClickEnemyInfo()
    {
        if (mCurShipInfo is { } ship)
            Pages.OpenPage(PAGE_ID_PUBLIC_ENEMY_PAGE, new() { ["overlap"] = true, ["enemyInfo"] = JsonValue.Live(ship) });
    }

    [Click(hurry + "BtnBtnAccelerate")]
    void OnClickAccelerate()
    {
        var used = Freight.AccelerateNumber;
        if (used >= Player.VIP.CurVipItem.CrossServiceResourceAccelerateTimes)
            Pages.MessagePopUp(KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_NO_HAVE_ACCELERATE_TIMES"));
        else if (Player.Credit < Player.VIP.GetBuyFreightAccelerateCost(used))
            UITipsMgr.Instance.OfferGlints();
        // Whoever presses twice pays once.
        else Freight.WhenFree(() => { if (!IsDisposed && Freight.AccelerateNumber == used) Ask(Freight.RequestSpeedUp); });
    }

    [Click(frame + "BtnRob")]
    void OnClickRob()
    {
        if (mCurShipInfo is not { } ship) return;
        var refusal = ship.RestSeconds <= 0 ? "MSG_CROSS_SERVICE_RESOURCE_NO_SHIP_IS_SAILING"
            : ship.RestBeRobbedNum < 1 ? "MSG_CROSS_SERVICE_RESOURCE_NO_BE_ROBBED_NUMBER"
            : Freight.RestRobNumber < 1 ? "MSG_CROSS_SERVICE_RESOURCE_NO_ROB_NUM" : null;
        if (refusal is not null) { Pages.MessagePopUp(KeywordsMgr.T(refusal)); return; }
        robbing = true;
        Freight.StartBattle(ship);
    }
}
