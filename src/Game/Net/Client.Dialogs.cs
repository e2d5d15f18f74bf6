namespace Velmora.Game;

partial class Client
{
    public void MessageDisConnect() => Warn("MSG_NETWORK_RECONNECT", "BTN_RECONNECT", "BTN_RELOGIN", OnClickConnect);
    public void MessageRelogin(bool shutDownServer) =>
        Warn(shutDownServer ? "MSG_SERVER_SHUT_DOWN" : "MSG_NETWORK_RELOGIN2", "BTN_RELOGIN", null, OnClickRelogin);
    public void MessageRefused(string reason) => Warn(reason, "BTN_RELOGIN", null, OnClickRelogin);
    public void MessageForbidPlayer() => Warn("MSG_NETWORK_FORBID_PLAYER", "BTN_OK", null, OnClickRelogin);
    public void MessageMaintainServer() => Warn("MSG_SERVER_SHUT_DOWN", "BTN_OK", null, OnClickRelogin);

    /// <summary>The dialog that is open asks whether to reconnect.</summary>
    bool offersReturn;

    // A request that no player has made, such as one for news, may have brought him back meanwhile.
    void EndOffer()
    {
        if (offersReturn && View.IsNetworkWarningPopup) View.Unwarn();
        offersReturn = false;
    }

    // One loss shows one dialog.
    void Warn(string message, string button, string? other, Action<int> pressed)
    {
        if (!CallReconnect && !connectFailed || View.IsNetworkWarningPopup) return;
        View.Warn(message, button, other, pressed);
        (View.IsNetworkWarningPopup, offersReturn) = (true, pressed == OnClickConnect);
        CallReconnect = connectFailed = false;
        View.CleanAllAnimLoading();
    }

    public void OnClickRelogin(int button)
    {
        View.IsNetworkWarningPopup = false;
        IsLogined = false;
        SessionKey = "";
        Drop(missed);
        // The platform service may be lost before any game server has been chosen.
        (RpcListener ?? GameMgr.Instance)?.HandleLogout();
        // Once may be chance. A server that can't read him has another key by now, which comes with its packages.
        if (turnedAway > 1) GameMgr.Instance?.ForceDoResUpdate();
    }

    public void OnClickConnect(int button)
    {
        if (button == 0) { OnClickRelogin(button); return; }
        View.IsNetworkWarningPopup = false;
        connectAnim = View.PopupAnimLoading();
        if (status is not (VelmoraClientStatus.CONNECTING or VelmoraClientStatus.LISTENEREXITING)) ReConnect();
    }
}
