using System.Net;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// The connection to the game server: connecting, login and coming back after a loss. The owner steps it once a frame;
/// only the reading of the socket has a thread of its own.
/// </summary>
[Scripted("VelmoraRPC.Client")]
public sealed partial class Client : IDisposable
{
    const int connectLimit = 3000, replyLimit = 8000, showConnecting = 500;
    static Client? instance;

    readonly WireKeys keys;
    Link? link;
    VelmoraClientStatus status;
    // Only a loss that comes from outside is told to the owner, and once.
    bool lossUntold = true, unanswered;
    // How often in a row the server has hung up on somebody who said who he is.
    int turnedAway;
    string domainHost = "", ipHost = "", host = "";
    int port;
    bool switchedHost, shutDownServer, connectFailed;
    int retries, connectAnim;
    // Milliseconds since start; 0 when unset.
    long lastActive;
    JsonValue? loginParams;
    byte[]? bodyKey;

    public Client(WireKeys? keys = null) => this.keys = keys ?? WireKeys.Own;

    public static Client Instance => instance ??= new();

    public IVelmoraRPCListener? RpcListener { get; private set; }
    public INetworkView View { get => field ?? UIManager.Instance; set; }
    /// <summary>Who plays; sent along when the client comes back.</summary>
    public Func<long> PlayerId { get; set; } = () => GameMgr.Player.ID;
    public VelmoraClientStatus Status => status;
    public string SessionKey { get; set; } = "";
    public bool IsLogined { get; private set; }
    public bool isConnected => link is { IsOpen: true } && IsLogined;
    public string Peer => $"IPAddress<{host}:{port}>";
    /// <summary>A reconnection is under way or a loss has been reported: a loss dialog may be shown.</summary>
    public bool CallReconnect { get; set; }
    public bool ShutDownServer
    {
        get => shutDownServer;
        set
        {
            shutDownServer = value;
            if (!value) return;
            connectFailed = true;
            Close();
        }
    }

    static Clock Clock => World.Current.Clock;
    static long Now => Math.Max(1, (long)Math.Round(Clock.Real * 1000));

    public void Initialize(IVelmoraRPCListener listener, string domain, string ip, int port)
    {
        (RpcListener, domainHost, ipHost, this.port, switchedHost) = (listener, domain, ip, port, false);
        SetHost(true);
    }

    /// <summary>Chooses the domain host, whose name is looked up at once, or the plain address.</summary>
    public void SetHost(bool domain) => host = domain && Hosts.Find(domainHost, tries: 3) is { } found ? found.ToString() : ipHost;

    /// <summary>Logs in with these parameters, which are sent unchanged; connects first where needed.</summary>
    public void Login(JsonValue? args)
    {
        loginParams = args;
        SessionKey = "";
        IsLogined = left = false;
        if (link is { IsOpen: true }) Greet(); else Connect();
    }

    /// <summary>Asks for a role on this server. The owner calls it while it judges a login reply.</summary>
    public void PlayerRegister(JsonValue? args)
    {
        Next(VelmoraClientStatus.AUTHENTICATING);
        Shake(VelmoraRPCMethod.CREATECHARACTOR, BodyMode.Xor, args);
    }

    public void ReConnect()
    {
        CallReconnect = true;
        Connect();
    }

    void Connect()
    {
        (lastActive, comesBackAt) = (Now, 0);
        if (link is not null)
        {
            Unlink();
            Next(VelmoraClientStatus.LISTENEREXITING);
            return;
        }
        shutDownServer = connectFailed = false;
        if (!CallReconnect) Drop(missed, calls);
        Next(VelmoraClientStatus.CONNECTING);
        if (!IPAddress.TryParse(host, out var address)) { Journal.Warn($"No address to connect to: \"{host}\""); return; }
        var ciphers = new Ciphers(keys, SecurityLayer.Instance.Key);
        if (bodyKey is not null) ciphers.SetBodyKey(bodyKey);
        link = new(new(address, port), ciphers, keys);
    }

    void Unlink()
    {
        link?.Dispose();
        link = null;
        shaking = null;
    }

    void Next(VelmoraClientStatus next) => status = next;

