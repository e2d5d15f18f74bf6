namespace Velmora.Game;

// The five places, the captain's skill and the ship.
partial class UITeamChoosePage
{
    [Widget(bottom + "GridContent/BtnFellow{i}", Count = 5)] readonly Node[] places = [];
    [Widget(bottom + "ImgFight/Row/LblFight")] readonly Label lblFight = null!;
    [Widget(bottom + "GrpCaptain/AnimeAoYi/BtnSSkill")] readonly Node btnCaptainSkill = null!;
    [Widget(bottom + "GrpCaptain/Ship/BtnSSkill")] readonly Node btnShip = null!;

    [Widget(bottom + "GrpWatch")] readonly Node grpWatch = null!;
    [Widget(bottom + "GrpWatch/Watch{i}", Count = FightTeamData.MaxTeamPrefabNum)] readonly Node[] watches = [];

    void BindWatches()
    {
        foreach (var (i, node) in watches.Index())
        {
            SetButtonEventListener(node.Get<Button>(), () => OnClickWatch(i));
            var hold = node.Need<LongPressButton>();
            hold.pressTime = 0.5f;
            hold.onLongPress.Set(() =>
            {
                if (IsFilled(i)) Pages.OpenOverlapPage(PAGE_ID_FELLOW_PREFAB, new() { ["teamindex"] = i, ["only"] = true });
            });
        }
    }
    static bool IsFilled(int index) => Teams.FightTeamPrefabs.ElementAtOrDefault(index)?.ActorNumInTeam > 0;

    /// <summary>The line-ups that wait: a touch lets another one sail, holding shows what it wears.</summary>
    void FillWatches()
    {
        grpWatch.Active = IsOwn && Player.FunctionOpen.CheckFunction(FunctionID.TeamPos2 + places.Length - 2);
        FillText(grpWatch, "Name", Team?.Name ?? "");
        foreach (var (i, node) in watches.Index())
        {
            var sails = Teams.CurrentActiveTeamPrefab?.TeamIndex == i;
            node.Find("ImgChosen")?.Active = sails;
            node.Find("ImgPlus")?.Active = !IsFilled(i);
            FillText(node, "Text", IsFilled(i) ? i + 1 : "");
        }
    }

    void OnClickWatch(int index)
    {
        if (!IsTopPage || Teams.Requesting || Teams.CurrentActiveTeamPrefab?.TeamIndex == index) return;
        var fresh = !IsFilled(index);
        Ask(() => Teams.SwitchActiveTeamPrefab(index));
        if (fresh) Pages.MessagePopUp(KeywordsMgr.T("MSG_TEAM_BEGINS_AS_COPY"));
    }

    bool IsLocked(int index) => IsOwn && index > 0 && !Player.FunctionOpen.CheckFunction(FunctionID.TeamPos2 + index - 1);

