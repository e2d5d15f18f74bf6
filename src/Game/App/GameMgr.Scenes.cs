namespace Velmora.Game;

partial class GameMgr
{
    /// <summary>The scripts call it when their settings are there.</summary>
    public void InitCacheResPoolMgr()
    {
        CacheResPoolMgr.Instance.InitCfg();
        CacheResPoolMgr.Instance.Preload();
    }

    /// <summary>Gives back what only the old scene needed.</summary>
    public void DoSomethingBeforeChangeScene()
    {
        InStartDungeon = false;
        DoSomethingBeforeToMainScene(false);
        MemoryUtil.CleanBattleAtlas();
    }

    public void DoSomethingBeforeToMainScene(bool toMainScene)
    {
        CacheResPoolMgr.Instance.Clean();
        SilenceScene();
        // What the scripts let go of may hold assets, and the other way round.
        MemoryUtil.CollectLuaMem();
        ResMgr.Instance?.UnloadUnusedAssets();
        MemoryUtil.CollectLuaMem();
    }

    [Awaits("the music manager")] static void SilenceScene() { }
}
