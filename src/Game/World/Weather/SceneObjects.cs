using System.Numerics;

namespace Velmora.Game;

/// <summary>Switches something else in the scenes for as long as it is there, or for a time.</summary>
public sealed class HideSceneGameObject : Component
{
    /// <summary>The names down to it, from the root of a scene on.</summary>
    public string path { get; set; } = "";
    /// <summary>In seconds; 0 for ever.</summary>
    public float time { get; set; }
    public bool showOnDisable { get; set; }
    /// <summary>Without one all scenes are searched.</summary>
    public string sceneName { get; set; } = "";
    /// <summary>It is shown instead of hidden.</summary>
    public bool show { get; set; }

    Node? go;
    Routine? ending;

    protected override void OnEnabled()
    {
        go = Find(path, sceneName);
        go?.Active = show;
        if (time > 0) ending = Later(time, ShowObject);
    }

    protected override void OnDisabled()
    {
        ending?.Stop();
        if (showOnDisable) ShowObject();
    }

    public void ShowObject() => go.IfAlive()?.Active = !show;

    internal static Node? Find(string path, string sceneName = "")
    {
        var scenes = World.Current.Scenes;
        var steps = path.TrimStart('/').Split('/', 2);
        return (sceneName.Length == 0 ? scenes.Loaded : scenes.Find(sceneName) is { } one ? [one] : [])
            .SelectMany(scene => scene.Roots).Where(root => root.Name == steps[0])
            .Select(root => steps.Length == 1 ? root : root.Find(steps[1])).FirstOrDefault(found => found is not null);
    }
}

/// <summary>Moves its object by chance along a line whenever it is switched on, and back when it ends.</summary>
public sealed class FX_RandomOffset : Component
{
    public Vector3 offset { get; set; }
    public bool worldSpace { get; set; }
    Vector3 initLocalPosition;

    protected override void OnEnabled()
    {
        initLocalPosition = Node.LocalPosition;
        var way = offset * World.Platform.Random.Next(-1f, 1f);
        if (worldSpace) Node.Position += way; else Node.LocalPosition += way;
    }
    protected override void OnDisabled() => Node.LocalPosition = initLocalPosition;
}

/// <summary>Tells that the harbour's part in space is there.</summary>
public sealed class MainCityRoot3DActor : Component { protected override void OnStart() => GameMgr.Instance?.InitMainCity(); }
