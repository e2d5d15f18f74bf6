using System.Collections;

namespace Velmora.Game;

partial class VersionCheck
{
    bool mbCheckFirstDialog;

    static void NewCheckingVersion() => ZUVDataMgr.Instance.init(Constants.GetVersionString());

    // Whoever was silent at the start has not said either where the service is.
    static IEnumerator ConnectAnew()
    {
        ZUVDataMgr.Instance.Reset();
        if (FetchZUVConfig.Instance is { } places) yield return places.DownloadCfg();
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
