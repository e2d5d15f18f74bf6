using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Once all stands in a place: neighbours take light from each other, and lamps give some to what is near them. It is written into
/// the points, so that nobody has to work it out again while he plays.
/// </summary>
/// <param name="lamps">Where they hang, and how far they shine.</param>
sealed class Daylight(Obstacles obstacles, IReadOnlyList<Vector4> lamps)
{
    /// <summary>How much of the sky a point sees, and how much light lamps give it by night.</summary>
    readonly record struct Shine(float Sky, float Lamps);

    /// <summary>What is farther away than this hides no sky.</summary>
    const float far = 2.6f;
    /// <summary>Triangles are cut while light within them is so different from that at their corners.</summary>
    const float visible = 0.25f, near = 1.1f;
    const int rays = 20, cuts = 6;

    // Evenly over the half above a surface.
    static readonly Vector3[] sky = [.. Enumerable.Range(0, rays).Select(ray =>
    {
        var (up, turn) = ((ray + 0.5f) / rays, ray * 2.399963f);
        var aside = MathF.Sqrt(1 - up * up);
        return new Vector3(MathF.Cos(turn) * aside, up, MathF.Sin(turn) * aside);
    })];

    /// <param name="finest">Edges shorter than this are not cut to show how light changes along them.</param>
    /// <param name="depth">How dark it gets where little of the sky is seen.</param>
    public void Fall(ModelMesh mesh, float finest, float depth)
    {
        this.depth = depth;
        var points = mesh.Vertices;
        var light = points.Select(point => On(point.Position, point.Normal)).ToList();
        // Whatever has once been left as it is would be left so again.
        var done = new HashSet<(int, int, int)>();
        for (var cut = 0; cut < cuts; cut++) if (!Cut(mesh, light, finest, done)) break;
        for (var i = 0; i < points.Count; i++)
        {
            var paint = points[i].Paint;
            points[i] = points[i] with
            {
                Light = points[i].Light * light[i].Sky, Paint = paint.Glow > 0 ? paint : paint with { Glow = -light[i].Lamps },
            };
        }
    }

    float depth;

