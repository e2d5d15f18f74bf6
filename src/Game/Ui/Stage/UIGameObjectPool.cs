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

    /// <summary>A copy of the template, the one that has waited longest first.</summary>
    public static Node? FetchGameObject(Node? template, Node? parent = null)
    {
        if (template is null) return null;
        Node? copy = null;
        if (pools.TryGetValue(template, out var waiting)) while (waiting.TryDequeue(out copy) && !copy.IsAlive) copy = null;
        if (copy is null) copy = template.Copy(active: true); else copy.SetDrawn(true);
        copy.SetParent(parent ?? template.Parent);
        copy.LocalScale = System.Numerics.Vector3.One;
        return copy;
    }

    public static void GarbageGameObject(Node? template, Node? go)
    {
        if (template is null || !go.IsAlive()) return;
        if (!pools.TryGetValue(template, out var waiting)) pools[template] = waiting = [];
        // Given back twice, it would be handed out to two cells.
        if (waiting.Contains(go)) return;
        go.SetParent(UIManager.Instance.RecycleRoot);
        go.SetDrawn(false);
        waiting.Enqueue(go);
    }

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
        go.SetParent(nameParent);
        go.Active = false;
        names.Push(go);
    }

    public static void Dispose()
    {
        Clear();
        while (names.TryPop(out var label)) label.IfAlive()?.Destroy();
    }
}
