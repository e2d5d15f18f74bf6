using System.Collections;
using System.Security.Cryptography;

namespace Velmora.Game;

// Nobody has ever seen the password of a guest, so the game remembers it, and forgets it only when the player says so.
partial class LocalPlayerInfoData
{
    const int guestNamesTried = 20;

    static readonly Stored<string> guestName = new("guest.name", ""), guestPassword = new("guest.passwd", "") { Protected = true };
    // The password that he has chosen, as long as the service has not confirmed it.
    static readonly Stored<string> guestWish = new("guest.wish", "") { Protected = true };

    /// <summary>Only this device knows the account.</summary>
    public bool IsGuest => Name.Length > 0 && Name == guestName.Value && Password == guestPassword.Value;
    bool HasOpenWish => IsGuest && guestWish.Value.Length > 0;

    /// <summary>Leads a guest back to his account, or makes one with a name and a password of the game's own choice.</summary>
    public void RegisterFromPlatform(string account_url)
    {
        if (isLogining) return;
        if (guestName.Value.Length == 0) { RegisterNewGuest(); return; }
        (Name, Password) = (guestName.Value, guestPassword.Value);
        // It cannot be read when the key of this installation is lost.
        if (Password.Length == 0) RefuseGuest(); else LoginFromPlatform(Name, Password, account_url);
    }

    /// <summary>Makes a guest who takes the place of the stored one.</summary>
    public void RegisterNewGuest() => RegisterGuest(TimeSync.DeviceSeconds, guestNamesTried);

    void RegisterGuest(long number, int tries)
    {
        var common = World.Current.Platform.Settings.Text("quickPassword", "");
        (Name, Password) = ($"P{number}", common + RandomNumberGenerator.GetHexString(32, lowercase: true));
        // Before he asks: the answer may be lost.
        try { KeepGuest(Name, Password); }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.e("The guest cannot be kept: {0}", problem.Message);
            EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { notRegistered, $"{notSaved}" });
            return;
        }
        // Somebody else may have come in the same second.
        GameMgr.Instance.Run(Register(whenTaken: tries > 1 ? () => RegisterGuest(number + 1, tries - 1) : null));
    }

    public void KeepGuest(string name, string password)
    {
        // The password first: on a full disk it can't be sealed, and a name without one would be refused for good.
        (guestPassword.Value, guestName.Value) = (password, name);
        KeepWish("");
    }

    static void KeepWish(string password)
    {
        guestWish.Value = password;
        World.Current.Platform.Preferences.SaveBeside();
    }

    /// <summary>The service does not know him by his password: it has taken his new one, has lost its accounts, or is another.</summary>
    IEnumerator BringGuestBack()
    {
        if (HasOpenWish)
        {
            yield return AskForPassword(guestWish.Value);
            if (IsNetworkBroken) { EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { noNetwork, "" }); yield break; }
            if (!IsGuest) { LoginFromPlatform(Name, Password, ""); yield break; }
        }
        // He stays who he is, should he come back to the first one.
        yield return Register(whenTaken: RefuseGuest);
    }

    void RefuseGuest()
    {
        LoginOSSSuccess = false;
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { unknown, null });
    }
}