    Shine On(Vector3 point, Vector3 normal)
    {
        if (MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Z)) > Obstacles.Reach) return new(1, 0);
        var from = point + normal * 0.02f;
        var turn = Quaternion.Normalize(new(normal.Z + 1e-4f, 0, -normal.X, 1 + normal.Y));
        var hidden = 0f;
        foreach (var ray in sky)
        {
            var way = Vector3.Transform(ray, turn);
            // From below comes no less light than before. A floor goes on below what stands on it.
            if (way.Y > 0) hidden += (1 - obstacles.Free(from, way, far, leaves: normal.Y < 0.9f) / far) / rays;
        }
        var warm = 0f;
        foreach (var lamp in lamps)
        {
            var way = new Vector3(lamp.X, lamp.Y, lamp.Z) - from;
            var away = way.Length();
            if (away >= lamp.W) continue;
            var facing = Vector3.Dot(way, normal) / away * 0.75f + 0.25f;
            // Its own frame throws no shadow.
            if (facing > 0 && obstacles.Free(from, way / away, away - 0.45f) >= away - 0.45f)
                warm += 1.4f * facing * (1 - away / lamp.W);
        }
        return new(MathF.Max(0, 1 - MathF.Sqrt(hidden) * depth), MathF.Min(warm, 1) * 0.5f);
    }

    /// <summary>Cuts the longest edge of triangles in which the light changes. False when there are none.</summary>
    bool Cut(ModelMesh mesh, List<Shine> light, float finest, HashSet<(int, int, int)> done)
    {
        var points = mesh.Vertices;
        // Both sides of an edge are cut alike, or there would be gaps.
        static (Vector3, Vector3) Edge(Vector3 a, Vector3 b) => (a.X, a.Y, a.Z).CompareTo((b.X, b.Y, b.Z)) < 0 ? (a, b) : (b, a);
        var edges = Enumerable.Range(0, mesh.Indices.Count / 3).Select(triangle =>
        {
            int a = mesh.Indices[triangle * 3], b = mesh.Indices[triangle * 3 + 1], c = mesh.Indices[triangle * 3 + 2];
            if (!done.Add((a, b, c))) return default;
            float Away(int one, int other) => Vector3.Distance(points[one].Position, points[other].Position);
            if (Away(b, c) > Away(a, b)) (a, b, c) = (b, c, a);
            if (Away(c, a) > Away(a, b)) (a, b, c) = (c, a, b);
            // Nothing hides between near corners that have the same light.
            bool Alike(int one, int other) =>
                MathF.Abs(light[one].Sky - light[other].Sky) + MathF.Abs(light[one].Lamps - light[other].Lamps) < visible / 2;
            if (Away(a, b) <= finest || Away(a, b) < near && Alike(a, b) && Alike(b, c) && Alike(c, a)) return default;
            return Changes(a, b, 0.5f) || Changes(a, b, 0.2f) || Changes(a, b, 0.8f)
                || Changes(a, c, 0.5f) || Changes(b, c, 0.5f) || Inside(a, b, c)
                ? Edge(points[a].Position, points[b].Position) : default;
        }).Where(edge => edge != default).ToHashSet();
        if (edges.Count == 0) return false;

        var middles = new Dictionary<(int, int), int>();
        var triangles = new List<int>(mesh.Indices.Count);
        for (var i = 0; i < mesh.Indices.Count; i += 3)
            Add(mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
        mesh.Indices.Clear();
        mesh.Indices.AddRange(triangles);
        return true;

        // The longest edge first: what is left keeps a good shape.
        void Add(int a, int b, int c)
        {
            float ab = Length(a, b), bc = Length(b, c), ca = Length(c, a);
            if (ab + bc + ca == 0) triangles.AddRange([a, b, c]);
            else if (ab >= bc && ab >= ca) { Add(a, Middle(a, b), c); Add(Middle(a, b), b, c); }
            else if (bc >= ca) { Add(b, Middle(b, c), a); Add(Middle(b, c), c, a); }
            else { Add(c, Middle(c, a), b); Add(Middle(c, a), a, b); }
        }

        float Length(int a, int b) => edges.Contains(Edge(points[a].Position, points[b].Position))
            ? Vector3.Distance(points[a].Position, points[b].Position) : 0;

        int Middle(int a, int b)
        {
            var key = a < b ? (a, b) : (b, a);
            if (middles.TryGetValue(key, out var known)) return known;
            var (one, other) = (points[key.Item1], points[key.Item2]);
            var point = Between(one, other, 0.5f);
            points.Add(point);
            light.Add(On(point.Position, point.Normal));
            return middles[key] = points.Count - 1;
        }

        bool Changes(int a, int b, float part) =>
            Differ(Between(points[a], points[b], part), Mix(light[a], light[b], part));

        bool Inside(int a, int b, int c) => Differ(Between(Between(points[a], points[b], 0.5f), points[c], 1 / 3f),
            Mix(Mix(light[a], light[b], 0.5f), light[c], 1 / 3f));

        bool Differ(ModelMesh.Vertex point, Shine expected)
        {
            var found = On(point.Position, point.Normal);
            return MathF.Abs(found.Sky - expected.Sky) > visible || MathF.Abs(found.Lamps - expected.Lamps) > visible / 2;
        }
    }

    static Shine Mix(Shine a, Shine b, float part) => new(float.Lerp(a.Sky, b.Sky, part), float.Lerp(a.Lamps, b.Lamps, part));

    static ModelMesh.Vertex Between(ModelMesh.Vertex a, ModelMesh.Vertex b, float part) => a with
    {
        Position = Vector3.Lerp(a.Position, b.Position, part), Normal = Vector3.Normalize(Vector3.Lerp(a.Normal, b.Normal, part)),
        Light = float.Lerp(a.Light, b.Light, part),
    };
}
