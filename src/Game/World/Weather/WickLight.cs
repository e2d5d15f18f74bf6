namespace Velmora.Game;

/// <summary>The Wick goes out at the end of the first chapter, and burns again after the last one.</summary>
public sealed class WickLight : Component
{
    const int chapters = 10;

    internal static bool Burns => !Told(1) || Told(chapters);

    /// <summary>The flame in the lantern belongs to the scene, which is seen before the light that turns over the sea.</summary>
    internal static void Tend() =>
        Engine.World.Current.Scenes.Active.Roots.FirstOrDefault(root => root.Name == "Flame")?.Active = Burns;

    // Or its first picture would show it lit.
    protected override void OnEnabled() => OnFrame();
    // What the captain has won is told after he has come home.
    protected override void OnFrame()
    {
        foreach (var light in Node.Children) light.Active = Burns;
        Tend();
    }

    // Nobody has won anything any more while the game is left.
    static bool Told(int chapter) => GameMgr.Instance?.LocalPlayerInfo?.SceneMgr
        .GetSceneItem(SceneTypes.SCENE_TYPE_COMMON, SceneData.FirstChapter + chapter - 1) is { HasPassed: true };
}
