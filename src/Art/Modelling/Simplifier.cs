using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Removes points where a surface is nearly flat and evenly painted. Every point remembers the planes it
/// once touched; an edge may shrink to one point as long as that point stays close to all of them.
/// Borders between colours count as planes too, so patterns keep their shape.
/// </summary>
public sealed class Simplifier
{
    /// <summary>How much more a colour border resists than the surface itself.</summary>
    const float BorderStrength = 3;

    /// <summary>The summed squared distance to a set of planes, as a function of the place.</summary>
    readonly record struct Planes(Vector4 RowX, Vector4 RowY, Vector4 RowZ, Vector4 RowW)
    {
        public static Planes Through(Vector3 point, Vector3 normal, float strength = 1)
        {
            var plane = new Vector4(normal, -Vector3.Dot(normal, point));
            var scaled = plane * strength;
            return new Planes(scaled * plane.X, scaled * plane.Y, scaled * plane.Z, scaled * plane.W);
        }

        public static Planes operator +(Planes a, Planes b) => new(a.RowX + b.RowX, a.RowY + b.RowY, a.RowZ + b.RowZ, a.RowW + b.RowW);

        public float ErrorAt(Vector3 p)
        {
            var point = new Vector4(p, 1);
            return Vector4.Dot(
                point,
                new Vector4(Vector4.Dot(RowX, point), Vector4.Dot(RowY, point), Vector4.Dot(RowZ, point), Vector4.Dot(RowW, point)));
        }
    }

    readonly List<Part.Triangle> triangles;
    readonly List<Vector3> places;
    readonly Vector3[] normals;
    readonly Sculpture shape;
    readonly float limit;
    readonly float longest;
    readonly Planes[] sums;
    readonly List<int>[] faces;
    readonly int[] changes;
    readonly bool[] removed;
    readonly List<int> around = [], beyond = [];
    readonly PriorityQueue<(int From, int To, int Changes, Vector3 Target), float> waiting = new();

    Simplifier(Part part, Sculpture clay, float tolerance, float longestEdge)
    {
        (triangles, places, shape, limit, longest) = (part.Triangles, part.Points, clay, tolerance * tolerance, longestEdge);
        normals = part.Points.Select(clay.Normal).ToArray();
        sums = new Planes[places.Count];
        changes = new int[places.Count];
        removed = new bool[triangles.Count];
        faces = places.Select(_ => new List<int>(8)).ToArray();
    }

    /// <param name="tolerance">How far the surface may move, in metres.</param>
    /// <param name="longestEdge">Keeps enough points for bending and for smooth outlines.</param>
    public static void Run(Part part, Sculpture clay, float tolerance, float longestEdge)
    {
        var work = new Simplifier(part, clay, tolerance, longestEdge);
        work.CollectPlanes();
        work.Shrink();
        var kept = part.Triangles.Where((_, face) => !work.removed[face]).ToList();
        part.Triangles.Clear();
        part.Triangles.AddRange(kept);
        part.DropUnusedPoints();
    }

    void CollectPlanes()
    {
        var edges = new Dictionary<(int, int), Paint>(triangles.Count * 3);
        for (int face = 0; face < triangles.Count; face++)
        {
            var t = triangles[face];
            var plane = Planes.Through(places[t.A], Normal(places[t.A], places[t.B], places[t.C]));
            foreach (var (from, to) in (ReadOnlySpan<(int, int)>)[(t.A, t.B), (t.B, t.C), (t.C, t.A)])
            {
                sums[from] += plane;
                faces[from].Add(face);
                if (edges.TryGetValue((to, from), out var otherPaint) && otherPaint != t.Paint)
                {
                    // A wall that stands on the border, upright to the surface.
                    var wall = Vector3.Cross(places[to] - places[from], normals[from]);
                    if (wall.LengthSquared() > 1e-12f)
                    {
                        var border = Planes.Through(places[from], Vector3.Normalize(wall), BorderStrength);
                        sums[from] += border;
                        sums[to] += border;
                    }
                }

                edges[(from, to)] = t.Paint;
            }
        }

        foreach (var (from, to) in edges.Keys)
            if (from < to) Offer(from, to);
    }

    void Shrink()
    {
        while (waiting.TryDequeue(out var edge, out _))
        {
            if (changes[edge.From] + changes[edge.To] == edge.Changes && CanMerge(edge.From, edge.To, edge.Target))
                Merge(edge.From, edge.To, edge.Target);
        }
    }

    /// <summary>Puts an edge in the queue with the best place for the one point that would remain.</summary>
    void Offer(int a, int b)
    {
        var (pointA, pointB) = (places[a], places[b]);
        float length = Vector3.Distance(pointA, pointB);
        if (length > longest) return;
        var planes = sums[a] + sums[b];
        var middle = (pointA + pointB) / 2;
        var best = middle - (normals[a] + normals[b]) / 2 * shape.Distance(middle);
        float error = planes.ErrorAt(best);
        foreach (var end in (ReadOnlySpan<Vector3>)[pointA, pointB])
        {
            float atEnd = planes.ErrorAt(end);
            if (atEnd < error) (best, error) = (end, atEnd);
        }

        if (error < limit) waiting.Enqueue((a, b, changes[a] + changes[b], best), error + 0.01f * limit * length / longest);
    }

    /// <summary>Merging must not fold the surface over or pinch it.</summary>
    bool CanMerge(int from, int to, Vector3 target)
    {
        Around(from, around);
        Around(to, beyond);
        return around.Count(beyond.Contains) == 2 && StaysUpright(from, to, target) && StaysUpright(to, from, target);
    }

    bool StaysUpright(int point, int partner, Vector3 target)
    {
        foreach (int face in faces[point])
        {
            var t = triangles[face];
            if (t.A == partner || t.B == partner || t.C == partner) continue;
            var after = Normal(
                t.A == point ? target : places[t.A],
                t.B == point ? target : places[t.B],
                t.C == point ? target : places[t.C]);
            if (Vector3.Dot(after, normals[t.A] + normals[t.B] + normals[t.C]) < 1.2f) return false;
        }

        return true;
    }

    void Merge(int from, int to, Vector3 target)
    {
        places[to] = target;
        normals[to] = Vector3.Normalize(normals[to] + normals[from]);
        sums[to] += sums[from];
        changes[to]++;
        changes[from] = int.MinValue / 2;
        foreach (int face in faces[from])
        {
            var t = triangles[face];
            if (t.A == to || t.B == to || t.C == to)
            {
                removed[face] = true;
                foreach (int corner in (ReadOnlySpan<int>)[t.A, t.B, t.C])
                    if (corner != from) faces[corner].Remove(face);
                continue;
            }

            triangles[face] = t with { A = t.A == from ? to : t.A, B = t.B == from ? to : t.B, C = t.C == from ? to : t.C };
            faces[to].Add(face);
        }

        faces[from].Clear();
        Around(to, around);
        foreach (int neighbour in around) Offer(Math.Min(to, neighbour), Math.Max(to, neighbour));
    }

    /// <summary>Lists the neighbours of a point. They are so few that looking through them beats any set.</summary>
    void Around(int point, List<int> result)
    {
        result.Clear();
        foreach (int face in faces[point])
        {
            var t = triangles[face];
            foreach (int corner in (ReadOnlySpan<int>)[t.A, t.B, t.C])
                if (corner != point && !result.Contains(corner)) result.Add(corner);
        }
    }

    static Vector3 Normal(Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a);
        float length = normal.Length();
        return length < 1e-12f ? Vector3.Zero : normal / length;
    }
}
