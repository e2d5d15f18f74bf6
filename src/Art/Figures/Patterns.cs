using System.Numerics;

namespace Velmora.Art;

/// <summary>Woven patterns: stripes and a side seam. The surface is cut, so every edge is crisp.</summary>
public static class Patterns
{
    public static void Apply(Workbench bench, Part part, string pattern, Paint second)
    {
        float scale = bench.Measures.Scale;
        switch (pattern)
        {
            case "stripes":
                float waist = bench.Skeleton.Position(Joint.Hips).Y;
                part.Stripes(point => Down(bench, point), waist - 0.16f * scale, waist + 0.46f * scale, 0.034f * scale, second);
                break;
            case "seam":
                part.Colour(point => MathF.Abs(point.Z) - 0.014f * scale + (MathF.Abs(point.X) > bench.Measures.HipWidth ? 0 : 1), second);
                break;
        }
    }

    /// <summary>Height for the trunk, and the way along the arm for sleeves, so that stripes run around both.</summary>
    static float Down(Workbench bench, Vector3 point)
    {
        var arm = point.X > 0 ? Joint.ArmL : Joint.ArmR;
        var shoulder = bench.Skeleton.Position(arm);
        float beyond = MathF.Abs(point.X) - MathF.Abs(shoulder.X);
        var direction = Vector3.Normalize(bench.Skeleton.Position(arm + 1) - shoulder);
        float onArm = shoulder.Y - Vector3.Dot(point - shoulder, direction);
        return beyond > 0 ? onArm : point.Y;
    }
}