    /// <summary>One step. What has arrived is handed out first, in its order.</summary>
    public void Update()
    {
        TellDropped();
        if (link is { IsOpen: true } && status == VelmoraClientStatus.CONNECTING) Next(VelmoraClientStatus.CONNECTED);
        // Asked before the queue is emptied, so that nothing that came before the end is lost.
        var ended = link is { HasEnded: true };
        Deliver();
        if (ended && link is { HasEnded: true }) Lost();
        EndReturn();

        switch (status)
        {
            case VelmoraClientStatus.BROKEN when lossUntold: TellLoss(); break;
            case VelmoraClientStatus.BROKEN: ComeBack(); break;
            case VelmoraClientStatus.CONNECTING: CheckConnect(); break;
            case VelmoraClientStatus.LISTENEREXITING: Connect(); break;
            case VelmoraClientStatus.RECONNECTING: retries++; ReConnect(); break;
            case VelmoraClientStatus.CONNECTED: Greet(); break;
            case VelmoraClientStatus.CONNECTFAILED: TryOtherHost(); break;
            case VelmoraClientStatus.AUTHENTICATING or VelmoraClientStatus.CALLING:
                if (Now - lastActive > replyLimit || !Online) Next(VelmoraClientStatus.TIMEOUT);
                // The line may be there, and nobody at its other end.
                else if (shaking is { Func: VelmoraRPCMethod.RECONNECTION }) ShowConnecting();
                break;
            case VelmoraClientStatus.LOGINED: Idle(); break;
            case VelmoraClientStatus.LOGINFAILED:
                RpcListener?.LoginFailed(null);
                Next(VelmoraClientStatus.CLOSING);
                break;
            case VelmoraClientStatus.TIMEOUT when IsUnnoticed:
                Unlink();
                (status, lossUntold) = (VelmoraClientStatus.BROKEN, false);
                WaitToComeBack();
                break;
            case VelmoraClientStatus.TIMEOUT:
                if (retries <= 2 && SessionKey.Length > 0) { Next(VelmoraClientStatus.RECONNECTING); break; }
                RpcListener?.Timeout(new(SocketEventType.TIMEOUT));
                Next(VelmoraClientStatus.CONNECTFAILED);
                break;
            case VelmoraClientStatus.CLOSING:
                RpcListener?.Timeout(new(SocketEventType.CLOSED));
                Close();
                (status, lossUntold) = (VelmoraClientStatus.BROKEN, false);
                break;
        }
    }

    void CheckConnect()
    {
        var elapsed = Now - lastActive;
        if (elapsed > connectLimit)
        {
            Journal.Warn($"checkConnectTimeout: {elapsed}, {Peer}");
            Unlink();
            Next(switchedHost || IsLogined ? VelmoraClientStatus.TIMEOUT : VelmoraClientStatus.CONNECTFAILED);
        }
        else ShowConnecting();
    }

    void ShowConnecting()
    {
        if (Now - lastActive > showConnecting && !IsUnnoticed && !View.IsNetworkWarningPopup) View.NetConnectAnim = true;
    }

    void TryOtherHost()
    {
        if (!IsLogined && !switchedHost)
        {
            host = ipHost;
            Login(loginParams);
            switchedHost = true;
            return;
        }
        RpcListener?.ConnectFailed(new(SocketEventType.CONNECTFAILED));
        connectFailed = true;
        (status, lossUntold) = (VelmoraClientStatus.BROKEN, false);
    }

    void Idle()
    {
        (retries, pause) = (0, firstPause);
        View.NetConnectAnim = false;
        IsLogined = true;
        if (missed.Count > 0) SendMissed(); else heartBeat();
    }

    /// <summary>
    /// Whoever has come back waits until all that he had asked for is answered: he would ask, and pay, a second time. What is asked from
    /// then on needn't keep him, and far from the server there is always something.
    /// </summary>
    void EndReturn()
    {
        if (connectAnim == 0 || !Talking || owed.Exists(call => missed.Contains(call) || calls.Contains(call))) return;
        View.CleanAnimLoading(connectAnim);
        (connectAnim, owed) = (0, []);
    }

    /// <summary>Ends the connection. Session key, login parameters and waiting calls stay.</summary>
    public void Close()
    {
        comesBackAt = 0;
        if (link is null) return;
        Unlink();
        IsLogined = false;
        (sequence, retries, lastActive) = (0, 0, 0);
        Next(VelmoraClientStatus.CLOSING);
    }

    /// <summary>Ends the session for good: until the next login nothing is sent and nobody comes back to it.</summary>
    public void Leave()
    {
        Close();
        // Between two attempts there was nothing to close, but the next one would follow.
        if (status != VelmoraClientStatus.CLOSING) (status, lossUntold) = (VelmoraClientStatus.BROKEN, false);
        (SessionKey, bodyKey, left) = ("", null, true);
        Drop(missed, calls);
    }
    bool left;

    public void SetStateOffLine()
    {
        IsLogined = false;
        Close();
    }

    /// <summary>The connection does not answer any more, as whoever waits for it has found.</summary>
    public void Timeout()
    {
        connectFailed = true;
        Next(VelmoraClientStatus.TIMEOUT);
    }

    /// <summary>Forgets everything. The owner closes the connection before.</summary>
    public void Dispose()
    {
        Unlink();
        Drop(missed, calls);
        pushes.Clear();
        if (instance == this) instance = null;
    }
}
