namespace Velmora.Game;

partial class VersionCheck
{
    bool mbCheckFirstDialog;

    static void NewCheckingVersion() => ZUVDataMgr.Instance.init(Constants.GetVersionString());

    void OnCheckAuth(CoreEvent e)
    {
        if (e.Code != 0) { OnNetworkError(NET_ERRORMESSAGE); return; }
        if (mbCheckFirstDialog) { ZUVDataMgr.Instance.RequestPackageUpdate(); return; }
        mbCheckFirstDialog = true;
        ZUVDataMgr.Instance.RequestFirstDialog();
    }
}
