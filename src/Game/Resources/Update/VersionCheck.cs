using System.Collections;

namespace Velmora.Game;

/// <summary>
/// The updater of the splash stage: sees what content there is, asks the update service for newer, fetches what has changed and goes on
/// to the game. Whatever fails, the game starts with the content it has, or the player is told what to do.
/// </summary>
public sealed partial class VersionCheck : Component
{
    public static VersionCheck? Instance { get; private set; }

    /// <summary>The settings of each publishing channel, from the server-list file.</summary>
    public static JsonValue? channels { get; set; }
    /// <summary>Where the packages are fetched from.</summary>
    public static string SERVER_RES_URL { get; set; } = "";
    /// <summary>Where players get a new client.</summary>
    public static string FORCE_DOWNLOAD_URL { get; set; } = "";

    PatchFolder folder = null!;
    bool bForceUpdate, mIsWifiState, bOpenUrl, bPause;
    double mLastCheckNetworkTime;

    /// <summary>It has seen what content there is; now <see cref="StartUpdate"/> may be called.</summary>
    public bool Ready { get; private set; }

    protected override void OnStart()
    {
        Instance = this;
        folder = new(Platform.DocumentPath, Platform.BaseAssetBundleUrl);
        FindPanels();
        Listen(this, EID_GET_CHECK_RES_FAIL, _ => DoCheckingEnding());
        Listen(this, EID_CHECK_PACKAGE_UPDATE_OK, OnCheckPkgUpdateOk);
        Listen(this, EID_CHECK_PACKAGE_LIST_OK, OnCheckPkgListOk);
        Listen(this, EID_CHECK_AUTH, OnCheckAuth);
        Listen(this, EID_SYNC_NTP_FAIL, OnSyncNTPFail);
        World.AppChanged += OnAppChanged;
        Run(Prepare());
    }

    IEnumerator Prepare()
    {
        yield return Operation<PatchFolder>.Run(() => { folder.Prepare(); return folder; }, "The patch folder");
        TakeVersion();
        Ready = true;
    }

    void TakeVersion()
    {
        if (folder.Local.Packages.Count == 0) return;
        ChannelsConfig.VERSION_ASSETBUNDLE = folder.Local.Version;
        Constants.ResetVersionString();
    }

    /// <summary>Begins to ask; called once by the splash stage.</summary>
    public void StartUpdate()
    {
        foreach (var name in new[] { "UICamera", "EventSystem" }) Node.Find(name)?.Active = true;
        ChooseChannel();
        mLastCheckNetworkTime = Clock.Real;
        var net = DeviceInfo.GetNetType();
        if (net == eNetType.NetType_None) { OnNetworkError(NET_ERRORMESSAGE); return; }
        mIsWifiState = net == eNetType.NetType_WIFI;
        // It asks five questions one after the other, and a server nearby answers within a frame.
        World.RushUntil(() => !IsAlive);
        if (Constants.NEW_CHECKINGVERSION) NewCheckingVersion(); else Run(CheckingVersion());
    }

    static void ChooseChannel()
    {
        ChannelsConfig.AskPublisher();
        if (channels is not null)
            try { Take(channels); }
            catch (JsonException problem) { Log.e("The record of the channel is wrong, the usual one goes on: {0}", problem.Message); }
        Log.W("Partner_id:{0},Server_Type:{1},Version:{2},UseQQWX:{3},SdkTools:{4}，callExcharge:{5}", ChannelsConfig.PARTNER_ID,
            ChannelsConfig.SERVER_TYPE,
            ChannelsConfig.VERSION_ASSETBUNDLE, ChannelsConfig.s_UseQQWXLogin, ChannelsConfig.SDK_TOOLS, ChannelsConfig.s_CallExcharge);

        static void Take(JsonValue channels)
        {
            if (!channels.Has(ChannelsConfig.PARTNER_ID)) ChannelsConfig.PARTNER_ID = ChannelsConfig.Fallback;
            var channel = channels[ChannelsConfig.PARTNER_ID];
            ChannelsConfig.SERVER_TYPE = channel.Text("ServerType", or: ChannelsConfig.SERVER_TYPE);
            ChannelsConfig.VERSION_ASSETBUNDLE = channel.Text("Version", or: ChannelsConfig.VERSION_ASSETBUNDLE);
            ChannelsConfig.s_UseQQWXLogin = channel.Bool("UseQQWX", or: ChannelsConfig.s_UseQQWXLogin);
            ChannelsConfig.SDK_TOOLS = (eSdkTools)channel.Int("SdkTools", or: (int)ChannelsConfig.SDK_TOOLS);
            ChannelsConfig.s_CallExcharge = channel.Bool("CallExcharge", or: ChannelsConfig.s_CallExcharge);
        }
    }

    protected override void OnFrame()
    {
        if (Clock.Real - mLastCheckNetworkTime >= 1)
        {
            mLastCheckNetworkTime = Clock.Real;
            if (DeviceInfo.GetNetType() == eNetType.NetType_None) OnNetworkError(NET_ERRORMESSAGE);
        }
        ZUVDataMgr.Instance.Update();
    }

    /// <summary>Goes on to the game.</summary>
    public void DoCheckingEnding()
    {
        UnRegisterEvent();
        StopRoutines();
        World.Scenes.Load("init");
    }

    public void UnRegisterEvent() => StopListening(this);

    void OnQuitGame()
    {
        UnRegisterEvent();
        StopRoutines();
        World.Quit();
    }

    // The player has come back from the download page without leaving the game.
    void OnAppChanged(AppEvent what)
    {
        if (what == AppEvent.FocusGained && bPause && bOpenUrl) World.Scenes.Load("sdk");
        if (what is AppEvent.Paused or AppEvent.Resumed) bPause = what == AppEvent.Paused;
    }

    protected override void OnDestroyed()
    {
        World.AppChanged -= OnAppChanged;
        UnRegisterEvent();
        if (Instance == this) Instance = null;
    }
}
