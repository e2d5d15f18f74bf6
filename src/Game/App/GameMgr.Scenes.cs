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
        HarbourLife.Expect();
        Run(Foresight.Begin());
    }
    public void InitBattleScene() => FindRoot();
    void FindRoot()
    {
        Root3D = World.Scenes.FindActive("Root3D");
        PlotDialogueGo = Root3D?.Find("Dialogue");
    }

    public void DoSomethingBeforeToMainScene(bool fake)
    {
        CacheResPoolMgr.Instance.Clean();
        MusicMgr.Instance?.CleanBeforeChangeScene();
        // What the scripts let go of may hold assets, and the other way round.
        MemoryUtil.CollectLuaMem();
        // The harbour needs few of the programs that were compiled for pages and fights. On the way into a fight they would be missed.
        World.Drawing.Painter.Forget(programs: true);
        ResMgr.Instance?.UnloadUnusedAssets();
        MemoryUtil.CollectLuaMem();
    }
}

/// <summary>Tells the game where the root of a battle scene is.</summary>
public sealed class Root3DActor : Component
{
    protected override void OnStart() => GameMgr.Instance?.InitBattleScene();
}
