using Velmora.Wire;

namespace Velmora.Game;

/// <summary>One address of the platform service, by name and by number.</summary>
public readonly record struct stZUVCfg(string domain, string ip, int port);

/// <summary>
/// Asks the platform service about versions, servers and notices. It connects, proves that it knows the time, and then answers through
/// events. Whoever waits hears of an end, whatever becomes of the connection.
/// </summary>
public sealed partial class ZUVDataMgr : IInvoker
{
    /// <summary>
    /// Real seconds until the connection counts as failed, until the player is shown that he has
    /// to wait, and until silence means that another connection is worth a try.
    /// </summary>
    internal const double longest = 120, showWaiting = 2, silence = 10;
    static readonly stZUVCfg development = new("127.0.0.1", "127.0.0.1", 29999);

    static ZUVDataMgr? _instance;
    public static ZUVDataMgr Instance => _instance ??= new();

    readonly List<stZUVCfg> zuvCfgList = [];
    readonly ZUVDataCmdsParse mCmdParse = new();
    string mVersion = "";
    // Each address is tried twice: by its name, then by its number.
    int connectTime;
    double beginConnectZuvTime;
    bool bCallInited, needRetry, zuvConnected, checkFailed, underWay;

    static SimpleRPC Rpc => SimpleRPC.Instance;
    static double Now => World.Current.Clock.Real;
    IReadOnlyList<stZUVCfg> Places => zuvCfgList.Count > 0 ? zuvCfgList : [development];

    public bool Connected => bCallInited && Rpc.IsConnected;
    /// <summary>Queries may be sent.</summary>
    public bool IsReady => Connected && bCheckAuthSuccess && !checkFailed;
    /// <summary>The service, or somebody who knows the time, owes an answer.</summary>
    internal bool IsWaiting => bCallInited && !checkFailed && (underWay || calling.Count > 0);
    /// <summary>It will tell soon whether they may.</summary>
    public bool IsConnecting => bCallInited && underWay && Now - beginConnectZuvTime < silence;

    /// <summary>Adds an address. A start that runs again brings the same ones.</summary>
    public void AddCfg(stZUVCfg cfg) { if (!zuvCfgList.Contains(cfg)) zuvCfgList.Add(cfg); }

    /// <summary>Connects for a client of this version. Event 12006 tells that queries may be sent, 12007 that there is no way.</summary>
    public void init(string version)
    {
        if (sendReqNtp) return;
        Listen(this, EID_NTP_CONNECT, OnNtpConnect);
        (mVersion, bCallInited, connectTime, beginConnectZuvTime) = (version, true, 0, Now);
        needRetry = checkFailed = bCheckAuthSuccess = bInCallingAuth = false;
        underWay = true;
        curNptServerList = 0;
        calling.Clear();
        Rpc.Init(this, null);
        Connect();
    }

    void Connect()
    {
        var place = Places[connectTime / 2];
        var host = connectTime++ % 2 == 0 ? Hosts.Find(place.domain)?.ToString() ?? place.ip : place.ip;
        (zuvConnected, needRetry) = (false, false);
        Log.w("connectTime:{0}", connectTime);
        if (host.Length > 0) Rpc.TryConnectCall(host, place.port, OnConnect, OnDisconnect); else OnDisconnect();
    }

    void OnConnect()
    {
        zuvConnected = true;
        CheckAuth();
    }

    void OnDisconnect()
    {
        zuvConnected = false;
        if (bCheckAuthSuccess) { AnswerAll(); return; }
        var asked = bInCallingAuth;
        StopCheckAuth();
        if (asked) Fail(ClientCmdsCodes.OSS_CONNECT_ERROR);
        else if (connectTime < Places.Count * 2) needRetry = true;
        else Fail(ClientCmdsCodes.OSS_CHECK_AUTH_FAIL);
    }

    void Fail(int code)
    {
        checkFailed = true;
        underWay = false;
        StopCheckAuth();
        EventMgr.Raise(EID_SYNC_NTP_FAIL, code);
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (!bCallInited || checkFailed) return;
        if (Rpc.Inited) Rpc.Update();
        if (needRetry) Connect();
        // A service that has fallen silent is left; the next query connects anew.
        if (bCheckAuthSuccess && calling.Any(open => open.Key != versions && Now - open.Value.Since > silence)) Rpc.Disconnect(false);
        if (!bCallInited || checkFailed || zuvConnected && !sendReqNtp && !bInCallingAuth && !calling.ContainsKey(versions)) return;
        var elapsed = Now - beginConnectZuvTime;
        if (elapsed > longest) Fail(ClientCmdsCodes.OSS_CHECK_AUTH_FAIL);
        else if (elapsed > showWaiting) VersionCheck.Instance?.EnableAnimLoading = true;
    }

    /// <summary>Ends the connection; nobody is told.</summary>
    public void Reset()
    {
        if (Rpc.Inited)
        {
            Log.w("disconnect simplerpc");
            Rpc.Disconnect(true);
            Rpc.Reset();
        }
        StopCheckAuth();
        bCallInited = checkFailed = bCheckAuthSuccess = needRetry = zuvConnected = false;
        calling.Clear();
    }

    public void Dispose()
    {
        Reset();
        StopListening(this);
        if (_instance == this) _instance = null;
    }

    /// <summary>Takes every packet of the service.</summary>
    public void Invoke(Command cmd)
    {
        if (checkFailed) return;
        switch (cmd.Opcode)
        {
            case ClientCmdsCodes.SERVER_OSS_RESULT: Answer(cmd.Pack.GetInt(), cmd.Pack.GetInt(), cmd.Pack.GetString() ?? ""); break;
            case ClientCmdsCodes.SERVER_CHECK_RESULT: Accept(cmd.Pack); break;
        }
    }
}
