namespace Velmora.Game;

partial class SceneSetting
{
    static Node? weather;
    static int changes;

    /// <summary>Gives a scene its weather.</summary>
    internal static void Bring(Scene scene, string settingName)
    {
        if (scene.Roots.SelectMany(root => root.Below<Sky>()).FirstOrDefault() is not { } sky) return;
        sky.Node.Add<SceneSetting>();
        ChangeSceneSetting(settingName, atOnce: true);
    }

    /// <summary>Replaces the weather of the present scene; without a name it clears up.</summary>
    /// <param name="atOnce">Whoever comes finds it there already; else it draws up while he looks.</param>
    public static void ChangeSceneSetting(string settingName, bool atOnce = false)
    {
        var mine = ++changes;
        // At once, or the next one would still find it above itself.
        weather.IfAlive()?.DestroyNow();
        weather = null;
        if (settingName.Length == 0 || Instance?.Node is not { } place) return;
        Load.One("weather", settingName, under: place).For(place, made =>
        {
            if (mine != changes) { made?.Destroy(); return; }
            weather = made;
            if (atOnce) Refresh(whole: true);
        });
    }
}
