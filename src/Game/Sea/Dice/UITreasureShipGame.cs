namespace Velmora.Game;

/// <summary>The Rolling Table: dice against who sits in the light, free ones at their times, and a consolation for many throws.</summary>
[Page(PAGE_ID_TREASURE_SHIP_GAME, "ui/dice:DiceUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UITreasureShipGame : UIBasePage
{
    const int dice = (int)EItemID.Dice, one = 1, ten = 10, full = 100;
    const string left = "ImgFrame/GrpLeft/", right = "ImgFrame/GrpRight/";

    [Widget("TopMenu")] readonly Node? menu = null;
    [Widget("ImgFrame/BtnGet")] readonly Button freeDice = null!;
    [Widget("ImgFrame/BtnGet/Ranking")] readonly Label freeDiceInfo = null!;
    [Widget("ImgFrame/BtnCaptain/Image (1)")] readonly Node callsLeft = null!;

    static TreasureShipGameData Game => TreasureShipGameData.Instance;
    static TreasureShipGameData.ProtoGameInfo Info => Game.gameInfo;
    static int BossCost => DataTableMgr.Instance.GetTreasureShipGameCommonInfoTable()?.BossCost ?? 0;

    double sinceRefresh;
    bool ready;

    protected override void InitializePage()
    {
        base.InitializePage();
        PrepareOpponents();
        PrepareResults();
        Refills(RefreshUI, EID_TREASURE_SHIP_GAME_INFO_CHANGED);
        Listen(this, EID_TREASURE_SHIP_GAME_DICE_OVER, e => OnDiceOver(e.Code));
        // Who comes next would tell who has won; he is shown when the dice have been seen.
        Listen(this, EID_TREASURE_SHIP_GAME_SWITCH_OPPONENT, e => { if (!Throwing) SwitchOpponent(e.Code == 1); });
        Listen(this, EID_TREASURE_SHIP_GAME_GET_DAILY_DICE_SUCCESS, _ => OnGetDailyDiceSuccess());
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Game.RequestTreasureShipGameInfo);
        RefreshUI();
        Light();
        ready = true;
        Show();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!ready) return;
        var step = World.Current.Clock.Delta;
        FeelShaking(step);
        Talk(step);
        sinceRefresh += step;
        if (sinceRefresh < 1) return;
        sinceRefresh = 0;
        RefreshFreeDice();
    }

    void RefreshUI()
    {
        callsLeft.Active = Game.CheckCallCaptainConditions();
        FillText(callsLeft, "Number", Game.GetCallCaptainRemainTimes());
        var tens = Game.CheckPlayTenTimesConditions();
        Template.Find<Picture>(left + "BtnTen")?.Sprite = Sprites.Find(tens ? "btn_normal" : "btn_grey");
        Template.Find(left + "BtnTen/Lock")?.Active = !tens;
        Template.Find<Slider>("ImgFrame/GrpBox/Full")?.Value = Info.minimumPercent / (float)full;
        FillText(Template, left + "BtnOne/OneCost/Dice", Toned.Short($"x{one}", Info.currentDiceCount < one));
        FillText(Template, left + "BtnTen/TenCost/Dice", Toned.Short($"x{ten}", Info.currentDiceCount < ten));
        FillText(Template, right + "OneCost/Diamond", Toned.Price(BossCost, Player.Credit));
        FillText(Template, right + "TenCost/Diamond", Toned.Price(BossCost * ten, Player.Credit));
        RefreshFreeDice();
    }

    void RefreshFreeDice()
    {
        var free = Game.GetFreeDiceInfo();
        freeDiceInfo.Node.Active = free.Waits || free.Next is not null && !free.NextDay;
        freeDiceInfo.Text = free switch
        {
            { Waits: true } => KeywordsMgr.T("TREASURE_SHIP_GAME_FREE_GET").Fill(free.RemainingTimes, free.MaxTimes),
            { Next: { } next } => KeywordsMgr.T("TREASURE_SHIP_GAME_WAIT_FREE_GET").Fill(next.Hour, next.Minute),
            _ => "",
        };
        freeDice.Node.Find("redpoint")?.Active = free.Waits;
    }

    [Click("ImgFrame/BtnGet")]
    void OnClickFreeDiceButton()
    {
        if (Game.GetFreeDiceInfo().Waits) Ask(Game.RequestTreasureShipGameGetDailyDice);
        else UITipsMgr.Instance.ShowBuyDiceDlg(true);
    }
    void OnGetDailyDiceSuccess()
    {
        // From now on the same button sells some.
        freeDice.Node.Need<Group>().Rest(0.4);
        UIMessage.Instance.MessagePopUp(VirtualItem.Creator(dice, (int)EItemType.CONSUMABLE, Game.GetDiceNumber));
    }

    [Click("ImgFrame/GrpBox")]
    void OnClickGetMinimumRewardsButton()
    {
        if (Throwing) return;
        if (Info.minimumPercent >= full) Ask(Game.RequestTreasureShipGameGetMinimumRewards);
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_DICE_CONSOLATION").Fill(Info.minimumPercent));
    }

    [Click("ImgFrame/BtnCaptain")]
    void OnClickCallCaptainButton()
    {
        if (Throwing) return;
        if (!Game.CheckCallCaptainConditions()) Pages.MessagePopUp(Game.GetCallCaptainConditionsDes());
        else if (Info.currentOppoIndex == TreasureShipGameData.Captain)
            Pages.MessagePopUp(KeywordsMgr.T("TREASURE_SHIP_GAME_OPPO_ALREADY_CAPTAIN"));
        else if (Game.GetCallCaptainRemainTimes() == 0) Pages.MessagePopUp(KeywordsMgr.T("TREASURE_SHIP_GAME_CALL_CAPTAIN_TIMES_USE_UP"));
        else Ask(Game.RequestTreasureShipGameCallCaptain);
    }

    [Click("ImgFrame/BtnView")] void OnClickViewButton() => (prizes ??= new(this)).Show(Template);
    [Click("ImgFrame/BtnShop")] void OnClickShopButton() => Pages.OpenPage(PAGE_ID_EXCHANGE_GEM, new() { ["overlap"] = true });
    [Click("ImgFrame/BtnCombine")] void OnClickBadgeCombineButton() => Pages.OpenPage(PAGE_ID_BADGE_COMBINE, new() { ["overlap"] = true });

    DicePrizes? prizes;
}

/// <summary>What can be won at the table.</summary>
[Template("ui/dice:DiceViewUIPage")]
sealed class DicePrizes(UIBasePage page) : UIBasePanel(page)
{
    const string list = "ImgFrame/Mask/List/";

    protected override void Fill()
    {
        if (DataTableMgr.Instance.GetTreasureShipGameCommonInfoTable() is not { } rules) return;
        Cells<int>(list + "GrpSpecial/ItemList", id => id, FillPrize).Show(rules.BossItem);
        Cells<int>(list + "GrpNormal/ItemList", id => id, FillPrize).Show(rules.NormalItem);
    }

    static void FillPrize(Cell cell, int id)
    {
        var item = VirtualItem.Creator(id);
        ItemCell.Fill(cell.Node, item, "");
        cell.Tap(() => UIMessage.Instance.ShowDetailInfo(item, cell.Node));
    }

    [Click("ImgFrame/BtnClose")] void OnClose() => Hide();
}
