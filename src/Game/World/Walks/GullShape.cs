using System.Numerics;

namespace Velmora.Game;

/// <summary>What a gull looks like, made once.</summary>
static class GullShape
{
    static readonly Vector3 white = new(0.97f, 0.97f, 0.95f), grey = new(0.62f, 0.68f, 0.76f), dark = new(0.16f, 0.17f, 0.22f),
        beak = new(0.96f, 0.62f, 0.16f);

    public static Mesh Body { get; } = MakeBody();
    public static Mesh Wing { get; } = MakeWing();

    static Mesh MakeBody()
    {
        const int sides = 8;
        (float Along, float Up, float Thick, Vector3 Colour)[] rings =
        [
            (-0.34f, 0.02f, 0.01f, dark), (-0.22f, 0.01f, 0.05f, white), (-0.05f, 0, 0.10f, white), (0.10f, 0.01f, 0.09f, white),
            (0.18f, 0.06f, 0.055f, white),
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
