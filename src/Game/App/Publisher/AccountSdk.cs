using System.Collections;

namespace Velmora.Game;

/// <summary>What an account SDK has last told; scripts know the numbers.</summary>
public enum SdkStatus
{
    Nothing = 0, Ready = 10, NotReady = 11, LoggedIn = 20, LoginFailed = 21, LoggedOut = 30, LogoutFailed = 31,
    Paid = 40, PaymentFailed = 41, PaymentCancelled = 42, OrderMade = 44, Ended = 50, Switched = 60, Relogin = 70,
}

/// <summary>
/// An account SDK as the rest of the game sees it. There are three kinds, and a channel uses one of them or none.
/// </summary>
public abstract class AccountSdk
{
    /// <summary>Seconds before a failed login is asked for again.</summary>
    const double pause = 2;

    /// <summary>The SDK of this channel; null without any.</summary>
    public static AccountSdk? Active => ChannelsConfig.SDK_TOOLS switch
    {
        eSdkTools.VantraSdk => VantraSDKEventHandle.Instance,
        eSdkTools.Sarvelsdk => SarvelSDKEventHandle.Instance,
        eSdkTools.KsSdk => KestrinSDK.Instance,
        _ => null,
    };

    public ISdkBridge Bridge { get; set; } = new NoSdk();
    public SdkStatus Status { get; protected set; }
    public int SDKStatus => (int)Status;
    public bool Inited { get; protected set; }

    /// <summary>The login platform that requests name; only one kind has several.</summary>
    protected virtual string Platform => "";
    /// <summary>Asks before it ends the game.</summary>
    public virtual bool HasExitDialog => true;

    public virtual void Login() => Bridge.Request("login", Platform);
    public void Logout() => Bridge.Request("logout", Platform);
    /// <summary>False when the game has to end by itself.</summary>
    public bool Exit() => Bridge.Request("exit", Platform);
    /// <summary>The game has gone back to its login screen; the scripts will log in again.</summary>
    public virtual void ReLogin() { }

    /// <summary>Tells the publisher about the role.</summary>
    public abstract void UpdateRole(updateRoleDataType kind, string param);
    /// <summary>Hands an order of the game server to the payment page.</summary>
    public abstract void Pay(VipChargeTable offer, string order, int price, string sign);

    protected static GameMgr? Game => GameMgr.Instance;
    protected static LocalPlayerInfoData? Player => GameMgr.Instance?.LocalPlayerInfo;

    /// <summary>An account is there: at the login screen the scripts go on, in a running game it takes the place of the old one.</summary>
    protected void Enter(string account, string token, bool switched)
    {
        Status = switched ? SdkStatus.Switched : SdkStatus.LoggedIn;
        if (Game is not { } game || Player is not { } player || !switched && game.LoginProgress) return;
        if (string.IsNullOrWhiteSpace(account)) { AskAgain(); return; }
        asking?.Stop();
        (player.Name, player.Session) = (account, token);
        if (game.GamePlaying)
        {
            player.Save();
            game.HandleLogout();
            return;
        }
        Entered(switched);
        EventMgr.Raise(EID_ACCOUNT_LOGIN, new object?[] { 0, null });
    }
    protected virtual void Entered(bool switched) { }

    protected void Refused()
    {
        Status = SdkStatus.LoginFailed;
        AskAgain();
    }

    Routine? asking;

    // Not inside the callback: an SDK that refuses at once would never end.
    void AskAgain()
    {
        asking?.Stop();
        asking = World.Current.Run(Later());

        IEnumerator Later()
        {
            yield return Wait.RealSeconds(pause);
            if (Active == this) Login();
        }
    }

    protected void Leave()
    {
        if (Game is not { } game || game.LoginProgress) return;
        Status = SdkStatus.LoggedOut;
        game.GamePlaying = false;
        Player?.Save();
        game.HandleLogout();
    }

    protected void OnExit()
    {
        Status = SdkStatus.Ended;
        Game?.Exit();
    }
}
