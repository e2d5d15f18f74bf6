/*
 * Walks a node along the places in its agent's path, one movement a frame. OnStart gives the agent
 * its pivot and takes layers and sizes from the PathfindingEngine, if there is one. OnFrame first
 * looks ahead for obstacles and other agents; if it finds any, it asks for a new search and stands
 * still for that frame, otherwise it bends the next places into a curve and takes a step. The
 * engine puts a new list into the path when a search is done, and steps take places off its front.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>Moves its node along the ways of an <see cref="Agent"/>, and asks for another way when somebody stands in this one.</summary>
[Scripted]
public sealed partial class AgentComponent : Component
{
    const float turning = 15, reached = 0.1f, sharp = 44, hurry = 3, knees = 0.1f;

    public Agent agent { get; set; } = new(5, 0, true);
    /// <summary>How many of the next places are rounded off, and how many are looked at for what moves.</summary>
    public int stepsToSmooth { get; set; } = 4;
    public int stepsToCheck { get; set; } = 6;
    public bool smoothPath { get; set; } = true;
    public float height { get; private set; } = 1;
    public float radius { get; private set; } = 0.5f;
    public bool agentAvoidance { get; private set; } = true;
    /// <summary>Where somebody else stood in the way.</summary>
    public Area.Node? nodeWithAgent { get; private set; }

    int dynamicObstacleLayer, agentLayer;
    /// <summary>
    /// MeetsAgent sets it and the next movement uses it up, so a meeting gives one step at three
    /// times the pace.
    /// </summary>
    bool aceleration;

    protected override void OnStart()
    {
        // Comes before the return below, because the agent needs its pivot even where there is no
        // engine.
        agent.Launch(Node);
        if (PathfindingEngine.Instance is not { } ground) return;
        (dynamicObstacleLayer, agentLayer, agentAvoidance) = (ground.dynamicObstacleLayer, ground.agentLayer, ground.agentAvoidance);
        (height, radius) = (ground.area.height, ground.area.tileSize * 0.45f);
    }

    protected override void OnDestroyed()
    {
        agent.Leave();
        drawn?.Hide();
    }

    protected override void OnFrame()
    {
        if (agent.path.Count == 0 || agent.pivot is not { IsAlive: true }) return;
        // The single | runs both checks even if the first is true: MeetsAgent also closes cells,
        // and the new search has to go round them.
        if (IsBlocked() | (agentAvoidance && MeetsAgent()))
        {
            // The old path stays until the search replaces it, so the checks above run again while
            // he waits.
            if (agent.endNode is { } end) agent.GoTo(end.pos);
            return;
        }
        if (smoothPath)
        {
            // The slice taken below is a copy, which MakeSmooth may use up; the places after it
            // stay as they are.
            var near = Math.Min(stepsToSmooth, agent.path.Count);
            agent.path = [.. MakeSmooth(agent.path[..near]), .. agent.path[near..]];
        }
        GotoNextStep();
    }

    /// <summary>
    /// Each ray runs from half the height above a place to half the height below it: with height 2
    /// and a place at Y 3, from 4 down to 2.
    /// </summary>
    bool IsBlocked() => agent.path.Take(stepsToCheck).Any(place =>
        World.Colliders.Cast(new(place with { Y = place.Y + height / 2 }, -Vector3.UnitY), height, dynamicObstacleLayer) is not null);

    bool MeetsAgent()
    {
        // He isn't in his own way.
        var own = Node.Below<Collider>().Select(collider => (collider.Node, collider.Node.Layer)).ToArray();
        // ToArray has already read the layers; a lazy query would read them only at the end and
        // put back 0.
        foreach (var (body, _) in own) body.Layer = 0;
        var (from, meets) = (agent.pivot!.Position, false);
        foreach (var place in agent.path.Take(stepsToCheck / 2))
        {
            var way = place - from;
            from = place;
            // A leg shorter than 0.0001 has no usable direction, and normalizing a zero vector
            // gives NaN.
            if (way.LengthSquared() < 1e-8f) continue;
            if (World.Colliders.Cast(new(place with { Y = place.Y + knees }, Vector3.Normalize(way)), way.Length(), agentLayer,
                radius) is null) continue;
            nodeWithAgent = PathfindingEngine.Instance?.Vector3ToNode(place);
            // The cell stays closed for all agents until UpdateMapByDynamicObstacles opens it
            // again.
            nodeWithAgent?.walkable = false;
            meets = aceleration = true;
        }
        foreach (var (body, layer) in own) body.Layer = layer;
        return meets;
    }

    /// <summary>One movement towards the next place of the way.</summary>
    public void GotoNextStep()
    {
        if (agent.path is not [var goal, ..] || agent.pivot is not { IsAlive: true } pivot) return;
        var from = pivot.Position;
        // Dropping a place takes the whole frame; the one after it is tried in the next.
        if (agent.path is [_, var after, ..] && LiesBehind(from, goal, after)) { agent.path.RemoveAt(0); return; }
        var (way, pace) = (goal - from, agent.speed * Clock.Delta);
        if (aceleration) pace *= hurry;
        aceleration = false;
        if (way != default)
        {
            pivot.Rotation = Turned(pivot.Rotation, way);
            // The step is cut to the distance left, so that a long frame can't carry him past the
            // goal.
            pivot.Position = from + Vector3.Normalize(way) * Math.Min(way.Length(), pace);
        }
        if (Node.Parent != pivot) Node.SetParent(pivot);
        Node.Position = pivot.Position + new Vector3(0, agent.yOffset, 0);
        if (way != default) Node.Rotation = Turned(Node.Rotation, way);
        if (Vector3.Distance(pivot.Position, goal) < reached) agent.path.RemoveAt(0);
    }

    /// <summary>
    /// At 0.02 seconds a frame it makes 0.3 of the turn still left; from a fifteenth of a second
    /// on, the whole turn at once.
    /// </summary>
    Quaternion Turned(Quaternion now, Vector3 way) =>
        Quaternion.Slerp(now, Turn.Towards(way, Vector3.UnitY), Math.Min(Clock.Delta * turning, 1));

    // After a new search the way may begin with a step back.
    static bool LiesBehind(Vector3 at, Vector3 next, Vector3 after) =>
        MathF.Abs(HorizontalAngle(at.X, at.Z, next.X, next.Z) - HorizontalAngle(at.X, at.Z, after.X, after.Z)) > sharp
        && Vector3.Distance(at, after) < Vector3.Distance(after, next);

    /// <summary>The heading over ground, in degrees.</summary>
    public static float HorizontalAngle(float X1, float Y1, float X2, float Y2)
    {
        if (Y1 == Y2) return X1 > X2 ? 180 : 0;
        if (X1 == X2) return Y2 > Y1 ? 90 : 270;
        var angle = MathF.Atan((X2 - X1) / (Y2 - Y1)) * 57.2958f;
        return Y2 < Y1 ? angle - 180 : angle;
    }

    /// <summary>As many points on the curve that these bend. They are used up.</summary>
    public static List<Vector3> MakeSmooth(List<Vector3> points)
    {
        var smooth = new List<Vector3>();
        // Each round draws neighbours together by the same share until one point is left. The
        // first and last places keep their positions: 0, 1, 4 on a line become 0, 1.5, 4.
        for (var i = 0; i < points.Count; i++)
        {
            var share = points.Count > 1 ? (float)i / (points.Count - 1) : 0;
            for (var level = points.Count - 1; level > 0; level--)
                for (var k = 0; k < level; k++) points[k] = Vector3.Lerp(points[k], points[k + 1], share);
            smooth.Add(points[0]);
        }
        return smooth;
    }
}
