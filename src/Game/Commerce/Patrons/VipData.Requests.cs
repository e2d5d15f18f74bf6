namespace Velmora.Game;

// One purchase at a time. The event tells the server's code.
partial class VipData
{
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>How many times over the last purchase of gold came; 1 is usual.</summary>
    public int GoldCritical { get; set; }

    static LocalPlayerInfoData Player => GameMgr.Player;

    public void RequestBuyStamina() => gate.Send("buy_stamina", [], reply =>
    {
        var (stamina, count, credits) = (reply.Int(0), reply.Int(1), reply.Int(2));
        (Player.StaminaBuyCnt, Player.CurrentStamina, Player.Credit) = (count, stamina, credits);
    }, done: EID_BUY_STAMINA_SUCCESS);

    public void RequestBuyEnergy() => gate.Send("buy_energy", [], reply =>
    {
        var (count, energy, credits, times) = (reply.Int(0), reply.Int(1), reply.Int(2), reply.Int(3));
        (Player.EnergyBuyCnt, GoldCritical, Player.Energy, Player.Credit) = (count, times, energy, credits);
    }, done: EID_BUY_ENERGY_SUCCESS);

    public void RequestBuyGold() => gate.Send("buy_golds", [], reply =>
    {
        var (count, gold, credits, times) = (reply.Int(0), reply.Int(1), reply.Int(2), reply.Int(3));
        (Player.GoldBuyCnt, GoldCritical, Player.Gold, Player.Credit) = (count, times, gold, credits);
    }, done: EID_BUY_GOLD_SUCCESS);

    /// <summary>New tries for the current stage of a storm.</summary>
    public void RequestBuyEliteCnt()
    {
        if (IsRequesting) return;
        if (Player.SceneMgr.CurSceneItem is not { CurrentDungeon: { } stage } scene) { Log.e("null sceneItem"); return; }
        if (stage.PurchaseNumber >= CurVipItem.RefreshEliteCnt)
            { UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_MAX_BUY_TIME")); return; }
        Asking.Aloud(() => gate.Send("buy_elite_cnt", [scene.Type, scene.Id, stage.Id], reply =>
        {
            (EleteBuyCnt, Player.Credit) = (reply.Int(0), reply.Int(1));
            stage.Rushed = 0;
            stage.PurchaseNumber++;
        }, done: EID_FRESH_DUNGEONSCENE));
    }

    /// <summary>Buys the gift of a level.</summary>
    /// <param name="From">Who asks; the event tells it back, or -1 when nothing was bought.</param>
    public int RequestBuyVipPackage(int boxId, int From) => gate.Send("buy_vip_package", boxId, reply =>
    {
        var (items, credits) = (ProtoItemInfo.ParseArray(reply[0]), reply.Int(1));
        Intake.Take(items, RewardFrom.VipGift).Show();
        Player.Credit = credits;
        if (!Player.PackageList.Contains(boxId)) Player.PackageList.Add(boxId);
    }, ended: code => EventMgr.Raise(EID_BUY_VIP_BOX, code == 0 ? From : -1));
}
