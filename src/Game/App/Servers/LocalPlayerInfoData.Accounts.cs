using System.Collections;

namespace Velmora.Game;

// Accounts of the game's own service. Password and key travel in the query, so no address is ever logged.
partial class LocalPlayerInfoData
{
    const int noNetwork = 2, notRegistered = 3;
    bool isLogining;

    // Nobody has ever seen the password of a guest, so the game remembers it.
    static readonly Stored<string> guestName = new("guest.name", ""), guestPassword = new("guest.passwd", "") { Protected = true };
    string freshGuest = "";

    /// <summary>Only this device knows the account.</summary>
    public bool IsGuest => Name.Length > 0 && Name == guestName.Value;

    /// <summary>Logs in with an account; event 51 tells how it ended.</summary>
    public void LoginFromPlatform(string name, string password, string account_url)
    {
        if (isLogining || string.IsNullOrEmpty(name) || string.IsNullOrEmpty(password)) return;
        // An older ticket may be that of another account.
        (Name, Password, Session, isLogining) = (name, password, "", true);
        GameMgr.Instance.Run(LoginRequestToOSS(account_url));
    }

    /// <summary>Leads a guest back to his account, or makes one with a name and a password of the game's own choice.</summary>
    public void RegisterFromPlatform(string account_url)
    {
        if (isLogining) return;
        if (guestName.Value.Length > 0) { LoginFromPlatform(guestName.Value, guestPassword.Value, account_url); return; }
        RegisterGuest(account_url);
    }

    void RegisterGuest(string account_url)
    {
        (Name, Password) = ($"P{TimeSync.DeviceSeconds}", World.Current.Platform.Settings.Text("quickPassword", ""));
        freshGuest = Name;
        GameMgr.Instance.Run(RegisterRequestToOSS(account_url));
    }

    /// <summary>A guest has chosen a name or a password of his own.</summary>
    public void KeepGuest(string name, string password) => (guestName.Value, guestPassword.Value) = (name, password);

    /// <summary>Another password for the account that is logged in.</summary>
    public IEnumerator ChangePassword(string wanted, Action<bool> ended)
    {
        var service = LoginParams.Endpoint(1).Replace("openid_login", "openid_passwd");
        var request = new WebText($"{SignedAddress(service)}&new={Uri.EscapeDataString(wanted)}");
        yield return request.Wait();
        var done = request.Error.Length == 0 && ServiceAnswer.CodeOf(request.Json) == ServiceAnswer.Success;
        if (done)
        {
            // The ticket stays that of this login; the next one uses the new password.
            if (IsGuest) KeepGuest("", "");
            Password = wanted;
            Save();
        }
        ended(done);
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
        const int unknown = -5;
        // With his own password he is unknown only to a service that has lost its accounts, or to another one.
        if (code == unknown && IsGuest && Password == guestPassword.Value)
        {
            // He stays who he is, should he come back to the first one.
            freshGuest = Name;
            GameMgr.Instance.Run(RegisterRequestToOSS(""));
            return;
        }
        LoginOSSSuccess = code == ServiceAnswer.Success && response["sessionkey"].Kind == JsonKind.Text;
        if (LoginOSSSuccess) Session = response.Text("sessionkey");
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { LoginOSSSuccess ? 0 : code, null });
    }

    public IEnumerator RegisterRequestToOSS(string? account_url)
    {
        var request = new WebText(GetRegisterURL(account_url));
        IsNetworkBroken = false;
        yield return request.Wait();
        var code = ServiceAnswer.CodeOf(request.Json);
        if (code == ServiceAnswer.Success && freshGuest == Name) KeepGuest(Name, Password);
        if (code == ServiceAnswer.Success) { EventMgr.Raise(EID_REGISTER, 0); yield break; }
        // Somebody else bears his name there.
        const int taken = -6;
        if (code == taken && IsGuest && freshGuest == Name) { RegisterGuest(""); yield break; }
        IsNetworkBroken = true;
        Log.e("[ RegisterRequestToOSS ]:www error:{0}/{1}", request.Error, code);
        // The text tells the service's own code: a taken name is another matter than a full disk.
        EventMgr.Raise(EID_ACCOUNT_LOGIN,
            code is not null ? new object?[] { notRegistered, $"{code}" } : [noNetwork, KeywordsMgr.T("MSG_NETWORK_RELOGIN")]);
    }
}
