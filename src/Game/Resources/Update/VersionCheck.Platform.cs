using System.Collections;

namespace Velmora.Game;

partial class VersionCheck
{
    bool mbCheckFirstDialog;

    static void NewCheckingVersion() => ZUVDataMgr.Instance.init(Constants.GetVersionString());

    const double longestQuestion = 15;

    // Whoever was silent at the start has not said either where the service is. On a slow line that takes longer than the start waits.
    static IEnumerator ConnectAnew()
    {
        ZUVDataMgr.Instance.Reset();
        if (FetchZUVConfig.Instance is { } places) yield return places.DownloadCfg(longestQuestion);
        NewCheckingVersion();
    }

    void OnCheckAuth(CoreEvent e)
    {
        if (e.Code != 0) { OnNetworkError(NET_ERRORMESSAGE); return; }
        if (mbCheckFirstDialog) { ZUVDataMgr.Instance.RequestPackageUpdate(); return; }
        mbCheckFirstDialog = true;
        ZUVDataMgr.Instance.RequestFirstDialog();
    }
}
