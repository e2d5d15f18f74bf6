namespace Velmora.Game;

// One purchase at a time. The event tells the server's code.
partial class VipData
{
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>How many times over the last purchase of gold came; 1 is usual.</summary>
    public int GoldCritical { get; set; }

    static LocalPlayerInfoData Player => GameMgr.Player;

    public void RequestBuyStamina() => gate.Send<WindBought>("buy_stamina", [], bought =>
        (Player.StaminaBuyCnt, Player.CurrentStamina, Player.Credit) = (bought.Purchases, bought.Wind, bought.Glints),
        done: EID_BUY_STAMINA_SUCCESS);

    public void RequestBuyEnergy() => gate.Send<MoneyBought>("buy_energy", [], bought =>
        (Player.EnergyBuyCnt, GoldCritical, Player.Energy, Player.Credit) = (bought.Purchases, bought.Times, bought.Total, bought.Glints),
        done: EID_BUY_ENERGY_SUCCESS);

    public void RequestBuyGold() => gate.Send<MoneyBought>("buy_golds", [], bought =>
        (Player.GoldBuyCnt, GoldCritical, Player.Gold, Player.Credit) = (bought.Purchases, bought.Times, bought.Total, bought.Glints),
        done: EID_BUY_GOLD_SUCCESS);

    /// <summary>New tries for the current stage of a storm.</summary>
    public void RequestBuyEliteCnt()
    {
        if (IsRequesting) return;
        if (Player.SceneMgr.CurSceneItem is not { CurrentDungeon: { } stage } scene) { Log.e("null sceneItem"); return; }
        if (stage.PurchaseNumber >= CurVipItem.RefreshEliteCnt)
            { UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_MAX_BUY_TIME")); return; }
        Asking.Aloud(() => gate.Send<TriesBought>("buy_elite_cnt", [scene.Type, scene.Id, stage.Id], bought =>
        {
            (EleteBuyCnt, Player.Credit) = (bought.Purchases, bought.Glints);
            stage.Rushed = 0;
            stage.PurchaseNumber++;
        }, done: EID_FRESH_DUNGEONSCENE));
    }

    /// <summary>Buys the gift of a level.</summary>
    /// <param name="From">Who asks; the event tells it back, or -1 when nothing was bought.</param>
    public int RequestBuyVipPackage(int boxId, int From) => gate.Send<GoodsBought>("buy_vip_package", boxId, bought =>
    {
        Intake.Take(bought.Changes, RewardFrom.VipGift).Show();
        Player.Credit = bought.Glints;
        if (!Player.PackageList.Contains(boxId)) Player.PackageList.Add(boxId);
    }, ended: code => EventMgr.Raise(EID_BUY_VIP_BOX, code == 0 ? From : -1));
}
