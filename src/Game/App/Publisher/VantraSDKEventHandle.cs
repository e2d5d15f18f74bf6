namespace Velmora.Game;

/// <summary>The SDK that stands for many channels at once.</summary>
public sealed partial class VantraSDKEventHandle : AccountSdk
{
    public static VantraSDKEventHandle Instance { get; } = new();

    public override bool HasExitDialog => Bridge.Tell("isChannelHasExitDialog") == "true";

    public void onInitSuccess()
    {
        var channel = Bridge.Tell("channelType");
        Log.w("Sdk Init Success:{0}", channel);
        if (channel.Length > 0) ChannelsConfig.PARTNER_ID = channel;
        (Status, Inited) = (SdkStatus.Ready, true);
    }
    public void onInitFailed() => Status = SdkStatus.NotReady;
    public void onLoginSuccess(string uid, string token) => Enter(uid, token, switched: false);
    public void onLoginFailed() => Refused();
    public void onSwitchAccountSuccess(string uid, string token) => Enter(uid, token, switched: true);
    public void onLogoutSuccess() => Leave();

    public override void UpdateRole(updateRoleDataType kind, string param) => UpdateRole(created: false);

    public void UpdateRole(bool created)
    {
        if (Player is { ID: not 0 }) Bridge.Request("updateRoleInfoWith", data: [Role(), created]);
    }

    static JsonValue Role()
    {
        var (player, server) = (Player!, Player!.CurServer);
        return new()
        {
            ["serverName"] = server?.ServerName ?? "", ["serverID"] = server?.ServerID ?? "", ["gameRoleName"] = player.NickName,
            ["gameRoleID"] = $"{player.ID}",
            ["gameRoleBalance"] = $"{player.Credit}", ["vipLevel"] = $"{player.VIPLv}", ["gameRoleLevel"] = $"{player.Level}",
            ["partyName"] = player.GuildName,
            ["roleCreateTime"] = $"{player.PlayerRegisterTime}",
        };
    }

    public override void Pay(VipChargeTable offer, string order, int price, string sign)
    {
        const int monthCard = 1;
        Bridge.Request("pay", data:
        [
            new JsonValue
            {
                ["cpOrderID"] = order, ["goodsID"] = offer.ProductId, ["goodsName"] = offer.ItemName, ["goodsDesc"] = offer.ItemDes,
                ["price"] = (double)price,
                ["quantifier"] = GameMgr.GetQuantifier(offer.IsMonth),
                ["callbackUrl"] = World.Current.Platform.Settings.Text("exchangeAddress", ""),
                ["extrasParams"] = order, ["count"] = offer.IsMonth == monthCard ? 1 : offer.BaseCredits, ["amount"] = (double)price,
            },
            Role(),
        ]);
    }
}
