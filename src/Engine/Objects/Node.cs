namespace Velmora.Engine;

/// <summary>
/// A scene object: a name, a place in the tree and in space, and components.
/// A tree that hangs in no scene is a template: nothing in it runs, and it is there to be copied.
/// </summary>
[Scripted]
public sealed partial class Node : IMortal
{
    readonly List<Node> children = [];
    Scene? scene;

    /// <summary>A new object under a parent, or at the root of the active scene.</summary>
    public Node(string name, Node? parent = null, bool active = true) : this(name)
    {
        ownActive = active;
        if (parent is not null) Join(parent, parent.children.Count); else World.Current.Scenes.Active.Add(this);
    }

    Node(string name) => Name = name;

    /// <summary>A new root that hangs in no scene.</summary>
    public static Node Template(string name) => new(name);

    public string Name { get; set; }
    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => children;
    /// <summary>The scene it lives in; null within a template.</summary>
    public Scene? Scene => Parent is null ? scene : Root.scene;
    public Node Root { get { var node = this; while (node.Parent is { } parent) node = parent; return node; } }
    /// <summary>A number from 0 to 31 that cameras and rays choose by; see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public bool IsAlive { get; private set; } = true;
    /// <summary>It goes at the end of this frame.</summary>
    public bool IsDoomed { get; internal set; }

    bool ownActive = true;
    /// <summary>Its own switch. Enable and disable callbacks of everything below run inside the assignment.</summary>
    public bool Active
    {
        get => ownActive;
        set { if (ownActive != value) { ownActive = value; Follow(); } }
    }
    /// <summary>It and everything above it is switched on, within a scene.</summary>
    public bool IsActive { get; private set; }

    public int Index
    {
        get => Parent is null ? scene?.Order(this) ?? 0 : Parent.children.IndexOf(this);
        set
        {
            if (Parent is null) { scene?.Move(this, value); return; }
            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
        }
    }
    public void MoveToFirst() => Index = 0;
    public void MoveToLast() => Index = int.MaxValue;

    /// <summary>
    /// Hangs it under another parent, or at the root of its scene when there is
    /// none. It keeps its place in the world, or its local values.
    /// </summary>
    public void SetParent(Node? parent, bool keepWorld = true)
    {
        if (parent == Parent && parent is not null) return;
        if (parent is not null && parent.IsWithin(this))
            throw new ArgumentException($"{Path} cannot hang under its own child {parent.Path}");
        var place = keepWorld ? WorldMatrix : default;
        var home = Scene ?? World.Current.Scenes.Active;
        Leave();
        if (parent is null) home.Add(this, follow: false); else Join(parent, parent.children.Count, follow: false);
        Moved();
        if (keepWorld) Place(place);
        Follow();
    }

    void Join(Node parent, int index, bool follow = true)
    {
        Parent = parent;
        parent.children.Insert(index, this);
        if (follow) Follow();
    }

    void Leave()
    {
        if (Parent is null) scene?.Remove(this);
        else Parent.children.Remove(this);
        Parent = null;
    }

    internal void Enter(Scene? scene, bool follow)
    {
        this.scene = scene;
        if (follow) Follow();
    }

    public bool IsWithin(Node other)
    {
        for (var node = this; node is not null; node = node.Parent) if (node == other) return true;
        return false;
    }

    // Callbacks may change the tree under way, so each step looks at the present state again.
    void Follow()
    {
        var active = IsAlive && ownActive && (Parent is null ? scene is not null : Parent.IsActive);
        if (active == IsActive) return;
        IsActive = active;
        foreach (var component in components.ToArray())
        {
            if (IsActive != active) return;
            component.Follow();
            if (!active) component.StopRoutines();
        }
        foreach (var child in children.ToArray())
        {
            if (IsActive != active) return;
            if (child.Parent == this) child.Follow();
        }
    }

    /// <summary>Removes it with everything below at the end of the frame; until then it counts as alive.</summary>
    public void Destroy() { if (IsAlive) World.Current.Doom(this); }

    /// <summary>Removes it after some scaled seconds.</summary>
    public void Destroy(float after)
    {
        var end = World.Current.Clock.Now + after;
        World.Current.Run(Last());
        System.Collections.IEnumerator Last()
        {
            while (IsAlive && World.Current.Clock.Now < end) yield return null;
            Destroy();
        }
    }

    /// <summary>Removes it with everything below inside this call.</summary>
    public void DestroyNow()
    {
        if (!IsAlive) return;
        IsDoomed = true;
        foreach (var child in children.ToArray()) child.DestroyNow();
        foreach (var component in components.ToArray()) component.End();
        Leave();
        IsActive = IsAlive = false;
    }

    /// <summary>Names from the root down, such as "GameUIRoot/UIMainScreen".</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";
    public override string ToString() => Path;
}
