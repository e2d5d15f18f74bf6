using System.Collections;

namespace Velmora.Game;

partial class GameMgr
{
    // The scripts' share of each frame.
    Action<double, double>? update;
    Action? lateUpdate;
    Action<double>? fixedUpdate;
    Action<string>? levelLoaded;
    bool m_BindLuaCompleted;

    /// <summary>Brings up the packages and then the scripts, which lead the player from there on.</summary>
    public IEnumerator GameStart()
    {
        // Whoever loads the scene has put the manager beside this.
        while (ResMgr.Instance is null) yield return null;
        yield return ResMgr.Instance.LoadResMapping();
        yield return TakeKit();
        yield return ResMgr.Instance.LoadConfig();
        yield return ResMgr.Instance.LoadCommonAsset("luaasset");
        StartScripts();
    }

    // Pages are made with the kit that has come with them: in an update, or built since the program began with its own.
    static IEnumerator TakeKit()
    {
        if (ResMgr.Instance!.Mapping.Packages.GetValueOrDefault(Kit.PackageName) is not { } newest) yield break;
        if (ResMgr.Instance.GetAssetLocation(Kit.PackageName) != Constants.RES_IN_PERSIST) Kit.Current.Crc ??= newest.Crc;
        if (Kit.Current.Crc == newest.Crc) yield break;
        yield return ResMgr.Instance.LoadCommonAsset(Kit.PackageName);
        if (ResMgr.Instance.GetAssetBundle(Kit.PackageName) is not { } kit) yield break;
        Kit.Open(kit);
        Kit.Current.Crc = newest.Crc;
    }

    void StartScripts()
    {
        var lua = LuaMgr = new(path => ResMgr.Instance?.LoadTextAsset("luaasset", path)?.Text);
        try
        {
            lua.RunFile("base/Global.lua");
            lua.RunFile("base/Main.lua");
        }
        catch (ScriptException problem)
        {
            Journal.Exception(problem, "The scripts cannot start");
            // The texts of the game come with its scripts.
            TellDamage("luaasset", "its scripts cannot start");
            return;
        }
        update = Function<Action<double, double>>("Update");
        lateUpdate = Function<Action>("LateUpdate");
        fixedUpdate = Function<Action<double>>("FixedUpdate");
        levelLoaded = Function<Action<string>>("OnLevelWasLoaded");
        lua.Call("Main");

        T? Function<T>(string name) where T : Delegate => lua.Get<LuaFunction>(name)?.As<T>();
    }

    /// <summary>Files of the game are missing or broken, or an update needs a newer program, and it cannot go on.</summary>
    internal void TellDamage(string package, string what) => UIManager.Instance.MessageMostTopDialog(
        ResMgr.Instance?.GetAssetLocation(package) == Constants.RES_IN_PERSIST
            ? $"The harbour has sent what doesn't fit this game: {what}. Start it again later, or ask for a newer one."
            : $"The game is damaged: {what}. Delete {Platform.PatchPath} and {World.Platform.Folders.BuiltIn}, and start it again.",
        "OK", _ => Exit(), false);

    void OnSceneLoaded(Scene scene)
    {
        ChangeSceneTime = Clock.Now;
        levelLoaded?.Invoke(scene.Name);
    }

    /// <summary>The scripts call it when they can hear events: the design tables are read then.</summary>
    public void BindLua()
    {
        if (m_BindLuaCompleted || LuaMgr is null) return;
        m_BindLuaCompleted = true;
        Run(DataMgr.Instance.LoadLocalConfig());
    }

    public void InitSR() => SecurityLayer.Instance.Init();

    /// <summary>The scripts call it when their settings are there.</summary>
    public void InitCacheResPoolMgr()
    {
        CacheResPoolMgr.Instance.InitCfg();
        CacheResPoolMgr.Instance.Preload();
        UIGameObjectPool.PreloadHeroPlatform();
    }

    public void InitChatMgr() => ChatDataMgr.BuildFilter();

    // Modes of fights that the scripts begin and end.
    public void RequestStartDungeon(int sceneType)
    {
        if (sceneType == TheWorldOfAdventureData.mSceneType) Player.TheWorldOfAdventureData.RequestStartDungeon();
    }
    public void RequestEndDungeon(int sceneType, int won)
    {
        if (sceneType == TheWorldOfAdventureData.mSceneType) Player.TheWorldOfAdventureData.RequestEndDungeon(won);
    }

    /// <summary>A player without a server, for demonstrations.</summary>
    public IEnumerator PrepareBasicDataForOffline()
    {
        World.Scenes.FindActive("GameUIRoot/Background")?.Active = false;
        InitChatMgr();
        BindLua();
        InitCacheResPoolMgr();
        LocalPlayerInfo.InitForOffline();
        yield return OpenFirstChapter();
    }

    static IEnumerator OpenFirstChapter()
    {
        var scenes = Player.SceneMgr;
        scenes.RequestOpenNewScene(SceneData.SCENE_TYPE_COMMON, SceneData.FirstChapter);
        yield return scenes.Fetch(SceneData.SCENE_TYPE_COMMON);
        yield return scenes.Fetch(SceneData.SCENE_TYPE_ELITE);
    }
}
