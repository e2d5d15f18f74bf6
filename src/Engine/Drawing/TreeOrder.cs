namespace Velmora.Engine;

/// <summary>Which of two nodes comes later in the tree and so lies on top: parents before children, children in their order.</summary>
sealed class TreeOrder : IComparer<Node>
{
    public static readonly TreeOrder Later = new();

    public int Compare(Node? a, Node? b)
    {
        if (a == b) return 0;
        var (depthA, depthB) = (Depth(a!), Depth(b!));
        var (one, other) = (a!, b!);
        for (var depth = depthA; depth > depthB; depth--) one = one.Parent!;
        for (var depth = depthB; depth > depthA; depth--) other = other.Parent!;
        if (one == other) return depthA.CompareTo(depthB);
        while (one.Parent != other.Parent) (one, other) = (one.Parent!, other.Parent!);
        return one.Parent is null && one.Scene != other.Scene ? Order(one.Scene).CompareTo(Order(other.Scene))
            : one.Index.CompareTo(other.Index);
    }

    static int Depth(Node node)
    {
        var depth = 0;
        while (node.Parent is { } parent) (node, depth) = (parent, depth + 1);
        return depth;
    }

    // What outlives the scenes (the interface) lies above them.
    static int Order(Scene? scene)
    {
        var scenes = World.Current.Scenes;
        if (scene == scenes.Kept) return int.MaxValue;
        for (var i = 0; i < scenes.Loaded.Count; i++) if (scenes.Loaded[i] == scene) return i;
        return -1;
    }
}
