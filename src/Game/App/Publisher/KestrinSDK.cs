namespace Velmora.Game;

/// <summary>
/// The publisher's own SDK. It serves several login platforms by name, and knows whether the player has proven who he is.
/// </summary>
public sealed partial class KestrinSDK : AccountSdk
{
    static readonly Stored<bool> talkingData = new("AdTalkingdata", true), appsFlyer = new("AppsFlyer", true);

    public static KestrinSDK Instance { get; } = new();

    protected override string Platform => GameMgr.s_CurPlatform;

    /// <summary>A document whose fields name the login platforms.</summary>
    public string getAllPlatforms() => Bridge.Tell("getAllPlatforms");
    public string channelType(string platform) => Bridge.Tell("channelType", platform);
    public void LoginCustom(string platform, string data) => Bridge.Request("LoginCustom", platform, data);
    public override void ReLogin() => Status = SdkStatus.Relogin;

    public void OnLoginSuccess(string account, string token, string extension)
    {
        Status = SdkStatus.LoggedIn;
        Log.w("OnLoginSuccess:{0}", account);
        if (Game is not { } game || Player is not { } player) return;
        // Only this account has proven who its owner is.
        if (account != player.Name) player.RealName = false;
        (player.Name, player.Session, player.LoginExtension) = (account, token, extension);
        if (JsonText.TryRead(extension, out var told) && told["realName"] is { Kind: JsonKind.Bool } known) player.RealName = known.Bool();
        game.SaveIosThirdPlatform();
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { 0, null });
        if (game.GamePlaying)
        {
            Log.w("GameMgr.Instance.GamePlaying");
            player.Save();
            game.HandleLogout();
        }
        if (!player.RealName) Bridge.Request("Verified", Platform);
    }

    public void OnLoginFail(string text)
    {
        Log.w("OnLoginFail:{0}", text);
        Status = SdkStatus.LoginFailed;
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { 1, text });
    }

    public void OnVerified(bool realName)
    {
        if (Player is not { } player) return;
        player.RealName = realName;
        if (!JsonText.TryRead(player.LoginExtension, out var extension) || extension.Kind != JsonKind.Map) extension = new();
        extension["realName"] = realName;
        player.LoginExtension = extension.ToString();
    }

    public void OnLogoutSuccess()
    {
        Status = SdkStatus.LoggedOut;
        if (Game is not { rpc.IsLogined: true } game) return;
        Player?.Save();
        game.GamePlaying = false;
        game.HandleLogout();
    }

    public void OnPaySuccess(string text) => Paid(SdkStatus.Paid, "##### OnPaySuccess", text);
    public void OnPayFail(string text) => Paid(SdkStatus.PaymentFailed, "##### OnPayFail", text);
    public void OnPayCancel(string text) => Paid(SdkStatus.PaymentCancelled, "##### OnPayCancel", text);
    void Paid(SdkStatus status, string line, string text)
    {
        Status = status;
        Log.w("{0}", line);
        EventMgr.Raise(EID_SDK_RECHARGE_SUCCESS, text);
    }

    /// <summary>What the publisher is told about the role.</summary>
    internal static JsonValue Role(string kind, string expansion)
    {
        var (player, server) = (Player!, Player!.CurServer);
        return new()
        {
            ["dataType"] = kind, ["roleID"] = $"{player.ID}", ["roleName"] = player.NickName,
            ["serverID"] = int.TryParse(server?.ServerID, out var id) ? id : 0,
            ["serverName"] = server?.ServerName ?? "", ["level"] = player.Level,
            ["expansion"] = expansion.Length > 0 ? expansion : new JsonValue
            {
                ["roleCtime"] = $"{player.PlayerRegisterTime}", ["roleLevelMTime"] = $"{TimeSync.DeviceSeconds}",
            }.ToString(),
            ["roleBalance"] = $"{player.Credit}", ["vipLevel"] = $"{player.VIPLv}", ["partyName"] = player.GuildName,
        };
    }

    public override void UpdateRole(updateRoleDataType kind, string param)
    {
        if (kind is updateRoleDataType.ROLE_GET_ORDER or updateRoleDataType.ROLE_FINISH_ORDER)
        {
            Log.w("add lisntener:{0}", Platform);
            Bridge.Request("addPayListener", Platform);
        }
        if (Player is null) return;
        var record = Role(GameMgr.getUpdateDataTypeStr(kind), param);
        Log.w("Hello ksSDKUpdateRole: {0}, param: {1}", record.Text("dataType"), param);
        Bridge.Request("SubmitGameData", Platform, record);
        Count(record);
    }

    /// <summary>The login session that the game server's record brought.</summary>
    public void SubmitSession(string session) =>
        Bridge.Request("SubmitGameData", Platform, new JsonValue { ["dataType"] = "session", ["expansion"] = session });

    /// <summary>Tells the services that count what players do, unless the server has switched them off.</summary>
    public void Count(JsonValue record)
    {
        if (talkingData.Value) Bridge.Request("SubmitGameData", "AdTalkingdata", record);
        if (appsFlyer.Value) Bridge.Request("SubmitGameData", "AppsFlyer", record);
    }

    public override void Pay(VipChargeTable offer, string order, int price, string sign)
    {
        if (Player is not { } player) return;
        var extension = new JsonValue { ["cbinfo"] = order, ["isMonthCard"] = offer.IsMonth };
        if (sign.Length > 0) extension["paysign"] = sign;
        Bridge.Request("pay", Platform, new JsonValue
        {
            ["productID"] = offer.ProductId, ["productName"] = offer.ItemName, ["productDesc"] = offer.ItemDes, ["price"] = $"{price}",
            ["currency"] = "CNY", ["buyNum"] = 1,
            ["coinNum"] = player.Credit, ["serverID"] = player.CurServer?.ServerID ?? "",
            ["serverName"] = player.CurServer?.ServerName ?? "", ["roleID"] = $"{player.ID}",
            ["roleName"] = player.NickName, ["roleLevel"] = player.Level, ["vip"] = $"{player.VIPLv}", ["orderID"] = order,
            ["userID"] = player.Name, ["extension"] = extension.ToString(),
        });
    }
}
