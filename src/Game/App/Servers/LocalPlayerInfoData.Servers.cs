using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Game;

// What the player chooses a server by, as the platform service tells it.
partial class LocalPlayerInfoData
{
    const int stored = 0, failed = 1, refused = 2;

    ServerData? mCurServer;
    readonly Dictionary<int, List<ServerData>> mAllServer = [];
    List<TeamData> mAllUser = [];
    // What to ask for once the service is ready; the latest wish counts.
    Action? remembered;
    // The page that the open query is for.
    int askedPage = 1;

    /// <summary>All servers that are known, by their page, which counts from 1.</summary>
    public Dictionary<int, List<ServerData>> AllServerList => mAllServer;
    public int ServerCount { get; private set; }
    /// <summary>The servers on which the account has a role.</summary>
    public TeamData[] AllUserInfo => [.. mAllUser];
    public List<ServerData> RecommendServerList { get; } = [];

    /// <summary>The chosen server: that of the last time, else the first one that is recommended.</summary>
    public ServerData? CurServer
    {
        get
        {
            if (mCurServer is not null) return mCurServer;
            if (ServerData.GetLocalCurServerData() is { } last && last.ServerType == (ServerData.NetType ?? "")) mCurServer = last;
            else mCurServer = RecommendServerList.FirstOrDefault();
            if (mCurServer is not null) CurServerId = mCurServer.ServerID;
            return mCurServer;
        }
    }

    public void SetCurServer(ServerData server)
    {
        (mCurServer, CurServerId) = (server, server.ServerID);
        Save();
        EventMgr.Raise(EID_CHANGE_SERVER, 0);
    }
    partial void SaveServer() => mCurServer?.SaveServerData();

    public void CleanServersData()
    {
        mAllServer.Clear();
        mAllUser = [];
        RecommendServerList.Clear();
    }

    public ServerData[]? GetServersByRow(int rowNum) => mAllServer.TryGetValue(rowNum, out var page) ? [.. page] : null;
    public ServerData? GetServer(int row, int index) => mAllServer.GetValueOrDefault(row)?.ElementAtOrDefault(index);
    public ServerData? GetServerById(string serverId) =>
        mAllServer.Values.SelectMany(page => page).FirstOrDefault(server => server.ServerID == serverId);

    static ZUVDataMgr Service => ZUVDataMgr.Instance;

    void ListenToService()
    {
        Listen(this, EID_CHECK_AUTH, OnCheckAuth);
        Listen(this, EID_SYNC_NTP_FAIL, OnSyncNtpFail);
        Listen(this, EID_RESPONSE_SERVER_LIST, e => Take(e, EID_GOT_SERVERLIST, text => ParseServerList(text, askedPage, false)));
        Listen(this, EID_RESPONSE_USER_SERVER, e => Take(e, EID_GOT_USERSERVERLIST, text => ParseUserServer(text, false)));
        Listen(this, EID_RESPONSE_RECOMMEND_SERVER_OK,
            e => Take(e, EID_GOT_RECOMMEND_SERVER, text => ParseRecommendServerList(text, false)));
        Listen(this, EID_RESPONSE_SERVER_NOTICE, e => Take(e, EID_GET_SERVER_NOTICE, ParseServerNotice));

        static void Take(CoreEvent e, int told, Action<string> parse)
        {
            if (e.Code == OSS_RESULT_OK) parse(e.Text); else EventMgr.Raise(told, failed);
        }
    }

    /// <summary>Asks now, or when the service is ready.</summary>
    void WhenReady(Action ask)
    {
        if (Service.IsReady) { ask(); return; }
        remembered = ask;
        Approach();
    }

    /// <summary>Connects to the service, unless that is done or under way.</summary>
    static void Approach() { if (!Service.IsReady && !Service.IsConnecting) Service.init(Constants.GetVersionString()); }

    void OnCheckAuth(CoreEvent e)
    {
        var ask = remembered;
        remembered = null;
        if (e.Code != 0) EventMgr.Raise(EID_GOT_SERVERLIST, failed); else ask?.Invoke();
    }

    void OnSyncNtpFail(CoreEvent e)
    {
        if (e.Code == OSS_CONNECT_ERROR) Log.w("网关服务器校验时间失败");
        // Nobody in a healthy game has asked for this service, nor has anybody yet who logs in. It is tried again later.
        if (remembered is null || Client.Instance.isConnected) return;
        remembered = null;
        GameMgr.Instance.PopConnectLostDlg(false);
    }

    /// <summary>Everything that the login screen shows.</summary>
    public void NewGetServerUserNoticeInfo() => WhenReady(() =>
    {
        NewGetServerList(1);
        NewGetUserServer();
        NewGetRecommendServer();
        if (ShowNoticeToday) NewGetServerNotice();
    });

    public void NewGetServerUserInfo() => WhenReady(() =>
    {
        NewGetServerList(1);
        NewGetRecommendServer();
        NewGetUserServer();
    });

    public void NewGetServerList(int index)
    {
        if (mAllServer.ContainsKey(index)) { EventMgr.Raise(EID_GOT_SERVERLIST, stored); return; }
        WhenReady(() =>
        {
            // While another page is on its way, this query is not sent.
            if (!Service.IsCalling(REQUEST_SERVER_LIST)) askedPage = index;
            Service.RequestServerList(index);
        });
    }
    public void NewGetUserServer() => WhenReady(() => Service.RequestUserServer(Name));
    public void NewGetRecommendServer() => WhenReady(Service.RequestRecommendServer);

    /// <summary>The document of a service that reports success. Else the event tells what became of it, and there is none.</summary>
    static JsonValue? Answer(string content, int told, bool quiet, string report = "{0}")
    {
        var code = ServiceAnswer.Read(content, out var answer);
        if (code == ServiceAnswer.Success) return answer;
        if (code is null) Log.w("return_code<0"); else Log.e(report, answer["return_msg"]);
        if (!quiet) EventMgr.Raise(told, code is null ? failed : refused);
        return null;
    }

    void ParseServerList(string content, int page, bool loadCache)
    {
        Log.w("ParseServerList: {0}", content);
        if (Answer(content, EID_GOT_SERVERLIST, loadCache) is not { } answer) return;
        mAllServer.TryAdd(page, ServerData.Read(answer["server_info"], record => new ServerData(record)));
        ServerCount = answer["total_row"] is { IsNumber: true } total ? total.Int() : mAllServer.Values.Sum(servers => servers.Count);
        if (!loadCache) EventMgr.Raise(EID_GOT_SERVERLIST, stored);
    }

    public void ParseRecommendServerList(string content, bool loadCache)
    {
        Log.w("ParseRecommendServerList: {0}", content);
        if (Answer(content, EID_GOT_RECOMMEND_SERVER, loadCache) is not { } answer) return;
        foreach (var server in ServerData.Read(answer["server_info"], record => new ServerData(record)))
            if (server.ServerRecommed && !RecommendServerList.Exists(known => known.ServerID == server.ServerID))
                RecommendServerList.Add(server);
        if (!loadCache) EventMgr.Raise(EID_GOT_RECOMMEND_SERVER, stored);
    }

    public void ParseUserServer(string content, bool loadCache)
    {
        Log.w("ParseUserServer:{0}", content);
        if (Answer(content, EID_GOT_USERSERVERLIST, loadCache,
            "[GetUserServer] get user server error! Error Message: {0}") is not { } answer) return;
        mAllUser = ServerData.Read(answer["server_info"], record => new TeamData(record));
        if (!loadCache) EventMgr.Raise(EID_GOT_USERSERVERLIST, stored);
    }
}
