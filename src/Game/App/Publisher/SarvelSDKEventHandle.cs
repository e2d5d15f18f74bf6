namespace Velmora.Game;

/// <summary>The SDK of the second publisher.</summary>
public sealed partial class SarvelSDKEventHandle : AccountSdk
{
    const string none = "无";

    public static SarvelSDKEventHandle Instance { get; } = new();

    /// <summary>Called by the splash, before anybody knows whose channel this is; without it the SDK tells nothing.</summary>
    public void Register() => Bridge.Request("initSDK");

    /// <summary>Gives back what the SDK holds, before the program ends.</summary>
    public void Release() { if (ChannelsConfig.SarvelSdk) Bridge.Request("release"); }

    public override void ReLogin() => Status = SdkStatus.Relogin;
    protected override void Entered(bool switched) { if (!switched) Bridge.Request("showFloatView"); }

    public void onInitSuccess()
    {
        if (Bridge.Tell("getChannelId") is { Length: > 0 } channel and not "0") ChannelsConfig.PARTNER_ID = channel;
        (Status, Inited) = (SdkStatus.Ready, true);
        Log.w("partner_id:{0}", ChannelsConfig.PARTNER_ID);
    }
    public void onInitFailed()
    {
        Status = SdkStatus.NotReady;
        Log.w("Sarvel sdk init failed");
    }
    public void onLoginSuccess(string openId, string sessionId) => Enter(openId, sessionId, switched: false);
    public void onLoginFailed() => Refused();
    public void onSwitchAccountSuccess(string openId, string sessionId) => Enter(openId, sessionId, switched: true);
    public void onLogout() => Leave();
    void Ordered(string order)
    {
        Status = SdkStatus.OrderMade;
        EventMgr.Raise(EID_SDK_RECHARGE_SUCCESS, order);
    }

    public override void UpdateRole(updateRoleDataType kind, string param)
    {
        if (Player is not { } player) return;
        var (id, name) = (player.CurServer?.ServerID ?? none, player.CurServer?.ServerName ?? none);
        var role = new JsonValue
        {
            ["roleName"] = player.NickName, ["roleLevel"] = $"{player.Level}", ["roleId"] = $"{player.ID}", ["serverId"] = id,
            ["serverName"] = name, ["zoneId"] = id, ["zoneName"] = name,
            ["balance"] = $"{player.Credit}", ["vipLevel"] = $"{player.VIPLv}",
            ["partyName"] = player.GuildName.Length > 0 ? player.GuildName : none, ["open_id"] = player.Name, ["dataType"] = (int)kind,
        };
        if (player.PlayerRegisterTime != 0) role["roleCTime"] = $"{player.PlayerRegisterTime}";
        else if (kind == updateRoleDataType.ROLE_LEVEL_UP) role["roleLevelMTime"] = $"{(long)TimeSync.ServerTimeSeconds}";
        Bridge.Request("setExtraBundle", data: role);
    }

    public override void Pay(VipChargeTable offer, string order, int price, string sign) =>
        Bridge.Request("showChargePage", data: new JsonValue
    {
        ["PAY_MONEY"] = $"{price}", ["PAY_RATE"] = "10", ["PAY_SERVERID"] = Player?.CurServer?.ServerID ?? "", ["PAY_MONETARYUNIT"] = "钻石",
        ["PAY_PRODUCTNAME"] = offer.ItemName,
        ["PAY_AMOUNT"] = $"{price}", ["PAY_EXTRAINFO"] = order, ["PAY_PRODUCTDES"] = offer.ItemDes, ["PAY_GOODSID"] = offer.ProductId,
        ["PAY_QUANTIFIER"] = GameMgr.GetQuantifier(offer.IsMonth),
    });
}
