namespace Velmora.Game;

/// <summary>Before a fight of the expedition: who waits, which ship sails on, and what has to be mended.</summary>
[Page(PAGE_ID_EXPEDITION_CHOOSE_SHIP, "ui/expedition:ExpeditionChooseShipUIPage", Enter.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIExpeditionChooseShipPage : UIBasePage
{
    const string bottom = "GrpBottom/";
    const int stars = 5, perCent = 10_000, pennantShop = 2, all = 10_000;

    Cells<ExpeditionShipItem> ships = null!;
    BuyTries? buying;
    // How the ships are on this voyage; they may have come from another one.
    bool known;

    static ExpeditionData Expedition => Player.ExpeditionMgr;
    static ExpeditionSceneItem? Sea => Expedition.CurrentBattleField;

    protected override void InitializePage()
    {
        base.InitializePage();
        ships = Cells<ExpeditionShipItem>("Mask/List", ship => ship.ID, Fill, "GrpShipItem");
        Listen(this, EID_EXPEDITION_SHIP_INFO_GET, e =>
        {
            if (e.Code != 0) return;
            known = true;
            Expedition.SortExpeditonShipLit();
            FillAll();
        });
        Refills(FillAll, EID_EXPEDITION_SHIP_INFO_REFRESH, EID_VIP_LEVEL_UP, EID_EXPEDITION_END_DUNGEON, EID_EXPEDITION_GET_SCENE_INFO);
        // After a fight that was skipped the page is still there.
        Listen(this, EID_EXPEDITION_END_DUNGEON, e => { if (e.Code == 0) LookAfterThem(); });
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => LookAfterThem());
    }

    void LookAfterThem() => Expedition.WhenFree(() => { if (!IsDisposed) Ask(Expedition.RequestGetShipInfo); });

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, bottom + "LblHint",
            KeywordsMgr.T(Player.Ship.ActiveShip is null ? "MSG_NO_ACTIVE_SHIP" : "EXPEDITION_CURRENT_SHIP_IS_NEED_REPAIR"));
        FillText(Template, bottom + "GrpTimes/Text", KeywordsMgr.T("EXPEDITION_SHIP_REPAIR_TIMES"));
        FillAll();
        LookAfterThem();
        Show();
    }

    public override void FillMenu(Node? topMenu)
    {
        base.FillMenu(topMenu);
        FillText(topMenu, "ImgFlag/Title", Sea?.Name);
    }

    void FillAll()
    {
        ships.Show(known ? Expedition.ShipList : []);
        foreach (var (place, fight) in (Sea?.DungeonItems ?? []).Index()) Fill(Template.Find($"GrpWay/Fight{place}"), fight);
        FillText(Template, bottom + "GrpTimes/Times", known ? Expedition.RestRepairNumber : "");
        Template.Find(bottom + "GrpTimes/BtnPlus")?.Active = Most > Expedition.BuyRepairNumber;
        Template.Find(bottom + "LblHint")?.Active = known && Expedition.ShipList.TrueForAll(ship => ship.IsDead);
        Template.Find(bottom + "BtnSkipBattle/Checkmark")?.Active = Expedition.IsSkipBattle;
        FillText(Template, bottom + "BtnBattle/Text", KeywordsMgr.T(Sea is { IsWon: true } ? "EXPEDITION_HOME" : "EXPEDITION_FIGHT"));
    }

    void Fill(Cell cell, ExpeditionShipItem ship)
    {
        cell.Text("Title", ship.Name);
        Looks.Put(cell.Node.Find<Picture>("ImgShip"), "ui/icon/ship", ship.ImgName);
        UIUtility.FillMainCampText(ship.Camp, cell.Node.Find<Label>("GrpKind/LblKind"));
        UIUtility.FillMainCampImg(ship.Camp, cell.Node.Find<Picture>("GrpKind/ImgKind"));
        UIUtility.FillShipMark(ship.Grade, cell.Node.Find<Picture>("ImgLevel"));
        cell.Show("IsActivite", ship.IsActive);
        cell.Show("BtnRepair", ship.IsDead);
        cell.Show("BtnActive", !ship.IsDead && !ship.IsActive);
        cell.Tap("BtnRepair", () => OnClickRepairShip(ship));
        cell.Tap("BtnActive", () => { if (!Player.BattleStartEndMgr.IsStarting) Ask(ship.RequestActivateShip); });
        cell.Node.Find<Slider>("SliderEndurance")?.Value = ship.Endurance / (float)ExpeditionData.Whole;
        cell.Text("LblEndurance", $"{Rounded(ship.Endurance)}%");
        FillCrew(cell, ship);
        for (var star = 1; star <= stars; star++)
        {
            var row = cell[$"GrpBuff/Item{star - 1}"] ?? cell["GrpBuff/Item0"]!.Copy(cell["GrpBuff"]!);
            row.Name = $"Item{star - 1}";
            for (var mark = 0; mark < stars; mark++) row.Find($"GrpStar/Star{mark}")?.Active = mark < star;
            FillText(row, "Text", $"<color={(ship.Star >= star ? "Gain" : "Quiet")}>{ship.GetShipStarAddDes(star)}</color>");
        }
    }

    /// <summary>Aboard the ship that sails one sees who needs a rest.</summary>
    static void FillCrew(Cell cell, ExpeditionShipItem ship)
    {
        cell.Show("GrpCrew", ship is { IsActive: true, IsDead: false });
        var team = Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors;
        for (var place = 0; cell[$"GrpCrew/Hero{place}"] is { } berth; place++)
        {
            var hero = team?.ElementAtOrDefault(place)?.Actor;
            berth.Active = hero is not null;
            if (hero is null) continue;
            var life = ship.Life(hero.ID);
            UIUtility.FillIcon(hero, berth.Find<Picture>("Face/ImgFellow"));
            UIUtility.FillFrame(hero, berth.Find<Picture>("Face/ImgFrame"));
            berth.Find<Picture>("Face/ImgFellow")?.Grey = life < 1;
            berth.Find<Slider>("Life")?.Value = life / (float)ExpeditionData.Whole;
        }
    }

    internal static int Rounded(int life) => (life + perCent - 1) / perCent;

    void Fill(Node? step, ExpeditionDungeonItem fight)
    {
        if (step is null) return;
        var won = fight.State == ExpeditionDungeonItem.Won;
        step.Find("ImgNow")?.Active = fight.State == ExpeditionDungeonItem.Open;
        step.Find("ImgWon")?.Active = won;
        UIUtility.FillPlayerIcon(fight.EnemyInfo?.HeadID ?? 0, step.Find<Picture>("Head"));
        step.Find<Picture>("Head")?.Grey = won;
        FillText(step, "Name", PlayerText.Defuse(fight.EnemyInfo?.Name ?? ""));
        FillText(step, "Left", won ? KeywordsMgr.T("EXPEDITION_BEATEN") : KeywordsMgr.T("EXPEDITION_LEFT").Fill(Rounded(fight.RestBlood)));
        ItemCell.Tap(step, () =>
        {
            if (fight.EnemyInfo is { } foe)
                Pages.OpenPage(PAGE_ID_SAILING_ENERMY, new() { ["overlap"] = true, ["enermyInfo"] = JsonValue.Live(foe) });
        });
        step.Find("BtnBox")?.Active = !won;
        if (step.Find("BtnBox") is { } box)
            ItemCell.Tap(box, () => Pages.OpenPage(PAGE_ID_BOXREWORD, new() { ["overlap"] = true, ["expeditionDungeonID"] = fight.ID }));
    }

    static int Most => Player.VIP.CurVipItem.ExpeditionBuyShipRepairTimes;
    [Click(bottom + "GrpTimes/BtnPlus")]
    void OnClickBuyRepairTime() =>
        (buying ??= new(this, () => Most, () => Expedition.BuyRepairNumber, Player.VIP.GetBuyExpeditionRepairShipCntCost,
            Expedition.RequestBuyShipRepairNum)).Show(Template);

    void OnClickRepairShip(ExpeditionShipItem ship)
    {
        if (Expedition.RestRepairNumber > 0) Ask(ship.RequestRepairShip);
        else if (Most > Expedition.BuyRepairNumber) OnClickBuyRepairTime();
        else Pages.MessagePopUp(KeywordsMgr.T("EXPEDITION_BATTLEFIELD_REPAIR_TIMES_NO_HAVE"));
    }

    [Click(bottom + "BtnSkipBattle")]
    void OnClickSkipBattle()
    {
        if (!Pages.MayEnter(FunctionID.QuickBattle)) return;
        Expedition.IsSkipBattle = !Expedition.IsSkipBattle;
        FillAll();
    }

    [Click(bottom + "BtnBattle")]
    void OnClickStartBattle()
    {
        if (Sea is { IsWon: true })
        {
            Close();
            Pages.OpenOverlapPage(PAGE_ID_EXPEDITION_END_SCENE);
            return;
        }
        var refusal = Expedition.CurrentShip switch
        {
            null => Player.Ship.ActiveShip is null ? "MSG_NO_ACTIVE_SHIP" : "EXPEDITION_CURRENT_SHIP_IS_NULL",
            { IsDead: true } => "EXPEDITION_CURRENT_SHIP_IS_DEAD",
            _ => null,
        };
        if (refusal is not null) { Pages.MessagePopUp(KeywordsMgr.T(refusal)); return; }
        if (!Crews.Muster()) return;
        // After a new login everything is asked for again.
        if (Sea is not { CurrentDungeonItem: { EnemyJson: not null } fight } sea) { Close(); return; }
        Player.BattleStartEndMgr.StartBattle(() => Player.SceneMgr.CurSceneItem =
            new(sea.SceneID, SceneData.SCENE_TYPE_YUANZHENG) { CurrentDungeon = new(sea.SceneID, fight.ID) });
    }

    /// <summary>Another voyage over the same sea: that of today, or one for glints and smaller boxes.</summary>
    [Click(bottom + "BtnAnew")]
    void OnClickReset()
    {
        if (Sea is not { } sea) return;
        if (!sea.WeekTimes.Contains(TimeInfo.GameWeekday)) { Pages.MessagePopUp(KeywordsMgr.T("EXPEDITION_BATTLEFIELD_NO_OPEN")); return; }
        if (sea.IsNextFree) { Pages.Confirm(KeywordsMgr.T("EXPEDITION_NEXT"), Begin); return; }
        if (Expedition.RestBattlefieldResetNumber < 1) { Pages.MessagePopUp(KeywordsMgr.T("EXPEDITION_NO_RESET")); return; }
        if (Player.Credit < sea.GetResetCost()) { UITipsMgr.Instance.OfferGlints(); return; }
        var share = DataTableMgr.Instance.GetYuanZhengResetInfoTable(Expedition.BattlefieldResetNumber + 1)?.RewardsPercent ?? all;
        Pages.Confirm(KeywordsMgr.T("EXPEDITION_RESET").Fill(sea.GetResetCost(), share / 100), Begin);

        void Begin() => Ask(() => Expedition.RequestResetScene(sea.SceneID, () => Ask(Expedition.RequestGetShipInfo)));
    }

    [Click(bottom + "BtnTeam")] void OnClickTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM);
    [Click(bottom + "BtnShop")] void OnClickShop() => Pages.OpenPage(PAGE_ID_SHOP, new() { ["shopType"] = pennantShop });
    [Click(bottom + "BtnRank")] void OnClickRank() => Pages.OpenOverlapPage(PAGE_ID_SAILING_RANK);
}
