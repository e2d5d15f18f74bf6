namespace Velmora.Game;

/// <summary>Three captains have been rude in writing. One letter is answered at a time.</summary>
[Page(PAGE_ID_SEA_BATTLE_ACTIVITY, "ui/seabattle:ShipWarMainUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISeaBattleActivity : UIBasePage
{
    [Opened("fromBattle")] readonly bool fromBattle;
    [Opened("findItemID")] readonly int wanted;

    const int letters = 3, other = 1, ruder = 3, rudeLetter = (int)EItemID.ShipActivityLegendaryScroll;
    const string spent = "#FF0000FF", left = "#FFC866FF";

    [Widget("ImgFrame/GrpTask{i}", Count = letters)] readonly Node[] slots = [];
    [Widget("ImgFrame/BtnChange")] readonly Node btnChange = null!;
    [Widget("ImgFrame/BtnLegion")] readonly Node btnLegion = null!;
    [Widget("ImgFrame/GrpTimes/Times")] readonly Label lblTimes = null!;

    static SeaBattleManager Sea => SeaBattleManager.Instance;

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_SEA_BATTLE_REFRESH, _ => Fetch());
        Refills(Fill, EID_SHIP_LIST_INFO);
    }

    protected override void FillContent()
    {
        base.FillContent();
        // A won letter is answered, and only the server knows what else has changed.
        Fetch();
        Fill();
        Show();
        UICommonUtils.ShowBattleFailedToOtherPage(0.5f);
    }

    /// <summary>Whoever comes here out of a fight goes home from here.</summary>
    public override int Close(JsonValue? parameter = null)
    {
        var leaves = IsOpened && fromBattle && !Sea.IsLoadingToBattle;
        var result = base.Close(parameter);
        if (leaves) Pages.Travel(Roads.Back(Roads.City));
        return result;
    }

    void Fetch() => Ask(() => Sea.RequestRefresh(-1, _ => Refill(this, Fill)));

    void Fill()
    {
        for (var i = 0; i < slots.Length; i++)
        {
            var letter = DataTableMgr.Instance.GetShipActivityTable(Sea.Activities.ElementAtOrDefault(i));
            slots[i].Active = letter is not null;
            if (letter is null) continue;
            Letter.Fill(this, slots[i], letter);
            slots[i].Find("ImgFinish")?.Active = Sea.isFinished(letter.id);
            slots[i].Find("ImgWay")?.Active = wanted != 0 && letter.ShowGifts.Contains(wanted);
            SetButtonEventListener(slots[i].Get<Button>(), () => Open(letter.id));
        }
        FillText(btnChange, "Amount", Toned.Price(Sea.GetRefreshPrice(other), Player.Credit));
        FillText(btnLegion, "Amount", Toned.Price(Sea.GetRefreshPrice(ruder), Player.Inventory.GetItemQuantity(rudeLetter)));
        var (most, done) = (SeaBattleManager.GetSeaBattleMaxEnterCount(), Sea.ActivityNum);
        lblTimes.Text = $"<color={(done >= most ? spent : left)}>{most - done}/{most}</color>";
        btnChange.Active = btnLegion.Active = done < most;
        EventMgr.Raise(EID_SEABATTLE_REFRESH_TIMES, 0);
    }

    void Open(int letter)
    {
        if (Sea.isFinished(letter)) Pages.MessagePopUp(KeywordsMgr.T("SEA_BATTLE_TASK_FINISH"));
        else Pages.OpenOverlapPage(PAGE_ID_SEA_BATTLE_ACTIVITY_DETAIL, new() { ["activityId"] = letter });
    }

    [Click("ImgFrame/BtnChange")]
    void OnClickRefresh()
    {
        if (Player.Credit < Sea.GetRefreshPrice(other)) UITipsMgr.Instance.OfferGlints(); else Buy(other);
    }
    [Click("ImgFrame/BtnLegion")]
    void OnClickLegendRefresh()
    {
        var price = Sea.GetRefreshPrice(ruder);
        if (Player.Inventory.GetItemQuantity(rudeLetter) < price)
            UITipsMgr.Instance.ShowFindPathDlg(rudeLetter, price, true);
        else Buy(ruder);
    }
    void Buy(int quality)
    {
        if (Sea.IsUnderWay) Pages.MessagePopUp(KeywordsMgr.T("MSG_SEABATTLE_HAPPENING"));
        else AskAndWait(() => Sea.RequestRefresh(quality, _ => Refill(this, Fill)));
    }
}

