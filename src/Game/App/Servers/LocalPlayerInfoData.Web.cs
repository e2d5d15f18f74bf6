using System.Collections;

namespace Velmora.Game;

// The same lists by web requests, for scripts that ask so.
partial class LocalPlayerInfoData
{
    string mServerListUrl = "";

    public IEnumerator getServerList(int index, bool openui) => getServerList(index, openui, mServerListUrl);

    public IEnumerator getServerList(int index, bool openui, string servlist_url)
    {
        mServerListUrl = servlist_url;
        if (mAllServer.ContainsKey(index)) { EventMgr.Raise(EID_GOT_SERVERLIST, stored); yield break; }
        var (page, rows, version, partner) = ($"{index}", $"{Constants.SERVER_ROWS_PER_PAGE}", Constants.GetVersionString(),
            Constants.GetPartnerId());
        yield return Fetch(LoginParams.Query(Base(servlist_url, 0) + "server_list",
            [("current_page", page), ("page_row", rows), ("version", version), ("partner_id", partner)], page, rows, version, partner),
            "[ getServerList ]:www error:{0}.", EID_GOT_SERVERLIST, text => ParseServerList(text, index, false));
    }

    public IEnumerator getServerNotice(string url)
    {
        if (bRequestedServerNotice) yield break;
        bRequestedServerNotice = true;
        var (version, partner) = (Constants.GetVersionString(), Constants.GetPartnerId());
        yield return Fetch(LoginParams.Query(url.TrimEnd('/') + "/server_notice",
            [("version_id", version), ("partner_id", partner)], partner, version),
            "[ getServerNotice ]:www error:{0}.", EID_GET_SERVER_NOTICE, ParseServerNotice);
    }

    public IEnumerator GetUserServer(string servlist_url)
    {
        var (version, partner) = (Constants.GetVersionString(), Constants.GetPartnerId());
        yield return Fetch(LoginParams.Query(Base(servlist_url, 2) + "get_user_server",
            [("user_account", Name), ("version", version), ("partner_id", partner)], Name, version, partner),
            "[ GetUserServer ]:www error:{0}.", EID_GOT_USERSERVERLIST, text => ParseUserServer(text, false));
    }

    static string Base(string given, int column) => given.Length > 0 ? given : LoginParams.Endpoint(column);

    IEnumerator Fetch(string address, string report, int told, Action<string> parse)
    {
        IsNetworkBroken = false;
        var request = new WebText(address);
        yield return request.Wait();
        if (request.Error.Length == 0) { parse(request.Text); yield break; }
        IsNetworkBroken = true;
        Log.w(report, request.Error);
        EventMgr.Raise(told, failed);
    }
}
