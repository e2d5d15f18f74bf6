using System.Collections;

namespace Velmora.Game;

// Accounts of the game's own service. Password and key travel in the query, so no address is ever logged.
partial class LocalPlayerInfoData
{
    const int noNetwork = 2, notRegistered = 3, unknown = -5, taken = -6, notSaved = -8;
    bool isLogining;

    /// <summary>Logs in with an account; event 51 tells how it ended.</summary>
    public void LoginFromPlatform(string name, string password, string account_url)
    {
        if (isLogining || string.IsNullOrEmpty(name) || string.IsNullOrEmpty(password)) return;
        // An older ticket may be that of another account.
        (Name, Password, Session, isLogining) = (name, password, "", true);
        GameMgr.Instance.Run(LoginRequestToOSS(account_url));
        Approach();
    }

    /// <summary>Another password for the account that is logged in.</summary>
    public IEnumerator ChangePassword(string wanted, Action<bool> ended)
    {
        IsNetworkBroken = false;
        if (HasOpenWish) yield return AskForPassword(guestWish.Value);
        if (!IsNetworkBroken) yield return AskForPassword(wanted);
        ended(!IsNetworkBroken && Password == wanted);
    }

    // The service also accepts a password that it has taken already, so the question can be repeated.
    IEnumerator AskForPassword(string wanted)
    {
        var guest = IsGuest;
        if (guest) KeepWish(wanted);
        var service = LoginParams.Endpoint(1).Replace("openid_login", "openid_passwd");
        var (name, request) = (Name, new WebText($"{SignedAddress(service)}&new={Uri.EscapeDataString(wanted)}"));
        yield return request.Wait();
        var code = ServiceAnswer.CodeOf(request.Json);
        IsNetworkBroken = code is null;
        if (code != ServiceAnswer.Success || Name != name) yield break;
        // The ticket stays that of this login; the next one uses the new password.
        Password = wanted;
        Save();
        if (guest) KeepWish("");
    }

    public string GetURL(string? account_url) => SignedAddress(string.IsNullOrEmpty(account_url) ? LoginParams.Endpoint(1) : account_url);
    public string GetRegisterURL(string? account_url) => SignedAddress(World.Current.Platform.Settings.Text("registerAddress",
        LoginParams.Endpoint(1).Replace("openid_login", "openid_regist")));

    string SignedAddress(string service)
    {
        var time = TimeSync.DeviceSeconds;
        var sign = MD5Util.Sign(2, 28, LoginParams.GAME_ID, Name, time, LoginParams.SIGN_KEY);
        return $"{service}?game={Uri.EscapeDataString(LoginParams.GAME_ID)}&user={Uri.EscapeDataString(Name)}"
            + $"&pwd={Uri.EscapeDataString(Password)}&timestamp={time}&sign={sign}";
    }

    public IEnumerator LoginRequestToOSS(string? account_url)
    {
        var request = new WebText(GetURL(account_url));
        IsNetworkBroken = false;
        try { yield return request.Wait(); }
        finally { isLogining = false; }
        if (request.Error.Length == 0 && ServiceAnswer.CodeOf(request.Json) is not null)
        {
            OnLoginRequestToOSSCallBack(request.Json);
            yield break;
        }
        IsNetworkBroken = true;
        var error = request.Error.Length > 0 ? request.Error : "the answer cannot be read";
        Log.e("[ LoginRequestToOSS ]:www error:{0}.", error);
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { noNetwork, error });
    }

    public void OnLoginRequestToOSSCallBack(JsonValue response)
    {
        var code = response.Int("return_code");
        EventMgr.Raise(EID_Login, code);
        isLogining = false;
        if (code == unknown && IsGuest) { GameMgr.Instance.Run(BringGuestBack()); return; }
        LoginOSSSuccess = code == ServiceAnswer.Success && response["sessionkey"].Kind == JsonKind.Text;
        if (LoginOSSSuccess) Session = response.Text("sessionkey");
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { LoginOSSSuccess ? 0 : code, null });
    }

    public IEnumerator RegisterRequestToOSS(string? account_url) => Register(whenTaken: null);

    IEnumerator Register(Action? whenTaken)
    {
        var request = new WebText(GetRegisterURL(null));
        IsNetworkBroken = false;
        yield return request.Wait();
        var code = ServiceAnswer.CodeOf(request.Json);
        if (code == ServiceAnswer.Success) { EventMgr.Raise(EID_REGISTER, 0); yield break; }
        if (code == taken && whenTaken is not null) { whenTaken(); yield break; }
        IsNetworkBroken = true;
        Log.e("[ RegisterRequestToOSS ]:www error:{0}/{1}", request.Error, code);
        // The text tells the service's own code: a taken name is another matter than a full disk.
        EventMgr.Raise(EID_ACCOUNT_LOGIN,
            code is not null ? new object?[] { notRegistered, $"{code}" } : [noNetwork, KeywordsMgr.T("MSG_NETWORK_RELOGIN")]);
    }
}
