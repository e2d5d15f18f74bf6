namespace Velmora.Game;

/// <summary>Occasions at which the account's publisher is told about the role.</summary>
public enum updateRoleDataType
{
    ROLE_CREATE, ROLE_LEVEL_UP, ROLE_ENTER_SERVER, ROLE_LOGIN, ROLE_ENTER_GAME, ROLE_PAY, ROLE_SELECT_SERVER, ROLE_EXIT,
    ROLE_GET_ORDER = 9, ROLE_FINISH_ORDER, ROLE_CHANGE_NAME,
}

// The game asks its channel's account SDK here, whichever that is; without one there is nobody to ask.
partial class GameMgr
{
    static readonly Stored<string> thirdPlatform = new("thirdPlatform", "");

    /// <summary>The login platform of the publisher's SDK.</summary>
    public static string s_CurPlatform { get; set; } = "YSDK";

    public string GetChannelId() => ChannelsConfig.PARTNER_ID;
    public int ThirdSDKStatus => AccountSdk.Active?.SDKStatus ?? 0;

    static string GetCacheIosThirdPlatform() => thirdPlatform.Value;
    public void SaveIosThirdPlatform() => thirdPlatform.Value = s_CurPlatform;

    public void ThirdPlatformLogin()
    {
        Log.w("Login:{0}", s_CurPlatform);
        AccountSdk.Active?.Login();
    }

    /// <summary>Logs in again after the game has gone back to its login screen.</summary>
    public void SDKRelogin()
    {
        Log.w("####SDKRelogin");
        if (AccountSdk.Active is not { Status: SdkStatus.Relogin } sdk) return;
        Log.w("####SDKRelogin status {0}", sdk.SDKStatus);
        GamePlaying = false;
        sdk.Login();
    }

    void OnDoSDKLogin(CoreEvent e)
    {
        if (!GamePlaying) { AccountSdk.Active?.Login(); return; }
        GamePlaying = false;
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { 0, null });
    }

    void OnDoSDKLoginOut(CoreEvent e)
    {
        Log.w("OnDoSDKLoginOut doing.......");
        if (AccountSdk.Active is { } sdk) sdk.Logout(); else HandleLogout();
    }

    public static string getUpdateDataTypeStr(updateRoleDataType kind) => kind switch
    {
        updateRoleDataType.ROLE_CREATE => "create_role",
        updateRoleDataType.ROLE_LEVEL_UP => "level_up",
        updateRoleDataType.ROLE_ENTER_SERVER => "enter_server",
        updateRoleDataType.ROLE_LOGIN or updateRoleDataType.ROLE_ENTER_GAME => "enter_game",
        updateRoleDataType.ROLE_PAY => "pay",
        updateRoleDataType.ROLE_SELECT_SERVER => "select_server",
        updateRoleDataType.ROLE_EXIT => "exit_game",
        updateRoleDataType.ROLE_GET_ORDER => "get_order",
        updateRoleDataType.ROLE_FINISH_ORDER => "finish_order",
        updateRoleDataType.ROLE_CHANGE_NAME => "change_name",
        _ => "",
    };

    public void updateRoleInfo(updateRoleDataType dataType, string param) => AccountSdk.Active?.UpdateRole(dataType, param);
    /// <param name="blRet">The role has just been made.</param>
    public void vtSDKUpdateRole(bool blRet) => VantraSDKEventHandle.Instance.UpdateRole(blRet);
    public void submitRoleLoginData(string session) => KestrinSDK.Instance.SubmitSession(session);
    /// <summary>A milestone for the services that count what players do.</summary>
    public void updateAdData(string dataType, string expansion)
    {
        if (LocalPlayerInfo is not null) KestrinSDK.Instance.Count(KestrinSDK.Role(dataType, expansion));
    }

    // The shop hands over an order of the game server to the one whose SDK is in use.
    public void kestrinSDKPay(string order_id, int current_buy_id, int curr_price, string pay_sign) =>
        Pay(KestrinSDK.Instance, order_id, current_buy_id, curr_price, pay_sign);
    public void sarvelSDKPay(string order_id, int current_buy_id, int curr_price, string pay_sign) =>
        Pay(SarvelSDKEventHandle.Instance, order_id, current_buy_id, curr_price, pay_sign);
    public void vtSDKPay(string order_id, int current_buy_id, int curr_price, string pay_sign) =>
        Pay(VantraSDKEventHandle.Instance, order_id, current_buy_id, curr_price, pay_sign);

    static void Pay(AccountSdk sdk, string order, int offer, int price, string sign)
    {
        if (DataTableMgr.Instance.GetVipChargeTable(offer) is { } row) sdk.Pay(row, order, price, sign);
        else Log.w("hello,GetVipChargeTable Failed!");
    }

    /// <summary>The word for one piece of an offer's kind.</summary>
    public static string GetQuantifier(int mType) => mType switch { 0 => "个", 1 => "月卡", 2 => "礼包", _ => "未知" };

    /// <summary>Some channels want the game server to confirm each payment.</summary>
    void OnSdkRechargeSuccess(CoreEvent e)
    {
        if (ChannelsConfig.s_CallExcharge && AccountSdk.Active is { Status: SdkStatus.Paid })
            LocalPlayerInfo?.RequestExchargeAndroid(e.Text);
    }
}
