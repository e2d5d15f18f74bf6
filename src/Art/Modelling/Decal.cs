using System.Numerics;

namespace Velmora.Art;

/// <summary>A flat drawing laid onto clay from the front: eyes, brows, mouths, scars. No texture is needed.</summary>
public static class Decal
{
    /// <summary>A filled outline around a middle point; the outline gives the distance for each angle.</summary>
    public static Part Shape(Sculpture clay, Vector2 middle, Func<float, Vector2> outline, float lift, Paint paint, int steps = 18)
    {
        var part = new Part();
        int centre = part.AddPoint(Project(clay, middle, lift));
        for (int step = 0; step < steps; step++)
        {
            part.AddPoint(Project(clay, middle + outline(step * MathF.Tau / steps), lift));
            part.Triangles.Add(new Part.Triangle(centre, 1 + step, 1 + (step + 1) % steps, paint));
        }

        return part;
    }

    public static Part Oval(Sculpture clay, Vector2 middle, float halfWidth, float halfHeight, float lift, Paint paint, float tilt = 0)
    {
        var (sin, cos) = MathF.SinCos(tilt);
        return Shape(clay, middle, Outline, lift, paint);

        Vector2 Outline(float angle)
        {
            var point = new Vector2(MathF.Cos(angle) * halfWidth, MathF.Sin(angle) * halfHeight);
            return new Vector2(point.X * cos - point.Y * sin, point.X * sin + point.Y * cos);
        }
    }

    /// <summary>A brush stroke along a path; its width may change on the way.</summary>
    public static Part Stroke(
        Sculpture clay, Func<float, Vector2> path, Func<float, float> halfWidth, float lift, Paint paint, int steps = 8)
    {
        var part = new Part();
        for (int step = 0; step <= steps; step++)
        {
            float t = step / (float)steps;
            var along = Vector2.Normalize(path(t + 0.01f) - path(t - 0.01f));
            var across = new Vector2(-along.Y, along.X) * halfWidth(t);
            part.AddPoint(Project(clay, path(t) + across, lift));
            part.AddPoint(Project(clay, path(t) - across, lift));
        }

        for (int step = 0; step < steps; step++)
        {
            int here = step * 2;
            part.AddQuad(here, here + 1, here + 3, here + 2, paint);
        }

        return part;
    }

    static Vector3 Project(Sculpture clay, Vector2 at, float lift)
    {
        var start = new Vector3(at, 2);
        var hit = clay.Hit(start, -Vector3.UnitZ, 4) ?? new Vector3(at, 0);
        return hit + clay.Normal(hit) * lift;
    }
}
