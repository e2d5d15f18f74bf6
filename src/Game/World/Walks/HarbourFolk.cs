using System.Numerics;

namespace Velmora.Game;

/// <summary>The townspeople of the quay: some of them have errands there today, others tomorrow.</summary>
[Scripted]
public static class HarbourFolk
{
    const int strolling = 4;
    /// <summary>City walkers have this layer, so that others see them coming.</summary>
    public const int People = 8;
    const int quay = 9, things = 10, standing = 11;

    // Those who have something to say.
    static readonly int[] folk = [8201, 8021, 9036, 9027, 8202, 9055, 9037];
    static readonly Vector3 sea = new(0, 0, -100), viewer = new(0, 0, 100);
    static readonly Errand[] errands =
    [
        new(new(10.5f, 0, 0.5f), new(10, 0, -2), Seconds: 12), new(new(8.5f, 0, 0.5f), new(8, 0, -2), Seconds: 12),
        new(new(3.5f, 0, -0.5f), new(3.1f, 0, -4)), new(new(1.5f, 0, 0.5f), new(1.2f, 0, -1)),
        new(new(-3.5f, 0, -1.5f), sea), new(new(-5.5f, 0, -1.5f), sea, "Idle"), new(new(-8.5f, 0, -1.5f), sea, Seconds: 14),
        new(new(-10.5f, 0, 0.5f), viewer), new(new(-0.5f, 0, 1.5f), viewer, "Victory", 3), new(new(-14.5f, 0, 0.5f), sea, Seconds: 5),
        new(new(14.5f, 0, 0.5f), sea, Seconds: 5),
    ];

    /// <summary>Tells where one can walk on the quay, and sends people out.</summary>
    /// <param name="come">Brings a figure.</param>
    public static void Open(Node place, Node city, Action<int, Action<Node>> come)
    {
        Lay(place);
        var free = errands.ToList();
        for (var i = 0; i < strolling; i++)
        {
            var who = folk[(TimeInfo.GameDay.DayOfYear * strolling + i) % folk.Length];
            var start = errands[RandUtils.Rand(0, errands.Length)].At;
            come(who, node =>
            {
                node.Position = start;
                Stroll(node, free);
                if (city.IsAlive) StoryTeller.Instance.Introduce(node, who, city);
            });
        }
    }

    /// <summary>Lets somebody go about errands that nobody else has.</summary>
    public static void Stroll(Node node, List<Errand> free)
    {
        new Node("Body", node) { Layer = People }.Add(new Collider { Centre = new(0, 0.8f, 0), Size = new(0.6f, 1.6f, 0.6f) });
        node.Add(new Errands { Free = free });
    }

    /// <summary>Somebody who stays where he is, and makes a movement of his own every so many seconds.</summary>
    public static void Stand(Node person, string movement, float rest)
    {
        person.Add(new NpcIdleAct { anim = movement, idleTime = rest });
        MakeWayFor(person);
    }

    /// <summary>The planks from the wall to the viewer, with whatever stands on them.</summary>
    public static void Lay(Node place)
    {
        const int wide = 32, deep = 5;
        var corner = new Vector3(-wide / 2, 0, -2);
        var blocks = new Node("Blocks", place);
        Block(blocks, quay, corner + new Vector3(wide / 2f, -0.5f, deep / 2f), new(wide, 1, deep));
        // Nobody touches these by touching the picture.
        if (LookForCamera.Viewer is { } eye) eye.Mask &= ~(1 << People | 1 << quay | 1 << things | 1 << standing);
        // The soft shadows tell where things stand.
        foreach (var spot in World.Current.Scenes.Active.Roots.SelectMany(root => root.Tree())
            .Where(node => node.Name == "Spot" && node.Get<Board>() is not null).ToArray())
            Block(blocks, things, spot.Position with { Y = 0.5f },
                new(Side(spot.Get<Board>()!.Size.X), 1, Side(spot.Get<Board>()!.Size.Y)));
        var ways = new Node("Ways", place) { LocalPosition = corner }.Add(new PathfindingEngine
        {
            area = new(wide, deep, 1, 2), dynamicObstacle = true,
            walkableLayer = 1 << quay, obstacleLayer = 1 << things, dynamicObstacleLayer = 1 << standing, agentLayer = 1 << People,
        });
        // Once the ground is known they would only be in the way of whoever touches a house.
        ways.GenerateStaticMap();
        blocks.DestroyNow();
    }

    // A shadow reaches a little farther than its thing.
    static float Side(float shadow) => MathF.Max((shadow - 0.3f) * 2 / 3, 0.1f);

    static void Block(Node place, int layer, Vector3 at, Vector3 size) =>
        new Node("Block", place) { LocalPosition = at, Layer = layer }.Add(new Collider { Size = size });

    /// <summary>People with errands make way for him. His place is wider than a cell of the ground, or it might lie between two.</summary>
    public static void MakeWayFor(Node person) =>
        new Node("Place", person) { Layer = standing }.Add(new Collider { Centre = new(0, 0.5f, 0), Size = new(1.5f, 1, 1.5f) });
}
