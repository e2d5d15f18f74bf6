namespace Velmora.Engine;

/// <summary>A named group of root nodes that come and go together.</summary>
public sealed class Scene(string name)
{
    readonly List<Node> roots = [];
    public string Name => name;
    /// <summary>In order, inactive ones included.</summary>
    public IReadOnlyList<Node> Roots => roots;
    public bool IsLoaded { get; internal set; } = true;

    /// <summary>Brings a template, or a root of another scene, into this one.</summary>
    public void Add(Node root) => Add(root, follow: true);

    internal void Add(Node root, bool follow)
    {
        root.Scene?.Remove(root);
        roots.Add(root);
        root.Enter(this, follow);
    }
    internal void Remove(Node root) { if (roots.Remove(root)) root.Enter(null, follow: false); }
    internal int Order(Node root) => roots.IndexOf(root);
    internal void Move(Node root, int index) { roots.Remove(root); roots.Insert(Math.Clamp(index, 0, roots.Count), root); }
    public override string ToString() => name;
}

/// <summary>Builds a scene that is made by code; the method gets the new, empty scene.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SceneAttribute(string name) : RegisterAttribute { public string Name => name; }

/// <summary>The loaded scenes. A change takes place between two frames, never under its caller.</summary>
public sealed class Scenes : IDisposable
{
    readonly List<Scene> loaded = [];
    readonly List<(string Name, bool Replace, Operation<Scene> Result)> wanted = [];

    internal Scenes()
    {
        Kept = new("kept");
        loaded.Add(Active = new("start"));
    }

    /// <summary>Where new root nodes go.</summary>
    public Scene Active { get; private set; }
    /// <summary>Holds what outlives every change of scene.</summary>
    public Scene Kept { get; }
    public IReadOnlyList<Scene> Loaded => loaded;
    public Scene? Find(string name, bool ignoreCase = false) =>
        loaded.Find(scene => scene.Name.Equals(name, ignoreCase ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal));

    /// <summary>Finds scenes that no method builds: gives their root templates, or null. The asset packages serve here.</summary>
    public Func<string, IReadOnlyList<Node>?> Source { get; set; } = _ => null;
    /// <summary>Raised when a scene's objects exist and before their first frame.</summary>
    public event Action<Scene>? SceneLoaded;

    /// <summary>Loads a scene instead of all others, or beside them. It ends without a result when there is no such scene.</summary>
    public Operation<Scene> Load(string name, bool beside = false)
    {
        var result = new Operation<Scene>();
        wanted.Add((name, !beside, result));
        return result;
    }

    public void Unload(string name)
    {
        if (Find(name) is not { } scene) return;
        loaded.Remove(scene);
        End(scene);
        if (loaded.Count == 0) loaded.Add(new(""));
        if (Active == scene) Active = loaded[0];
    }

    /// <summary>Lets a root outlive every change of scene.</summary>
    public void Keep(Node node)
    {
        if (node.Parent is not null) node.SetParent(null);
        if (node.Scene == Kept) return;
        node.Scene?.Remove(node);
        Kept.Add(node, follow: false);
    }

    /// <summary>
    /// The first active node of a name, or at a path that begins at a root. Inactive nodes and what lies below them are not found.
    /// </summary>
    public Node? FindActive(string path)
    {
        path = path.TrimStart('/');
        var below = path.IndexOf('/');
        foreach (var root in loaded.Append(Kept).SelectMany(scene => scene.Roots).ToArray())
        {
            if (below >= 0)
            {
                if (root.IsActive && root.Name.AsSpan().SequenceEqual(path.AsSpan(0, below))
                    && root.Find(path.AsSpan(below + 1), inactive: false) is { } found) return found;
            }
            else foreach (var node in root.Tree(inactive: false)) if (node.Name == path && !node.IsDoomed) return node;
        }
        return null;
    }

    /// <summary>The first active component of a kind anywhere.</summary>
    public T? Any<T>() where T : class => All<T>().FirstOrDefault();
    public IEnumerable<T> All<T>() where T : class =>
        loaded.Append(Kept).SelectMany(scene => scene.Roots).ToArray().SelectMany(root => root.Below<T>());

    internal void Change()
    {
        foreach (var (name, replace, result) in wanted.ToArray())
        {
            wanted.Remove((name, replace, result));
            var method = Registry.Of<SceneAttribute>().FirstOrDefault(entry => ((SceneAttribute)entry.Attribute).Name == name)?.Method;
            IReadOnlyList<Node>? roots = null;
            if (method is null)
            {
                try { roots = Source(name); }
                catch (Exception problem) { Journal.Exception(problem, $"Scene \"{name}\""); }
                if (roots is null)
                {
                    Journal.Warn($"There is no scene \"{name}\"");
                    result.End(null, "no such scene");
                    continue;
                }
            }
            var scene = new Scene(name);
            if (replace)
            {
                var old = loaded.ToArray();
                loaded.Clear();
                foreach (var gone in old) End(gone);
            }
            loaded.Add(scene);
            if (replace) Active = scene;
            var before = Active;
            Active = scene;
            if (method is not null) World.Guard(() => ((Action<Scene>)method)(scene), $"Scene \"{name}\"");
            else foreach (var root in roots!) root.Copy();
            Active = before;
            result.End(scene);
            foreach (var listener in SceneLoaded?.GetInvocationList() ?? [])
                World.Guard(() => ((Action<Scene>)listener)(scene), $"After scene \"{name}\"");
        }
    }

    static void End(Scene scene)
    {
        scene.IsLoaded = false;
        foreach (var root in scene.Roots.ToArray()) root.DestroyNow();
    }

    public void Dispose()
    {
        foreach (var scene in loaded.Append(Kept).ToArray()) End(scene);
        foreach (var (_, _, result) in wanted) result.End(null, "the world has ended");
    }
}
