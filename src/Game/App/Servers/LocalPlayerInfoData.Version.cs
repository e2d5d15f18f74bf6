using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Game;

// Asks again, in the running game, whether there is newer content.
partial class LocalPlayerInfoData
{
    const float lookAgain = 600;
    bool checking;
    double looked;
    int session = Game.Session.Number;

    /// <summary>
    /// Asks now and then, while nothing but the harbour is on screen, and at once when a captain comes back: the login has brought his
    /// server the newest tables, and whatever page he opens would show him old prices.
    /// </summary>
    internal void LookForNewContent()
    {
        var now = World.Current.Clock.Now;
        if (!GameMgr.Instance.IsInMainCity
            || session == Game.Session.Number && (now - looked < lookAgain || UIManager.Instance.ExistPage)) return;
        (looked, session) = (now, Game.Session.Number);
        NewRequestVersionChecking();
    }

    public void NewRequestVersionChecking() => WhenReady(() =>
    {
        // Two checks at once would ask the player twice. One whose connection was given up does not count.
        if (checking && Service.IsCalling(REQUEST_PACKAGE_UPDATE)) return;
        checking = true;
        Service.RequestPackageUpdate();
    });

    void ListenToVersions()
    {
        Listen(this, EID_CHECK_PACKAGE_UPDATE_OK, OnVersionCheckingResponse);
        Listen(this, EID_CHECK_PACKAGE_LIST_OK, OnVersionCheckPackageListResp);
        Listen(this, EID_GET_CHECK_RES_FAIL, _ => checking = false);
    }

    void OnVersionCheckingResponse(CoreEvent e)
    {
        if (!checking) return;
        if (e[0] is true) Old(); else Service.RequestPackageList();
    }

    void OnVersionCheckPackageListResp(CoreEvent e)
    {
        if (!checking) return;
        var newest = int.TryParse(e[1] as string, out var number) ? number : 0;
        if (Constants.GetMainAssetbundleVersion() < newest) Old(); else End();
    }

    void Old()
    {
        End();
        UIManager.Instance.MessageDialog(KeywordsMgr.T("MSG_CONTENT_UPDATE"), KeywordsMgr.T("BTN_OK"),
            _ => GameMgr.Instance.ForceDoResUpdate(), false);
    }

    void End()
    {
        checking = false;
        Service.Reset();
    }
}
