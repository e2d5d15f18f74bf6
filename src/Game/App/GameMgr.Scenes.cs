using System.Collections;

namespace Velmora.Game;

partial class GameMgr
{
    /// <summary>The root of the scene in space; null in one without.</summary>
    public Node? Root3D { get; private set; }
    /// <summary>Where the scene plays its story dialogues.</summary>
    public Node? PlotDialogueGo { get; private set; }

    public void InitMainCity()
    {
        FindRoot();
        Run(Foresight.Begin());
    }
    public void InitBattleScene() => FindRoot();
    void FindRoot()
    {
        Root3D = World.Scenes.FindActive("Root3D");
        PlotDialogueGo = Root3D?.Find("Dialogue");
    }

    /// <summary>Between the main city and the world map.</summary>
    public void SwitchMainAndWorld()
    {
        MusicMgr.Instance?.RemoveAllSound();
        UIManager.Instance.CleanAllAnimLoading();
        MemoryUtil.CollectManagedAndLuaMem();
    }

    /// <summary>Gives back what only the old scene needed.</summary>
    public void DoSomethingBeforeChangeScene()
    {
        InStartDungeon = false;
        DoSomethingBeforeToMainScene(false);
        MemoryUtil.CleanBattleAtlas();
    }

    public void DoSomethingBeforeToMainScene(bool fake)
    {
        CacheResPoolMgr.Instance.Clean();
        MusicMgr.Instance?.CleanBeforeChangeScene();
        // What the scripts let go of may hold assets, and the other way round.
        MemoryUtil.CollectLuaMem();
        ResMgr.Instance?.UnloadUnusedAssets();
        MemoryUtil.CollectLuaMem();
    }

    public void DoSomethingAfterChangeScene()
    {
        foreach (var child in (Root3D.IfAlive()?.Children ?? []).Reverse().ToArray()) child.Destroy();
    }

    public bool HasLoadedScene(string sceneName) => World.Scenes.Find(sceneName) is not null;

    public void DelayDestroyGO(Node? go, float delayTime)
    {
        if (go is null) return;
        if (delayTime == 0) go.Destroy(); else Run(Destroy());

        IEnumerator Destroy()
        {
            yield return Wait.Seconds(delayTime);
            go.Destroy();
        }
    }
}

/// <summary>Tells the game where the root of a battle scene is.</summary>
public sealed class Root3DActor : Component
{
    protected override void OnStart() => GameMgr.Instance?.InitBattleScene();
}
