using System.Numerics;

namespace Velmora.Art;

/// <summary>What stands in a place, sorted so that a ray soon finds what is in its way.</summary>
sealed class Obstacles
{
    /// <summary>What lies farther from the middle than this is a backdrop, and in nobody's light.</summary>
    public const float Reach = 28;
    const float cell = 0.8f;
    const int wide = (int)(2 * Reach / cell), high = 24;
    const float floor = -4;

    readonly List<(Vector3 Corner, Vector3 One, Vector3 Other)> triangles = [];
    readonly List<int>?[] cells = new List<int>?[wide * wide * high];

    public Obstacles(IEnumerable<ModelMesh> meshes)
    {
        foreach (var mesh in meshes)
            for (var i = 0; i < mesh.Indices.Count; i += 3)
            {
                Vector3 a = mesh.Vertices[mesh.Indices[i]].Position, b = mesh.Vertices[mesh.Indices[i + 1]].Position,
                    c = mesh.Vertices[mesh.Indices[i + 2]].Position;
                var (low, top) = (Place(Vector3.Min(a, Vector3.Min(b, c))), Place(Vector3.Max(a, Vector3.Max(b, c))));
                for (var x = Math.Max(low.X, 0); x <= Math.Min(top.X, wide - 1); x++)
                    for (var y = Math.Max(low.Y, 0); y <= Math.Min(top.Y, high - 1); y++)
                        for (var z = Math.Max(low.Z, 0); z <= Math.Min(top.Z, wide - 1); z++)
                            (cells[(x * high + y) * wide + z] ??= []).Add(triangles.Count);
                triangles.Add((a, b - a, c - a));
            }
    }

    static (int X, int Y, int Z) Place(Vector3 point) => ((int)MathF.Floor((point.X + Reach) / cell),
        (int)MathF.Floor((point.Y - floor) / cell), (int)MathF.Floor((point.Z + Reach) / cell));

    /// <summary>How far a ray gets, at most to its end.</summary>
    /// <param name="leaves">It may leave what it begins in.</param>
    public float Free(Vector3 from, Vector3 way, float end, bool leaves = true)
    {
        var at = Place(from);
        // Where the ray leaves the cell along each axis, and how far it is from one wall to the next.
        var (next, step) = (Vector3.Zero, Vector3.Zero);
        var corner = new Vector3(at.X * cell - Reach, at.Y * cell + floor, at.Z * cell - Reach);
        for (var axis = 0; axis < 3; axis++)
        {
            step[axis] = cell / MathF.Max(MathF.Abs(way[axis]), 1e-6f);
            next[axis] = (way[axis] > 0 ? corner[axis] + cell - from[axis] : from[axis] - corner[axis]) / cell * step[axis];
        }
        for (var (entered, nearest) = (0f, end); entered < end;)
        {
            if ((uint)at.X >= wide || (uint)at.Y >= high || (uint)at.Z >= wide) return end;
            foreach (var triangle in cells[(at.X * high + at.Y) * wide + at.Z] ?? none)
                nearest = MathF.Min(nearest, Hit(triangle, from, way, leaves));
            entered = MathF.Min(next.X, MathF.Min(next.Y, next.Z));
            if (nearest <= entered) return nearest;
            if (entered == next.X) { at.X += MathF.Sign(way.X); next.X += step.X; }
            else if (entered == next.Y) { at.Y += MathF.Sign(way.Y); next.Y += step.Y; }
            else { at.Z += MathF.Sign(way.Z); next.Z += step.Z; }
        }
        return end;
    }
    static readonly List<int> none = [];

    float Hit(int triangle, Vector3 from, Vector3 way, bool leaves)
    {
        var (corner, one, other) = triangles[triangle];
        var across = Vector3.Cross(way, other);
        var size = Vector3.Dot(one, across);
        if (leaves ? size < 1e-9f : MathF.Abs(size) < 1e-9f) return float.MaxValue;
        var u = Vector3.Dot(from - corner, across) / size;
        if (u is < 0 or > 1) return float.MaxValue;
        var up = Vector3.Cross(from - corner, one);
        var v = Vector3.Dot(way, up) / size;
        var away = Vector3.Dot(other, up) / size;
        return v < 0 || u + v > 1 || away < 0 ? float.MaxValue : away;
    }
}
