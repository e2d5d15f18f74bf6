/*
 * Keeps a grid of cells over the ground and finds ways through it with A*. OnStart builds the map
 * if there is none, and OnLate closes and opens cells for moving obstacles if that is switched on.
 * SearchPath only notes the goal and puts the agent in a static queue; OnFrame of the engine that
 * is Instance takes agents from its front, a limited number each frame, and AStar writes the
 * places into agent.path. A search leaves marks in the cells, so AStar has to clear them with
 * ResetMap before the next one begins.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>Finds ways over the ground of a scene, around what stands there and around what moves.</summary>
public sealed class PathfindingEngine : Component
{
    static readonly List<Agent> agentsToSearchPath = [];

    public static PathfindingEngine? Instance { get; private set; }

    public Area area { get; init; } = new(10, 10, 10, 1);
    /// <summary>The steepest step, in degrees.</summary>
    public float inclinationMax { get; init; } = 30;
    public bool diagonalConnection { get; init; } = true;
    /// <summary>Keeps a cell's distance from obstacles and borders.</summary>
    public bool erode { get; init; }
    public bool dynamicObstacle { get; init; }
    public bool agentAvoidance { get; init; } = true;
    public float updateTimeForDynamicObstacles { get; init; } = 0.2f;
    /// <summary>These four are masks of layers.</summary>
    public int walkableLayer { get; init; }
    public int obstacleLayer { get; init; }
    public int dynamicObstacleLayer { get; init; }
    public int agentLayer { get; init; }
    public int agentsToFindPathEveryFrame { get; init; } = 20;

    double mapUpdateStartTime;

    protected override void OnCreated() => Instance = this;
    /// <summary>
    /// If a newer engine has taken over Instance, the end of the older one must not clear it.
    /// </summary>
    protected override void OnDestroyed() { if (Instance == this) Instance = null; }

    protected override void OnStart()
    {
        mapUpdateStartTime = Clock.Now;
        if (area.map is null) GenerateStaticMap();
    }

    /// <summary>Looks at the ground once: where one can stand, and which cells lie beside each other.</summary>
    public void GenerateStaticMap()
    {
        var map = area.map = new Area.Node[area.tilesInX, area.tilesInZ];
        var origin = Node.Position;
        for (var x = 0; x < area.tilesInX; x++) for (var z = 0; z < area.tilesInZ; z++) map[x, z] = Look(area.Middle(origin, x, z));
        if (erode) foreach (var node in map) if (node.walkable && World.Colliders.Touches(node.pos, area.tileSize, obstacleLayer))
            node.walkable = false;
        // Linking waits until all cells exist and the loop above has closed those near obstacles,
        // because Link notes walkableInitial from what it finds.
        for (var x = 0; x < area.tilesInX; x++) for (var z = 0; z < area.tilesInZ; z++) Link(x, z);
    }

    /// <summary>
    /// The ray starts area.height above the place and ends at the place itself, so whatever lies
    /// lower isn't found. With the node at Y 0 and height 1, ground counts between 0 and 1.
    /// </summary>
    Hit? Down(Vector3 place, int mask) =>
        World.Colliders.Cast(new(place with { Y = place.Y + area.height }, -Vector3.UnitY), area.height, mask);

    Area.Node Look(Vector3 place)
    {
        if (Down(place, ~0) is null) return new(place) { walkable = false };
        // The cell is lifted onto the ground first, so that the ray for obstacles starts above
        // that ground and not above the node's height. Without a hit on this layer the cell keeps
        // its height and may still be walkable.
        if (Down(place, walkableLayer) is { } ground) place.Y = ground.Point.Y;
        return new(place) { walkable = Down(place, obstacleLayer) is null };
    }

    void Link(int x, int z)
    {
        var (node, around) = (area.At(x, z)!, new List<Area.Node>());
        foreach (var (right, ahead) in ((int, int)[])[(0, -1), (0, 1), (-1, 0), (1, 0), (1, 1), (-1, 1), (1, -1), (-1, -1)])
            if ((diagonalConnection || right * ahead == 0) && area.At(x + right, z + ahead) is { } next)
                AddInNeighbourList(around, node, next);
        node.neighbour = [.. around];
        // A cell at the border, or beside a step too steep to link, has fewer neighbours than the
        // full 8 or 4 and is closed.
        if (erode && around.Count < (diagonalConnection ? 8 : 4)) node.walkable = false;
        node.walkableInitial = node.walkable;
    }

    public List<Area.Node> AddInNeighbourList(List<Area.Node> list, Area.Node from, Area.Node to)
    {
        // The difference in height must stay below the tangent: at 30 degrees that is about 0.577,
        // so cells at 0 and 0.5 are linked, and cells at 0 and 0.6 are not.
        if (AngleToTangent(inclinationMax) <= MathF.Abs(from.pos.Y - to.pos.Y)) return list;
        to.cost = Vector3.Distance(from.pos, to.pos);
        list.Add(to);
        return list;
    }

    public static float AngleToTangent(float degrees) => MathF.Tan(degrees * 0.017453292f);

    protected override void OnLate()
    {
        if (!dynamicObstacle || Clock.Now - mapUpdateStartTime <= updateTimeForDynamicObstacles) return;
        mapUpdateStartTime = Clock.Now;
        UpdateMapByDynamicObstacles();
    }

    /// <summary>Whoever moves blocks the cell where he is now, and frees the one where he was.</summary>
    public void UpdateMapByDynamicObstacles()
    {
        var ground = Node.Position.Y;
        // Cells closed from the start stay closed. The others are set anew each time, which also
        // opens those that AgentComponent closed for a meeting. Without a map the loop has nothing
        // to do.
        foreach (var node in area.map ?? new Area.Node[0, 0])
            if (node.walkableInitial) node.walkable = Down(node.pos with { Y = ground }, dynamicObstacleLayer) is null;
    }

    /// <summary>The cell of a place, or the nearest one that is free.</summary>
    public Area.Node? Vector3ToNode(Vector3 point)
    {
        if (area.map is null) return null;
        var from = (point - Node.Position) / area.tileSize;
        // A point outside the map counts for the cell at the border: with cells of 10, a 10 by 10
        // map and the node at zero, X 25 and Z 130 give cell 2, 9.
        var under = area.At((int)Math.Clamp(from.X, 0, area.tilesInX - 1), (int)Math.Clamp(from.Z, 0, area.tilesInZ - 1));
        if (under is null or { walkable: true }) return under;
        Area.Node? nearest = null;
        foreach (var node in area.map)
            if (node.walkable && (nearest is null || Vector3.Distance(node.pos, point) < Vector3.Distance(nearest.pos, point)))
                nearest = node;
        // If no cell is free, the closed one comes back, so callers can't take the result as
        // walkable.
        return nearest ?? under;
    }

    /// <summary>Lets an agent have a way as soon as it is his turn. Asked again meanwhile, he goes to the new place.</summary>
    public static void SearchPath(Agent agent, Vector3 target)
    {
        agent.endNode = Instance?.Vector3ToNode(target);
        // One who waits already keeps his turn, and only his goal has changed.
        if (agent.search) return;
        agent.search = true;
        agentsToSearchPath.Add(agent);
    }

    internal static void Forget(Agent agent)
    {
        agentsToSearchPath.Remove(agent);
        agent.search = false;
    }

    protected override void OnFrame()
    {
        // The queue is static, so another engine would take agents meant for this one.
        if (Instance != this) return;
        for (var searches = 0; searches < agentsToFindPathEveryFrame && agentsToSearchPath is [var agent, ..]; searches++)
        {
            // He leaves the queue before the search, so a later request puts him in again at the
            // end. One whose pivot is gone is dropped here too, and counts towards the limit.
            Forget(agent);
            if (agent.pivot.IfAlive() is not { } pivot) continue;
            agent.startNode = Vector3ToNode(pivot.Position);
            AStar(agent);
        }
    }

    /// <summary>Gives an agent the places from his cell to his goal; none when there is no way, or when he is there already.</summary>
    public void AStar(Agent agent)
    {
        agent.path = [];
        if (agent is not { startNode: { } current, endNode: { } end } || area.map is null) return;
        var heap = new Heap();
        do
        {
            // The start is closed at once and never enters the heap. If it is also the goal, the
            // search runs until the heap is empty and leaves the path empty, just as for a goal
            // that can't be reached.
            Spread(current, end, heap);
            if (heap.openList is not [var next, ..]) { area.ResetMap(); return; }
            heap.Manager("remove0", current = next);
        }
        while (current != end);
        // Parents lead from the goal back to the start, which has none, so the list is turned
        // round below and begins with the agent's own cell.
        for (var step = end; step is not null; step = step.parent) agent.path.Add(step.pos);
        agent.path.Reverse();
        area.ResetMap();
    }

    static void Spread(Area.Node current, Area.Node end, Heap heap)
    {
        heap.closeList.Add(current);
        current.state = Area.State.Close;
        foreach (var node in current.neighbour)
        {
            var way = current.G + node.cost;
            // An open cell is taken up again only for a cheaper way: with G 30 it gets a new
            // parent for 24, but not for 30. It keeps its old place in the heap.
            if (!node.walkable || node.state == Area.State.Close || node.state == Area.State.Open && way >= node.G) continue;
            (node.parent, node.G, node.H) = (current, way, Vector3.Distance(node.pos, end.pos));
            node.F = node.G + node.H;
        }
        // Inserting comes second because the heap copies F when a cell enters, and the loop above
        // has only now set it.
        foreach (var node in current.neighbour)
        {
            if (!node.walkable || node.state != Area.State.Clear) continue;
            node.state = Area.State.Open;
            heap.Manager("insert", node);
        }
    }
}