/// <summary>A rude letter, in the list and opened.</summary>
static class Letter
{
    static readonly string[] marks = ["A", "A", "S", "SS"];

    public static void Fill(UIBasePage page, Node node, ShipActivityTable letter)
    {
        page.FillText(node, "Name", letter.ActivityName);
        Looks.Put(node.Find<Picture>("Level"), Looks.Common, "Fellow_" + marks[Math.Clamp(letter.Quality, 0, 3)]);
        ShipCell.Stars(node.Find("GrpStar"), letter.Star);
        Looks.Put(node.Find<Picture>("Logo"), "ui/comm/ship", letter.Logo ?? "");
        for (var i = 0; i < 2; i++)
        {
            if (node.Find($"GrpReward/Cost{i}") is not { } cell) continue;
            cell.Active = i < letter.ShowGifts.Length;
            if (!cell.Active) continue;
            var gift = VirtualItem.Creator(letter.ShowGifts[i]);
            ItemCell.Fill(cell, gift, "");
            cell.Find("ImgRelation")?.Active = gift is not null && IsWaitedFor(gift);
        }
    }

    /// <summary>Somebody of the team has a bond with the ship that this is a piece of.</summary>
    static bool IsWaitedFor(VirtualItem gift)
    {
        var id = gift.Type == (int)EItemType.SHIP_UP_FRAGMENT ? gift.ID - ShipItem.Pieces : gift.ID;
        var teams = GameMgr.Player.FightTeamData;
        return GameMgr.Player.Ship.GetShipItemByItemID(id) is { IsUnLock: false }
            && (teams.CurrentActiveTeamPrefab ?? teams.FightTeamPrefabs.FirstOrDefault())?.IsContainsRelationID(id) == true;
    }
}

/// <summary>One letter, opened: what it says, who fires it, and the answer.</summary>
[Page(PAGE_ID_SEA_BATTLE_ACTIVITY_DETAIL, "ui/seabattle:MissonDetailUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISeaBattleActivityDetailPage : UIBasePage
{
    [Opened("activityId")] readonly int activityId;

    static SeaBattleManager Sea => SeaBattleManager.Instance;
    ShipActivityTable letter = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (DataTableMgr.Instance.GetShipActivityTable(activityId) is { } row) letter = row; else Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        Letter.Fill(this, Template.Find("GrpTask")!, letter);
        FillText(Template, "GrpDetail/LblDescribe", letter.ActivityDescribe);
        FillText(Template, "GrpDetail/Level/Amount", letter.NPCLevel);
        FillText(Template, "GrpDetail/Fight/Amount",
            letter.NPCList.Sum(id => PlayerActor.Npc(id)?.CompareCombatPower ?? 0));
        Template.Find("GrpDetail/BtnQuicklyFight")?.Active = Sea.inHistroyFinishIdList(letter.id);
        Show();
    }

    static bool MayAnswer()
    {
        if (Sea.IsUnderWay)
        {
            // That letter may be of an earlier day, and no longer among those on the page.
            Pages.Confirm(KeywordsMgr.T("SEA_BATTLE_GO_ON").Fill(Sea.EnemyTeamName), Sea.ContinueActivity);
            return false;
        }
        if (Sea.ActivityNum < SeaBattleManager.GetSeaBattleMaxEnterCount()) return true;
        Pages.MessagePopUp(KeywordsMgr.T("MSG_ENTER_CNT_NOT_ENOUGH"));
        return false;
    }

    [Click("GrpDetail/BtnChange")]
    void OnClickBtnStart()
    {
        if (Player.Ship.ActiveShip is null) Pages.MessagePopUp(KeywordsMgr.T("MSG_NO_ACTIVE_SHIP"));
        // Whoever was called away in the middle of an answer goes on with it.
        else if (Sea.IsUnderWay && letter.id == Sea.ActivityId) Sea.ContinueActivity();
        else if (MayAnswer()) Ask(() => Sea.RequestStartActivity(letter.id));
    }

    [Click("GrpDetail/BtnQuicklyFight")]
    void OnQuicklyFight()
    {
        if (!MayAnswer()) return;
        if (SeaBattleManager.GetSeaBattleQuicklyFightMinVipLevel() is var needed && Player.VIPLv < needed)
        {
            Pages.MessagePopUp(KeywordsMgr.T("SEA_BATLE_QUICKLY_FIGHT_NEED_VIP").Fill(needed));
            return;
        }
        Sea.RequestQuicklyFight(letter.id);
        Close();
    }
}
