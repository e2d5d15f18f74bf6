using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class WayTests : TestGame
{
    const int ground = 20, wall = 21, moving = 22, people = 23;

    /// <summary>Ground of some cells with things on it, and somebody who walks there.</summary>
    AgentComponent Walker(int x, int z, Vector3 start, params (int Layer, Vector3 At, Vector3 Size)[] things)
    {
        Box(ground, new(x / 2f, -0.5f, z / 2f), new(x, 1, z));
        foreach (var (layer, at, size) in things) Box(layer, at, size);
        new Node("Ways").Add(new PathfindingEngine
        {
            area = new(x, z, 1, 2), dynamicObstacle = true, walkableLayer = 1 << ground, obstacleLayer = 1 << wall,
            dynamicObstacleLayer = 1 << moving, agentLayer = 1 << people,
        });
        return Person(start);
    }

    static Node Box(int layer, Vector3 at, Vector3 size)
    {
        var node = new Node("Box") { Position = at, Layer = layer };
        node.Add(new Collider { Size = size });
        return node;
    }

    AgentComponent Person(Vector3 at)
    {
        var who = Box(people, at, new(0.6f, 1, 0.6f)).Add(new AgentComponent { agent = new(2, 0, true) });
        Frames(2);
        return who;
    }

    [Fact]
    public void AWayLeadsAroundWhatStandsThere()
    {
        var who = Walker(7, 5, new(0.5f, 0, 2.5f), (wall, new(3.5f, 0.5f, 1.5f), new(0.8f, 1, 3)));
        who.agent.GoTo(new(6.5f, 0, 2.5f));
        Frames(2);
        Assert.Contains(who.agent.path, place => place.Z > 3);
        for (var i = 0; i < 300 && who.agent.path.Count > 0; i++)
        {
            Assert.False(who.Node.Position is { X: > 3.1f and < 3.9f, Z: < 3 }, $"He walks through the wall at {who.Node.Position}");
            Frames();
        }
        Assert.Equal(0, Vector3.Distance(who.Node.Position, new(6.5f, 0, 2.5f)), 0.11f);
        Assert.Equal("AGENT1", who.Node.Parent!.Name);
    }

    [Fact]
    public void AModelThatIsSentAroundSomethingRunsAndStopsBeforeItsGoal()
    {
        var who = Walker(7, 5, new(0.5f, 0, 2.5f), (wall, new(3.5f, 0.5f, 1.5f), new(0.8f, 1, 3)));
        var motion = who.Node.Add(new Animator
        {
            Controller = Controller.Of(((string[])["Idle", "Run", "Victory"]).Select(state => new Motion(state, 1) { Loops = true })),
        });
        Frames(2);
        who.Node.Get<FighterController>()!.RunToWithNav(new(6.5f, 0, 2.5f), stopDistance: 1, isGroupMove: false);
        Frames(20);
        Assert.True(motion.Current.Is("Run"));
        Frames(300);
        Assert.True(motion.Current.Is("Idle"));
        Assert.Equal(1, Vector3.Distance(who.Node.Position, new(6.5f, 0, 2.5f)), 0.2f);
    }

    [Fact]
    public void WhereThereIsNoWayNobodySearchesOn()
    {
        var who = Walker(7, 3, new(0.5f, 0, 1.5f), (wall, new(3.5f, 0.5f, 1.5f), new(0.8f, 1, 4)));
        who.agent.GoTo(new(6.5f, 0, 1.5f));
        Frames(3);
        Assert.Equal((0, false), (who.agent.path.Count, who.agent.search));
        // Far outside is the nearest border cell.
        who.agent.GoTo(new(-90, 0, 90));
        Frames(2);
        Assert.Equal(new Vector3(0.5f, 0, 2.5f), who.agent.path[^1]);
        // Whoever vanishes while he waits holds nobody up.
        var other = Person(new(1.5f, 0, 0.5f));
        other.agent.GoTo(new(2.5f, 0, 2.5f));
        who.agent.GoTo(new(2.5f, 0, 0.5f));
        other.Node.DestroyNow();
        Frames(2);
        Assert.Equal((new Vector3(2.5f, 0, 0.5f), 1), (who.agent.path[^1], Agent.agents.Count));
    }

    [Fact]
    public void WhoeverCannotGetToHisErrandLooksAtTheSea()
    {
        Walker(7, 3, new(0.5f, 0, 0.5f), (wall, new(3.5f, 0.5f, 1.5f), new(0.8f, 1, 4)));
        var (greta, start) = (new Node("Greta"), new Vector3(1.5f, 0, 1.5f));
        greta.Position = start;
        HarbourFolk.Stroll(greta, [new(new(6.5f, 0, 1.5f), new(100, 0, 0))]);
        Frames(450);
        Assert.Equal((start, false), (greta.Position, greta.Get<Errands>()!.IsWalking));
        Assert.InRange(greta.Forward.Z, -1.01f, -0.9f);
    }

    [Fact]
    public void TwoWhoMeetPassEachOther()
    {
        var one = Walker(9, 4, new(0.5f, 0, 1.5f));
        var other = Person(new(8.5f, 0, 1.5f));
        one.agent.GoTo(new(8.5f, 0, 1.5f));
        other.agent.GoTo(new(0.5f, 0, 1.5f));
        var nearest = float.MaxValue;
        for (var i = 0; i < 600; i++)
        {
            Frames();
            nearest = Math.Min(nearest, Vector3.Distance(one.Node.Position, other.Node.Position));
        }
        Assert.Equal((0, 0), (one.agent.path.Count, other.agent.path.Count));
        Assert.True(one.Node.Position.X > 7 && other.Node.Position.X < 2, $"{one.Node.Position} and {other.Node.Position}");
        Assert.True(nearest > 0.4f, $"They walked through each other: {nearest}");
    }

    [Fact]
    public void WhoeverStepsIntoTheWayIsWalkedAround()
    {
        var who = Walker(12, 5, new(0.5f, 0, 2.5f));
        who.agent.GoTo(new(11.5f, 0, 2.5f));
        Frames(30);
        var captain = new Node("Captain") { Position = new(6, 0, 2.5f) };
        captain.Add(new Collider { Size = default });
        new Node("Place", captain) { Layer = moving }.Add(new Collider { Centre = new(0, 0.5f, 0), Size = new(1.5f, 1, 1.5f) });
        var nearest = float.MaxValue;
        for (var i = 0; i < 400 && who.agent.path.Count + (who.agent.search ? 1 : 0) > 0; i++)
        {
            Frames();
            nearest = Math.Min(nearest, Vector3.Distance(who.Node.Position, captain.Position));
        }
        Assert.True(who.Node.Position.X > 11, $"He waits at {who.Node.Position}");
        Assert.True(nearest > 0.7f, $"He walks through the captain: {nearest}");
    }

    [Fact]
    public void CurvesAndHeadingsAreThoseThatWaysAreMadeFor()
    {
        Assert.Equal([new(0, 0, 0), new(20 / 9f, 0, 7 / 9f), new(1064 / 243f, 0, 637 / 243f), new(6, 0, 3)],
            AgentComponent.MakeSmooth([new(0, 0, 0), new(3, 0, 0), new(3, 0, 3), new(6, 0, 3)]),
            (one, other) => Vector3.Distance(one, other) < 0.001f);
        foreach (var (x, y, angle) in ((float, float, float)[])[(1, 1, 45), (1, -1, -225), (1, 0, 0), (-1, 0, 180),
            (0, 1, 90), (0, -1, 270)])
            Assert.Equal(angle, AgentComponent.HorizontalAngle(0, 0, x, y), 0.01f);
        var heap = new Heap();
        Area.Node[] nodes = [new() { F = 5 }, new() { F = 3 }, new() { F = 3 }];
        foreach (var node in nodes) heap.Manager("insert", node);
        Assert.Same(nodes[2], heap.openList[0]);
        heap.Manager("remove0", nodes[2]);
        Assert.Equal([3, 5], heap.heapList);
    }
}
