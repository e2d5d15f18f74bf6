namespace Velmora.Game;

/// <summary>The root of the running game. It lives from the scene "init" to the end or to an update of the resources.</summary>
[Scripted]
public sealed partial class GameMgr : Component
{
    /// <summary>Null before the game has begun and while it is torn down for an update: dying pages have to cope.</summary>
    public static GameMgr Instance { get; private set; } = null!;

    public LocalPlayerInfoData LocalPlayerInfo { get; private set; } = null!;
    /// <summary>Short for the player data of the running game.</summary>
    public static LocalPlayerInfoData Player => Instance.LocalPlayerInfo;

    /// <summary>The scripts; null before they have been started.</summary>
    public Lua? LuaMgr { get; set; }

    /// <summary>The scripts show the main city.</summary>
    public bool IsInMainCity => LuaMgr?.Get<bool>("MainCity.Instance.isMainCity") ?? false;
    public bool InBattle { get; set; }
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
    /// <summary>Frame time of the last change of scene; 0 when none is pending.</summary>
    public float ChangeSceneTime { get; set; }

    protected override void OnCreated() => Instance = this;

    /// <summary>Makes the player data and wires the root to the other services.</summary>
    public void Init()
    {
        DataTableMgr.CompareCurrentTo = DateTimeUtil.compareCurrentTo;
        LocalPlayerInfo = new();
        Listen(this, EID_STORY_DOING, e => IsDoingStory = e.Code == 0);
    }
}
