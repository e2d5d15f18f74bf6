using System.Numerics;

namespace Velmora.Game;

/// <summary>A gull: it comes over the water, sits down for a while, and flies off again.</summary>
public sealed class Gull : Component
{
    const float speed = 4.5f, outside = 22;

    /// <summary>Where nobody sits just now; shared by all gulls.</summary>
    public required List<Vector3> Perches { get; init; }

    TPathView flight = null!;
    Wings wings = null!;
    Vector3? perch;
    bool sits;
    float waits;

    protected override void OnCreated()
    {
        (wings, flight) = (Node.Add<Wings>(), Node.Add(new TPathView { speed = speed }));
        waits = RandUtils.Rand(0, 12);
        Node.LocalPosition = new(outside * 2, 0, 0);
    }

    protected override void OnFrame()
    {
        wings.Folded = sits;
        if (flight.path is not null && !flight.Arrived) return;
        if (flight.path is not null) Land();
        if ((waits -= Clock.Delta) <= 0) Leave();
    }

    void Land()
    {
        flight.path.IfAlive()?.Node.Destroy();
        (flight.path, flight.reset) = (null, true);
        sits = perch is not null;
        if (sits) Node.LocalPosition = perch!.Value;
        waits = RandUtils.Rand(4, sits ? 20 : 9);
        if (sits) Node.LocalAngles = new(0, RandUtils.Rand(0, 360), 0);
    }

    void Leave()
    {
        var side = RandUtils.Rand(0, 2) * 2 - 1;
        var far = new Vector3(outside * side, RandUtils.Rand(6, 11), RandUtils.Rand(-14, -5));
        Vector3[] way;
        if (sits)
        {
            way = [perch!.Value, perch.Value + new Vector3(2.5f * side, 1.4f, -0.6f), new(11 * side, 5.5f, -5), far];
            Perches.Add(perch.Value);
            perch = null;
        }
        else if (Perches.Count > 0 && RandUtils.Rand(0, 3) > 0)
        {
            perch = Perches[RandUtils.Rand(0, Perches.Count)];
            Perches.Remove(perch.Value);
            way = [far, new((far.X + perch.Value.X) / 2, 7, -7), perch.Value + new Vector3(2 * side, 1.3f, -0.8f), perch.Value];
        }
        else way = [far, new(9 * side, 8, -9), new(-3 * side, 6.4f, -6), new(-outside * side, 9, -10)];
        sits = false;
        Node.LocalPosition = way[0];
        flight.path = TPath.Lay(Node.Parent!, way);
    }
}

/// <summary>The body of a gull, and its wings, which beat for a while and then glide.</summary>
public sealed class Wings : Component
{
    const float beat = 9, swing = 32, calm = 6, folded = 0.3f;

    Node left = null!, right = null!;
    int phase;

    public bool Folded { get; set; }

    protected override void OnCreated()
    {
        Node.Add(new Prop { SharedMesh = GullShape.Body });
        (left, right, phase) = (Wing(1), Wing(-1), RandUtils.Rand(0, 7));
    }

    Node Wing(int side)
    {
        var wing = new Node("Wing", Node) { LocalPosition = new(0.05f * side, 0.04f, 0), LocalScale = new(side, 1, 1) };
        wing.Add(new Prop { SharedMesh = GullShape.Wing });
        return wing;
    }

    protected override void OnFrame()
    {
        var time = Clock.Swing + phase;
        var effort = Folded ? 0 : Math.Clamp(MathF.Sin(time * 0.7f) * 2 + 1, 0.12f, 1);
        var angle = Folded ? -12 : swing * effort * MathF.Sin(time * beat) + calm;
        (left.LocalAngles, right.LocalAngles) = (new(0, 0, angle), new(0, 0, -angle));
        var span = Folded ? folded : 1;
        (left.LocalScale, right.LocalScale) = (new(span, 1, 1), new(-span, 1, 1));
    }
}

/// <summary>A young gull who hopes for a fish: it flies after somebody, and sits down on his hat when he stands.</summary>
public sealed class YoungGull : Component
{
    const float size = 0.5f, slow = 0.25f;

    public required Node Friend { get; init; }
    Vector3 last;
    float still;

    protected override void OnCreated()
    {
        (Node.LocalScale, Node.Position) = (new(size), Friend.Position + new Vector3(-3, 5, -3));
        Node.Add<Wings>();
        Node.Add(new SmoothFollow { target = Friend, distance = 0.02f, height = 1.74f, damping = 2.5f, smoothRotation = false });
    }

    protected override void OnFrame()
    {
        if (!Friend.IsAlive) { Node.Destroy(); return; }
        if (Clock.Delta > 0) still = Vector3.Distance(Node.Position, last) < slow * Clock.Delta ? still + Clock.Delta : 0;
        last = Node.Position;
        Node.Get<Wings>()!.Folded = still > slow;
        // There it looks where he looks.
        if (still > slow) Node.Rotation = Friend.Rotation;
    }
}
