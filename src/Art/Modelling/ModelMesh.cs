using System.Numerics;

namespace Velmora.Art;

/// <summary>The finished mesh: everything a graphics card needs, ready for a file.</summary>
public sealed class ModelMesh
{
    public readonly record struct Vertex(Vector3 Position, Vector3 Normal, Paint Paint, float Light, SkinWeights Skin);

    /// <summary>Faces that meet at a sharper angle than this keep a visible edge.</summary>
    const float CreaseCosine = 0.72f;

    /// <summary>Triangles this deep inside other clay are never seen and are left out.</summary>
    const float Hidden = 0.012f;
    readonly List<(Sculpture Clay, Vector3 Min, Vector3 Max)> shades = [];

    public List<Vertex> Vertices { get; } = [];
    public List<int> Indices { get; } = [];
    public List<Rope> Ropes { get; } = [];

    /// <summary>Things that stand on the ground at height 0 get darker towards it.</summary>
    bool grounded;

    public int TriangleCount => Indices.Count / 3;

    /// <summary>Builds one mesh from parts. Clay in the parts darkens the creases between them.</summary>
    public static ModelMesh From(IReadOnlyCollection<Part> parts, bool standsOnGround = false)
    {
        var mesh = new ModelMesh { grounded = standsOnGround };
        foreach (var clay in parts.Where(part => part.Clay is not null).Select(part => part.Clay!))
        {
            var (min, max) = clay.Bounds();
            mesh.shades.Add((clay, min, max));
        }

        foreach (var (vertices, indices) in parts.Select(mesh.Finish))
        {
            int first = mesh.Vertices.Count;
            mesh.Vertices.AddRange(vertices);
            mesh.Indices.AddRange(indices.Select(index => index + first));
        }

        mesh.Ropes.AddRange(parts.Select(part => part.Rope).OfType<Rope>());
        return mesh;
    }

    /// <summary>The same with its ropes as triangles, for those who draw nothing else.</summary>
    public ModelMesh Solid()
    {
        var solid = From([.. Ropes.Select(rope => Turned.Pole(rope.From, rope.To, rope.Radius, rope.Radius, 4, rope.Paint))]);
        solid.Append(this, Matrix4x4.Identity);
        solid.Ropes.Clear();
        return solid;
    }

