using Velmora.Wire;

namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    const int nameTaken = 14;

    // What changes the player himself goes out one by one.
    readonly Gate own = new(), staminaStatus = new(), might = new(opensOnLoss: true);
    internal void WhenFree(Action ask) => own.WhenOpen(ask);

    /// <summary>Nobody waits for the answers any more.</summary>
    public void ResetNetState() => own.Busy = staminaStatus.Busy = might.Busy = false;

    /// <summary>How often stamina, gold and energy have been bought today.</summary>
    public void RequestStaminaStatus() => staminaStatus.Send("stamina_status", null, SyncStaminaStatus, mode: BodyMode.Xor);

    public void RequestSendGiftCode(string code) => own.Send("gift_code_use", code,
        gifts =>
        {
            if (gifts.Kind == JsonKind.List) Intake.Take(ProtoItemInfo.ParseArray(gifts), merge: true).Show();
        }, done: EID_SEND_GIFT_CODE);

    public void RequestCreateNickName(string newName) => own.Send("create_nickname", [newName], _ =>
    {
        NickName = newName;
        NameChanged();
    }, done: EID_PLAYER_INFOR_CHANGE_MESSAGEBACK, mode: BodyMode.Xor);

    public void RequestChangeNickName(string newName) => own.Send("change_nickname", [newName], credits =>
    {
        if (credits.IsNumber) Credit = credits.Int();
        NickName = newName;
        ChangeNameNum++;
        NameChanged();
    }, ended: code => { if (code == nameTaken) Toast("MSG_PLAYERINFO_REPEATED_NAME"); }, mode: BodyMode.Xor);

    static void NameChanged() => GameMgr.Instance.updateRoleInfo(updateRoleDataType.ROLE_CHANGE_NAME, "");

    public void RequestChangeHeadId(int newId) => ChangeLook("change_head_id", newId, () => PortraitIconID = newId);
    public void RequestChangeHeadFrame(int newFrame) => ChangeLook("change_head_frame", newFrame, () => PortraitFrameIconID = newFrame);
    void ChangeLook(string method, int id, Action apply) => own.Send(method, [id], result =>
    {
        if (result is not { IsNumber: true, Number: 0 }) return;
        apply();
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }, mode: BodyMode.Xor);

    /// <summary>
    /// The server weighs up robbers and opponents by what it was told last, so it hears of every change. Heroes are stronger with their
    /// badges, which come after all other lists. The list of the strongest heroes goes by what it was told of each.
    /// </summary>
    public void RequestUpdateFightPower()
    {
        var power = FightPower;
        if (power == Might || !DataReady || !BadgeManager.Instance.hasGetItemInfo || !GameMgr.Instance.Logined) return;
        if (might.Send("update_might", [power], ended: code => { if (code == 0) Might = power; }) == RPCCallRecord.Sent)
            RequestUpdateChangedFellowPower(FetchFellowFightPowers());
    }

    /// <summary>The hero for the second day.</summary>
    public void RequestGetVorn() => own.Send("get_reward_second_day", null, items =>
    {
        GotVorn = true;
        RewardProcess.ProcessReward(RewardFrom.Unknown, ProtoItemInfo.ParseArray(items));
        GameMgr.Instance.updateAdData("TDcustevent", "5");
    }, done: EID_VORNBACK_GOTHERO);

    /// <summary>Has the game server confirm what was paid in a store. Each payment has a request of its own.</summary>
    public void RequestExchargeAndroid(string param) =>
        Asking.Aloud(() => new Gate().Send("exchange_android", param, mode: BodyMode.Xor));
    public void RequestExchargeAppStore(string plat_id, string extension)
    {
        Log.w("app_store_exchange:{0},{1}", plat_id, extension);
        Asking.Aloud(() => new Gate().Send("app_store_exchange", [plat_id, extension], Paid, mode: BodyMode.Xor));
    }

    void Paid(JsonValue receipt)
    {
        Log.w("extension:{0}", receipt);
        // The fourth part of an order names the offer.
        if (receipt["order"] is not { Kind: JsonKind.Text } order) Log.w("OnRequestExchargeAppStore orderJs error!");
        else if (order.Text().Split('_') is [_, _, _, var part, ..] && int.TryParse(part, out var offer))
        {
            if (!VIPPayList.Contains(offer)) VIPPayList.Add(offer);
            if (DataTableMgr.Instance.GetVipChargeTable(offer) is { } row)
                GameMgr.Instance.updateRoleInfo(updateRoleDataType.ROLE_PAY,
                    new JsonValue { ["price"] = row.Price.ToString(), ["currency"] = "CNY", ["orderId"] = order.Text() }.ToString());
        }
        GameMgr.Instance.updateRoleInfo(updateRoleDataType.ROLE_FINISH_ORDER, receipt.ToString());
    }
}
