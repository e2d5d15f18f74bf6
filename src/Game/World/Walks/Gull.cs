using System.Numerics;

namespace Velmora.Game;

/// <summary>A gull: it comes over the water, sits down for a while, and flies off again.</summary>
public sealed class Gull : Component
{
    const float speed = 4.5f, outside = 22, beat = 9, swing = 32, calm = 6, folded = 0.3f;

    /// <summary>Where nobody sits just now; shared by all gulls.</summary>
    public required List<Vector3> Perches { get; init; }

    TPathView flight = null!;
    Vector3? perch;
    bool sits;
    float waits, time;
    Node left = null!, right = null!;

    protected override void OnCreated()
    {
        Node.Add(new Prop { SharedMesh = GullShape.Body });
        (left, right, flight) = (Wing(1), Wing(-1), Node.Add(new TPathView { speed = speed }));
        (waits, time) = (RandUtils.Rand(0, 12), RandUtils.Rand(0, 7));
        Node.LocalPosition = new(outside * 2, 0, 0);
    }

    Node Wing(int side)
    {
        var wing = new Node("Wing", Node) { LocalPosition = new(0.05f * side, 0.04f, 0), LocalScale = new(side, 1, 1) };
        wing.Add(new Prop { SharedMesh = GullShape.Wing });
        return wing;
    }

    protected override void OnFrame()
    {
        time += Clock.Delta;
        Flap();
        if (flight.path is not null && !flight.Arrived) return;
        if (flight.path is not null) Land();
        if ((waits -= Clock.Delta) <= 0) Leave();
    }

    void Flap()
    {
        // It beats its wings for a while, then glides.
        var effort = sits ? 0 : Math.Clamp(MathF.Sin(time * 0.7f) * 2 + 1, 0.12f, 1);
        var angle = sits ? -12 : swing * effort * MathF.Sin(time * beat) + calm;
        (left.LocalAngles, right.LocalAngles) = (new(0, 0, angle), new(0, 0, -angle));
        var span = sits ? folded : 1;
        (left.LocalScale, right.LocalScale) = (new(span, 1, 1), new(-span, 1, 1));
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

/// <summary>What a gull looks like, made once.</summary>
static class GullShape
{
    static readonly Vector3 white = new(0.97f, 0.97f, 0.95f), grey = new(0.62f, 0.68f, 0.76f), dark = new(0.16f, 0.17f, 0.22f), beak = new(0.96f, 0.62f, 0.16f);

    public static Mesh Body { get; } = MakeBody();
    public static Mesh Wing { get; } = MakeWing();

    static Mesh MakeBody()
    {
        const int sides = 8;
        (float Along, float Up, float Thick, Vector3 Colour)[] rings =
        [
            (-0.34f, 0.02f, 0.01f, dark), (-0.22f, 0.01f, 0.05f, white), (-0.05f, 0, 0.10f, white), (0.10f, 0.01f, 0.09f, white), (0.18f, 0.06f, 0.055f, white),
            (0.25f, 0.09f, 0.065f, white), (0.31f, 0.08f, 0.03f, white), (0.32f, 0.075f, 0.025f, beak), (0.41f, 0.06f, 0.004f, beak),
        ];
        var (points, triangles) = (new List<Point>(), new List<int>());
        foreach (var ring in rings)
            for (var side = 0; side < sides; side++)
            {
                var (up, across) = MathF.SinCos(side * MathF.Tau / sides);
                var away = new Vector3(across, up, 0);
                points.Add(new(away * ring.Thick + new Vector3(0, ring.Up, ring.Along), away, new(ring.Colour, 1), default));
            }
        for (var ring = 0; ring < rings.Length - 1; ring++)
            for (var side = 0; side < sides; side++)
            {
                var (a, b) = (ring * sides + side, ring * sides + (side + 1) % sides);
                Face(triangles, a, b, b + sides, a + sides);
            }
        return new([.. points], [.. triangles]);
    }

    static Mesh MakeWing()
    {
        (Vector3 At, Vector3 Colour)[] corners =
        [
            (new(0, 0, 0.10f), grey), (new(0, 0, -0.12f), white), (new(0.34f, 0.05f, 0.13f), grey), (new(0.32f, 0.05f, -0.09f), white),
            (new(0.60f, 0.02f, 0.04f), grey), (new(0.56f, 0.02f, -0.10f), dark), (new(0.78f, -0.02f, -0.12f), dark),
        ];
        List<int> triangles = [];
        Face(triangles, 0, 1, 3, 2);
        Face(triangles, 2, 3, 5, 4);
        Face(triangles, 4, 5, 6, 6);
        return new([.. corners.Select(corner => new Point(corner.At, Vector3.UnitY, new(corner.Colour, 1), default))], [.. triangles]);
    }

    // It is seen from both sides.
    static void Face(List<int> triangles, int a, int b, int c, int d) => triangles.AddRange([a, b, c, a, c, b, a, c, d, a, d, c]);
}