    /// <summary>Puts a copy of another mesh into this one.</summary>
    public void Append(ModelMesh other, Matrix4x4 place)
    {
        int first = Vertices.Count;
        foreach (var vertex in other.Vertices)
        {
            var normal = Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, place));
            Vertices.Add(vertex with { Position = Vector3.Transform(vertex.Position, place), Normal = normal });
        }

        Indices.AddRange(other.Indices.Select(index => index + first));
        Ropes.AddRange(other.Ropes.Select(rope => rope with
        {
            From = Vector3.Transform(rope.From, place), To = Vector3.Transform(rope.To, place),
            Radius = rope.Radius * new Vector3(place.M21, place.M22, place.M23).Length(),
        }));
    }

    /// <summary>The same to the eye, with numbers that pack well: places to two millimetres.</summary>
    public ModelMesh Rounded()
    {
        static Vector3 Round(Vector3 value, float steps) =>
            new Vector3(MathF.Round(value.X * steps), MathF.Round(value.Y * steps), MathF.Round(value.Z * steps)) / steps;
        var mesh = new ModelMesh();
        mesh.Vertices.AddRange(Vertices.Select(vertex => vertex with
        {
            Position = Round(vertex.Position, 512), Normal = Round(Vector3.Normalize(Round(vertex.Normal, 32)), 1024),
        }));
        mesh.Indices.AddRange(Indices);
        mesh.Ropes.AddRange(Ropes);
        return mesh;
    }

    (List<Vertex> Vertices, List<int> Indices) Finish(Part part)
    {
        if (part.Clay is not null) Simplifier.Run(part, part.Clay, part.Tolerance, 4 * part.Cell);
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        var known = new Dictionary<(int Point, Paint Paint, Vector3 Normal), int>();
        var hardNormals = part.Clay is null ? CornerNormals(part) : null;
        var softNormals = part.Clay is null ? null : part.Points.ConvertAll(part.Clay.Normal);
        var light = new float?[part.Points.Count];
        var hidden = part.Points.ConvertAll(point => IsHidden(part, point));
        for (int t = 0; t < part.Triangles.Count; t++)
        {
            var triangle = part.Triangles[t];
            if (hidden[triangle.A] && hidden[triangle.B] && hidden[triangle.C]) continue;
            for (int corner = 0; corner < 3; corner++)
            {
                int point = corner == 0 ? triangle.A : corner == 1 ? triangle.B : triangle.C;
                var normal = softNormals is null ? hardNormals![t * 3 + corner] : softNormals[point];
                if (!known.TryGetValue((point, triangle.Paint, normal), out int index))
                {
                    var position = part.Points[point];
                    light[point] ??= OpenSky(position, normal);
                    index = vertices.Count;
                    vertices.Add(new Vertex(position, normal, triangle.Paint, light[point]!.Value, part.Skin(position)));
                    known[(point, triangle.Paint, normal)] = index;
                }

                indices.Add(index);
            }
        }

        return (vertices, indices);
    }

    bool IsHidden(Part part, Vector3 point)
    {
        foreach (var (clay, min, max) in shades)
            if (clay != part.Clay && IsWithin(point, min, max) && clay.Distance(point) < -Hidden) return true;
        return false;
    }

    static bool IsWithin(Vector3 point, Vector3 min, Vector3 max) => Vector3.Clamp(point, min, max) == point;

    /// <summary>How open the surroundings of a point are: 1 in the open, near 0 deep in a crease.</summary>
    float OpenSky(Vector3 position, Vector3 normal)
    {
        float hidden = 0;
        float weight = 0.55f;
        foreach (float reach in (ReadOnlySpan<float>)[0.035f, 0.08f, 0.15f])
        {
            var probe = position + normal * reach;
            float free = grounded ? MathF.Min(reach, MathF.Max(0, probe.Y)) : reach;
            foreach (var (clay, min, max) in shades)
                if (IsWithin(probe, min - new Vector3(reach), max + new Vector3(reach))) free = MathF.Min(free, clay.Distance(probe));
            hidden += (reach - MathF.Max(free, 0)) / reach * weight;
            weight *= 0.75f;
        }

        return Math.Clamp(1 - hidden, 0, 1);
    }

    /// <summary>A normal for each corner of each triangle, averaged over the neighbours that do not form an edge.</summary>
    static Vector3[] CornerNormals(Part part)
    {
        var faces =
            part.Triangles.ConvertAll(t => Vector3.Cross(part.Points[t.B] - part.Points[t.A], part.Points[t.C] - part.Points[t.A]));
        var around = new Dictionary<Vector3, List<int>>();
        for (int t = 0; t < part.Triangles.Count; t++)
        {
            var triangle = part.Triangles[t];
            foreach (int point in (ReadOnlySpan<int>)[triangle.A, triangle.B, triangle.C])
            {
                if (!around.TryGetValue(part.Points[point], out var list)) around[part.Points[point]] = list = [];
                list.Add(t);
            }
        }

        var normals = new Vector3[part.Triangles.Count * 3];
        for (int t = 0; t < part.Triangles.Count; t++)
        {
            var own = Unit(faces[t]);
            var triangle = part.Triangles[t];
            int corner = t * 3;
            foreach (int point in (ReadOnlySpan<int>)[triangle.A, triangle.B, triangle.C])
            {
                var sum = Vector3.Zero;
                foreach (int neighbour in around[part.Points[point]])
                    if (Vector3.Dot(Unit(faces[neighbour]), own) > CreaseCosine) sum += faces[neighbour];
                normals[corner++] = sum.LengthSquared() > 0 ? Unit(sum) : own;
            }
        }

        return normals;
    }

    static Vector3 Unit(Vector3 vector)
    {
        float length = vector.Length();
        return length < 1e-12f ? Vector3.UnitY : vector / length;
    }
}
