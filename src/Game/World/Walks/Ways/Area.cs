using System.Numerics;

namespace Velmora.Game;

/// <summary>A rectangle of ground in square cells. The state of a search lives in the cells, so one search runs at a time.</summary>
/// <param name="tileSize">The side of a cell.</param>
/// <param name="height">How far rays look down, and how high above the ground they begin.</param>
public sealed class Area(int tilesInX, int tilesInZ, int tileSize, float height)
{
    public enum State { Clear, Open, Close }

    public sealed class Node(Vector3 position)
    {
        public Node() : this(default) { }

        public Vector3 pos { get; set; } = position;
        public Node[] neighbour { get; set; } = [];
        /// <summary>What it costs to enter it.</summary>
        public float cost { get; set; }
        public Node? parent { get; set; }
        public bool walkable { get; set; } = true;
        /// <summary>It was so before anybody moved.</summary>
        public bool walkableInitial { get; set; } = true;
        public float G { get; set; }
        public float H { get; set; }
        public float F { get; set; }
        public State state { get; set; }
    }

    public int tilesInX { get; } = tilesInX;
    public int tilesInZ { get; } = tilesInZ;
    public int tileSize { get; } = tileSize;
    public float height { get; } = height;
    /// <summary>Null until the ground was looked at.</summary>
    public Node[,]? map { get; internal set; }

    internal Node? At(int x, int z) => map is not null && x >= 0 && z >= 0 && x < tilesInX && z < tilesInZ ? map[x, z] : null;
    internal Vector3 Middle(Vector3 origin, int x, int z) => origin + new Vector3(x + 0.5f, 0, z + 0.5f) * tileSize;

    public void ResetMap()
    {
        if (map is null) return;
        foreach (var node in map) (node.state, node.parent) = (State.Clear, null);
    }
}

/// <summary>The cells that a search has still to look at, the most promising on top.</summary>
public sealed class Heap
{
    public List<Area.Node> closeList { get; } = [];
    public List<Area.Node> openList { get; } = [];
    /// <summary>What each open cell promised when it came in.</summary>
    public List<float> heapList { get; } = [];

    /// <param name="action">"insert", or "remove0" for the top.</param>
    public void Manager(string action, Area.Node node)
    {
        if (action == "insert") Insert(node);
        else if (action == "remove0" && openList.Count > 0) RemoveTop();
    }

    void Insert(Area.Node node)
    {
        openList.Add(node);
        heapList.Add(node.F);
        for (var at = openList.Count - 1; at > 0;)
        {
            var above = (at - 1) / 2;
            // Of equals the newest is looked at first.
            if (heapList[at] > heapList[above]) return;
            Swap(at, above);
            at = above;
        }
    }

    void RemoveTop()
    {
        Swap(0, openList.Count - 1);
        openList.RemoveAt(openList.Count - 1);
        heapList.RemoveAt(heapList.Count - 1);
        for (var at = 0; ;)
        {
            var below = 2 * at + 1;
            if (below + 1 < openList.Count && heapList[below] >= heapList[below + 1]) below++;
            if (below >= openList.Count || heapList[at] < heapList[below]) return;
            Swap(at, below);
            at = below;
        }
    }

    void Swap(int one, int other)
    {
        (openList[one], openList[other]) = (openList[other], openList[one]);
        (heapList[one], heapList[other]) = (heapList[other], heapList[one]);
    }
}
