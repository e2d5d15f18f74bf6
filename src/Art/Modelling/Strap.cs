using System.Numerics;

namespace Velmora.Art;

/// <summary>A band laid around clay: belts, sashes, cuffs, headbands, bandoliers, the string of an eye patch.</summary>
public static class Strap
{
    /// <param name="centre">A point inside the clay.</param>
    /// <param name="axis">The direction the band goes around.</param>
    public static Part Around(Sculpture clay, Vector3 centre, Vector3 axis, float width, float thickness, Paint paint, int steps = 22)
    {
        axis = Vector3.Normalize(axis);
        var part = new Part { Skin = clay.Weights };
        var helper = MathF.Abs(axis.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX;
        var right = Vector3.Normalize(Vector3.Cross(helper, axis));
        var front = Vector3.Cross(axis, right);

        // Across the band: hidden edge, outer edge, outer edge, hidden edge.
        (float Across, float Lift)[] section = [(-0.5f, -0.4f), (-0.46f, 1), (0.46f, 1), (0.5f, -0.4f)];
        for (int step = 0; step < steps; step++)
        {
            float angle = step * MathF.Tau / steps;
            var outward = right * MathF.Cos(angle) + front * MathF.Sin(angle);
            foreach (var (across, lift) in section)
            {
                var line = centre + axis * across * width;
                var surface = clay.Hit(line + outward * 0.9f, -outward, 0.9f) ?? line;
                part.AddPoint(surface + outward * thickness * lift);
            }
        }

        for (int step = 0; step < steps; step++)
        {
            int here = step * section.Length, there = (step + 1) % steps * section.Length;
            for (int strip = 0; strip < section.Length - 1; strip++)
                part.AddQuad(here + strip, here + strip + 1, there + strip + 1, there + strip, paint);
        }

        return part.FaceOut();
    }
}