    void FillFellowList()
    {
        lblFight.Text = $"{Team?.CombatPower ?? 0}";
        var invited = false;
        foreach (var (i, node) in places.Index())
        {
            var (hero, locked) = (MemberAt(i)?.Actor, IsLocked(i));
            node.Find("Lock")?.Active = locked;
            node.Find("ImgNo")?.Active = !locked && hero is null;
            node.Find("Hero0")?.Active = !locked && hero is not null;
            SetButtonEventListener(node.Get<Button>(), () => OnClickFellow(i));
            if (locked) FillText(node, "Lock/Way", Player.FunctionOpen.FunctionSpecUnLockDes(FunctionID.TeamPos2 + i - 1));
            // One empty place at a time asks for somebody.
            var free = IsOwn && !locked && hero is null && !invited && RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, i);
            node.Find("ImgNo/ImgPlus")?.Active = free;
            invited |= free;
            if (IsOwn) RedPointMgr.Put(node,
                RedPointMgr.Lit(ERD_TEAM_FELLOW, hero?.ID ?? 0) ? ERD_TEAM_FELLOW : ERD_FELLOW_ITEM_IN_TEAM, hero?.ID ?? 0);
            if (locked || hero is null) continue;
            HeroCard.Fill(node.Find("Hero0/GrpFellow"), hero);
            node.Find("Hero0/ImgCaptain")?.Active = hero.IsCaptain;
            node.Find("Hero0/ImgHighLight")?.Active = i == place;
        }
        FillCaptainSkill();
        FillShip();
        FillWatches();
    }

    void FillCaptainSkill()
    {
        var skill = Team?.Captain?.UltraSkill;
        btnCaptainSkill.Find("ImgSkill")?.Active = skill is not null;
        UIUtility.FillSkill(skill, btnCaptainSkill.Find<Picture>("ImgSkill"));
    }

    ShipItem? Ship => IsOwn ? Player.Ship.ActiveShip : Hero?.ShipAdd?.UnlockShips?.Find(ship => ship.IsAction);
    bool ShipsOpen => !IsOwn || Player.FunctionOpen.CheckFunction(FunctionID.Ship);

    void FillShip()
    {
        var ship = ShipsOpen ? Ship : null;
        btnShip.Find("ImageLock")?.Active = !ShipsOpen;
        btnShip.Find("ImgSkill")?.Active = ship is not null;
        Looks.Icon(btnShip.Find<Picture>("ImgSkill"), ship);
        Looks.Stars(btnShip.Find("GrpStar"), ship?.ShipLevel ?? 0);
        if (IsOwn) RedPointMgr.Put(btnShip, ERD_SHIP_ITEM, ship?.ShipID ?? 0, place: ERD_TEAM_SHIP);
    }

    void OnClickFellow(int index)
    {
        if (IsLocked(index)) return;
        if (MemberAt(index)?.Actor is null)
        {
            if (IsOwn) ChooseHero(0);
            return;
        }
        if (index == place) return;
        place = index;
        // It tells of the one before.
        change.Active = false;
        FillAll();
        ScrollUp();
    }

    /// <param name="previous">Whose place it is; 0 for nobody's.</param>
    static void ChooseHero(int previous)
    {
        if (!Player.FellowInventory.GetAllFellow().Exists(hero => !hero.PrepareFight))
            Pages.MessagePopUp(KeywordsMgr.T("MSG_BUILDTEAM_NO_OTHER_FELLOW"));
        else Pages.OpenOverlapPage(PAGE_ID_FELLOW_CHANGE, previous == 0 ? new() : new() { ["previd"] = previous });
    }

    [Click(bottom + "BtnChange")] void OnClickChangeHero() => ChooseHero(Hero?.ID ?? 0);
    [Click(bottom + "BtnCaptain")] void OnClickSetCaptain() => Pages.OpenOverlapPage(PAG_ID_CHANGE_CAPTAIN, new());
    [Click(bottom + "GrpCaptain/AnimeAoYi/BtnSSkill")]
    void OnClickCaptainSkill() => Pages.ShowSkillInfo(Team?.Captain?.UltraSkill, this, btnCaptainSkill.Position, btnCaptainSkill, false);

    [Click(bottom + "GrpCaptain/Ship/BtnSSkill")]
    void OnClickShip()
    {
        if (!ShipsOpen) Pages.MessagePopUp(Player.FunctionOpen.FunctionUnLockDesWithFun(FunctionID.Ship));
        else if (Ship is { } ship) Pages.OpenPage(PID_SHIP_INFO, new() { ["ship"] = JsonValue.Live(ship), ["isOtherPlayer"] = !IsOwn });
        else if (IsOwn) Pages.OpenPage(PID_SHIP_CHANGE_LIST, null);
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
    }

    void BindPresses()
    {
        BindWatches();
        foreach (var (i, node) in places.Index()) node.Need<LongPressButton>().onLongPress.Set(() => DoTouchFunction(i, 0));
    }

    /// <summary>Held down, a hero becomes the captain.</summary>
    public override void DoTouchFunction(object? param, int index)
    {
        base.DoTouchFunction(param, index);
        if (!IsOwn || param is not int pressed || MemberAt(pressed)?.Actor is not { IsCaptain: false, MayLead: true } hero) return;
        if (Team?.CaptainID is not (null or 0) and var captain)
            Pages.OpenOverlapPage(PAG_ID_EXCHANGE_CAPTAIN, new() { ["previd"] = captain, ["curid"] = hero.ID, ["setcaptain"] = captain });
        else Ask(() => Teams.SetCaptain(hero.ID));
    }
}
