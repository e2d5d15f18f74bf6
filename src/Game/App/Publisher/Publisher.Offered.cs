namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class AchievementForApple
{
    public void InitInfo() { }

    /// <summary>The first number that has not been passed; -1 when all have.</summary>
    public static int GetNextAchievementCount(IEnumerable<int>? numbers, int count) =>
        (numbers ?? []).Order().Where(number => number >= count).DefaultIfEmpty(-1).First();
}

partial class KestrinSDK
{
    public void OnInitSuccess()
    {
        if (channelType(Platform) is { Length: > 0 } channel) ChannelsConfig.PARTNER_ID = channel;
        (Status, Inited) = (SdkStatus.Ready, true);
    }

    public void OnInitFail() => Status = SdkStatus.NotReady;
    public void OnLogoutFail() => Status = SdkStatus.LogoutFailed;
    public void OnExitSuccess() => OnExit();
}

partial class SarvelSDKEventHandle
{
    public void onLoginCancel() => Refused();
    public void onGameExit() => OnExit();
    public void onNoConfirmDialogExit() => Game?.PopQuitGameDlg(true);

    public void onOrderCreated(string extraInfo, string serverId, string orderId)
    {
        Ordered(extraInfo);
        Log.w("order created: {0}, {1}, {2}", extraInfo, serverId, orderId);
    }

    public void onPayPageClosed() => Ordered("");
}

partial class VantraSDKEventHandle
{
    public void onExitSuccess() => OnExit();
    public void onPaySuccess() => Status = SdkStatus.Paid;
    public void onPayFailed() => Status = SdkStatus.PaymentFailed;
    public void onPayCancel() => Status = SdkStatus.PaymentCancelled;
    public void onShareSuccess() => Unsupported();
    public void onShareCancel() => Unsupported();
    public void onShareFiled() => Unsupported();
    static void Unsupported() => Log.w("Sharing is not supported");
}

static partial class UpdateSdk
{
    public static void OnAnswer(string answer)
    {
        Log.w("{0}", answer);
        Answered = true;
    }
}
