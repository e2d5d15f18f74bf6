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

    /// <summary>So many triangles are tried at once.</summary>
    static readonly int together = Vector<float>.Count;

    /// <summary>
    /// The triangles in each cell, each as a corner and the ways from it to the two others. Nine rows hold the first few, a number of
    /// each in every row, then come the next; the last are filled up with triangles that have no size.
    /// </summary>
    readonly float[]?[] cells;

    public Obstacles(IEnumerable<ModelMesh> meshes)
    {
        var sorted = new List<(Vector3 Corner, Vector3 One, Vector3 Other)>?[wide * wide * high];
        foreach (var mesh in meshes)
            for (var i = 0; i < mesh.Indices.Count; i += 3)
            {
                Vector3 a = mesh.Vertices[mesh.Indices[i]].Position, b = mesh.Vertices[mesh.Indices[i + 1]].Position,
                    c = mesh.Vertices[mesh.Indices[i + 2]].Position;
                var (low, top) = (Place(Vector3.Min(a, Vector3.Min(b, c))), Place(Vector3.Max(a, Vector3.Max(b, c))));
                for (var x = Math.Max(low.X, 0); x <= Math.Min(top.X, wide - 1); x++)
                    for (var y = Math.Max(low.Y, 0); y <= Math.Min(top.Y, high - 1); y++)
                        for (var z = Math.Max(low.Z, 0); z <= Math.Min(top.Z, wide - 1); z++)
                            (sorted[(x * high + y) * wide + z] ??= []).Add((a, b - a, c - a));
            }
        cells = Array.ConvertAll(sorted, triangles => triangles is null ? null : Rows(triangles));
    }

    static float[] Rows(List<(Vector3 Corner, Vector3 One, Vector3 Other)> triangles)
    {
        var rows = new float[(triangles.Count + together - 1) / together * together * 9];
        foreach (var (i, (corner, one, other)) in triangles.Index())
        {
            var first = i / together * together * 9 + i % together;
            for (var axis = 0; axis < 3; axis++)
                (rows[first + axis * together], rows[first + (axis + 3) * together], rows[first + (axis + 6) * together])
                    = (corner[axis], one[axis], other[axis]);
        }
        return rows;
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
            if (cells[(at.X * high + at.Y) * wide + at.Z] is { } triangles)
                nearest = MathF.Min(nearest, Nearest(triangles, from, way, leaves));
            entered = MathF.Min(next.X, MathF.Min(next.Y, next.Z));
            if (nearest <= entered) return nearest;
            if (entered == next.X) { at.X += MathF.Sign(way.X); next.X += step.X; }
            else if (entered == next.Y) { at.Y += MathF.Sign(way.Y); next.Y += step.Y; }
            else { at.Z += MathF.Sign(way.Z); next.Z += step.Z; }
        }
        return end;
    }

    /// <summary>How far the nearest of them is along a ray; very far when it meets none.</summary>
    static float Nearest(float[] triangles, Vector3 from, Vector3 way, bool leaves)
    {
        var (wayX, wayY, wayZ) = (new Vector<float>(way.X), new Vector<float>(way.Y), new Vector<float>(way.Z));
        var (fromX, fromY, fromZ) = (new Vector<float>(from.X), new Vector<float>(from.Y), new Vector<float>(from.Z));
        var (none, flat) = (new Vector<float>(float.MaxValue), new Vector<float>(1e-9f));
        var nearest = none;
        for (var rows = triangles.AsSpan(); rows.Length > 0; rows = rows[(together * 9)..])
        {
            var (oneX, oneY, oneZ) = (Row(rows, 3), Row(rows, 4), Row(rows, 5));
            var (otherX, otherY, otherZ) = (Row(rows, 6), Row(rows, 7), Row(rows, 8));
            var (acrossX, acrossY, acrossZ) = (wayY * otherZ - wayZ * otherY, wayZ * otherX - wayX * otherZ, wayX * otherY - wayY * otherX);
            var size = oneX * acrossX + oneY * acrossY + oneZ * acrossZ;
            var (x, y, z) = (fromX - Row(rows, 0), fromY - Row(rows, 1), fromZ - Row(rows, 2));
            var (upX, upY, upZ) = (y * oneZ - z * oneY, z * oneX - x * oneZ, x * oneY - y * oneX);
            var u = (x * acrossX + y * acrossY + z * acrossZ) / size;
            var v = (wayX * upX + wayY * upY + wayZ * upZ) / size;
            var away = (otherX * upX + otherY * upY + otherZ * upZ) / size;
            var met = Vector.GreaterThanOrEqual(leaves ? size : Vector.Abs(size), flat)
                & Vector.GreaterThanOrEqual(Vector.Min(u, Vector.Min(v, away)), Vector<float>.Zero)
                & Vector.LessThanOrEqual(u + v, Vector<float>.One);
            nearest = Vector.Min(nearest, Vector.ConditionalSelect(met, away, none));
        }
        var least = float.MaxValue;
        for (var i = 0; i < together; i++) least = MathF.Min(least, nearest[i]);
        return least;
    }

    static Vector<float> Row(ReadOnlySpan<float> rows, int row) => new(rows[(row * together)..]);
}
