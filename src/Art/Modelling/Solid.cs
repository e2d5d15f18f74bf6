using System.Numerics;

namespace Velmora.Art;

/// <summary>A simple shape described by its signed distance: negative inside, positive outside.</summary>
public abstract class Solid
{
    public abstract float Distance(Vector3 point);

    public abstract Vector3 Centre { get; }

    /// <summary>Radius of a sphere around <see cref="Centre"/> that holds the whole shape.</summary>
    public abstract float Reach { get; }
}

/// <summary>An ellipsoid, optionally turned.</summary>
public sealed class Ball(Vector3 centre, Vector3 radii, Quaternion? turn = null) : Solid
{
    readonly Quaternion back = Quaternion.Inverse(turn ?? Quaternion.Identity);
    readonly bool tilted = turn.HasValue;

    public Ball(Vector3 centre, float radius) : this(centre, new Vector3(radius)) { }

    public override Vector3 Centre => centre;
    public override float Reach => MathF.Max(radii.X, MathF.Max(radii.Y, radii.Z));

    public override float Distance(Vector3 point)
    {
        var local = point - centre;
        if (tilted) local = Vector3.Transform(local, back);
        var scaled = local / radii;
        float outer = scaled.Length();
        float inner = (scaled / radii).Length();
        return inner < 1e-6f ? -MathF.Min(radii.X, MathF.Min(radii.Y, radii.Z)) : outer * (outer - 1) / inner;
    }
}

/// <summary>A capsule whose radius changes from one end to the other: arms, legs, locks of hair, tentacles.</summary>
public sealed class Limb(Vector3 from, Vector3 to, float fromRadius, float toRadius) : Solid
{
    readonly Vector3 along = to - from;
    readonly float lengthSquared = MathF.Max(1e-9f, (to - from).LengthSquared());

    public override Vector3 Centre => (from + to) / 2;
    public override float Reach => along.Length() / 2 + MathF.Max(fromRadius, toRadius);

    public override float Distance(Vector3 point)
    {
        var offset = point - from;
        float t = Math.Clamp(Vector3.Dot(offset, along) / lengthSquared, 0, 1);
        return (offset - along * t).Length() - (fromRadius + (toRadius - fromRadius) * t);
    }
}

/// <summary>A box with rounded edges, optionally turned.</summary>
public sealed class Block(Vector3 centre, Vector3 halfSize, float rounding, Quaternion? turn = null) : Solid
{
    readonly Quaternion back = Quaternion.Inverse(turn ?? Quaternion.Identity);
    readonly Vector3 core = Vector3.Max(halfSize - new Vector3(rounding), new Vector3(0.0005f));

    public override Vector3 Centre => centre;
    public override float Reach => halfSize.Length();

    public override float Distance(Vector3 point)
    {
        var beyond = Vector3.Abs(Vector3.Transform(point - centre, back)) - core;
        float outside = Vector3.Max(beyond, Vector3.Zero).Length();
        float inside = MathF.Min(0, MathF.Max(beyond.X, MathF.Max(beyond.Y, beyond.Z)));
        return outside + inside - rounding;
    }
}
