namespace Velmora.Game;

/// <summary>
/// Keeps copies of cells and labels that pages fill again and again. A copy that waits stays active and is only not drawn,
/// so that taking it costs nothing.
/// </summary>
[Scripted]
public static partial class UIGameObjectPool
{
    static readonly Dictionary<Node, Queue<Node>> pools = [];
    static readonly Stack<Node> names = [];
    static Node? nameParent;

    public static void Clear()
    {
        foreach (var copy in pools.Values.SelectMany(waiting => waiting)) copy.IfAlive()?.Destroy();
        pools.Clear();
    }

    /// <summary>A label for the name of somebody who walks in the city: like that of the scene, if it brings one.</summary>
    public static Node FetchPlayerName()
    {
        while (names.TryPop(out var label))
            if (label.IsAlive)
            {
                label.Active = true;
                return label;
            }
        return World.Current.Scenes.FindActive("PathFind")?.Find("RoleName")?.Copy() ?? new Node("RoleName");
    }

    public static void GarbagePlayerName(Node? go)
    {
        if (!go.IsAlive()) return;
        if (!nameParent.IsAlive()) World.Current.Scenes.Keep(nameParent = new("PlayerNameParent"));
        // It keeps its size for the next one.
        go.SetParent(nameParent, keepWorld: false);
        go.Active = false;
        names.Push(go);
    }

    public static void Dispose()
    {
        Clear();
        while (names.TryPop(out var label)) label.IfAlive()?.Destroy();
    }
}
