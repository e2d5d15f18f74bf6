namespace Velmora.Game;

/// <summary>Makes one figure of the many that stand below it: it is drawn at once, in the material of the first.</summary>
public sealed class CombineSceneSkinnedMesh : Component
{
    /// <summary>Points know their joints by a byte.</summary>
    const int mostJoints = 256;

    public Figure? mSMR { get; private set; }

    protected override void OnStart()
    {
        Figure[] parts = [.. Node.Below<Figure>().Where(part => part.Node != Node && part.Mesh is { Pulls: not null, Rest: not null })];
        Node[] joints = [.. parts.SelectMany(part => part.Joints)];
        if (parts.Length == 0 || joints.Length > mostJoints) return;
        Node.Get<Figure>()?.Destroy();
        var mesh = Combine(parts);
        // Equal parts lie in one place at rest, and would grow together.
        mesh.StaysWhole = true;
        mSMR = Node.Add(new Figure { Mesh = mesh, Joints = joints, Material = parts[0].Material });
        foreach (var part in parts)
            // Those who move the others stay.
            if (joints.Any(part.Node.Tree().Contains)) part.Destroy(); else part.Node.Destroy();
    }

    /// <summary>Their points in the order of the parts; their joints likewise.</summary>
    internal static Mesh Combine(Figure[] parts)
    {
        var (points, triangles, pulls, first) = (new List<Point>(), new List<int>(), new List<Pull>(), 0);
        foreach (var part in parts)
        {
            byte Joint(byte own) => (byte)(first + own);
            triangles.AddRange(part.Mesh!.Triangles.Select(corner => points.Count + corner));
            points.AddRange(part.Mesh.Points);
            pulls.AddRange(part.Mesh.Pulls!.Select(pull =>
                new Pull(Joint(pull.A), Joint(pull.B), Joint(pull.C), Joint(pull.D), pull.Weights)));
            first += part.Joints.Length;
        }
        return new([.. points], [.. triangles], [.. pulls], [.. parts.SelectMany(part => part.Mesh!.Rest!)]);
    }
}
