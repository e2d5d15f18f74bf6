using System.Diagnostics.CodeAnalysis;

namespace Velmora.Engine;

partial class Node
{
    readonly List<Component> components = [];

    public IReadOnlyList<Component> Components => components;

    /// <summary>Adds a component. On an active node it is created and enabled before the call returns.</summary>
    public T Add<T>() where T : Component, new() => Add(new T());

    public T Add<T>(T component) where T : Component
    {
        component.Attach(this);
        components.Add(component);
        if (IsActive) component.Follow();
        return component;
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in components) if (component is T found) return found;
        return null;
    }
    public bool TryGet<T>([NotNullWhen(true)] out T? found) where T : class => (found = Get<T>()) is not null;
    public T Need<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>By the name of its class, as scripts ask for it.</summary>
    public Component? Get(string type) => components.FirstOrDefault(component => component.GetType().Name == type);

    /// <summary>Components of a kind from here down: this node first, then depth first in the order of the children.</summary>
    public IEnumerable<T> Below<T>(bool inactive = false) where T : class
    {
        foreach (var node in Tree(inactive))
            foreach (var component in node.components.ToArray())
                if (component is T found) yield return found;
    }

    /// <summary>This node and everything below it, depth first.</summary>
    public IEnumerable<Node> Tree(bool inactive = true)
    {
        if (!inactive && !IsActive) yield break;
        yield return this;
        foreach (var child in children.ToArray())
            foreach (var node in child.Tree(inactive)) yield return node;
    }

    /// <summary>The component of a kind on this node or the nearest one above.</summary>
    public T? Above<T>() where T : class
    {
        for (var node = this; node is not null; node = node.Parent) if (node.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>
    /// The child at a path such as "AnimeMidRect/BtnGet": each step takes the first direct child of exactly that name,
    /// inactive ones included. What is about to be destroyed is passed over. An empty path finds nothing.
    /// </summary>
    public Node? Find(string path) => Find(path, inactive: true);

    internal Node? Find(ReadOnlySpan<char> path, bool inactive)
    {
        var node = this;
        foreach (var step in path.Split('/'))
        {
            var name = path[step];
            Node? next = null;
            foreach (var child in node.children)
                if (!child.IsDoomed && (inactive || child.IsActive) && name.SequenceEqual(child.Name)) { next = child; break; }
            if (next is null) return null;
            node = next;
        }
        return node;
    }

    /// <summary>The component of a kind at a path; null when either is missing.</summary>
    public T? Find<T>(string path) where T : class => Find(path)?.Get<T>();

    internal void Forget(Component component) => components.Remove(component);
}
