using System.Numerics;
using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>One point of a mesh.</summary>
/// <param name="Colour">Red, green, blue, and how open the place is to the sky.</param>
/// <param name="Surface">Shine and glow; on pictures the place in the texture.</param>
[StructLayout(LayoutKind.Sequential)]
public record struct Point(Vector3 Position, Vector3 Normal, Vector4 Colour, Vector2 Surface) : IPlaced
{
    readonly Vector3 IPlaced.Place => Position;
    /// <summary>The colour in four bytes. Meshes are most of what a full place keeps in memory.</summary>
    internal uint Paint = Quads.Pack(Colour);
    public Vector4 Colour { readonly get => Quads.Unpack(Paint); set => Paint = Quads.Pack(value); }
}

/// <summary>Which joints pull a point, and how strongly.</summary>
public readonly record struct Pull(byte A, byte B, byte C, byte D, Vector4 Weights)
{
    /// <summary>From 0, pulled alike, to 1, by other joints.</summary>
    internal float Apart(in Pull other)
    {
        if (Weights.X > 0.99f && other.Weights.X > 0.99f) return A == other.A ? 0 : 1;
        var shared = 0f;
        for (var i = 0; i < 4; i++)
            for (var j = 0; j < 4; j++) if (this[i] == other[j]) shared += MathF.Min(Weights[i], other.Weights[j]);
        return MathF.Max(0, 1 - shared);
    }

    byte this[int place] => place switch { 0 => A, 1 => B, 2 => C, _ => D };
}

/// <summary>Triangles with colours. Their front runs counter-clockwise as it is seen.</summary>
public sealed partial class Mesh(Point[] points, int[] triangles, Pull[]? pulls = null, Matrix4x4[]? rest = null) : Asset
{
    public Point[] Points => points;
    public int[] Triangles => triangles;
    /// <summary>For each point, when joints move it.</summary>
    public Pull[]? Pulls => pulls;
    /// <summary>For each joint, from the mesh into the joint at rest.</summary>
    public Matrix4x4[]? Rest => rest;
    /// <summary>Grows when points have changed.</summary>
    public int Version { get; private set; }

    public Bounds Bounds { get; private set; } = Bounds.Around(points);

    /// <summary>Call it after writing into <see cref="Points"/>.</summary>
    public void Changed()
    {
        Bounds = Bounds.Around(points);
        Version++;
    }

    /// <summary>It has all its points from afar, too.</summary>
    public bool StaysWhole { get; set; }

    public Mesh Copy() => new([.. points], triangles, pulls, rest) { Name = Name };
}

/// <summary>An upright box given by its corners.</summary>
public readonly record struct Bounds(Vector3 Low, Vector3 High)
{
    public Vector3 Centre => (Low + High) / 2;
    public Vector3 Size => High - Low;

    public static Bounds Around(ReadOnlySpan<Point> points)
    {
        if (points.Length == 0) return default;
        var (low, high) = (points[0].Position, points[0].Position);
        foreach (ref readonly var point in points) (low, high) = (Vector3.Min(low, point.Position), Vector3.Max(high, point.Position));
        return new(low, high);
    }

    /// <summary>The upright box around this one after it was moved.</summary>
    public Bounds Moved(in Matrix4x4 place)
    {
        var centre = Vector3.Transform(Centre, place);
        var half = Size / 2;
        var reach = Vector3.Abs(new Vector3(place.M11, place.M12, place.M13)) * half.X
            + Vector3.Abs(new Vector3(place.M21, place.M22, place.M23)) * half.Y
            + Vector3.Abs(new Vector3(place.M31, place.M32, place.M33)) * half.Z;
        return new(centre - reach, centre + reach);
    }

    /// <summary>How far along a ray it is met; null when the ray misses it.</summary>
    public float? Hit(Ray ray)
    {
        var (first, last) = (0f, float.PositiveInfinity);
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(ray.Direction[axis]) < 1e-9f)
            {
                if (ray.Origin[axis] < Low[axis] || ray.Origin[axis] > High[axis]) return null;
                continue;
            }
            var (a, b) = ((Low[axis] - ray.Origin[axis]) / ray.Direction[axis], (High[axis] - ray.Origin[axis]) / ray.Direction[axis]);
            (first, last) = (MathF.Max(first, MathF.Min(a, b)), MathF.Min(last, MathF.Max(a, b)));
        }
        return first <= last ? first : null;
    }
}
