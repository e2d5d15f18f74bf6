using System.Numerics;

namespace Velmora.Game;

/// <summary>Somebody who asks for ways and follows them.</summary>
[Scripted]
public sealed class Agent(float speed, float yOffset, bool selected)
{
    /// <summary>All who are on their feet, in the order in which they came.</summary>
    public static List<Agent> agents { get; } = [];

    /// <summary>The places still to be reached, the next one first.</summary>
    public List<Vector3> path { get; set; } = [];
    /// <summary>From 1.</summary>
    public int ID { get; private set; }
    /// <summary>What moves; the one who walks hangs below it.</summary>
    public Node? pivot { get; private set; }
    public Area.Node? startNode { get; set; }
    public Area.Node? endNode { get; set; }
    /// <summary>He waits for his way.</summary>
    public bool search { get; set; }
    public float speed { get; set; } = speed;
    public float yOffset { get; set; } = yOffset;
    public bool selected { get; set; } = selected;

    public void Launch(Node transformObj)
    {
        agents.Add(this);
        ID = agents.Count;
        pivot = new($"AGENT{ID}", transformObj.Parent) { Position = transformObj.Position };
        transformObj.SetParent(pivot);
    }

    public void GoTo(Vector3 pos) => PathfindingEngine.SearchPath(this, pos);

    internal void Leave()
    {
        PathfindingEngine.Forget(this);
        agents.Remove(this);
        pivot.IfAlive()?.Destroy();
    }
}
