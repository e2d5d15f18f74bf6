using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Things made on a lathe: barrels, poles, handles, domes, masts. The profile runs from one end to the other;
/// open ends are closed, because only a closed surface knows its outside.
/// </summary>
public static class Turned
{
    public readonly record struct Ring(float Along, float Radius, Paint Paint);

    /// <param name="place">Moves a point from lathe space (the axis is +Y) to where it belongs.</param>
    public static Part Build(IReadOnlyList<Ring> profile, int sides, Func<Vector3, Vector3> place)
    {
        var part = new Part();
        profile = [profile[0] with { Radius = 0 }, .. profile, profile[^1] with { Radius = 0 }];
        // Where the axis is met there is only one point.
        var points = new int[profile.Count, sides];
        for (int ring = 0; ring < profile.Count; ring++)
        {
            var (along, radius, _) = profile[ring];
            for (int side = 0; side < sides; side++)
            {
                float angle = side * MathF.Tau / sides;
                points[ring, side] = radius < 0.0002f && side > 0 ? points[ring, 0]
                    : part.AddPoint(place(new Vector3(MathF.Cos(angle) * radius, along, MathF.Sin(angle) * radius)));
            }
        }

        for (int ring = 0; ring < profile.Count - 1; ring++)
        {
            for (int side = 0; side < sides; side++)
            {
                int next = (side + 1) % sides;
                var (a, b, c, d) = (points[ring, side], points[ring + 1, side], points[ring + 1, next], points[ring, next]);
                if (b != c) part.Triangles.Add(new(a, b, c, profile[ring].Paint));
                if (a != d) part.Triangles.Add(new(a, c, d, profile[ring].Paint));
            }
        }

        return part.FaceOut();
    }

    /// <summary>A pole between two points with flat ends.</summary>
    public static Part Pole(Vector3 from, Vector3 to, float fromRadius, float toRadius, int sides, Paint paint)
    {
        float length = Vector3.Distance(from, to);
        Ring[] profile = [new(0, fromRadius, paint), new(length, toRadius, paint)];
        return Build(profile, sides, Along(from, to));
    }

    /// <summary>Places lathe space so that its axis runs from one point towards another.</summary>
    public static Func<Vector3, Vector3> Along(Vector3 from, Vector3 to)
    {
        var axis = Vector3.Normalize(to - from);
        var helper = MathF.Abs(axis.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitZ;
        var right = Vector3.Normalize(Vector3.Cross(axis, helper));
        var front = Vector3.Cross(right, axis);
        return point => from + right * point.X + axis * point.Y + front * point.Z;
    }
}
