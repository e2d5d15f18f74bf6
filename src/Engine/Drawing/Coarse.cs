using System.Numerics;
using System.Runtime.CompilerServices;

namespace Velmora.Engine;

/// <summary>Shapes with fewer points, for what is only ever seen from far away.</summary>
public static class Coarse
{
    static readonly ConditionalWeakTable<Mesh, Mesh> made = [];

    /// <summary>Gives all figures below a node such shapes. Whoever has the same figure has the same shape.</summary>
    /// <param name="grain">What lies closer together than this becomes one point.</param>
    public static void Lighten(Node node, float grain)
    {
        foreach (var figure in node.Below<Figure>(inactive: true))
            if (figure.Mesh is { } mesh && !made.TryGetValue(mesh, out _))
            {
                // Its own coarse form is itself.
                var light = Of(mesh, grain);
                made.AddOrUpdate(light, light);
                made.AddOrUpdate(mesh, light);
                figure.Mesh = light;
            }
            else if (figure.Mesh is { } known && made.TryGetValue(known, out var light)) figure.Mesh = light;
    }

    /// <summary>Points come together when they are close, look alike and move alike.</summary>
    public static Mesh Of(Mesh mesh, float grain)
    {
        var places = new Dictionary<(Vector3, Vector3, Vector3, int), int>();
        var (points, pulls, members) = (new List<Point>(), new List<Pull>(), new List<int>());
        var follows = new int[mesh.Points.Length];
        for (var i = 0; i < follows.Length; i++)
        {
            ref readonly var point = ref mesh.Points[i];
            var key = (Rounded(point.Position / grain), Rounded(point.Normal * 0.7f), Rounded(new Vector3(point.Colour.X, point.Colour.Y, point.Colour.Z) * 4), mesh.Pulls?[i].A ?? 0);
            if (!places.TryGetValue(key, out var at))
            {
                places[key] = at = points.Count;
                points.Add(point);
                members.Add(1);
                if (mesh.Pulls is not null) pulls.Add(mesh.Pulls[i]);
            }
            else
            {
                var (sum, many) = (points[at], members[at]++);
                points[at] = sum with { Position = (sum.Position * many + point.Position) / (many + 1), Normal = sum.Normal + point.Normal };
            }
            follows[i] = at;
        }
        var triangles = new List<int>();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (follows[mesh.Triangles[i]], follows[mesh.Triangles[i + 1]], follows[mesh.Triangles[i + 2]]);
            if (a != b && b != c && c != a) triangles.AddRange([a, b, c]);
        }
        return new([.. points.Select(point => point with { Normal = point.Normal == default ? Vector3.UnitY : Vector3.Normalize(point.Normal) })],
            [.. triangles], mesh.Pulls is null ? null : [.. pulls], mesh.Rest) { Name = mesh.Name };
    }

    static Vector3 Rounded(Vector3 value) => new(MathF.Round(value.X), MathF.Round(value.Y), MathF.Round(value.Z));
}
