namespace Velmora.Game;

/// <summary>The root of the running game. It lives from the scene "init" to the end or to an update of the resources.</summary>
[Scripted]
public sealed partial class GameMgr : Component
{
    /// <summary>The page of the login screen.</summary>
    public const int LoginScreenId = 500;

    /// <summary>Null before the game has begun and while it is torn down for an update: dying pages have to cope.</summary>
    public static GameMgr Instance { get; private set; } = null!;

    public LocalPlayerInfoData LocalPlayerInfo { get; private set; } = null!;
    /// <summary>Short for the player data of the running game.</summary>
    public static LocalPlayerInfoData Player => Instance.LocalPlayerInfo;

    /// <summary>The scripts; null before they have been started.</summary>
    public Lua? LuaMgr { get; set; }
    /// <summary>The connection to the game server; null once the game has ended.</summary>
    public Client? rpc { get; private set; }

    // States that scripts, pages and features leave for each other.
    public int ServerErrorCode { get; set; } = -1;
    /// <summary>The login screen has been shown: from then on the game may be left by the back key.</summary>
    public bool IsShowedLogin { get; set; }
    public bool InBattle => BattleShareData.IsInBattle;
    public bool InStartDungeon { get; set; }
    public bool IsDoingStory { get; private set; }
    public bool IsRelogining { get; set; }
    public bool GamePlaying { get; set; }
    public bool LoginServer { get; set; }
    public bool LoginProgress { get; set; }
    public bool DoingTutorial { get; set; }
    public bool StopTutorial { get; set; }
    public bool SyncDataFromServer { get; set; }
    public bool SyncNecessaryDataFromServer { get; set; }
    public bool PlayingMainCityOnAnim { get; set; }
    public bool BattlePrepareOk { get; set; }
    public bool CanShowBbsEntrance { get; set; } = true;
    public string OssNoticeServerTime { get; set; } = "";
    /// <summary>Frame time of the last change of scene; 0 when none is pending.</summary>
    public double ChangeSceneTime { get; set; }

    public bool Banshu => false;
    public bool AppleCheck => false;

    /// <summary>The scripts show the main city.</summary>
    public bool IsInMainCity => LuaMgr is { IsAlive: true } lua && lua.Get<bool>("MainCity.Instance.isMainCity");
    public bool IsShowMonthCard => Player.VipChargeInfo.MonthCardTables.Count > 0;
    public bool IsShowXiaoWo => Player.LianTongPackage.mIsShow;

    protected override void OnCreated() => Instance = this;

    protected override void OnStart()
    {
        LogUtils.EnableLog();
        Run(GameStart());
        World.Scenes.Keep(Node);
        World.AppChanged += OnAppChanged;
        World.Scenes.SceneLoaded += OnSceneLoaded;
        Init();
        mLastTouchTime = Clock.Now;
        UploadDeviceInfo();
        Run(FindLocalIp());
    }

    protected override void OnDestroyed()
    {
        World.AppChanged -= OnAppChanged;
        World.Scenes.SceneLoaded -= OnSceneLoaded;
        StopListening(this);
        if (Instance == this) Instance = null!;
    }

    /// <summary>Makes the player data and wires the root to the other services.</summary>
    public void Init()
    {
        DataTableMgr.LocalTime = () => TimeSync.LocalDateTime;
        LocalPlayerInfo = new();
        // Pages wait for its answer.
        _ = StoryTeller.Instance;
        Listen(this, EID_STORY_DOING, e => IsDoingStory = e.Code == 0);
        Listen(this, EID_SDK_LOGIN, OnDoSDKLogin);
        Listen(this, EID_SDK_LOGINOUT, OnDoSDKLoginOut);
        Listen(this, EID_SDK_RECHARGE_SUCCESS, OnSdkRechargeSuccess);
        Listen(this, EID_RELOGIN_OK, OnReloginOk);
        GameSettings.Instance.Load();
        rpc = Client.Instance;
        if (ChannelsConfig.KsSdk && GetCacheIosThirdPlatform() is { Length: > 0 } platform) s_CurPlatform = platform;
    }

    /// <summary>Ends the player data and the scripts; called by the scripts.</summary>
    public void Dispose()
    {
        LocalPlayerInfo?.Dispose();
        LocalPlayerInfo = null!;
        LuaMgr?.Dispose();
        (LuaMgr, update, lateUpdate, fixedUpdate, levelLoaded) = (null, null, null, null, null);
    }
}
