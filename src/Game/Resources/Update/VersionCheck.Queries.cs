using System.Collections;
using Velmora.Wire;

namespace Velmora.Game;

// Two roads to the same answers: events of the platform service, or web requests.
partial class VersionCheck
{
    static readonly Dictionary<int, string> ErrorMsg = new()
    {
        [-10001] = "没有符合条件的记录", [-10000] = "系统错误", [-3] = "签名错误", [-2] = "key配置错误", [-1] = "参数错误",
    };

    void OnCheckPkgUpdateOk(CoreEvent e)
    {
        (bForceUpdate, FORCE_DOWNLOAD_URL) = (e[0] is true, e.Text);
        ZUVDataMgr.Instance.RequestPackageList();
    }

    void OnCheckPkgListOk(CoreEvent e)
    {
        SERVER_RES_URL = e[0] as string ?? "";
        ZUVDataMgr.Instance.Reset();
        Run(UpdateAssetMapping(e[1] as string ?? "", patience: 4));
    }

    void OnSyncNTPFail(CoreEvent e)
    {
        if (e.Code == 1) OnRetryZuvConnect(NET_ZUVERRORMSG);
        if (e.Code == 2) OnRetryZuvConnect(NET_CheckAuth_FAILED);
    }

    IEnumerator CheckAgain()
    {
        if (!Constants.NEW_CHECKINGVERSION) { yield return CheckingVersion(); yield break; }
        ZUVDataMgr.Instance.Reset();
        yield return null;
        NewCheckingVersion();
    }

    IEnumerator CheckingVersion()
    {
        var (version, partner, time) = (Constants.GetVersionString(), Constants.GetPartnerId(), TimeSync.DeviceSeconds.ToString());
        var query = $"version={Uri.EscapeDataString(version)}&partner_id={Uri.EscapeDataString(partner)}&timestamp={time}"
            + $"&sign={LoginParams.Sign(partner, version, time)}";
        var server = LoginParams.CHECKVERSION_ENDPOINTS.ElementAtOrDefault((int)LoginParams.PLATFORM) ?? "";

        var request = World.Platform.Http.Get($"{server}/package_update?{query}");
        Log.W("Request Server URL: {0}", request.Address);
        yield return Wait.Until(() => request.Done, atMost: 3);
        if (!request.Done)
        {
            request.Abort();
            OnRetryNetWork(NET_ERRORMESSAGE, CheckingVersion);
            yield break;
        }
        if (request.Error.Length > 0)
        {
            Log.E("Get Server URL Failed: {0}", request.Error);
            OnRetryNetWork(NET_ERROR_NOT_FOUND, CheckingVersion);
            yield break;
        }
        if (Answer(request, "Fetch Package_update failed:{0}", "package_update return code error:{0}") is not { } update)
        {
            DoCheckingEnding();
            yield break;
        }
        bForceUpdate = ServiceAnswer.TextOf(update, "update_flag") == "2";
        if (bForceUpdate) FORCE_DOWNLOAD_URL = ServiceAnswer.TextOf(update, "update_url");

        request = World.Platform.Http.Get($"{server}/package_list?{query}");
        Log.W("Request PackageList URL: {0}", request.Address);
        yield return request;
        if (request.Error.Length > 0) Log.E("Get PackageList Failed: {0}", request.Error);
        if (request.Error.Length > 0
            || Answer(request, "fetch PackageList failed:{0}", "package_list return code error:{0}") is not { } list)
        {
            OnNetworkError(NET_ERRORMESSAGE);
            yield break;
        }
        SERVER_RES_URL = ServiceAnswer.TextOf(list, "source_url");
        if (SERVER_RES_URL.Length == 0) DoCheckingEnding();
        else yield return UpdateAssetMapping(ServiceAnswer.TextOf(list, "max_version"));
    }

    /// <summary>Waits for an answer. One that has begun is heard out, however slowly it comes.</summary>
    IEnumerator Hear(Download request, double patience)
    {
        var begun = Clock.Seen;
        var (heard, size) = (begun, 0L);
        while (!request.Done && Clock.Seen - heard < (request.Status > 0 ? longestSilence : patience))
        {
            yield return null;
            if (request.Received > size) (heard, size) = (Clock.Seen, request.Received);
            if (Clock.Seen - begun > ZUVDataMgr.showWaiting) EnableAnimLoading = true;
        }
    }

    /// <summary>The answer of a service that reports success; else the reason is logged.</summary>
    static JsonValue? Answer(Download request, string refused, string unreadable)
    {
        var code = ServiceAnswer.Read(request.Text, out var answer);
        if (code == ServiceAnswer.Success) return answer;
        if (code is { } known) Log.E(refused, ErrorMsg.GetValueOrDefault(known, "")); else Log.E(unreadable, request.Text);
        return null;
    }

    /// <summary>Fetches the server's mapping and decides how to go on.</summary>
    /// <param name="patience">Seconds of silence after which the game goes on without it; 0 waits.</param>
    IEnumerator UpdateAssetMapping(string maxVersion, double patience = 0)
    {
        var request = World.Platform.Http.Get(
            $"{SERVER_RES_URL}assetsmapping.{Constants.GetVersionString().Replace(".", "")}{Uri.EscapeDataString(maxVersion)}");
        Log.W("Download server url:{0}", request.Address);
        yield return patience > 0 ? Hear(request, patience) : request;
        if (!request.Done)
        {
            request.Abort();
            DoCheckingEnding();
            yield break;
        }
        var server = request.Error.Length > 0 ? new() : Mapping.Read(request.Text);
        // A page that somebody on the way has put in its place has no version.
        if (server.Packages.Count == 0 || server.Version == new Mapping().Version)
        {
            Log.E("Download AssetMapping failed:{0}", request.Error.Length > 0 ? request.Error : "it is no mapping");
            if (bForceUpdate) ForceUpdate(); else DoCheckingEnding();
            yield break;
        }
        Log.W("local res version:{0}, server res version:{1}", folder.Local.Version, server.Version);
        var changes = folder.Changes(server);
        if (folder.IsTooOldFor(server) || bForceUpdate && changes.Count > 0) ForceUpdate();
        else if (changes.Count == 0 && !folder.IsBehind(server)) { folder.Forget(); DoCheckingEnding(); }
        else yield return Update(server, changes);
    }
}
