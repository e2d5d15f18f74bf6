namespace Velmora.Game;

// The root owns the connection to the game server: it starts it, and decides what a loss means for the player.
partial class GameMgr : IVelmoraRPCListener
{
    const float settle = 6, slowPing = 3;

    // From the wish to log in until the player leaves. What ends outside of it was ended by ourselves.
    bool online;
    bool mLostConnected, bPopRelogin, hadTimeout;
    double mGetFocusTime;

    /// <summary>The gateway of the chosen server.</summary>
    public string ServerDomain { get; private set; } = "";
    public string ServerIP { get; private set; } = "";
    /// <summary>Seconds in the background after which a session counts as over.</summary>
    public float backgroundTimeout { get; private set; } = 600;

    public void ConnectGateway(string domain, string ip, int port)
    {
        Log.w("ConnectGateway doing...............");
        (ServerDomain, ServerIP) = (domain, ip);
        rpc?.Initialize(this, domain, ip, port);
    }

    /// <summary>Logs the account in to the game server.</summary>
    public void Login()
    {
        ReadBackgroundTimeout();
        ZUVDataMgr.Instance.Reset();
        StopTutorial = false;
        online = true;
        var player = LocalPlayerInfo;
        var (device, partner, version) = (Constants.GetDeviceInfo(), ChannelsConfig.PARTNER_ID, Constants.GetFullVersion());
        Log.w("[rpc.login] {0}, {1}, {2}, {3}, {4}, {5}", device, partner, player.Name, version, player.CurServerId, m_LocalIp);
        rpc?.Login([device, partner, player.Name, player.Session, version, player.CurServerId, player.LoginExtension, m_LocalIp]);
    }

    void ReadBackgroundTimeout()
    {
        if (hadTimeout) return;
        hadTimeout = true;
        if (ResMgr.Instance?.LoadTextAsset("config", "common.bytes") is not { } file) return;
        if (!JsonText.TryRead(file.Text, out var common)) Log.w("common.bytes cannot be read");
        else if (common["timeCfg"]["backgroundTimeout"] is { IsNumber: true } seconds) backgroundTimeout = seconds.Float();
    }

    /// <summary>Leaves the queue of a full server.</summary>
    public void CancelLineUP()
    {
        online = false;
        rpc?.Leave();
    }

    /// <summary>The server has said that it shuts down.</summary>
    public void ShutDownServer()
    {
        if (rpc is null) return;
        rpc.ShutDownServer = true;
        rpc.MessageRelogin(true);
    }

    public void Timeout(SocketEvent e)
    {
        ConnectionLost(e);
        CheckLostConnected();
    }
    public void ConnectFailed(SocketEvent e) => ConnectionLost(e);
    public void LoginFailed(SocketEvent? e) => ConnectionLost(e);
    public void Broken(SocketEvent e)
    {
        if (!DoingTutorial || rpc is null) return;
        rpc.CallReconnect = true;
        rpc.MessageRelogin(false);
    }

    /// <summary>Tells everybody, and the player in one dialog that fits the occasion.</summary>
    public void ConnectionLost(SocketEvent? e)
    {
        var type = e?.Type ?? SocketEventType.LOGINFAILED;
        EventMgr.Raise(EID_CONNECTION_EVENT, (int)type);
        if (!online || rpc is not { } client) return;
        if (LoginRefusal is Banned or Maintenance || type == SocketEventType.SHUTDOWNSERVER)
        {
            client.CallReconnect = true;
            if (LoginRefusal == Banned) client.MessageForbidPlayer(); else client.MessageMaintainServer();
            return;
        }
        // Whoever was refused has not been away. A place in the queue is no refusal.
        if (LoginRefusal != queued && DataTableMgr.Instance.GetErrorTable(LoginRefusal) is { Description: { Length: > 0 } reason })
        {
            client.CallReconnect = true;
            client.MessageRefused($"{reason} {refusedFor}".Trim());
            return;
        }
        if (type == SocketEventType.SESSIONERROR) { PopConnectLostDlg(false); return; }
        var pages = UIManager.Instance;
        if (e is not null) pages.ConnectionLost(e);
        if (pages.CurrentScreen is not { } screen || pages.IsNetworkWarningPopup) return;
        PopConnectLostDlg(screen.PageID == LoginScreenId
            ? Logined && type == SocketEventType.CONNECTFAILED
            : LoginServer && type is SocketEventType.CONNECTFAILED or SocketEventType.TIMEOUT);
    }

    /// <param name="reconnect">The session may still be alive, so the player may come back to it.</param>
    public void PopConnectLostDlg(bool reconnect)
    {
        if (rpc is not { } client) return;
        client.CallReconnect = true;
        if (reconnect) client.MessageDisConnect(); else client.MessageRelogin(false);
    }

    /// <summary>The player has come back to the window; meanwhile the server may have gone.</summary>
    public void CheckLostConnected()
    {
        if (mLostConnected || rpc is not { IsLogined: true, ShutDownServer: true }
            || UIManager.Instance.CurrentScreen is { PageID: LoginScreenId }) return;
        (mLostConnected, mGetFocusTime) = (true, Clock.Now);
    }
}
